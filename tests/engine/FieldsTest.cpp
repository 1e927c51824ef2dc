/*
 * Checks that a single Describe per record serves reading and writing for the device, the cloud
 * and the content, and tests what this rests on: the content notation, the names of enumerations
 * and the JSON parser. Coin and Purse give their fields a name for each purpose. Written turns a
 * record into text, so that whole records can be compared as strings.
 */
#include "engine/base/EnumArray.h"
#include "engine/content/Notation.h"

#include "tests/Common.h"

namespace
{
ENUM(Metal, Iron = 1, Gold, Silver = 7)
static_assert(PlacesFor<Metal>() == 8);

struct Coin
{
    Metal metal = Metal::Iron;
    int64_t worth = 0;
    float weight = 0.1f;
    Json strangers;
    void Describe(Fields& f)
    {
        f.Add(metal, {.save = "0", .cloud = "metal", .content = "metal"});
        f.Add(worth, {.save = "1", .cloud = "worth_in_gold", .content = "worth"});
        // Without a cloud name the weight stays out of the cloud's text, as place does in Purse.
        f.Add(weight, {.save = "2", .content = "weight"});
    }
};

struct Purse
{
    std::string owner;
    std::vector<Coin> coins;
    OrderedMap<int32_t, std::string> notes;
    std::optional<Vec2Int> place;
    void Describe(Fields& f)
    {
        f.Add(owner, {.save = "0", .cloud = "owner", .content = "owner"});
        f.Add(coins, {.save = "1", .cloud = "coins", .content = "coins"});
        f.Add(notes, {.save = "2", .cloud = "notes"});
        f.Add(place, {.save = "3", .content = "place"});
    }
};

template<class T> std::string Written(const T& value, Fields::For purpose)
{
    std::string text;
    WriteFields(text, value, purpose);
    return text;
}
}

TEST(Fields, OneDescriptionServesDeviceAndCloud)
{
    // The worth does not fit into 32 bits, and 0.1f must come out as 0.1 rather than with the
    // digits a double would show.
    Purse purse{"Ada \"A\"", {{Metal::Gold, 5'000'000'000, 0.1f}}, {}, Vec2Int{3, -4}};
    // 20 goes in before 3 and is expected first in the text: the map keeps the order of insertion,
    // not that of the keys.
    purse.notes[20] = "b";
    purse.notes[3] = "ä";
    std::string save = Written(purse, Fields::For::Save);
    EXPECT_EQ(save, R"({"0":"Ada \"A\"","1":[{"0":2,"1":5000000000,"2":0.1}],"2":{"20":"b","3":"ä"},"3":[3,-4]})");
    EXPECT_EQ(Written(purse, Fields::For::Cloud),
              R"({"owner":"Ada \"A\"","coins":[{"metal":2,"worth_in_gold":5000000000}],"notes":{"20":"b","3":"ä"}})");

    Purse read;
    ReadFields(Json::parse(save), read, Fields::For::Save);
    // Comparing the texts covers each member that has a save name, without an equality operator
    // for Purse.
    EXPECT_EQ(Written(read, Fields::For::Save), save);
}

TEST(Fields, MissingAndNullMembersKeepWhatTheConstructorSet)
{
    Coin coin{Metal::Silver, 7, 2};
    // The null stands for worth and must leave the 7 alone; \"9\" belongs to no field and must not
    // fail the reading.
    ReadFields(Json::parse(R"({"1":null,"9":"unknown"})"), coin, Fields::For::Save);
    EXPECT_EQ(coin.metal, Metal::Silver);
    EXPECT_EQ(coin.worth, 7);
}

TEST(Fields, StoredListsReplaceWhatTheConstructorFilled)
{
    Purse purse{"", {{Metal::Gold}, {Metal::Iron}}};
    // One coin replaces two instead of joining them. Of the three numbers for place the first two
    // are taken, while a single one is an error.
    ReadFields(Json::parse(R"({"1":[{"0":7}],"3":[7,8,9]})"), purse, Fields::For::Save);
    EXPECT_EQ(purse.coins.size(), 1u);
    EXPECT_EQ(purse.place, (Vec2Int{7, 8}));
    EXPECT_THROW(ReadFields(Json::parse(R"({"3":[7]})"), purse, Fields::For::Save), FieldError);
}

TEST(Fields, AWrongTypeOrRangeFailsTheWholeRecord)
{
    // In turn: a text for a whole number, a fraction for it, a number too large for the
    // enumeration, a list instead of a record, a truth value for a float.
    for (const char* text : {R"({"1":"many"})", R"({"1":1.5})", R"({"0":99999999999})", R"([1])", R"({"2":true})"})
    {
        Coin coin;
        EXPECT_THROW(ReadFields(Json::parse(text), coin, Fields::For::Save), FieldError) << text;
    }
}

TEST(Notation, ReadsNestedLinesValuesAndContinuations)
{
    auto lines = ParseContent("# A purse\n"
                              "purse  # behind it\n"
                              "    coins=({metal=gold worth=3},\n"
                              "           {metal=Silver weight=0.5})\n"
                              "    owner=\"Ada, \\\"A\\\"\"\n"
                              "  place 1_2 #ffd166\n"
                              "bag\n",
                              "test");
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].children[0].Value(0), "1_2");
    EXPECT_EQ(lines[0].children[0].Value(1), "#ffd166");
    EXPECT_EQ(lines[0].children[0].number, 6);
    EXPECT_EQ(lines[1].number, 7);
    Purse purse;
    ReadFields(lines[0].fields, purse, Fields::For::Content);
    EXPECT_EQ(purse.owner, "Ada, \"A\"");
    ASSERT_EQ(purse.coins.size(), 2u);
    EXPECT_EQ(purse.coins[0].metal, Metal::Gold);
    EXPECT_EQ(purse.coins[1].weight, 0.5f);
}

