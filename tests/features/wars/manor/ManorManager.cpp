/*
 * Checks the guild war over manors: the days and hours it runs, when the menus call for it, and
 * how its panels lead to battle, spoils, shop and draw. The fixture fills small config tables,
 * sets the clock to a known Wednesday and logs in. Tests then move the clock, hand in server
 * messages or press buttons, and compare what was sent or shown. The clock, tables and sent
 * messages are shared state, so the order of steps within a test matters.
 */
#include "features/wars/manor/ManorManager.h"

#include "core/timer.h"
#include "schema/DragonCityManager.h"
#include "schema/ServerValueManager.h"
#include "schema/ShopManager.h"
#include "tests/features/guild/InGuild.h"

namespace {

using namespace ManorManager;

// 1'700'006'400 is midnight UTC at the start of a Wednesday, so adding seconds gives the time of
// that day: + 72000 is 20:00.
constexpr int64_t camp = 2108000, day = 86400, wednesday = 1'700'006'400;

struct Manors : InGuild {
  Manors() {
    table("globalSetup", "ID Param\nManorWarOpenTime 72000\nManorWarSeverOpen 10");
    table(
        "globalSetupText", "ID Param2\nManorWarOpenDay [[3,5]]\nManorActionOpenAndCloseTime [[72000,79200]]");
    table("ShopShow", "ID Type CoinType\n1 1 0\n7 1 10\n");
    table("ManorWar", "ID level\n5 2\n7 4");
    at(wednesday);
    logIn();
    opens({69});
    serverDay(11);
    forgetSent();
  }
  void at(int64_t time) { timer::set_cur_ser_time(double(time)); }  // the device's clock may be wrong
  void serverDay(int64_t day) { receive(msg::GS2U_ServerTime{.m_serverDay = day}); }
  // Plays both sides of opening the panel: takes the request out of what was sent, then answers
  // that the player's own manor is 7 and that 5 belongs to another guild.
  void visit(Callback<> back = {}) {
    openManors(std::move(back));
    sent<msg::U2GS_GetManorWarInfo>();
    receive(msg::GS2U_GetManorWarInfoRet{
        .m_is_open = true, .m_myManorWarID = 7, .m_manors = {{5, "Larks"}, {7, "Owls"}}});
  }
};

TEST_F(Manors, TheWarHasItsDays) {
  const std::tuple<int64_t, int64_t, int64_t> cases[] = {
      // the server's day, days from Wednesday, days to the war
      {8, 0, 2}, {10, 1, 0}, {11, 0, 0}, {11, 1, 1}, {11, 2, 0}, {11, 3, 4}, {11, 4, 3}};
  // The war runs on Wednesdays and Fridays after the server's 10th day, and on the 10th day itself
  // whatever the weekday. Server day 8 on a Wednesday gives 2, day 10 on a Thursday gives 0, and
  // day 11 on a Saturday waits 4 days for Wednesday.
  for (auto [server, days, left] : cases) {
    at(wednesday + days * day);
    serverDay(server);
    EXPECT_EQ(daysToWar(), left) << server << " " << days;
  }
  at(wednesday);
  serverDay(11);
  EXPECT_EQ(nextWar(), "The war:   20:00~22:00");
  at(wednesday + day);
  EXPECT_EQ(nextWar(), "The war:  2023-11-17 Friday 20:00~22:00");
  at(wednesday + 79199);
  EXPECT_EQ(nextWar(), "The war:   20:00~22:00");
  at(wednesday + 79200);
  EXPECT_EQ(nextWar(), "The war:  2023-11-17 Friday 20:00~22:00") << "today's is over";
  // 10 minus the lowest int64_t doesn't fit in an int64_t, yet such a day from the server must
  // still end in a readable weekday, whichever it is.
  serverDay(std::numeric_limits<int64_t>::min());
  EXPECT_TRUE(nextWar().ends_with("day 20:00~22:00")) << nextWar();
}

TEST_F(Manors, TheMainMenuCallsForTenMinutes) {
  const std::pair<int64_t, bool> cases[] = {{71999, false}, {72000, true}, {72599, true}, {72600, false}};
  for (auto [second, calls] : cases) {
    at(wednesday + second);
    EXPECT_FALSE(hasJustBegun()) << "nobody has told whether there is one";
  }
  visit();
  for (auto [second, calls] : cases) {
    at(wednesday + second);
    EXPECT_EQ(hasJustBegun(), calls) << second;
  }
  at(wednesday + 2 * day + 72000);
  EXPECT_TRUE(hasJustBegun()) << "and on the next day of the war";
}

TEST_F(Manors, LeadIntoTheWar) {
  visit();
  EXPECT_EQ(column("NewManorPanel", "Manors", "Guild"), "Larks|Owls");
  press("NewManorPanel", "Btn_Enter");
  EXPECT_EQ(sent<msg::U2GS_EnterManorWar>().m_manorWarID, 7);
  // A refusal answers the pending request too and frees the next one; without it the attack below
  // would be held back like the second press.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 103029});
  press("NewManorPanel", "Manors/0");
  EXPECT_EQ(sent<msg::U2GS_GetManorWarBidInfo>().m_manorWarID, 5);
  receive(msg::GS2U_GetManorWarBidInfoRet{.m_manorWarID = 5, .m_bids = {{"Finches", 900}}});
  EXPECT_EQ(column("ManorChanllgePanel", "Bids", "Price"), "900");
  press("ManorChanllgePanel", "Btn_Attack");
  EXPECT_EQ(sent<msg::U2GS_EnterManorWar>().m_manorWarID, 5);
  press("ManorChanllgePanel", "Btn_Attack");
  EXPECT_TRUE(sentNothing()) << "once, until the server answers";
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 103029});
  defend();
  EXPECT_EQ(sent<msg::U2GS_EnterManorWar>().m_manorWarID, 7);

  enter(camp);
  attack(5);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Manors, OpenOnlyWhereTheyWereAskedFor) {
  openManors();
  // The player changes maps between request and answer, so the late answer must not open the panel
  // over the new map.
  enter(2000000);
  receive(msg::GS2U_GetManorWarInfoRet{.m_is_open = true});
  EXPECT_FALSE(isOpen("NewManorPanel"));
}

