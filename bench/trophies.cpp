/*
 * Measures the question whether any trophy can be raised. Rows and owned trophies are made from
 * the same 12 ids; then come the tables, the script, the session, the bags and the trophies. The
 * loop itself checks the answer, and as it is no for all, the search goes through the whole list.
 */
#include <benchmark/benchmark.h>

#include "core/anyOf.h"
#include "core/start.h"
#include "core/str.h"
#include "features/ladder/trophies/LadderTrophyManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/ItemBags.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

using namespace LadderTrophyManager;

// 12 trophies, each with 6 items for levels and for grades and 3 costs of its stamp, and 300 stacks; nothing
// is enough for any.
void redDotsOfAllTrophies(benchmark::State& state) {
  constexpr int64_t trophies = 12, stacks = 300, foods = 6;
  std::string models = "ID IsShow\n", grades = "ID RareType RareTypeLimit Consume\n",
              marks = "ID Lv Conditions Consume\n", food = "ID Type Order MaxNum ItemID Exp\n";
  msg::GS2U_cup_update owned;
  for (int64_t cup = 1; cup <= trophies; ++cup) {
    models += str(cup, " 1\n");
    grades += str(cup, " 1 5 9000\n");
    // Two of the three costs can be paid from the bag, which has 2 units of each item; the last
    // asks for 99 of item 103 and fails.
    marks += str(cup, " 1 [[1,1],[2,1]] [[101,1],[102,1],[103,99]]\n");
    for (int64_t kind : {byLevel, byGrade})
      for (int64_t order = 1; order <= foods; ++order)
        food += str(cup, ' ', kind, ' ', order, " 6 ", 110 + 10 * cup + order, " 5\n");
    owned.m_cup_list.push_back({cup, 1, 0, 1, 0, 1, 0});
  }
  msg::GS2U_item_bag_list bags;
  bags.m_bag_list = {{1, stacks, 0, {}}};
  for (int64_t id = 1; id <= stacks; ++id) bags.m_bag_list[0].m_item_list.push_back({id, 100 + id, 2});
  // The first entry fixes the type of the pair, so the others can be plain braces.
  for (const auto& [name, rows] :
       {std::pair("LMatch1v1CupModel", models),
        {"LMatch1v1CupGradeUp", grades},
        {"LMatch1v1CupMark", marks},
        {"LMatch1v1CupLevel", std::string("ID MaxLv Exp\n1 9 9000\n")},
        {"LMatch1v1ExpItem", food}})
    headless::config::setTable(name, rows);
  init_script();
  SessionManager::beginSession();
  headless::net::receive(bags);
  headless::net::receive(owned);
  // An error inside the loop doesn't end it, hence the return.
  for (auto _ : state)
    if (anyOf(all(), [](int64_t cup) { return canRaise(cup); })) return state.SkipWithError("one is red");
  headless::config::clearTables();
}
BENCHMARK(redDotsOfAllTrophies);

}  // namespace
