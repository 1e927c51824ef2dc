#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/ResourceData.h"

// Shows how much the player has of a resource. The number swells when it changes, and flashes green or red.
//
//     use ui_counter gold
//         ResourceElement resourceType=Gold valueText=amount iconImage=icon
class ResourceElement : public Component
{
public:
    ::ResourceType resourceType = ResourceType::Gold;

    void UpdateData();  // shows what is in the wallet

    FIELDS_OF(Component, resourceType, _resourceId, _valueText, _iconImage)

protected:
    bool KindCreated() final;
    void OnStarted() override { UpdateData(); }
    void OnDisabled() override;

    virtual void SetLongToValueText(int64_t value, bool isDelay, bool isColor);

    Ref<Label> _valueText;

private:
    Task<> ShowWhenIconsArrive(bool isColor);
    void ShowValue(bool isColor);
    void AnimationText(bool isColor);
    void EndAnimation();

    int32_t _resourceId = 0;
    Ref<Image> _iconImage;  // may be absent
    int64_t _value = 0;     // the newest amount, even if the label does not show it yet
    bool _isAdd = true;
    Color _originalColor;
};

// A counter with a plus button that opens the shop.
class UnlimitResourceElement : public ResourceElement
{
public:
    FIELDS_OF(ResourceElement, _plusButton)

protected:
    void OnCreated() override;

private:
    Ref<Button> _plusButton;
};

// A counter with a bar that shows how full the stores are.
class BarResourceElement : public ResourceElement
{
public:
    FIELDS_OF(ResourceElement, _filledImage)

protected:
    void SetLongToValueText(int64_t value, bool isDelay, bool isColor) override;

private:
    Ref<Image> _filledImage;
};
