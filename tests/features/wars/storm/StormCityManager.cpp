/*
 * Checks storm dragon city and the servers' borders around it: who may go where, how the player is
 * led through the gates, and how statues are praised. A journey is remembered across map changes,
 * so a test puts the player on a map, starts the journey, passes in the server's word of the next
 * map and looks where the scene was told to walk. sent() and walked() take out what they report,
 * so leftovers of earlier steps must be dropped first. The later tests play the same rules through
 * the panels.
 */
#include "features/wars/storm/StormCityManager.h"

#include "core/Module.h"
#include "features/wars/WorldServerManager.h"
#include "headless/GameStates.h"
#include "host/PlayerPrefs.h"
#include "schema/DungeonManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/WeddingManager.h"
#include "schema/WorldServer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/ways/FindWayManager.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

namespace {

using namespace StormCityManager;

// The fixture puts the own server and the ally into group 3 and the stranger into group 4, and
// which borders are open to the player follows from that.
constexpr int64_t ours = 12, ally = 14, stranger = 16, mainCity = 2000000, demonSquare = 2370001;

struct StormCity : InGame {
  StormCity() {
    opens({319, 320});
    PlayerPrefs::SetInt("ServerID", ours);
    receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 9});
    receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{262}, {263}}});
    receive(msg::GS2U_dragon_city_info_more{.m_more_list = {{ours, 3}, {ally, 3}, {stranger, 4}}});
    // The login has also asked for the statues. Only the record of that request is dropped: its
    // answer is still awaited, and some tests deliver it first.
    forgetSent();
  }
  // The border's server id comes before the map, so it is known whose border it is when the map
  // arrives. Requests and walks caused by the arrival are dropped; tests that look at these pass
  // in the messages themselves.
  void enter(int64_t map, int64_t border = 0) {
    receive(msg::GS2U_player_enter_server_id{.m_server_id = border});
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick(1);
    forgetSent();
    walked();
  }
  static std::string walked() { return askedOfScene("MoveTo"); }
};

TEST_F(StormCity, OpensOnceTheWorldServerHasGrown) {
  EXPECT_TRUE(StormCityManager::isOpen(true) && isPraiseOpenOrSays());
  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 8});
  EXPECT_FALSE(StormCityManager::isOpen() || isPraiseOpen());
  EXPECT_EQ(floatTexts(), "");
  EXPECT_FALSE(StormCityManager::isOpen(true) || isPraiseOpenOrSays());
  EXPECT_EQ(
      floatTexts(),
      "Storm dragon city opens when the world server reaches stage 9.|The statues can't be praised yet.");
}

TEST_F(StormCity, TheStatuesAreAskedForWhateverALoginTellsLast) {
  opens({});
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{262}, {263}}});
  forgetSent();
  opens({319, 320});
  EXPECT_NO_THROW(sent<msg::U2GS_dragon_city_statue_info>());
}

TEST_F(StormCity, TellsWhoseBorderThePlayerIsOn) {
  const std::tuple<int64_t, int64_t, int64_t> cases[] = {
      {serverBorderMapId, ours, 1},
      {serverBorderMapId, ally, 2},
      {stormCityMapId, ally, 0},
      {mainCity, ally, 0}};
  // Only the map of the borders counts: 1 for the own, 2 for another's, and 0 elsewhere, even
  // while the server id still names the ally.
  for (auto [map, border, kind] : cases) {
    enter(map, border);
    EXPECT_EQ(callFeature("StormDCManager.GetBorderTypeByScript"), Value(kind)) << map << " " << border;
  }
}

TEST_F(StormCity, OnlyBordersOfTheOwnGroupLetThePlayerIn) {
  EXPECT_TRUE(mayVisit(ours) && mayVisit(ally));
  EXPECT_FALSE(mayVisit(stranger) || mayVisit(99));
  EXPECT_EQ(borderCount(), 2);
  enterBorder(stranger);
  EXPECT_EQ(floatTexts(), "That border is closed to you.");
  sent<msg::U2GS_dragon_city_info>();
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_dragon_city_info_more{});
  EXPECT_TRUE(mayVisit(stranger)) << "nobody has told of them";
}

