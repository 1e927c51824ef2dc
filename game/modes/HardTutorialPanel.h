#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "game/core/Singleton.h"
#include "game/presentation/SpriteAnimator.h"

// Somebody talks: the words appear letter by letter. A tap shows them all, the next one ends it.
class BigDialog : public Component
{
public:
    // Portraits and names are those of heroes. Only the partner is seen when he talks alone.
    void Show(const std::string& content, const std::string& idPartner, const std::string& idHeroPlayer,
              bool isOnlyPartnerTalk, bool isPartnerTalk, std::function<void()> action);

    FIELDS_OF(Component, _partner, _namePartner, _player, _namePlayer, _dialogContent, _buttonBackground)

protected:
    void OnCreated() override;

private:
    void ButtonBackgroundClick();
    Task<> ShowText(CancelToken token);

    Ref<Image> _partner, _player;
    Ref<Label> _namePartner, _namePlayer;  // each on a plate
    Ref<Label> _dialogContent;
    Ref<Button> _buttonBackground;
    bool isShowingText = false;
    std::function<void()> actionCallBack;
    CancelSource _typing;
};

// Leads the player through a window: words first, then all is dark but the one thing to press. One in each scene, above
// all windows. Who opens it says when it closes.
class HardTutorialPanel : public SceneSingleton<HardTutorialPanel>
{
public:
    bool IsShowing() const;

    void ShowDialog(const std::string& content, const std::string& idPartner, const std::string& idHeroPlayer,
                    bool isOnlyPartnerTalk, bool isPartnerTalk, std::function<void()> actionCallback);
    void ShowFocusButton(RectTransform& target, bool isShowHand);
    void Close();  // the light, not the words

    FIELDS_OF(SceneSingleton, _imageNotBlock, _spriteHandAnimator, _bigDialog)

protected:
    void OnCreated() override;
    void OnLateUpdate() override;

private:
    Ref<Image> _imageNotBlock;  // the place that is lit; it lets presses through when it has arrived
    Ref<SpriteAnimator> _spriteHandAnimator;
    Ref<BigDialog> _bigDialog;
    Ref<RectTransform> _target;
};
