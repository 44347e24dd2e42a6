/*
 * Times three screens of the day's routine: the red dot of the daily activities, the plan for
 * buying back missed resources, and the lists of accomplishments. All three clear the tables
 * before they write their own, then call begin for the layer, the session, the clock and the
 * player, and receive their data after it. Before the loop each one checks that the data lead to
 * the case it means to time, and gives up with an error if not.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "core/str.h"
#include "core/timer.h"
#include "features/achievements/LongTermGoalManager/LongTermGoalManager.h"
#include "features/daily/DailyTaskManager/DailyTaskManager.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManager.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/GuideManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "shared/start/SessionManager.h"

using namespace layer;
using headless::net::receive;

namespace {

// Sets a fixed server time, so that the results don't hang on the hour at which the benchmark
// runs.
void begin() {
  init_script();
  SessionManager::beginSession();
  timer::set_cur_ser_time(1704067200 + 13 * 3600);
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 80});
}

// 100 activities with three windows of time each, of which none has anything to claim or to do: the main menu
// asks all of them.
void redDotsOfTheDay(benchmark::State& state) {
  headless::config::clearTables();
  std::string activities = "ID Type Turn ActiveMAX Openaction SwitchId TimeType RedPoint\n",
              windows = "ID Oder TimeStart TimeEnd Week\n";
  msg::GS2U_sendCloseFuncIDList functions{{31}};
  msg::GS2U_DailyTaskSync progress;
  for (int64_t id = 101; id <= 200; ++id) {
    activities += str(id, ' ', id % 4 + 1, ' ', id, " 2 ", id + 500, " 170 1 1\n");
    // The three windows of activity 101 are rows of id 601: 20000 to 25000, 40000 to 45000 and
    // 60000 to 65000.
    for (int64_t number : {1, 2, 3})
      windows += str(id + 500, ' ', number, ' ', number * 20000, ' ', number * 20000 + 5000, " [1,3,5]\n");
    // The SwitchId of each activity must be among the functions, so 601 to 700 join the list.
    functions.m_funcID_list.push_back(id + 500);
    progress.m_daily_progress_list.push_back({id, 1});
  }
  headless::config::setTable("DailyActivityNew", activities);
  headless::config::setTable("FunctionFore", windows);
  begin();
  receive(functions);
  receive(msg::GS2U_ActivityOpenList{{{90}}});
  receive(progress);
  if (DailyTaskManager::isRed()) return state.SkipWithError("something waits");
  for (auto _ : state) benchmark::DoNotOptimize(DailyTaskManager::isRed());
}
BENCHMARK(redDotsOfTheDay);

// 30 resources with a million retrievals each. The bound diamonds are used up after 28 of them.
void planOfEverythingMissed(benchmark::State& state) {
  headless::config::clearTables();
  std::string resources = "ID FindType FindCost ConsumptionId FindOther\n", rewards = "Index\n";
  msg::GS2U_ResourseFindBackData all;
  for (int64_t id = 101; id <= 130; ++id) {
    resources += str(id, " 6 [[1,1,20],[2,0,10],[2,11,5]] 7 5000\n");
    rewards += str(id, '\n');
    // The million is split into two halves of 500'000.
    all.m_resList.push_back({id, {}, 500'000, 500'000});
  }
  headless::config::setTable("Recovery", resources);
  headless::config::setTable("RecoveryTsak", rewards);
  // Row 7 is the one that each resource names as its ConsumptionId.
  headless::config::setTable("ConsumptionTime", "ID Step CostCurrType CostCurrCons\n7 1 0 10\n");
  begin();
  receive(all);
  receive(msg::GS2U_currency_list{.m_currencyList = {{0, 350'000'000}, {11, 350'000'000}}});
  using namespace RetrieveResourcesManager;
  // A plan that breaks off after a few resources would be cheap to make, so fewer than 20 requests
  // count as a failure.
  if (planDiamonds(Paid::eachByItsOwn).requests.size() < 20) return state.SkipWithError("it ends early");
  for (auto _ : state) benchmark::DoNotOptimize(planDiamonds(Paid::eachByItsOwn));
}
BENCHMARK(planOfEverythingMissed);

// 3,000 accomplishments in seven categories: one category in its order, with the red dots of all of them and
// of its classes.
void categoryOfAccomplishments(benchmark::State& state) {
  using namespace LongTermGoalManager;
  headless::config::clearTables();
  std::string rows = "ID Page AttaVal Param\n";
  msg::GS2U_sendAttainmentReachList reached;
  for (int64_t id = 1; id <= 3000; ++id) {
    // As 7 and 4 share no factor, each category has entries in each class. Accomplishment 6 falls
    // into category 7, class 3, and accomplishment 9 into category 3, class 2.
    rows += str(id, " [", id % 7 + 1, ',', id % 4 + 1, "] 5 [[1,9]]\n");
    reached.m_reachList.push_back({id, id % 7 != 2});  // those of the third category wait
  }
  headless::config::setTable("AttainmentsNew", rows);
  begin();
  receive(reached);
  // Category 3 must have something waiting and category 7 nothing, as the flags above lay down.
  if (!waitsIn(3) || waitsIn(7)) return state.SkipWithError("other dots");
  for (auto _ : state) {
    for (int64_t category = 1; category <= 7; ++category) benchmark::DoNotOptimize(waitsIn(category));
    // Category 7 is the one put in order: its four classes hold 107 accomplishments each.
    for (int64_t number = 1; number <= 4; ++number) {
      benchmark::DoNotOptimize(waitsIn(7, number));
      benchmark::DoNotOptimize(inOrder(7, number, false));
    }
  }
}
BENCHMARK(categoryOfAccomplishments);

}  // namespace
