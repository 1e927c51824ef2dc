/*
 * Expands table text into lists, reads those lists into plain structs, and compares the outcome
 * with expected values, problems or printed text. The structs name their columns through FIELDS,
 * and Read runs ExpandTable and then ReadTable on one text. Both steps add to one list of problems
 * instead of throwing, so a test can look at the data and the messages of the same run. Printing
 * is tested the other way round: what PrintTable writes must expand to the same lists again.
 */
#include "engine/content/Table.h"

#include "tests/Common.h"

namespace
{
ENUM(Ware, Rope = 1, Lamp)

struct Price
{
    Ware ware = Ware::Rope;
    // Not zero, so a column that "-" left alone can be told from one that was read as 0.
    int32_t coins = 7;
    FIELDS(ware, coins)
};
struct Stall
{
    std::string id;
    float size = 1;
    std::vector<Price> prices;
    bool isOpen = true;
    // A field before OPTIONAL needs a column or a value, or it is reported as missing. isOpen
    // comes after it, so the header may leave it out and a single row can still set it with
    // isOpen=false.
    FIELDS(id, size, prices, OPTIONAL, isOpen)
};
struct Market
{
    std::vector<Stall> stalls;
    std::vector<Price> sales;
    FIELDS(stalls, sales)
};

// Does all its work in the constructor. ReadTable runs even if ExpandTable has found problems, so
// a faulty text still yields whatever could be read. A non-empty only limits the result to the row
// of that name.
struct Read
{
    Market market;
    std::vector<std::string> problems;
    explicit Read(const std::string& text, std::string_view only = {})
    {
        Json lists = ExpandTable(text, "market", problems, only);
        ReadTable(lists, "market", market, problems);
    }
};
}

TEST(Table, ReadsRowsInnerListsAndRareColumns)
{
    // Indentation decides who owns a row: Lamp and Rope stand deeper than a1 and become its
    // prices, while b has nothing deeper below it and ends with an empty list.
    Read read("stalls:  id  size\n"
              "    prices:  ware  coins\n"
              "    a1  2\n"
              "        Lamp  3\n"
              "        Rope  -\n"
              "    b   -   isOpen=false\n"
              "\n"
              "sales:  ware  coins   # a second list\n"
              "        Lamp  1\n");
    EXPECT_THAT(read.problems, testing::IsEmpty());
    auto& stalls = read.market.stalls;
    ASSERT_EQ(stalls.size(), 2u);
    EXPECT_EQ(stalls[0].id, "a1");
    ASSERT_EQ(stalls[0].prices.size(), 2u);
    EXPECT_EQ(stalls[0].prices[0].ware, Ware::Lamp);
    EXPECT_EQ(stalls[0].prices[1].coins, 7) << "- leaves a column as constructed";
    EXPECT_EQ(stalls[1].size, 1);
    EXPECT_FALSE(stalls[1].isOpen);
    EXPECT_TRUE(stalls[1].prices.empty());
    EXPECT_EQ(read.market.sales.size(), 1u);
}

TEST(Table, WorksOutFormulasAndRepetitions)
{
    // A let formula is worked out where it is used, so base is 100, 200 and 300 as level runs on.
    // The lists after each advance in step, giving three rows and not nine. choose takes its last
    // value once level is past the end: 300 + 2 = 302, and above + 1 makes 303 of it. Columns that
    // begin with an underscore serve formulas only and need no field.
    Read read("let base=[100 * level]\n"
              "stalls:  id  _rate  prices=((Lamp, [_rate * 10]), (Rope, [max(1, 2) ^ 3]))\n"
              "    s[_rate]  0.5  size=[round5(12.4) / 4]\n"
              "sales:  ware  coins\n"
              "    each level=1..3 ware=(Rope, Lamp, Rope)\n"
              "        [ware]  [base + choose(level, 1, 2)]\n"
              "    Lamp  [above + 1]\n");
    EXPECT_THAT(read.problems, testing::IsEmpty());
    ASSERT_EQ(read.market.stalls.size(), 1u);
    EXPECT_EQ(read.market.stalls[0].id, "s0.5");
    // round5(12.4) is 10, and 10 / 4 is 2.5.
    EXPECT_EQ(read.market.stalls[0].size, 2.5f);
    EXPECT_EQ(read.market.stalls[0].prices[0].coins, 5);
    EXPECT_EQ(read.market.stalls[0].prices[1].coins, 8);
    std::vector<int32_t> coins;
    for (auto& sale : read.market.sales)
        coins.push_back(sale.coins);
    EXPECT_THAT(coins, testing::ElementsAre(101, 202, 302, 303));
    EXPECT_EQ(read.market.sales[1].ware, Ware::Lamp);
}

TEST(Table, RowsBelowAnInnerHeaderBelongToEveryRow)
{
    // The inner rows stand before the first stall, so they are repeated for each one with its own
    // _factor: a gets 10 and 20, b gets 20 and 40.
    const char* text = "stalls:  id  _factor  size=1\n"
                       "    prices:  ware  coins\n"
                       "        each i=1..2\n"
                       "            Lamp  [i * _factor]\n"
                       "    a  10\n"
                       "    b  20\n";
    EXPECT_EQ(Read(text).market.stalls[1].prices[1].coins, 40);
    // With only b asked for, it moves to index 0 but still gets the rows shared by all stalls.
    auto only = Read(text, "b").market.stalls;
    ASSERT_EQ(only.size(), 1u);
    EXPECT_EQ(only[0].prices[0].coins, 20);
}

