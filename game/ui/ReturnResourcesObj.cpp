/*
 * Fills reward and price cells and answers presses on them. Both Init methods choose an icon and a
 * rarity, pass them to Show, and then set the number label. Show remembers the resource and
 * connects the button, from which HandleSelected asks the window's callback first and falls back
 * to the tooltip. ReturnResourcesConfigObj is the fixed variant, with texts from its own keys.
 */
#include "game/ui/ReturnResourcesObj.h"

#include "game/config/ConfigDataManager.h"
#include "game/config/ResourceConstant.h"
#include "game/config/ShopTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/player/InventoryData.h"
#include "game/ui/ResourceIcons.h"

namespace
{
// Picks the frame: a hero fragment takes its hero's rarity, a dungeon scroll the one in its type's
// name, and everything else gets Legend.
RarityType RarityOf(const ResourceData& resource)
{
    if (resource.resourceType == ResourceType::HeroFragment)
    {
        auto hero = ConfigDataManager::Instance().Find<HeroFragmentConfig>(std::to_string(resource.resourceId));
        // A hero missing from the table still gets a frame, the common one.
        return hero ? hero->rarityType : RarityType::Common;
    }
    if (!Constant::IsResourceTypeByDungeonScroll(resource.resourceType))
        return RarityType::Legend;
    // A scroll type whose text ends with the text of a rarity gets that rarity; one without such
    // an ending falls through to Rare. Renaming either enum value therefore changes frames.
    for (RarityType rarity : AllOf<RarityType>())
        if (ToText(resource.resourceType).ends_with(ToText(rarity)))
            return rarity;
    return RarityType::Rare;
}
}

void ReturnResourcesObj::Init(const ResourceData& dataResource, OnSelect onSelectActionCallback)
{
    Show(dataResource, ResourceIcons::Of(dataResource), RarityOf(dataResource), std::move(onSelectActionCallback));
    int64_t number = dataResource.resourceNumber;  // 0: the stores had no room for it
    _txtNumber->SetText(number > 0 ? std::to_string(number) : LocalizationUtils::GetGeneralLocalized("stores_full"));
    _txtNumber->Object().SetActive(true);
}

void ReturnResourcesObj::Init(const EquipmentData& equipmentData, OnSelect onSelectActionCallback)
{
    // Equipment counts as one piece, so NumberReturn() gives 1 although the number is hidden.
    Show({ResourceType::Equipment, 0, 1}, ResourceIcons::Of(equipmentData), equipmentData.EquipmentRarity,
         std::move(onSelectActionCallback));
    _txtNumber->Object().SetActive(false);
}

void ReturnResourcesObj::Show(ResourceData resource, SpriteRef icon, RarityType rarity, OnSelect onSelectActionCallback)
{
    _resourceDataCurrent = resource;
    // The hero picture is used just for fragments, and only if the cell has one; otherwise the
    // icon goes to _imgResources. Exactly one of the two is active, also when the cell is filled
    // anew.
    bool isFace = _imgHero && resource.resourceType == ResourceType::HeroFragment;
    if (_imgHero)
        _imgHero->Object().SetActive(isFace);
    _imgResources->Object().SetActive(!isFace);
    (isFace ? _imgHero : _imgResources)->SetSprite(std::move(icon));
    if (_imgRarity)
        _imgRarity->SetSprite(ResourceIcons::FrameOf(rarity));
    if (_selectButton)
    {
        _onSelectActionCallback = std::move(onSelectActionCallback);
        // A cell can be filled many times. Without clearing, three calls of Init would make one
        // tap run HandleSelected three times.
        _selectButton->tapped.Clear();
        _selectButton->tapped.Add([this] { HandleSelected(); });
    }
}

void ReturnResourcesObj::HandleSelected()
{
    // Calls a copy, as the window may fill the cell anew meanwhile.
    if (auto onSelect = _onSelectActionCallback; onSelect && onSelect())
        return;
    // Read after the callback, so if that filled the cell anew, the tooltip describes the new
    // thing.
    auto [type, id, number] = _resourceDataCurrent;
    if (_resourceInfoBoxElement)
        _resourceInfoBoxElement->Show({LocalizationUtils::GetResourceLocalized(type, id),
                                       LocalizationUtils::GetResourceDescriptionLocalized(type, id)});
}

void ReturnResourcesConfigObj::OnStarted()
{
    if (!_selectButton)
        return;
    _selectButton->tapped.Clear();
    _selectButton->tapped.Add(
        [this]
        {
            // Without a title key a press does nothing.
            if (_resourceInfoBoxElement && !_titleLocalizeKey.empty())
                _resourceInfoBoxElement->Show({LocalizationUtils::GetResourceLocalized(_titleLocalizeKey),
                                               LocalizationUtils::GetResourceLocalized(_descriptionLocalizeKey)});
        });
}
