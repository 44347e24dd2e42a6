/*
 * Times the check for red dots over all deep holies when none has one, so that each must be
 * examined to the end. The tables, the bags and the worn pieces are built from the same ids and
 * sent in that order of dependence: bags, then the holies, then one message per holy with what it
 * wears. A dot that shows up after all ends the benchmark with an error.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "features/deepholies/DeepHolyManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

using namespace DeepHolyManager;

// 12 holies that wear 60 pieces, and 200 in store; nothing can be done for any.
void redDotsOfAllDeepHolies(benchmark::State& state) {
  constexpr int64_t holies = 12;
  std::string items = "ID ItemType DetailedType DetailedType2 DetailedType3\n", equips = "ID Score\n",
              advances = "Type Rank Star StarMax NeedExp StarWeight TagUnlock\n",
              bases = "ID name UnlockRand\n", stages = "ID Rank Grade Sort Condition\n",
              dans = "ID Type Dan Condition\n";
  for (int64_t place = 1; place <= places; ++place) {
    items += str(100 + place, " 60 ", place, " 1 1\n");
    // Each item has the score 10, so no piece in store beats a worn one.
    equips += str(100 + place, " 10\n");
    advances += str(place, " 1 1 5 100 [[1,101]] [[1,1,1],[2,1,1],[3,0,2]]\n");
  }
  msg::GS2U_item_bag_list bags;
  bags.m_bag_list = {{61, 300, 0, {}}, {62, 300, 0, {}}};
  for (int64_t uid = 1; uid <= 200; ++uid)
    bags.m_bag_list[0].m_item_list.push_back({uid, 101 + uid % places, 1});
  msg::GS2U_DeepHolySync owned;
  List<msg::GS2U_DeepHolyPosSync> worn;
  for (int64_t id = 1; id <= holies; ++id) {
    bases += str(id, " Holy 0\n");
    stages += str(id, " 1 1 1 [[1,1,999]]\n");
    owned.m_list.push_back({id, 1, 1, 10});
    // Added in step with owned, so that worn[id - 1] below is the entry of this holy.
    worn.push_back({id, {}});
    for (int64_t place = 1; place <= places; ++place) {
      // Holy 1 wears the ids from 1011, holy 2 those from 1021, all clear of the 200 in store.
      const int64_t uid = 1000 + 10 * id + place;
      dans += str(id, " ", place, " 1 [[1,1],[2,900]]\n");
      bags.m_bag_list[1].m_item_list.push_back({uid, 100 + place, 1});
      worn[id - 1].m_list.push_back({place, uid, 5, 1, {{1, 1, 30}, {2, 1, 30}}});
    }
  }
  // The first pair fixes the element type for the braces that follow. Item 501, which the last
  // table asks for, is in neither bag.
  for (const auto& [name, rows] :
       {std::pair("Item", items),
        {"DeepHolyEquip", equips},
        {"DeepHolyEquipAdvance", advances},
        {"DeepHolyBase", bases},
        {"DeepHolyAdvance", stages},
        {"DeepHolyBaptizeDan", dans},
        {"DeepHolyBaptizeScore", std::string("ID Attri Score Lock\n1 10 2 1\n")},
        {"DeepHolyBaptizeExpend", std::string("Entry Dan RefineItem\n0 1 [[501,1]]\n")}})
    headless::config::setTable(name, rows);
  init_script();
  SessionManager::beginSession();
  headless::net::receive(bags);
  headless::net::receive(owned);
  // Within this loop the name places means a message and hides the constant used above.
  for (const auto& places : worn) headless::net::receive(places);
  // One round covers all holies, so the time is for twelve checks.
  for (auto _ : state)
    for (int64_t id : allHolies())
      if (hasRedDot(holyOf(id))) return state.SkipWithError("a holy is red");
  headless::config::clearTables();
}
BENCHMARK(redDotsOfAllDeepHolies);

}  // namespace
