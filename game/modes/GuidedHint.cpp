/*
 * Plays one guided step on the scene's shared tutorial panel: words through Say, whose callback
 * usually leads on, then a light on a button through PointAt. One press listener and one lit
 * button are held at a time, and CloseFocus gives both up.
 */
#include "game/modes/GuidedHint.h"

#include "game/core/LocalizationUtils.h"
#include "game/player/HeroRecords.h"
#include "game/player/PlayerService.h"
#include "game/player/TutorialData.h"
#include "game/ui/HardTutorialPanel.h"

bool GuidedHint::IsDone(SoftTutorialStep step)
{
    return DataManager::Local<TutorialData>().IsCompleteSoftTutorial(int32_t(step));
}

void GuidedHint::Complete(SoftTutorialStep step)
{
    if (!IsDone(step))
        DataManager::Local<TutorialData>().CompleteSoftTutorial(int32_t(step));
}

void GuidedHint::Say(const char* textKey, std::function<void()> then, const char* partnerId)
{
    auto* panel = HardTutorialPanel::Existing();
    if (!panel || _isTalking)
        return;
    _isTalking = true;
    auto hero = Singleton::Of<PlayerService>().GetLeaderHeroFragment();
    panel->ShowDialog(LocalizationUtils::GetTutorialLocalized(textKey), partnerId, hero ? hero->id : "", true, true,
                      [this, window = Ref(_window), then = std::move(then)]
                      {
                          // This comes first because the hint ends with its window, so no member
                          // may be touched once that is gone.
                          if (!window)
                              return;
                          // Cleared before the callback, so that it can start the next Say at
                          // once.
                          _isTalking = false;
                          then();
                      });
}

void GuidedHint::PointAt(Button& button)
{
    auto* panel = HardTutorialPanel::Existing();
    if (!panel || !button.Object().IsActiveInHierarchy())
        return;
    CloseFocus();
    _pointedAt = button;
    panel->ShowFocusButton(button.Rect(), true);
    // The press itself may have called PointAt for the next button.
    _pressed = button.tapped.Add(
        [this, &button]
        {
            if (_pointedAt == &button)
                CloseFocus();
        });
}

void GuidedHint::CloseFocus()
{
    _pressed.Stop();
    // The panel is shared, so it is closed only if this hint has lit a button.
    if (std::exchange(_pointedAt, nullptr))
        if (auto* panel = HardTutorialPanel::Existing())
            panel->Close();
}
