/*
 * Runs the whole check: Run collects the sprite keys of the atlases, lets Read load the tables
 * into _tables and _skills, and then calls the rules of each subject. Those fetch tables through
 * Of, which doesn't test for null, so they may only run once Read has added no problem.
 */
#include "game/rules/TableRules.h"

#include "engine/drawing/AtlasFile.h"
#include "game/config/AllTables.h"
#include "game/config/SkillTables.h"
#include "game/core/GameActionType.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/StatType.h"
#include "game/player/FeatureUnlockedType.h"

void TableRules::Run()
{
    // The set is static and outlives each check. Keys left from an earlier one would count as
    // known, and ExpectText would no longer report their missing texts.
    ExpectedTexts.clear();
    for (auto& path : Files::List(Files::ContentFolder() + "/atlases", ".atlas"))
        for (auto& picture : AtlasFile::Read(path).pictures)
            _sprites.insert(picture.key);
    // Only what Read adds counts. Problems that the list held before don't stop the check.
    size_t before = _problems.size();
    Read();
    if (_problems.size() > before)
        return;  // otherwise everything in an unreadable file would be reported as missing, too
    SingleTables::ForEach([&]<class T>() { CheckKeys(ClassName<T>(), KeysOf<T>()); });
    for (auto& [type, rows] : _skills)
        CheckSkill(type, rows);
    CheckNames();
    CheckAmounts();
    CheckHeroes();
    CheckEquipment();
    CheckRecruitment();
    CheckShop();
    CheckSeasonAndGifts();
    CheckWorld();
    CheckVillage();
    CheckChallenges();
    CheckDungeons();
    CheckTutorial();
    CheckProgress();
    CheckStory();
    CheckQuests();
    CheckServices();
    Expect(!Of<EliteConfig>().items.empty(), "EliteConfig: there must be a row");
}

void TableRules::Read()
{
    SingleTables::ForEach([&]<class T>() { Load(ClassName<T>()); });
    CharacterTables::ForEach([&]<class T>() { Load(ClassName<T>()); });
    for (auto type : AllOf<SkillType>())
        if (type != SkillType::None)
        {
            std::string who = "skills/" + ToText(type);
            auto table = ReadSkillFile(type, _problems);
            // A null table has two possible causes, and each gets its own message: either there is
            // no file, or there is one that ReadSkillFile doesn't know. The second rule therefore
            // passes when the file is missing.
            Expect(Files::Exists(TablePath(who)), "{}: the table is missing", who);
            Expect(table || !Files::Exists(TablePath(who)), "{}: game/config/SkillFiles.cpp has no line for it", who);
            Expect(!table || !table->Items().empty(), "{}: it has no row", who);
            if (table)
                _skills[type] = table->Items();
        }
}

void TableRules::Load(std::string_view name)
{
    // The map's key is only a view, so the characters of the name must live as long as _tables.
    auto& table = _tables[name] = ReadTableFile(name, _problems);
    Expect(table != nullptr, "{}: the table is missing", name);
}

void TableRules::CheckKeys(std::string_view table, std::vector<std::string> keys)
{
    std::ranges::sort(keys);
    // Equal keys are neighbours after sorting. The search goes on one place after a hit, so a key
    // that stands three times is reported twice.
    for (auto at = keys.begin(); (at = std::ranges::adjacent_find(at, keys.end())) != keys.end(); ++at)
        Expect(false, "{}: {}: two rows are called so", table, *at);
}

// Everything that tables and templates can name needs its texts, even while nothing names it.
void TableRules::CheckNames()
{
    using StringExtensions::ToSnakeCase;
    // This path only tells the designer which file is meant. The text itself is looked up by table
    // and key.
    const std::string texts = Files::ContentFolder() + "/texts/" + Localization::Languages().at(0).name + "/";
    auto expect = [&](const std::string& table, const std::string& key)
    { ExpectText(texts + table + ".txt", table, key); };
    for (auto type : AllOf<ResourceType>())
    {
        std::string key = LocalizeKeys::GetResourceNameKey(type);
        expect("Resource", key);
        if (type == ResourceType::HeroFragment)
            continue;  // such fragments have their hero's texts
        expect("Resource", key + "_description");
        expect("Resource", LocalizeKeys::GetResourceDescriptionKey(type));
        // The part from the last underscore on is cut off, so a key like a_b_c also needs the text
        // a_b.
        if (Constant::IsResourceTypeByDungeonScroll(type))
            expect("Resource", key.substr(0, key.rfind('_')));  // one name for all rarities
    }
    for (auto stat : AllOf<StatType>())
        if (stat != StatType::None)
            for (auto& key : {ToSnakeCase(stat), LocalizeKeys::GetEntityStatKey(stat)})
                expect("Stats", key);
    for (auto quest : AllOf<GameActionType>())
        if (quest != GameActionType::None && quest != GameActionType::UpdatePlayerPowerUI)
            expect("Quest", LocalizeKeys::GetQuestKey(quest));
    for (auto building : AllOf<BuildingType>())
        expect("Entity", ToSnakeCase(building));
    for (auto feature : AllOf<FeatureUnlockedType>())
        for (auto* part : {"", "_description", "_locked"})
            expect("Entity", ToSnakeCase(feature) + part);
    for (auto challenge : AllOf<ChallengeType>())
        expect("Challenge", ToSnakeCase(challenge));
    for (auto day : AllOf<DayType>())
        expect("Challenge", ToSnakeCase(day));
    for (auto difficulty : AllOf<DungeonScrollDifficultyType>())
        expect("DungeonGamePlay", ToSnakeCase(difficulty));
}
