/*
 * Samples a motion's tracks at a frame and turns them into one matrix for each slot. Place starts
 * from rest values, lets the tracks overwrite them, then follows the body's order, as a child
 * multiplies onto its parent's finished matrix.
 */
#include "engine/drawing/Skeleton.h"

float Track::At(float frame) const
{
    size_t next = 0;
    while (next < keys.size() && keys[next].frame <= frame)
        next++;
    // Outside the keys the nearest one's value holds, and Shown jumps at a key instead of
    // blending. At least one key is needed.
    if (next == 0 || next == keys.size() || channel == Shown)
        return keys[std::max<size_t>(next, 1) - 1].value;
    const Key &a = keys[next - 1], &b = keys[next];
    float t = (frame - a.frame) / (b.frame - a.frame);
    // Halfway, 0.5 becomes 0.25 for 'i', 0.75 for 'o' and stays 0.5 for the rest.
    t = b.ease == 'i' ? t * t : b.ease == 'o' ? t * (2 - t) : t * t * (3 - 2 * t);
    return Lerp(a.value, b.value, t);
}

size_t Body::Find(std::string_view slot) const
{
    return size_t(std::ranges::find(slots, slot, &Slot::name) - slots.begin());
}

const Motion* Body::FindMotion(std::string_view motion) const
{
    auto found = std::ranges::find(motions, motion, &Motion::name);
    return found == motions.end() ? nullptr : &*found;
}

void Skeleton::Place(const Motion& motion, float frame, std::span<Matrix> places, bool isHiddenPlaced) const
{
    // A fixed array, so there may be no more joints than MOST_SLOTS.
    float moved[Body::MOST_SLOTS][Track::Count];
    for (size_t i = 0; i < joints.size(); i++)
    {
        float* m = moved[i];
        m[Track::Turn] = m[Track::X] = m[Track::Y] = 0;
        m[Track::ScaleX] = m[Track::ScaleY] = 1;
        m[Track::Shown] = !body->slots[i].isEffect;
    }
    for (auto& track : motion.tracks)
        moved[track.slot][track.channel] = track.At(frame);

    const Matrix ground{scale, 0, 0, scale, 0, 0}, hidden{0, 0, 0, 0, 0, 0};
    for (size_t i : body->order)
    {
        const float* m = moved[i];
        const Joint& joint = joints[i];
        int parent = body->slots[i].parent;
        // The zeros of a hidden parent carry over to its children.
        const Matrix& above = parent < 0 ? ground : places[size_t(parent)];
        // The files count y downwards and angles clockwise.
        places[i] =
            m[Track::Shown] == 0 && !isHiddenPlaced
                ? hidden
                : above * Matrix::Place({joint.x + m[Track::X], -joint.y - m[Track::Y]}, -joint.angle - m[Track::Turn],
                                        {joint.flip * m[Track::ScaleX], m[Track::ScaleY]});
    }
}