TEST_F(StormCity, AnothersBorderIsLeftThroughItsGate) {
  enter(serverBorderMapId, ally);
  WorldServerManager::openScreen();
  forgetSent();
  DungeonManager::enterOrLeaveMap(mainCity);
  EXPECT_FALSE(isOpen("WorldServerMainPanel")) << "it would cover the gate's screen";
  EXPECT_EQ(walked(), "MoveTo 20.0 30.0|");
  EXPECT_EQ(floatTexts(), "First leave this border through its gate.");
  EXPECT_TRUE(sentNothing());

  receive(msg::GS2U_dragon_city_statue_info{});  // the answer to a request of the login
  goToStatues();
  tick();
  EXPECT_EQ(walked(), "MoveTo 20.0 30.0|");
  EXPECT_EQ(floatTexts(), "");
  // The way to the statues outlives the map change: first the gate at 20, 30 on the border, then
  // 57, 54.5 in the city, and the request for the statues once the player is there.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = stormCityMapId});
  tick(1);
  EXPECT_EQ(walked(), "MoveTo 57.0 54.5|");
  tick();
  sent<msg::U2GS_dragon_city_statue_info>();

  receive(msg::GS2U_player_enter_server_id{.m_server_id = ally});
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = serverBorderMapId});
  // With no scene loaded there is no gate to walk to, so leaving sends a request to the server
  // instead.
  headless::scene().mapId = 0;
  EXPECT_TRUE(leaveBorder(true)) << "its scene hasn't loaded";
  sent<msg::U2GS_dragon_city_enter>();
}

TEST_F(StormCity, LeadsToTheOtherBorders) {
  enter(stormCityMapId);
  // Inside the city the ally's border is reached on foot, the own one by a request. From another's
  // border the way leads out through the gate at 20, 30 first, and then on from the city.
  goToServer(ally);
  EXPECT_EQ(walked(), "MoveTo 0.0 90.0|");
  goToServer(ours);
  EXPECT_EQ(sent<msg::U2GS_dragon_city_border_enter>().m_server_id, ours);
  goToServer(stranger);
  EXPECT_EQ(floatTexts(), "That border is closed to you.");
  forgetSent();

  enter(serverBorderMapId, ally);
  goToServer(ally);
  EXPECT_EQ(sent<msg::U2GS_dragon_city_border_enter>().m_server_id, ally);
  goToServer(ours);
  tick();
  EXPECT_EQ(walked(), "MoveTo 20.0 30.0|");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = stormCityMapId});
  tick(1);
  EXPECT_EQ(walked(), "MoveTo 10.0 90.0|") << "on to the gate of that border";

  enter(serverBorderMapId, ally);
  goToServer(ours);
  tick();
  // Choosing to walk to the gate replaces the planned journey, so the player enters the city and
  // isn't led on.
  walkToGate();  // the player changes their mind
  walked();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = stormCityMapId});
  tick(1);
  EXPECT_EQ(walked(), "");

  enter(serverBorderMapId, ally);
  goToServer(ours);
  tick();
  // Closing the gate's panel and waiting a minute lets the plan lapse; a later arrival in the city
  // must not move the player.
  StormCityGatePanel.Close();
  tick(60);
  walked();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = stormCityMapId});
  tick(1);
  EXPECT_EQ(walked(), "") << "they have thought better of it, and come for something else";

  enter(serverBorderMapId, ally);
  headless::scene().mapId = 0;  // the border's gate hasn't loaded
  forgetSent();
  goToServer(ours);
  sent<msg::U2GS_dragon_city_enter>();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = stormCityMapId});
  tick(1);
  EXPECT_EQ(walked(), "MoveTo 10.0 90.0|");
}

