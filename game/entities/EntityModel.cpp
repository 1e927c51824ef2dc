/*
 * Measures a body by the first collider it finds, trying circle, box and capsule in turn; with
 * none, the bound keeps its defaults.
 */
#include "game/entities/EntityModel.h"

#include "engine/physics/Physics2D.h"

Bound Bound::Of(const SceneObject& body)
{
    if (auto* circle = body.Get<CircleCollider2D>())
        return {circle->radius * 2, circle->radius * 2, circle->radius};
    if (auto* box = body.Get<BoxCollider2D>())
        return {box->size.x, box->size.y, box->size.x};
    if (auto* capsule = body.Get<CapsuleCollider2D>())
        return {capsule->size.x, capsule->size.y, capsule->size.x};
    return {};
}
