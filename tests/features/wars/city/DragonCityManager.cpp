/*
 * Plays out the dragon city wars from the client's side: server messages go in, time is ticked on,
 * buttons are pressed, and the checks look at shown panels, sent requests, announcements and the
 * manager's queries. A fixture fills small config tables, sets the clock and logs in a guild
 * member; its helper war() then plays the server's word on the war, and calls() tells whether the
 * main screen invites the player. The tests go from the calendar of war days over reminders,
 * declaration and auctions to the battle and its result. Order matters within a test, since clock,
 * cities and answered calls carry over between steps.
 */
#include "features/wars/city/DragonCityManagerPrivate.h"

#include "core/timer.h"
#include "features/guild/GuildManager.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "headless/HostAnnouncements.h"
#include "headless/Networker.h"
#include "headless/PlayerView.h"
#include "schema/GuildAuctionManager.h"
#include "schema/ServerValueManager.h"
#include "schema/WorldServer.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/activities/WorldServer.h"
#include "tests/features/guild/InGuild.h"

using namespace DragonCityManager;

namespace {

struct DragonCities : InGuild {
  // `monday` is a midnight in UTC that begins a Monday, so monday + (n - 1) * day is weekday n.
  // `held` and `other` are rows of dcitywar: the first lies on cityMap, Frostfall, the second on
  // Emberhold.
  static constexpr int64_t day = 86400, monday = 1704067200, cityMap = 3400001, held = 2106000,
                           other = 2106001;

  // The weekdays land in WeekUnite as text, so a derived fixture can change the calendar before
  // the login. The times in that row are seconds from midnight: 72000 is 20:00 and 75600 is 21:00.
  explicit DragonCities(std::string_view weekdays = "[1,3,5,7]") {
    table("globalSetup", "ID Param\nGuildManor_Openday 9\nDCityChallengeStage 64800");
    table("FunctionFore", str("ID Oder TimeStart TimeEnd WeekUnite\n283 1 72000 75600 ", weekdays));
    table("Openaction", "ID Name\n283 \"Dragon city\"");
    table(
        "Mapsetting",
        "ID MapAi Type Name\n2000000 999 0 City\n3400001 102 3 Frostfall\n3400002 102 3 Emberhold");
    table("dcitywar", "ID level MapID\n2106000 3 3400001\n2106001 2 3400002");
    table(
        "MonsterBase",
        "ID Name MonsterType\n901 \"First gate\" 15\n902 \"Second gate\" 15\n951 \"North pillar\" 16");
    // The binding named text hides the method of that name, hence the this-> in the loop.
    for (auto [key, text] :
         {std::pair("ManorWar_Door_Text3", "{0}: {1} is down"),
          {"ManorWar_Door_Text4", "{0}: {1} belongs to {2}"},
          {"AutoExport2419", "+{0} points"}})
      this->text(key, text);
    // Day 30 is long past the first war and the quiet days after it, so the plain weekdays count,
    // and Monday is one of them.
    on(30, 1);
    logIn();
    opens({283});
    ServerSwitchManager::setSwitch(227, true);
    // State 6 lets wars take place; with state 5 the list of war weekdays is empty.
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 6});
    join();
  }
  // Sets the clock to a weekday from 1 (Monday) to 7, counting the day of the merge as day 1. For
  // on(10, 3) today is monday + 2 days, and the merge lies 9 days before it. A test that moves on
  // must keep the two in step: day 30 on a Monday makes day 32 a Wednesday.
  static void on(int64_t mergedDay, int64_t weekday, int64_t second = 0) {
    const int64_t today = monday + (weekday - 1) * day;
    times = {monday - 99 * day, today - (mergedDay - 1) * day};
    timer::setServerTimes([] { return times; });
    timer::set_cur_ser_time(double(today + second));
  }
  // Both cities are in the message whatever the arguments are; `held` and `attacked` say which of
  // them the player's own guild defends or attacks, 0 meaning none. isOver marks the city
  // DragonCities::held alone, which needs its qualifier because the parameter hides it.
  void war(int64_t stage, int64_t held = 0, int64_t attacked = 0, bool isOver = false) {
    receive(msg::GS2U_GetManorInfoRet{
        .m_ac_state = stage,
        .m_manors = {{DragonCities::held, isOver, "Larks", "Owls"}, {other, false, "Gulls", ""}},
        .m_def_manor_id = held,
        .m_atk_manor_id = attacked});
  }
  // Lets one second pass before looking, so a call moves the clock too and counts in tests that
  // work close to a start time. The label is searched without a closing bracket, so text after the
  // name does not matter.
  bool calls() {
    tick(1);
    return headless::show().find("[Dragon city") != std::string::npos;
  }
  // Gives what the scene was told about gates since the last time it was asked; reading it once
  // without a check clears the slate.
  static std::string scene() { return askedOfScene("gate"); }
  // Static, so that the callback needs no capture and finds the values of the latest on().
  static inline timer::ServerTimes times;
};

