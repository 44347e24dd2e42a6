#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "features/assistant/HostJob.h"
#include "features/equipment/EquipManager.h"
#include "features/start/MsgManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/ItemBagBaseClass.h"
#include "schema/PlayerInfo.h"

namespace {

// What the assistant smelts every minute: of 500 pieces in the bag, while 13 are worn.
void piecesToSmelt(benchmark::State& state) {
  constexpr int64_t places = 13, held = 500;
  std::string items = "ID ItemType DetailedType DetailedType3 Order\n";
  for (int64_t place = 1; place <= places; ++place) items += str(place, " 8 ", place, " 1004 3\n");
  headless::config::setTable("Item", items);
  init_script();
  MsgManager::initGlobalMsg();
  headless::net::receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004, .m_level = 80});
  msg::GS2U_item_bag_list bags;
  bags.m_bag_list = {{1, 600, 0, {}}, {9, 20, 0, {}}};
  for (int64_t id = 1; id <= held; ++id) bags.m_bag_list[0].m_item_list.push_back({id, 1 + id % places, 1});
  for (int64_t place = 1; place <= places; ++place)
    bags.m_bag_list[1].m_item_list.push_back({1000 + place, place, 1});
  headless::net::receive(bags);
  for (auto _ : state) benchmark::DoNotOptimize(EquipManager::toSmelt());
  headless::config::clearTables();
}
BENCHMARK(piecesToSmelt);

// The list of 320 bosses, among which the player may choose, as the assistant asks for it each second.
void bossesToHunt(benchmark::State& state) {
  std::string maps = "ID OpenControl MapType MonsterBorn LvLimit\n";
  for (int64_t map = 1; map <= 32; ++map) {
    std::string bosses, limits;
    for (int64_t boss = 0; boss < 10; ++boss) {
      bosses += str(boss ? "," : "", "[0,", map * 100 + boss, ']');
      limits += str(boss ? "," : "", "200");
    }
    maps += str(map, " 1 [1] [", bosses, "] [", limits, "]\n");
  }
  headless::config::setTable("Demon", maps);
  init_script();
  MsgManager::initGlobalMsg();
  headless::net::receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004, .m_level = 80});
  constexpr int64_t ownDemons = 5, all = 320;
  if (AiFridayHost::chosen(ownDemons).size() != all) state.SkipWithError("not all are listed");
  for (auto _ : state) benchmark::DoNotOptimize(AiFridayHost::chosen(ownDemons));
  headless::config::clearTables();
}
BENCHMARK(bossesToHunt);

}  // namespace
