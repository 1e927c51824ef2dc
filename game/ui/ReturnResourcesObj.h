#pragma once

#include "engine/interface/Image.h"
#include "game/core/ResourceData.h"
#include "game/ui/InfoBox.h"

enum class RarityType : int32_t;
struct EquipmentData;

// The cell in which the game shows a reward or a price: "use reward_cell". A press tells what the thing is, unless the
// window has a use for it.
class ReturnResourcesObj : public Component
{
public:
    using OnSelect = std::function<bool()>;  // true: that was all

    // Shows something else each time it is called.
    void Init(const ResourceData& dataResource, OnSelect onSelectActionCallback = {});
    void Init(const EquipmentData& equipmentData, OnSelect onSelectActionCallback = {});

    int64_t NumberReturn() const { return _resourceDataCurrent.resourceNumber; }

    FIELDS_OF(Component, _imgResources, _imgHero, _imgRarity, _txtNumber, _resourceInfoBoxElement, _selectButton)

private:
    void Show(ResourceData resource, SpriteRef icon, RarityType rarity, OnSelect onSelectActionCallback);
    void HandleSelected();

    // The frame may be absent, and with it the face that fills it; so may be the two that answer a press.
    Ref<Image> _imgResources, _imgHero, _imgRarity;
    Ref<Label> _txtNumber;
    Ref<InfoBoxElement> _resourceInfoBoxElement;
    Ref<Button> _selectButton;
    ResourceData _resourceDataCurrent;
    OnSelect _onSelectActionCallback;
};

// A thing that never changes; content says where its texts stand in the table of resources.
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

// An amount and its icon, for windows that list a few of them among their own fields.
struct ReturnResourcesItem
{
    Ref<Label> valueReturnResourcesText;
    Ref<Image> iconReturnResources;

    FIELDS(valueReturnResourcesText, iconReturnResources)
};
