/*
 * Spends at home what the journey has brought. GrowStronger runs the errands in a fixed order,
 * from the mines to the choice of the team, and each of them can also be called alone. An errand
 * works out from the player's data and the tables whether it is worth while, opens its window,
 * taps what is marked or affordable, and closes the windows again. Those that open a window by a
 * tap set `_isInside`, or Answer would close it as uninvited. Where something is missing, the
 * methods that save go out to gather or practise. The account methods at the end work through the
 * settings window.
 */
#include "engine/base/AtEnd.h"
#include "engine/interface/RectTransform.h"
#include "game/config/MiningTables.h"
#include "game/config/ResourceConstant.h"
#include "game/core/SceneManager.h"
#include "game/player/LocalDataManager.h"
#include "game/screens/heroes/EquipmentElementItem.h"
#include "game/screens/heroes/EquipmentManagerModal.h"
#include "game/screens/heroes/HeroUpgrade.h"
#include "game/screens/heroes/ManageHeroesModal.h"
#include "game/screens/heroes/SkillTreeItemElement.h"
#include "game/screens/heroes/SkillTreeModal.h"
#include "game/screens/map/HeroTeamPick.h"
#include "game/screens/shop/QuestElement.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Roads.h"
#include "tests/game/Traveller.h"

namespace
{
// BESIDE is where he taps to close the preview of a lesson.
constexpr Vec2 MIDDLE{960, 540}, BESIDE{200, 200};
constexpr int32_t SEVERAL_FROM_LEVEL = 10;  // player level from which on he recruits several heroes at once

Vec2 MiddleOf(Button& button)
{
    return button.Rect().WorldBox().Centre();
}
}

void Traveller::GrowStronger()
{
    // Errands such as Recruit may go out to gather, and what happens there can lead here again.
    // The inner call then returns at once.
    if (std::exchange(_isGrowing, true))
        return;
    // Clears the flag on every way out, also when GetStuck throws.
    AtEnd grown{[this] { _isGrowing = false; }};
    // Cleared at the beginning, so that a defeat on these errands counts and brings him back.
    _defeats = _flights = 0;
    LookAfterMines();  // comes first, because the mines' yield is spent now
    RaiseHeroes();
    if (_player.IsBuildingUnlocked(BuildingType::Pub) && SpareGold() >= 100)
        Recruit();
    if (_player.IsBuildingUnlocked(BuildingType::TrainingGround))
        Train();
    if (HasNews("quests"))
        ClaimQuests();
    // A second time, because guests of the pub and claimed rewards may have made further levels
    // possible.
    RaiseHeroes();
    Dress();
    // Comes last, so that the heroes are compared after levels and items have changed.
    ChooseTeam();
}

// Collects what the mines have dug. Improves a mine if he keeps half of the resource that it costs, and doesn't save
// for a quest.
void Traveller::LookAfterMines()
{
    // These quests ask for resources themselves, so the mines stay as they are meanwhile. He still
    // visits them.
    auto quest = DataManager::Config().Find<StoryQuestConfig>(CurrentQuest())->questType;
    bool isSaving = quest == GameActionType::UnlockMapFog || quest == GameActionType::ConstructBuilding ||
                    quest == GameActionType::GatherResource || quest == GameActionType::LevelUpTrainingGround;
    for (auto mine : {BuildingType::GoldMine, BuildingType::WoodCamp, BuildingType::EmeraldMine})
    {
        if (!_player.IsBuildingUnlocked(mine))
            continue;
        Visit(ToText(mine).data(), ModalId::MINING_MANAGER);
        Wait(0.5f);
        auto type = Constant::GetMiningResourceTypeByMiningGate(mine);
        auto price = DataManager::Config()
                         .GetSingleInfoMiningItemByLevel(type, _player.GetCurrentMiningLevel(type))
                         ->requiredResourceData;
        // A price of 300 needs 600 in his purse, so that 300 remain. The purse is read after the
        // visit, with the yield in it.
        if (!isSaving && IsShown("upgrade_button") && Has(price.resourceType) >= 2 * price.resourceNumber)
            Write(fmt::format("improves {}", ToText(mine))), Tap("upgrade_button");
        CloseWindows();
    }
}

