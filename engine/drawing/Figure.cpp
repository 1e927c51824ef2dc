/*
 * Builds figures from the content's files and paints them as layers of parts. Make resolves an
 * entry into a skeleton and one picture for each slot, plus the pictures that single motions swap
 * in. Paint asks the skeleton for a matrix for each slot and paints the parts in the order of the
 * slots, so later slots cover earlier ones. Pose wraps a frame as a sprite, whose painting leads
 * back to Figure::Paint. The parsed files are shared by all figures and are read again when the
 * content folder changes.
 */
#include "engine/drawing/Figure.h"

#include "engine/base/Files.h"
#include "engine/drawing/FigureFiles.h"

namespace
{
// At scale 1 a height of 128 units becomes 128 / 85.33 = 1.5 world units.
constexpr float UNITS_PER_WORLD_UNIT = 64 / 0.75f;
constexpr Box FRAME{{-100, -20}, {200, 200}};  // around the point between the feet: a pose reports this as its size
constexpr Box REACH{{-205, -75}, {350, 315}};  // holds every pose of every figure
constexpr float OUTLINE_WIDTH = 3;

Json Read(const std::string& name)
{
    std::string path = Files::ContentFolder() + "/figures/" + name;
    auto text = Files::Read(path);
    if (!text)
        throw AssetError("there is no " + path);
    try
    {
        return Json::parse(*text);
    }
    catch (const Json::exception& error)
    {
        throw AssetError(path + ": " + error.what());
    }
}

// The new files are complete before they replace the old ones, and the folder is noted last. If
// reading throws, the old data stays and the next call tries again.
FigureFiles& Known()
{
    static FigureFiles known;
    static std::string folder;  // the content folder that they are from
    if (folder != Files::ContentFolder())
    {
        FigureFiles files;
        files.Add(Read("figures.json"), Json::object());
        Json team = Read("team.json");  // the heroes seen from behind
        files.Add(team.at("figures"), team.at("motions"));
        known = std::move(files);
        folder = Files::ContentFolder();
    }
    return known;
}

// The large file of motions waits until somebody appears who isn't on the title.
Skeleton SkeletonOf(const Json& entry)
{
    if (!Known().KnowsMotionsOf(entry))
        Known().Add(Json::object(), Read("motions.json"));
    // A kind of body that motions.json doesn't have either makes this throw, which Provide reports
    // together with the figure's id.
    return Known().SkeletonOf(entry);
}
}

std::shared_ptr<Figure> Figure::Make(const std::string& id)
{
    Json entry = Known().Find(id);
    auto figure = std::make_shared<Figure>();
    figure->_id = id;
    figure->_skeleton = SkeletonOf(entry);
    for (auto& [name, own] : entry["use"].items())
        figure->_habits[name] = own;

    auto& body = *figure->_skeleton.body;
    // The entry names a part for a slot, or none. The sprite is looked up by the slot's name, not
    // by the part's; the part only tells whether there is a picture and whether a motion changes
    // it.
    auto usual = [&](size_t slot) { return entry["parts"].value(body.slots[slot].name, ""); };
    auto picture = [&](const std::string& part, const std::string& name)
    { return part.empty() ? SpriteRef() : SpriteRef("Figure_" + id, name); };
    for (size_t i = 0; i < body.slots.size(); i++)
        figure->_parts.push_back(picture(usual(i), body.slots[i].name));
    // Only real differences are kept. A swap to an empty part is kept too, with an empty
    // reference, so that the motion doesn't fall back to the usual picture. The pointers to
    // motions stay valid because the skeleton holds the body, and copies of the figure share it.
    for (auto& motion : body.motions)
        for (auto& [slot, part] : motion.swaps)
            if (part != usual(slot))
                figure->_swaps.push_back({&motion, slot, picture(part, body.slots[slot].name + ":" + motion.name)});
    return figure;
}