struct Days {
  int64_t merged, weekday;  // days since servers merged; the first war is on day 10
  List<int64_t> open;
  int64_t next;
};
// The trace names the merge day of a failing row, as the expectations are the same lines for the
// whole table.
void expectDays(std::initializer_list<Days> cases) {
  for (const Days& expected : cases) {
    SCOPED_TRACE(expected.merged);
    DragonCities::on(expected.merged, expected.weekday);
    EXPECT_EQ(warWeekdays(), expected.open);
    EXPECT_EQ(nextDay().weekday, expected.next);
  }
}

TEST_F(DragonCities, ComeFirstOnOneDayAndThenByWeekdays) {
  // The first war falls on day 10 whatever its weekday, and days 11 to 13 stay quiet. In the first
  // row day 10 is a Wednesday: Friday is day 12 and drops out, Sunday is day 14 and stays. With
  // day 10 on a Saturday, Sunday and Monday are days 11 and 12, so Wednesday, day 14, comes next.
  expectDays({
      {10, 3, {3, 7}, 7},
      {11, 4, {3, 7}, 7},
      {13, 6, {3, 7}, 7},
      {15, 1, {1, 3, 5, 7}, 1},
      {10, 1, {1, 5, 7}, 5},
      {12, 3, {1, 5, 7}, 5},
      {10, 6, {6}, 3},
      {13, 2, {3, 5, 7}, 3},
  });
  // The start second itself still counts as today's war; one second later the next war day is
  // Wednesday.
  on(30, 1, 72000);
  EXPECT_EQ(nextDay().weekday, 1);
  on(30, 1, 72001);
  EXPECT_EQ(nextDay().weekday, 3) << "today's has begun";
  // Asks about the week of day 10 while today is day 30. Day 10 lies 20 days before this Monday,
  // on a Tuesday; Wednesday and Friday are then days 11 and 13, which leaves Sunday.
  EXPECT_EQ(warWeekdays(10), (List<int64_t>{2, 7})) << "in that week";
  // From day 3 the first war is 7 days off, on a Friday again, and does not count as far. From day
  // 1 it is 9 days off, on a Sunday, and does.
  on(3, 5);
  EXPECT_EQ(std::pair(nextDay().weekday, nextDay().isFar), std::pair(int64_t{5}, false));
  on(1, 5);
  EXPECT_EQ(std::pair(nextDay().weekday, nextDay().isFar), std::pair(int64_t{7}, true));
  on(30, 1);
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 5});
  EXPECT_EQ(warWeekdays(), List<int64_t>{});
}

struct EachDay : DragonCities {
  EachDay() : DragonCities("[1,2,3,4,5,6,7]") {}
};
// With a war on each weekday only the quiet days make a gap: day 10 is a Monday, so day 14 is the
// Friday.
TEST_F(EachDay, TheNextOneComesAfterTheQuietDays) {
  on(10, 1);
  EXPECT_EQ(nextDay().weekday, 5);
  on(12, 3);
  EXPECT_EQ(nextDay().weekday, 5);
}

struct OnMondays : DragonCities {
  OnMondays() : DragonCities("[1]") {}
};
// Day 10 on a Friday makes the following Monday day 13, still quiet, so that week has no war and
// the next one is on day 20.
TEST_F(OnMondays, AQuietDayLeavesAWeekWithoutAny) {
  expectDays({{10, 5, {5}, 1}, {13, 1, {}, 1}, {20, 1, {1}, 1}});
}

