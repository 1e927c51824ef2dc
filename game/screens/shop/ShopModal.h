#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/ScrollView.h"
#include "game/screens/shop/ShopItems.h"
#include "game/ui/Modal.h"

// Leads to a section of the shop, and is lit while the player is there.
class ShopModalGotoButton : public Component
{
public:
    void AddListener(std::function<void()> action) { Object().Get<Button>()->tapped.Add(std::move(action)); }
    void Highlight() { _imgHighlight->SetActive(true); }
    void Unhighlight() { _imgHighlight->SetActive(false); }

    FIELDS_OF(Component, _imgHighlight)

private:
    Ref<SceneObject> _imgHighlight;
};

// Packages, gems, gold and resources, one below the other.
class ShopModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;

    FIELDS_OF(Modal, _speedGoToScroll, _scrollView, _gotoPackage, _gotoGem, _gotoResources, _packageHolder, _gemHolder,
              _goldHolder, _soldOut, _noGemsLeft, _shopPackageItemObjs, _shopGemItemObjs, _shopResourcesGoldItemObjs,
              _shopResourcesItemObjs)

private:
    struct Section
    {
        ShopModalGotoButton* button;
        RectTransform* holder;
    };
    std::vector<Section> Sections() const;
    size_t CurrentSection() const;

    void FillPacks();
    void FillExchange();
    void ShowWhetherSoldOut();
    void Highlight(size_t section);
    void ClickGoTo(size_t section);
    float Top(const Section& section) const;  // distance from the list's upper end
    float HiddenHeight() const;               // how much of the content is out of view

    float _speedGoToScroll = 10;  // units a second
    Ref<ScrollView> _scrollView;
    Ref<ShopModalGotoButton> _gotoPackage, _gotoGem, _gotoResources;
    Ref<RectTransform> _packageHolder, _gemHolder, _goldHolder;
    Ref<SceneObject> _soldOut;     // shown when no package is left
    Ref<SceneObject> _noGemsLeft;  // shown when no gems are left; says where else gems come from
    std::vector<Ref<ShopPackageItemObj>> _shopPackageItemObjs;
    std::vector<Ref<ShopGemItemObj>> _shopGemItemObjs;
    std::vector<Ref<ShopGoldItemObj>> _shopResourcesGoldItemObjs;
    std::vector<Ref<ShopResourcesItemObj>> _shopResourcesItemObjs;

    bool _isOnAutoGoTo = false;
    Tween _goingTo;
};
