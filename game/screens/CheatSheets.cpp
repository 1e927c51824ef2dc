/*
 * Connects the testers' pages to the player's local data. The Initialize methods hook handlers to
 * button taps, and a handler reads its input fields only when its button is tapped, so the last
 * text typed counts. On the hero page the three text fields are the shared state: Load and the
 * list fill them through ShowHero, while Create and Delete act on the id that stands there. The
 * quest page changes no data itself but publishes a message for others to act on.
 */
#include "game/screens/CheatSheets.h"

#include "engine/base/Text.h"
#include "game/config/ShopTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/gameplay/GameResourceManager.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/WalletData.h"

namespace
{
constexpr const char* SUCCESS = "Cheated successfully!";
constexpr const char* WRONG_INPUT = "Wrong Input";
constexpr const char* NO_ID = "Hero Fragment ID can not be empty!";

constexpr int32_t HIGHEST_ZONE_LEVEL = 50;
constexpr int32_t FULL_HERO_LEVEL = 70;

// Spaces around a pasted id would make it a different id, so they are cut. A field with nothing
// but spaces comes back empty, which Create and Delete test for.
std::string IdIn(const InputField& field)
{
    return std::string(Trim(field.Text()));
}

// Empty when the text is not a number, so that callers can tell a typed 0 from no input. " 12 "
// gives 12.
std::optional<int32_t> NumberIn(const InputField& field)
{
    return ParseNumber<int32_t>(IdIn(field));
}

// The names stand in the order of AllOf, and ChosenIn turns a list's index back into a value by
// that same order. A list filled in another order would yield wrong values.
template<NamedEnum E> std::vector<std::string> NamesOfAll()
{
    std::vector<std::string> names;
    for (E one : AllOf<E>())
        names.push_back(ToText(one));
    return names;
}

// E must be the enum whose names were given to this list, for the index alone does not tell.
template<NamedEnum E> E ChosenIn(const DropDown& list)
{
    return AllOf<E>().at(size_t(list.Index()));
}

// The source type marks the gain as a cheat for the wallet. The amount is 64 bits wide, so the
// 32-bit numbers of the callers fit.
void Give(ResourceType type, int64_t number)
{
    DataManager::Local<WalletData>().AddResource({type, 0, number}, ResourceEarnSourceType::Cheat, false, "", true);
}

// Builds a fresh record, so apart from id, level and fragments it holds what its constructor sets,
// not the hero's present values. Both callers make sure that the hero is owned before they come
// here.
void SetHero(const std::string& id, int32_t level, int32_t fragments)
{
    UserHeroFragmentData hero(id);
    hero.level = level;
    hero.fragmentsCount = fragments;
    DataManager::Local<HeroesData>().SetHeroFragmentInfo(hero);
}
}

// Things

Task<> CheatResourceSheet::Initialize(Arguments)
{
    _resourceTypeDropdown->SetOptions(NamesOfAll<ResourceType>());
    _cheatButton->tapped.Add([this] { Cheat(); });
    _cheaterResourcePackButton->tapped.Add([this] { CheatResourcePack(); });
    return {};
}

// Fragments need a hero's id, which only the next page asks for.
void CheatResourceSheet::Cheat()
{
    auto type = ChosenIn<ResourceType>(*_resourceTypeDropdown);
    auto value = NumberIn(*_resourceValueInputField);
    if (!value || type == ResourceType::HeroFragment)
        return ShowToast(WRONG_INPUT);
    // Equipment must leave before Give, because its number is no amount: 12 asks for one item of
    // zone level 12, not for twelve items.
    if (type == ResourceType::Equipment)
        return CheatEquipment(*value);
    ShowToast(SUCCESS);
    Give(type, *value);
}

void CheatResourceSheet::CheatEquipment(int32_t zoneLevel)
{
    // 50 still passes, 51 is refused.
    if (zoneLevel > HIGHEST_ZONE_LEVEL)
        return ShowToast(WRONG_INPUT);
    // The result may be empty; then no item is added and no toast appears.
    if (auto equipment = GameResourceManager::CreateNewEquipmentData(zoneLevel))
    {
        ShowToast(SUCCESS);
        DataManager::Local<InventoryData>().AddEquipmentData(*equipment);
    }
}

