/*
 * Plays the idle rewards against a headless game: a test hands in server messages with receive,
 * lets time pass with tick, presses buttons by their path, and checks what was sent, what is shown
 * and what the host was asked for. State is kept between messages, so their order matters: a
 * request, its answer, then GS2U_sendHangData, from which the running state and the gains follow.
 * A message found by sent leaves the record, so sentNothing right after it proves that there was
 * no second one. Many tests begin with start, which brings idling to run with its screen open.
 */
#include "features/idle/IdleManager.h"

#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "core/timer.h"
#include "headless/GameStates.h"
#include "host/GameStates.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/GuideManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "schema/StoryDungeonManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/PopupManager.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/TimeManager.h"
#include "tests/Game.h"

using namespace IdleManager;

namespace {

constexpr std::string_view online = "Autohost_Online", reward = "Autohost_Reward";
// The first two are ids of items in the bag. The hour is in seconds, as are the server's values
// and times that it is multiplied for.
constexpr int64_t fewHours = 1100041, manyHours = 1100042, hour = 3600;

struct Idling : InGame {
  Idling()
      : InGame(80, [] {
          // Idling starts at once on 2000000. On 2600001 the player is asked first and then led to
          // 2000000. The last column of 2000000 names the potion 1100037, which another test finds
          // on sale there.
          table("Mapsetting", "ID MapAi UseExpWater\n2000000 999 [[1,1100037,1]]\n2600001 109 []");
        }) {
    // The texts are little more than placeholders, so that a test can compare bare numbers: 3723
    // seconds are read as "1:2:3", and 8 hours with 120 seconds as "8h2m".
    for (auto [key, value] : std::initializer_list<std::pair<std::string_view, std::string_view>>{
             {"AutoExport140", "{0}"},
             {"AutoExport134", "{0}:{1}:{2}"},
             {"AutoExport130", "+{0}"},
             {"AutoExport127", "{0}h{1}m"},
             {"AutoExport129", "none"},
             {"AutoExport128", "/{0}"}})
      text(key, value);
    opens({functionId});
    // Whatever was sent during the setup is dropped, so that sentNothing speaks of a test's own
    // steps.
    forgetSent();
  }
  // The server tells this value in seconds: hours(14) sends 50400.
  void hours(int64_t count) {
    receive(msg::GS2U_VariantDataSet{
        .m_variant_type = 1, .m_info_list = {{.m_index = 126, .m_value = count * hour}}});
  }
  // Opening the screen sends the request and result 0 grants it. Both records, of messages and of
  // float texts, are emptied at the end, so that later checks don't meet what the start has left.
  void start() {
    openScreen();
    sent<msg::U2GS_startHang>();
    receive(msg::GS2U_startHangResult{0});
    forgetSent();
    floatTexts();
  }
  // Counting takes nothing out of the list, unlike sent. An expected 1 therefore covers the whole
  // test so far, unless the test clears hostRequests itself.
  static int64_t asked(std::string_view what) {
    return std::ranges::count(headless::scene().hostRequests, what);
  }
};

TEST_F(Idling, StartsInACityAndElsewhereLeadsThereFirst) {
  start();
  EXPECT_TRUE(isOpen(online));
  EXPECT_EQ(asked("SetAutoHostState true"), 1);
  EXPECT_EQ(asked("SetControllerAIControl 1"), 1);
  EXPECT_TRUE(callFeature("AutohostManager.CheckPlayerPosition").truth());

  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2600001});
  tick(1);
  forgetSent();
  openScreen();
  // Outside the city the screen sends nothing by itself. The player must agree first, then the map
  // is asked for, and the start goes out only after the arrival there.
  EXPECT_TRUE(sentNothing());
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 2000000);
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  tick(1);
  sent<msg::U2GS_startHang>();
}

TEST_F(Idling, WhoeverHasGoneElsewhereSeesNoGuideToIt) {
  tick(1);
  press("NewMainMenuPanel", "Idle rewards");
  sent<msg::U2GS_startHang>();
  for (int second = 0; second < 12; ++second) tick(1);  // the request is given up
  press("NewMainMenuPanel", "Hero");
  tick(1);
  forgetSent();
  // The answer comes after the request was given up and the player has turned to another screen.
  // It must neither open the idle screen nor begin the guide that belongs to it.
  receive(msg::GS2U_startHangResult{0});
  EXPECT_FALSE(isOpen(online));
  EXPECT_FALSE(isUnderWay(msg::U2GS_GuideReq{.m_guide_id = 1751}));
}