TEST(Notation, SaysWhereItsMistakesAre)
{
    struct Case
    {
        const char *text, *message;
    };
    for (auto& [text, message] :
         {Case{"a\n  b=(1, 2\n", "test:3: a list is not closed"}, Case{"\n\na \"x\n", "test:3: a text is not closed"},
          Case{"x=1\n", "test:1: a field must belong to a line above it"},
          Case{"a x=1 x=2", "test:1: \"x\" stands twice"}, Case{"a\n\tb", "test:2: indent with blanks, not tabs"}})
        try
        {
            ParseContent(text, "test");
            ADD_FAILURE() << text;
        }
        catch (const ContentError& error)
        {
            EXPECT_STREQ(error.what(), message);
        }
}

TEST(Enumerations, KnowTheirNames)
{
    EXPECT_EQ(ToText(Metal::Gold), "Gold");
    // A value without a name is written as its number, but ParseEnum below refuses that \"50\"
    // because no member has it; \"7\" is accepted as Silver.
    EXPECT_EQ(ToText(Metal(50)), "50");
    EXPECT_EQ(ParseEnum<Metal>("SILVER"), Metal::Silver);
    EXPECT_EQ(ParseEnum<Metal>("tin"), std::nullopt);
    EXPECT_EQ(ParseEnum<Metal>(std::to_string(int(Metal::Silver))), Metal::Silver);
    EXPECT_EQ(ParseEnum<Metal>("50"), std::nullopt);
    EXPECT_EQ(AllOf<Metal>().size(), 3u);
}

// With a list that is ten times as long, reading must not take a hundred times as long.
TEST(Json, ALongListIsReadAtOnce)
{
    std::string text = "[{}";
    for (int i = 1; i < 60'000; i++)
        text += ",{}";
    std::clock_t begin = std::clock();  // its own work: the computer may be busy with something else
    EXPECT_EQ(ParseJson(text + "]").size(), 60'000u);
    EXPECT_LT(std::clock() - begin, 5 * CLOCKS_PER_SEC);
    // The brackets match, so it is the depth of 500 that the parser must refuse instead of running
    // out of stack.
    EXPECT_TRUE(ParseJson(std::string(500, '[') + std::string(500, ']')).is_discarded());
}