void Figure::Provide()
{
    Assets::Provide<Figure>(
        [](const std::string& id) -> Asset<Figure>
        {
            // Errors that already are AssetErrors pass unchanged; others, such as a missing or
            // mistyped JSON value, get the figure's id added.
            try
            {
                return Make(id);
            }
            catch (const AssetError&)
            {
                throw;
            }
            catch (const std::exception& error)
            {
                throw AssetError("figure " + id + ": " + error.what());
            }
        });
}

std::vector<std::string> Figure::Ids()
{
    return Known().Ids();
}

const Motion* Figure::Find(std::string_view animation) const
{
    // A figure's habit replaces the name before the search, so the motion found may have another
    // name than the one asked for.
    auto habit = _habits.find(animation);
    return _skeleton.body->FindMotion(habit == _habits.end() ? animation : habit->second);
}

std::vector<std::string> Figure::AnimationNames() const
{
    std::vector<std::string> names;
    for (auto& motion : _skeleton.body->motions)
        names.push_back(motion.name);
    return names;
}

Asset<Figure> Figure::With(std::string_view slot, SpriteRef part) const
{
    // The id changes too, so poses of the two figures have different names. Motions that swap this
    // slot still show their own part, since only the usual one is replaced. With an unknown slot
    // just the id changes.
    auto other = std::make_shared<Figure>(*this);
    other->_id += "+" + part.Key();
    if (size_t found = _skeleton.body->Find(slot); found < _parts.size())
        other->_parts[found] = std::move(part);
    return other;
}

// Posing

Matrix Figure::PlaceOf(std::string_view slot, const Animation& animation, float frame) const
{
    Matrix places[Body::MOST_SLOTS];
    _skeleton.Place(animation, frame, places);
    size_t found = _skeleton.body->Find(slot);
    return found < _parts.size() ? places[found] : Matrix{0, 0, 0, 0, 0, 0};
}

const Sprite* Figure::PartOf(const Motion& motion, size_t slot) const
{
    // Swaps are matched by the motion's address, so the motion must come from this figure's body;
    // a copy of it would show the usual parts.
    if (!motion.swaps.empty())
        for (auto& swap : _swaps)
            if (swap.motion == &motion && swap.slot == slot)
                return swap.part.Get();
    return _parts[slot].Get();
}

void Figure::Paint(Painter& painter, const Matrix& toSpace, const Sprite::Look& look, const Animation& animation,
                   float frame) const
{
    if (look.color.a <= 0)
        return;
    Matrix places[Body::MOST_SLOTS];
    _skeleton.Place(animation, frame, places);
    auto& slots = _skeleton.body->slots;
    float scale = _skeleton.scale;

    // The parts of a figure fade together, as one picture.
    bool isFaded = look.color.a < 1;
    if (isFaded)
        painter.BeginFaded(look.color.a, (toSpace * Matrix{scale, 0, 0, scale, 0, 0}).Around(REACH));
    // The rim is the figure's own parts in one colour, painted eight times, each 3 units off in
    // steps of 45 degrees. It comes first so that the real parts cover its middle. Shadows, mist
    // and effects get no rim.
    if (look.outline.a > 0)
    {
        Sprite::Look rim;
        rim.fill = look.outline.WithAlpha(1);
        rim.color.a = look.outline.a;
        for (int i = 0; i < 8; i++)
        {
            Vec2 shift = Rotate({OUTLINE_WIDTH, 0}, 45 * float(i));
            for (size_t slot = 0; slot < _parts.size(); slot++)
                if (const Sprite* part =
                        slots[slot].isOfFigure && places[slot].a != 0 ? PartOf(animation, slot) : nullptr)
                    part->Paint(painter, toSpace * Matrix{1, 0, 0, 1, shift.x, shift.y} * places[slot], rim);
        }
    }
    // The colour's alpha is taken out here because BeginFaded already applies it to the whole
    // picture; otherwise it would count twice. The fill goes only to slots of the figure itself,
    // so effects and shadows keep their colours.
    Sprite::Look plain{.color = look.color.WithAlpha(1), .grey = look.grey, .blend = look.blend}, filled = plain;
    filled.fill = look.fill;
    for (size_t slot = 0; slot < _parts.size(); slot++)
        if (places[slot].Determinant() != 0)
            if (const Sprite* part = PartOf(animation, slot))
                part->Paint(painter, toSpace * places[slot], slots[slot].isOfFigure ? filled : plain);
    if (isFaded)
        painter.EndFaded();
}

