#pragma once

#include "engine/content/TemplateKey.h"
#include "engine/tasks/Wait.h"

// Fills a box with copies of templates as nature does, the same way each time: similar things stand together, and some
// places are fuller than others. Copies stand only on the given grounds (signs of the map of the nearest Ground, see
// there), and clear of walls.
//
//     Scatter size=(36, 8) kinds=(tree_pine_1, bush_1) spacing=3
//
// Scatters work one after the other, and a little in each frame: a place may come into view while somebody walks there.
class Scatter : public Component
{
public:
    Vec2 size{10, 10};               // from its object to the upper right
    std::vector<TemplateKey> kinds;  // one named twice comes twice as often
    float spacing = 3;               // about the distance between neighbours
    float room = 0.5f;               // radius around a copy without walls, and (up to 0.6 units) without other things
    float headroom = 0;              // the ground is the same up to this height above a copy, so that it hides nobody
    float edge = 0;                  // copies stand only within this distance of another ground; 0: everywhere
    float share = 1;                 // about the share of places that get a copy
    std::string ground = "g";
    int32_t seed = 1;

    void Describe(Fields& f) override;

    static bool IsAtWork() { return s_turns.IsBusy(); }

protected:
    void OnStarted() override { Dress().Forget(); }

private:
    Task<> Dress();
    Task<AsyncLock::Turn> MyTurn();

    static inline AsyncLock s_turns;
};
