#include "engine/drawing/Figure.h"

#include "engine/base/Files.h"

namespace
{
constexpr size_t MOST_SLOTS = 40;
constexpr size_t MOST_LIKENESSES = 20;  // one like another, which is like a third ...
constexpr float UNITS_PER_WORLD_UNIT = 64 / 0.75f;
constexpr Box FRAME{{-100, -20}, {200, 200}};  // around the foot point: what a pose counts as its size
constexpr Box REACH{{-205, -75}, {350, 315}};  // holds every pose of every figure
constexpr float OUTLINE_WIDTH = 3;

// The values of one slot over the frames of an animation.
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

    float At(float frame) const
    {
        size_t next = 0;
        while (next < keys.size() && keys[next].frame <= frame)
            next++;
        if (next == 0 || next == keys.size() || channel == Shown)
            return keys[std::max<size_t>(next, 1) - 1].value;
        const Key &a = keys[next - 1], &b = keys[next];
        float t = (frame - a.frame) / (b.frame - a.frame);
        t = b.ease == 'i' ? t * t : b.ease == 'o' ? t * (2 - t) : t * t * (3 - 2 * t);
        return Lerp(a.value, b.value, t);
    }
};

struct Slot
{
    std::string name;
    int parent = -1;          // none: it lies on the ground
    bool isEffect = false;    // hidden unless an animation shows it
    bool isOfFigure = false;  // takes part in its flash and outline
};
}

struct Figure::Motion : Animation
{
    std::vector<Track> tracks;
    std::vector<std::pair<size_t, std::string>> swaps;  // slots with another part while it plays, or without one
};

struct Figure::Body
{
    std::vector<Slot> slots;    // back to front
    std::vector<Joint> joints;  // as this kind of body is built
    std::vector<size_t> order;  // what others hang on comes first
    std::vector<Motion> motions;

    size_t Find(std::string_view slot) const
    {
        auto found = std::find_if(slots.begin(), slots.end(), [&](auto& s) { return s.name == slot; });
        return size_t(found - slots.begin());
    }
};

// What the two files say.
struct Figure::Library
{
    std::map<std::string, std::shared_ptr<const Body>, std::less<>> bodies;
    Json figures;

