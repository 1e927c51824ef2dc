/*
 * Turns the JSON of figures and motions into entries and bodies, and joins both into skeletons.
 * Add stores figures as raw JSON but reads bodies at once, so mistakes in a body show up on
 * loading, while those in a figure wait until Find or SkeletonOf needs it. Find merges an entry
 * with those it is like, and SkeletonOf expects such a merged entry.
 */
#include "engine/drawing/FigureFiles.h"

#include "engine/content/Assets.h"

namespace
{
// The fallback is static because a reference to it is returned.
const Json& Member(const Json& from, const char* name)
{
    static const Json none = Json::object();
    auto found = from.find(name);
    return found == from.end() ? none : *found;
}

Joint ReadJoint(const Json& from, size_t at)
{
    Joint joint;
    float* values[] = {&joint.x, &joint.y, &joint.angle, &joint.flip};
    // Values missing at the end keep the joint's defaults. In a slot's row the joint begins at
    // index 2, after the name and the parent.
    for (size_t i = 0; i < 4 && at + i < from.size(); i++)
        *values[i] = from[at + i].get<float>();
    return joint;
}

Motion ReadMotion(const std::string& name, const Json& from, const Body& body)
{
    constexpr std::string_view CHANNELS[] = {"r", "x", "y", "sx", "sy", "v"};
    Motion motion;
    motion.name = name;
    motion.length = from.at("length");
    motion.event = from.value("event", -1);
    motion.isLooping = from.value("loop", false);
    motion.isCalm = from.value("calm", false);
    for (auto& [slot, channels] : Member(from, "keys").items())
        for (auto& [channel, keys] : channels.items())
        {
            // The position in CHANNELS becomes the enumerator, so both lists must have the same
            // order. An unknown name gives 6, one past the end, which the check below expects to
            // be Track::Count.
            auto named = std::find(std::begin(CHANNELS), std::end(CHANNELS), channel) - std::begin(CHANNELS);
            Track track{.slot = body.Find(slot), .channel = Track::Channel(named)};
            for (auto& key : keys)
                track.keys.push_back(
                    {key.at(0), key.at(1), key.size() > 2 ? key[2].get_ref<const std::string&>()[0] : ' '});
            if (track.slot == body.slots.size() || track.channel == Track::Count || track.keys.empty())
                throw AssetError("the animation " + name + " moves what is not there: " + slot + " " + channel);
            // A loop must end where it began. With length 30, a first value of 5 and the last key
            // at frame 20, a key of 5 is added at frame 30.
            if (motion.isLooping && track.keys.back().frame < float(motion.length))
                track.keys.push_back({float(motion.length), track.keys.front().value, ' '});
            motion.tracks.push_back(std::move(track));
        }
    // Unlike tracks, swaps for slots that this body lacks are skipped without an error.
    for (auto& [slot, part] : Member(from, "parts").items())
        if (size_t found = body.Find(slot); found < body.slots.size())
            motion.swaps.push_back({found, part.get<std::string>()});
    return motion;
}

// The slot's parent, then the slot itself.
void Order(Body& body, const Json& rows, size_t slot, size_t depth = 0)
{
    // A slot may already have been added as the parent of an earlier one; each goes in once.
    if (std::ranges::count(body.order, slot))
        return;
    // A chain without a circle can't be deeper than the number of slots.
    if (depth > body.slots.size())
        throw AssetError("the slot " + body.slots[slot].name + " of a figure hangs on itself");
    std::string parent = rows[slot].at(1);
    // An empty or unknown parent leaves the slot without one.
    if (size_t found = body.Find(parent); !parent.empty() && found < body.slots.size())
    {
        body.slots[slot].parent = int(found);
        Order(body, rows, found, depth + 1);
    }
    body.order.push_back(slot);
}

std::shared_ptr<const Body> ReadBody(const Json& from)
{
    auto body = std::make_shared<Body>();
    const Json &rows = from.at("slots"), &effects = from.at("effects");
    for (auto& row : rows)
    {
        Body::Slot slot{.name = row.at(0).get<std::string>()};
        slot.isEffect = std::find(effects.begin(), effects.end(), slot.name) != effects.end();
        slot.isOfFigure = !slot.isEffect && slot.name != "shadow" && slot.name != "mist";
        body->slots.push_back(std::move(slot));
        body->joints.push_back(ReadJoint(row, 2));
    }
    // Figure poses its parts into arrays of this fixed size, so a larger body would write past
    // their end.
    if (body->slots.size() > Body::MOST_SLOTS)
        throw AssetError("a figure has more slots than are drawn");
    // Slots and joints must be complete by now, since parents and tracks are found by the names of
    // slots.
    for (size_t i = 0; i < rows.size(); i++)
        Order(*body, rows, i);
    for (auto& [name, motion] : from.at("animations").items())
        body->motions.push_back(ReadMotion(name, motion, *body));
    return body;
}
}

void FigureFiles::Add(const Json& figures, const Json& motions)
{
    for (auto& [id, figure] : figures.items())
        _figures[id] = figure;
    // A body of the same name is replaced as a whole. Skeletons made earlier share the old one and
    // keep it alive.
    for (auto& [name, body] : motions.items())
        _bodies[name] = ReadBody(body);
}

std::vector<std::string> FigureFiles::Ids() const
{
    std::vector<std::string> ids;
    for (auto& [id, figure] : _figures)
        if (!id.starts_with('_'))
            ids.push_back(id);
    return ids;
}

Json FigureFiles::Find(const std::string& id) const
{
    return Whole(id, 0);
}

Json FigureFiles::Whole(const std::string& id, size_t likenesses) const
{
    // Each step goes to another entry, so more steps than there are entries mean a circle.
    if (likenesses > _figures.size())
        throw AssetError("the figure " + id + " is like itself");
    auto found = _figures.find(id);
    if (found == _figures.end())
        throw UnknownAsset("figure " + id);
    const Json& own = found->second;
    Json whole;
    // An entry that is like no other starts with the four sections empty, so later code can rely
    // on them being there.
    if (auto like = own.find("like"); like != own.end() && !_figures.contains(like->get<std::string>()))
        throw AssetError("the figure " + id + " is like " + like->get<std::string>() + ", which is missing");
    else if (like != own.end())
        whole = Whole(*like, likenesses + 1);
    else
        for (auto* name : {"parts", "colours", "at", "use"})
            whole[name] = Json::object();
    // Sections are merged key by key, other values replaced. If the base has the parts a and b and
    // this entry gives only b, then a stays and b is its own.
    for (auto& [name, value] : own.items())
        if (value.is_object())
            whole[name].update(value);
        else
            whole[name] = value;
    return whole;
}

Skeleton FigureFiles::SkeletonOf(const Json& entry) const
{
    Skeleton skeleton{.body = _bodies.at(entry.at("motions")), .scale = entry.at("scale")};
    // The body's joints hold unless the figure has its own. Such a joint replaces all four values:
    // those that it leaves out get the defaults, not the body's.
    skeleton.joints = skeleton.body->joints;
    for (auto& [slot, joint] : entry.at("at").items())
        if (size_t found = skeleton.body->Find(slot); found < skeleton.joints.size())
            skeleton.joints[found] = ReadJoint(joint, 0);
    return skeleton;
}