// The game picks the strongest, but keeps the leader, whom a stronger hero has to replace first.
void Traveller::ChooseTeam()
{
    auto heroes = _player.HeroFragments();
    // With no more heroes than places there is nothing to choose, and he saves the way.
    if (int32_t(heroes.size()) <= _player.HeroSlots())
        return;
    WalkTo(Roads::HOME, 2);
    // Set before the tap, because Tap ends with Answer, which would close the window otherwise.
    _isInside = true;
    Tap("team", 1.5f);
    auto leader = [&] { return *std::ranges::find_if(heroes, [](auto& hero) { return hero->isLeader; }); };
    auto isStronger = [&](auto& hero) { return hero->power > leader()->power; };
    // The leader has to go only if the stronger heroes fill all places. With three places and two
    // stronger heroes he is still among the best three; with three stronger ones he isn't.
    if (std::ranges::count_if(heroes, isStronger) >= _player.HeroSlots())
    {
        auto figures = World::FindAll<HeroTeamPick>();
        auto his = std::ranges::find(figures, leader(), [](auto* figure) { return figure->GetHero(); });
        Tap((*his)->Object().Get<RectTransform>()->WorldBox().Centre(), 1.5f);
    }
    Tap("auto_assign", 1.5f);
    CloseWindows();
    Wait(1);
    Write("chooses his team " + Heroes());
}

// The gold that no hero of the team needs for his next level.
int64_t Traveller::SpareGold() const
{
    // Takes the dearest single level, not the sum. If two heroes of the team need 300 and 500 gold
    // and he has 700, 200 are spare. Heroes who lack something other than resources, or pay in
    // another resource, don't count.
    int64_t dearest = 0;
    for (auto& hero : _player.HeroFragments())
        if (auto lack = HeroUpgrade::FindLack(*hero);
            hero->isSelected && (lack == HeroUpgrade::Lack::Nothing || lack == HeroUpgrade::Lack::Resource))
            if (auto price = HeroUpgrade::CostOf(*HeroUpgrade::NextPrice(*hero));
                price.resourceType == ResourceType::Gold)
                dearest = std::max(dearest, price.resourceNumber);
    // Negative if he can't pay for that level yet, so callers compare it with the amount they
    // need.
    return Has(ResourceType::Gold) - dearest;
}

// Gathers for the upgrade that lacks the least. Heroes without enough fragments have to wait for guests of the pub.
void Traveller::SaveForHeroes()
{
    ResourceData next;
    // Stays at its greatest value if no hero qualifies, which is how the end tells that there is
    // nothing to gather for.
    int64_t least = INT64_MAX;
    // Looks at all heroes, not just the team. A price of 500 with 450 in hand lacks 50 and wins
    // over a price of 100 with 20 in hand, which lacks 80. Red crystals are left out.
    for (auto& hero : _player.HeroFragments())
        if (HeroUpgrade::FindLack(*hero) == HeroUpgrade::Lack::Resource)
            if (auto price = HeroUpgrade::CostOf(*HeroUpgrade::NextPrice(*hero));
                price.resourceType != ResourceType::RedCrystal &&
                price.resourceNumber - Has(price.resourceType) < least)
                next = price, least = price.resourceNumber - Has(price.resourceType);
    // Gather takes the amount to own in the end, so it gets the whole price and not what is
    // missing.
    least == INT64_MAX ? Recruit() : Gather(next.resourceType, next.resourceNumber);
}

// If the story asks for recruitments, each one counts once, whatever it costs. So he takes the cheapest kind.
void Traveller::Recruit()
{
    // Asked anew in each round, since a recruitment may complete the quest. From then on he spends
    // only spare gold.
    auto isAsked = [this]
    {
        auto quest = DataManager::Config().Find<StoryQuestConfig>(CurrentQuest())->questType;
        return (quest == GameActionType::Recruit || quest == GameActionType::RefreshPub) &&
               !StoryRecord()->hasCompleted;
    };
    if (Has(ResourceType::Gold) < 100)
        Gather(ResourceType::Gold, 100);
    Visit("Pub", ModalId::GACHA_HERO);
    Write("recruits");
    // Each round reacts to what the window shows: first the animation, then the result, then the
    // next recruitment. It ends when the gold runs short, the window closes or the taps are used
    // up.
    for (int taps = 0; taps < 600 && WindowNavigator::Instance().IsShowingModal(ModalId::GACHA_HERO); taps++)
        if (IsShown("block"))  // a tap skips the animation
            Tap(MIDDLE, 0.3f);
        else if (IsShown("close_reroll_button"))
            Tap("close_reroll_button", 0.5f);
        else if (int64_t gold = isAsked() ? Has(ResourceType::Gold) : SpareGold(); gold < 100)
            break;
        else
        {
            // With 500 spare gold this picks "toggle_2", but "toggle_1" while the story asks.
            // Below the level, the choice is left as it is.
            if (_player.CheckPlayerLevel(SEVERAL_FROM_LEVEL))
                Tap(gold < 285 || isAsked() ? "toggle_1" : gold < 900 ? "toggle_2" : "toggle_3", 0.3f);
            Tap("recruit_button", 0.3f);
        }
    CloseWindows();
}

