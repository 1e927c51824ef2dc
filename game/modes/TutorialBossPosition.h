#pragma once

#include "engine/objects/ObjectFields.h"

// Where the boss of the first night stands: when the story comes to him, the camera goes there, and his notice shows.
class TutorialBossPosition : public Component
{
public:
    FIELDS_OF(Component, _toastBoss, _open)

protected:
    void OnCreated() override;

private:
    void FindBoss();

    Ref<SceneObject> _toastBoss;
    Vec2 _open;  // the size of the place around it that nothing hides
};
