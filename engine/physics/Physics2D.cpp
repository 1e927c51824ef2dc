/*
 * Keeps a list of the colliders that are switched on, and answers from it both what overlaps an
 * area right now and which pairs began or stopped overlapping since the last step. Colliders enter
 * and leave the list through their component hooks, and leaving also ends their contacts at once.
 * A step finds the contacts anew, matches them by key with those of the step before, and tells
 * exits before enters. The layer table decides only which pairs become contacts; queries go by the
 * caller's mask. Handlers run in the middle of this work and may switch colliders, so the order in
 * which flags and listing numbers change matters.
 */
#include "engine/physics/Physics2D.h"

#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/content/Notation.h"
#include "engine/objects/Hooks.h"
#include "engine/objects/World.h"
#include "engine/physics/Shapes.h"

#include <array>

namespace
{
// A layer is one bit of a uint32_t mask, so there can't be more than 32.
constexpr int LAYER_COUNT = 32;

std::vector<Collider2D*> s_colliders;  // those switched on, in order of creation

std::array<uint32_t, LAYER_COUNT> AllMeet()
{
    std::array<uint32_t, LAYER_COUNT> all;
    all.fill(~0u);
    return all;
}
// Bit b of entry a tells whether layers a and b notice each other. The table is kept symmetrical,
// so looking from one side is enough.
std::array<uint32_t, LAYER_COUNT> s_meet = AllMeet();
std::map<std::string, int, std::less<>> s_layers;

std::array<Vec2, 4> Corners(Vec2 size, float degrees = 0)
{
    // The corners go round the outline: a size of (2, 1) without a turn gives (1, 0.5), (1, -0.5),
    // (-1, -0.5), (-1, 0.5).
    Vec2 up = size * 0.5f, down{up.x, -up.y};
    return {Rotate(up, degrees), Rotate(down, degrees), Rotate(-up, degrees), Rotate(-down, degrees)};
}
}

// Triggers

class Physics2D::Triggers
{
public:
    // To be called when a collider or its object was switched on or off.
    static void Update(Collider2D& collider);
    static void Step();
    static void Clear() { s_contacts.clear(); }

private:
    // Two overlapping colliders, with their listing numbers. A collider gets a new number each time it is switched on,
    // so an earlier contact no longer fits it.
    struct Contact
    {
        Collider2D *a, *b;
        uint32_t listingA = a->_listing, listingB = b->_listing;
        bool toldA = false, toldB = false;  // whether that side was told of the enter, and so must be told of the exit

        // Listings 3 and 5 give 3 << 32 | 5. The key of a pair stays the same from step to step as
        // long as neither side is switched off, which is what Step relies on to recognise it.
        uint64_t Key() const { return uint64_t(listingA) << 32 | listingB; }
        bool IsThere() const { return a->_listing == listingA && b->_listing == listingB; }
    };
    // What the search for contacts needs to know about a collider.
    struct Area
    {
        float left, right, bottom, top;
        uint32_t layer, meets;  // one bit for each layer
        uint32_t collider;
    };

    static void FindContacts(std::vector<Contact>& found);
    static void End(Contact& contact);
    static void Tell(Collider2D& collider, Collider2D& other, bool enters);

    static inline std::vector<Contact> s_contacts;  // sorted by key
    static inline uint32_t s_listings = 0;
};

void Physics2D::Triggers::Tell(Collider2D& collider, Collider2D& other, bool enters)
{
    // The loop runs over a copy, as a handler may add or remove components. The shared pointers
    // keep each one alive until all were told.
    auto all = collider.Object().Components();
    Scratch<std::shared_ptr<Component>> components;
    components.assign(all.begin(), all.end());
    for (auto& component : components)
        if (enters)
            RunHook("OnTriggerEnter", *component, [&] { component->OnTriggerEnter(other); });
        else
            RunHook("OnTriggerExit", *component, [&] { component->OnTriggerExit(other); });
}

void Physics2D::Triggers::End(Contact& contact)
{
    // The flags are cleared before anyone is told. If a handler switches one of the two colliders
    // off, Update comes back here for the same contact and must not tell the exit twice.
    Contact ended = contact;
    contact.toldA = contact.toldB = false;
    if (World::IsGoingDown())
        return;
    if (ended.toldA)
        Tell(*ended.a, *ended.b, false);
    if (ended.toldB)
        Tell(*ended.b, *ended.a, false);
}

