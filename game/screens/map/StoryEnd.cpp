#include "game/screens/map/StoryEnd.h"

#include "game/gameplay/WorldMapTeam.h"
#include "game/player/HeroRecords.h"

void StoryEnd::OnCreated()
{
    auto team = WorldMapTeam::InOrder();
    for (size_t i = 0; i < _heroes.size(); i++)
        if (i < team.size())
            _heroes[i]->animations = {Assets::Get<SpriteAnimation>("Idle_" + team[i]->id)};
        else
            _heroes[i]->Object().Parent()->SetActive(false);
}
