/*
 * Registers the four collider classes as components, each under a name equal to that of its class.
 */
#include "engine/Register.h"

#include "engine/objects/Registry.h"
#include "engine/physics/Physics2D.h"

void RegisterPhysics()
{
    Components::Register<CircleCollider2D>("CircleCollider2D");
    Components::Register<BoxCollider2D>("BoxCollider2D");
    Components::Register<CapsuleCollider2D>("CapsuleCollider2D");
    Components::Register<PolygonCollider2D>("PolygonCollider2D");
}
