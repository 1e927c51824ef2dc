/*
 * Checks how described types are written to and read from JSON, and that the hash service picks
 * the algorithm it is asked for.
 */
#include "game/core/JsonService.h"
#include "game/core/HashService.h"

#include "tests/Common.h"

namespace
{
struct Tent
{
    Vec2Int at;
    int32_t beds = 2;
    std::optional<std::string> owner;
    std::vector<float> prices = {1, 2};
    // Ties each field to its key in the text, for writing as well as reading, so changing a key
    // makes older texts lose that field.
    void Describe(Fields& f)
    {
        f.Add(at, {.save = "0"});
        f.Add(beds, {.save = "beds"});
        f.Add(owner, {.save = "2"});
        f.Add(prices, {.save = "3"});
    }
};
}

TEST(JsonServiceTest, LeavesOutWhatIsAbsentAndKeepsWhatTheTextLacks)
{
    JsonService json;
    // The empty owner is left out, but beds is written although it is 0. The price appears as 0.1
    // and not with the digits a float gains when widened to double.
    EXPECT_EQ(json.Serialize(Tent{.at = {3, -4}, .beds = 0, .prices = {0.1f}}), R"({"0":[3,-4],"beds":0,"3":[0.1]})");
    // The third coordinate and the unknown colour are ignored, null leaves beds at its default of
    // 2, and the prices replace the default list instead of being appended to it.
    Tent tent = json.Deserialize<Tent>(R"({"0":[7,8,9],"beds":null,"2":"Mara","3":[5],"colour":1})");
    EXPECT_EQ(tent.at, (Vec2Int{7, 8}));
    EXPECT_EQ(tent.beds, 2);
    EXPECT_EQ(tent.owner, "Mara");
    EXPECT_EQ(tent.prices, std::vector<float>{5});
    for (auto* broken : {R"({"0":[7]})", R"({"beds":"two"})", "{", "[]"})
        EXPECT_THROW(json.Deserialize<Tent>(broken), std::exception) << broken;
}

TEST(HashServiceTest, TakesTheKindThatIsAskedFor)
{
    HashService hash;
    EXPECT_EQ(hash.Hash(""), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
    EXPECT_EQ(hash.Hash(HashType::MD5, ""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(hash.Hash(HashType::SHA_512, "").substr(0, 16), "cf83e1357eefb8bd");
    // A number that is no known kind throws instead of falling back on the default hash.
    EXPECT_THROW(hash.Hash(HashType(3), ""), std::invalid_argument);
}
