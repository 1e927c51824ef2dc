/*
 * Flies icons of a gained resource from the place of the gain to a counter. Signs on the counters
 * add their landing points while enabled and take them out when disabled. ShowVisualResources
 * picks a landing point and takes idle icons from the queue; Fly animates each one and puts it
 * back on landing, so an icon in flight cannot be picked a second time.
 */
#include "game/ui/ResourceVisualDisplayer.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/content/Templates.h"
#include "engine/interface/Interface.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/VisualConstant.h"
#include "game/ui/ResourceIcons.h"

namespace
{
constexpr float GROW_TIME = 0.3f;  // seconds
}

void PointResourceSign::OnEnabled()
{
    // Without a point from content, icons land on the sign itself. The filled-in point stays, so
    // OnDisabled removes the same pair that was added.
    if (!_collect.point)
        _collect.point = Object();
    ResourceVisualDisplayer::Instance().AddTargetPointResource(_collect);
}

void PointResourceSign::OnDisabled()
{
    // The displayer may already be gone when the scene ends, hence Existing() and the check.
    if (auto* displayer = ResourceVisualDisplayer::Existing())
        displayer->RemoveTargetPointResource(_collect);
}

void RewardVisualCollectItem::Describe(Fields& f)
{
    f.AddAll(NAMED(_particleSystem, _iconImage));
    f.Action("OnUpdatePosition", [this] { OnUpdatePosition(); });
}

void RewardVisualCollectItem::OnUpdatePosition()
{
    if (_particleSystem)
        for (auto& particle : _particleSystem->Live())
            particle.position = Object().Position();
}

void ResourceVisualDisplayer::OnCreated()
{
    if (_animatedResourcePrefab.empty())
        return;
    // One pool serves all types. With 3 icons per type and 4 types it would hold 12, and a single
    // gain may use any of them.
    size_t count = size_t(_maxNumbersResourceSingle) * AllOf<ResourceType>().size();
    for (size_t i = 0; i < count; i++)
    {
        auto& icon = Templates::Instantiate(_animatedResourcePrefab, &Object(), false);
        _originalScale = icon.LocalScale();
        _resourcesQueue.push_back(icon.Get<RewardVisualCollectItem>());
    }
}

void ResourceVisualDisplayer::AddTargetPointResource(const TargetTransformVisualCollect& transformVisualCollect)
{
    // Adding an equal pair again changes nothing, so a single removal is enough.
    if (std::ranges::find(_listTargetPoint, transformVisualCollect) == _listTargetPoint.end())
        _listTargetPoint.push_back(transformVisualCollect);
}

void ResourceVisualDisplayer::RemoveTargetPointResource(const TargetTransformVisualCollect& transformVisualCollect)
{
    std::erase(_listTargetPoint, transformVisualCollect);
}

void ResourceVisualDisplayer::ShowVisualResources(const ResourceData& resourceData, Vec2 collectedResourcePosition,
                                                  float spreadValue)
{
    if (_listTargetPoint.empty())
        return Log::Warning("no counter shows where {} should fly to", ToText(resourceData.resourceType));
    // The first point is the fallback for a resource without a counter. Among several points of
    // the right type, the last one added wins.
    const TargetTransformVisualCollect* target = &_listTargetPoint.front();
    for (auto& other : _listTargetPoint)
        if (other.type == resourceData.resourceType)
            target = &other;
    Vec2 landing = target->GetPoint();

    Vec2 screen = Interface::Size();
    // Works in shares of the screen from here on: on a canvas 1000 wide, x = 250 becomes 0.25.
    Vec2 base = collectedResourcePosition == Vec2{}
                    ? Vec2{0.5f, 0.5f}
                    : Vec2{collectedResourcePosition.x / screen.x, collectedResourcePosition.y / screen.y};
    // A large gain is capped at MAX_RESOURCE_VISUAL icons, and an amount of zero or less shows
    // none.
    int64_t count = std::min<int64_t>(resourceData.resourceNumber, Constant::MAX_RESOURCE_VISUAL);
    for (int64_t i = 0; i < count && !_resourcesQueue.empty(); i++)
    {
        auto icon = _resourcesQueue.front();
        _resourcesQueue.pop_front();
        // An icon that no longer exists is dropped from the pool for good and still uses up one
        // turn of the loop.
        if (!icon)
            continue;
        icon->SetSpriteIcon(ResourceIcons::Of(resourceData));
        // The spread is three times as wide as high: 0.3 around the middle gives x from 0.2 to 0.8
        // and y from 0.4 to 0.6. Clamping keeps the start on the screen.
        float x = Clamp01(base.x + Random::Range(-spreadValue, spreadValue));
        float y = Clamp01(base.y + Random::Range(-spreadValue / 3, spreadValue / 3));
        icon->Object().SetPosition(Vec2{x, y} * screen);
        Fly(*icon, landing);
    }
}

// Lets an icon grow and fly. When it has landed, it is free for the next flight.
void ResourceVisualDisplayer::Fly(RewardVisualCollectItem& icon, Vec2 landing)
{
    SceneObject& object = icon.Object();
    // Starts from nothing before it becomes active, so the icon is not seen at full size first.
    object.SetLocalScale({});
    object.SetActive(true);
    auto land = [this, &icon]
    {
        AudioController::Instance().PlaySoundEffectAsync(AudioConstants::GENERAL_RES_OUT, Life()).Forget();
        icon.Object().SetActive(false);
        _resourcesQueue.push_back(icon);
    };
    // Each icon draws its own duration, so the icons of one gain land one after another.
    float seconds = Random::Range(_minAnimDuration, _maxAnimDuration);
    Tweens::Scale(object, _originalScale, GROW_TIME)
        .Then([=, &object, ease = _easeType]
              { return Tweens::Move(object, landing, seconds).SetEase(ease).OnComplete(land); });
}
