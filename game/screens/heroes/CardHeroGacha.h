#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasParticles.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/Tweens.h"
#include "game/player/HeroRecords.h"
#include "game/presentation/ImageSpriteAnimator.h"
#include "game/ui/NumberCounter.h"
#include "game/ui/PerfectButton.h"

// A guest's card in the pub: the hero, the fragments he brings, and the player's progress with him.
class CardHeroGacha : public Component
{
public:
    std::string heroId;  // empty: no guest
    bool isPreviouslyReceived = false;

    // Shows a guest. With `isAnimationShow` the card rises from below.
    void Init(const UserGachaHeroData& guest, int32_t multiplier, bool isAnimationShow);
    // Updates the card of the same guest.
    void ReInit(const UserGachaHeroData& guest, int32_t multiplier);
    void SetIsReceivedCard();  // marks the guest as recruited

    void ScaleRecruitUI(int32_t ratioScale);  // shows the fragments for that multiplier
    void SetNumberCard(int32_t numberIndex);  // how many more cards show behind this one
    void UpdateUIHeroFragmentCount();

    // Switches the card's light. With `isShowWithUnLowLight` a card without light also turns dark.
    void ShowLight(bool isShow, bool isShowWithUnLowLight);
    void LowLight(bool isLow);
    void ShowTick(bool isShow) { _tick->SetActive(isShow); }
    void HideCanvasGroup();

    void GoToCenter(float duration);
    void ComebackInitPos();
    void ShowVFXSuccessRecruit();
    void HighLightNumberFragmentText();

    bool IsShowingIdHero() const { return _heroIdText->Object().IsActive(); }
    void ShowIdHero(bool isShow) { _heroIdText->Object().SetActive(isShow); }

    FIELDS_OF(Component, _canvasGroup, _nameText, _numberFragmentText, _fragmentText, _rarityBackgrounds,
              _receivedBackgrounds, _tick, _spriteAnimator, _infoButton, _fragmentBar, _levelText, _newHero,
              _raritySprites, _epicEffect, _legendEffect, _lights, _lowLightPanel, _lowLightColor, _normalColor,
              _successEffect, _heroIdText, _downAnchorPosYCard, _timeFillAmountFragment)

protected:
    void OnCreated() override;

private:
    void ShowCard(float duration);
    void MoveTo(float y, float duration);
    void OnClickInfoHero();

    Ref<CanvasGroup> _canvasGroup;
    Ref<Label> _nameText, _levelText, _heroIdText;
    Ref<NumberCounter> _numberFragmentText, _fragmentText;
    std::vector<Ref<Image>> _rarityBackgrounds, _receivedBackgrounds;
    Ref<SceneObject> _tick, _newHero, _epicEffect, _legendEffect, _lowLightPanel;
    std::vector<Ref<SceneObject>> _lights;
    Ref<ImageSpriteAnimator> _spriteAnimator;
    Ref<Button> _infoButton;
    Ref<Image> _fragmentBar;
    Ref<CanvasParticles> _successEffect;
    std::vector<SpriteRef> _raritySprites;  // by rarity
    Color _lowLightColor, _normalColor;
    float _downAnchorPosYCard = 400;
    float _timeFillAmountFragment = 0.3f;

    RarityType _cardRarity = RarityType::Common;
    int32_t _baseNumberFragmentReturn = 0;
    int64_t _lastValueFragment = 0, _lastValueFragmentHave = 0;
    std::string _shownFragments;
    Vec2 _initAnchorPos;
    Tween _moving, _fading, _filling;
};
