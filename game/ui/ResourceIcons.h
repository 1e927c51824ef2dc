#pragma once

#include "engine/drawing/Sprite.h"
#include "game/core/ResourceData.h"

enum class RarityType : int32_t;
struct EquipmentData;
struct HeroFragmentConfigItem;

// The pictures of things, and the frames for their rarity.
namespace ResourceIcons
{
SpriteRef Of(ResourceType type, int32_t id = 0);
inline SpriteRef Of(const ResourceData& resource)
{
    return Of(resource.resourceType, resource.resourceId);
}
SpriteRef Of(const EquipmentData& equipment);
SpriteRef FrameOf(RarityType rarity);
SpriteRef GroupOf(const HeroFragmentConfigItem& hero);  // the sign of the hero's group; a healer's bears a green cross
}