TEST_F(DragonCities, CallWhoeverFightsForOneEachEvening) {
  // Ten seconds before the start, so that the 13 ticks below carry the clock over 72000.
  on(30, 1, 71990);
  OpenWindow::armAll();
  war(declared, 0, other);
  EXPECT_FALSE(calls());
  forgetSent();
  tick(13);
  EXPECT_TRUE(calls());
  // The start of the war also makes the client ask for the state of the cities anew.
  sent<msg::U2GS_GetManorInfo>();
  war(fought, 0, other);
  press("MainMenuPanelDy", "Dragon city");
  back();  // leaves the screen of the cities
  EXPECT_FALSE(calls()) << "answered";
  war(fought, 0, other);
  EXPECT_FALSE(calls()) << "the same war";
  on(30, 1, 75595);
  // Five seconds before the end, a notice with m_tp 0 calls again although the player has already
  // answered this war.
  receive(msg::GS2U_ManorNotify{.m_tp = 0});
  EXPECT_TRUE(calls());
  OpenWindow::armAll();
  war(noWar);
  on(32, 3, 71990);
  OpenWindow::armAll();
  // The guild neither holds nor attacks a city here, so the start passes without a call until the
  // next message names one to defend.
  war(declared);
  press("MainMenuPanelDy", "Dragon city");
  tick(13);
  EXPECT_FALSE(calls()) << "no city";
  war(fought, held);
  EXPECT_TRUE(calls());
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_level = 80, .m_guildID = 8});
  EXPECT_EQ(ownCity(), 0) << "it is another guild's";
  forgetSent();
  // The new guild's data leads to a fresh request; until its answer comes, the city known from
  // before belongs to the former guild.
  receive(msg::GS2U_GuildFullInfo{.m_stBase = {.m_guildID = 8}});
  sent<msg::U2GS_GetManorInfo>();
  war(fought, held);
  EXPECT_TRUE(calls());
  war(noWar, held);
  EXPECT_FALSE(calls()) << "it ended early";
}

TEST_F(DragonCities, AreAskedForAnewAfterANightSwitchedOff) {
  war(fought, 0, other);
  EXPECT_TRUE(battleGoesOn());
  ServerSwitchManager::setSwitch(227, false);
  // Passes midnight while the switch is off, so that turning it on has to bring a new request.
  tick(double(timer::secondsToMidnight()) + 11);
  forgetSent();
  ServerSwitchManager::setSwitch(227, true);
  sent<msg::U2GS_GetManorInfo>();
}

TEST_F(DragonCities, RemindOfficersOnceADay) {
  join(GuildManager::grandElder);
  war(declaring);
  EXPECT_TRUE(calls());
  press("MainMenuPanelDy", "Dragon city");
  // The same day's reminder has been answered, so the notice must not bring it back; on(31, 2)
  // below starts a new day.
  receive(msg::GS2U_ManorNotify{.m_tp = 1});
  EXPECT_FALSE(calls());
  on(31, 2);
  join(GuildManager::elder);
  receive(msg::GS2U_ManorNotify{.m_tp = 1});
  EXPECT_FALSE(calls()) << "no officer";
  join(GuildManager::viceChairman);
  receive(msg::GS2U_ManorNotify{.m_tp = 1});
  EXPECT_TRUE(calls());
  war(declaring, 0, other);
  EXPECT_FALSE(calls()) << "war is declared";
}

