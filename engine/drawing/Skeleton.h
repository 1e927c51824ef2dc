#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// One value of one slot over the frames of a motion.
struct Track
{
    enum Channel : uint8_t { Turn, X, Y, ScaleX, ScaleY, Shown, Count };
    struct Key
    {
        float frame, value;
        char ease;  // of the way to this key: 'i' speeds up, 'o' slows down, else both
    };

    size_t slot;
    Channel channel;
    std::vector<Key> keys;

    float At(float frame) const;
};

struct Motion
{
    struct Swap  // the part that a slot shows while the motion plays; empty: no part
    {
        size_t slot;
        std::string part;
    };

    std::string name;
    int length = 1;  // in frames
    int event = -1;  // the frame on which a blow lands or a shot leaves
    bool isLooping = false;
    bool isCalm = false;  // moves so little that it may follow the SlowClock
    std::vector<Track> tracks;
    std::vector<Swap> swaps;
};

// Where a slot is attached to its parent.
struct Joint
{
    float x = 0, y = 0, angle = 0, flip = 1;
};

// A kind of body: its slots, how they are joined, and its motions.
struct Body
{
    static constexpr size_t MOST_SLOTS = 40;
    struct Slot
    {
        std::string name;
        int parent = -1;          // -1: the slot stands on the ground
        bool isEffect = false;    // hidden unless a motion shows it
        bool isOfFigure = false;  // whether the figure's flash and outline include it
    };

    std::vector<Slot> slots;    // back to front
    std::vector<Joint> joints;  // by slot; a figure may have its own
    std::vector<size_t> order;  // the slots, each parent before its children
    std::vector<Motion> motions;

    size_t Find(std::string_view slot) const;                 // the number of slots when there is none of that name
    const Motion* FindMotion(std::string_view motion) const;  // null when there is none
};

// The body of one figure.
struct Skeleton
{
    std::shared_ptr<const Body> body;
    std::vector<Joint> joints;
    float scale = 1;

    // Fills `places` with the way from each slot's own space to the figure's, whose origin is between the feet (y up).
    // Hidden slots get all zeros, unless `isHiddenPlaced` is set.
    void Place(const Motion& motion, float frame, std::span<Matrix> places, bool isHiddenPlaced = false) const;
};
