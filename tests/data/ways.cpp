/*
 * Searches the tab-separated tables for costs and demands a non-empty GetWay of the items found
 * there. Columns are chosen by name, and numbers of four or more digits in their cells are tried
 * as item IDs.
 */
#include <filesystem>
#include <fstream>
#include <regex>

#include "core/helper.h"
#include "schema/Host.h"
#include "tests/Game.h"

namespace {

using Data = Game;

// Whoever lacks what a step costs is led to where it can be got.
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
    // Copies, as the loop below overwrites `line`.
    const std::vector<std::string> columns(names.begin(), names.end());
    while (std::getline(lines, line)) {
      const auto cells = split(line, "\t");
      // A row can have fewer cells than the head has columns.
      for (size_t i = 0; i < std::min(size_t(cells.size()), columns.size()); ++i) {
        if (!std::regex_match(columns[i], cost)) continue;
        const std::string cell(cells[i]);
        for (std::sregex_iterator found(cell.begin(), cell.end(), number), end; found != end; ++found) {
          const auto item = ItemData.Get(std::stoll(found->str()));
          // A number without an item, such as an amount, is passed over.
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

}  // namespace