TEST_F(StormCity, AFightIsntLeftByAccident) {
  enter(demonSquare);
  goToServer(0, mainCity);
  tick();
  press("NewConfirm", "Cancel");
  EXPECT_TRUE(sentNothing());
  goToServer(0, mainCity);
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, mainCity);

  // Cancel has to forget the goal as well as the question, or a later arrival in the city would
  // walk the player to 5, 6.
  FindWayManager::travelTo({.mapId = stormCityMapId, .x = 5, .z = 6}, true);
  tick();
  press("NewConfirm", "Cancel");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = stormCityMapId});
  tick(1);
  EXPECT_EQ(walked(), "") << "they have thought better of it";

  enter(demonSquare);
  FindWayManager::travelTo({.mapId = stormCityMapId, .x = 5, .z = 6}, true);
  // Time spent before the question doesn't age the journey, though the same 60 seconds let an
  // abandoned one lapse at the border's gate.
  tick(60);  // the player thinks the question over
  press("NewConfirm", "OK");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = stormCityMapId});
  tick(1);
  EXPECT_EQ(walked(), "MoveTo 5.0 6.0|");
}

TEST_F(StormCity, TheMiddleStatueIsTheLast) {
  askStatues(true);
  receive(msg::GS2U_dragon_city_statue_info{.m_statue_list = {{.m_manor_id = 2106012, .m_up_num = 7}}});
  std::string order;
  for (const Statue& statue : allStatues()) order += str(statue.m_manor_id, statue.m_haveInfo ? "! " : " ");
  // Five statues are listed though the server told of one, which the ! marks. 2106012 has the
  // highest number but stands third, in the middle.
  EXPECT_EQ(order, "2106008 2106009 2106012! 2106010 2106011 ");
  tick();
  EXPECT_TRUE(isOpen("StormDragonCityPraisePanel"));

  receive(msg::GS2U_dragon_city_statue_info{.m_error_code = 3});
  EXPECT_TRUE(allStatues().empty());
}

TEST_F(StormCity, EachDayHasItsChoices) {
  const std::tuple<int64_t, int64_t, Praise> cases[] = {
      {0b10, 2106008, praised},        {0b110, 2106008, praised},          {0b100, 2106008, disapproved},
      {1 << 10, 2106012, disapproved}, {1 << 10, 2106011, undecided},      {1, 2106008, undecided},
      {-1, 2106007, undecided},        {(1 << 10) - 1, 2106013, undecided}};
  // Statue 2106008 + n has bit 2n + 1 for praise and bit 2n + 2 for disapproval: for 2106012 n is
  // 4, so bit 10 is disapproval. Bit 0 decides nothing, praise wins when both are set, and numbers
  // outside the five statues stay undecided even at -1, where all bits are set.
  for (auto [bits, manor, choice] : cases) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{15, bits}}});
    EXPECT_EQ(praiseOf(manor), choice) << bits << " " << manor;
  }
}

TEST_F(StormCity, AsksOnlyForTextsThatItLacks) {
  receive(msg::GS2U_dragon_city_text_info{
      .m_manor_id = 2106009, .m_text_list = {{.m_index = 4}, {.m_index = 5}}});
  // A later batch goes in front of the earlier one, each in the order it came: 7, 6, then 4, 5.
  // The next request names 7 as the last text held, and 0 for a statue without texts.
  receive(msg::GS2U_dragon_city_text_info{
      .m_manor_id = 2106009, .m_text_list = {{.m_index = 7}, {.m_index = 6}}});
  std::string order;
  for (const auto& text : commentsOn(2106009)) order += str(text.m_index);
  EXPECT_EQ(order, "7645");
  askComments(2106009);
  EXPECT_EQ(sent<msg::U2GS_dragon_city_text_info>().m_last_index, 7);
  askComments(2106008);
  EXPECT_EQ(sent<msg::U2GS_dragon_city_text_info>().m_last_index, 0);
}

// Its screens

struct StormScreens : StormCity {
  void open(int64_t tab, Callback<> back = {}) {
    WorldServerManager::openScreen(tab, 0, 0, std::move(back));
    tick();
    forgetSent();
  }
  bool isOnScreen() { return isOpen("StormDragonCityPanel"); }
  void refuse() {
    receive(msg::GS2U_RequestEnterMapResult{.m_result = 103029});
    floatTexts();
  }
};

