#include "game/rules/TableRules.h"

#include "engine/drawing/AtlasFile.h"
#include "game/config/AllTables.h"

void TableRules::Run()
{
    for (auto& path : Files::List(Files::ContentFolder() + "/atlases", ".atlas"))
        for (auto& picture : AtlasFile::Read(path).pictures)
            _sprites.insert(picture.key);
    SingleTables::ForEach([&]<class T>() { Load<T>(); });
    for (auto type : AllOf<SkillType>())
        if (type != SkillType::None)
            CheckSkill(type);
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
