#pragma once

#include "engine/interface/CanvasParticles.h"
#include "engine/interface/Label.h"
#include "game/player/FeatureUnlockedType.h"
#include "game/ui/Modal.h"

struct UnlockedFeatureAwaitableModalData : ModalData
{
    FeatureUnlockedType featureType = FeatureUnlockedType::Gacha;
    Ref<Transform> flyToTransform;  // the place where the player will find the feature
    float timeDisplay = 2;          // seconds to read about the feature
    bool isUI = true;               // flyToTransform belongs to the interface, not to the world
};

struct FeatureIcon
{
    FeatureUnlockedType featureType = FeatureUnlockedType::Gacha;
    SpriteRef featureSprite;

    FIELDS(featureType, featureSprite)
};

// Announces a new feature: its lock shakes and breaks, the player reads what it is, and it flies to its place.
class UnlockFeaturesAwaitableModal : public AwaitableModal<UnlockedFeatureAwaitableModalData>
{
public:
    static constexpr const char* KEY = "prefab_modal_unlock_features";

    Task<> Initialize(std::shared_ptr<UnlockedFeatureAwaitableModalData> modalData) override;
    Task<> Cleanup() override;

    void FinishedLockShaking();

    void Describe(Fields& f) override;

private:
    Task<> RunDisplay(CancelToken token);
    void ShowText(bool isShown);

    Ref<Image> _featureImage;
    Ref<Label> _titleText, _descriptionText;
    Ref<SceneObject> _titleContainer, _descriptionContainer, _iconContainer, _lock, _flyingElement;
    Ref<CanvasParticles> _breakEffect, _endEffect;
    float _flyDuration = 0.9f;  // seconds
    std::vector<FeatureIcon> _featureIcons;
    CancelSource _display;
};
