#pragma once

#include "engine/content/TemplateKey.h"
#include "engine/interface/Label.h"
#include "game/core/ResourceData.h"
#include "game/ui/Modal.h"

enum class MiningResourceType : int32_t;

struct NotEnoughResourceModalData : ModalData
{
    int32_t resourceId;
    ResourceType resourceType;
    bool specificResource;  // whether the text names the resource

    NotEnoughResourceModalData(int32_t resourceId, ResourceType resourceType, bool specificResource,
                               std::function<void()> onClosedCallbackAction = {})
        : ModalData(std::move(onClosedCallbackAction)), resourceId(resourceId), resourceType(resourceType),
          specificResource(specificResource)
    {
    }
};

// Says that the player lacks a resource, and leads to the shop.
class NotEnoughResourceModal : public Modal<NotEnoughResourceModalData>
{
public:
    Task<> Initialize(std::shared_ptr<NotEnoughResourceModalData> modalData) override;

    FIELDS_OF(Modal, _descriptionText, _cancelButton, _shopNowButton)

private:
    Ref<Label> _descriptionText;
    Ref<Button> _cancelButton, _shopNowButton;
};

struct RewardModalData : ModalData
{
    std::vector<ResourceData> rewards;

    explicit RewardModalData(std::vector<ResourceData> rewards, std::function<void()> onClosedCallbackAction = {})
        : ModalData(std::move(onClosedCallbackAction)), rewards(std::move(rewards))
    {
    }
};

// Shows rewards. The opener of the window gives them to the player.
class RewardModal : public Modal<RewardModalData>
{
public:
    Task<> Initialize(std::shared_ptr<RewardModalData> modalData) override;

    FIELDS_OF(Modal, _confirmButton, _containerReturnResourcesObjReward, _rewardCell)

private:
    Ref<Button> _confirmButton;
    Ref<SceneObject> _containerReturnResourcesObjReward;
    TemplateKey _rewardCell;
};

struct PremiumCampInfoModalData : ModalData
{
    MiningResourceType miningResourceType;
    std::string keyLoadSpriteAvatar;
    std::function<void()> onUpgradeCallback;

    PremiumCampInfoModalData(MiningResourceType miningResourceType, std::string keyLoadSpriteAvatar,
                             std::function<void()> onUpgradeCallback, std::function<void()> onClosedCallbackAction = {})
        : ModalData(std::move(onClosedCallbackAction)), miningResourceType(miningResourceType),
          keyLoadSpriteAvatar(std::move(keyLoadSpriteAvatar)), onUpgradeCallback(std::move(onUpgradeCallback))
    {
    }
};

// Shows what a mine gains by its upgrades. All of it stands in content.
class PremiumCampInfoModal : public Modal<PremiumCampInfoModalData>
{
};

// Stands before the game for good when this version is too old to be played. It is no window.
class PopupUpdateVersion : public Component
{
public:
    FIELDS_OF(Component, _storeButton)

protected:
    void OnCreated() override;

private:
    Ref<Button> _storeButton;
};