TEST_F(DragonCities, LeadIntoTheWar) {
  join(GuildManager::chairman);
  war(declaring);
  WorldServerManager::panel.Open(5);
  EXPECT_EQ(column("KingOfDragonCityPanel", "Cities", "Name"), "Frostfall|Emberhold");
  press("KingOfDragonCityPanel", "Cities/1/Btn_Declare");
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_ManorDeclareWar>().m_manor_id, other);
  receive(msg::GS2U_ManorDeclareWarRet{});
  EXPECT_TRUE(headless::net::isWaiting()) << "until the new state is there";
  war(fought, 0, other);
  // The guild attacks the second city, so the first one offers no way in.
  EXPECT_FALSE(sees("KingOfDragonCityPanel", "Cities/0/Btn_Enter"));
  EXPECT_TRUE(battleGoesOn());
  press("KingOfDragonCityPanel", "Cities/1/Btn_Enter");
  const auto request = sent<msg::U2GS_EnterManorWar>();
  EXPECT_EQ(std::pair(request.m_manor_id, request.m_manorWarID), std::pair(other, int64_t{0}));
  // Now the guild defends one city and attacks the other; the end at the defended one is enough to
  // end the battle for it.
  war(fought, held, other, true);
  EXPECT_FALSE(battleGoesOn()) << "the held city's battle is over";
  EXPECT_TRUE(rewardWaits());
  press("KingOfDragonCityPanel", "Btn_Award");
  sent<msg::U2GS_ManorGetDailyAward>();
  receive(msg::GS2U_ManorGetDailyAwardRet{});
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{26, 1 << 19}}});
  EXPECT_FALSE(rewardWaits());

  press("KingOfDragonCityPanel", "Btn_Report");
  press("KingOfDragonCityPanel", "Btn_Report");
  // Drops what the two presses sent, so the count starts with the answers. sent() takes a message
  // out, and sentNothing() then shows that two rank answers led to a single request for the
  // result.
  forgetSent();
  receive(msg::GS2U_ManorScoreRank{});
  receive(msg::GS2U_ManorScoreRank{.m_rank = 2, .m_name = "Mira", .m_ranks = {{2, "Mira"}, {1, "Tom"}}});
  sent<msg::U2GS_GetManorWarResult>();
  EXPECT_TRUE(sentNothing()) << "one answer tells of it";
  receive(msg::GS2U_GetManorWarResultRet{});
  EXPECT_FALSE(isOpen("KingOfDCWarReportPanel")) << "there was none";
  receive(msg::GS2U_GetManorWarResultRet{.m_rs = {{held, "Larks", "Silver Pines"}}});
  tick();
  // The ranks came as 2 and 1 and are shown in order of rank.
  EXPECT_EQ(column("KingOfDCWarReportPanel", "Ranks/List", "Name"), "Tom|Mira");
}

TEST_F(DragonCities, TellOfTheirAuctions) {
  war(noWar, held);
  receive(msg::GS2U_auction_group_notify{
      .m_group_id = 2, .m_open_time = monday + 10, .m_close_time = monday + 90});
  receive(msg::GS2U_auction_group_notify{
      .m_group_id = 3, .m_open_time = monday + 40, .m_close_time = monday + 90});
  // A later notice for a group replaces the earlier one: group 3 now opens at second 30 instead of
  // 40. Near second 29 nothing is red, though group 2 has been open since second 10; near second
  // 36 it is, which the old time would not allow.
  receive(msg::GS2U_auction_group_notify{
      .m_group_id = 3, .m_open_time = monday + 30, .m_close_time = monday + 90});
  tick(28);
  EXPECT_FALSE(calls());
  EXPECT_FALSE(bidsAreRed());
  tick(7);
  EXPECT_TRUE(bidsAreRed());
  EXPECT_TRUE(calls());
  timer::set_cur_ser_time(monday + 95);
  EXPECT_FALSE(calls()) << "it has closed";
  timer::set_cur_ser_time(monday + 36);
  EXPECT_TRUE(calls());
  text("GuildAuctionMainPanel_Tab3", "Cities");
  GuildAuctionManager::openScreen(GuildAuctionManager::defence);
  tick();
  EXPECT_NE(headless::show().find("Cities (!)"), std::string::npos);
  press("GuildAuctionMainPanel", "Btn_Quit");
  press("MainMenuPanelDy", "Dragon city");
  EXPECT_TRUE(isOpen("GuildAuctionMainPanel"));
  // Having seen the auction takes the mark away, while the bidding itself stays open.
  EXPECT_FALSE(bidsAreRed());
  EXPECT_TRUE(bidsAreOpen());
}

