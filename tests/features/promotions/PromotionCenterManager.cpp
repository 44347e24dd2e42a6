/*
 * Checks how the server's messages change the stored activities and the player's progress, and
 * what the lookups then return. Activities come from two sides, each with its own message, and a
 * message for group 0 replaces its side while one for another group only updates or adds. The last
 * test follows an action from the request through the answer to the new counts that let the player
 * act again.
 */
#include "features/promotions/PromotionCenterManager.h"

#include "core/eventHub.h"
#include "core/timer.h"
#include "headless/Networker.h"
#include "tests/Game.h"

namespace {

using namespace PromotionCenterManager;

TEST_F(InGame, ActivitiesAreKeptUntilTheServerTellsAllOfTheirSide) {
  receive(msg::GS2U_sendActivityBaseList{
      0, {{.m_id = 5, .m_type = 8, .m_teamType = 1}, {.m_id = 3, .m_type = 8, .m_teamType = 2}}});
  receive(msg::GS2U_sendActivityBaseListEx{0, {{.m_id = 9, .m_type = 113}}});
  EXPECT_EQ(activityIdsOfType(8), (List<int64_t>{5, 3})) << "as they came";

  // Activity 3 is updated in its place and 4 is appended. Activity 5 belongs to group 1 and isn't
  // touched.
  receive(msg::GS2U_sendActivityBaseList{
      2, {{.m_id = 3, .m_type = 8, .m_teamName = "Harvest"}, {.m_id = 4, .m_type = 8}}});
  EXPECT_EQ(activityIdsOfType(8), (List<int64_t>{5, 3, 4})) << "one group was told";
  EXPECT_EQ(activity(3)->m_teamName, "Harvest");

  // Group 0 stands for the whole side, so 3 and 5 go. Activity 9 came by the other message and
  // remains.
  receive(msg::GS2U_sendActivityBaseList{0, {{.m_id = 4, .m_type = 8}}});
  EXPECT_TRUE(!activity(3) && activity(4) && activity(9)) << "the other side stays";
}

TEST_F(InGame, OfAKindTheOneThatRunsCounts) {
  timer::set_cur_ser_time(100);
  // At time 100 both ends count as running, as runsToo begins and ends at that second. Of two that
  // run the later wins, then one still to come, then one that is over; without any of the kind an
  // empty activity with id 0 results.
  const Activity runs{.m_id = 1, .m_type = 8, .m_startTime = 90, .m_endTime = 110},
      runsToo{.m_id = 2, .m_type = 8, .m_startTime = 100, .m_endTime = 100},
      next{.m_id = 3, .m_type = 8, .m_startTime = 101, .m_endTime = 200},
      before{.m_id = 4, .m_type = 8, .m_startTime = 50, .m_endTime = 99}, other{.m_id = 5, .m_type = 9};
  const std::pair<List<Activity>, int64_t> cases[] = {
      {{runs, next, before, other}, 1},
      {{before, runs, runsToo, next}, 2},
      {{next, before}, 3},
      {{before, other}, 4},
      {{other}, 0}};
  for (const auto& [told, id] : cases) {
    receive(msg::GS2U_sendActivityBaseList{0, told});
    EXPECT_EQ(currentActivity(8).orEmpty().m_id, id);
  }
}

TEST_F(InGame, ThePlayersProgressIsThatOfTheLatestNews) {
  std::string heard;
  auto record = eventHub::subscribe("GS2U_updatePlayerActivityData", [&](const Value& told) {
    heard += str(told.as<msg::GS2U_updatePlayerActivityData>().m_id, " ");
  });
  auto any = eventHub::subscribe(changed, [&] { heard += "changed "; });
  receive(msg::GS2U_sendActivityPlayerList{{{.m_id = 5, .m_reached_list = {{1, 2}, {4, 3}}}}});
  EXPECT_EQ(timesClaimed(*playerIn(5), 4), 3);
  EXPECT_EQ(timesClaimed(*playerIn(5), 9), 0);
  msg::GS2U_updatePlayerActivityData news;
  news.m_id = 5, news.m_reached_list = {{4, 7}};
  receive(news);
  EXPECT_EQ(timesClaimed(*playerIn(5), 4), 7);
  EXPECT_FALSE(playerIn(6));
  // The full list causes only the general event. A single update first sends its own event with
  // the id and then the general one.
  EXPECT_EQ(heard, "changed 5 changed ");
}

TEST_F(InGame, AfterAGoodAnswerThePlayerIsHeldUpUntilThatActivityHasItsNewCounts) {
  auto tells = [this](int64_t id) {
    msg::GS2U_updatePlayerActivityData news;
    news.m_id = id;
    receive(news);
  };
  receive(msg::GS2U_sendActivityBaseList{0, {{.m_id = 5, .m_type = 3}, {.m_id = 7, .m_type = 3}}});
  EXPECT_TRUE(requestAction(5, buy, 1));
  receive(msg::GS2U_activityActionRet{{5, buy, 1, 1}, 0});
  EXPECT_FALSE(requestAction(5, buy, 1));
  // News of another activity must not end the wait, or the player could buy again on the old
  // counts of activity 5.
  tells(7);
  EXPECT_TRUE(headless::net::isWaiting());
  tells(5);
  EXPECT_FALSE(headless::net::isWaiting());

  tick(1);
  EXPECT_TRUE(requestAction(5, buy, 1));
  // Any result but 0 is a refusal. No new counts follow it, so the wait ends at once.
  receive(msg::GS2U_activityActionRet{{5, buy, 1, 1}, 3});
  EXPECT_FALSE(headless::net::isWaiting()) << "it was refused";
}

}  // namespace
