#include "game/ui/HardTutorialPanel.h"

#include "engine/interface/Interface.h"
#include "engine/interface/Tweens.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/SpriteAtlasKey.h"

namespace
{
constexpr size_t LONGEST_IN_FRAMES = 60;  // letters; of longer texts several appear in a frame
constexpr float FOCUS_TIME = 0.5f;        // seconds
constexpr float FOCUS_FROM = 5;           // the light begins at so many times the target's size
constexpr float HAND = 120;               // canvas units that the hand reaches down from the target's middle
}

// Words

void BigDialog::OnCreated()
{
    _buttonBackground->tapped.Add([this] { ButtonBackgroundClick(); });
}

void BigDialog::Show(const std::string& content, const std::string& idPartner, const std::string& idHeroPlayer,
                     bool isOnlyPartnerTalk, bool isPartnerTalk, std::function<void()> action)
{
    _actionCallBack = std::move(action);
    const std::string& id = isOnlyPartnerTalk ? idPartner : idHeroPlayer;
    auto& face = isOnlyPartnerTalk ? _partner : _player;
    auto& name = isOnlyPartnerTalk ? _namePartner : _namePlayer;
    face->SetSprite({SpriteAtlasKey::SPRITE_HERO_ATLAS, id});
    name->SetText(LocalizationUtils::GetHeroLocalized(id));
    _namePartner->Object().Parent()->SetActive(isPartnerTalk);
    _namePlayer->Object().Parent()->SetActive(!isPartnerTalk);
    _dialogContent->SetText(content);
    _dialogContent->ShowLetters(_shownLetters = 0);
    Object().SetActive(true);
}

void BigDialog::OnUpdate()
{
    size_t all = _dialogContent->LetterCount();
    if (_shownLetters < all)
        _dialogContent->ShowLetters(_shownLetters += std::max<size_t>(1, all / LONGEST_IN_FRAMES));
}

void BigDialog::ButtonBackgroundClick()
{
    if (size_t all = _dialogContent->LetterCount(); _shownLetters < all)
        return _dialogContent->ShowLetters(_shownLetters = all);
    Object().SetActive(false);
    if (auto action = std::exchange(_actionCallBack, nullptr))
        action();
}

// Light

bool HardTutorialPanel::IsShowing() const
{
    return _imageNotBlock->Object().IsActive() || _bigDialog->Object().IsActive();
}

void HardTutorialPanel::ShowDialog(const std::string& content, const std::string& idPartner,
                                   const std::string& idHeroPlayer, bool isOnlyPartnerTalk, bool isPartnerTalk,
                                   std::function<void()> actionCallback)
{
    _bigDialog->Show(content, idPartner, idHeroPlayer, isOnlyPartnerTalk, isPartnerTalk, std::move(actionCallback));
}

void HardTutorialPanel::ShowFocusButton(RectTransform& target, bool isShowHand)
{
    _target = target;
    _isShowHand = isShowHand;
    Shine();
}

void HardTutorialPanel::Shine()
{
    auto& spot = _imageNotBlock->Object();
    Tweens::KillOf(spot);
    _spriteHandAnimator->SetActive(false);
    _imageNotBlock->catchesPresses = true;  // until the light has its final size
    _imageNotBlock->Rect().SetSize(_target->WorldBox().size * FOCUS_FROM);
    FollowTarget();
    spot.SetActive(true);
    Tweens::Size(_imageNotBlock->Rect(), _target->WorldBox().size, FOCUS_TIME)
        .OnComplete(
            [this]
            {
                _imageNotBlock->catchesPresses = false;
                _spriteHandAnimator->SetActive(_isShowHand);
            });
}

void HardTutorialPanel::FocusUntilPressed(Button& button, std::function<void()> then)
{
    ShowFocusButton(button.Rect(), true);
    _onPressed = button.tapped.Add(
        [this, then = std::move(then)]
        {
            auto next = then;  // a copy, as Close() ends the listener that holds `then`
            Close();
            if (next)
                next();
        });
}

void HardTutorialPanel::Close()
{
    _onPressed.Stop();
    _target = nullptr;
    _imageNotBlock->Object().SetActive(false);
}

void HardTutorialPanel::OnLateUpdate()
{
    auto& spot = _imageNotBlock->Object();
    if (!_target || !_target->Object().IsActiveInHierarchy())
        return Close();  // else the dark would stay with nothing to press
    if (!CanTargetBePressed())
        spot.SetActive(false);
    else if (spot.IsActive())
        FollowTarget();
    else
        Shine();
}

// A second window, opened by a quick player, may lie above the target, or its list may have scrolled it away.
bool HardTutorialPanel::CanTargetBePressed() const
{
    if (auto* button = _target->Object().Get<Pressable>(); button && !button->IsInteractable())
        return false;
    Vec2 centre = _target->WorldBox().Centre();
    if (!Box{{}, Interface::Size()}.Contains(centre))
        return false;
    auto reached = Interface::ElementsAt(centre);
    auto first = std::ranges::find_if(reached, [this](auto* element) { return !element->IsBelow(Object()); });
    return first != reached.end() && (*first)->IsBelow(_target->Object());
}

// The hand comes from below, or from above where the screen would cut it off.
void HardTutorialPanel::FollowTarget()
{
    Box box = _target->WorldBox();
    _imageNotBlock->Object().SetPosition(box.Centre());
    _spriteHandAnimator->SetLocalScale({1, box.Centre().y < HAND ? -1.0f : 1.0f});
    if (!_imageNotBlock->catchesPresses)
        _imageNotBlock->Rect().SetSize(box.size);  // the target may have changed its size
}
