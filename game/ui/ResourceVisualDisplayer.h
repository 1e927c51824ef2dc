#pragma once

#include "engine/content/TemplateKey.h"
#include "engine/drawing/Tween.h"
#include "engine/interface/CanvasParticles.h"
#include "engine/interface/Image.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/ResourceData.h"
#include "game/core/Singleton.h"

#include <deque>

// Where icons of one kind of resource land.
struct TargetTransformVisualCollect
{
    ResourceType type = ResourceType::Gold;
    Ref<Transform> point;

    Vec2 GetPoint() const { return point ? point->Position() : Vec2{}; }
    bool operator==(const TargetTransformVisualCollect&) const = default;
    FIELDS(type, point)
};

// Makes icons fly to its object's counter while the counter is shown.
class PointResourceSign : public Component
{
public:
    FIELDS_OF(Component, _collect)

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    TargetTransformVisualCollect _collect;
};

// One flying icon, with its trail.
class RewardVisualCollectItem : public Component
{
public:
    void SetSpriteIcon(SpriteRef sprite) { _iconImage->SetSprite(std::move(sprite)); }
    void OnUpdatePosition();  // moves the whole trail to the icon

    void Describe(Fields& f) override;

private:
    Ref<CanvasParticles> _particleSystem;
    Ref<Image> _iconImage;
};

// Lets icons of gained resources burst out at a place and fly into the counters. All icons are made when the scene
// starts; when too many are flying, later gains show fewer.
class ResourceVisualDisplayer : public SceneSingleton<ResourceVisualDisplayer>
{
public:
    // The place is a canvas point; (0, 0) is the middle of the screen. The spread is a share of the screen.
    void ShowVisualResources(const ResourceData& resourceData, Vec2 collectedResourcePosition, float spreadValue);

    void AddTargetPointResource(const TargetTransformVisualCollect& transformVisualCollect);
    void RemoveTargetPointResource(const TargetTransformVisualCollect& transformVisualCollect);

    FIELDS_OF(SceneSingleton, _animatedResourcePrefab, _maxNumbersResourceSingle, _minAnimDuration, _maxAnimDuration,
              _listTargetPoint, _easeType)

protected:
    void OnCreated() override;

private:
    void Fly(RewardVisualCollectItem& icon, Vec2 landing);

    TemplateKey _animatedResourcePrefab;
    int32_t _maxNumbersResourceSingle = 0;                   // icons made for each type of resource
    float _minAnimDuration = 0.6f, _maxAnimDuration = 1.1f;  // seconds of flight
    std::vector<TargetTransformVisualCollect> _listTargetPoint;
    Ease _easeType = Ease::InBack;
    std::deque<Ref<RewardVisualCollectItem>> _resourcesQueue;
    Vec2 _originalScale{1, 1};
};