TEST_F(Idling, BeneathAnOpenScreenItsStateIsAskedFor) {
  constexpr int64_t overTheCity = 103;
  const Screen<> bag{.path = "tests/HangBag", .chain = overTheCity};
  bag.Open();
  // The bag lies over the city when the start is granted. The idle screen can't show then, so the
  // state is asked for instead, and isRunning holds once the data with m_inHang has come.
  startAtOnce(true);
  receive(msg::GS2U_startHangResult{0});
  EXPECT_FALSE(isOpen(online));
  sent<msg::U2GS_getHangData>();
  receive(msg::GS2U_sendHangData{.m_inHang = true});
  EXPECT_TRUE(isRunning()) << "the assistant doesn't start it again";
}

TEST_F(Idling, BegunAnewInSightOfItsScreenItShowsAsItIs) {
  start();
  receive(msg::GS2U_sendHangData{.m_inHang = true});
  receive(msg::GS2U_soptHangResult{0});
  // The screen from the first start is still open. The new start has nothing to open, so its
  // success leads to a question for the data that the screen shows.
  startAtOnce(false);
  forgetSent();
  receive(msg::GS2U_startHangResult{0});
  sent<msg::U2GS_getHangData>();
}

TEST_F(Idling, NothingIsLeftOnceAllWasTakenWhileItRuns) {
  receive(msg::GS2U_sendHangData{.m_inHang = true, .m_exp1 = 5});
  // Taking the rewards while idling runs doesn't end it, so the manager asks for the data again.
  // The reply without amounts must replace the 5 points told before.
  receive(msg::GS2U_getHangAwardResult{0});
  sent<msg::U2GS_getHangData>();
  receive(msg::GS2U_sendHangData{.m_inHang = true});
  EXPECT_FALSE(hasGains());
}

TEST_F(Idling, ItTellsHowFarTheStoryHasComeBeforeThatWasOpened) {
  table("DungeonBaseNew", "ID DungeonName\n101 Gate\n102 Mill\n103 Ford\n");
  text("AutoExport1570", "Story: {0}");
  openScreen();
  receive(msg::GS2U_startHangResult{0});
  sent<msg::U2GS_GetMainCopyMapInfo>();
  receive(msg::GS2U_GetMainCopyMapInfo{
      {{.m_chapterID = 1,
        .m_dungeonInfoList = {
            {.m_dungeonID = 101, .m_starsIndexList = {1, 2}},
            {.m_dungeonID = 102, .m_starsIndexList = {1, 2}},
            {.m_dungeonID = 103, .m_starsIndexList = {1}}}}}});
  // 101 and 102 have two stars in their lists, 103 has one and isn't named. The line therefore
  // tells 102, "Mill", and not the last dungeon of the message.
  EXPECT_EQ(read(online, "Lines/Story"), "Story: Mill");
}

TEST_F(Idling, ThePotionsThatTheCityAllowsCanBeBought) {
  start();
  press(online, "Lines/Btn_Potion");
  tick();
  EXPECT_EQ(column("DemonSquareUseExpBuffPanel", "Ts_Content", "Btn_UseExpBuff/Text"), "Buy");
}

TEST_F(Idling, WhoeverIsntLetIntoTheCityDoesntStartThereLater) {
  // The way to the city can fail by an answer that names the map, or by a general error after
  // which a minute passes. Both must drop the wish to start, or a later arrival for another reason
  // would begin idling unasked.
  for (bool generally : {false, true}) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2600001});
    tick(1);
    openScreen();
    tick();
    press("NewConfirm", "OK");
    // The comma keeps both calls under the if, so the minute passes in the second round only.
    if (generally) receive(msg::GS2U_GenErrorNotify{5}), tick(60);
    else receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = 2000000});
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
    tick(1);
    // sent throws if no such message was recorded, so here the exception is the good outcome.
    EXPECT_THROW(sent<msg::U2GS_startHang>(), std::exception) << generally;
  }
}

struct Cities : Game {};

