#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/EquipmentTables.h"

struct StatSprite
{
    StatType statType = StatType::None;
    SpriteRef sprite;

    FIELDS(statType, sprite)
};

// A line with one stat of an item, hidden until the item is identified.
class StatEquipmentObj : public Component
{
public:
    void Init(const EquipmentStat& stat, RarityType rarity, bool isNeedIdentify);

    FIELDS_OF(Component, _isBaseStatObj, _statText, _statValueText, _unIdentifyText, _raritySubOptImage,
              _defaultSpriteBackground, _baseStatSprites, _raritySprites)

private:
    bool _isBaseStatObj = false;  // the main stat has a picture of its own; the others show their rarity
    Ref<Label> _statText, _statValueText;
    Ref<SceneObject> _unIdentifyText;
    Ref<Image> _raritySubOptImage;
    SpriteRef _defaultSpriteBackground;
    std::vector<StatSprite> _baseStatSprites;
    std::vector<SpriteRef> _raritySprites;  // by rarity
};
