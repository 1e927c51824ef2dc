/*
 * Translates game things into sprite references, each made of an atlas key and a sprite name. The
 * names come from ids or enum texts, so the atlases must use the same ones.
 */
#include "game/ui/ResourceIcons.h"

#include "game/config/ShopTables.h"
#include "game/core/HeroGroupType.h"
#include "game/core/RarityType.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/player/InventoryData.h"

SpriteRef ResourceIcons::Of(ResourceType type, int32_t id)
{
    // The id matters for hero fragments alone; other types have one picture each.
    if (type == ResourceType::HeroFragment)
        return {SpriteAtlasKey::SPRITE_HERO_ATLAS, std::to_string(id)};
    return {SpriteAtlasKey::SPRITE_ICON_ATLAS, ToText(type)};
}

SpriteRef ResourceIcons::Of(const EquipmentData& equipment)
{
    return {SpriteAtlasKey::SPRITE_EQUIPMENT_ICON_ATLAS, std::to_string(equipment.EquipmentVisualId())};
}

SpriteRef ResourceIcons::FrameOf(RarityType rarity)
{
    return {SpriteAtlasKey::SPRITE_HERO_ATLAS, ToText(rarity)};
}

SpriteRef ResourceIcons::GroupOf(const HeroFragmentConfigItem& hero)
{
    // A healer's sprite is named after the group with Healer appended.
    return {SpriteAtlasKey::SPRITE_HERO_ATLAS, ToText(hero.groupType) + (hero.isHealer ? "Healer" : "")};
}
