#pragma once

#include "game/core/AuthMethod.h"
#include "game/core/TimeConstant.h"
#include "game/player/PlayerData.h"

// A gift code that was sent to the server, which can't be used again.
struct GiftCodeClaim
{
    int32_t provider = 0;
    std::string token, code;
    int64_t createTime = 0;  // no two claims have the same
    Json strangers;

    void Describe(Fields& f)
    {
        f.Add(provider, {"0", "provider"});
        f.Add(token, {"1", "token"});
        f.Add(code, {"2", "code"});
        f.Add(createTime, {"3", "create_time"});
    }
};

namespace AuthState
{
constexpr int32_t ACTIVE = 0;
constexpr int32_t BAN = 1;
}

class PlayerAuthentication : public BasePlayerComponent
{
public:
    // The game sets none of these; values from a saved document are kept.
    OptionalText PlayerName, DeviceName, DeviceId, DeviceModel, DeviceOS;
    int32_t State = AuthState::ACTIVE;
    OptionalText SenderAddress, ContinentName, CountryName, CityName;

    DateTime LoginTime = Constant::JAN1St1970;  // of the last daily reset
    DateTime WeekTime = Constant::JAN1St1970;   // of the last weekly reset
    int32_t LoginMethod = int32_t(AuthMethod::NOT_LOGIN);
    std::vector<GiftCodeClaim> GiftCodeClaims;  // are asked for again until the gift has arrived

    void ResetDaily(DateTime time) override { LoginTime = time; }
    void ResetWeekly(DateTime time) override { WeekTime = time; }
    void Describe(Fields& f) override;
};

class AccountData : public PlayerData
{
public:
    bool IsLogon() const { return Auth().LoginMethod > 0; }  // false for guests
    const std::string& CurrentPlayerId() const { return Auth().PlayerId; }
    bool HasLoadServerData() const;  // false while another device's may be in the cloud
    std::vector<GiftCodeClaim>& GiftCodeClaims() const { return Auth().GiftCodeClaims; }

protected:
    static PlayerAuthentication& Auth();
};
