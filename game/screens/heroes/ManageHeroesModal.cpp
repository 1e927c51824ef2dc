#include "game/screens/heroes/ManageHeroesModal.h"

#include "engine/content/Templates.h"
#include "game/config/PlayerTables.h"
#include "game/config/ShopTables.h"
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

void ManageHeroFragmentElement::Init(HeroRecord userHeroFragmentData, const std::function<void(HeroRecord)>& onClick)
{
    OwnerUserHeroFragmentData = userHeroFragmentData;
    _selectButton->tapped.Clear();
    _selectButton->tapped.Add([this, onClick] { onClick(OwnerUserHeroFragmentData); });
    if (auto row = _picture.Show(userHeroFragmentData->id))
        HeroRarityTypeSelf = row->rarityType;
    LevelHero = userHeroFragmentData->level;
    NumberFragmentHave = userHeroFragmentData->fragmentsCount;
    _levelText->SetText(std::to_string(LevelHero));
    ShowGrayFilter(userHeroFragmentData->isUnobtainedHeroElements);
    EnableLevelSlider(!userHeroFragmentData->isUnobtainedHeroElements);
    SetTextFragmentUpLevel();
}

void ManageHeroFragmentElement::EnableLevelSlider(bool isShowSlider)
{
    _fragmentHolder->SetActive(isShowSlider);
    _unobtained->SetActive(!isShowSlider);
}

// The last step of all already shows as full here; the hero's own window still offers it.
void ManageHeroFragmentElement::SetTextFragmentUpLevel()
{
    auto prices = DataManager::Config().Loaded<ResourceUpgradeHeroConfig>();
    auto price = HeroUpgrade::NextPrice(*OwnerUserHeroFragmentData);
    bool isComplete = !prices || prices->items.empty() || LevelHero + 1 >= prices->items.back().level;
    int32_t required = isComplete ? Constant::MAX_LEVEL_HERO_FRAGMENT_COUNT : price ? price->numberFragment : 0;
    _canUpLevel = !isComplete && NumberFragmentHave >= required;

    _fragmentText->SetText(fmt::format("{}/{}", NumberFragmentHave, required));
    _fragmentBar->fill = std::min(1.0f, float(NumberFragmentHave) / float(std::max(required, 1)));
    _fullBar->SetActive(isComplete || _canUpLevel);
    _levelUpIcon->SetActive(isComplete || _canUpLevel);
    _upgradeBadge->SetSprite(HeroUpgrade::IsEnoughFragmentButNotEnoughAnyElse(*OwnerUserHeroFragmentData)
                                 ? _spriteIsCanUpgrade
                                 : _spriteIsCanUpgradeButInsufficientResources);
    _upgradeBadge->Object().SetActive(_canUpLevel);
}

// All heroes

Task<> ManageHeroesModal::Initialize(std::shared_ptr<ModalData>)
{
    ReLoadHeroFragmentItems();
    RunTutorial().Forget();
    return {};
}

void ManageHeroesModal::CreateHeroFragmentData()
{
    for (auto* section : {&_activeHeros, &_standbyHeros, &_unobtainedHeros})
        section->heroes.clear();
    auto& player = DataManager::Local<HeroesData>();
    for (auto& hero : player.HeroFragments())
    {
        hero->isUnobtainedHeroElements = false;
        (hero->isSelected ? _activeHeros : _standbyHeros).heroes.push_back(hero);
    }
    auto all = DataManager::Config().Loaded<HeroFragmentConfig>();
    for (auto& row : all ? all->items : decltype(all->items)())
    {
        if (player.HasHeroFragment(row.fragmentId))
            continue;
        auto stranger = std::make_shared<UserHeroFragmentData>(row.fragmentId);
        stranger->fragmentsCount = 0;
        stranger->isUnobtainedHeroElements = true;
        _unobtainedHeros.heroes.push_back(stranger);
    }
}

void ManageHeroesModal::SetText()
{
    auto show = [](const Section& section, size_t of)
    { section.countText->SetText(fmt::format("{}/{}", section.heroes.size(), of)); };
    size_t owned = DataManager::Local<HeroesData>().HeroFragments().size();
    show(_activeHeros, size_t(DataManager::Local<HeroesData>().HeroSlots()));
    show(_standbyHeros, owned);
    show(_unobtainedHeros, owned + _unobtainedHeros.heroes.size());
}

void ManageHeroesModal::LoadHeroFragmentItems(Section& section)
{
    auto& elements = section.elements;
    while (elements.size() < section.heroes.size())
        elements.push_back(
            Templates::Instantiate(_heroElement, section.container.Get()).Get<ManageHeroFragmentElement>());
    for (size_t i = 0; i < elements.size(); i++)
    {
        elements[i]->Object().SetActive(i < section.heroes.size());
        if (i < section.heroes.size())
            elements[i]->Init(section.heroes[i], [this](HeroRecord hero) { OnClickHeroFragmentItem(std::move(hero)); });
    }
    SortHeros(section);
}

// Those who can learn something come first, then the rarest, the highest, and those nearest to their next level.
void ManageHeroesModal::SortHeros(Section& section)
{
    auto order = [](auto& element)
    {
        return std::tuple(element->CheckUpLevel(), element->HeroRarityTypeSelf, element->LevelHero,
                          element->NumberFragmentHave);
    };
    std::stable_sort(section.elements.begin(), section.elements.begin() + ptrdiff_t(section.heroes.size()),
                     [&](auto& a, auto& b) { return order(a) > order(b); });
    for (auto& element : section.elements)
        element->Object().SetAsLastSibling();
}

void ManageHeroesModal::ReLoadHeroFragmentItems()
{
    CreateHeroFragmentData();
    SetText();
    for (auto* section : {&_activeHeros, &_standbyHeros, &_unobtainedHeros})
        LoadHeroFragmentItems(*section);
}

void ManageHeroesModal::OnClickHeroFragmentItem(HeroRecord hero)
{
    WindowNavigator::Instance()
        .LoadModal({ModalId::HERO_INFO}, std::make_shared<HeroInfoModalData>(std::move(hero), true))
        .Forget();
}

Task<> ManageHeroesModal::RunTutorial()
{
    auto* teacher = HardTutorialPanel::Existing();
    if (auto* button = teacher ? GetButtonHeroCanUpgrade() : nullptr)
        teacher->FocusUntilPressed(*button);
    co_return;
}

// For a player who has recruited somebody and never raised a hero.
Button* ManageHeroesModal::GetButtonHeroCanUpgrade() const
{
    auto& service = Singleton::Of<PlayerService>();
    auto price = DataManager::Config().Find<ResourceUpgradeHeroConfig>(2);
    if (service.GetHighestLevelHero() > 1 || service.Player.Heroes->totalRecruit <= 0 || !price ||
        !DataManager::Local<WalletData>().EnoughResource(price->requiredResourceData))
        return nullptr;
    for (auto* section : {&_activeHeros, &_standbyHeros})
        for (auto& element : section->elements)
            if (element->Object().IsActive() && element->NumberFragmentHave > price->numberFragment)
                return &element->SelectButton();
    return nullptr;
}
