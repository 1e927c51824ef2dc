/*
 * Decides at each update whether the panel over a gate shows and which button it offers; a tap
 * ends in the virtual OnClickUnlockButtonActionCallback. Nothing happens until a subclass's set-up
 * has called InitUnlockPanel. Windows that gates open are loaded here too.
 */
#include "game/gameplay/gates/MapGate.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/entities/BossEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/TeamConstant.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/MapFog.h"
#include "game/ui/Modal.h"
#include "game/ui/WindowNavigator.h"

void MapGate::OnUpdate()
{
    if (!updateEnable)
        return;
    auto& panel = GetPanel();
    bool isVisible = CanShowUnlockPanel() && !BossEntity::IsOneFought();  // it would cover who fights
    panel.SetVisibility(isVisible);
    // The advertisement comes first, even during a fight, but needs both the gate's consent and a
    // button on the panel. Otherwise a fight decides between unlock and lock.
    if (isVisible)
        panel.UpdatePanel(ShouldShowAds() && panel.CanShowAds() ? TypeShowButton::ADS
                          : CanEnableUnlockButton()             ? TypeShowButton::UNLOCK
                                                                : TypeShowButton::LOCK);
}

void MapGate::InitUnlockPanel()
{
    updateEnable = true;
    // No action is given for the lock button, so the panel itself says why it refuses.
    _unlockPanel->Init([this] { OnClickUnlockButtonActionCallback(); });
}

// While the team rests, its leader's place counts.
std::optional<Vec2> MapGate::GetHeroesGroupCheckPoint()
{
    auto& leader = EntitiesManager::Instance().MainHeroModel();
    return leader && leader->IsResting() ? leader->position : WorldMapTeam::Middle();
}

bool MapGate::HasHeroesGroupCenterPositionInSight() const
{
    auto team = GetHeroesGroupCheckPoint();
    // Both sides are squared distances. A gate under fog is out of sight even when the team stands
    // beside it.
    return team && SquaredDistance(*team, Position()) <= Constant::HERO_INTERACT_WITH_GATE_SQR_DISTANCE &&
           !MapFog::IsHidden(Position());
}

Task<> MapGate::OpenWindow(std::string key, std::shared_ptr<ModalData> data)
{
    try
    {
        co_await WindowNavigator::Instance().LoadModal({key}, std::move(data));
    }
    catch (const AssetError& error)
    {
        Log::Warning("{}", error.what());
        SayComingSoon();
    }
}

void MapGate::SayComingSoon()
{
    ToastManager::Instance().Show(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::COMING_SOON));
}
