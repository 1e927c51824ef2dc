#pragma once

#include "engine/tasks/Wait.h"

// Dresses a box with copies of templates as nature does it, the same way each time: like stands by like, and some
// places are fuller than others. They stand only on some grounds (the signs on the map of the Ground above or beside
// it, or else of the scene's), and clear of walls.
//
//     Scatter size=(36, 8) kinds=(tree_pine_1, bush_1) spacing=3
//
// One comes after the other, and each frame does a little of it: a place may come into view while somebody walks there.
class Scatter : public Component
{
public:
    Vec2 size{10, 10};               // from its object to the upper right
    std::vector<std::string> kinds;  // templates; one named twice comes twice as often
    float spacing = 3;               // between neighbours, about
    float room = 0.5f;               // that stays free of walls around each, and a little of it of all else
    float headroom = 0;              // so far up, and a third of it aside, is the same ground: they hide nobody
    float edge = 0;                  // only so near to other ground; 0: everywhere
    float share = 1;                 // of the places that are taken, on the whole
    std::string ground = "g";
    int32_t seed = 1;

    FIELDS_OF(Component, size, kinds, spacing, room, headroom, edge, share, ground, seed)

    static bool IsAtWork() { return s_turns.IsBusy(); }

protected:
    void OnStarted() override { Dress().Forget(); }

private:
    Task<> Dress();
    Task<AsyncLock::Turn> MyTurn();

    static inline AsyncLock s_turns;
};