TEST_F(DragonCities, HaveGatesThatFallOnce) {
  enter(cityMap);
  scene();
  receive(msg::GS2U_ManorWarObject{.m_door_list = {{901, 100, 1}, {902, 0}}, .m_pillar_list = {{951, 80}}});
  EXPECT_EQ(scene(), "gate 901 stands|gate 902 is open|");
  headless::announcements().clear();
  // A gate that has reached 0 stays open, even when a later message gives it life again. The
  // repeated zeros must bring neither a second order to the scene nor a second sound.
  for (int64_t life : {0, 0, 5}) receive(msg::GS2U_ManorWarObject{.m_door_list = {{901, life}, {902, 0}}});
  EXPECT_EQ(scene(), "gate 901 is open|");
  EXPECT_EQ(
      std::ranges::count(
          headless::announcements(), headless::HostAnnouncement::sound, &headless::HostAnnouncement::kind),
      1);
  headless::announcements().clear();
  receive(msg::GS2U_ManorSthDead{901, cityMap});
  receive(msg::GS2U_ManorSthDead{951, cityMap, "S1", "Larks"});
  // Id 7 is not in MonsterBase, so its fall is passed over without a tip.
  receive(msg::GS2U_ManorSthDead{7, cityMap});
  std::string tips;
  for (const auto& asked : headless::announcements()) tips += asked.text + ";";
  EXPECT_EQ(tips, "Frostfall: First gate is down;Frostfall: North pillar belongs to [S1]Larks;");

  // Leaving and entering again begins a new battle, in which gate 901 stands although it fell in
  // the last one. The message comes before the map is ready, so its gates must be kept until the
  // tick.
  enter(city);
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = cityMap});
  receive(msg::GS2U_ManorWarObject{.m_door_list = {{901, 100}}});
  EXPECT_EQ(scene(), "") << "the next battle still loads";
  tick();
  EXPECT_EQ(scene(), "gate 901 stands|");
}

TEST_F(DragonCities, ShowWhatTheirGatesAndPillarsLostLast) {
  enter(cityMap);
  receive(msg::GS2U_ManorWarObject{.m_door_list = {{901, 100, 1}, {902, 100}}, .m_pillar_list = {{951, 80}}});
  tick();
  const auto shows = [this](std::string_view list, std::string_view node) {
    return column("FireKingOfDragonCityPanel", list, node);
  };
  EXPECT_EQ(shows("Gates", "Life"), "100%|100%");
  EXPECT_EQ(shows("Gates", "Marked"), "Attack!|");
  receive(msg::GS2U_ManorWarObject{.m_pillar_list = {{951, 70, 1}}});  // tells only what has changed
  EXPECT_EQ(shows("Gates", "Life") + " " + shows("Pillars", "Life"), "100%|100% 70%");
  // The two gates give "|" when neither is marked, and the pillar's cell is appended to that. The
  // mark has moved from gate 901 to the pillar, although the message did not mention the gates.
  EXPECT_EQ(shows("Gates", "Marked") + shows("Pillars", "Marked"), "|Attack!") << "one at a time";
  receive(msg::GS2U_ManorWarObject{.m_pillar_list = {{951, 70}}});
  EXPECT_EQ(shows("Pillars", "Marked"), "");
  receive(msg::GS2U_ManorWarObject{.m_door_list = {{901, 0}, {902, 40}}, .m_pillar_list = {{951, 80, 1}}});
  EXPECT_EQ(shows("Gates", "Life"), "0%|40%");
  EXPECT_EQ(shows("Gates", "Marked") + shows("Pillars", "Marked"), "|Attack!");
  // A fall ends the mark as well. Since a fallen pillar no longer competes for it, gate 902 can
  // take the mark in the next message, even though that message still flags the pillar.
  receive(msg::GS2U_ManorWarObject{.m_door_list = {{901, 0}, {902, 40}}, .m_pillar_list = {{951, 0}}});
  EXPECT_EQ(shows("Pillars", "Marked"), "");
  receive(msg::GS2U_ManorWarObject{.m_door_list = {{902, 40, 1}}, .m_pillar_list = {{951, 0, 1}}});
  EXPECT_EQ(shows("Gates", "Marked"), "|Attack!") << "the other one was marked until it fell";
}

