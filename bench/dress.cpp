/*
 * Times the common red dot of all looks: heads, frames, bubbles and trumpets. Each collection gets
 * its own pair of tables, while one bag of items serves them all. Amounts are chosen so that the
 * dot stays off and the search can't stop early.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/GuideManager.h"
#include "schema/ItemBags.h"
#include "schema/ServerSwitchManager.h"
#include "shared/looks/BubbleManager.h"
#include "shared/looks/DressManager.h"
#include "shared/looks/HeadFrameManager.h"
#include "shared/looks/HeadManager.h"
#include "shared/looks/TrumpetBubbleManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// Four collections of 200, of which the player owns 60 each, and 500 stacks in the bag. Nothing can be done.
void dotOfAllLooks(benchmark::State& state) {
  struct Names {
    std::string_view base, stars;
    DressCollection& all;
  };
  msg::DressNews owned;
  init_script();
  // Counts on through all four collections, so that no two looks share an item: the ids run from
  // 5001 to 5800.
  int item = 0;
  for (const auto& [base, stars, all] :
       {Names{"PHeadBase", "PHeadStar", HeadManager::heads},
        {"PHeadFrame", "PHeadFrameStar", HeadFrameManager::frames},
        {"PChatBubbles", "PChatStar", BubbleManager::bubbles},
        {"PLoudBubbles", "PLoudStar", TrumpetBubbleManager::trumpets}}) {
    std::string rows = "ID Open Character ItemId\n", levels = "ID Star StarMax ItemId\n";
    for (int id = 1; id <= 200; ++id) {
      rows += str(id, " 1 0 [", 5000 + ++item, ",2]\n");
      // The same item as in the row above, since the counter has already moved.
      levels += str(id, " 0 5 [", 5000 + item, ",2]\n");
    }
    headless::config::setTable(base, rows);
    headless::config::setTable(stars, levels);
  }
  // Owns the looks 3, 6 and so on up to 180, the same in each collection.
  for (int id = 1; id <= 60; ++id) owned.m_items.push_back({id * 3, 0});
  SessionManager::beginSession();
  msg::GS2U_item_bag_list bags{{{1, 600, 0, {}}}};
  // The bag holds one each of 5001 to 5500, where the rows ask for two, and none of 5501 to 5800.
  for (int id = 1; id <= 500; ++id)
    bags.m_bag_list[0].m_item_list.push_back({.m_id = id, .m_cfg_id = 5000 + id, .m_amount = 1});
  headless::net::receive(bags);
  headless::net::receive(msg::GS2U_sendCloseFuncIDList{{207, 208, 209, 221, 222}});
  headless::net::receive(msg::GS2U_ActivityOpenList{{{77}, {78}, {82}, {83}}});
  for (int64_t page = headPage; page <= trumpetPage; ++page) DressManager::collection(page).takeNews(owned);
  if (DressManager::isRed() || !DressManager::collection(4).isOpen())
    state.SkipWithError("something can be done");
  for (auto _ : state) benchmark::DoNotOptimize(DressManager::isRed());
  headless::config::clearTables();
}
BENCHMARK(dotOfAllLooks);

}  // namespace