TEST(Table, SaysWhereItsMistakesAre)
{
    struct Case
    {
        // Lines are counted from 1. A mistake in a let formula is reported at the row that uses
        // it, and an unclosed list where the text ends.
        const char *text, *problem;
    };
    // The last three cases must be stopped by a limit. The chain from a to v doubles 22 times and
    // would use w 4,194,304 times; the nested each lines ask for 10,000 * 10,000 rows; and
    // [above][above] doubles eight letters forty times.
    for (auto& [text, problem] :
         {Case{"sales: ware coins\n  Lamp 1\n  Lamb 1\n", "market:3: ware: one of its names expected, found \"Lamb\""},
          Case{"sales: ware coins\n  Lamp 1 2\n", "market:2: 3 values for 2 columns"},
          Case{"sales: ware coin\n  Lamp 1\n  Rope 1\n", "market:1: the column \"coins\" is missing"},
          Case{"sales: ware coins price\n  Lamp 1 1\n", "market:1: no field \"price\""},
          Case{"sale: ware coins\n", "market: no field \"sale\""},
          Case{"sales: ware coins\n  Lamp [2 * x]\n", "market:2: coins: nothing here is called \"x\""},
          Case{"sales: ware coins\n  Lamp [2 * (3]\n", "market:2: coins: can't read the formula [2 * (3]"},
          Case{"let x=[y] y=[x]\nsales: ware coins\n  Lamp [x]\n",
               "market:3: coins: [x]: names use each other in a circle"},
          Case{"let a=[2 * b] b=[x]\nsales: ware coins\n  Lamp [a]\n",
               "market:3: coins: [a]: nothing here is called \"x\""},
          Case{"sales: ware coins\n  Lamp [1 / 0]\n", "market:2: coins: a formula has no result"},
          Case{"sales: ware coins\n  Lamp [above]\n", "market:2: coins: there is nothing above"},
          Case{"sales: ware coins\n  each i=1..x\n    Lamp 1\n",
               "market:2: a range like 1..70 or a list expected, found 1..x"},
          Case{"stalls: id size\n  prices: ware coins\n  a 1\n    Lamp many\n",
               "market:4: coins: a whole number expected, found \"many\""},
          Case{"sales: ware coins\n  Lamp 1\nstalls: id (size)\n  a 1\n",
               "market:3: the name of a column expected, found [\"size\"]"},
          Case{"sales: ware coins\n  Lamp (1\n", "market:3: a list is not closed"},
          Case{"sales: ware coins\n  L\xE4mp 1\n", "market:2: no UTF-8"},
          Case{"let a=[b+b] b=[c+c] c=[d+d] d=[e+e] e=[f+f] f=[g+g] g=[h+h] h=[i+i] i=[j+j] j=[k+k] k=[l+l] l=[m+m]"
               " m=[n+n] n=[o+o] o=[p+p] p=[q+q] q=[r+r] r=[s+s] s=[t+t] t=[u+u] u=[v+v] v=[w+w] w=1\n"
               "sales: ware coins\n  Lamp [a]\n",
               "market:3: the table grows too large"},
          Case{"sales: ware coins\n  each a=0..9999 b=0..9999\n    each c=0..9999\n      Lamp 1\n",
               "market:4: the table grows too large"},
          Case{"sales: ware coins _x\n  Lamp 1 abcdefgh\n  each a=1..40\n    Lamp 1 [above][above]\n",
               "market:4: the table grows too large"}})
    {
        Read read(text);
        // One mistake may bring others along, so the expected problem only has to be among them.
        EXPECT_THAT(read.problems, testing::Contains(problem)) << text;
        EXPECT_THAT(read.problems, testing::Each(testing::StartsWith("market"))) << text;
    }
}

TEST(Table, PrintsWhatItReadsAgain)
{
    std::vector<std::string> problems;
    // Printing shows results and not their sources: the repetition becomes two rows, the formula
    // becomes 10 and 20, and the size given in the header is written into the row. The name keeps
    // its quotes because it contains a space.
    Json lists = ExpandTable("stalls:  id  size=2\n"
                             "    prices:  ware  coins\n"
                             "        each i=1..2\n"
                             "            Lamp  [i * 10]\n"
                             "    \"a b\"\n",
                             "market", problems);
    std::string printed = PrintTable(lists);
    EXPECT_EQ(printed, "stalls:  id     size\n"
                       "    prices:  ware  coins\n"
                       "    \"a b\"  2\n"
                       "        Lamp  10\n"
                       "        Lamp  20\n"
                       "\n");
    // The first stall has no prices here, so the inner header has to come from a later one, and b
    // must stay before a.
    std::string uneven = "stalls:  id\n    prices:  ware  coins\n    b\n    a\n        Lamp  10\n\n";
    for (auto& text : {printed, uneven})
        EXPECT_EQ(PrintTable(ExpandTable(text, "printed", problems)), text);
    EXPECT_THAT(problems, testing::IsEmpty());
}
