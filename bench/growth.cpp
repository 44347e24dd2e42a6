/*
 * Measures how long it takes to find that no mount and no spirit needs a red dot. One pass over
 * the ids writes the rows of the tables and the record of owned mounts side by side, so that both
 * speak of the same ids. The script starts, the tables are set, a session begins and the bags
 * arrive over the network; the news about mounts is then handed straight to the Growth object. The
 * two questions are asked once as a check and then in the timed loop.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "features/companions/MountGrowthManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/GuideManager.h"
#include "schema/ItemBags.h"
#include "schema/MountGrowthManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// 120 mounts of which 60 are owned, 200 pieces of gear in store, places for skills with 180 to choose from,
// five of the forge and four bonds. Nothing can be done.
void dotsOfAllMounts(benchmark::State& state) {
  std::string base = "ID Name Open RareType Consume\n", stars = "ID Star NeedItem Skill\n",
              awakens = "ID Level NeedItem Skill\n", limits = "ID LevelMax StarMax AwakenMax\n",
              skills = "ID AssemblingType\n", gear = "ID Part LvLimit Type Score\n";
  msg::GS2U_MountNewUpdate owned;
  for (int id = 1; id <= 120; ++id) {
    base += str(id, " Mount 1 ", id % 4, " [[500,10]]\n");
    // Two rows for a mount: star 2, at which the owned ones stand, carries skills and no cost, and
    // star 3 has the cost. For id 7 they are "7 2 [] [[1,7],[1,7],[1,7]]" and "7 3 [[500,10]] []".
    stars += str(id, " 2 [] [[1,", id, "],[1,", id, "],[1,", id, "]]\n", id, " 3 [[500,10]] []\n");
    awakens += str(id, " 0 [] [1,", id, "]\n", id, " 1 [[501,10]] []\n");
    limits += str(id, " [90,100] [5,6] [5,6]\n");
    skills += str(id, " 1\n");
    if (id % 2) owned.m_list.push_back({.m_id = id, .m_level = 1, .m_star = 2});
  }
  msg::GS2U_item_bag_list bags{{{15, 300, 0, {}}, {16, 6, 0, {}}}};
  for (int id = 1; id <= 206; ++id) {
    // The comparison serves as the index: stacks 1 to 200 go to the first bag, 201 to 206 to the
    // second. Their items are 1001 to 1206, so the items 500, 501 and 502 named in the costs are
    // missing.
    bags.m_bag_list[id > 200].m_item_list.push_back({.m_id = id, .m_cfg_id = 1000 + id, .m_amount = 1});
    // The score equals the id of the stack, so the six pieces that are worn later, 201 to 206,
    // have higher scores than the 200 in store.
    gear += str(1000 + id, " ", id % 6 + 1, " 1 1 ", id, "\n");
  }
  init_script();
  // The first entry spells out the type of the pair; the others can then be plain braces.
  for (auto [name, text] :
       {std::pair<std::string_view, std::string>{"MountBaseNew", base},
        {"MountStarNew", stars},
        {"MountAwakenNew", awakens},
        {"MountReincarnation", limits},
        {"SkillBase", skills},
        {"MountEquip", gear},
        {"MountEqpStr", "Type Lv LvMax ItemConsume\n1 1 9 [[502,5]]\n"},
        {"MountLevelNew", "ID Exp\n1 100\n"},
        {"MountBreakNew", "ID MaxLv MaxBL\n0 10 3\n1 20 3\n"},
        {"MountSublimateNew", "ID MaxLv NeedItem\n1 9 [[502,10]]\n"},
        {"MountSoulLvNew", "ID MaxLv Exp\n5 9 100\n"},
        {"MountSkillOpensNew", "ID NeedLv\n1 9\n2 9\n3 9\n4 9\n5 9\n"},
        {"MntSkillMkCostNew", "ID NeedItem\n0 []\n"},
        {"MountJiBanNew2", "ID Lv Num\n1 1 99\n2 1 99\n3 1 99\n4 1 99\n"},
        {"MountExpItemNew", "ID Exp\n21 30\n22 100\n23 500\n"}})
    headless::config::setTable(name, text);
  SessionManager::beginSession();
  headless::net::receive(msg::GS2U_sendCloseFuncIDList{{82, 113, 163, 210, 211}});
  headless::net::receive(bags);
  Growth& mounts = MountGrowthManager::mounts;
  mounts.takeNews(msg::GS2U_ShoulingUpdate{{{.m_lv = 5}}});
  mounts.takeNews(owned);
  msg::GS2U_ShoulingSkillUpdate places;
  msg::GS2U_ShoulingEqUpdate worn;
  for (int place = 1; place <= 5; ++place) places.m_skills.push_back({.m_pos = place});
  for (int place = 1; place <= 6; ++place) worn.m_eqs.push_back({place, 200 + place});
  // Replaces the first of the five places, which so far had a position and nothing else, by one
  // with a skill.
  places.m_skills[0] = {.m_pos = 1, .m_id = 1, .m_skill_idx = 1};
  mounts.takeNews(places);
  mounts.takeNews(worn);
  if (mounts.hasRedPoint() || mounts.spiritIsRed()) state.SkipWithError("something can be done");
  // The second question is asked because the first says no; a yes from hasRedPoint() would leave
  // spiritIsRed() out of the measured time.
  for (auto _ : state) benchmark::DoNotOptimize(mounts.hasRedPoint() || mounts.spiritIsRed());
  headless::config::clearTables();
}
BENCHMARK(dotsOfAllMounts);

}  // namespace