    static Json Read(const std::string& name)
    {
        std::string path = ::Files::ContentFolder() + "/figures/" + name;
        auto text = ::Files::Read(path);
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

    static const Json& Member(const Json& from, const char* name)
    {
        static const Json none = Json::object();
        auto found = from.find(name);
        return found == from.end() ? none : *found;
    }

    void Load()
    {
        Json motions = Read("motions.json"), team = Read("team.json");
        motions.update(Member(team, "motions"));
        for (auto& [name, body] : motions.items())
            bodies[name] = ReadBody(body);
        figures = Read("figures.json");
        figures.update(Member(team, "figures"));  // the heroes seen from behind
    }

    static Joint ReadJoint(const Json& from, size_t at)
    {
        Joint joint;
        float* values[] = {&joint.x, &joint.y, &joint.angle, &joint.flip};
        for (size_t i = 0; i < 4 && at + i < from.size(); i++)
            *values[i] = from[at + i].get<float>();
        return joint;
    }

    static std::shared_ptr<const Body> ReadBody(const Json& from)
    {
        auto body = std::make_shared<Body>();
        for (auto& row : from.at("slots"))
        {
            auto& effects = from.at("effects");
            Slot slot{.name = row.at(0).get<std::string>()};
            slot.isEffect = std::find(effects.begin(), effects.end(), slot.name) != effects.end();
            slot.isOfFigure = !slot.isEffect && slot.name != "shadow" && slot.name != "mist";
            body->slots.push_back(std::move(slot));
            body->joints.push_back(ReadJoint(row, 2));
        }
        if (body->slots.size() > MOST_SLOTS)
            throw AssetError("a figure has more slots than are drawn");
        std::function<void(size_t, size_t)> order = [&](size_t slot, size_t depth)
        {
            if (std::find(body->order.begin(), body->order.end(), slot) != body->order.end())
                return;
            if (depth > body->slots.size())
                throw AssetError("the slot " + body->slots[slot].name + " of a figure hangs on itself");
            std::string parent = from["slots"][slot].at(1);
            if (size_t found = body->Find(parent); !parent.empty() && found < body->slots.size())
            {
                body->slots[slot].parent = int(found);
                order(found, depth + 1);
            }
            body->order.push_back(slot);
        };
        for (size_t i = 0; i < body->slots.size(); i++)
            order(i, 0);
        for (auto& [name, motion] : from.at("animations").items())
            body->motions.push_back(ReadMotion(name, motion, *body));
        return body;
    }

    static Motion ReadMotion(const std::string& name, const Json& from, const Body& body)
    {
        constexpr std::string_view CHANNELS[] = {"r", "x", "y", "sx", "sy", "v"};
        Motion motion;
        motion.name = name;
        motion.length = from.at("length");
        motion.event = from.value("event", -1);
        motion.isLooping = from.value("loop", false);
        for (auto& [slot, channels] : Member(from, "keys").items())
            for (auto& [channel, keys] : channels.items())
            {
                auto named = std::find(std::begin(CHANNELS), std::end(CHANNELS), channel) - std::begin(CHANNELS);
                Track track{.slot = body.Find(slot), .channel = Track::Channel(named)};
                for (auto& key : keys)
                    track.keys.push_back(
                        {key.at(0), key.at(1), key.size() > 2 ? key[2].get_ref<const std::string&>()[0] : ' '});
                if (track.slot == body.slots.size() || track.channel == Track::Count || track.keys.empty())
                    throw AssetError("the animation " + name + " moves what is not there: " + slot + " " + channel);
                if (motion.isLooping && track.keys.back().frame < float(motion.length))
                    track.keys.push_back({float(motion.length), track.keys.front().value, ' '});
                motion.tracks.push_back(std::move(track));
            }
        for (auto& [slot, part] : Member(from, "parts").items())
            if (size_t found = body.Find(slot); found < body.slots.size())
                motion.swaps.emplace_back(found, part.get<std::string>());
        return motion;
    }

    // An entry with what it takes over from those it is like.
    Json Whole(const std::string& id, size_t likenesses = 0) const
    {
        if (likenesses > MOST_LIKENESSES)
            throw AssetError("the figure " + id + " is like itself");
        auto own = figures.find(id);
        if (own == figures.end())
            throw UnknownAsset("figure " + id);
        Json whole = own->contains("like") ? Whole(own->at("like"), likenesses + 1) : Json::object();
        for (auto& [name, value] : own->items())
            if (value.is_object())
                whole[name].update(value);
            else
                whole[name] = value;
        return whole;
    }

    std::shared_ptr<Figure> Make(const std::string& id) const
    {
        Json from = Whole(id);
        auto figure = std::make_shared<Figure>();
        figure->_id = id;
        figure->_scale = from.at("scale");
        auto body = figure->_body = bodies.at(from.at("motions"));
        figure->_joints = body->joints;
        for (auto& [slot, joint] : from["at"].items())
            if (size_t found = body->Find(slot); found < body->slots.size())
                figure->_joints[found] = ReadJoint(joint, 0);
        for (auto& [name, own] : from["use"].items())
            figure->_habits[name] = own;

        std::string atlas = "Figure_" + id;
        auto own = [&](size_t slot) { return from["parts"].value(body->slots[slot].name, ""); };
        for (size_t i = 0; i < body->slots.size(); i++)
            figure->_parts.push_back(own(i).empty() ? SpriteRef() : SpriteRef(atlas + "[" + body->slots[i].name + "]"));
        for (auto& motion : body->motions)
            for (auto& [slot, part] : motion.swaps)
                if (part != own(slot))
                {
                    std::string key = atlas + "[" + body->slots[slot].name + ":" + motion.name + "]";
                    figure->_swaps.push_back({&motion, slot, part.empty() ? SpriteRef() : SpriteRef(key)});
                }
        return figure;
    }
};

Figure::Library& Figure::Files()
{
    static Library library;
    if (library.bodies.empty())
        library.Load();
    return library;
}

void Figure::Provide()
{
    Assets::Provide<Figure>(
        [](const std::string& id) -> Asset<Figure>
        {
            try
            {
                return Files().Make(id);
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
    std::vector<std::string> ids;
    for (auto& [id, figure] : Files().figures.items())
        if (!id.starts_with('_'))
            ids.push_back(id);
    return ids;
}

const Figure::Animation* Figure::Find(std::string_view animation) const
{
    auto habit = _habits.find(animation);
    for (auto& motion : _body->motions)
        if (motion.name == (habit == _habits.end() ? animation : habit->second))
            return &motion;
    return nullptr;
}

std::vector<std::string> Figure::AnimationNames() const
{
    std::vector<std::string> names;
    for (auto& motion : _body->motions)
        names.push_back(motion.name);
    return names;
}

Asset<Figure> Figure::With(std::string_view slot, SpriteRef part) const
{
    auto other = std::make_shared<Figure>(*this);
    other->_id += "+" + part.Key();
    if (size_t found = _body->Find(slot); found < _parts.size())
        other->_parts[found] = std::move(part);
    return other;
}

// Posing

void Figure::Place(const Motion& motion, float frame, std::span<Matrix> places) const
{
    float moved[MOST_SLOTS][Track::Count];
    for (size_t i = 0; i < _joints.size(); i++)
    {
        float* m = moved[i];
        m[Track::Turn] = m[Track::X] = m[Track::Y] = 0;
        m[Track::ScaleX] = m[Track::ScaleY] = 1;
        m[Track::Shown] = !_body->slots[i].isEffect;
    }
    for (auto& track : motion.tracks)
        moved[track.slot][track.channel] = track.At(frame);

    const Matrix ground{_scale, 0, 0, _scale, 0, 0}, hidden{0, 0, 0, 0, 0, 0};
    for (size_t i : _body->order)
    {
        const float* m = moved[i];
        const Joint& joint = _joints[i];
        int parent = _body->slots[i].parent;
        const Matrix& above = parent < 0 ? ground : places[size_t(parent)];
        // The files count y downwards and angles clockwise.
        places[i] = m[Track::Shown] == 0 ? hidden
                                         : above * Matrix::Place({joint.x + m[Track::X], -joint.y - m[Track::Y]},
                                                                 -joint.angle - m[Track::Turn],
                                                                 {joint.flip * m[Track::ScaleX], m[Track::ScaleY]});
    }
}

Matrix Figure::PlaceOf(std::string_view slot, const Animation& animation, float frame) const
{
    Matrix places[MOST_SLOTS];
    Place(static_cast<const Motion&>(animation), frame, places);
    size_t found = _body->Find(slot);
    return found < _joints.size() ? places[found] : Matrix{0, 0, 0, 0, 0, 0};
}

const Sprite* Figure::PartOf(const Motion& motion, size_t slot) const
{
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
    auto& motion = static_cast<const Motion&>(animation);
    Matrix places[MOST_SLOTS];
    Place(motion, frame, places);

    // All effects act on the figure as one picture.
    bool isFaded = look.color.a < 1;
    if (isFaded)
        painter.BeginFaded(look.color.a, (toSpace * Matrix{_scale, 0, 0, _scale, 0, 0}).Around(REACH));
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
                        _body->slots[slot].isOfFigure && places[slot].a != 0 ? PartOf(motion, slot) : nullptr)
                    part->Paint(painter, toSpace * Matrix{1, 0, 0, 1, shift.x, shift.y} * places[slot], rim);
        }
    }
    Sprite::Look plain{.color = look.color.WithAlpha(1), .grey = look.grey, .blend = look.blend}, filled = plain;
    filled.fill = look.fill;
    for (size_t slot = 0; slot < _parts.size(); slot++)
        if (places[slot].Determinant() != 0)
            if (const Sprite* part = PartOf(motion, slot))
                part->Paint(painter, toSpace * places[slot], _body->slots[slot].isOfFigure ? filled : plain);
    if (isFaded)
        painter.EndFaded();
}

// One frame, as the sprite that renderers, images and animations know.
namespace
{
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
        bool isNear = pose && pose->animation == animation && pose->figure == figure;
        float way = isNear ? float(pose->frame - frame) : 0;
        if (std::abs(way) > 1 && animation->isLooping)  // over the end, either way
            way += way < 0 ? float(animation->length) : -float(animation->length);
        float at = float(frame) + way * share;
        figure->Paint(painter, toSpace, look, *animation, at < 0 ? at + float(animation->length) : at);
    }
    Box Reach() const override { return reach; }
    void PaintInto(Painter& painter, const Box& box, float, const Look& look) const override
    {
        Vec2 scale{box.size.x / size.x, box.size.y / size.y}, foot = box.min + anchor * scale;
        Paint(painter, {scale.x, 0, 0, scale.y, foot.x, foot.y}, look);
    }
};
}

Asset<Sprite> Figure::Pose(const Animation& animation, int frame) const
{
    auto pose = std::make_shared<::Pose>();
    pose->figure = shared_from_this();
    pose->animation = &animation;
    pose->frame = frame;
    pose->name = fmt::format("Figure[{}/{}/{}]", _id, animation.name, frame);
    pose->size = FRAME.size * _scale;
    pose->anchor = -FRAME.min * _scale;
    pose->pixelsPerUnit = UNITS_PER_WORLD_UNIT;
    pose->reach = {REACH.min * _scale, REACH.size * _scale};
    return pose;
}

Asset<Sprite> Figure::FindPose(std::string_view key)
{
    constexpr std::string_view PREFIX = "Figure[";
    if (!key.starts_with(PREFIX) || !key.ends_with(']'))
        return nullptr;
    auto parts = Split(key.substr(PREFIX.size(), key.size() - PREFIX.size() - 1), '/');
    if (parts.size() != 3)
        return nullptr;
    auto figure = Assets::Get<Figure>(std::string(parts[0]));
    auto* animation = figure->Find(parts[1]);
    return animation ? figure->Pose(*animation, ParseNumber<int>(parts[2]).value_or(0)) : nullptr;
}
