/*
 * Checks, without opening a page, how an activity and the player's progress turn into rows and a
 * dot. ActivityKind::of picks the rules by m_type, so the same kind of list can behave differently
 * from test to test. Mostly m_commit_list holds what was done and m_reached_list how often an
 * entry was claimed, and the state of a row follows from these two with the entry's target and
 * limit. The tests change one of these at a time and read the rows again.
 */
#include "features/promotions/activityEntries.h"

#include "core/timer.h"
#include "features/promotions/PromotionCenterManager.h"
#include "headless/Clock.h"
#include "shared/player/DayMarks.h"
#include "tests/Game.h"

namespace {

using namespace PromotionCenterManager;

constexpr double noon = 1'700'049'600;

struct Entries : InGame {
  Entries() {
    at(noon);
    table("rebate", "ID moneyProportion\n10744 1000\n");
  }
  static void at(double time) {
    // Both clocks are set together, so that the program's own time and the server's time agree.
    headless::clock::set(time);
    timer::set_cur_ser_time(time);
  }

  // The rows as they show: the place of each in the server's list, and the first letter of its state.
  static std::string shown(const Activity& activity, const Player& player) {
    // The state of a row is the index into these letters, so they have to keep the order of the
    // states.
    constexpr std::string_view letters = "cold";  // claimable, open, limit reached, done
    std::string all;
    for (const Row& row : ActivityKind::of(activity.m_type).rows(activity, player))
      all += str(all.empty() ? "" : " ", row.index, letters.substr(row.state, 1));
    return all;
  }
  static ActivityKind::Dot dot(const Activity& activity, const Player& player) {
    return ActivityKind::of(activity.m_type).dot(activity, player);
  }
};

Entry entry(int64_t id, int64_t condition, int64_t target, const List<int64_t>& limit = {}, int64_t vip = 0) {
  return {.m_id = id, .m_condition_list = {{condition, target, 0}}, .m_limit = limit, .m_vip_limit = vip};
}

TEST_F(Entries, EachRechargePaysForTheHighestRewardThatIsLeft) {
  Activity told{
      .m_id = 3,
      .m_type = 1,
      .m_activityList = {entry(1, 4, 500), entry(2, 4, 100), entry(3, 4, 300, {1, 1})}};
  // Each recharge pays for one reward: 600 takes the 500, 150 takes the 100, and 50 is too small
  // for any. The 350 belongs to condition 5, so the reward of 300 stays open.
  Player player{.m_id = 3, .m_commit_list = {{4, 50}, {4, 150}, {4, 600}, {5, 350}}};
  EXPECT_EQ(shown(told, player), "0c 1c 2o");
  player.m_commit_list = {{4, 350}};
  EXPECT_EQ(shown(told, player), "2c 0o 1o");
  // Entry 3 has used its single claim, so the 350 falls through to the next lower reward, the 100.
  // That one was claimed 7 times and is offered again.
  player.m_reached_list = {{3, 1}, {2, 7}};
  EXPECT_EQ(shown(told, player), "1c 0o 2d") << "without a limit it can always be had again";
}

TEST_F(Entries, RewardsOfAHigherVipLevelShowOnceOneBesideThemIsReached) {
  Activity told{
      .m_id = 3,
      .m_type = 1,
      .m_activityList = {entry(1, 5, 2), entry(2, 6, 2, {0, 1}, 5), entry(3, 7, 2, {0, 1}, 5)}};
  Player player{.m_id = 3, .m_commit_list = {{5, 1, 0}}};
  EXPECT_EQ(shown(told, player), "0o");
  // Each reached entry opens the next one: condition 5 shows entry 2, while entry 3 stays hidden
  // until condition 6 is reached too.
  player.m_commit_list = {{5, 2, 0}};
  EXPECT_EQ(shown(told, player), "0c 1o");
  player.m_commit_list = {{5, 1, 2}, {6, 2, 0}};
  EXPECT_EQ(shown(told, player), "1c 2o 0l") << "the first one's limit is reached";
  told.m_activityList[0].m_vip_limit = 5;
  EXPECT_EQ(shown(told, player), "1c 2o") << "nothing opens the first one";
  player.m_reached_list = {{2, 1}};
  EXPECT_EQ(shown(told, player), "2o 1d");
}

TEST_F(Entries, WhoHasNoTicketCanBuyOneForAWhileAndDoesNotSeeItAfterwards) {
  Activity told{
      .m_id = 3,
      .m_type = 10,
      .m_startTime = int64_t(noon) - 100,
      .m_activityList = {entry(1, 5, 2), entry(2, 5, 1)}};
  // The first value counts seconds from the start, which was at noon - 100, so the sale ends at
  // noon + 50. The second counts hours from there: after 2 * 3600 = 7200 seconds the rows vanish
  // for those without a ticket.
  told.m_ticket_list = {{.m_limit_timestamp = 150, .m_over_time = 2}};
  Player player{.m_id = 3, .m_commit_list = {{5, 1}}};
  EXPECT_EQ(shown(told, player), "1c 0o");
  EXPECT_TRUE(dot(told, player).red) << "it is new today that the ticket is sold";
  at(noon + 50);
  EXPECT_FALSE(dot(told, player).red) << "nor can anything be claimed without it";
  EXPECT_EQ(shown(told, player), "1c 0o");
  at(noon + 50 + 7200);
  EXPECT_EQ(shown(told, player), "");
  player.m_ticket_list = {{true}};
  EXPECT_EQ(shown(told, player), "1c 0o");
  EXPECT_TRUE(dot(told, player).red);
}

TEST_F(Entries, LoginsPayEachTimeThatTheTargetIsReachedAnew) {
  Activity told{
      .m_id = 3, .m_type = 12, .m_activityList = {entry(1, 5, 100, {1, 2}), entry(2, 6, 0, {0, 1})}};
  // 250 holds the target of 100 twice and one claim is used, so one is left. Entry 2 has the
  // target 0, yet it stays open until its progress is at least 1.
  Player player{.m_id = 3, .m_commit_list = {{5, 250}, {6, 0}}, .m_reached_list = {{1, 1}}};
  EXPECT_EQ(shown(told, player), "0c 1o");
  player.m_reached_list = {{1, 2}};
  EXPECT_EQ(shown(told, player), "1o 0d");
  // With 0 in front, the 2 no longer ends the row: after two claims it is open, and at 300 a third
  // claim is due.
  told.m_activityList[0].m_limit = {0, 2};
  EXPECT_EQ(shown(told, player), "0o 1o");
  player.m_commit_list = {{5, 300}, {6, 1}};
  EXPECT_EQ(shown(told, player), "0c 1c");
}

TEST_F(Entries, HolidayPayIsRedForTodayAndLaterDays) {
  Activity told{.m_id = 3, .m_type = 13, .m_pay_list = {{1}, {3}, {2}}};
  // The rows refer to places in the activity's list, where pay 3 stands before pay 2, while the
  // player's list is sorted by number. Pay 1 can be claimed here, but that alone doesn't make the
  // dot red.
  Player player{.m_id = 3, .m_holiday_pay_list = {{1, false, 1, 0}, {2, true, 2, 0}, {3, false, 0, 0}}};
  EXPECT_EQ(shown(told, player), "1o 2d 0c");
  EXPECT_FALSE(dot(told, player).red);
  player.m_holiday_pay_list[1].m_reset_times = 1;
  EXPECT_TRUE(dot(told, player).red) << "it can be had once more";
  player.m_holiday_pay_list = {{3, false, 1, 0}};
  EXPECT_TRUE(dot(told, player).red);
}

TEST_F(Entries, ClaimedDragonTasksHaveUsedUpWhatWasDone) {
  struct Case {
    List<int64_t> limit;
    int64_t condition, target, progress, claims;
    std::string_view state;
  };
  // With a first limit value of 1 or 0, claims use up progress under condition 1: 15 with one
  // claim leaves 5 of the needed 10, 20 leaves 10, and 60 with five claims leaves 10. With 2 in
  // front nothing is used up, so 15 is still enough after a claim. Condition 2 compares whole
  // money, 95 rounded up to 10 and 99 rounded down to 9. Condition 4 uses up nothing either: 60
  // still counts after five claims.
  const Case cases[] = {
      {{1, 3}, 1, 10, 15, 0, "0c"},  {{1, 3}, 1, 10, 15, 1, "0o"}, {{1, 3}, 1, 10, 20, 1, "0c"},
      {{1, 3}, 1, 10, 90, 3, "0d"},  {{2, 3}, 1, 10, 15, 1, "0c"}, {{0, 0}, 1, 10, 15, 1, "0o"},
      {{0, 0}, 1, 10, 60, 5, "0c"},  {{1, 1}, 2, 95, 99, 0, "0o"},  // shows as 10 in money, with 9 paid
      {{1, 1}, 2, 95, 100, 0, "0c"}, {{0, 0}, 4, 60, 60, 5, "0c"},
  };
  for (const auto& [limit, condition, target, progress, claims, state] : cases) {
    const Activity told{.m_id = 3, .m_type = 103, .m_activityList = {entry(1, condition, target, limit)}};
    const Player player{.m_id = 3, .m_commit_list = {{condition, progress}}, .m_reached_list = {{1, claims}}};
    EXPECT_EQ(shown(told, player), state) << condition << " " << progress << " " << claims;
  }
}

TEST_F(Entries, DragonTasksAreDoneWithTheOneThatCountsThem) {
  const Activity told{
      .m_id = 3, .m_type = 109, .m_activityList = {entry(1, 5, 2, {1, 1}), entry(2, 49, 1, {1, 1})}};
  Player player{.m_id = 3, .m_commit_list = {{5, 2}}};
  EXPECT_TRUE(dot(told, player).red);
  // Entry 2, whose condition is 49, decides for the whole activity: once it is claimed the dot
  // goes out, although entry 1 has met its target and isn't claimed.
  player.m_commit_list = {{5, 2}, {49, 1}}, player.m_reached_list = {{2, 1}};
  EXPECT_FALSE(dot(told, player).red || dot(told, player).orNew) << "whatever else waits";
  EXPECT_TRUE(dot(told, {}).orNew) << "nobody has told how far the player is";
}

TEST_F(Entries, RechargeRewardsSparkleUntilTheFirstIsTaken) {
  const Activity told{.m_id = 3, .m_type = 101, .m_recharge_list = {{7, 60}, {8, 300}}};
  EXPECT_TRUE(dot(told, {}).red && dot(told, {}).effect);
  // The mark ends in the activity's id. It puts out the red for today but leaves the effect, which
  // lasts until a reward is taken.
  ServerValueManager::markToday("PCNew_Lottrey3");
  EXPECT_TRUE(!dot(told, {}).red && dot(told, {}).effect);
  Player player{.m_id = 3, .m_recharge = 60};
  EXPECT_EQ(shown(told, player), "0c 1o");
  EXPECT_TRUE(dot(told, player).red);
  player.m_recharge_list = {{7, 1}};
  EXPECT_EQ(shown(told, player), "1o 0d");
  EXPECT_FALSE(dot(told, player).red || dot(told, player).effect);
}

TEST_F(Entries, SoManyDrawsHaveTheirReward) {
  Activity told{.m_id = 3, .m_type = 115};
  told.m_fireworks.m_condPara = {{1, 5}, {2, 9}};
  Player player{.m_id = 3};
  EXPECT_FALSE(dot(told, player).red || dot(told, player).orNew);
  player.m_playerFireworks = {.m_total_times = 5};
  EXPECT_EQ(shown(told, player), "0c 1o");
  EXPECT_TRUE(dot(told, player).red);
  player.m_playerFireworks.m_cond_award_list = {1};
  // Unlike in the tests above, a claimed row keeps its place here and doesn't move behind the open
  // one.
  EXPECT_EQ(shown(told, player), "0d 1o");
  EXPECT_TRUE(!dot(told, player).red && dot(told, player).orNew);
}

TEST_F(Entries, LimitsAreTold) {
  for (int64_t key = 1; key <= 9; ++key) text(str("YYHD_LimitDes", key), str(key, ": {0} {1}"));
  text("AutoExport1803", "always");
  std::string all;
  // The first value and the amounts that aren't zero choose the text together: {1, 0, 4} takes
  // text 1 with the 4 alone, {2, 3, 4} takes text 5 with both. With a single amount the {1} stays
  // unfilled. No amounts, an unknown first value or an empty list give an empty text.
  for (const List<int64_t>& limit :
       {List<int64_t>{1, 0, 4}, {2, 3, 4}, {3, 3}, {4}, {1, 0, 0}, {5, 1, 1}, {}})
    all += limitText(limit) + "|";
  EXPECT_EQ(all, "1: 4 {1}|5: 3 4|9: 3 {1}|always||||");
}

}  // namespace
