/*
 * Lists heroes in three sections, active, standby and not yet obtained, and opens a hero's window
 * on a tap. ShowAll divides the records among the sections, and Show gives each record an element
 * and sorts the elements by IsBefore. That order needs _canUpLevel and _rarity, which an element
 * sets while showing its hero. When GameActionNotifiedMessage announces an upgrade, ShowAll runs
 * again.
 */
#include "game/screens/heroes/ManageHeroesModal.h"

#include "engine/content/Templates.h"
#include "game/config/PlayerTables.h"
#include "game/config/ShopTables.h"
#include "game/config/WorldTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/Listen.h"
#include "game/core/LocalizationUtils.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroesData.h"
#include "game/player/PlayerService.h"
#include "game/player/WalletData.h"
#include "game/screens/heroes/HeroInfoModalData.h"
#include "game/screens/heroes/HeroUpgrade.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

// One hero

void ManageHeroFragmentElement::OnCreated()
{
    // Added once per element. The lambda reads the hero at the time of the tap, so it stays right
    // when Show gives the element another hero.
    _selectButton->tapped.Add(
        [this]
        {
            WindowNavigator::Instance()
                .LoadModal({ModalId::HERO_INFO}, std::make_shared<HeroInfoModalData>(OwnerUserHeroFragmentData, true))
                .Forget();
        });
}

void ManageHeroFragmentElement::Show(HeroRecord hero)
{
    OwnerUserHeroFragmentData = std::move(hero);
    if (auto row = _picture.Show(OwnerUserHeroFragmentData->id))
        _rarity = row->rarityType;
    _levelText->SetText(std::to_string(OwnerUserHeroFragmentData->level));
    bool isStranger = OwnerUserHeroFragmentData->isUnobtainedHeroElements;
    _greyFilter->amount = isStranger ? 1 : 0;
    _fragmentHolder->SetActive(!isStranger);
    _unobtained->SetActive(isStranger);
    bool isCaptive = bool(DataManager::Config().Find<WorldSaveHeroConfig>(OwnerUserHeroFragmentData->id));
    _unobtained->Get<Label>()->SetText(
        LocalizationUtils::GetUpgradeHeroLocalized(isCaptive ? "captive" : "unobtained"));
    ShowFragments();
}

// A hero one level below the highest already shows as full here, although his own window still offers the last level.
void ManageHeroFragmentElement::ShowFragments()
{
    auto& hero = *OwnerUserHeroFragmentData;
    auto prices = DataManager::Config().Loaded<ResourceUpgradeHeroConfig>();
    auto price = HeroUpgrade::NextPrice(hero);
    // With a last row of level 30, a hero of level 29 gives 30 >= 30 and counts as complete. This
    // relies on the last row having the highest level. If no prices are loaded, the hero counts as
    // complete, too.
    bool isComplete = !prices || prices->items.empty() || hero.level + 1 >= prices->items.back().level;
    int32_t required = isComplete ? Constant::MAX_LEVEL_HERO_FRAGMENT_COUNT : price ? price->numberFragment : 0;
    // Only fragments count here. The sprite of the badge tells whether the player's level and the
    // resource suffice as well.
    _canUpLevel = !isComplete && hero.fragmentsCount >= required;

    _fragmentText->SetText(fmt::format("{}/{}", hero.fragmentsCount, required));
    // The lower limit of 1 avoids a division by zero, and the upper limit keeps surplus fragments
    // from overfilling the bar.
    _fragmentBar->fill = std::min(1.0f, float(hero.fragmentsCount) / float(std::max(required, 1)));
    _fullBar->SetActive(isComplete || _canUpLevel);
    _levelUpIcon->SetActive(isComplete || _canUpLevel);
    _upgradeBadge->SetSprite(HeroUpgrade::IsEnoughFragmentButNotEnoughAnyElse(hero)
                                 ? _spriteIsCanUpgrade
                                 : _spriteIsCanUpgradeButInsufficientResources);
    _upgradeBadge->Object().SetActive(_canUpLevel);
}

// Heroes who can rise come first. Then rarity, level and fragments decide.
bool ManageHeroFragmentElement::IsBefore(const ManageHeroFragmentElement& other) const
{
    auto rank = [](auto& element)
    {
        auto& hero = *element.OwnerUserHeroFragmentData;
        // Tuples compare from left to right, so a later value matters only if the earlier ones are
        // equal. A hero of level 3 who can rise stands before a rarer one of level 20 who can't.
        // Equal ranks are not before each other, as the sort requires.
        return std::tuple(element._canUpLevel, element._rarity, hero.level, hero.fragmentsCount);
    };
    return rank(*this) > rank(other);
}

