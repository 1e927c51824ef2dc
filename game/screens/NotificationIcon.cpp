#include "game/screens/NotificationIcon.h"

#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/AdsManager.h"
#include "game/player/WalletMessages.h"

bool NotificationIcon::Concerns(const auto& change, auto NotificationChecker::* changes) const
{
    return std::ranges::any_of(_notificationTypes, [&](auto type)
                               { return std::ranges::count(NotificationChecker::Of(type).*changes, change) > 0; });
}

void NotificationIcon::OnCreated()
{
    Listen<DataUpdatedMessage>(
        *this, [this](auto& message)
        { _isStale |= Concerns(message.DataUpdatedType, &NotificationChecker::dateUpdatedTypes); });
    Listen<ResourceUpdatedMessage>(*this, [this](auto& message)
                                   { _isStale |= Concerns(message.ResourceType, &NotificationChecker::resources); });
    Listen<GameStateChangedMessage>(*this,
                                    [this](auto& message)
                                    {
                                        using enum GameStateEventType;
                                        auto type = message.GameStateEventType;
                                        _isStale |=
                                            type == NewDayReset || type == NewWeekReset || type == HeroTeamPickUpdated;
                                    });
    Listen<AdvertisementLoadedMessage>(*this, [this](auto&) { _isStale = true; });
}

// Once for all that changed in a frame.
void NotificationIcon::OnUpdate()
{
    auto* data = _isStale ? GameplayDataManager::Existing() : nullptr;
    if (!data || !data->IsDataLoaded())
        return;
    _isStale = false;
    _marker->SetActive(
        std::ranges::any_of(_notificationTypes, [](auto type) { return NotificationChecker::Of(type).hasNews(); }));
}