TEST_F(Manors, WhatTheyBringIsNewOnceADay) {
  money(10, 499);
  EXPECT_FALSE(shopIsNew() || spoilsWait());
  money(10, 500);
  receive(msg::GS2U_ShopAuctionNotify{.m_shopID = 3});
  EXPECT_TRUE(shopIsNew() && spoilsWait());
  visit();
  press("NewManorPanel", "Btn_Spoils");
  EXPECT_FALSE(spoilsWait());
  opens({69, 70});
  press("SpoilsPanel", "Btn_Shop");
  EXPECT_EQ(sent<msg::U2GS_ShopDataList>().m_shopID, 3);
  // Looking at the spoils silences the sign for that day only. The next day it is back, until a
  // notice without a shop ends it.
  at(wednesday + day);
  EXPECT_TRUE(spoilsWait());
  receive(msg::GS2U_ShopAuctionNotify{});
  EXPECT_FALSE(spoilsWait());
  receive(msg::GS2U_ManorWarID{.m_manorWarID = 7});
  EXPECT_EQ(ownLevel(), 4);
  receive(msg::GS2U_ManorWarID{.m_manorWarID = 6});
  EXPECT_EQ(ownLevel(), 0);
}

TEST_F(Manors, TheMenuCallsGuildsForAsLongAsTheWarRuns) {
  // The tick lets a second pass after the clock is set, so some cases keep clear of the limits:
  // 79190 is checked as 79191, still before the end at 79200.
  const auto isCalled = [this](int64_t second) {
    at(wednesday + second);
    tick(1);
    return sees("MainMenuPanelDy", "The manors");
  };
  text("ManorPanel_Title", "The manors");
  EXPECT_FALSE(isCalled(72000)) << "nobody has told whether there is one";
  receive(msg::GS2U_GetManorWarInfoRet{.m_is_open = true});
  EXPECT_FALSE(isCalled(72000)) << "only guilds fight";
  join();
  EXPECT_FALSE(isCalled(71990));
  EXPECT_TRUE(isCalled(72000));
  EXPECT_TRUE(isCalled(79190));
  EXPECT_FALSE(isCalled(79200));
}

TEST_F(Manors, LeadToTheShopThatTakesJade) {
  opens({69, 70});
  int returned = 0;
  visit([&] { ++returned; });
  tick();
  press("NewManorPanel", "Btn_Shop");
  // Shop 7 is the row of ShopShow with CoinType 10; row 1 takes another coin and must be passed
  // over.
  EXPECT_EQ(sent<msg::U2GS_ShopDataList>().m_shopID, 7);
  receive(msg::GS2U_ShopDataListAck{.m_shopID = 7, .m_shopInfo = {.m_shopID = 7}});
  tick();
  EXPECT_FALSE(isOpen("NewManorPanel"));
  press("ShopShangDianPanel", "Btn_Quit");
  press("NewManorPanel", "Btn_Quit");
  EXPECT_EQ(returned, 1);
}

TEST_F(Manors, TheDrawShowsWhatMayComeUnlessThatIsOneItem) {
  table("Item", "ID Name\n211 Axe\n212 Bow");
  auto draws = [this](List<int64_t> items) {
    receive(msg::GS2U_MountDrawNotify{.m_drawCfg = {std::move(items)}});
  };
  draws({211});
  openDraw({});
  EXPECT_FALSE(sees("ManorLuckeyDraw", "Btn_Preview"));
  back();
  draws({211, 212});
  openDraw({});
  press("ManorLuckeyDraw", "Btn_Preview");
  tick();
  EXPECT_NE(headless::show().find("[Axe]  [Bow]"), std::string::npos) << headless::show();
  back();
  EXPECT_TRUE(sees("ManorLuckeyDraw", "Btn_Preview"));
}

}  // namespace
