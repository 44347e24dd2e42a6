/*
 * Measures three moments of the wars between servers: the news of a season, the list of fighters,
 * and the question for red dots on the world server's screen. Each starts from cleared tables, a
 * started script and a new session, then sets what it needs. The first two time how a record is
 * handled, the last a question without news. The checks of the number of steps and of the red dot
 * turn a setup that doesn't fit into an error.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "headless/Screens.h"
#include "schema/GuideManager.h"
#include "schema/HolyWarRelicsManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/WorldServer.h"
#include "shared/start/SessionManager.h"

using namespace layer;
using namespace BorderInvasionManager;

namespace {

// Benchmarks run in one process, so tables set by an earlier one are removed before the script
// starts.
void begin() {
  headless::config::clearTables();
  init_script();
  SessionManager::beginSession();
}

// A season begins. Each of its two tracks has 3,000 rows, of which 100 are for this season.
void newsOfASeason(benchmark::State& state) {
  begin();
  // The two tables have the same layout except for the name of the column with the points.
  for (const auto& [table, points] :
       {std::pair("BorderRankAward", "Rank"), {"BorderMertialAward", "Mertial"}}) {
    // Rows begin with the line break, so the text doesn't end with one. Level 2, season 3 and step
    // 7 give "100 3 70 [[0,1,20001,1,7]] [[0,2,0,1,7]] [] 0".
    std::string rows = str("WorldLevel Season ", points, " CommonAward HighAward AwardShow Mark");
    for (int64_t level = 0; level < 10; ++level)
      for (int64_t season = 1; season <= 3; ++season)
        for (int64_t step = 1; step <= 100; ++step)
          rows +=
              str("\n", level * 50, ' ', season, ' ', step * 10, " [[0,1,20001,1,", step, "]] [[0,2,0,1,",
                  step, "]] [] 0");
    headless::config::setTable(table, rows);
  }
  headless::config::setTable("BorderBattleBase", "ID SeasonLimit\n2109001 3");
  // 260 lies between the world levels 250 and 300 of the rows.
  const msg::GS2U_border_war_season_info news{1, 2, 260, 2};
  for (auto _ : state) {
    headless::net::receive(news);
    // What was sent in answer is thrown away, or the list could grow with the number of rounds.
    headless::net::sentRecords().clear();
  }
  // One world level and one season have 100 of the 3,000 rows; more would mean that rows of others
  // were taken in.
  if (track(conquest).steps.size() != 100) state.SkipWithError("other rows hold");
}
BENCHMARK(newsOfASeason)->Unit(benchmark::kMicrosecond);

// The list of those who have hurt the boss, drawn beside the fight.
void fightersOnABorder(benchmark::State& state) {
  begin();
  // The panel must be open before the news arrives, as the drawing is what is to be timed.
  BorderBattlePanel.Open();
  msg::GS2U_BorderBossRankSync news{.m_rank = 30, .m_damage = 700'000};
  // The damage falls by one from rank to rank, so the list arrives in order, and rank 3 alone has
  // the award.
  for (int64_t rank = 1; rank <= 200; ++rank)
    news.m_rank_list.push_back(
        {.m_rank = rank,
         .m_name = str("Player ", rank),
         .m_damage = 1'000'000 - rank,
         .m_isAward = rank == 3,
         .m_playerID = rank});
  for (auto _ : state) headless::net::receive(news);
  headless::closeScreens();
}
BENCHMARK(fightersOnABorder)->Unit(benchmark::kMicrosecond);

// The main menu asks whether any tab of the world server's screen is red: all are open, with two tracks of
// 100 steps and 20 invitations, and nothing can be taken.
void worldServerIsRed(benchmark::State& state) {
  begin();
  std::string conquests = "WorldLevel Season Rank", honors = "WorldLevel Season Mertial";
  // The first steps are at 100 and 50 points.
  for (int64_t step = 1; step <= 100; ++step) {
    conquests += str("\n1 1 ", 100 * step);
    honors += str("\n1 1 ", 50 * step);
  }
  headless::config::setTable("BorderRankAward", conquests);
  headless::config::setTable("BorderMertialAward", honors);
  headless::net::receive(
      msg::GS2U_sendCloseFuncIDList{.m_funcID_list = {266, 274, 283, 319, 320, 330, 333, 340, 361}});
  msg::GS2U_ActivityOpenList switches;
  // A tab that isn't open could be passed over without its questions, so a tab added to the screen
  // may need its ids here and in the list above.
  for (int64_t id : {208, 218, 227, 262, 263, 441, 444, 451, 460}) switches.m_activity_list.push_back({id});
  headless::net::receive(switches);
  headless::net::receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 9});
  headless::net::receive(
      msg::GS2U_border_war_season_info{.m_season_end_time = 4'000'000'000, .m_world_lv = 1, .m_season = 1});
  // 50 and 20 points stay below the first steps of 100 and 50, so neither track has a reward to
  // take.
  headless::net::receive(msg::GS2U_border_war_bp_info{.m_conquerValue = 50, .m_honorValue = 20});
  msg::GS2U_InviteUnionList invitations;
  for (int64_t server = 1; server <= 20; ++server)
    invitations.m_info_list.push_back({server, "12_Oakham", "Tom"});
  headless::net::receive(invitations);
  headless::net::receive(msg::GS2U_HolyWarLimitSync{.m_curse = 1'000'000});
  if (WorldServerManager::panel.hasRedPoint()) state.SkipWithError("something can be taken");
  for (auto _ : state) benchmark::DoNotOptimize(WorldServerManager::panel.hasRedPoint());
}
BENCHMARK(worldServerIsRed);

}  // namespace
