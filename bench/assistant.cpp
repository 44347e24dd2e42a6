/*
 * Times three parts of the assistant's regular work: choosing pieces to smelt, listing the bosses
 * to hunt and searching through the jobs. Each benchmark writes its configuration tables as text,
 * starts the layer and a session, plays the server by feeding in messages, and only then enters
 * the timed loop. The two about bosses and jobs share logInAmongBosses for that preparation.
 * Tables outlive a benchmark, so each one clears them when it is done.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/JobRunner.h"
#include "features/bosses/bossEntries.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/AshuraManager.h"
#include "schema/BossHuntManager.h"
#include "schema/DemonSquareManager.h"
#include "schema/DuelManager.h"
#include "schema/DungeonHubManager.h"
#include "schema/FlameDemonManager.h"
#include "schema/ItemBags.h"
#include "schema/MeleeManager.h"
#include "schema/PlayerInfo.h"
#include "schema/QuizManager.h"
#include "schema/RingFightManager.h"
#include "schema/ServerValueManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// What the assistant smelts every minute: of 500 pieces in the bag, while 13 are worn.
void piecesToSmelt(benchmark::State& state) {
  constexpr int64_t places = 13, held = 500;
  std::string items = "ID ItemType DetailedType DetailedType3 Order\n";
  // The third column repeats the id, so that the 13 items differ in it and pieces of all 13 turn
  // up in the bag.
  for (int64_t place = 1; place <= places; ++place) items += str(place, " 8 ", place, " 1004 3\n");
  headless::config::setTable("Item", items);
  init_script();
  SessionManager::beginSession();
  headless::net::receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004, .m_level = 80});
  msg::GS2U_item_bag_list bags;
  bags.m_bag_list = {{1, 600, 0, {}}, {9, 20, 0, {}}};
  // The item ids go round from 1 to 13: piece 12 is item 13, piece 13 is item 1 again.
  for (int64_t id = 1; id <= held; ++id) bags.m_bag_list[0].m_item_list.push_back({id, 1 + id % places, 1});
  // The worn pieces take the ids 1001 to 1013, clear of the 1 to 500 in the bag.
  for (int64_t place = 1; place <= places; ++place)
    bags.m_bag_list[1].m_item_list.push_back({1000 + place, place, 1});
  headless::net::receive(bags);
  for (auto _ : state) benchmark::DoNotOptimize(EquipManager::piecesToSmelt());
  headless::config::clearTables();
}
BENCHMARK(piecesToSmelt);

constexpr int64_t bosses = 320;
// Writes 320 / 10 = 32 maps with ten bosses each and logs a player in. Map 3 gets the bosses 300
// to 309, as [[0,300],[0,301],...], and a list of ten limits in the same order.
void logInAmongBosses() {
  std::string maps = "ID OpenControl MapType MonsterBorn LvLimit\n";
  for (int64_t map = 1; map <= bosses / 10; ++map) {
    std::string born, limits;
    for (int64_t boss = 0; boss < 10; ++boss) {
      born += str(boss ? "," : "", "[0,", map * 100 + boss, ']');
      limits += str(boss ? "," : "", "200");
    }
    maps += str(map, " 1 [1] [", born, "] [", limits, "]\n");
  }
  headless::config::setTable("Demon", maps);
  init_script();
  SessionManager::beginSession();
  headless::net::receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 1004, .m_level = 80});
}

// The bosses that the player may choose for the assistant, which asks for them each second.
void bossesToHunt(benchmark::State& state) {
  logInAmongBosses();
  constexpr int64_t ownDemons = 5;
  // A shorter list would flatter the result. After SkipWithError the loop runs no round at all,
  // but the tables are still cleared.
  if (JobRunner::wantedTargets(ownDemons).size() != bosses) state.SkipWithError("not all are listed");
  for (auto _ : state) benchmark::DoNotOptimize(JobRunner::wantedTargets(ownDemons));
  headless::config::clearTables();
}
BENCHMARK(bossesToHunt);

// The search through all jobs, once the server has told all that it needs. None of them can be played.
void searchForAJob(benchmark::State& state) {
  std::string rows = "ID Set\n";
  List<AssistantManager::JobSwitch> jobs;
  for (int64_t job = 1; job <= 25; ++job) {
    rows += str(job, " [[8,1],[9,1],[10,1],[11,1]]\n");
    jobs.push_back({job, true});
  }
  headless::config::setTable("HelperTrusteeshipNew", rows);
  logInAmongBosses();
  constexpr int64_t bounties = 78, escorts = 62;
  headless::net::receive(
      msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{bounties, 21}, {escorts, 99}}});
  for (auto _ : state) {
    // Each round needs a fresh start and fresh answers. They stay off the clock, so that only the
    // one call of eachSecond is timed.
    state.PauseTiming();
    JobRunner::start(jobs);
    headless::net::receive(msg::GS2U_DungeonTeamExpInfo{.m_maxFightCount = 1, .m_fightCount = 1});
    for (int64_t kind : {1, 4, 6}) {
      // The answer built here names no kind, so each question goes out right before its own
      // answer.
      BossHuntManager::askBosses(kind);
      headless::net::receive(msg::GS2U_sendDemonsMsg{.m_fatigue = 99});
    }
    headless::net::receive(msg::GS2U_GetArtiDungeonInfoResult{});
    headless::net::receive(msg::GS2U_GetBossWorldInfoResult{});
    headless::net::receive(msg::GS2U_RequesYanMoInfoRet{});
    headless::net::receive(msg::GS2U_MeleeState{});
    headless::net::receive(msg::GS2U_GetOneFightRet{});
    headless::net::receive(msg::GS2U_GetCroFightRingRet{});
    headless::net::receive(msg::GS2U_AshuraState{});
    headless::net::receive(msg::GS2U_RequestXOInfoRet{});
    headless::net::receive(msg::GS2U_ActiveExtendDungeonInfo{});
    // Records of what was sent would otherwise pile up from round to round.
    headless::net::sentRecords().clear();
    state.ResumeTiming();
    JobRunner::eachSecond();
  }
  // One more second, off the clock, after which the runner must be idle; if it is still busy, the
  // rounds haven't measured a search that ends.
  JobRunner::eachSecond();
  if (JobRunner::doing() != AssistantManager::idles) state.SkipWithError("it hasn't come to the end");
  headless::config::clearTables();
}
BENCHMARK(searchForAJob);

}  // namespace
