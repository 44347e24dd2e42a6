#include <filesystem>
#include <fstream>
#include <regex>

#include "config/ItemType.h"
#include "core/textAndNumbers.h"
#include "features/exchange/Categories.h"
#include "features/exchange/Goods.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "schema/UIJumpManager.h"
#include "tests/Game.h"

namespace {

using Data = Game;

// Each item that something costs has to say where it can be got.
TEST_F(Data, TellsWhereThereIsWhatAStepCosts) {
  const std::regex cost(
      "^(Need(Item|Coin|s).*|.*Consume|.*Material|.*Cost|ActivationItem|AdvancedItem|.*Cons)$"),
      number("[0-9]{4,}");
  int64_t asked = 0;
  for (const auto& file : std::filesystem::directory_iterator("data/tables")) {
    std::ifstream lines(file.path());
    std::string line;
    std::getline(lines, line);
    const auto names = split(line, "\t");
    const std::vector<std::string> columns(names.begin(), names.end());
    while (std::getline(lines, line)) {
      const auto cells = split(line, "\t");
      for (size_t i = 0; i < std::min(size_t(cells.size()), columns.size()); ++i) {
        if (!std::regex_match(columns[i], cost)) continue;
        const std::string cell(cells[i]);
        for (std::sregex_iterator found(cell.begin(), cell.end(), number), end; found != end; ++found) {
          const auto item = ItemData.Get(std::stoll(found->str()));
          if (!item) continue;
          ++asked;
          EXPECT_FALSE(item->GetWay.empty())
              << file.path().filename() << ", " << columns[i] << ": " << item->Name;
        }
      }
    }
  }
  EXPECT_GT(asked, 100);
}

// An item can be got where its tips lead: the dungeon shows it, and the market trades it.
TEST_F(Data, LeadsNobodyWhereAnItemIsnt) {
  constexpr int64_t market = 162, dungeons = 2;  // SpecialJumpRow::Type up to this one leads to dungeons
  auto shows = [](int64_t dungeon, int64_t item) {
    const DungeonBaseNewRow& row = DungeonBaseNewData.Get(dungeon).orEmpty();
    auto holds = [=](const auto& goods) { return contains(goods, item); };
    return std::ranges::any_of(row.ShowItem, holds) || std::ranges::any_of(row.ShowEquip, holds);
  };
  for (const ItemRow& item : ItemData.rows())
    for (const int64_t way : item.GetWay) {
      if (way == market) {
        EXPECT_TRUE(MarketManager::hasPrice(item) && MarketManager::belongs(item, {0, 0})) << item.Name;
      }
      const auto special = SpecialJumpData.Get(way);
      if (!special || special->Type > dungeons) continue;
      for (const auto& one : special->Parm)
        EXPECT_TRUE(shows(one[0], item.ID)) << item.Name << ": " << one[0];
    }
}

// Each item says what it is for, and has a name of its own. Equipment says its place by itself, and each
// career has pieces of the same names.
TEST_F(Data, SaysWhatEachItemIsFor) {
  constexpr int64_t boundDiamonds = 109;  // there are two items for these
  std::map<std::pair<std::string, int64_t>, int64_t> named;
  for (const ItemRow& item : ItemData.rows()) {
    EXPECT_TRUE(item.ItemType == ItemType::equipment || !item.SDesc.empty()) << item.Name;
    if (item.ID == boundDiamonds) continue;
    const auto [other, isNew] = named.insert({{item.Name, item.DetailedType3}, item.ID});
    EXPECT_TRUE(isNew) << item.Name << ": " << item.ID << " and " << other->second;
  }
}

}  // namespace
