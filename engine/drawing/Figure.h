#pragma once

#include "engine/drawing/Skeleton.h"
#include "engine/drawing/Sprite.h"

// A character that is drawn from parts and posed at run time. In the content, figures/motions.json holds the kinds of
// bodies with their motions, and figures/figures.json gives each figure its body and parts. Figures are assets, known
// by their id. Their poses are sprites like any other, with keys like "Figure[1001/Idle/12]".
//
// Lengths are the units in which figures are drawn: a hero is 128 high. All poses have the same frame.
class Figure : public std::enable_shared_from_this<Figure>
{
public:
    static constexpr int FRAMES_PER_SECOND = 30;

    using Animation = Motion;

    const std::string& Id() const { return _id; }

    // The animation of that name, or the one that this figure uses instead; null when its kind of body has none.
    const Animation* Find(std::string_view animation) const;
    std::vector<std::string> AnimationNames() const;

    Asset<Sprite> Pose(const Animation& animation, int frame) const;
    void Paint(Painter& painter, const Matrix& toSpace, const Sprite::Look& look, const Animation& animation,
               float frame) const;

    // The same figure with another picture in one of its places.
    Asset<Figure> With(std::string_view slot, SpriteRef part) const;

    // From a slot's own space to the figure's, whose origin is between the feet (y up); all zeros while it is hidden.
    Matrix PlaceOf(std::string_view slot, const Animation& animation, float frame) const;

    // Makes figures known as assets; the files are read when the first one is asked for.
    static void Provide();
    static std::vector<std::string> Ids();
    static Asset<Sprite> FindPose(std::string_view key);  // none when the key is no pose's

private:
    struct Swap  // a part that one animation shows in place of the usual one
    {
        const Motion* motion;
        size_t slot;
        SpriteRef part;
    };

    static std::shared_ptr<Figure> Make(const std::string& id);
    const Sprite* PartOf(const Motion& motion, size_t slot) const;

    std::string _id;
    Skeleton _skeleton;
    std::vector<SpriteRef> _parts;  // by slot
    std::vector<Swap> _swaps;
    std::map<std::string, std::string, std::less<>> _habits;  // own animations in place of the standard ones
};