TEST_F(DragonCities, TellHowTheBattleGoes) {
  enter(cityMap);
  receive(msg::GS2U_EnterManorSyncInfo{
      .m_end_time = monday + 60,
      .m_kill_num = 4,
      .m_point = 30,
      .m_pillars = {{1, "Larks"}, {2, "Owls"}},
      .m_inspire = {{1, 2}, {3, 9}}});
  receive(msg::GS2U_ManorPillarSync{{{2, "Gulls"}}});
  receive(msg::GS2U_ManorPointSync{45});
  // The tip shows the gain, 45 - 30 = 15, so the same total sent twice must not bring a second
  // one.
  receive(msg::GS2U_ManorPointSync{45});
  EXPECT_EQ(
      std::ranges::count(
          headless::announcements(), std::string("+15 points"), &headless::HostAnnouncement::text),
      1);
  // The sync named pillar 2 alone; pillar 1 keeps its holder from the first message.
  EXPECT_EQ(battle().holders, (std::map<int64_t, std::string>{{1, "Larks"}, {2, "Gulls"}}));
  // Slot 0 belongs to id 1. Id 3 has no slot in the array of two and is ignored.
  EXPECT_EQ(battle().inspired, (std::array<int64_t, 2>{2, 0}));
  receive(msg::GS2U_ManorScoreRankSample{{{3, "c", 0}, {2, "b", 5}, {1, "a", 9}}});
  // Sorted by rank, and "c" with 0 points is left out.
  EXPECT_EQ(column("KingOfDragonCityBattleUI", "Best/List", "Name"), "a|b");

  forgetSent();
  press("KingOfDragonCityBattleUI", "Btn_Chariot");
  press("KingOfDragonCityBattleUI", "Btn_Chariot");
  sent<msg::U2GS_ManorWarChariots>();
  EXPECT_TRUE(sentNothing()) << "the second press";
  receive(msg::GS2U_ManorWarChariotsRet{});
  // Once the ride is confirmed, the same button asks to end it.
  press("KingOfDragonCityBattleUI", "Btn_Chariot");
  sent<msg::U2GS_ManorWarCancelChariots>();
  receive(msg::GS2U_ManorWarCancelChariotsRet{});
  EXPECT_FALSE(battle().rides);

  inspire(1);
  sent<msg::U2GS_ManorInspire>();
  receive(msg::GS2U_ManorInspireRet{});
  // The answer alone does not free the next request: the count for id 1 has to move from 2 to 3
  // first. Otherwise a quick second press would act on an outdated number.
  receive(msg::GS2U_ManorInspireSync{{{1, 2}, {2, 0}}});  // still the old number
  inspire(1);
  EXPECT_TRUE(sentNothing()) << "what the player took is still to be told";
  receive(msg::GS2U_ManorInspireSync{{{1, 3}}});
  inspire(2);
  EXPECT_EQ(sent<msg::U2GS_ManorInspire>().m_id, 2);
}

TEST_F(DragonCities, EndWithAKing) {
  enter(cityMap);
  receive(msg::GS2U_ManorActiveEnd{});
  sent<msg::U2GS_ManorGetSettleAccount>();
  receive(msg::GS2U_ManorGetSettleAccountRet{
      .m_guild_name = "Larks",
      .m_server_name = "S1",
      .m_player_name = "Tom",
      .m_manors = {{held, "Larks"}, {other}}});
  tick();
  EXPECT_EQ(column("KingOfDragonCityBattleEndPanel", "Cities", "Winner"), "Larks|Nobody");
  press("KingOfDragonCityBattleEndPanel", "Btn_Quit");
  press("KingOfDragonCityBattleCountdownPanel", "Btn_Leave");
  enter(city);
  // This result comes after the player has left, so it updates the king without opening the panel.
  // Its guild name is empty and leaves "Larks" in place, while the player's name changes to "Ann".
  receive(msg::GS2U_ManorGetSettleAccountRet{.m_player_name = "Ann", .m_my_point_rank = 4});
  EXPECT_FALSE(isOpen("KingOfDragonCityBattleEndPanel"));
  EXPECT_EQ(king().guild + king().player, "LarksAnn");
  EXPECT_TRUE(calls()) << "it is over";
}

}  // namespace
