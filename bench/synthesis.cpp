/*
 * Measures how the red dots of the synthesis are worked out anew. Items and recipes are written as
 * tables, the script and a session start, and one record fills four bags. Each round then
 * refreshes the dots and asks for a page.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/ItemBags.h"
#include "shared/start/SessionManager.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"

using namespace layer;

namespace {

// All red dots of the synthesis: 3,000 recipes, 600 pieces of three features, 500 stacks.
void allRecipes(benchmark::State& state) {
  std::string
      items = "ID Character DetailedType2 DetailedType3 BagType\n",
      recipes =
          "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem NeedCoin MoreCondition IsShowRed Group\n";
  for (int64_t id = 0; id < 500; ++id) items += str(20000 + id, " 1 0 0 1\n");
  for (int64_t id = 0; id < 600; ++id)
    items += str(30000 + id, " ", id % 7, " ", id % 5, " ", id % 6, " 22\n");
  // Recipe 5 is on page 8 and needs "[11,30000,1,0,1,0,5,5]" twice and "[1,20005,2]" once. The
  // first column repeats, with 750 rows to a page; the first five columns together tell the rows
  // apart.
  for (int64_t i = 0; i < 3000; ++i) {
    constexpr int64_t pages[] = {1, 8, 9, 11}, kinds[] = {1, 11, 12, 2};
    std::string piece = str("[", kinds[i % 4], ",30000,1,", i % 5, ",1,0,", i % 8, ",", i % 6, "]");
    recipes +=
        str(pages[i % 4], " ", i / 100, " 1 1 ", i % 100, " 30001 1 [",
            i % 4 ? str(piece, ",", piece, ",") : "", "[1,", 20000 + i % 500, ",2]] [] [] 1 1\n");
  }
  headless::config::setTable("Item", items);
  headless::config::setTable("SyntItemNew", recipes);
  init_script();
  SessionManager::beginSession();
  msg::GS2U_item_bag_list list;
  list.m_bag_list = {{1, 500, 0, {}}, {22, 500, 0, {}}, {29, 500, 0, {}}, {33, 500, 0, {}}};
  // Amounts run from 0 to 3 while recipes ask for 2. As 500 is a multiple of 4, recipe i meets a
  // stack of i % 4: too few on pages 1 and 8, enough on 9 and 11.
  for (int64_t id = 0; id < 500; ++id) list.m_bag_list[0].m_item_list.push_back({id + 1, 20000 + id, id % 4});
  // The pieces go in turn to the second, third and fourth bag, 200 to each; their ids start at
  // 1000, clear of the stacks' 1 to 500.
  for (int64_t id = 0; id < 600; ++id)
    list.m_bag_list[id % 3 + 1].m_item_list.push_back({id + 1000, 30000 + id, 1});
  headless::net::receive(list);
  for (auto _ : state) {
    SynthesisManager::refreshDots();
    // No recipe in the table is on page 99.
    benchmark::DoNotOptimize(SynthesisManager::pageIsRed(std::array<int64_t, 1>{99}));
  }
  headless::config::clearTables();
}
BENCHMARK(allRecipes);

}  // namespace
