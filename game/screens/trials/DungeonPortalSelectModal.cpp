/*
 * Lists the player's scrolls, rates each against the strength of his team and hands the chosen one
 * to the window that asked. GetOwned builds the data from config and wallet, Initialize adds the
 * colours, and each element shows one entry and passes a tap on. The team's power has to be known
 * before the list is built, as the ratings depend on it.
 */
#include "game/screens/trials/DungeonPortalSelectModal.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/modes/ModeConstant.h"
#include "game/player/WalletData.h"

using LocalizationUtils::GetDungeonGameplayLocalized;

std::vector<DungeonScrollData> DungeonScrollData::GetOwned(int64_t heroesTeamTotalCombatPower)
{
    std::vector<DungeonScrollData> scrolls;
    auto table = DataManager::Config().Loaded<DungeonScrollInfoConfig>();
    // A table that isn't loaded looks to callers the same as owning no scroll.
    if (!table)
        return scrolls;
    for (auto& scroll : table->items)
        for (auto& row : scroll.dungeonScrollDifficultyConfigItems)
        {
            auto& price = row.enterRequiredResourceData;
            int64_t owned = DataManager::Local<WalletData>().GetResource(price.resourceType, price.resourceId);
            // Entries are made per difficulty, not per scroll: a scroll owned in two difficulties
            // gives two. Owning one is enough to be listed, and whether the price can be paid is
            // checked on entering.
            if (owned <= 0)
                continue;
            // The rating rests on the team's power divided by the row's. A team of 12000 against
            // 10000 gives 1.2; without the casts, whole numbers would make it 1.
            auto difficulty = Constant::GetDungeonScrollCombatPowerDifficultyType(double(heroesTeamTotalCombatPower) /
                                                                                  double(row.referencedCombatPower));
            // The colour isn't set here, since the colours belong to the window. Its Initialize
            // adds them.
            scrolls.push_back(
                {.dungeonScrollId = scroll.dungeonScrollId,
                 .dungeonScrollName = GetDungeonGameplayLocalized(scroll.dungeonScrollName),
                 .requiredResourceData = price,
                 .resourceNumber = owned,
                 .dungeonScrollDifficultyType = row.difficultyType,
                 .heroesTeamTotalCombatPowerValue = heroesTeamTotalCombatPower,
                 .recommendedCombatPowerValue = row.referencedCombatPower,
                 .dungeonScrollCombatPowerDifficultyType = difficulty,
                 .combatPowerDifficultyHint = GetDungeonGameplayLocalized(StringExtensions::ToSnakeCase(difficulty))});
        }
    return scrolls;
}

// A scroll

void DungeonScrollElementItem::Init(const DungeonScrollData& scroll, OnClick onClick)
{
    ListCellView::Init(scroll, onClick);
    // Scroll and callback are captured by value, because the tap comes long after Init has
    // returned.
    auto choose = [scroll, onClick]
    {
        if (onClick)
            onClick(scroll);
        return true;
    };
    _selectButton->SetAction(choose);
    auto& price = scroll.requiredResourceData;
    // The number shown is what the player owns, not the price: with 5 owned and a price of 1 it is
    // 5. Tapping the resource chooses the scroll just as the button does.
    _resource->Init({price.resourceType, price.resourceId, scroll.resourceNumber}, choose);
    _nameText->SetText(
        fmt::format("{}\n({})", scroll.dungeonScrollName,
                    GetDungeonGameplayLocalized(StringExtensions::ToSnakeCase(scroll.dungeonScrollDifficultyType))));
    _difficultyHintText->SetText(GetDungeonGameplayLocalized("for_you", scroll.combatPowerDifficultyHint));
    _difficultyHintText->SetColor(scroll.combatPowerDifficultyHintColor);
    _entryDescriptionText->SetText(scroll.dungeonScrollName + " " +
                                   GetDungeonGameplayLocalized(LocalizeKeys::ENTRY_AVAILABLE));
}

// The window

Task<> DungeonPortalSelectModal::Initialize(std::shared_ptr<DungeonPortalSelectModalData>)
{
    int64_t power = co_await GameplayDataManager::Instance().GetTotalHeroesTeamCombatPowerAsync(Life());
    auto scrolls = DungeonScrollData::GetOwned(power);
    // The difficulty's number is the index of its colour. With 3 colours, 0 to 2 find one and a
    // difficulty of 3 keeps the default. A negative value becomes huge as size_t and falls out as
    // well.
    for (auto& scroll : scrolls)
        if (auto difficulty = size_t(scroll.dungeonScrollCombatPowerDifficultyType);
            difficulty < _combatPowerDifficultyHintColors.size())
            scroll.combatPowerDifficultyHintColor = _combatPowerDifficultyHintColors[difficulty];
    _dungeonScrollElementItemsContainer->Init(std::move(scrolls),
                                              [this](auto& scroll) { OnSelectDungeonScrollItem(scroll); });
}

void DungeonPortalSelectModal::OnSelectDungeonScrollItem(const DungeonScrollData& scroll)
{
    // Without someone to receive the choice, a tap does nothing and the window stays open.
    if (!ownerModalData || !ownerModalData->selectDungeonScrollItemCallbackAction)
        return;
    // The tutorial may still be pointing at a scroll, so its focus is removed before the window
    // closes.
    _hint.CloseFocus();
    Close(true);
    ownerModalData->selectDungeonScrollItemCallbackAction(scroll);
}

// Points at the first scroll. The player may take another one afterwards.
void DungeonPortalSelectModal::RunTutorial()
{
    // The portal completes this step only when the player goes in, so a second look at the list
    // would repeat the hint if the first choice weren't asked for as well.
    if (GuidedHint::IsDone(SoftTutorialStep::DungeonPortal) || !ownerModalData || !ownerModalData->isFirstChoice)
        return;
    auto focusToFirstMap = [this]
    {
        // The row is looked up when the callback runs, not when the hint is set up. If there is no
        // first row, nothing is pointed at.
        if (auto* row = _dungeonScrollElementItemsContainer->GetCellView(0))
            _hint.PointAt(row->Object().GetInChildren<DungeonScrollElementItem>(true)->SelectButton());
    };
    _hint.Say(LocalizeKeys::TUT_DUNGEON_PORTAL_SELECT_DESCRIPTION, focusToFirstMap, "flight_master");
}
