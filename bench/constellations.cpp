/*
 * Times the red dot of the constellations when nothing can be done, so that no early hit ends the
 * search. One pass over the constellations writes their table rows, their worn souls and the
 * matching bag entries together, which keeps the ids in step. The server's messages follow once
 * the session has begun: first what is open, then the bags, the properties of the pieces and the
 * constellations that refer to them.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "features/constellations/ConstellationManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/GuideManager.h"
#include "schema/ItemBags.h"
#include "schema/ServerSwitchManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// 12 constellations that wear 120 souls, and 300 in store; nothing can be done for any.
void redDotsOfAllConstellations(benchmark::State& state) {
  constexpr int64_t constellations = 12, places = 10;
  std::string items = "ID ItemType DetailedType Order BagType\n", equips = "ID BaseAttribute\n",
              bases = "ID Open Rank EquipLevel SeasonEquipLevel\n", stars = "ID Star StarMax NeedItem\n",
              guards = "ID GuardOrder GuardType\n", skills = "ID GuardStar\n",
              strengths = "ID Lv MaxLv NeedExp\n", lines = "ID Position Level LevelLimit Consume\n";
  msg::GS2U_item_bag_list bags;
  bags.m_bag_list = {{29, 500, 0, {}}, {30, 500, 0, {}}};
  msg::GS2U_constellation_equipment_info pieces;
  // Puts a piece into its bag and its properties into the other message under the same uid. Only
  // bags 29 and 30 are possible, as bag - 29 is the index into the list above.
  auto add = [&](int64_t bag, int64_t uid, int64_t item) {
    bags.m_bag_list[bag - 29].m_item_list.push_back({uid, item, 1});
    pieces.m_equipment_list.push_back({.m_uid = uid, .m_rand_prop = {1, 1, 1, 1}, .m_beyond_prop = {1, 1}});
  };
  for (int64_t place = 1; place <= places; ++place) {
    items += str(100 + place, " 49 ", place, " 1 29\n");
    equips += str(100 + place, " [1,1,1]\n");
  }
  // The store holds the same ten items, 101 to 110, that are worn, with the same properties, so it
  // offers nothing new.
  for (int64_t uid = 1; uid <= 300; ++uid) add(29, uid, 101 + uid % places);
  msg::GS2U_constellation_info owned;
  for (int64_t id = 1; id <= constellations; ++id) {
    // The row is finished after the loop over places. Constellation 1 becomes 1 1 1
    // [[1,1,9],...,[10,1,9]] [[1,9]].
    bases += str(id, " 1 1 [");
    // The rows ask for item 501, which lies in neither bag, so this cost can't be paid.
    stars += str(id, " 1 9 [501,1]\n");
    skills += str(id, " 0\n");
    for (int64_t guard = 1; guard <= 4; ++guard) guards += str(id, " ", guard, " 1\n");
    msg::GS2U_constellation_info::Constellation_list entry{.m_id = id, .m_star = 1};
    for (int64_t place = 1; place <= places; ++place) {
      bases += str(place > 1 ? "," : "", "[", place, ",1,9]");
      lines += str(id, " ", place, " 1 9 [501,1]\n");
      // Steps of 20 leave room for the ten places: constellation 1 wears 1021 to 1030, the next
      // 1041 to 1050.
      const int64_t uid = 1000 + 20 * id + place;
      add(30, uid, 100 + place);
      entry.m_star_soul.push_back({place, uid, 1, 1, 1, 1});
    }
    bases += "] [[1,9]]\n";
    owned.m_constellation_list.push_back(entry);
  }
  for (int64_t kind : {1, 2})
    for (int64_t level : {0, 1}) strengths += str(kind, " ", level, " 9 [[2,31,1]]\n");
  // The first pair is spelled out because it alone gives the list its element type; the braces
  // after it are converted to that.
  for (const auto& [name, rows] :
       {std::pair("Item", items),
        {"ConstellationEquip", equips},
        {"ConstellationBase", bases},
        {"ConstellationStar", stars},
        {"ConstellationGuard", guards},
        {"ConstellationSkill", skills},
        {"ConstellationStrength", strengths},
        {"ConstellationAwaken", lines},
        {"ConstellationBless", lines},
        {"ConstellationBlessPro", lines},
        {"ConstellationStrLimit", std::string("ID Number\n1 9\n")},
        {"ConstellationAttri", std::string("ID Order Attribute StarScore\n1 1 [[1,1]] 1\n")}})
    headless::config::setTable(name, rows);
  init_script();
  SessionManager::beginSession();
  headless::net::receive(msg::GS2U_sendCloseFuncIDList{{325, 371, 372, 375}});
  headless::net::receive(msg::GS2U_ActivityOpenList{{{436}, {470}, {471}, {474}}});
  headless::net::receive(bags);
  headless::net::receive(pieces);
  headless::net::receive(owned);
  // A closed feature might answer at once, and the loop would then time nothing of interest.
  if (!ConstellationManager::isOpen()) state.SkipWithError("constellations are closed");
  for (auto _ : state)
    if (ConstellationManager::isRed()) return state.SkipWithError("a constellation is red");
  headless::config::clearTables();
}
BENCHMARK(redDotsOfAllConstellations);

}  // namespace
