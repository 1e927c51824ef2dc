/*
 * Adds up the way an object moves from frame to frame and plays a step sound, chosen by the
 * ground, for each stride.
 */
#include "game/presentation/Footsteps.h"

#include "game/presentation/AudioController.h"

namespace
{
const char* SoundOn(char ground)
{
    switch (ground)
    {
    case ':':
    case 'd':
        return "sfx_step_stone";
    case 's':
    case 'p':
    case 'a':
    case 'w':
        return "sfx_step_sand";
    default:
        return "sfx_step_grass";
    }
}
}

void Footsteps::OnStarted()
{
    _land = World::Find<Ground>();
    _at = Object().Position();
}

void Footsteps::OnUpdate()
{
    Vec2 at = Object().Position();
    float way = Distance(at, std::exchange(_at, at));
    if (way == 0 || way > stride)  // stands, or was put elsewhere
        _walked = 0;
    else if ((_walked += way) > stride)
    {
        // The rest counts towards the next step: with a stride of 1.33, a way of 1.40 leaves 0.07.
        _walked -= stride;
        const char* sound = SoundOn(_land ? _land->SignAt(at) : 'g');
        AudioController::Instance().PlaySoundEffectAsync(sound, Life()).Forget();
    }
}
