#pragma once

#include "game/screens/shop/Packs.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/TimeRemainElement.h"

struct GrowPackModalData : ModalData
{
    int64_t timeStart = 0;  // in seconds
    RowRef<GrowPackData> data;
};

// One gift of the chain.
class GrowPackElementUI : public Component
{
public:
    void Show(const GrowPackElementData& data, bool isLocked, std::function<void()> onClickNotLock);

    FIELDS_OF(Component, _rewardHolder, _rewardCell, _actionButton, _actionText, _advertisementIcon, _locked)

private:
    Ref<SceneObject> _rewardHolder, _advertisementIcon, _locked;
    std::string _rewardCell;  // the cells' template
    std::vector<Ref<ReturnResourcesObj>> _cells;
    Ref<PerfectButton> _actionButton;
    Ref<Label> _actionText;
};

// A chain of small gifts that the player takes one after the other, in a limited time.
class GrowPackModal : public Modal<GrowPackModalData>
{
public:
    Task<> Initialize(std::shared_ptr<GrowPackModalData> modalData) override;

    FIELDS_OF(Modal, _elements, _timeRemainElement, _lastSlotGroup, _notificationMarker)

private:
    void Show();
    void Take(const GrowPackElementData& element);
    static void Claim(const GrowPackData& chain, const GrowPackElementData& element, Vec2 from);
    void LetTheLastArrive();

    std::vector<Ref<GrowPackElementUI>> _elements;
    Ref<TimeRemainElement> _timeRemainElement;
    Ref<RectTransform> _lastSlotGroup;
    Ref<SceneObject> _notificationMarker;
    Vec2 _lastSlotPlace;
};

// The gift that ends all advertisements. It is shown where they are offered, until the player has it.
class MiniRemoveAdsPack : public Component
{
public:
    FIELDS_OF(Component, _removeAdsButton, _contentText)

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    void Obtain();

    Ref<Button> _removeAdsButton;
    Ref<Label> _contentText;
};