void Physics2D::Triggers::Update(Collider2D& collider)
{
    // A listing other than 0 means that the collider is in the list. A call that finds nothing
    // changed ends here, so calling too often does no harm.
    bool on = collider._active && collider._enabled;
    if (on == (collider._listing != 0))
        return;
    // Order numbers are unique, so this is the collider's own place when it leaves, and the place
    // that keeps the order of creation when it enters.
    auto place = std::lower_bound(s_colliders.begin(), s_colliders.end(), &collider,
                                  [](auto* a, auto* b) { return a->_order < b->_order; });
    if (on)
    {
        collider._listing = ++s_listings;
        s_colliders.insert(place, &collider);
        return;
    }
    s_colliders.erase(place);
    // The listing becomes 0 before the exits are told, so IsThere fails from now on and a running
    // Step tells no further enter. The ended contacts stay in the list with cleared flags until
    // the next step replaces it.
    uint32_t listing = std::exchange(collider._listing, 0);
    for (size_t i = 0; i < s_contacts.size(); i++)
        if (s_contacts[i].listingA == listing || s_contacts[i].listingB == listing)
            End(s_contacts[i]);
}

// The colliders are sorted by their left edges. Each one is compared with those that follow it, as far as its own right
// edge reaches.
void Physics2D::Triggers::FindContacts(std::vector<Contact>& found)
{
    static Shapes shapes;
    static std::vector<Shapes::Shape> all;
    static std::vector<Area> areas;
    shapes.Clear();
    all.clear();
    areas.clear();
    found.clear();
    for (auto* collider : s_colliders)
    {
        // Every collider gets an entry here, also one that is skipped below, so that an index into
        // `all` is also an index into s_colliders.
        auto& shape = all.emplace_back(shapes.Add(*collider));
        Vec2 min = shape.bounds.min, max = shape.bounds.Max();
        if (std::isnan(min.x))
            continue;  // moved to NaN by a division by 0: such a collider can't be sorted and touches nothing
        int layer = collider->Object().Layer();
        areas.push_back({min.x, max.x, min.y, max.y, 1u << layer, s_meet[size_t(layer)], uint32_t(all.size() - 1)});
    }
    std::sort(areas.begin(), areas.end(), [](auto& a, auto& b) { return a.left < b.left; });
    // With areas from 0 to 2, 1 to 3 and 2.5 to 4, the first is compared with the second only,
    // since 2.5 lies beyond 2. The inner loop may stop there because all later ones start even
    // further right.
    for (size_t i = 0; i < areas.size(); i++)
        for (size_t j = i + 1; j < areas.size() && areas[j].left <= areas[i].right; j++)
        {
            const Area &a = areas[i], &b = areas[j];
            // The cheap tests on layers and heights come first; the exact one runs only for pairs
            // whose bounds overlap.
            if (!(a.meets & b.layer) || a.bottom > b.top || b.bottom > a.top ||
                !shapes.Touch(all[a.collider], all[b.collider]))
                continue;
            // The older collider is always side a, whichever lies further left. Otherwise two
            // colliders passing each other would change their key and cause a false exit and
            // enter.
            auto [first, second] = std::minmax(a.collider, b.collider);
            found.push_back({s_colliders[first], s_colliders[second]});
        }
    std::sort(found.begin(), found.end(), [](auto& a, auto& b) { return a.Key() < b.Key(); });
}

void Physics2D::Triggers::Step()
{
    static std::vector<Contact> now;
    FindContacts(now);

    size_t at = 0;
    // Moves only forward through `now`, so keys must be asked for in rising order. With 3, 7 and 9
    // in `now`, asking for 7 stops at 7 and finds it; asking for 8 then stops at 9 and finds
    // nothing.
    auto isFound = [&](uint64_t key)
    {
        while (at < now.size() && now[at].Key() < key)
            at++;
        return at < now.size() && now[at].Key() == key;
    };
    for (size_t i = 0; i < s_contacts.size(); i++)
        if (!isFound(s_contacts[i].Key()))
            End(s_contacts[i]);

    // The flags are carried over only after the exits, in a second pass. An exit handler may have
    // switched off a collider and so cleared flags in s_contacts; flags copied earlier would make
    // the next step tell that exit again.
    at = 0;
    for (auto& before : s_contacts)
        if (isFound(before.Key()))
        {
            now[at].toldA = before.toldA;
            now[at].toldB = before.toldB;
        }
    // The new contacts must be in s_contacts before the first enter is told, because that is where
    // Update looks for those it has to end.
    std::swap(s_contacts, now);

    // A handler may switch off either side. OnTriggerExit has then been called already, and no further enter follows.
    for (size_t i = 0; i < s_contacts.size(); i++)
    {
        Contact& contact = s_contacts[i];
        if (contact.toldA || contact.toldB)
            continue;
        if (contact.IsThere())
        {
            // The flag is set before the call. If a's handler switches b off, End sees that a was
            // told and tells it the exit; b was not told yet and hears neither.
            contact.toldA = true;
            Tell(*contact.a, *contact.b, true);
        }
        if (contact.IsThere())
        {
            contact.toldB = true;
            Tell(*contact.b, *contact.a, true);
        }
    }
}

