/*
 * Checks the milestones: the server tells which are active and which goods are bought, the screen
 * lists those with unsold goods first, and a press on one activates it or just shows its goods.
 * The fixture opens the list through the main menu, so the cases start on ActionPanel.
 */
#include "shared/player/MilestoneManager.h"

#include "schema/MilestoneManager.h"
#include "schema/PlayerInfo.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/start/SessionManager.h"
#include "tests/Game.h"

namespace {

struct Milestones : Game {
  Milestones() {
    SessionManager::beginSession();
    for (auto key : {"SHOP_BUY", "SHOP_AlreadyBuy", "AttributeName1", "AttributeName13"}) text(key, key);
    text("itemcount_count", "{0} myriads");
    // The last two numbers of a BuyItem are its price and the share to pay in ten-thousandths:
    // 300000 at 9000 costs 270000, shown as 27 myriads, and 40 at 5000 costs 20.
    table(
        "ActionHint",
        "ID Type Level BuyItem Attribute\n"
        "1 1 10 [[1,20001,2,1,3,5000]] [[2,100]]\n"
        "2 2 20 [[1,20002,1,1,300000,9000],[2,20003,1,1,40,5000]] [[2,50],[14,7]]\n"
        "3 2 30 [[1,20004,1,1,10,5000]] [[2,1]]");
    reached(0, {});
    text("OPEN_DEVE", "Milestones");
    MainMenuManager::showPanel();
    press("NewMainMenuPanel", "Milestones");
  }
  void reached(int64_t active, List<int64_t> bought) {
    // Milestone 1 is sold out here and stands last, which leaves row 0 to milestone 2 and row 1 to
    // milestone 3.
    receive(msg::GS2U_actionHintData{.m_data_list = {{1, 1, {1}}, {2, active, bought}}});
  }
};

TEST_F(Milestones, AReachedOneIsActivatedAndSellsItsGoods) {
  press("ActionPanel", "0/icon");
  EXPECT_EQ(sent<msg::U2GS_activePlayerAttr>().m_dataID, 2);
  EXPECT_EQ(read("ActionItemPanel", "0/new_price"), "27 myriads");
  EXPECT_EQ(read("ActionItemPanel", "1/new_price"), "20");
  press("ActionItemPanel", "1/Button");
  EXPECT_EQ(sent<msg::U2GS_buyActionItem>().m_buyNumber, 2);
  receive(msg::GS2U_buyActionItemResult{.m_result = 0, .m_dataID = 2, .m_buyNumber = 2});
  tick();
  EXPECT_FALSE(isOpen("ActionItemPanel"));
  tick(3);
  EXPECT_TRUE(sees("CommonAnim", "itemInfo/0/Cell/UIItem/LockImage")) << "what is sold is bound";
  // Attribute 2 is summed over both active milestones, 100 and 50.
  reached(1, {2});
  EXPECT_EQ(read("ActionPanel", "bottom/Text"), "   AttributeName1 : 150   AttributeName13 : 7");
}

TEST_F(Milestones, WhatIsSoldOutStandsAtTheEndTheLastToldFirst) {
  receive(msg::GS2U_actionHintData{.m_data_list = {{3, 1, {1}}, {1, 1, {1}}, {2, 0, {}}, {99, 1, {}}}});
  EXPECT_EQ(read("ActionPanel", "0/level/Text"), "Lv:20");
  EXPECT_EQ(read("ActionPanel", "1/level/Text"), "Lv:10");
  EXPECT_EQ(read("ActionPanel", "2/level/Text"), "<color=grey>Lv:30</color>") << "it isn't reached yet";
}

TEST_F(Milestones, MakeWayForWhereTheyLead) {
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  EXPECT_FALSE(isOpen("ActionPanel"));
  way.back();
  EXPECT_TRUE(isOpen("ActionPanel"));
}

TEST_F(Milestones, CallUntilAllAreActivated) {
  using namespace MilestoneManager;
  const auto isRed = [] { return headless::show().find("[Milestones] (!)") != std::string::npos; };
  // With milestones at 10, 20 and 30, level 5 leads to the first, 20 still to the second, and 31,
  // past the last, back to 1.
  for (auto [level, index] : {std::pair(5, 1), {20, 2}, {31, 1}}) {
    receive(msg::PlayerBaseInfo{.m_id = 7, .m_level = level});
    EXPECT_EQ(nextMilestone(), index);
    reached(0, {});
    tick(1);
    EXPECT_TRUE(isRed()) << "also of who has passed all levels";
    reached(1, {});
    tick(1);
    EXPECT_FALSE(isRed());
  }
  receive(msg::GS2U_actionHintData{.m_data_list = {{1, 1, {}}, {99, 0, {}}}});
  tick(1);
  EXPECT_FALSE(isRed()) << "the screen doesn't list it";
}

TEST_F(Milestones, ALaterOneOnlyShowsItsGoods) {
  press("ActionPanel", "1/icon");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(read("ActionItemPanel", "0/Button/Text"), "SHOP_BUY");
  // The goods of a milestone that isn't active can be seen but not bought, and press throws on
  // such a button.
  EXPECT_THROW(press("ActionItemPanel", "0/Button"), std::exception);
}

}  // namespace
