#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/core/ResourceData.h"
#include "game/player/DataMessages.h"

// The news of badges.
ENUM(NotificationType, CanUpgradeHero = 1, CanUpgradeSkillTree = 2, BattlePass = 3, DailyQuest = 10, WeeklyQuest = 11,
     DailyQuestMileStone = 12, WeeklyQuestMileStone = 13, NewEquipmentSlot0 = 21, NewEquipmentSlot1, NewEquipmentSlot2,
     NewEquipmentSlot3, NewEquipmentSlot4, NewEquipmentSlot5, GachaRefresh = 50, ShopAdsFree = 100, GrowPack = 140,
     DungeonScroll = 150, GoldenChallenge = 160, FreeTeamPlace = 170)

// When to look again, and whether there is something to do. The rules stand in NotificationCheckers.cpp.
struct NotificationChecker
{
    NotificationType type;
    std::vector<DataUpdatedType> dateUpdatedTypes;
    std::vector<ResourceType> resources;
    bool (*hasNews)();

    static const NotificationChecker& Of(NotificationType type);
};

// The small marker on a button behind which there is something to do. It looks only when something has changed.
//
//     NotificationIcon marker=news notificationTypes=(DailyQuest, DailyQuestMileStone)
class NotificationIcon : public Component
{
public:
    FIELDS_OF(Component, _marker, _notificationTypes)

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    bool Concerns(const auto& change, auto NotificationChecker::* changes) const;

    Ref<SceneObject> _marker;
    std::vector<NotificationType> _notificationTypes;
    bool _isStale = true;
};
