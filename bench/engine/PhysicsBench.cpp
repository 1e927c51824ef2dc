/*
 * Times circles that move through each other, with the engine's colliders and with a bare Box2D
 * world, and then a single query among circles that stand still. All three start from the same
 * places and speeds, because Walkers seeds the random numbers anew. The two trigger benchmarks
 * share the counter s_events, set it to zero before their loops and report its average per
 * iteration, so that the numbers of meetings can be compared.
 */
#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "engine/objects/World.h"
#include "engine/physics/Physics2D.h"

#include <benchmark/benchmark.h>
#include <box2d/box2d.h>

// 2,000 circles on the move that notice each other, against the library's own world with the same circles as sensors.
namespace
{
constexpr int COUNT = 2000;
constexpr float FIELD = 60, RADIUS = 0.5f, FRAME = 1.0f / 60;

struct Walker
{
    Vec2 at, speed;
    void Move()
    {
        at += speed * FRAME;
        // Turns only after the step across the edge, and the next step leads back inside. From
        // 59.98 with speed 3 a step of 0.05 gives 60.03, and the next one 59.98 again.
        if (std::abs(at.x) > FIELD)
            speed.x = -speed.x;
        if (std::abs(at.y) > FIELD)
            speed.y = -speed.y;
    }
};

std::vector<Walker> Walkers()
{
    Random::Seed(1);
    std::vector<Walker> walkers(COUNT);
    // Values in braces are evaluated from left to right, so the random numbers go to the same
    // fields in every run.
    for (auto& walker : walkers)
        walker = {{Random::Range(-FIELD, FIELD), Random::Range(-FIELD, FIELD)},
                  {Random::Range(-3.0f, 3.0f), Random::Range(-3.0f, 3.0f)}};
    return walkers;
}

int64_t s_events = 0;
class Listener : public Component
{
protected:
    void OnTriggerEnter(Collider2D&) override { s_events++; }
};

void TriggersOfOurs(benchmark::State& state)
{
    auto walkers = Walkers();
    std::vector<SceneObject*> objects;
    for (auto& walker : walkers)
    {
        auto& object = SceneObject::Create("circle");
        object.SetPosition(walker.at);
        object.Add<CircleCollider2D>().radius = RADIUS;
        object.Add<Listener>();
        objects.push_back(&object);
    }
    s_events = 0;
    for (auto _ : state)
    {
        Time::BeginFrame(FRAME);
        for (int i = 0; i < COUNT; i++)
        {
            walkers[size_t(i)].Move();
            // The walkers decide where the circles go; the physics only finds out which of them
            // touch.
            objects[size_t(i)]->SetPosition(walkers[size_t(i)].at);
        }
        Physics2D::Step();
    }
    // Divided by the number of iterations: 1,200 events in 400 iterations show as 3.
    state.counters["enters"] = benchmark::Counter(double(s_events), benchmark::Counter::kAvgIterations);
    World::Clear();
    Physics2D::Clear();
}

void TriggersOfTheLibrary(benchmark::State& state)
{
    struct Contacts : b2ContactListener
    {
        // Box2D reports a pair once, while a listener sits on each circle of the other benchmark.
        // Two events for a pair make the counts comparable.
        void BeginContact(b2Contact*) override { s_events += 2; }
    } contacts;
    // Without gravity, and as sensors don't push each other, the circles keep their speed until
    // the loop turns them at the edge.
    b2World world({0, 0});
    world.SetContactListener(&contacts);
    auto walkers = Walkers();
    for (auto& walker : walkers)
    {
        b2BodyDef def;
        // Box2D makes contacts only where at least one of the two bodies is dynamic.
        def.type = b2_dynamicBody;
        def.position.Set(walker.at.x, walker.at.y);
        def.linearVelocity.Set(walker.speed.x, walker.speed.y);
        b2CircleShape circle;
        circle.m_radius = RADIUS;
        b2FixtureDef fixture;
        // CreateFixture copies the shape, so this local one may end with the loop's body.
        fixture.shape = &circle;
        fixture.isSensor = true;
        world.CreateBody(&def)->CreateFixture(&fixture);
    }
    s_events = 0;
    for (auto _ : state)
    {
        for (auto* body = world.GetBodyList(); body; body = body->GetNext())
        {
            b2Vec2 at = body->GetPosition(), speed = body->GetLinearVelocity();
            // Turns only a circle that is still on its way out. At x = 60.03 a speed of 3 gives a
            // positive product and becomes -3; after that the product is negative and the circle
            // is left alone.
            if (std::abs(at.x) > FIELD && at.x * speed.x > 0)
                speed.x = -speed.x;
            if (std::abs(at.y) > FIELD && at.y * speed.y > 0)
                speed.y = -speed.y;
            body->SetLinearVelocity(speed);
        }
        world.Step(FRAME, 8, 3);
    }
    state.counters["enters"] = benchmark::Counter(double(s_events), benchmark::Counter::kAvgIterations);
}

void CircleQuery(benchmark::State& state)
{
    // The range of a for loop is kept until the loop ends, so the vector that Walkers returns may
    // be used without a name.
    for (auto& walker : Walkers())
    {
        auto& object = SceneObject::Create("circle");
        object.SetPosition(walker.at);
        object.Add<CircleCollider2D>().radius = RADIUS;
    }
    for (auto _ : state)
        benchmark::DoNotOptimize(Physics2D::OverlapCircle({0, 0}, 3));
    World::Clear();
}
}

BENCHMARK(TriggersOfOurs)->Unit(benchmark::kMicrosecond);
BENCHMARK(TriggersOfTheLibrary)->Unit(benchmark::kMicrosecond);
BENCHMARK(CircleQuery)->Unit(benchmark::kMicrosecond);
