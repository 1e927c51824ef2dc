/*
 * Switches the marker on while at least one of the icon's types has news.
 */
#include "game/screens/NotificationIcon.h"

#include "engine/app/Time.h"
#include "engine/base/Log.h"
#include "game/gameplay/GameplayDataManager.h"

void NotificationIcon::OnStarted()
{
    for (auto type : _notificationTypes)
        if (type == NotificationType::ChallengeMode || type == NotificationType::TeamPick)
            Log::Error("NotificationType NULL CHECKER : {}", ToText(type));
}

void NotificationIcon::OnUpdate()
{
    constexpr double PAUSE = 0.2;  // seconds
    // Unscaled time keeps the badge working while the game's time stands still. Before the data is
    // loaded, no rule may run.
    if (Time::UnscaledNow() < _nextLook || !GameplayDataManager::IsDataLoaded())
        return;
    _nextLook = Time::UnscaledNow() + PAUSE;
    _marker->SetActive(std::ranges::any_of(_notificationTypes, HasNews));
}