// Red crystals first buy another place in the team, and the lessons before it. If the story asks for a stronger hero,
// or he was too weak for it, they buy that.
bool Traveller::IsTooDear(const UserHeroFragmentData& hero) const
{
    // These two cases lift the restriction, otherwise he would save crystals while the quest waits
    // for a stronger hero.
    if (_tooHard == CurrentQuest() ||
        DataManager::Config().Find<StoryQuestConfig>(CurrentQuest())->questType == GameActionType::UpgradeHero)
        return false;
    auto& lessons = DataManager::Config().Loaded<SkillTreeConfig>()->secondBranchItems;
    // Empty if there is no next price, and then nothing is too dear. Otherwise the lessons from
    // the next one on are searched. If lesson 5 is next and lesson 7 brings a place at his level,
    // the crystals are kept for 5 to 7.
    auto price = HeroUpgrade::NextPrice(hero);
    return price && HeroUpgrade::CostOf(*price).resourceType == ResourceType::RedCrystal &&
           std::ranges::any_of(lessons | std::views::drop(NextLesson(SkillTreeBranchType::SecondBranch)),
                               [this](auto& lesson)
                               {
                                   return lesson.unlockLevel <= _player.PlayerLevel() &&
                                          lesson.skillTreeSystemData.skillTreeSystemType ==
                                              SkillTreeSystemType::MaximumMember;
                               });
}

// Those who go along first, and of them whoever has learnt least.
void Traveller::RaiseHeroes()
{
    // Without the wait, the check below could miss a mark that is about to appear, and he would
    // skip the upgrade.
    Wait(0.3f);  // what has just been earned is marked in a moment
    if (!HasNews("heroes_menu"))
        return;
    Write("raises his heroes");
    Click("heroes_menu");
    Wait(1);
    // Must be set before the first Answer in the loop. Click doesn't call Answer, so here is early
    // enough.
    _isInside = true;
    // Heroes whose level didn't rise in spite of the taps. They aren't picked again, or the loop
    // would return to the same one forever.
    std::vector<HeroRecord> tried;
    while (!Answer())
    {
        ManageHeroFragmentElement* next = nullptr;
        // False sorts before true, so a team member of level 8 comes before another hero of level
        // 2. Within each group the lowest level wins.
        auto rank = [](auto* hero)
        { return std::pair(!hero->OwnerUserHeroFragmentData->isSelected, hero->OwnerUserHeroFragmentData->level); };
        for (auto* hero : World::FindAll<ManageHeroFragmentElement>())
            if (hero->CheckUpLevel() && !IsTooDear(*hero->OwnerUserHeroFragmentData) &&
                std::ranges::find(tried, hero->OwnerUserHeroFragmentData) == tried.end() &&
                (!next || rank(hero) < rank(next)))
                next = hero;
        if (!next)
            break;
        // Keeps the record rather than the list's element, and the elements are looked up anew in
        // each round.
        auto record = next->OwnerUserHeroFragmentData;
        // `last` starts one below the level, so that the first comparison lets the loop begin.
        int32_t before = record->level, last = before - 1;
        Tap(MiddleOf(next->SelectButton()), 1);
        // Goes on as long as the last tap raised the level, by three levels at most: from 4 he
        // stops at 7, and the ranking is made again. The price is checked before each tap, as it
        // may change with the level.
        while (record->level != std::exchange(last, record->level) && record->level < before + 3 && !IsTooDear(*record))
            Tap("upgrade_button");
        if (record->level == before)
            tried.push_back(record);
        // Goes back until the list of heroes is on top again, because the next round reads its
        // elements.
        while (WindowNavigator::Instance().IsShowingModal(ModalId::HERO_INFO) ||
               !WindowNavigator::Instance().IsShowingModal(ModalId::MANAGE_HEROES))
        {
            Press(Key::Escape);
            Wait(0.7f);
        }
    }
    CloseWindows();
}

