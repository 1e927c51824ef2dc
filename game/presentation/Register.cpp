#include "game/Register.h"

#include "engine/content/ContentCheck.h"
#include "game/presentation/SpriteAnimation.h"

void RegisterPresentation()
{
    ContentCheck::Add(SpriteAnimation::Check);
}