TEST_F(Cities, ThatForTheHighestLevelComesFirst) {
  table("globalSetupText", "ID Param2\nMainCity [[1,2,3,4,5,6]]");
  table(
      "Mapsetting",
      "ID MapAi Level_min Level_max\n1 999 1 90\n2 999 50 70\n3 999 50 80\n4 999 50 90\n5 999 50 90\n"
      "6 999 85 99");
  // The tables stand before the login. This fixture is built on Game and not on Idling, so its
  // maps are just the six above.
  GameStates::LoggedIn();
  auto cityAt = [this](int64_t level) {
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = level});
    return callFeature("AutohostManager.GetMainCityMapId").whole();
  };
  // At 60 the cities 1 to 5 admit the player. 4 beats 2 and 3 by its higher Level_max, 1 by its
  // higher Level_min, and 5, its equal, by standing earlier. 49 leaves city 1 alone, 95 leaves
  // city 6, and at 100 none fits, which gives 0.
  EXPECT_EQ(cityAt(60), 4);
  EXPECT_EQ(cityAt(49), 1);
  EXPECT_EQ(cityAt(95), 6);
  EXPECT_EQ(cityAt(100), 0);
}

TEST_F(Idling, ARunningOneShowsAlthoughTheStartIsRefused) {
  openScreen();
  receive(msg::GS2U_startHangResult{400});
  EXPECT_FALSE(isOpen(online));
  // Both codes refuse the start, but 401 is taken to mean that idling runs already, so the screen
  // opens as after a success.
  receive(msg::GS2U_startHangResult{401});
  EXPECT_TRUE(isOpen(online));
}

TEST_F(Idling, ShowsHowItGoesAndClosesOnceItHasEnded) {
  start();
  auto now = int64_t(timer::time());
  // The start lies 3600 + 120 + 3 seconds back, hence "1:2:3". The coins have a current value of
  // 4, which is shown as their rate instead of the sum 9. Experience has none, so its sum 70
  // stands in.
  msg::GS2U_sendHangData data{.m_inHang = true, .m_onlineStart = now - 3723, .m_exp1 = 70, .m_coin1 = 9};
  data.m_cur_coin = 4;
  for (int64_t rank = 1; rank <= 5; ++rank) data.m_effect_list.push_back({rank, 0, "Tom", rank * 10});
  receive(data);
  EXPECT_EQ(read(online, "Text_Time"), "1:2:3");
  EXPECT_EQ(read(online, "Rate/Text_Exp"), "70");  // the sum, as the server has sent no rate
  EXPECT_EQ(read(online, "Rate/Text_Coin"), "4");
  // Five ranks are sent and four rows are shown. The first three have no number in their text,
  // which leaves three empty parts before the 4.
  EXPECT_EQ(column(online, "Ranking/List", "Text_Rank"), "|||4");
  eventHub::emit(TimeManager::newDay);
  EXPECT_EQ(asked("LoadAiHostScene 1024 512"), 1) << "the view of the fight goes on at midnight";
  hours(1);
  press(online, "Btn_Minimise");
  tick();
  openScreen();
  EXPECT_EQ(read(online, "Rate/Text_Exp") + "|" + read(online, "Gains/Text_Exp"), "70|0")
      << "it begins with what was told last, but for the gains";
  EXPECT_EQ(column(online, "Ranking/List", "Text_Rank"), "|||4");
  receive(data);
  EXPECT_EQ(read(online, "Gains/Text_Exp"), "70");
  // Data without m_inHang means that idling has ended, and this alone closes the screen.
  data.m_inHang = false;
  receive(data);
  tick();
  EXPECT_FALSE(isOpen(online));
}