void Traveller::Train()
{
    // The second branch goes first, since IsTooDear holds crystals back for its lessons. Each
    // branch is checked before the visit, so he doesn't walk there for nothing.
    for (auto branch : {SkillTreeBranchType::SecondBranch, SkillTreeBranchType::FirstBranch})
    {
        if (!CanLearn(branch))
            continue;
        Write("trains");
        Visit("TrainingGround", ModalId::SKILL_TREE);
        Wait(0.5f);
        while (Answer())
            ;
        // Stops when nothing more is affordable, or when a lesson could not be taken, which would
        // otherwise repeat without end.
        while (CanLearn(branch) && TakeLesson(branch))
            ;
        CloseWindows();
    }
}

// Also the index into the branch's list: if 4 is the highest unlocked, 5 is next. After the last
// lesson it lies past the end, so it has to be checked before use.
int32_t Traveller::NextLesson(SkillTreeBranchType branch) const
{
    return 1 + (branch == SkillTreeBranchType::FirstBranch ? _player.FirstBranchSkillTreeHighestUnlocked()
                                                           : _player.SecondBranchSkillTreeHighestUnlocked());
}

bool Traveller::CanLearn(SkillTreeBranchType branch) const
{
    auto tree = DataManager::Config().Loaded<SkillTreeConfig>();
    auto isForHim = [&](auto& lessons)
    {
        auto next = size_t(NextLesson(branch));
        // The bounds come first, because the two checks after it read the entry.
        return next < lessons.size() && lessons[next].unlockLevel <= _player.PlayerLevel() &&
               _player.EnoughResource(lessons[next].costs);
    };
    return branch == SkillTreeBranchType::FirstBranch ? isForHim(tree->firstBranchItems)
                                                      : isForHim(tree->secondBranchItems);
}

// The list has only rows around its view, so he drags until the next step is in view.
bool Traveller::TakeLesson(SkillTreeBranchType branch)
{
    // Remembered, because success shows in the next lesson being another one afterwards.
    int32_t id = NextLesson(branch);
    // How many steps a row lies from the wanted lesson, searched in both directions. If 15 is
    // wanted, a row that holds 12 is 3 away. The search stops at 100, so rows without this branch
    // end up last.
    auto distance = [&](auto* row)
    {
        int32_t away = 0;
        while (away < 100 && !row->Holds(branch, id - away) && !row->Holds(branch, id + away))
            away++;
        return away;
    };
    Box view = Get<SkillTreeModal>().Object().Find("view")->Get<RectTransform>()->WorldBox();
    for (int pulls = 0; pulls < 20; pulls++)
    {
        auto* next = std::ranges::min(World::FindAll<SkillTreeItemElement>(), {}, distance);
        Vec2 place = MiddleOf(next->ViewOf(branch).SelectButton());
        // A row can exist just outside the view, so holding the lesson isn't enough; its button
        // has to lie inside.
        if (distance(next) == 0 && view.Contains(place))
        {
            Tap(place);
            Tap("upgrade_button");
            if (IsShown("close_preview"))
                Tap(BESIDE, 0.5f);
            return NextLesson(branch) != id;
        }
        // Drags the list against the offset of the nearest row. With its button at 900, 540 - 900
        // = -360 is cut to -300, so he drags from 540 to 240 and the button comes nearer to the
        // middle.
        Drag(MIDDLE, MIDDLE + Vec2{0, std::clamp(MIDDLE.y - place.y, -300.0f, 300.0f)}, 0.5f);
        Wait(1);
    }
    return false;
}

void Traveller::SaveForTraining()
{
    auto& steps = DataManager::Config().Loaded<SkillTreeConfig>()->firstBranchItems;
    // `at` throws if the branch is finished, so this needs a lesson that is still open.
    auto& next = steps.at(size_t(NextLesson(SkillTreeBranchType::FirstBranch)));
    // Crystals can't replace a missing player level, so he practises for that. Otherwise the first
    // entry of the costs gives the amount of green crystals to own.
    if (next.unlockLevel > _player.PlayerLevel())
        Practise();
    else
        Gather(ResourceType::GreenCrystal, next.costs.front().resourceNumber);
}

