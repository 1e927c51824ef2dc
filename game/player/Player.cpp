/*
 * Creates the player's components and passes the start of a new day or week on to them. All three
 * steps run through ForEach, so a component that is added there is also created and reset.
 */
#include "game/player/Player.h"

#include "game/player/AccountData.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/MapData.h"
#include "game/player/MiningData.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/QuestsData.h"
#include "game/player/SettingsData.h"
#include "game/player/ShopData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/TrackingData.h"
#include "game/player/TutorialData.h"

Player::Player()
{
    // Player.h only declares the component classes, but make_shared needs their full definitions,
    // hence the includes above.
    ForEach([]<class T>(std::shared_ptr<T>& component, auto) { component = std::make_shared<T>(); });
}

void Player::ResetNewDay(DateTime dateTime)
{
    ForEach([&](auto& component, auto) { component->ResetDaily(dateTime); });
}

void Player::ResetNewWeek(DateTime dateTime)
{
    ForEach([&](auto& component, auto) { component->ResetWeekly(dateTime); });
}
