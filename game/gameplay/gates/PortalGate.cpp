#include "game/gameplay/gates/PortalGate.h"

#include "engine/app/Time.h"
#include "game/config/PlayerTables.h"
#include "game/core/GameActionMessages.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/QuestPointer.h"
#include "game/player/QuestsData.h"
#include "game/presentation/SpriteAnimator.h"

namespace
{
constexpr double CALM = 1;  // seconds after a fight: between two enemies it is not over yet
}

void PortalGate::Describe(Fields& f)
{
    MapGate::Describe(f);
    f.AddAll(NAMED(handAnimatorTeleport));
}

void PortalGate::Init(bool isOutBasePortalGate)
{
    _isOutBasePortalGate = isOutBasePortalGate;
    InitUnlockPanel();
    _handleEventForStoryQuest =
        Messenger::Subscribe<GameActionNotifiedMessage>(*this, [this](auto&) { CheckFocusToTeleport(); });
    CheckFocusToTeleport();
}

void PortalGate::CheckFocusToTeleport()
{
    bool isHandShown = _isOutBasePortalGate && DoesStorySuggestToGoHome();
    handAnimatorTeleport->Object().SetActive(isHandShown);
    if (isHandShown)
        handAnimatorTeleport->Play(1);
}

bool PortalGate::DoesStorySuggestToGoHome()
{
    auto& quests = DataManager::Local<QuestsData>().StoryQuests();
    auto current = std::ranges::find_if(quests, [](auto& quest) { return !quest->hasClaimed; });
    if (current == quests.end() || (*current)->hasCompleted)
        return false;
    auto row = DataManager::Config().Find<StoryQuestConfig>((*current)->id);
    return row && QuestPointer::LeadsHome(*row);
}

// The portal stands wherever the team called it, so its panel would cover heroes who fight there.
void PortalGate::OnUpdate()
{
    if (!CanEnableUnlockButton())
        _calmFrom = Time::ScaledNow() + CALM;
    MapGate::OnUpdate();
}

bool PortalGate::CanShowUnlockPanel() const
{
    return Time::ScaledNow() >= _calmFrom && MapGate::CanShowUnlockPanel();
}

void PortalGate::OnClickUnlockButtonActionCallback()
{
    handAnimatorTeleport->Object().SetActive(false);
    _handleEventForStoryQuest.Dispose();
    Messenger::Publish(PortalTriggeredMessage{_isOutBasePortalGate ? PortalTriggerType::TriggerOutBasePortalGate
                                                                   : PortalTriggerType::TriggerInBasePortalGate});
}
