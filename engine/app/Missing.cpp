// Stands in for rooms of the engine that are still being built; each goes when its room lands.
#include "engine/base/Preferences.h"
#include "engine/drawing/Sprite.h"
#include "engine/net/Http.h"
#include "engine/physics/Physics2D.h"

#define UNTIL_BUILT __attribute__((weak))

UNTIL_BUILT void Preferences::Save() {}
UNTIL_BUILT void Preferences::Reload() {}
UNTIL_BUILT void Http::Poll() {}
UNTIL_BUILT void Http::Clear() {}
UNTIL_BUILT void Physics2D::LoadLayers() {}
UNTIL_BUILT void Physics2D::Step() {}
UNTIL_BUILT void Physics2D::Clear() {}
UNTIL_BUILT const Sprite* SpriteRef::Get() const
{
    return nullptr;
}
UNTIL_BUILT void FieldType<SpriteRef>::Read(const Json& from, SpriteRef& value, Fields&)
{
    value = SpriteRef(from.get<std::string>());
}
