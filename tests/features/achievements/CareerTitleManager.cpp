/*
 * Tests the promotion to the next career title with a small table and a player of career 2. The
 * test is one long story: server messages change level, items and strength, and the checks look at
 * what can be taken, what is sent and what the screen shows. Later steps build on the state that
 * earlier ones left, so their order matters.
 */
#include "features/achievements/CareerTitleManager.h"

#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "schema/PlayerInfo.h"
#include "tests/Game.h"

using namespace CareerTitleManager;

namespace {

struct Promotions : InGame {
  Promotions() {
    // Index joins career and level: 2_1 is level 1 of career 2 and takes two of item 801, three of
    // item 802 and a strength of 500.
    table(
        "TitlePromotion",
        "Index StrengthLv HeadPic ConsumeItem Power name\n"
        "2_0 0 Page [] 0 Page\n"
        "2_1 1 Squire [[801,2],[802,3]] 500 Squire\n"
        "2_2 2 Knight [] 900 Knight\n"
        "3_1 1 Monk [] 0 Monk");
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_career = 2, .m_level = 80, .m_battleValue = 500});
    opens({177});
    forgetSent();
  }
};

TEST_F(Promotions, TakeItemsAndStrength) {
  own(801, 2);
  own(802, 3);
  EXPECT_FALSE(nextPromotion().can()) << "the server has yet to tell";
  EXPECT_EQ(ownPicture(), "Page");
  receive(msg::GS2U_PlayerTitleSync{.m_career = 2});
  EXPECT_TRUE(nextPromotion().can());
  own(802, 2);
  EXPECT_FALSE(nextPromotion().can());
  own(802, 3);
  receive(msg::PlayerBasePropertyChanged{.m_index = 33, .m_value = 499});
  EXPECT_FALSE(nextPromotion().can());
  // Enough for 2_1, but one short of the 900 that 2_2 takes.
  receive(msg::PlayerBasePropertyChanged{.m_index = 33, .m_value = 899});
  receive(msg::GS2U_PlayerTitleSync{.m_career = 3, .m_intensity_lv = 1});
  EXPECT_EQ(ownLevel(), 0) << "of another career";

  openScreen();
  press("TitlePanel", "Btn_Up");
  press("TitlePanel", "Btn_Up");
  sent<msg::U2GS_PlayerTitleUp>();
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_PlayerTitleSync{.m_career = 2, .m_intensity_lv = 1});
  EXPECT_EQ(ownLevel(), 1);
  EXPECT_EQ(ownPicture(), "Squire");
  EXPECT_EQ(pictureOf(3, 1), "Monk");
  EXPECT_EQ(pictureOf(3, 2), "");
  EXPECT_EQ(read("TitlePanel", "Next/Name"), "Knight");
  EXPECT_EQ(read("TitlePanel", "Why"), "You need a battle value of 900.");
  receive(msg::PlayerBasePropertyChanged{.m_index = 33, .m_value = 900});
  EXPECT_EQ(headless::widget(headless::findScreen("TitlePanel").child("Promotion/Why")).text, "")
      << "the new title has made her stronger";
  EXPECT_TRUE(nextPromotion().can()) << "strength alone";
  // No row 2_3 follows, so there is nothing left to take or to show.
  receive(msg::GS2U_PlayerTitleSync{.m_career = 2, .m_intensity_lv = 2});
  EXPECT_FALSE(nextPromotion().can());
  EXPECT_FALSE(sees("TitlePanel", "Next"));

  // Property 5 moves the player to career 3. The level 1 told for that career above was kept,
  // though it didn't count then, so 3_1 applies at once.
  receive(msg::PlayerBasePropertyChanged{.m_index = 5, .m_value = 3});
  EXPECT_EQ(ownPicture(), "Monk") << "the server has told of it before";
}

}  // namespace
