#pragma once

#include "engine/interface/Image.h"
#include "game/core/ResourceData.h"
#include "game/ui/InfoBox.h"

enum class RarityType : int32_t;
struct EquipmentData;

// The cell in which the game shows a reward or a price: "use reward_cell". A press shows a tooltip about the thing,
// unless the window answers the press itself.
class ReturnResourcesObj : public Component
{
public:
    using OnSelect = std::function<bool()>;  // true: the window has answered the press

    // Shows another thing each time it is called.
    void Init(const ResourceData& dataResource, OnSelect onSelectActionCallback = {});
    void Init(const EquipmentData& equipmentData, OnSelect onSelectActionCallback = {});

    int64_t NumberReturn() const { return _resourceDataCurrent.resourceNumber; }

    FIELDS_OF(Component, _imgResources, _imgHero, _imgRarity, _txtNumber, _resourceInfoBoxElement, _selectButton)

private:
    void Show(ResourceData resource, SpriteRef icon, RarityType rarity, OnSelect onSelectActionCallback);
    void HandleSelected();

    // All but _imgResources and _txtNumber may be absent.
    Ref<Image> _imgResources, _imgHero, _imgRarity;
    Ref<Label> _txtNumber;
    Ref<InfoBoxElement> _resourceInfoBoxElement;
    Ref<Button> _selectButton;
    ResourceData _resourceDataCurrent;
    OnSelect _onSelectActionCallback;
};

// A cell whose thing never changes. Content names the keys of its texts.
class ReturnResourcesConfigObj : public Component
{
public:
    FIELDS_OF(Component, _resourceInfoBoxElement, _selectButton, _titleLocalizeKey, _descriptionLocalizeKey)

protected:
    void OnStarted() override;

private:
    Ref<InfoBoxElement> _resourceInfoBoxElement;
    Ref<Button> _selectButton;
    std::string _titleLocalizeKey, _descriptionLocalizeKey;
};

// An amount and its icon, for windows that have a few of them among their own fields.
struct ReturnResourcesItem
{
    Ref<Label> valueReturnResourcesText;
    Ref<Image> iconReturnResources;

    FIELDS(valueReturnResourcesText, iconReturnResources)
};
