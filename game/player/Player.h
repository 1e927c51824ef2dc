#pragma once

#include "game/player/AccountData.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/MapData.h"
#include "game/player/MiningData.h"
#include "game/player/QuestsData.h"
#include "game/player/SettingsData.h"
#include "game/player/ShopData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/TrackingData.h"
#include "game/player/TutorialData.h"
#include "game/player/WalletData.h"

// The whole progress. Ask PlayerService for it each time: loading exchanges the components.
struct Player
{
    std::shared_ptr<PlayerAuthentication> Auth = std::make_shared<PlayerAuthentication>();
    std::shared_ptr<PlayerBasicInfo> BasicInfo = std::make_shared<PlayerBasicInfo>();
    std::shared_ptr<PlayerQuest> Quest = std::make_shared<PlayerQuest>();
    std::shared_ptr<PlayerSkillTree> SkillTree = std::make_shared<PlayerSkillTree>();
    std::shared_ptr<PlayerTutorial> Tutorial = std::make_shared<PlayerTutorial>();
    std::shared_ptr<PlayerHeroes> Heroes = std::make_shared<PlayerHeroes>();
    std::shared_ptr<PlayerMap> Map = std::make_shared<PlayerMap>();
    std::shared_ptr<PlayerEquipment> Equipment = std::make_shared<PlayerEquipment>();
    std::shared_ptr<PlayerShop> Shop = std::make_shared<PlayerShop>();
    std::shared_ptr<PlayerSetting> Setting = std::make_shared<PlayerSetting>();
    std::shared_ptr<PlayerTracking> Tracking = std::make_shared<PlayerTracking>();
    std::shared_ptr<PlayerChallenge> Challenge = std::make_shared<PlayerChallenge>();
    std::shared_ptr<PlayerBattlePass> BattlePass = std::make_shared<PlayerBattlePass>();
    std::shared_ptr<PlayerMining> Mining = std::make_shared<PlayerMining>();

    // visit(component, its collection in the cloud), in the order in which all are loaded, saved and reset.
    template<class F> void ForEach(F&& visit)
    {
        visit(Auth, "player_auth");
        visit(BasicInfo, "player_basic_info");
        visit(Quest, "player_quest");
        visit(SkillTree, "player_skill");
        visit(Tutorial, "player_tutorial");
        visit(Heroes, "player_heroes");
        visit(Map, "player_map");
        visit(Equipment, "player_equipment");
        visit(Shop, "player_shop");
        visit(Setting, "player_setting");
        visit(Tracking, "player_tracking");
        visit(Challenge, "player_challenge");
        visit(BattlePass, "player_battle_pass");
        visit(Mining, "player_mining");
    }

    void ResetNewDay(DateTime dateTime)
    {
        ForEach([&](auto& component, auto) { component->ResetDaily(dateTime); });
    }
    void ResetNewWeek(DateTime dateTime)
    {
        ForEach([&](auto& component, auto) { component->ResetWeekly(dateTime); });
    }
};
