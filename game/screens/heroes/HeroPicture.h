#pragma once

#include "engine/interface/Image.h"
#include "game/config/ConfigDataManager.h"
#include "game/config/ShopTables.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/ui/ResourceIcons.h"

// A hero's face in the frame of his rarity, and the sign of his group. Content names the three images in this order:
//
//     picture=(rarity_frame, group_icon, portrait)
struct HeroPicture
{
    Ref<Image> rarityFrame, groupIcon, portrait;

    // Returns the hero's row. Without a row the images stay as they were.
    RowRef<HeroFragmentConfigItem> Show(const std::string& heroId) const
    {
        auto hero = ConfigDataManager::Instance().Find<HeroFragmentConfig>(heroId);
        if (hero)
        {
            rarityFrame->SetSprite(ResourceIcons::FrameOf(hero->rarityType));
            groupIcon->SetSprite(ResourceIcons::GroupOf(*hero));
            portrait->SetSprite({SpriteAtlasKey::SPRITE_HERO_ATLAS, heroId});
        }
        return hero;
    }

    FIELDS(rarityFrame, groupIcon, portrait)
};
