/*
 * Maps the account's fields to their keys, and tells from a number in the preferences, not from
 * the save, whether server data has been loaded.
 */
#include "game/player/AccountData.h"

#include "engine/base/Preferences.h"
#include "game/player/Player.h"
#include "game/player/SaveConstant.h"

void PlayerAuthentication::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    // The first key of each pair is the one for the save, so a changed or reused number would lose
    // or mix up stored values. The claims have only that key.
    f.Add(PlayerName, {"0", "name"});
    f.Add(DeviceName, {"1", "device_name"});
    f.Add(DeviceId, {"2", "device_id"});
    f.Add(DeviceModel, {"3", "device_model"});
    f.Add(DeviceOS, {"4", "device_os"});
    f.Add(State, {"5", "state"});
    f.Add(LoginTime, {"11", "login_time"});
    f.Add(WeekTime, {"24", "week_time"});
    f.Add(SenderAddress, {"20", "sender_address"});
    f.Add(ContinentName, {"21", "continent_name"});
    f.Add(CountryName, {"22", "country_name"});
    f.Add(CityName, {"23", "city_name"});
    f.Add(LoginMethod, {"89", "login_method"});
    f.Add(GiftCodeClaims, {.save = "91"});
}

PlayerAuthentication& AccountData::Auth()
{
    return *Progress().Auth;
}

bool AccountData::HasLoadServerData() const
{
    return Preferences::GetNumber(Constant::HAS_LOAD_SERVER_DATA) > 0;
}
