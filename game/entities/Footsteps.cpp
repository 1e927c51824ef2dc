/*
 * Measures how far its object moves from frame to frame and, after each stride, plays a step that
 * fits the ground below and raises dust for about half the team.
 */
#include "game/entities/Footsteps.h"

#include "game/entities/Effects.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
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
    if (way == 0 || way > stride)  // stands still, or was moved by something else
        _walked = 0;
    else if ((_walked += way) > stride)
    {
        // The rest counts towards the next step: 1.2 and 0.2 units walked make 1.4, which leaves
        // 0.07. A frame's way is at most one stride here, so one step is enough.
        _walked -= stride;
        std::string_view sound = SoundOn(_land ? _land->SignAt(at) : 'g');
        AudioController::Instance().PlaySoundEffectAsync(std::string(sound), Life()).Forget();
        RaiseDust(sound == "sfx_step_grass" ? "step_grass" : "step_dust");
    }
}

// Only every second member of the team raises dust at a time, so that nobody marches in step.
void Footsteps::RaiseDust(std::string_view dust)
{
    auto* entities = EntitiesManager::Existing();
    if (!entities)
        return;
    auto& heroes = entities->Heroes();
    for (size_t i = _isOdd ? 1 : 0; i < heroes.size(); i += 2)
        Effects::Show(dust, heroes[i]->Position());
    // Three heroes: first and third, then the second. A single hero stays with the even places, or
    // every other step would raise no dust.
    _isOdd = heroes.size() > 1 && !_isOdd;
}
