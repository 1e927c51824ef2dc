#include "game/player/LocalDataManager.h"

#include "engine/app/Application.h"
#include "engine/base/Preferences.h"
#include "game/config/MiningTables.h"
#include "game/core/GameStateMessages.h"
#include "game/player/AnalyticsEvents.h"
#include "game/player/DataMessages.h"
#include "game/player/PlayerService.h"
#include "game/player/SaveConstant.h"
#include "game/player/Tell.h"

TransitionedData& DataManager::Transitioned()
{
    static TransitionedData transitionedData;
    return transitionedData;
}

Player& PlayerData::Progress()
{
    return Singleton::Of<PlayerService>().Player;
}

void PlayerData::Save()
{
    Singleton::Of<PlayerService>().Save(false, false).Forget();
}

PlayerAuthentication& AccountData::Auth()
{
    return *Progress().Auth;
}
PlayerChallenge& ChallengesData::Challenge()
{
    return *Progress().Challenge;
}
PlayerHeroes& HeroesData::Heroes()
{
    return *Progress().Heroes;
}
PlayerEquipment& InventoryData::Equipment()
{
    return *Progress().Equipment;
}
PlayerMap& MapData::Map()
{
    return *Progress().Map;
}
PlayerMining& MiningData::Mining()
{
    return *Progress().Mining;
}
PlayerQuest& QuestsData::Quest()
{
    return *Progress().Quest;
}
PlayerSetting& SettingsData::Setting()
{
    return *Progress().Setting;
}
PlayerShop& ShopData::Shop()
{
    return *Progress().Shop;
}
PlayerBattlePass& ShopData::BattlePass()
{
    return *Progress().BattlePass;
}
PlayerSkillTree& SkillTreeData::SkillTree()
{
    return *Progress().SkillTree;
}
PlayerTracking& TrackingData::Tracking()
{
    return *Progress().Tracking;
}
PlayerTutorial& TutorialData::Tutorial()
{
    return *Progress().Tutorial;
}
PlayerBasicInfo& WalletData::BasicInfo()
{
    return *Progress().BasicInfo;
}

int32_t MiningData::GetOrCreate(OrderedMap<int32_t, int32_t>& map, MiningResourceType type)
{
    if (auto* known = map.Find(int32_t(type)))
        return *known;
    Store(map[int32_t(type)], 0);
    return 0;
}

int32_t MapData::CountDown(int32_t& left, int32_t empty, int32_t full)
{
    Store(left, left == empty ? full : left - 1);
    return left;
}

int32_t WalletData::PlayerLevel() const
{
    return BasicInfo().playerLevel;
}

int32_t WalletData::RateUsState() const
{
    return BasicInfo().RatUsState;
}

void WalletData::SetRateUsState(int32_t state)
{
    Store(BasicInfo().RatUsState, state);
}

void WalletData::SetPlayerLevel(int32_t level)
{
    int32_t before = PlayerLevel();
    if (before >= level)
        return;
    Store(BasicInfo().playerLevel, level);
    DataManager::Local<InventoryData>().HandleLevelUp(before);
    Tell(DataUpdatedMessage{DataUpdatedType::PlayerLevel});
    Tell(GameStateChangedMessage{GameStateEventType::PlayerLevelChanged});
    AnalyticsEvents::TrackLevelUpEvent(level);
}

std::string SettingsData::SelectedLanguage() const
{
    return Setting().selectedLanguage.empty() ? Application::SystemLanguage() : Setting().selectedLanguage;
}

bool AccountData::HasLoadServerData() const
{
    return Preferences::GetNumber(Constant::HAS_LOAD_SERVER_DATA) > 0;
}