// All heroes

Task<> ManageHeroesModal::Initialize(std::shared_ptr<ModalData>)
{
    ShowAll();
    // Heroes rise in a window that hides the list: when that is seen again, everybody has his new place.
    Listen<GameActionNotifiedMessage>(*this,
                                      [this](auto& deed)
                                      {
                                          if (deed.GameActionType == GameActionType::UpgradeHero)
                                              ShowAll();
                                      });
    auto* teacher = HardTutorialPanel::Existing();
    if (auto* button = teacher ? FindFirstLesson() : nullptr)
        teacher->FocusUntilPressed(*button);
    return {};
}

void ManageHeroesModal::ShowAll()
{
    auto& player = DataManager::Local<HeroesData>();
    std::vector<HeroRecord> active, standby, strangers;
    for (auto& hero : player.HeroFragments())
    {
        hero->isUnobtainedHeroElements = false;
        (hero->isSelected ? active : standby).push_back(hero);
    }
    auto all = DataManager::Config().Loaded<HeroFragmentConfig>();
    for (auto& row : all ? all->items : decltype(all->items)())
        if (!player.HasHeroFragment(row.fragmentId))
        {
            // A stranger gets a fresh record on each call, which is not added to the player's
            // data. The elements can thus show him in the same way as an owned hero.
            auto& stranger = strangers.emplace_back(std::make_shared<UserHeroFragmentData>(row.fragmentId));
            stranger->fragmentsCount = 0;
            stranger->isUnobtainedHeroElements = true;
        }
    // With 5 heroes owned, 3 of them active in 4 slots, and 7 not obtained, the sections read 3/4,
    // 2/5 and 7/12.
    size_t owned = player.HeroFragments().size();
    Show(_activeHeros, active, size_t(player.HeroSlots()));
    Show(_standbyHeros, standby, owned);
    Show(_unobtainedHeros, strangers, owned + strangers.size());
}

void ManageHeroesModal::Show(Section& section, const std::vector<HeroRecord>& heroes, size_t of)
{
    section.countText->SetText(fmt::format("{}/{}", heroes.size(), of));
    auto& elements = section.elements;
    // Elements are added when they run short and kept for later calls. Those beyond the number of
    // heroes are hidden.
    while (elements.size() < heroes.size())
        elements.push_back(
            Templates::Instantiate(_heroElement, section.container.Get()).Get<ManageHeroFragmentElement>());
    for (size_t i = 0; i < elements.size(); i++)
    {
        elements[i]->Object().SetActive(i < heroes.size());
        if (i < heroes.size())
            elements[i]->Show(heroes[i]);
    }
    // The sort has to follow the loop above, since IsBefore reads what Show has just set. It
    // leaves out the spare elements, which still hold heroes from an earlier call.
    std::stable_sort(elements.begin(), elements.begin() + ptrdiff_t(heroes.size()),
                     [](auto& a, auto& b) { return a->IsBefore(*b); });
    // Moving each element to the end in turn gives the scene the same order as the vector.
    for (auto& element : elements)
        element->Object().SetAsLastSibling();
}

// For a player who has recruited a hero and never raised one.
Button* ManageHeroesModal::FindFirstLesson() const
{
    auto& player = DataManager::Local<HeroesData, WalletData>();
    // Row 2 is the price of the step from level 1 to 2, the only one that matters while no hero is
    // above level 1.
    auto price = DataManager::Config().Find<ResourceUpgradeHeroConfig>(2);
    if (Singleton::Of<PlayerService>().GetHighestLevelHero() > 1 || player.TotalRecruit() <= 0 || !price ||
        !player.EnoughResource(price->requiredResourceData))
        return nullptr;
    // Active heroes are searched before standby ones, and within a section in the order shown, so
    // the first suitable hero on display is taken. Hidden elements are skipped because their hero
    // may be out of date.
    for (auto* section : {&_activeHeros, &_standbyHeros})
        for (auto& element : section->elements)
            if (element->Object().IsActive() &&
                element->OwnerUserHeroFragmentData->fragmentsCount > price->numberFragment)
                return &element->SelectButton();
    return nullptr;
}
