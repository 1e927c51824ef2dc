#include "game/rules/TableRules.h"

#include "engine/drawing/AtlasFile.h"
#include "game/config/AllTables.h"
#include "game/core/GameActionType.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/StatType.h"
#include "game/player/FeatureUnlockedType.h"

namespace
{
std::string_view FirstWord(std::string_view line)
{
    line = Trim(line);
    return line.substr(0, line.find(' '));
}
}

void TableRules::Run()
{
    ExpectedTexts.clear();
    for (auto& path : Files::List(Files::ContentFolder() + "/atlases", ".atlas"))
        for (auto& picture : AtlasFile::Read(path).pictures)
            _sprites.insert(picture.key);
    SingleTables::ForEach([&]<class T>() { Load<T>(); });
    for (auto type : AllOf<SkillType>())
        if (type != SkillType::None)
            CheckSkill(type);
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

// Problems begin with their table and name a row by its first word, inner ones behind the outer.
std::string TableRules::PlaceOf(std::string_view problem)
{
    size_t colon = problem.find(": ");
    std::string path = TablePath(problem.substr(0, colon));
    auto text = colon == std::string_view::npos ? std::nullopt : Files::Read(path);
    if (!text)
        return "";
    problem.remove_prefix(colon + 2);
    auto lines = Split(*text, '\n');
    auto from = lines.begin();
    int line = 0;
    for (auto name : Split(problem.substr(0, problem.find(": ")), ' '))
    {
        auto row = std::find_if(from, lines.end(), [&](auto& one) { return FirstWord(one) == name; });
        if (row == lines.end())
        {
            if (line)
                break;
            continue;
        }
        line = int(row - lines.begin()) + 1;
        from = row + 1;
    }
    return line ? fmt::format(" ({}:{})", path, line) : fmt::format(" ({})", path);
}

// Whatever tables and templates can name has its words, also while none does.
void TableRules::CheckNames()
{
    using StringExtensions::ToSnakeCase;
    auto expect = [&](std::string_view table, const std::string& key) { ExpectText("texts", table, key); };
    for (auto type : AllOf<ResourceType>())
    {
        std::string key = LocalizeKeys::GetResourceNameKey(type);
        expect("Resource", key);
        if (type == ResourceType::HeroFragment)
            continue;  // its hero has them
        expect("Resource", key + "_description");
        expect("Resource", LocalizeKeys::GetResourceDescriptionKey(type));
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
