#pragma once

#include "engine/objects/ObjectFields.h"

// Marks the boss of the first night: when the story comes to him, the camera goes there and his notice shows.
class TutorialBossPosition : public Component
{
public:
    FIELDS_OF(Component, _toastBoss, _open)

protected:
    void OnCreated() override;

private:
    void FindBoss();

    Ref<SceneObject> _toastBoss;
    Vec2 _open;  // size of the area around this object where nothing hides the boss
};
