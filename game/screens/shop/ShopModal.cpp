/*
 * Fills the shop's packs and exchange items and links three buttons to the sections of one
 * scrolling list. Scrolling highlights the button of the section reached, while a press on a
 * button scrolls to its section at a steady speed. During that automatic scroll _isOnAutoGoTo
 * keeps the scroll handler from changing the highlight.
 */
#include "game/screens/shop/ShopModal.h"

#include "game/player/DataManager.h"
#include "game/screens/shop/InsufficientResource.h"

namespace
{
// A section counts as reached a little before it is at the top.
constexpr float REACHED_EARLY = 1.5f;

constexpr size_t PACKAGES = 0;  // the first section
}

Task<> ShopModal::Initialize(std::shared_ptr<ModalData>)
{
    FillPacks();
    FillExchange();
    for (size_t i = 0; i < Sections().size(); i++)
        Sections()[i].button->AddListener([this, i] { ClickGoTo(i); });
    InsufficientGemsModal::ActionOnClickConfirm.Add(*this, [this] { ClickGoTo(PACKAGES); });
    Highlight(PACKAGES);
    _scrollView->scrolled.Add(
        [this](Vec2)
        {
            if (!_isOnAutoGoTo)
                Highlight(CurrentSection());
        });
    return {};
}

void ShopModal::FillPacks()
{
    for (auto& item : _shopPackageItemObjs)
        if (auto pack = DataManager::Config().Find<PackShopConfig>(item->uniquePackId))
            item->SetData(*pack, [this] { ShowWhetherSoldOut(); });
    for (auto& item : _shopGemItemObjs)
        if (auto pack = DataManager::Config().Find<PackShopConfig>(item->uniquePackId))
            item->SetData(*pack, [this] { ShowWhetherSoldOut(); });
    // Needed once after filling, since a pack that was already taken hides itself in SetData
    // without calling back.
    ShowWhetherSoldOut();
}

void ShopModal::FillExchange()
{
    auto fill = [](auto& items, ShopPackType type)
    {
        auto rows = DataManager::Config().GetShopResourceItems(type);
        for (size_t i = 0; i < items.size(); i++)
        {
            items[i]->Object().SetActive(i < rows.size());
            if (i < rows.size())
                items[i]->SetData(rows[i]);
        }
    };
    fill(_shopResourcesGoldItemObjs, ShopPackType::ResourcesGold);
    fill(_shopResourcesItemObjs, ShopPackType::Resources);
    // The second gold item takes the first one's place once that has nothing free left. This
    // follows the filling, which gives both their data.
    if (_shopResourcesGoldItemObjs.size() > 1)
        _shopResourcesGoldItemObjs[0]->SetReplacement(*_shopResourcesGoldItemObjs[1]);
}

void ShopModal::ShowWhetherSoldOut()
{
    auto isThere = [](auto& item) { return item->Object().IsActive(); };
    _soldOut->SetActive(std::ranges::none_of(_shopPackageItemObjs, isThere));
    _noGemsLeft->SetActive(std::ranges::none_of(_shopGemItemObjs, isThere));
}

// Ways to the sections

std::vector<ShopModal::Section> ShopModal::Sections() const
{
    // The order must be that of the list from top to bottom, because CurrentSection stops at the
    // first section not yet reached.
    return {{_gotoPackage.Get(), _packageHolder.Get()},
            {_gotoGem.Get(), _gemHolder.Get()},
            {_gotoResources.Get(), _goldHolder.Get()}};
}

float ShopModal::Top(const Section& section) const
{
    return _scrollView->Content()->WorldBox().Max().y - section.holder->WorldBox().Max().y;
}

float ShopModal::HiddenHeight() const
{
    // The distance that can be scrolled: content of 3000 in a view of 1000 gives 2000. The minimum
    // of 1 covers content that fits into the view.
    float view = _scrollView->Object().Get<RectTransform>()->Size().y;
    return std::max(1.0f, _scrollView->Content()->Size().y - view);
}

size_t ShopModal::CurrentSection() const
{
    // The normalized position is 1 at the top and 0 at the bottom. At 0.8 with 2000 hidden, 400
    // are scrolled and y is 600, so a section starting 600 below the top already counts.
    float y = (1 - _scrollView->NormalizedPosition().y) * HiddenHeight() * REACHED_EARLY;
    auto sections = Sections();
    size_t current = 0;
    while (current + 1 < sections.size() && Top(sections[current + 1]) <= y)
        current++;
    return current;
}

void ShopModal::Highlight(size_t section)
{
    auto sections = Sections();
    for (size_t i = 0; i < sections.size(); i++)
        i == section ? sections[i].button->Highlight() : sections[i].button->Unhighlight();
}

void ShopModal::ClickGoTo(size_t section)
{
    Highlight(section);  // first, because several sections may be in view at the list's end
    // During an automatic scroll the list may just be passing this section, so the press still has
    // to redirect it.
    if (CurrentSection() == section && !_isOnAutoGoTo)
        return;
    float from = _scrollView->NormalizedPosition().y;
    float to = _scrollView->HeightOf(*Sections()[section].holder);
    // The former movement ends first, or two would set the position at once.
    _goingTo.Kill();
    _scrollView->StopMovement();
    _isOnAutoGoTo = true;
    // The time is distance over speed: from 1 to 0.25 with 2000 hidden is 1500, which takes 0.5 at
    // a speed of 3000.
    _goingTo = Tweens::Value(Object(), from, to, std::abs(to - from) * HiddenHeight() / _speedGoToScroll,
                             [this](float y) { _scrollView->SetNormalizedPosition({0, y}); })
                   .OnComplete([this] { _isOnAutoGoTo = false; });
}
