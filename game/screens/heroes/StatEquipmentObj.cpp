/*
 * Fills one line of an item's stats with its name, value and picture, or with a placeholder text
 * while the item is unidentified. Init sets both states completely, so a line can be filled again.
 */
#include "game/screens/heroes/StatEquipmentObj.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/StatTypeExtensions.h"
#include "game/core/StringExtensions.h"

namespace
{
constexpr Color _colorDefault{0.3372549f, 0.1764706f, 0.09019608f, 1};
}

void StatEquipmentObj::Init(const EquipmentStat& stat, RarityType rarity, bool isNeedIdentify)
{
    _unIdentifyText->SetActive(isNeedIdentify);
    _statText->Object().SetActive(!isNeedIdentify);
    _statValueText->Object().SetActive(!isNeedIdentify);
    _statText->SetText(LocalizationUtils::GetStatLocalized(StringExtensions::ToSnakeCase(stat.statType)));
    _statValueText->SetText(StatTypeExtensions::ToValueText(stat.statType, stat.statModifyType, stat.value));

    // An identified extra stat shows its rarity; otherwise the stat's own picture is taken, and
    // the default background if it has none. The rarity's number is the index into _raritySprites,
    // and at() throws if the list is too short.
    auto picture = std::ranges::find(_baseStatSprites, stat.statType, &StatSprite::statType);
    bool showsRarity = !_isBaseStatObj && !isNeedIdentify;
    _raritySubOptImage->SetSprite(showsRarity                         ? _raritySprites.at(size_t(rarity))
                                  : picture != _baseStatSprites.end() ? picture->sprite
                                                                      : _defaultSpriteBackground);
    if (!_isBaseStatObj)
        _raritySubOptImage->color = isNeedIdentify ? _colorDefault : Color();
}
