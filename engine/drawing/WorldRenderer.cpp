#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"

#include <bit>

namespace
{
// A renderer or a group that is switched on.
struct Entry
{
    const Component* component;
    const WorldRenderer* renderer;
    const WorldGroup* group;
};
std::vector<Entry> s_entries;
bool s_hasChanged = true;
uint32_t s_version = 0;  // the hierarchy's version when s_drawn and s_groups were made

struct Group
{
    const WorldGroup* group;
    uint32_t end;  // where the objects below the group end in the hierarchy
    int outer;     // the group around it; -1: none
    float alpha = 1;
    Vec2 min, max;  // of what is now in view
};
std::vector<Group> s_groups;

// A renderer, with everything that depends only on the hierarchy.
struct Drawn
{
    const WorldRenderer* renderer;
    WorldLayer layer;
    const SceneObject* unit;  // the standing object or group that it belongs to, whose place decides what hides it
    size_t unitIndex;
    int32_t unitOrder;
    int group;
};
std::vector<Drawn> s_drawn;

struct Visible
{
    uint64_t height, place;  // `place` decides between equal heights
    const Drawn* drawn;
    bool operator<(const Visible& other) const
    {
        return height != other.height ? height < other.height : place < other.place;
    }
};
std::vector<Visible> s_visible;

// Gaps of removed entries are usually closed when the world is drawn. Where nothing is drawn, they are closed here
// before the list has to grow.
void Add(const Entry& entry)
{
    if (s_entries.size() == s_entries.capacity())
    {
        std::erase_if(s_entries, [](auto& one) { return !one.component; });
        s_entries.reserve(2 * s_entries.size() + 1);
    }
    s_entries.push_back(entry);
    s_hasChanged = true;
}

// Entries mostly leave in the order of the list, so the search begins behind the last one.
void Remove(const Component* component)
{
    static size_t last = 0;
    for (size_t i = 0; i < s_entries.size(); i++)
        if (size_t at = (last + i) % s_entries.size(); s_entries[at].component == component)
        {
            s_entries[at].component = nullptr;
            last = at;
            break;
        }
    s_hasChanged = true;
}

void ListAnew()
{
    s_hasChanged = false;
    s_version = SceneObject::HierarchyVersion();
    std::erase_if(s_entries, [](auto& entry) { return !entry.component; });
    std::stable_sort(s_entries.begin(), s_entries.end(),
                     [](auto& a, auto& b)
                     {
                         uint32_t first = a.component->Object().PlaceInHierarchy().first,
                                  second = b.component->Object().PlaceInHierarchy().first;
                         return first != second ? first < second : a.group && !b.group;
                     });
    s_drawn.clear();
    s_groups.clear();
    const SceneObject* unit = nullptr;
    size_t unitIndex = 0;
    int32_t unitOrder = 0;
    int group = -1;
    for (auto& entry : s_entries)
    {
        const SceneObject& object = entry.component->Object();
        auto place = object.PlaceInHierarchy();
        while (group >= 0 && place.first >= s_groups[size_t(group)].end)
            group = s_groups[size_t(group)].outer;
        if (unit && place.first >= unit->PlaceInHierarchy().end)
            unit = nullptr;
        if (!unit && (entry.group || entry.renderer->layer == WorldLayer::Standing))
        {
            unit = &object;
            unitIndex = s_drawn.size();
            unitOrder = entry.renderer ? entry.renderer->order : 0;
        }
        if (entry.group)
        {
            s_groups.push_back({entry.group, place.end, group});
            group = int(s_groups.size()) - 1;
        }
        else
            s_drawn.push_back({entry.renderer, entry.renderer->layer, unit, unitIndex, unitOrder, group});
    }
}

// Rising and Falling turn values into numbers that can be sorted together.
uint64_t Rising(int32_t order)
{
    return uint64_t(std::clamp(order, -32768, 32767) + 32768);
}
uint64_t Falling(float height)
{
    uint32_t bits = std::bit_cast<uint32_t>(height + 0.0f);  // no -0
    return ~(bits & 0x80000000u ? ~bits : bits | 0x80000000u);
}

void CollectVisible(const Box& view)
{
    for (auto& group : s_groups)
    {
        group.alpha = Clamp01(group.group->alpha);
        group.min = {1e9f, 1e9f};
        group.max = {-1e9f, -1e9f};
    }
    s_visible.clear();
    for (size_t i = 0; i < s_drawn.size(); i++)
    {
        auto& drawn = s_drawn[i];
        if (!drawn.renderer->IsEnabled())
            continue;
        Box bounds = drawn.renderer->Bounds();
        if (!bounds.Overlaps(view))
            continue;
        for (int group = drawn.group; group >= 0; group = s_groups[size_t(group)].outer)
        {
            auto& around = s_groups[size_t(group)];
            around.min = {std::min(around.min.x, bounds.min.x), std::min(around.min.y, bounds.min.y)};
            around.max = {std::max(around.max.x, bounds.Max().x), std::max(around.max.y, bounds.Max().y)};
        }
        uint64_t height = uint64_t(drawn.layer) << 56, place = Rising(drawn.renderer->order) << 24 | i;
        if (drawn.layer == WorldLayer::Standing)
        {
            height |= Falling(drawn.unit->Position().y) << 24 | Rising(drawn.unitOrder) << 8;
            place |= uint64_t(drawn.unitIndex) << 40;
        }
        s_visible.push_back({height, place, &drawn});
    }
    std::sort(s_visible.begin(), s_visible.end());
}

// Opens and closes the fades of groups while the list is painted.
class Fades
{
public:
    explicit Fades(Painter& painter) : _painter(painter) {}

    void GoTo(int group)
    {
        while (!_open.empty() && !IsWithin(group, _open.back()))
        {
            _painter.EndFaded();
            _open.pop_back();
        }
        Open(group);
    }

private:
    static bool IsWithin(int group, int other)
    {
        while (group > other)
            group = s_groups[size_t(group)].outer;
        return group == other;
    }
    void Open(int group)
    {
        if (group < 0 || (!_open.empty() && _open.back() == group))
            return;
        auto& entered = s_groups[size_t(group)];
        Open(entered.outer);
        if (entered.alpha == 1)
            return;
        _painter.BeginFaded(entered.alpha, {entered.min, entered.max - entered.min});
        _open.push_back(group);
    }

    Painter& _painter;
    static inline std::vector<int> _open;
};
}

void PaintWorld(Painter& painter)
{
    const Camera* camera = Camera::Main();
    if (!camera)
        return;
    if (s_hasChanged || s_version != SceneObject::HierarchyVersion() ||
        std::any_of(s_drawn.begin(), s_drawn.end(), [](auto& drawn) { return drawn.layer != drawn.renderer->layer; }))
        ListAnew();
    CollectVisible(camera->VisibleArea());
    Matrix canvas = painter.Space();
    // Rounded to whole pixels: while the view moves by less, the picture stays the same and need not be drawn again.
    Matrix space = canvas * camera->ToCanvas();
    space.x = std::round(space.x);
    space.y = std::round(space.y);
    painter.SetSpace(space);
    Fades fades(painter);
    for (auto& visible : s_visible)
    {
        fades.GoTo(visible.drawn->group);
        visible.drawn->renderer->Paint(painter);
    }
    fades.GoTo(-1);
    painter.SetSpace(canvas);
}

void WorldRenderer::KindEnabled()
{
    Add({this, this, nullptr});
}
void WorldRenderer::KindDisabled()
{
    Remove(this);
}
void WorldGroup::KindEnabled()
{
    Add({this, nullptr, this});
}
void WorldGroup::KindDisabled()
{
    Remove(this);
}
