#include "engine/drawing/Tween.h"
void Tweens::KillOf(const SceneObject&) {}
