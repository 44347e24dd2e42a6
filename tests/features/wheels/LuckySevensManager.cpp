/*
 * Plays the game of ten cards in activity 45, from shuffling and drawing to resetting and taking
 * the rewards for sevens. runs tells the activity and tellCards the player's state; in a drawn
 * pair the first number is the card and the second the prize, where 0 is a seven. The answer to a
 * draw doesn't turn the card: it makes the game ask for the state, and tellCards has to bring
 * that.
 */
#include "features/wheels/LuckySevensManager.h"

#include "core/eventHub.h"
#include "core/timer.h"
#include "headless/Networker.h"
#include "schema/LuckySevensManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/start/TimeManager.h"
#include "tests/Game.h"

using namespace LuckySevensManager;

namespace {

constexpr std::string_view panel = "DragonGod777MainPanel", menu = "NewMainMenuPanel";

struct SevenCards : InGame {
  SevenCards() {
    opens({86});
    ServerSwitchManager::setSwitch(12, true);
    table("Item", "ID Name\n5 Potion\n6 Shield\n1011 Diamonds");
  }
  // After a login the server tells the player's cards before the activity.
  void tellCards(const decltype(msg::ActivityPlayerRecord::m_player777)& cards) {
    receive(msg::GS2U_updatePlayerActivityData{{.m_id = 45, .m_player777 = cards}});
  }
  // Entry 3 has no condition and is a prize on a card, while 8 and 9 are rewards for 2 and 3
  // sevens. Whatever was sent meanwhile is forgotten, so that the tests meet their own requests.
  void runs() {
    receive(msg::GS2U_sendActivityBaseListEx{
        0,
        {{.m_id = 45,
          .m_type = 110,
          .m_teamName = "Sevens",
          .m_activityList = {
              {.m_id = 3, .m_itemList = {{5, 2}}},
              {.m_id = 8, .m_condition_list = {{0, 2}}, .m_itemList = {{6, 4}}},
              {.m_id = 9, .m_condition_list = {{0, 3}}, .m_itemList = {{6, 9}}}}}}});
    tick(1);
    forgetSent();
  }
};

TEST_F(SevenCards, AreDrawnOnceShuffled) {
  runs();
  EXPECT_TRUE(isRed(45));
  press(menu, "Sevens");
  EXPECT_FALSE(sees(panel, "Cards"));
  press(panel, "Btn_Shuffle");
  EXPECT_FALSE(isRed(45));
  press(panel, "Card 4");
  // Pressed before the answer to card 4, so it sends nothing.
  press(panel, "Card 5");
  EXPECT_EQ(sent<msg::U2GS_Card777DrawReq>().m_show_index, 4);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_Card777DrawRet{});
  EXPECT_EQ(sent<msg::U2GS_getPlayerActivityData>().m_id, 45);
  EXPECT_TRUE(headless::net::isWaiting()) << "until the new state is there";
  tellCards({.m_select_list = {{4, 3}, {7, 0}}});
  EXPECT_EQ(column(panel, "Cards", "Text"), "Card 1|Card 2|Card 3||Card 5|Card 6|7|Card 8|Card 9|Card 10");
  EXPECT_ANY_THROW(press(panel, "Btn_Reset")) << "none is free";
  tellCards({.m_free_reset_times = 1, .m_select_list = {{4, 3}}});
  press(panel, "Btn_Reset");
  EXPECT_EQ(sent<msg::U2GS_Card777ResetReq>().m_ac_id, 45);
  receive(msg::GS2U_Card777ResetRet{});
  tellCards({});
  EXPECT_TRUE(sees(panel, "Btn_Shuffle"));
}

TEST_F(SevenCards, EarnRewards) {
  tellCards({.m_select_list = {{1, 0}, {2, 3}, {9, 0}}});
  runs();
  press(menu, "Sevens");
  EXPECT_EQ(read(panel, "Sevens"), "Sevens: 2");
  EXPECT_TRUE(isRed(45));
  EXPECT_ANY_THROW(press(panel, "Awards/1/Btn_Take"));
  // Two sevens have earned reward 8, and a reset would drop it, so the game asks first even though
  // the reset is free.
  tellCards({.m_free_reset_times = 1, .m_select_list = {{1, 0}, {2, 3}, {9, 0}}});
  press(panel, "Btn_Reset");
  EXPECT_TRUE(sentNothing()) << "the reward would be lost";
  tick();
  press("NewConfirm", "Buttons/0");
  press(panel, "Awards/0/Btn_Take");
  EXPECT_EQ(sent<msg::U2GS_GetCard777SpecAwardReq>().m_award_index, 8);
  receive(msg::GS2U_GetCard777SpecAwardRet{});
  tick(1);
  EXPECT_EQ(read("CommonAnim", "Count"), "4");
}

TEST_F(SevenCards, WaitForWhatIsNewOnceADay) {
  runs();
  setShuffled(45, true);
  List<decltype(msg::ActivityPlayerRecord::m_player777.m_select_list)::value_type> ten;
  // All ten are drawn and none is a seven, so nothing is left to do until a free reset comes.
  for (int64_t i = 1; i <= 10; ++i) ten.push_back({i, 3});
  tellCards({.m_select_list = ten});
  EXPECT_FALSE(isRed(45));
  tellCards({.m_free_reset_times = 1, .m_select_list = ten});
  EXPECT_TRUE(isRed(45));
  press(menu, "Sevens");
  EXPECT_FALSE(isRed(45));
  timer::set_cur_ser_time(timer::time() + 86400);
  EXPECT_TRUE(isRed(45));
  // The later time alone made it red again; with the event for the new day, the open screen counts
  // as looked at.
  eventHub::emit(TimeManager::newDay);
  EXPECT_FALSE(isRed(45)) << "they still look at it";
  press(panel, "Btn_Quit");
  ServerSwitchManager::setSwitch(12, false);
  openScreen(45);
  EXPECT_FALSE(isOpen(panel));
  EXPECT_EQ(floatTexts(), "This isn't open.");
}

}  // namespace