TEST_F(Idling, TheScreenStaysUntilTheServerHasToldWhatThereIs) {
  start();
  press(online, "Btn_Get");
  // Before the first data it isn't known what there is to take, so the button sends nothing. Later
  // it asks for fresh data, and the screen gives way to the rewards when these arrive.
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_sendHangData{.m_inHang = true, .m_exp1 = 5});
  press(online, "Btn_Get");
  sent<msg::U2GS_getHangData>();
  tick();
  EXPECT_TRUE(isOpen(online));
  // Experience is the sum 5 + 7 = 12 with the 5 of m_exp1 told after it. For coins m_coin1 is 0,
  // so "3" stands without an addition.
  msg::GS2U_sendHangData data{
      .m_hangTime = 8 * hour + 120, .m_exp1 = 5, .m_coin1 = 0, .m_exp2 = 7, .m_coin2 = 3};
  data.m_item_list1 = {{.m_item_id = 1001, .m_count = 3}};
  receive(data);
  tick();
  EXPECT_FALSE(isOpen(online));
  EXPECT_EQ(read(reward, "Exp/Text"), "12+5");
  EXPECT_EQ(read(reward, "Coin/Text"), "3");
  EXPECT_NE(read(reward, "Time").find("8h2m"), std::string::npos);

  press(reward, "Btn_Get");
  // The second press finds the first one unanswered and sends nothing. Refusal 7 leaves the screen
  // open and frees the button. Result 0 then empties the gains, though the player has pressed
  // Close before it came.
  press(reward, "Btn_Get");
  sent<msg::U2GS_getHangAward>();
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_getHangAwardResult{7});
  EXPECT_TRUE(isOpen(reward));
  press(reward, "Btn_Get");
  press(reward, "Btn_Close");
  receive(msg::GS2U_getHangAwardResult{0});
  tick();
  EXPECT_FALSE(isOpen(reward));
  EXPECT_FALSE(hasGains());
}

TEST_F(Idling, WhoeverWatchesSeesItsGainsGrow) {
  // Two seconds let the question that follows the arrival in the city go out before idling starts,
  // so that it isn't counted below.
  tick(2);
  start();
  receive(msg::GS2U_sendHangData{.m_inHang = true});
  forgetSent();
  // In 61 steps of a second one question goes out, which makes the interval about a minute.
  for (int second = 0; second < 61; ++second) tick(1);
  sent<msg::U2GS_getHangData>();
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_sendHangData{.m_inHang = true, .m_exp1 = 5});
  press(online, "Btn_Get");
  sent<msg::U2GS_getHangData>();
  EXPECT_EQ(floatTexts(), "") << "there is something to take";
}

TEST_F(Idling, GainsThatWerentToldDontShowLaterByThemselves) {
  start();
  receive(msg::GS2U_sendHangData{.m_inHang = true, .m_exp1 = 5});
  press(online, "Btn_Get");
  // The error ends the wait that Btn_Get began. The data after it is then an ordinary update and
  // must not open the rewards.
  receive(msg::GS2U_GenErrorNotify{.m_errorCode = 4});
  receive(msg::GS2U_sendHangData{.m_inHang = true, .m_exp1 = 6});
  tick();
  EXPECT_TRUE(isOpen(online));
  EXPECT_FALSE(isOpen(reward));
}

TEST_F(Idling, WhatPassesTheLimitOfHoursIsAskedFirst) {
  hours(14);  // the limit is 20
  const int64_t few = own(fewHours, 4);
  auto use = [this](int64_t count) {  // the dialog starts with one
    addHours();
    tick();
    // The dialog begins at one, so count - 1 presses reach the count.
    for (int64_t i = 1; i < count; ++i) press("BatchUseItemPanel", "AddButton");
    press("BatchUseItemPanel", "Btn_Sure");
    tick();
  };
  use(3);
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemCount, 3);
  receive(msg::GS2U_UseItem{.m_errorCode = 1});
  forgetSent();
  // Nothing has changed the 14 hours or the bag since. Three items stayed within the limit and
  // were sent directly, the fourth passes it and needs a yes.
  use(4);
  EXPECT_TRUE(sentNothing());
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, few);

  bool isSure = false;
  // The assignment sets the flag and is the returned value as well. The function refers to isSure,
  // which must live until the dialog is answered.
  const Value::Function sure = [&](std::span<const Value>) { return Value(isSure = true); };
  callFeature("AutohostManager.ShowTipPanel", {sure});
  tick();
  press("NewConfirm", "OK");
  EXPECT_TRUE(isSure);
}

TEST_F(Idling, BothKindsOfHoursStandInAListFromWhichOneIsUsed) {
  own(manyHours);
  own(fewHours, 2);
  // With two kinds in the bag a list opens instead of the count dialog that a single kind leads
  // to.
  addHours();
  tick();
  EXPECT_EQ(column("QuickUseExpBuffPanel", "List", "Btn_Use"), "Use|Use");
  press("QuickUseExpBuffPanel", "List/1/Btn_Use");
  tick();
  EXPECT_FALSE(isOpen("QuickUseExpBuffPanel"));
}

