#pragma once

#include "engine/interface/RectTransform.h"
#include "engine/objects/ObjectFields.h"

class EntityModel;

// An arrow at the screen's edge that leads to something out of sight, or behind a button. It moves along the ellipse
// inside its own rectangle.
class NavigationImage : public Component
{
public:
    FIELDS_OF(Component, _holder, _arrow, _rival)

protected:
    virtual std::optional<Vec2> Target() const = 0;  // in the world; without a target the arrow is hidden
    void OnLateUpdate() override;

private:
    Vec2 WayTo(Vec2 target);  // in the world: where to walk next
    Vec2 Middle() const;      // of the ellipse, in canvas units
    Vec2 OnEllipse(float angle) const;
    float WayRoundSigns(float angle) const;  // radians by which the arrow has to move aside
    bool Covers(Vec2 place) const;

    Ref<RectTransform> _holder;   // everything that is visible
    Ref<SceneObject> _arrow;      // the part that turns; drawn pointing right
    Ref<NavigationImage> _rival;  // another arrow, to which this one gives way; hidden if both lead to one place
    float _turn = 0;              // radians by which the arrow has moved aside
    double _comesAt = 0;          // game time
    Vec2 _from;                   // where the way was looked up
};

// Points at the treasure chest in the valley.
class ChestNavigationImage : public NavigationImage
{
protected:
    void OnCreated() override;
    std::optional<Vec2> Target() const override;

private:
    Ref<Transform> _target;
};

// Points at the place where the story goes on.
class StoryQuestNavigation : public NavigationImage
{
public:
    void Show(Vec2 position) { _questPosition = position; }
    void Hide() { _questPosition.reset(); }

protected:
    void OnCreated() override;
    std::optional<Vec2> Target() const override;

private:
    std::optional<Vec2> _questPosition;
};

// Points at one of the last enemies on a dungeon's floor.
class EnemyWarningNavigationImage : public NavigationImage
{
protected:
    void OnCreated() override;
    std::optional<Vec2> Target() const override;

private:
    std::shared_ptr<EntityModel> _enemy;
};
