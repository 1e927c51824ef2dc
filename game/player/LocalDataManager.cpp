#include "game/player/LocalDataManager.h"

#include "engine/app/Application.h"
#include "engine/base/Preferences.h"
#include "game/core/Messages.h"
#include "game/player/AnalyticsEvents.h"
#include "game/player/PlayerService.h"

TransitionedData& DataManager::Transitioned()
{
    static TransitionedData transitionedData;
    return transitionedData;
}

Player& LocalDataManager::Progress()
{
    return Singleton::Of<PlayerService>().Player;
}

void LocalDataManager::Save()
{
    Singleton::Of<PlayerService>().Save(false, false).Forget();
}

int32_t LocalDataManager::GetOrCreate(OrderedMap<int32_t, int32_t>& map, MiningResourceType type)
{
    if (auto* known = map.Find(int32_t(type)))
        return *known;
    Store(map[int32_t(type)], 0);
    return 0;
}

int32_t LocalDataManager::CountDown(int32_t& left, int32_t empty, int32_t full)
{
    Store(left, left == empty ? full : left - 1);
    return left;
}

void LocalDataManager::SetPlayerLevel(int32_t level)
{
    if (PlayerLevel() >= level)
        return;
    Store(BasicInfo().playerLevel, level);
    Messenger::Publish(DataUpdatedMessage{DataUpdatedType::PlayerLevel});
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::PlayerLevelChanged});
    AnalyticsEvents::TrackLevelUpEvent(level);
}

std::string LocalDataManager::SelectedLanguage() const
{
    return Setting().selectedLanguage.empty() ? Application::SystemLanguage() : Setting().selectedLanguage;
}

bool LocalDataManager::HasLoadServerData() const
{
    return Preferences::GetNumber(Constant::HAS_LOAD_SERVER_DATA) > 0;
}