void Physics2D::Step()
{
    if (Time::Delta() > 0)
        Triggers::Step();
}

void Physics2D::Clear()
{
    // Contacts are dropped without an exit. The list of colliders stays, since each one leaves it
    // through its own hooks.
    Triggers::Clear();
    s_meet = AllMeet();
    s_layers.clear();
}

// Colliders

void Collider2D::OnSwitched()
{
    // All three hooks lead to Update, which works out the state itself, so it doesn't matter which
    // of them comes first.
    Physics2D::Triggers::Update(*this);
}
void Collider2D::KindEnabled()
{
    Physics2D::Triggers::Update(*this);
}
void Collider2D::KindDisabled()
{
    Physics2D::Triggers::Update(*this);
}

Box Collider2D::Bounds() const
{
    Shapes shapes;
    return shapes.Add(*this).bounds;
}

Vec2 Collider2D::ClosestPoint(Vec2 to) const
{
    // The asked point becomes a shape of its own with one point and no radius, so the same
    // distance test serves for it.
    Shapes shapes;
    Vec2 point;
    auto own = shapes.Add(*this);
    return shapes.ClosestPoint(own, shapes.Add(to, {&point, 1}, 0));
}

bool Collider2D::Contains(Vec2 point) const
{
    // Comparing floats for equality works here because Shapes::ClosestPoint hands back the asked
    // point unchanged when the distance is 0. The edge counts as inside.
    return ClosestPoint(point) == point;
}

void CircleCollider2D::Pieces(std::vector<Piece>& to) const
{
    to.resize(1);
    to[0].points.assign(1, offset);
    to[0].radius = radius;
}

void BoxCollider2D::Pieces(std::vector<Piece>& to) const
{
    to.resize(1);
    to[0].points.clear();
    for (Vec2 corner : Corners(size))
        to[0].points.push_back(offset + corner);
    to[0].radius = 0;
}

void CapsuleCollider2D::Pieces(std::vector<Piece>& to) const
{
    // The capsule is a line with a radius. A size of (1, 2) gives radius 0.5 and ends at (0, -0.5)
    // and (0, 0.5) from the offset; with equal sides both ends coincide and it is a circle.
    float radius = std::min(size.x, size.y) / 2;
    Vec2 end = size * 0.5f - Vec2{radius, radius};
    to.resize(1);
    to[0].points.assign({offset - end, offset + end});
    to[0].radius = radius;
}

void PolygonCollider2D::Pieces(std::vector<Piece>& to) const
{
    // Each path is one piece, and the distance test sees only the hull of its points: a dent in an
    // outline would be filled. Concave areas need several paths.
    to.resize(paths.size());
    for (size_t i = 0; i < paths.size(); i++)
    {
        to[i].points.clear();
        for (Vec2 point : paths[i])
            to[i].points.push_back(offset + point);
        to[i].radius = 0;
    }
}

float PolygonCollider2D::Reach() const
{
    float farthest = 0;
    for (auto& path : paths)
        for (Vec2 point : path)
            farthest = std::max(farthest, (offset + point).SquaredLength());
    return std::sqrt(farthest);
}

// Queries

namespace
{
bool MayTouch(const Collider2D& collider, const Box& asked)
{
    const Matrix& world = collider.Object().World();
    // The sum of the absolute entries is never less than the matrix can stretch a length, so
    // nothing that touches is ruled out. It may be too large: at scale 2 without a turn it is 4.
    // The exact test in Find sorts out the rest.
    float reach = collider.Reach() * (std::abs(world.a) + std::abs(world.b) + std::abs(world.c) + std::abs(world.d));
    return world.x + reach >= asked.min.x && world.x - reach <= asked.min.x + asked.size.x &&
           world.y + reach >= asked.min.y && world.y - reach <= asked.min.y + asked.size.y;
}

Physics2D::Colliders Find(Vec2 at, std::span<const Vec2> points, float radius, uint32_t mask)
{
    static Shapes shapes;
    shapes.Clear();
    auto asked = shapes.Add(at, points, radius);
    Physics2D::Colliders found;
    for (auto* collider : s_colliders)
    {
        // The shift comes before the `&`: for layer 2, bit 2 of the mask is moved to the lowest
        // place and tested. The default mask lacks that bit.
        if (!(mask >> collider->Object().Layer() & 1) || !MayTouch(*collider, asked.bounds))
            continue;
        auto shape = shapes.Add(*collider);
        if (asked.bounds.Overlaps(shape.bounds) && shapes.Touch(asked, shape))
            found.push_back(collider);
        // Drops the collider's points again, so the store holds just the asked shape and one
        // collider at a time.
        shapes.ForgetFrom(shape);
    }
    return found;
}
}

