/*
 * Finds ways across a grid of square parts that form a tree with the village as its root. A place
 * belongs to the part whose middle is nearest. Next gives a point just past the border towards the
 * goal, Length adds up such steps, and NearestRest compares the lengths. Whether a place is open
 * depends on the fogs in the player's map data.
 */
#include "tests/game/Roads.h"

#include "game/gameplay/MapRestStation.h"
#include "game/player/MapData.h"

namespace
{
constexpr float SIZE = 36, BEHIND_PASS = 1.5f;
constexpr float SECOND_FOG = 16.5f, VILLAGE_FOG = 8.5f;  // units from the side on which the team enters a part

struct Part
{
    std::string id;
    Vec2 middle;
    const Part* before;
};

Part At(const char* id, int column, int row, const Part* before)
{
    return {id, Vec2{float(column), float(row)} * SIZE + Vec2{SIZE, SIZE} / 2, before};
}

const Part VILLAGE = At("1_2", 1, 1, nullptr), BEACH = At("1_1", 1, 0, &VILLAGE);
const Part WOOD_WEST = At("2_1", 2, 1, &VILLAGE), WOOD_EAST = At("2_2", 3, 1, &WOOD_WEST);
const Part FIELDS_WEST = At("3_1", 1, 2, &VILLAGE), FIELDS_EAST = At("3_2", 2, 2, &FIELDS_WEST);
const Part SWAMP_NORTH = At("4_1", 0, 1, &VILLAGE), SWAMP_SOUTH = At("4_2", 0, 0, &SWAMP_NORTH);
const Part FROST_SOUTH = At("5_1", 0, 2, &SWAMP_NORTH), FROST_NORTH = At("5_2", 0, 3, &FROST_SOUTH);
const Part EMBER_SOUTH = At("6_1", 3, 2, &FIELDS_EAST), EMBER_NORTH = At("6_2", 3, 3, &EMBER_SOUTH);
const Part KEEP_EAST = At("7_1", 2, 3, &EMBER_NORTH), KEEP_WEST = At("7_2", 1, 3, &KEEP_EAST);
const Part* const VALLEY[] = {&VILLAGE,     &BEACH,       &WOOD_WEST,   &WOOD_EAST,   &FIELDS_WEST,
                              &FIELDS_EAST, &SWAMP_NORTH, &SWAMP_SOUTH, &FROST_SOUTH, &FROST_NORTH,
                              &EMBER_SOUTH, &EMBER_NORTH, &KEEP_EAST,   &KEEP_WEST};

const Part& Find(Vec2 place)
{
    return **std::ranges::min_element(VALLEY, {}, [&](auto* part) { return Distance(part->middle, place); });
}

// Climbs from the goal towards the village. If it meets the current part, the way leads into the
// part climbed from, otherwise back to the part before: from BEACH to WOOD_EAST that is VILLAGE.
// The two parts must differ, as the village has none before it.
const Part& NextPart(const Part& from, const Part& to)
{
    for (auto* part = &to; part->before; part = part->before)
        if (part->before == &from)
            return *part;
    return *from.before;
}
}

const std::string& Roads::PartAt(Vec2 place)
{
    return Find(place).id;
}

bool Roads::IsOpen(Vec2 place)
{
    auto& part = Find(place);
    auto isLifted = [&](const char* fog) { return DataManager::Local<MapData>().IsFogUnlocked(part.id + fog); };
    if (&part == &BEACH)
        return true;
    if (&part == &VILLAGE)
        return place.y < part.middle.y - SIZE / 2 + VILLAGE_FOG || isLifted("_1");
    Vec2 inwards = (part.middle - part.before->middle).Normalized();
    // The sum is the depth from the entry side: at the middle it is 0 + 18, beyond 16.5, so the
    // second fog counts.
    return isLifted(Dot(place - part.middle, inwards) + SIZE / 2 > SECOND_FOG ? "_2" : "_1");
}

Vec2 Roads::Next(Vec2 from, Vec2 to)
{
    auto &here = Find(from), &there = Find(to);
    if (&here == &there)
        return to;
    auto& next = NextPart(here, there);
    // From the village to WOOD_WEST this is (72, 54) plus 1.5, so (73.5, 54), which Find already
    // assigns to the next part; on the border itself Length could loop forever.
    return (here.middle + next.middle) / 2 + (next.middle - here.middle).Normalized() * BEHIND_PASS;
}

float Roads::Length(Vec2 from, Vec2 to)
{
    float length = 0;
    while (&Find(from) != &Find(to))
    {
        Vec2 pass = Next(from, to);
        length += Distance(from, pass);
        from = pass;
    }
    return length + Distance(from, to);
}

// A portal's camp exists only when the portal has been built.
Vec2 Roads::NearestRest(Vec2 from)
{
    Vec2 nearest = HOME;
    for (auto* camp : World::FindAll<MapRestStation>(true))
        if (Vec2 at = camp->Object().Position();
            camp->Object().IsActive() && IsOpen(at) && Length(from, at) < Length(from, nearest))
            nearest = at;
    return nearest;
}
