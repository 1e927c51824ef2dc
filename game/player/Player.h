#pragma once

#include "game/core/DateTime.h"

#include <memory>

class PlayerAuthentication;
class PlayerBasicInfo;
class PlayerBattlePass;
class PlayerChallenge;
class PlayerEquipment;
class PlayerHeroes;
class PlayerMap;
class PlayerMining;
class PlayerQuest;
class PlayerSetting;
class PlayerShop;
class PlayerSkillTree;
class PlayerTracking;
class PlayerTutorial;

// The player's whole progress. Ask PlayerService for it each time, because loading replaces the components. To use a
// component, include its subject's header.
struct Player
{
    Player();

    std::shared_ptr<PlayerAuthentication> Auth;
    std::shared_ptr<PlayerBasicInfo> BasicInfo;
    std::shared_ptr<PlayerQuest> Quest;
    std::shared_ptr<PlayerSkillTree> SkillTree;
    std::shared_ptr<PlayerTutorial> Tutorial;
    std::shared_ptr<PlayerHeroes> Heroes;
    std::shared_ptr<PlayerMap> Map;
    std::shared_ptr<PlayerEquipment> Equipment;
    std::shared_ptr<PlayerShop> Shop;
    std::shared_ptr<PlayerSetting> Setting;
    std::shared_ptr<PlayerTracking> Tracking;
    std::shared_ptr<PlayerChallenge> Challenge;
    std::shared_ptr<PlayerBattlePass> BattlePass;
    std::shared_ptr<PlayerMining> Mining;

    // Calls visit(component, its collection in the cloud) for all components, in the order in which they are loaded,
    // saved and reset.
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

    void ResetNewDay(DateTime dateTime);
    void ResetNewWeek(DateTime dateTime);
};