Physics2D::Colliders Physics2D::OverlapCircle(Vec2 centre, float radius, uint32_t mask)
{
    Vec2 middle;
    // A negative radius counts as 0, which asks for a single point.
    return Find(centre, {&middle, 1}, std::max(radius, 0.0f), mask);
}

Physics2D::Colliders Physics2D::OverlapBox(Vec2 centre, Vec2 size, float degrees, uint32_t mask)
{
    return Find(centre, Corners(size, degrees), 0, mask);
}

Physics2D::Colliders Physics2D::OverlapPoint(Vec2 point, uint32_t mask)
{
    return OverlapCircle(point, 0, mask);
}

Physics2D::Colliders Physics2D::BoxCast(Vec2 centre, Vec2 size, float degrees, Vec2 direction, float distance,
                                        uint32_t mask)
{
    // A moving box touches everything that overlaps the hull of its first and last place.
    Vec2 way = direction.Normalized() * distance;
    std::vector<Vec2> points;
    // A box of (1, 1) sent 3 to the right gives eight points, whose hull reaches from -0.5 to 3.5
    // around the start.
    for (Vec2 corner : Corners(size, degrees))
        points.insert(points.end(), {corner, corner + way});
    return Find(centre, points, 0, mask);
}

// Layers

void Physics2D::SetLayersMeet(int a, int b, bool meet)
{
    // Writes both directions to keep the table symmetrical: layers 1 and 3 set bit 3 of entry 1
    // and bit 1 of entry 3. Both numbers must be from 0 to 31, as they also serve as shift widths.
    for (auto [one, other] : {std::pair(a, b), std::pair(b, a)})
        s_meet.at(size_t(one)) = (s_meet[size_t(one)] & ~(1u << other)) | uint32_t(meet) << other;
}

bool Physics2D::LayersMeet(int a, int b)
{
    return s_meet.at(size_t(a)) >> b & 1;
}

std::optional<int> Physics2D::FindLayer(std::string_view name)
{
    // Names go before numbers. A layer without a name can still be given as text such as "7",
    // while "32" finds nothing.
    if (auto found = s_layers.find(name); found != s_layers.end())
        return found->second;
    auto number = ParseNumber<int>(name);
    return number && *number >= 0 && *number < LAYER_COUNT ? number : std::nullopt;
}

// Each line is a layer: "layer Attacks 20 meets=(Heroes, Enemies)".
void Physics2D::LoadLayers(std::vector<std::string>* problems)
{
    struct Row
    {
        std::vector<std::string> meets;
        FIELDS(meets)
    };
    s_layers.clear();
    // From here on only pairs named in the file meet, and a layer meets itself only if it lists
    // itself. If loading ends in a ContentError before any pair was read, no layers meet at all.
    s_meet.fill(0);
    std::string path = Files::ContentFolder() + "/physics.txt";
    auto report = [&](const std::string& problem)
    { problems ? problems->push_back(problem) : Log::Error("{}", problem); };
    try
    {
        auto lines = LoadContent(path);
        for (auto& line : lines)
            if (auto number = FindLayer(line.Value(1)); line.word == "layer" && number)
                s_layers[line.Value()] = *number;
            else
                report(fmt::format("{}:{}: \"layer\", a name and a number from 0 to 31 expected", path, line.number));
        // The second pass starts when all names are known, so a line may mention layers that come
        // further down. Naming a pair on one of its two lines is enough.
        for (auto& line : lines)
        {
            ReportingScope scope;
            scope.report = [&](const std::string& problem)
            { report(fmt::format("{}:{}: {}", path, line.number, problem)); };
            Row row;
            ReadFields(line.fields, row, Fields::For::Content, &scope);
            for (auto& name : row.meets)
                if (auto own = FindLayer(line.Value()), other = FindLayer(name); own && other)
                    SetLayersMeet(*own, *other, true);
                else
                    scope.Report("no layer \"" + name + "\"");
        }
    }
    catch (const ContentError& error)
    {
        report(error.what());
    }
}