// One frame of a figure as a sprite, for renderers, images and animations.
namespace
{
// The animation is a pointer into the body that the figure's skeleton holds, so the shared figure
// must be kept for as long as the pose.
class Pose : public Sprite
{
public:
    std::shared_ptr<const Figure> figure;
    const Figure::Animation* animation;
    int frame;
    Box reach;

    void Paint(Painter& painter, const Matrix& toSpace, const Look& look) const override
    {
        figure->Paint(painter, toSpace, look, *animation, float(frame));
    }
    void PaintBetween(const Sprite& next, float share, Painter& painter, const Matrix& toSpace,
                      const Look& look) const override
    {
        auto* pose = dynamic_cast<const Pose*>(&next);
        // Only two poses of the same figure and animation can be blended by posing at a frame
        // between them. For others the way is 0 and this pose is painted as it is.
        bool isNear = pose && pose->animation == animation && pose->figure == figure;
        float way = isNear ? float(pose->frame - frame) : 0;
        if (std::abs(way) > 1 && animation->isLooping)  // the shorter way leads over the loop's end
            way += way < 0 ? float(animation->length) : -float(animation->length);
        float at = float(frame) + way * share;
        figure->Paint(painter, toSpace, look, *animation, at < 0 ? at + float(animation->length) : at);
    }
    Box Reach() const override { return reach; }
    void PaintInto(Painter& painter, const Box& box, float, const Look& look) const override
    {
        // The box stretches the whole frame, and the anchor scales along. At scale 1 the frame is
        // 200 by 200 with the feet at (100, 20); in a box of 100 by 100 they land at (50, 10).
        Vec2 scale{box.size.x / size.x, box.size.y / size.y}, foot = box.min + anchor * scale;
        Paint(painter, {scale.x, 0, 0, scale.y, foot.x, foot.y}, look);
    }
};
}

Asset<Sprite> Figure::Pose(const Animation& animation, int frame) const
{
    auto pose = std::make_shared<::Pose>();
    // This needs a figure that a shared pointer owns, as those from Make and With are.
    pose->figure = shared_from_this();
    pose->animation = &animation;
    pose->frame = frame;
    pose->name = fmt::format("Figure[{}/{}/{}]", _id, animation.name, frame);
    pose->size = FRAME.size * _skeleton.scale;
    pose->anchor = -FRAME.min * _skeleton.scale;
    pose->pixelsPerUnit = UNITS_PER_WORLD_UNIT;
    // The parts may extend beyond the frame, so the reach is given separately from the size.
    pose->reach = {REACH.min * _skeleton.scale, REACH.size * _skeleton.scale};
    return pose;
}

Asset<Sprite> Figure::FindPose(std::string_view key)
{
    constexpr std::string_view PREFIX = "Figure[";
    if (!key.starts_with(PREFIX) || !key.ends_with(']'))
        return nullptr;
    // "Figure[1001/Idle/12]" gives the parts 1001, Idle and 12. A frame that isn't a number counts
    // as 0, and an animation that the figure doesn't have gives no pose.
    auto parts = Split(key.substr(PREFIX.size(), key.size() - PREFIX.size() - 1), '/');
    if (parts.size() != 3)
        return nullptr;
    auto figure = Assets::Get<Figure>(std::string(parts[0]));
    auto* animation = figure->Find(parts[1]);
    return animation ? figure->Pose(*animation, ParseNumber<int>(parts[2]).value_or(0)) : nullptr;
}
