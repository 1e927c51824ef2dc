/*
 * Runs the two halves of a tutorial step, the dialog and the light, which are shown and hidden
 * independently. Show stores the callback and starts typing; the first tap clears isShowingText,
 * which lets the typing loop finish, and the next tap hides the dialog and runs the callback. The
 * light shrinks onto a button, blocks presses until it has arrived, then follows the button until
 * Close.
 */
#include "game/modes/HardTutorialPanel.h"

#include "engine/interface/Tweens.h"
#include "game/core/Keys.h"
#include "game/core/LocalizationUtils.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr size_t MOST_STEPS = 60;  // longer texts come in larger steps
constexpr float FOCUS_SECONDS = 0.5f;
constexpr float FOCUS_FROM = 5;  // times as large as the button
}

// The dialog

void BigDialog::OnCreated()
{
    _buttonBackground->tapped.Add([this] { ButtonBackgroundClick(); });
}

void BigDialog::Show(const std::string& content, const std::string& idPartner, const std::string& idHeroPlayer,
                     bool isOnlyPartnerTalk, bool isPartnerTalk, std::function<void()> action)
{
    actionCallBack = std::move(action);
    Object().SetActive(true);
    auto show = [](Image& portrait, Label& name, const std::string& id)
    {
        portrait.SetSprite(SpriteRef(SpriteAtlasKey::GetSpriteKey(SpriteAtlasKey::SPRITE_HERO_ATLAS, id)));
        name.SetText(LocalizationUtils::GetHeroLocalized(id));
    };
    if (isOnlyPartnerTalk)
        show(*_partner, *_namePartner, idPartner);
    else
        show(*_player, *_namePlayer, idHeroPlayer);
    _player->Object().Parent()->SetActive(!isOnlyPartnerTalk);
    _namePartner->Object().Parent()->SetActive(isPartnerTalk);
    _namePlayer->Object().Parent()->SetActive(!isPartnerTalk);
    _dialogContent->SetText(content);
    _typing.Renew();
    // The typing is bound both to this text's own token and to the life of the dialog.
    ShowText(CancelToken::Either(Life(), _typing.Token())).Forget();
}

Task<> BigDialog::ShowText(CancelToken token)
{
    // Whole division sets the pace: under 120 letters one comes per frame, 150 letters come two at
    // a time, 300 come five at a time. The lower bound of 1 keeps the loop moving for short texts.
    size_t count = _dialogContent->LetterCount(), step = std::max<size_t>(1, count / MOST_STEPS);
    isShowingText = true;
    for (size_t shown = step; shown < count && isShowingText; shown += step)
    {
        _dialogContent->ShowLetters(shown);
        co_await NextFrame(token);
    }
    isShowingText = false;
    _dialogContent->ShowLetters(count);
}

void BigDialog::ButtonBackgroundClick()
{
    // While letters are still coming, the tap only clears the flag; ShowText sees it on its next
    // frame and shows the rest.
    if (std::exchange(isShowingText, false))
        return;
    Object().SetActive(false);
    // The callback leaves the member before it runs, and the dialog is hidden before that, so it
    // can call Show for the next line without having it undone here.
    if (auto action = std::exchange(actionCallBack, nullptr))
        action();
}

// The light

void HardTutorialPanel::OnCreated()
{
    SceneSingleton::OnCreated();
    if (!IsRegistered())
        return;
    // The panel is looked up at each question, so this function holds no pointer to a panel whose
    // scene has gone.
    WindowNavigator::IsHardTutorialShowing = [] { return Existing() && Existing()->IsShowing(); };
}

bool HardTutorialPanel::IsShowing() const
{
    return _imageNotBlock->Object().IsActiveInHierarchy() || _bigDialog->Object().IsActiveInHierarchy();
}

void HardTutorialPanel::ShowDialog(const std::string& content, const std::string& idPartner,
                                   const std::string& idHeroPlayer, bool isOnlyPartnerTalk, bool isPartnerTalk,
                                   std::function<void()> actionCallback)
{
    _bigDialog->Show(content, idPartner, idHeroPlayer, isOnlyPartnerTalk, isPartnerTalk, std::move(actionCallback));
}

void HardTutorialPanel::ShowFocusButton(RectTransform& target, bool isShowHand)
{
    auto& spot = _imageNotBlock->Rect();
    _target = target;
    // With the same pivot, equal positions mean equal places, and the spot shrinks onto the button
    // instead of beside it.
    spot.SetPivot(target.Pivot());
    spot.Object().SetPosition(target.Object().Position());
    spot.SetSize(target.Size() * FOCUS_FROM);
    _imageNotBlock->catchesPresses = true;
    spot.Object().SetActive(true);
    if (_spriteHandAnimator)
        _spriteHandAnimator->Object().SetActive(false);
    // An earlier shrink would go on towards its old size and could let presses through too soon.
    Tweens::KillOf(spot.Object());
    Tweens::Size(spot, target.Size(), FOCUS_SECONDS)
        .OnComplete(
            [this, isShowHand]
            {
                _imageNotBlock->catchesPresses = false;
                if (_spriteHandAnimator)
                    _spriteHandAnimator->Object().SetActive(isShowHand);
            });
}

void HardTutorialPanel::OnLateUpdate()
{
    // The button may move while it is lit, so the spot takes its position after the frame's
    // updates.
    if (_target && _imageNotBlock->Object().IsActive())
        _imageNotBlock->Object().SetPosition(_target->Object().Position());
}

void HardTutorialPanel::Close()
{
    _imageNotBlock->Object().SetActive(false);
    _target = nullptr;
}
