#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/Singleton.h"

// Shows what somebody says, letter by letter. The first tap shows the whole text, the next one goes on.
class BigDialog : public Component
{
public:
    // `isOnlyPartnerTalk` chooses the speaker: the partner or the player's hero. `isPartnerTalk` chooses whose name
    // plate is shown.
    void Show(const std::string& content, const std::string& idPartner, const std::string& idHeroPlayer,
              bool isOnlyPartnerTalk, bool isPartnerTalk, std::function<void()> action);

    FIELDS_OF(Component, _partner, _namePartner, _player, _namePlayer, _dialogContent, _buttonBackground)

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    void ButtonBackgroundClick();

    Ref<Image> _partner, _player;
    Ref<Label> _namePartner, _namePlayer, _dialogContent;
    Ref<Button> _buttonBackground;
    std::function<void()> _actionCallBack;
    size_t _shownLetters = 0;
};

// Teaches the player a window, from above all windows of the scene: first with words, then with a light on the one
// thing to press. Nothing else can be pressed meanwhile, not even the back key. So the panel only shows while its
// target can be pressed. The caller says what comes next. Whether a lesson was learnt is noted where the player does
// the thing.
class HardTutorialPanel : public SceneSingleton<HardTutorialPanel>
{
public:
    static bool IsTeaching()  // whether the panel of this scene is showing
    {
        return Existing() && Existing()->IsShowing();
    }
    bool IsShowing() const;

    void ShowDialog(const std::string& content, const std::string& idPartner, const std::string& idHeroPlayer,
                    bool isOnlyPartnerTalk, bool isPartnerTalk, std::function<void()> actionCallback);

    // Keeps a light on the target until Close, or until the target disappears. The light is off while the target can't
    // be pressed, because another window lies above it or because it is not interactable.
    void ShowFocusButton(RectTransform& target, bool isShowHand);
    void Close();

    // Shows the light until the player has pressed the button. Then calls `then`, after the button's own action.
    void FocusUntilPressed(Button& button, std::function<void()> then = {});

    FIELDS_OF(SceneSingleton, _imageNotBlock, _spriteHandAnimator, _bigDialog)

protected:
    void OnLateUpdate() override;

private:
    void Shine();
    void FollowTarget();
    bool CanTargetBePressed() const;

    Ref<Image> _imageNotBlock;             // the hole in the dark
    Ref<SceneObject> _spriteHandAnimator;  // a hand that points at the target
    Ref<BigDialog> _bigDialog;
    Ref<RectTransform> _target;
    bool _isShowHand = false;
    Listening _onPressed;
};