TEST_F(Idling, OnceStoppedItsButtonStartsItAgain) {
  start();
  receive(msg::GS2U_sendHangData{.m_inHang = true});
  press(online, "Btn_Minimise");
  callFeature("AutohostManager.BreakStateAutoHost");
  sent<msg::U2GS_stopHang>();
  receive(msg::GS2U_soptHangResult{0});
  EXPECT_EQ(asked("SetAutoHostState false"), 1);
  tick(0.3);
  // Opening the screen sends a start again, because the granted stop has cleared the running
  // state.
  openScreen();
  sent<msg::U2GS_startHang>();
}

TEST_F(Idling, TellsTheHostWhichScreensEndItsView) {
  auto ends = [](std::string_view screen, int64_t chain) {
    return callFeature("AutohostManager.CheckPanelOverHostPanel", {chain, screen}).text();
  };
  // Neither the name nor the chain decides alone: PetMainPanel ends the view at 150 but not at 132
  // or 2000, BeatBackPanel does so at 2000, and DeadPanel doesn't at 150.
  EXPECT_EQ(ends("PetMainPanel", 150), "true");
  EXPECT_EQ(ends("PetMainPanel", 132), "false");
  EXPECT_EQ(ends("PetMainPanel", 2000), "false");
  EXPECT_EQ(ends("BeatBackPanel", 2000), "true");
  EXPECT_EQ(ends("DeadPanel", 150), "false");
}

TEST_F(Idling, NoOtherPopupCoversWhatTheTimeAwayHasGiven) {
  tick(1.1);  // the gains are asked for a second after the arrival in the city
  sent<msg::U2GS_getHangData>();
  receive(msg::GS2U_sendHangData{.m_exp2 = 5});
  bool next = false;
  // The callback runs when its turn comes. While the rewards are open it has to wait, and closing
  // them lets it go.
  PopupManager::openInTurn([&] { next = true; });
  tick(2);
  EXPECT_TRUE(isOpen(reward) && !next) << "they come one after the other";
  press(reward, "Btn_Close");
  tick(2);
  EXPECT_TRUE(next);
}

TEST_F(Idling, GoesOnAfterALostConnection) {
  start();
  receive(msg::GS2U_sendHangData{.m_inHang = true});
  headless::loseConnection();
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = headless::scene().mapId});
  tick(1);
  // The list is cleared so that the 1 below counts requests after the return alone: the host must
  // be told again, although idling was running before.
  headless::scene().hostRequests.clear();
  sent<msg::U2GS_getHangData>();
  receive(msg::GS2U_sendHangData{.m_inHang = true});
  EXPECT_EQ(asked("SetAutoHostState true"), 1);
}

TEST_F(Idling, AnotherPlayerSeesNothingOfIt) {
  receive(msg::GS2U_sendHangData{.m_exp1 = 5});
  EXPECT_TRUE(hasGains());
  AnyModuleState::renewAccount();
  EXPECT_FALSE(hasGains());
}

TEST_F(Idling, AsManyAreOfferedAsTheLargestStackHolds) {
  hours(1);
  constexpr int64_t potion = 1100037;
  table("Item", str("ID ItemType UseType BagType\n", fewHours, " 2 0 1\n", potion, " 2 1 1\n"));
  receive(msg::GS2U_item_bag_change{
      1,
      200,
      0,
      {{1, fewHours, 1, 1}, {2, fewHours, 30}, {3, potion, 1, 1}, {4, potion, 20, 1}, {5, potion, 50}},
      {}});
  addHours();
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, 1) << "a bound one goes first";
  receive(msg::GS2U_item_bag_change{1, 200, 0, {}, {1}});
  addHours();
  tick();
  EXPECT_EQ(read("BatchUseItemPanel", "Pad/Max"), "30");
  back();
  callFeature("CommonNotice.OpenQuickUseOffTimeBuffPanel1");
  tick();
  press("QuickUseExpBuffPanel", "Btn_Use");
  tick();
  EXPECT_EQ(read("BatchUseItemPanel", "Pad/Max"), "20");
}

}  // namespace
