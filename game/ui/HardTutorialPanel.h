#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/Singleton.h"
#include "game/ui/PerfectButton.h"

// Somebody speaks, letter by letter. A tap shows all of it, the next one goes on.
class BigDialog : public Component
{
public:
    // Only the partner shows himself, or only the player's hero; the plate with the name is that of who talks.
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

// The scene's one teacher of windows, above all of them: he explains, then a light falls on the one thing to press. As
// long as he is there nothing else can be pressed, so he is there only while that can be, and the back key sends him
// away. Whoever calls him says what comes next; what a lesson teaches is noted where the player does it.
class HardTutorialPanel : public SceneSingleton<HardTutorialPanel>
{
public:
    static bool IsTeaching()  // in this scene
    {
        return Existing() && Existing()->IsShowing();
    }
    bool IsShowing() const;

    void ShowDialog(const std::string& content, const std::string& idPartner, const std::string& idHeroPlayer,
                    bool isOnlyPartnerTalk, bool isPartnerTalk, std::function<void()> actionCallback);

    // The light stays with the target until Close, or until the target goes. While nobody could press that, because
    // another window lies above or it rests, the light waits.
    void ShowFocusButton(RectTransform& target, bool isShowHand);
    void Close();

    // Until the player has pressed it; then, after what the button itself does, `then` is called.
    void FocusUntilPressed(Button& button, std::function<void()> then = {});

    // Words are heard to their end. Where he points at the way out, the key takes it; elsewhere the player has other
    // plans than he.
    void HandleBackKey();

    FIELDS_OF(SceneSingleton, _imageNotBlock, _spriteHandAnimator, _bigDialog)

protected:
    void OnLateUpdate() override;

private:
    void Shine();
    void FollowTarget();
    bool CanTargetBePressed() const;

    Ref<Image> _imageNotBlock;             // the hole in the dark
    Ref<SceneObject> _spriteHandAnimator;  // points at it
    Ref<BigDialog> _bigDialog;
    Ref<RectTransform> _target;
    bool _isShowHand = false;
    Listening _onPressed;
};
