/*
 * Declares the window that offers a season's passes, the data that names the season, and the view
 * of a single pass. The window hands each view its texts and an action, and the view knows nothing
 * of what a tap leads to.
 */
#pragma once

#include "game/config/ShopTables.h"
#include "game/presentation/ImageSpriteAnimator.h"
#include "game/ui/Modal.h"
#include "game/ui/ReturnResourcesObj.h"

struct BattlePassActivePremiumModalData : ModalData
{
    int32_t dataId;  // the season's

    explicit BattlePassActivePremiumModalData(int32_t dataId) : dataId(dataId) {}
};

// One of the passes that a season has.
class BattlePassPack : public Component
{
public:
    void Init(const BattlePassPackData& data, std::function<void()> action);

    FIELDS_OF(Component, _animation, _title, _description, _actionButton, _plusBadge)

private:
    Ref<SceneObject> _animation, _plusBadge;
    Ref<Label> _title, _description;
    Ref<Button> _actionButton;
};

// Offers the passes and shows all that they bring.
class BattlePassActivePremiumModal : public Modal<BattlePassActivePremiumModalData>
{
public:
    Task<> Initialize(std::shared_ptr<BattlePassActivePremiumModalData> modalData) override;

    FIELDS_OF(Modal, _packs, _rewards, _heroAnimator)

private:
    void ActivePremium(const BattlePassPackData& pack);

    // The number of views here is the most that can be shown; further packs or rewards in the
    // configuration get no view.
    std::vector<Ref<BattlePassPack>> _packs;
    std::vector<Ref<ReturnResourcesObj>> _rewards;
    Ref<ImageSpriteAnimator> _heroAnimator;
};
