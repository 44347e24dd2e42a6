/*
 * Checks how config tables are read from text, looked up by key and complained about. A test hands
 * over a text with setTable and then asks the table, which reads it at the first look and keeps
 * the result until init_script or renewAll. So a new text for a table that was already asked needs
 * one of these calls before the next look.
 */
#include "config/Table.h"

#include <gtest/gtest.h>

#include <random>

#include "core/start.h"
#include "core/str.h"
#include "headless/ConfigManager.h"
#include "headless/Log.h"
#include "schema/Host.h"
#include "schema/PetManager.h"
#include "schema/Relic.h"

using namespace layer;

namespace {

// init_script makes the tables forget rows that an earlier test has read. Clearing at both ends
// keeps texts from passing between tests.
struct Tables : testing::Test {
  void SetUp() override {
    headless::config::clearTables();
    headless::log::clear();
    init_script();
  }
  void TearDown() override { headless::config::clearTables(); }
};
using headless::config::setTable;

TEST_F(Tables, RowsAreFoundByNumberAndByJoinedKey) {
  setTable("RelicMarkBase", "ID Attr1 RelicScore\n7 [[1,100],[2,50]] 30\n3 [] 20\n");
  setTable("RelicArrayLevel", "ID\tLocation\tLv\tNeed\r\n1\t2\t-3\t[[1001,50]]\r\n");

  EXPECT_EQ(RelicMarkBaseData.Get(7)->Attr1[1][0], 2);
  EXPECT_EQ(RelicMarkBaseData.Get(3)->RelicScore, 20);
  EXPECT_EQ(RelicMarkBaseData.keys(), (std::vector<int64_t>{7, 3}));
  EXPECT_FALSE(RelicMarkBaseData.Get(4));
  // A missing row counts as false, and reaching through it throws instead of giving a default;
  // orEmpty() is the way to get defaults.
  EXPECT_THROW(std::ignore = RelicMarkBaseData.Get(4)->GemID, std::out_of_range);

  auto row = RelicArrayLevelData.Get(key(1, 2, -3));
  EXPECT_EQ(row->Need, (List<List<int64_t>>{{1001, 50}}));
  EXPECT_EQ(row->Index, "1_2_-3");
  EXPECT_EQ(RelicArrayLevelData.keys(), std::vector<std::string>{"1_2_-3"});
}

TEST_F(Tables, ATableIsReadOnceInEachRun) {
  // Already this look settles the table for the run, though it finds no row.
  EXPECT_FALSE(RelicMarkBaseData.Get(7));
  setTable("RelicMarkBase", "ID\n7");
  EXPECT_TRUE(RelicMarkBaseData.keys().empty());
  init_script();
  EXPECT_TRUE(RelicMarkBaseData.Get(7));
}

TEST_F(Tables, TextsAreQuotedAsSpreadsheetsDo) {
  // In a quoted cell tabs and line breaks belong to the text and two quotes mean one, so """x"""
  // reads as "x" with its quotes. In a cell that doesn't begin with a quote, they are plain
  // characters. The empty line is no row.
  setTable(
      "RelicTreasure",
      "\xef\xbb\xbfID\tName\ticon\n1\t\"a \"\"big\"\"\tlamp\nof "
      "light\"\t\n2\t\"\"\"x\"\"\"\t\"\"\n\n3\tplain \"word\"\ti");
  EXPECT_EQ(RelicTreasureData.Get(1)->Name, "a \"big\"\tlamp\nof light");
  EXPECT_EQ(RelicTreasureData.Get(2)->Name, "\"x\"");
  EXPECT_EQ(RelicTreasureData.Get(2)->icon, "");
  EXPECT_EQ(RelicTreasureData.Get(3)->Name, "plain \"word\"");
}

// HeadPic is a column that the headless host adds where a table has none.
TEST_F(Tables, ReadWhateverAProgramWritesAroundTheirCells) {
  for (std::string_view text :
       {"\xef\xbb\xbfID\tName\tHeadPic\n4\tLamp\t44", "ID\tName\tHeadPic\r\n4\tLamp\t44\r\n",
        "\"ID\"\t\"Name\"\t\"HeadPic\"\n\"4\"\t\"Lamp\"\t\"44\"\n"}) {
    setTable("RelicArrayBase", std::string(text));
    init_script();
    const auto& row = RelicArrayBaseData.Get(4).orEmpty();
    EXPECT_EQ(row.Name + row.HeadPic, "Lamp44") << text;
  }
}

TEST_F(Tables, AMistakeCostsItsRowAndIsLogged) {
  struct Case {
    std::string_view text, complaint;
    std::vector<int64_t> keys;
  };
  // A fault in the header costs the whole table, one in a cell only its row. Line numbers count
  // empty lines, too. A lone carriage return ends no line. Of two rows with the same key the first
  // stays, so key 1 keeps GemID 2.
  for (const auto& [text, complaint, keys] :
       {Case{"GemID\n2", "line 1: its key needs the column ID", {}},
        Case{"ID GemID ID\n1 2 3", "line 1: the column ID stands twice", {}},
        Case{"ID GemID\n1 2\n3 4x\n5 6", "line 3, column GemID: ", {1, 5}},
        Case{"ID GemID\n1 2\n\n3 10000000000000000000", "line 4, column GemID: ", {1}},
        Case{"ID Attr1 GemID\n1 [[1,2],[3 \"4\n4\"\n5 [] 6", "line 2, column Attr1: ", {5}},
        Case{"ID Attr1\n1 [[1,2],[3]]]\n2 []", "line 2, column Attr1: ", {2}},
        Case{"ID GemID\n1\n2 3", "line 2, column GemID: the line has too few cells", {2}},
        Case{"ID GemID\n1 2 3 4\n5 6", "line 2: the line has too many cells", {5}},
        Case{"ID GemID\n1 \"2\n3 4", "line 2, column GemID: a closing quote is missing", {3}},
        Case{"ID GemID\n1 \"2\"3\n4 5", "line 2, column GemID: something follows a closing quote", {4}},
        Case{"ID GemID\n1 2\r2 3\r3 4", "line 2, column GemID: ", {}},
        Case{"ID GemID\n1 2\n1 3\n4 4000000000", "line 3: the key 1 stands twice", {1, 4}}}) {
    setTable("RelicMarkBase", std::string(text));
    init_script();
    // Has to stand before keys(), which reads the table and writes the complaint.
    headless::log::clear();
    EXPECT_EQ(RelicMarkBaseData.keys(), keys) << text;
    EXPECT_EQ(RelicMarkBaseData.rows().size(), std::ssize(keys)) << text;
    EXPECT_TRUE(headless::log::holds("config table RelicMarkBase, " + std::string(complaint))) << text;
  }
  EXPECT_EQ(RelicMarkBaseData.Get(1)->GemID, 2);
  EXPECT_EQ(RelicMarkBaseData.Get(4)->GemID, 4000000000);

  // The first row's Index contradicts its columns, so it is dropped. The other two share a key,
  // and the first of them, with Type 7, stays.
  setTable("RelicArrayLevel", "ID Location Lv Type Index\n1 2 3 9 1_2_4\n1 2 4 7 1_2_4\n1 2 4 8 1_2_4");
  EXPECT_EQ(RelicArrayLevelData.keys(), std::vector<std::string>{"1_2_4"});
  EXPECT_EQ(RelicArrayLevelData.Get("1_2_4")->Type, 7);
  EXPECT_TRUE(headless::log::holds("the Index 1_2_4 isn't the row's key 1_2_3"));
}

TEST_F(Tables, TheIndexTellsAKeyWhoseColumnsHaveOtherNames) {
  for (std::string_view columns : {"ID Place Step Index Type", "ID Location Step Index Lv"}) {  // another Lv
    // Without all key columns the key is taken from Index, which needs three whole numbers: "1_2",
    // "1_x_4" and the empty cell cost their rows. Location is filled from the key even where its
    // column is called Place.
    setTable(
        "RelicArrayLevel",
        str(columns, "\n1 2 -3 1_2_-3 9\n1 2 4 1_2 8\n1 2 4 1_x_4 8\n1 2 4 \"\" 8\n1 5 4 1_5_4 7"));
    init_script();
    EXPECT_EQ(RelicArrayLevelData.keys(), (std::vector<std::string>{"1_2_-3", "1_5_4"})) << columns;
    EXPECT_EQ(RelicArrayLevelData.Get(key(1, 5, 4))->Location, 5);
  }
  setTable("PetPill", "Level ItemID Index Max\n50 7 50_7 2\n60 7 60_7_1 3");
  EXPECT_EQ(PetPillData.keys(), std::vector<std::string>{"50_7"}) << "a longer key is another one";
}

TEST_F(Tables, ColumnsThatNobodyReadsArePassedOver) {
  // The Score cell "[2" would be a broken list, but as nobody reads that column it does no harm.
  setTable("RelicMarkBase", "Owner ID Score GemID\n\"x y\" 1 [2 5\n- 3 4 6");
  EXPECT_EQ(RelicMarkBaseData.Get(3)->GemID, 6);
  EXPECT_TRUE(headless::log::holds("config table RelicMarkBase has columns that nobody reads: Owner, Score"));
  EXPECT_EQ(RelicMarkBaseData.Get(2).orEmpty().GemID, 0);
}

TEST_F(Tables, ItTellsWhatTheyLack) {
  setTable("RelicMarkBase", "ID Attr1 Attr2 Attr3 Score\n1 [] [] [] 2");
  setTable(
      "RelicArrayLevel", "Place Location Step Index Type Need AttrAdd RelicScore\n1 2 3 1_2_3 9 [] [] 0");
  setTable("PetPillAttr", "");
  setTable("PetPill", "\"Level\",\"ItemID\"\n50,7");
  setTable("CarBase", "ID\tName");
  // The line break in front lets the first line be searched for like the others, from its
  // beginning.
  const std::string lacks = "\n" + whatTablesLack();
  for (std::string_view line :
       {"\nRelicMarkBase: GemID, GemNumber, RelicScore, NeedItem\n", "\nRelicArrayLevel: LvMax\n",
        "\nPetPillAttr: ID, ", "\nPetPill: something follows a closing quote\n",
        "\nCarBase: NameString, NameChange\n", "\nRelicMarkSuit: the whole table\n"})
    EXPECT_NE(lacks.find(line), lacks.npos) << line << lacks;
}

// Whatever stands in the file, each row has its key.
TEST_F(Tables, NoTextHarmsIt) {
  constexpr std::string_view letters = "0123456789[],\" \t\n\r-x.";
  // The generator starts with the same seed in each run, so a failure can be repeated.
  std::minstd_rand random;
  int tables = 0;
  for (int round = 0; round < 3000; ++round) {
    std::string text = "ID\tAttr1\tGemID\n1\t[[1,2],[3,4]]\t5\n2\t[]\t\"6\"\n3\t\t7\n";
    // Changes up to three characters. The first 16, the header and the first row's key, stay as
    // they are.
    for (auto changes = random() % 4; changes; --changes)
      text[16 + random() % (text.size() - 16)] = letters[random() % letters.size()];
    setTable("RelicMarkBase", text);
    AnyModuleState::renewAll();
    tables += !RelicMarkBaseData.keys().empty();
    EXPECT_EQ(RelicMarkBaseData.rows().size(), std::ssize(RelicMarkBaseData.keys())) << text;
  }
  // Enough rounds must still give rows, or the comparison above would only have seen empty tables.
  EXPECT_GT(tables, 500);
}

}  // namespace