TEST_F(StormScreens, StayUntilThePlayerIsLetInOrWalks) {
  open(WorldServerManager::stormCity);
  EXPECT_EQ(
      column("StormDragonCityPanel", "Open/Borders", "Name"),
      "Border of server 12, your own|Border of server 14");
  press("StormDragonCityPanel", "Open/Btn_City");
  sent<msg::U2GS_dragon_city_enter>();
  // Sending the request doesn't close the screen, so after a refusal the player can still choose
  // another way.
  refuse();
  EXPECT_TRUE(isOnScreen());
  press("StormDragonCityPanel", "Open/Borders/0/Btn_Go");
  EXPECT_EQ(sent<msg::U2GS_dragon_city_border_enter>().m_server_id, ours);
  refuse();

  receive(msg::GS2U_WeddingCeremonyInfo{.m_playerID1 = 1, .m_playerID2 = 5, .m_state = 2});
  forgetSent();
  press("StormDragonCityPanel", "Open/Btn_City");
  EXPECT_EQ(floatTexts(), "It is your own wedding!");
  EXPECT_TRUE(isOnScreen() && sentNothing());
  receive(msg::GS2U_WeddingCeremonyInfo{});

  enter(stormCityMapId);
  open(WorldServerManager::stormCity);
  // In the city the same button leads on foot, with no answer to wait for, so the screen closes
  // and the gate's panel comes up.
  press("StormDragonCityPanel", "Open/Borders/1/Btn_Go");
  tick();
  EXPECT_FALSE(isOnScreen()) << "they are to see the way";
  EXPECT_EQ(
      read("StormDragonCityTransferPanel", "Text_Title"), "Behind this gate lies the border of server 14.");

  receive(msg::GS2U_WorldServerForeShowInfo{.m_state = 8});
  open(WorldServerManager::stormCity);
  EXPECT_TRUE(sees("StormDragonCityPanel", "Text_Closed"));
  EXPECT_FALSE(sees("StormDragonCityPanel", "Open/Btn_Home"));
}

TEST_F(StormScreens, TheIntroductionComesFirst) {
  int backs = 0;
  const auto begin = [&] {
    callFeature("StormDCManager.OpenStormDCBeginPanel");
    tick();
    return isOpen("StormDCBeginPanel");
  };
  EXPECT_TRUE(begin());
  WorldServerManager::panel.Close();
  tick();
  EXPECT_FALSE(begin()) << "once";
  // The callback passes from the introduction to the city's screen that follows it, and runs once,
  // when that is closed.
  open(WorldServerManager::stormIntroduction, [&] { ++backs; });
  press("StormDCBeginPanel", "Btn_Go");
  tick();
  EXPECT_TRUE(isOnScreen());
  press("WorldServerMainPanel", "Btn_Quit");
  EXPECT_EQ(backs, 1) << "where they had come from";
}

TEST_F(StormScreens, TheStatuesDontShowElsewhere) {
  askStatues(true);
  // The player changes maps between request and answer, so the wish to show the panel must lapse.
  enter(serverBorderMapId);
  receive(msg::GS2U_dragon_city_statue_info{});
  tick();
  EXPECT_FALSE(isOpen("StormDragonCityPraisePanel"));
}

TEST_F(StormScreens, TheStatuesShowThoughOthersAskForThemToo) {
  receive(msg::GS2U_dragon_city_statue_info{});
  askStatues(true);
  // This second request doesn't ask for the panel, and must not cancel the first one's wish for
  // it.
  askStatues();
  receive(msg::GS2U_dragon_city_statue_info{});
  tick();
  EXPECT_TRUE(isOpen("StormDragonCityPraisePanel"));
}

