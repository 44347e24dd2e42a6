/*
 * Checks lookups that are built from config tables: fashions by career, time windows, cells by
 * table and column name, and texts with a fallback. Each test sets small tables after the fixture
 * has cleared the old ones, then asks for the first time, since an index stays as built until
 * init_script.
 */
#include "config/indices.h"

#include <gtest/gtest.h>

#include "core/start.h"
#include "headless/ConfigManager.h"
#include "headless/Log.h"
#include "headless/Texts.h"
#include "shared/cells/ConfigTexts.h"
#include "shared/cells/TablesByName.h"

using namespace layer;

namespace {

using Ids = List<int64_t>;

struct ConfigLookups : testing::Test {
  void SetUp() override {
    headless::config::clearTables();
    init_script();
    headless::log::clear();
  }
  void TearDown() override { headless::config::clearTables(); }
};
using headless::config::setTable;

TEST_F(ConfigLookups, FashionsAreSortedByCareerAndSuit) {
  // 52 comes first because its UseParam3, 7, is below 8; 51 stands before 50 by DetailedType. 53,
  // 54 and 55 are left out by DetailedType 3, UseParam2 0 and career 1006. Fragment 61 keeps its
  // 999 although no such item exists.
  setTable(
      "Item",
      "ID ItemType UseParam1 UseParam2 UseParam3 DetailedType\n"
      "50 12 1001 1 8 2\n"
      "51 12 1001 1 8 1\n"
      "52 12 1001 1 7 1\n"
      "53 12 1001 1 7 3\n"
      "54 12 1001 0 9 1\n"
      "55 12 1006 1 1 1\n"
      "60 14 51 0 0 0\n"
      "61 14 999 0 0 0\n");
  auto& index = ConfigIndex::fashions();
  EXPECT_EQ(index.fashionsByCareer.at(1001), (Ids{52, 51, 50}));
  EXPECT_TRUE(index.fashionsByCareer.at(1002).empty());
  EXPECT_FALSE(index.fashionsByCareer.contains(1006));
  EXPECT_EQ(index.fragmentOfFashion.at(51), 60);
  EXPECT_EQ(index.fashionOfFragment.at(61), 999);
}

TEST_F(ConfigLookups, TheEscortsWindowsEndAtTheFirstMissingRow) {
  // Oder 3 is missing, so the row with 4 is never reached and two windows remain.
  setTable("FunctionFore", "ID Oder TimeStart TimeEnd\n98 1 100 200\n98 2 300 400\n98 4 500 600\n");
  auto& windows = ConfigIndex::escortWindows();
  ASSERT_EQ(windows.size(), 2);
  EXPECT_EQ(windows[1].startTime, 300);
  init_script();
  headless::config::clearTables();
  EXPECT_EQ(ConfigIndex::escortWindows().size(), 1) << "as the files have it";
}

TEST_F(ConfigLookups, ColumnsAreReadByNameAndKey) {
  setTable("Item", "ID Name UseParam4\n5 Sword [[1,2]]\n");
  setTable("FunctionFore", "ID Oder TimeStart\n98 1 100\n");
  EXPECT_EQ(TablesByName::Get("ItemData", "Name", 5), Value("Sword"));
  EXPECT_EQ(TablesByName::Get("Item", "UseParam4", 5).list()[0].list()[1].whole(), 2);
  EXPECT_EQ(TablesByName::Get("FunctionForeData", "TimeStart", "98_1"), Value(100));
  // A missing row, a key of the wrong kind and an unknown table give an empty value; an unknown
  // column throws.
  for (const Value& nothing :
       {TablesByName::Get("ItemData", "Name", 6), TablesByName::Get("ItemData", "Name", "5"),
        TablesByName::Get("ItemData", "Name", {}), TablesByName::Get("NoData", "Name", 5)})
    EXPECT_TRUE(nothing.empty());
  EXPECT_THROW(TablesByName::Get("ItemData", "Nmae", 5), std::out_of_range);
  EXPECT_EQ(TablesByName::openingLevel(9999), 0);
  EXPECT_EQ(TablesByName::functionName(9999), "");
}

TEST_F(ConfigLookups, AnEmptyTextReadsAsTheFallback) {
  headless::setText("shop_title", "Shop");
  // The fallback replaces a text that exists but is empty.
  headless::setText("shop_empty", "");
  EXPECT_EQ(ConfigTexts::textOfKey("shop_title", "?"), "Shop");
  EXPECT_EQ(ConfigTexts::textOfKey("shop_empty", "?"), "?");
  EXPECT_EQ(ConfigTexts::textOfKey("shop_missing"), "");
}

}  // namespace
