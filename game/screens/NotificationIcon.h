#pragma once

#include "engine/objects/ObjectFields.h"

// What a badge can tell of. Nobody has a rule for ChallengeMode and TeamPick.
ENUM(NotificationType, CanUpgradeHero = 1, CanUpgradeSkillTree = 2, BattlePass = 3, DailyQuest = 10, WeeklyQuest = 11,
     DailyQuestMileStone = 12, WeeklyQuestMileStone = 13, NewEquipmentSlot0 = 21, NewEquipmentSlot1, NewEquipmentSlot2,
     NewEquipmentSlot3, NewEquipmentSlot4, NewEquipmentSlot5, GachaRefresh = 50, ChallengeMode = 90, ShopAdsFree = 100,
     TeamPick = 130, GrowPack = 140, DungeonScroll = 150, GoldenChallenge = 160)

// Whether there is something to do. The rules stand in NotificationCheckers.cpp.
bool HasNews(NotificationType type);

// The small marker on a button behind which there is something to do. It looks five times a second, for a rule may
// depend on anything: prices, the team, the hour.
//
//     NotificationIcon marker=news notificationTypes=(DailyQuest, DailyQuestMileStone)
class NotificationIcon : public Component
{
public:
    FIELDS_OF(Component, _marker, _notificationTypes)

protected:
    void OnStarted() override;
    void OnUpdate() override;

private:
    Ref<SceneObject> _marker;
    std::vector<NotificationType> _notificationTypes;
    double _nextLook = 0;
};