TEST_F(StormScreens, ThePlayerPraisesEachStatueOnce) {
  receive(msg::GS2U_dragon_city_statue_info{
      .m_statue_list = {
          {.m_manor_id = 2106008, .m_name = "Anna", .m_up_num = 4, .m_down_num = 9},
          {.m_manor_id = 2106012, .m_name = "Tom", .m_up_num = 40, .m_down_num = 2}}});
  EXPECT_TRUE(statuesAreRed());
  int backs = 0;
  openStatues(middleStatue, [&] { ++backs; });
  tick();
  EXPECT_FALSE(statuesAreRed()) << "they have looked";
  EXPECT_EQ(sent<msg::U2GS_dragon_city_text_info>().m_manor_id, 2106012);
  press("StormDragonCityPraisePanel", "Texts/1");
  EXPECT_TRUE(sees("StormDragonCityPraisePanel", "Texts/1/Chosen"));
  press("StormDragonCityPraisePanel", "Btn_Disapprove");
  press("StormDragonCityPraisePanel", "Btn_Praise");
  // The first choice wins: the praise pressed right after it sends nothing. The 2 is the chosen
  // entry Texts/1, counted from one.
  EXPECT_EQ(sent<msg::U2GS_dragon_city_updown>(), (msg::U2GS_dragon_city_updown{2106012, false, 2}));
  EXPECT_TRUE(sentNothing());

  press("StormDragonCityPraisePanel", "Statues/0");  // turns to another statue before the answer
  receive(msg::GS2U_dragon_city_updown{.m_manor_id = 2106012, .m_up_num = 40, .m_down_num = 3});
  EXPECT_EQ(floatTexts(), "You have shown what you think of it.");
  // The answer is about 2106012, but another statue is on show by now, and its own 9 must remain.
  EXPECT_EQ(read("StormDragonCityPraisePanel", "Lord/Down"), "Not praised: 9");
  forgetSent();
  press("StormDragonCityPraisePanel", "Btn_Praise");
  EXPECT_TRUE(sentNothing()) << "what is told by now may be from before";
  EXPECT_EQ(floatTexts(), "The last one isn't over yet.");
  // The new counts alone don't finish a choice. Only when the day's bits arrive, here with bit 10
  // for 2106012, may the next statue be praised.
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{15, 1 << 10}}});
  press("StormDragonCityPraisePanel", "Btn_Praise");
  EXPECT_EQ(sent<msg::U2GS_dragon_city_updown>().m_manor_id, 2106008);
  receive(msg::GS2U_dragon_city_updown{.m_error_code = 103029});
  EXPECT_EQ(floatTexts(), "It is too crowded there.");
  EXPECT_EQ(read("StormDragonCityPraisePanel", "Lord/Up"), "Praised: 4");
  EXPECT_TRUE(sees("StormDragonCityPraisePanel", "Btn_Praise"));

  press("StormDragonCityPraisePanel", "Statues/1");
  EXPECT_TRUE(sees("StormDragonCityPraisePanel", "Text_Nobody"));
  EXPECT_FALSE(sees("StormDragonCityPraisePanel", "Btn_Praise"));
  receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{15, 1 << 10}}});
  press("StormDragonCityPraisePanel", "Statues/2");
  EXPECT_EQ(
      read("StormDragonCityPraisePanel", "Lord/Today"), "You have shaken your head at this lord today.");
  back();
  EXPECT_EQ(backs, 1);
  EXPECT_FALSE(isOpen("StormDragonCityPraiseBgPanel"));
}

TEST_F(StormScreens, AGateLeadsWhereItStands) {
  enter(stormCityMapId);
  const std::pair<int64_t, std::string_view> cases[] = {
      {218, "This gate leads into storm dragon city."}, {217, "This gate leads nowhere yet."}};
  for (auto [gate, text] : cases) {
    callFeature("StormDCManager.OpenStormDragonCityTransferPanel", {gate});
    EXPECT_EQ(read("StormDragonCityTransferPanel", "Text_Title"), text);
    EXPECT_EQ(sees("StormDragonCityTransferPanel", "Btn_Go"), gate == gateToCity);
    forgetSent();
    // Only gate 218 has the button, so the tap is tried there alone; one that comes just as the
    // panel opens must send nothing.
    if (gate == gateToCity) tapAgain("StormDragonCityTransferPanel", "Btn_Go");
    EXPECT_TRUE(sentNothing()) << "the finger was on its way to the map below";
  }
}

}  // namespace