void CheatResourceSheet::CheatResourcePack()
{
    ShowToast(SUCCESS);
    // The first entry spells out std::pair because the loop takes the type of the other braced
    // entries from it.
    for (auto [type, number] : {std::pair{ResourceType::Food, 100'000},
                                {ResourceType::Wood, 100'000},
                                {ResourceType::PlayerExp, 1'000},
                                {ResourceType::Gem, 100'000},
                                {ResourceType::Gold, 100'000},
                                {ResourceType::GreenCrystal, 100},
                                {ResourceType::RedCrystal, 1}})
        Give(type, number);
}

// Heroes

Task<> CheatHeroFragmentSheet::Initialize(Arguments)
{
    _createNewHeroFragmentButton->tapped.Add([this] { Create(); });
    _loadHeroFragmentsButton->tapped.Add([this] { Load(); });
    _deleteHeroFragmentButton->tapped.Add([this] { Delete(); });
    _cheatFullHeroButton->tapped.Add([this] { CheatFullHeroes(); });
    _heroFragmentsListDropdown->changed.Add([this](int32_t index) { ShowHero(index); });
    // The list stays hidden until Load has found heroes to put into it.
    _heroFragmentsListDropdown->Object().SetActive(false);
    return {};
}

// New heroes begin at the first level, with one fragment.
void CheatHeroFragmentSheet::Create()
{
    std::string id = IdIn(*_heroFragmentIdInput);
    if (id.empty())
        return ShowToast(NO_ID);
    // Only ids from the config table go on, so a mistyped one can't create a hero without a config
    // row.
    if (!DataManager::Config().Find<HeroFragmentConfig>(id))
        return ShowToast(WRONG_INPUT);
    // Both fields must hold numbers before anything changes. If either doesn't, the method ends
    // here and the fields keep their text.
    auto level = NumberIn(*_heroLevelInput), fragments = NumberIn(*_heroFragmentsCountInput);
    if (!level || !fragments)
        return;
    // The id and the numbers are already copied into locals, so the fields can be emptied before
    // the values are used.
    ClearFields();
    ShowToast(SUCCESS);
    // For an owned hero the numbers replace the old ones and are not added: 30 and 5 give level 30
    // with 5 fragments, whatever the hero had.
    if (DataManager::Local<HeroesData>().HasHeroFragment(id))
        SetHero(id, *level, *fragments);
    else
        DataManager::Local<HeroesData>().AddHeroFragmentCount(id, 1, true);
}

// Lists the ids in the order of HeroFragments, because ShowHero uses the list's index as an index
// into that same collection.
void CheatHeroFragmentSheet::Load()
{
    std::vector<std::string> ids;
    for (auto& hero : DataManager::Local<HeroesData>().HeroFragments())
        ids.push_back(hero->id);
    if (ids.empty())
        return ShowToast("You don't have any hero fragment, try make one!");
    _heroFragmentsListDropdown->SetOptions(std::move(ids));
    _heroFragmentsListDropdown->Object().SetActive(true);
    ShowToast(SUCCESS);
    // Fills the fields with the first hero at once, without waiting for a choice in the list.
    ShowHero(0);
}

// The list may be older than the team, so the index may be too large.
void CheatHeroFragmentSheet::ShowHero(int32_t index)
{
    auto& heroes = DataManager::Local<HeroesData>().HeroFragments();
    // The cast turns a negative index into a huge number, so this one test refuses both ends. With
    // two heroes left, index 2 stops here.
    if (size_t(index) >= heroes.size())
        return;
    auto& hero = *heroes[size_t(index)];
    _heroFragmentIdInput->SetText(hero.id);
    _heroLevelInput->SetText(std::to_string(hero.level));
    _heroFragmentsCountInput->SetText(std::to_string(hero.fragmentsCount));
}

// Works on the id in the field, whether it was typed or came from ShowHero. An id that the player
// doesn't own changes nothing.
void CheatHeroFragmentSheet::Delete()
{
    std::string id = IdIn(*_heroFragmentIdInput);
    if (id.empty())
        return ShowToast(NO_ID);
    auto hero = DataManager::Local<HeroesData>().FindHero(id);
    if (!hero)
        return;
    ShowToast(SUCCESS);
    DataManager::Local<HeroesData>().RemoveHeroFragmentData(hero);
}

// Goes through the config table, not the team, and so reaches every hero in it. Owned heroes are
// overwritten too: one at level 12 with 40 fragments ends at level 70 with 1.
void CheatHeroFragmentSheet::CheatFullHeroes()
{
    ClearFields();
    if (auto table = DataManager::Config().Loaded<HeroFragmentConfig>())
        for (auto& row : table->items)
        {
            // A missing hero joins first, so that SetHero then works on an owned one.
            if (!DataManager::Local<HeroesData>().HasHeroFragment(row.fragmentId))
                DataManager::Local<HeroesData>().AddHeroFragmentCount(row.fragmentId, 1, true);
            SetHero(row.fragmentId, FULL_HERO_LEVEL, 1);
        }
    ShowToast(SUCCESS);
}

// With the id field empty, Create and Delete ask for an id again.
void CheatHeroFragmentSheet::ClearFields()
{
    for (auto& field : {_heroFragmentIdInput, _heroLevelInput, _heroFragmentsCountInput})
        field->SetText("");
}

// Time, the team's size, quests

Task<> CheatResetDataSheet::Initialize(Arguments)
{
    _cheatTimeButton->tapped.Add(
        [this] { ShowToast(NumberIn(*_cheatTimeInputField) ? "Cheat time is currently disabled!" : WRONG_INPUT); });
    return {};
}

Task<> CheatHeroSlotSheet::Initialize(Arguments)
{
    _cheatButton->tapped.Add(
        [this]
        {
            auto slots = NumberIn(*_heroSlotInputField);
            ShowToast(slots ? SUCCESS : WRONG_INPUT);
            // The test is whether a number was typed, not its value, so a typed 0 is passed on as
            // well.
            if (slots)
                DataManager::Local<HeroesData>().SetHeroSlots(*slots);
        });
    return {};
}

Task<> CheatQuest::Initialize(Arguments)
{
    _gameActionNotifiedTypeDropdown->SetOptions(NamesOfAll<GameActionType>());
    _cheatButton->tapped.Add(
        [this]
        {
            std::string target = _targetIdInputField->Text();
            auto value = NumberIn(*_valueInputField);
            if (target.empty() || !value)
                return ShowToast(WRONG_INPUT);
            ShowToast(SUCCESS);
            // The chosen name becomes an action type again through ChosenIn, which relies on the
            // options set above from the same enum.
            Messenger::Publish(
                GameActionNotifiedMessage{ChosenIn<GameActionType>(*_gameActionNotifiedTypeDropdown), target, *value});
        });
    return {};
}
