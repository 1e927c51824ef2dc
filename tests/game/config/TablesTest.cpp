/*
 * Reads the game's own table files directly, without the manager or its tasks. The readers add
 * what they find wrong to one shared list.
 */
#include "engine/base/Files.h"
#include "engine/content/Localization.h"
#include "game/config/ConfigDataManager.h"
#include "game/config/TableFiles.h"

#include "tests/Common.h"

TEST(Tables, AllLoad)
{
    Files::SetFolders("", SOURCE_DIR "/content");
    std::vector<std::string> problems;
    SingleTables::ForEach([&]<class T>() { EXPECT_TRUE(ReadTableFile<T>(problems)) << ClassName<T>(); });
    for (auto type : AllOf<SkillType>())
        if (type != SkillType::None)
            EXPECT_TRUE(ReadSkillFile(type, problems)) << ToText(type);
    for (auto id : {"1001", "1004", "1039"})
        EXPECT_TRUE(ReadTableFile<HeroConfig>(problems, id));
    for (auto id : {"2001", "2013"})
        EXPECT_TRUE(ReadTableFile<EnemyConfig>(problems, id));
    for (auto id : {"3001", "3003", "3015"})
        EXPECT_TRUE(ReadTableFile<BossConfig>(problems, id));
    // Checked after all the reading, so that one run shows the problems of all these files
    // together.
    EXPECT_THAT(problems, testing::IsEmpty());
}