// Puts on the best items that he can wear, if he has found new ones. Before the statue stands there is no place for it.
void Traveller::Dress()
{
    if (!_player.HasUnlockedBaseMainBuilding())
        return;
    // Compares the number of items with that of the last look, and remembers the new one in the
    // same step. So he goes once for each change.
    if (int64_t(_player.EquipmentItems().size()) == std::exchange(_items, int64_t(_player.EquipmentItems().size())))
        return;
    Visit("GuardianStatue", ModalId::EQUIPMENT_MANAGER);
    Wait(0.5f);
    while (Answer())
        ;
    for (auto* slot : World::FindAll<EquipmentElementSlot>())
    {
        Tap(MiddleOf(slot->ButtonSlot()), 1);
        if (!WindowNavigator::Instance().IsShowingModal(ModalId::EQUIPMENT_INFO))
            continue;
        // An empty slot takes any item that he can wear. Once something is on, only items marked
        // as better are wanted. Unidentified ones always are, since their marks can't be judged
        // before.
        bool isBare = !slot->HasEquipmentElementItem();
        auto isMarked = [](auto* item, const char* mark) { return item->Object().Find(mark)->IsActiveInHierarchy(); };
        auto isWanted = [&](auto* item)
        {
            return isMarked(item, "unidentified") ||
                   ((isBare || isMarked(item, "better")) && !isMarked(item, "level_too_high"));
        };
        for (int taps = 0; taps < 20; taps++)  // each tap fills the list's cells anew
        {
            auto items = World::FindAll<EquipmentElementItem>();
            auto next = std::ranges::find_if(items, isWanted);
            if (next == items.end())
                break;
            // Read before the tap, because the cells are filled anew and the item may be in
            // another one afterwards.
            bool isKnown = !isMarked(*next, "unidentified");
            Tap((*next)->Object().Get<RectTransform>()->WorldBox().Centre());
            Tap(isKnown ? "equip_button" : "identify_button");
            // Only putting something on fills the slot. An unidentified item is identified in one
            // round and may be put on in the next.
            isBare &= !isKnown;
        }
        // Closes the item list, so that the next slot can be tapped.
        Press(Key::Escape);
        Wait(0.7f);
    }
    CloseWindows();
}

void Traveller::ClaimQuests()
{
    Write("claims his rewards");
    _isInside = true;
    Tap("quests", 1);
    for (const char* tab : {"daily_tab", "weekly_tab"})
    {
        Tap(tab, 1);
        // Looks for the rows again after each claim, as the list may have changed, and stops at
        // the first look without a claimable one.
        for (int i = 0; i < 20; i++)
        {
            auto rows = World::FindAll<QuestElement>();
            auto done =
                std::ranges::find_if(rows, [](auto* row) { return row->Object().Find("claimable")->IsActive(); });
            if (done == rows.end())
                break;
            Tap((*done)->Object().Find("button")->Get<RectTransform>()->WorldBox().Centre());
        }
        Tap("claim_all_button");
    }
    CloseWindows();
}

// Claims the season's first step, and the day's gift of gold.
void Traveller::TakePresents()
{
    Write("looks for presents");
    CloseWindows();
    _isInside = true;
    Tap("season_pass", 1);
    Tap("free_button");
    CloseWindows();
    // Set again, because CloseWindows has just cleared it and the shop is another window of his
    // own.
    _isInside = true;
    Tap("shop", 1);
    Tap("goto_resources", 1.5f);
    Tap("gold_16");
    CloseWindows();
}

// Accounts

void Traveller::SignIn()
{
    // Leaves the settings open, because the callers go on with the buttons there.
    Write("signs in");
    CloseWindows();
    _isInside = true;
    Tap("settings");
    Click("login");
    // Being logged on isn't enough: while the loading cover is shown, it would catch the next
    // click.
    if (!WaitFor([this] { return _player.IsLogon() && !IsShown("loading"); }))
        GetStuck("nobody lets him in");
}

void Traveller::SaveToTheCloud()
{
    SignIn();
    // Click rather than Tap, so that he looks for the toast at once instead of waiting and
    // answering first.
    Click("save");
    if (!ShowsToast("save_data_success"))
        GetStuck("the cloud does not answer");
    CloseWindows();
}

void Traveller::LoadFromTheCloud()
{
    SignIn();
    Tap("load");
    Click("yes");
    // Waits for the loading to begin. Without this, Arrive could find the old map still in place
    // and take it for the new one.
    if (!WaitFor([] { return SceneManager::IsLoadingScene(); }))
        GetStuck("nothing is loaded");
    Arrive();
}
