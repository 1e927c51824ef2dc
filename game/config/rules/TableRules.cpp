/*
 * Collects the picture keys of the atlases, loads the tables and then runs the checks subject by
 * subject. Loading comes first because the checks read rows from several tables at once. Each
 * subject's rules stand in a method of their own; only the single-line ones are written here.
 */
#include "game/config/rules/TableRules.h"

#include "engine/drawing/AtlasFile.h"

void TableRules::Run()
{
    for (auto& path : Files::List(Files::ContentFolder() + "/atlases", ".atlas"))
        for (auto& picture : AtlasFile::Read(path).pictures)
            _sprites.insert(picture.key);
    SingleTables::ForEach([&]<class T>() { Load<T>(); });
    for (auto type : AllOf<SkillType>())
        if (type != SkillType::None)
            CheckSkill(type);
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
    CheckQuests();
    Expect(!Of<EliteConfig>().items.empty(), "EliteConfig: there must be a row");
    Expect(Of<ApiGiftCodeConfig>().items.size() == 1, "ApiGiftCodeConfig: there must be one row");
    Expect(!Of<ApiUtilsConfig>().items.empty(), "ApiUtilsConfig: without a server the game's clock never starts");
}
