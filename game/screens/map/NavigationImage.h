#pragma once

#include "engine/interface/RectTransform.h"
#include "engine/objects/ObjectFields.h"

class EntityModel;

// An arrow at the screen's edge towards something out of sight. It rides on the ellipse inside its own rectangle.
class NavigationImage : public Component
{
public:
    void SetVisibility(bool isVisible);

    FIELDS_OF(Component, _holder, _arrow)

protected:
    virtual std::optional<Vec2> Target() const = 0;  // in the world; none: there is nothing to show
    void OnLateUpdate() override;

private:
    Vec2 OnEllipse(float angle) const;
    float WayRoundSigns(float angle) const;  // to be added to the angle

    Ref<RectTransform> _holder;  // all that is seen
    Ref<SceneObject> _arrow;     // what turns; it points right by itself
    float _turn = 0;             // of its place, beside what it would cover
};

// Towards the treasure chest that lies about.
class ChestNavigationImage : public NavigationImage
{
public:
    void Show(Transform& target) { _target = target; }
    void Hide() { _target = nullptr; }

protected:
    void OnCreated() override;
    std::optional<Vec2> Target() const override;

private:
    Ref<Transform> _target;
};

// Towards the place where the story goes on.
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

// Towards whoever is left of an army, or brings danger from out of sight.
class EnemyWarningNavigationImage : public NavigationImage
{
protected:
    void OnCreated() override;
    std::optional<Vec2> Target() const override;

private:
    std::shared_ptr<EntityModel> _enemy;
};
