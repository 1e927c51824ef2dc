#pragma once

#include "game/config/ShopTables.h"
#include "game/core/Keys.h"
#include "game/core/ResourceData.h"
#include "game/player/InventoryData.h"

// Which pictures show things and how rare they are.
namespace ResourceIcons
{
inline SpriteRef Of(ResourceType type, int32_t id = 0)
{
    return SpriteRef(type == ResourceType::HeroFragment
                         ? SpriteAtlasKey::GetSpriteKey(SpriteAtlasKey::SPRITE_HERO_ATLAS, std::to_string(id))
                         : SpriteAtlasKey::GetSpriteKey(SpriteAtlasKey::SPRITE_ICON_ATLAS, ToText(type)));
}
inline SpriteRef Of(const EquipmentData& equipment)
{
    return SpriteRef(SpriteAtlasKey::GetSpriteKey(SpriteAtlasKey::SPRITE_EQUIPMENT_ICON_ATLAS,
                                                  std::to_string(equipment.EquipmentVisualId())));
}
inline SpriteRef FrameOf(RarityType rarity)
{
    return SpriteRef(SpriteAtlasKey::GetSpriteKey(SpriteAtlasKey::SPRITE_HERO_ATLAS, ToText(rarity)));
}
// The sign of his group; a healer's bears a green cross.
inline SpriteRef GroupOf(const HeroFragmentConfigItem& hero)
{
    return SpriteRef(SpriteAtlasKey::GetSpriteKey(SpriteAtlasKey::SPRITE_HERO_ATLAS,
                                                  ToText(hero.groupType) + (hero.isHealer ? "Healer" : "")));
}
}
