/*
 * Tests the escort of a cart: choosing one, sending it off, riding along, helping others and being
 * offered the next. The server's sendConvoyInfo drives nearly all of it, since the same message
 * tells which cart is offered and, once it has a start time, that the cart is under way. Between a
 * request and the news that follows it the buttons are held back, and the tests check this with
 * forgetSent(), sent() and sentNothing(). Host calls through callFeature report what happens to
 * the cart on the map.
 */
#include "features/activities/escort/EscortManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/timer.h"
#include "headless/GameStates.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/ServerValueManager.h"
#include "tests/LoggedIn.h"
#include "tests/tapAgain.h"

using namespace EscortManager;

namespace {

// Carts start in the first map and, for border escorts, in the second. Both share one kind of map
// in the table, while the meadow is of another.
constexpr int64_t seas = 2109000, border = 2109001, meadow = 7;

struct Escort : LoggedIn {
  Escort() {
    table("Mapsetting", "ID MapAi\n2000000 999\n2109000 105\n2109001 105\n7 16");
    // Three escorts a day, 1200 seconds for each, and 40 diamonds for the best cart; the limits
    // tested below come from here.
    table(
        "globalSetup", "ID Param\nConvoyNum 3\nConvoyTime_Text 1200\nConvoyFreeRNum 2\nConvoy_Orange_God 40");
    table(
        "globalSetupText",
        "ID Param2\nConvoy_StartNPC [[2109000,20,30]]\nConvoy_way1 [[2109000,9301]]\nConvoy_way2 "
        "[[2109001,9302]]");
    table("FunctionFore", "ID Oder TimeStart TimeEnd Week\n98 1 36000 37800 []\n98 2 72000 73800 []");
    // Cart 6 has the highest grade, 4. Cart 5 has no row, which later shows the grade used for
    // unknown ones.
    table("ConvoyNew", "ID CarID Character\n4 72 3\n6 72 4");
    table("CarBase", "ID NameString NameChange\n72 Gold Old");
    for (auto key :
         {"Convoy_Whole_Text24", "Convoy_Whole_Text30", "Convoy_Whole_Text32", "Convoy_Whole_Text33",
          "NoRoad1"})
      text(key, key);
    text("FourSeaEscortPanel_Left", "FourSeaEscortPanel_Left {0}");
    text("FourSeaEscort_Way", "{0}");
    logIn();
    opens({98});
    ServerSwitchManager::setSwitch(79, true);
  }
  // A start time is what marks a cart as being on its way; messages that leave it at zero only
  // offer one. A negative argument puts the start in the future.
  void setOut(int64_t secondsAgo = 0) {
    receive(msg::GS2U_sendConvoyInfo{int64_t(timer::time()) - secondsAgo, 4});
    tick();
  }
  // The host's flag is reversed: it sends 0 while the player rides and 1 on foot.
  void rides(bool onCart) { callFeature("FourSeaEscortManager.ConvoyBattleStatus", {int64_t{!onCart}}); }
  // The server keeps the number of escorts finished today under index 62.
  void escortsDone(int64_t count) {
    receive(
        msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{.m_index = 62, .m_value = count}}});
  }
};

TEST_F(Escort, ACartIsChosenAndSentOnce) {
  enter(border);
  receive(msg::GS2U_sendConvoyInfo{});
  openCarts();
  tick();
  forgetSent();
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 4, .m_isBorder = 1});
  // The name is found in two steps, from cart 4 to its CarID 72 and from there to CarBase, where
  // the second argument picks the changed name.
  EXPECT_EQ(cartName(4) + cartName(4, true), "GoldOld");
  EXPECT_TRUE(gradeOfCart(4) == 3 && gradeOfCart(5) == 1);
  money(0, 40);
  tapAgain("FourSeaEscortPanel", "Btn_Best");
  EXPECT_TRUE(sentNothing()) << "who opens it with two taps hasn't read its price";
  // The second press is swallowed, as the first is still unanswered.
  press("FourSeaEscortPanel", "Btn_Refresh");
  press("FourSeaEscortPanel", "Btn_Refresh");
  EXPECT_EQ(sent<msg::U2GS_refreshQuality>().m_isMax, 0);
  EXPECT_TRUE(sentNothing());
  // The result alone doesn't free the button, since the screen still shows the old cart. That
  // takes the sendConvoyInfo after it.
  receive(msg::GS2U_refreshQualityResult{});
  press("FourSeaEscortPanel", "Btn_Refresh");
  EXPECT_TRUE(sentNothing()) << "nobody gives away a cart that they haven't seen";
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 4, .m_isBorder = 1});
  money(0, 39);
  press("FourSeaEscortPanel", "Btn_Best");
  EXPECT_TRUE(sentNothing()) << "too poor by one";
  tick();
  back();  // the player returns from the place where diamonds can be had
  tick();
  forgetSent();
  money(0, 40);
  press("FourSeaEscortPanel", "Btn_Best");
  EXPECT_EQ(sent<msg::U2GS_refreshQuality>().m_isMax, 1);
  receive(msg::GS2U_refreshQualityResult{});
  press("FourSeaEscortPanel", "Btn_Best");
  EXPECT_TRUE(sentNothing()) << "the new cart comes a moment later";
  // Grade 4 can't be improved, so the button for the best cart disappears and a refresh is
  // refused.
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 6, .m_isBorder = 1});
  EXPECT_FALSE(sees("FourSeaEscortPanel", "Btn_Best"));
  press("FourSeaEscortPanel", "Btn_Refresh");
  EXPECT_TRUE(sentNothing()) << "another cart could only be worse";

  // All three are used up. Both an ordinary and the best cart are tried, because they show
  // different buttons.
  escortsDone(3);
  for (auto cart : {4, 6}) {  // 6 is the best cart
    receive(msg::GS2U_sendConvoyInfo{.m_award_id = cart, .m_isBorder = 1});
    for (auto button : {"Btn_Refresh", "Btn_Best", "Btn_Insure", "Btn_Start"})
      if (sees("FourSeaEscortPanel", button)) press("FourSeaEscortPanel", button);
  }
  EXPECT_TRUE(sentNothing()) << "none is left today";
  escortsDone(2);
  EXPECT_EQ(read("FourSeaEscortPanel", "Left"), "FourSeaEscortPanel_Left 1");
  // The complete set replaces all known values, and an index it doesn't name counts as zero.
  receive(msg::GS2U_VariantDataSetAll{.m_variant_type = 2});
  EXPECT_EQ(read("FourSeaEscortPanel", "Left"), "FourSeaEscortPanel_Left 3") << "a new day has begun";
  press("FourSeaEscortPanel", "Btn_Start");
  const auto start = sent<msg::U2GS_StartConvoy>();
  // The border has its own entry in Convoy_way2, so the person to start from is 9302 and not 9301.
  EXPECT_TRUE(start.m_npcID == 9302 && start.m_isBorder == 1);
  setOut();
  EXPECT_FALSE(isOpen("FourSeaEscortPanel"));
  EXPECT_TRUE(isOpen("WildEscortBattleInfo"));
}

TEST_F(Escort, NobodyPaysForACartThatHasLeftOrSendsOneThatTheyHaveNotSeen) {
  enter(seas);
  // Enough for the best cart, so no refusal below can come from a lack of diamonds.
  money(0, 90);
  openCarts();
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 4});
  tick();
  forgetSent();
  press("FourSeaEscortPanel", "Btn_Refresh");
  sent<msg::U2GS_refreshQuality>();
  // Start is blocked from the refresh until the new cart has arrived, or the player would send off
  // one that was never on the screen.
  press("FourSeaEscortPanel", "Btn_Start");
  EXPECT_TRUE(sentNothing()) << "another cart comes";
  receive(msg::GS2U_refreshQualityResult{});
  press("FourSeaEscortPanel", "Btn_Start");
  EXPECT_TRUE(sentNothing()) << "it is told a moment later";
  receive(msg::GS2U_sendConvoyInfo{.m_award_id = 3});
  tapAgain("FourSeaEscortPanel", "Btn_Start");
  EXPECT_TRUE(sentNothing()) << "nobody has read which one it is";
  press("FourSeaEscortPanel", "Btn_Start");
  sent<msg::U2GS_StartConvoy>();
  floatTexts();
  // The start has been requested but not yet confirmed. Each button must already refuse, and say
  // so, because a change could no longer reach this cart.
  for (auto button : {"Btn_Best", "Btn_Refresh", "Btn_Insure"}) {
    press("FourSeaEscortPanel", button);
    EXPECT_TRUE(sentNothing()) << button;
    EXPECT_NE(floatTexts(), "") << button;
  }
}

TEST_F(Escort, TheTimeLeftStaysBetweenNothingAndTheWhole) {
  // What remains is 1200 less the seconds gone, kept within 0 and 1200. A start 9 seconds ahead
  // would give 1209 and is cut to 1200, as server and client clocks may differ.
  for (auto [ago, left] : {std::pair(500, 700), {-9, 1200}, {1200, 0}, {90000, 0}}) {
    setOut(ago);
    EXPECT_NEAR(escortSecondsLeft(), left, 1) << ago;
  }
}

TEST_F(Escort, GivesTwiceAsMuchAtItsHours) {
  text("FourSeaEscort_Twice", "Twice");
  // Moves both clocks to a second of the same day and looks for the menu entry.
  auto shows = [this](int64_t second) {
    constexpr int64_t midnight = 1'700'006'400;
    headless::clock::set(double(midnight + second));
    timer::set_cur_ser_time(double(midnight + second));
    return menuShows("Twice");
  };
  EXPECT_EQ(doubleHours(), "10:00~10:30, 20:00~20:30");
  // 15:00 and 21:00 lie outside the two periods, and 20:10 inside the second.
  EXPECT_TRUE(!shows(54000) && shows(72600) && !shows(75600));
  EXPECT_TRUE(shows(36100));
  // Within the hours the entry also needs an escort that is left and no cart under way.
  escortsDone(3);
  EXPECT_FALSE(shows(36110));
  escortsDone(2);
  setOut();
  EXPECT_FALSE(shows(36120)) << "a cart is on its way";
}

TEST_F(Escort, WhoIsSentToTheCartsWalksOn) {
  // A refusal may come as a general error or as the answer to the request. Either must cancel the
  // planned walk, or it would begin when the player later enters the map for another reason.
  for (bool generally : {false, true}) {
    goToStart();
    EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, seas);
    if (generally) receive(msg::GS2U_GenErrorNotify{5});
    else receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = seas});
    enter(seas);
    askedOfScene();
    tick(2);
    EXPECT_EQ(askedOfScene(), "") << "refused, and come another way";
    enter(meadow);
  }
  enter(border);
  EscortWayPanel.Open({});
  press("EscortQuikeEnterPanel", "Btn_Go");
  // The border looks like a map for carts, but the refused one was the sea map, so the panel has
  // to stay for another try.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 5, .m_mapDataID = seas});
  EXPECT_TRUE(isOpen("EscortQuikeEnterPanel")) << "carts start on another map, which was refused";
  enter(meadow);
  showWayToStart();
  tick();
  // This time the request is not refused, and on arrival the host is asked to walk the player on.
  press("EscortQuikeEnterPanel", "Btn_Go");
  enter(seas);
  askedOfScene();
  tick(2);
  EXPECT_NE(askedOfScene().find("600"), std::string::npos);
  callFeature("UITriggerManager.showInMainMenu", {24});
  callFeature("UITriggerManager.onClickTriggerButton");
  tick();
  EXPECT_TRUE(isOpen("FourSeaEscortPanel"));
}

TEST_F(Escort, RidersStay) {
  std::string heard;
  auto hears = eventHub::subscribe(
      "BorderInvasionBattleUI_RefreshGoCollectBtnState",
      [&](const Value& status) { heard += str(status.whole()); });
  enter(seas);
  // The report is 1, on foot, even though the host says riding, because no cart is under way.
  rides(true);
  EXPECT_EQ(heard, "1") << "there is no cart";
  setOut();
  rides(true);
  rides(false);
  rides(true);
  EXPECT_EQ(heard, "10010");
  // While riding, both ways of leaving the cart end in a text, and no request goes out.
  goToHelpMember(5);
  goToStart();
  EXPECT_EQ(floatTexts(), "Convoy_Whole_Text33|Convoy_Whole_Text30");
  EXPECT_TRUE(sentNothing());
  askedOfScene();
  enter(meadow);
  EXPECT_NE(askedOfScene().find("HideAutoAttackPanel false"), std::string::npos) << "there the player fights";
}

TEST_F(Escort, CallsForHelpShowForAMinute) {
  auto called = [this] { return sees("MainMenuPanelDy", "FourSeaEscort_Help"); };
  text("FourSeaEscort_Help", "FourSeaEscort_Help");
  enter(meadow);
  receive(msg::GS2U_sendRescueMsg{});
  tick(1);
  EXPECT_FALSE(called()) << "only where somebody could go";
  enter(2000000);
  receive(msg::GS2U_sendRescueMsg{});
  tick(30);
  receive(msg::GS2U_sendRescueMsg{});
  // 87 seconds after the first call but only 57 after the second, so each call starts the minute
  // anew.
  tick(57);
  EXPECT_TRUE(called());
  press("MainMenuPanelDy", "FourSeaEscort_Help");
  sent<msg::U2GS_getRescueList>();
  receive(msg::GS2U_sendRescueList{{{5, "Tom", 60}, {8, "Anna", 70}}});
  tick();
  // Rows count from 0, so row 1 is Anna, whose id 8 is sent.
  press("EscortQuikeEnterPanel", "Attacked/1/Btn_Help");
  EXPECT_EQ(sent<msg::U2GS_requestRescueVehicle>().m_targetID, 8u);
  // The refusal leaves the list open, so that somebody else can be chosen.
  receive(msg::GS2U_requestRescueVehicleResult{.m_result = 9});
  EXPECT_TRUE(isOpen("EscortQuikeEnterPanel"));
  // An empty list takes the button away at once, before the minute is over.
  receive(msg::GS2U_sendRescueList{});
  tick(1);
  EXPECT_FALSE(called()) << "nobody needs it any more";
}

TEST_F(Escort, AnotherCartIsOfferedAsLongAsOneIsLeft) {
  enter(seas);
  setOut();
  callFeature("FourSeaEscortManager.ShowCarrierHP", {0.0});
  EXPECT_EQ(cart().life, 1);
  // As a double, 0.29 times 100 is slightly below 29, so the percentage has to be rounded; cutting
  // it off would show 28.
  callFeature("FourSeaEscortManager.CarrierWalkedDistance", {0.29});
  EXPECT_EQ(wayText(), "29");
  callFeature("FourSeaEscortManager.CompleteConvoyResult");
  tick();
  EXPECT_FALSE(isUnderWay() || isOpen("WildEscortBattleInfo"));
  // Plays the end of an escort: the reward comes, its animation is tapped away, and the question
  // follows two frames later. The case without an offer runs first, so a dialog still open can't
  // be mistaken for a new one.
  auto offers = [this](int64_t done) {
    escortsDone(done);
    receive(msg::GS2U_ConvoyAward{.m_exp = 7});
    tick(3);
    press("CommonAnim", "BG");
    tick();
    tick();
    return isOpen("NewConfirm");
  };
  EXPECT_FALSE(offers(3));
  EXPECT_TRUE(offers(2));
}

TEST_F(Escort, ACartIsFoundAgainAfterALogin) {
  // After a login the code asks for a cart once the server's values have settled, and again on
  // entering the map, because a cart may still be running from before.
  eventHub::emit(ServerValueManager::settled);
  sent<msg::U2GS_getConvoyInfo>();
  receive(msg::GS2U_sendConvoyInfo{});
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = seas});
  tick();
  tick();
  sent<msg::U2GS_getConvoyInfo>();
  setOut(60);
  EXPECT_TRUE(isOpen("WildEscortBattleInfo"));
  enter(meadow);
  EXPECT_FALSE(isOpen("WildEscortBattleInfo"));
  // The panel returns without fresh news: leaving the map hides it but does not forget the cart.
  enter(seas);
  EXPECT_TRUE(isOpen("WildEscortBattleInfo"));
}

TEST_F(Escort, ALostCartIsToldWithTheNextNews) {
  // The loss is only remembered here. It is told after the next cart news, and then only once no
  // other question is open.
  receive(msg::GS2U_VehicleDisappear{});
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
  CommonNotice::askToConfirm("Really?", {});
  tick();
  receive(msg::GS2U_sendConvoyInfo{});
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "Really?") << "the player may be about to answer this";
  press("NewConfirm", "OK");
  tick(1);
  EXPECT_EQ(read("NewConfirm", "Content"), "Convoy_Whole_Text24");
  setOut();
  // State is kept per account, so a change of account must not show the cart of the previous one.
  AnyModuleState::renewAccount();
  EXPECT_FALSE(isUnderWay()) << "of another account";
}

TEST_F(Escort, TheHostHasItsTimeShown) {
  enter(seas);
  setOut();
  // Closed while the cart is still running, so the host's call has something to bring back.
  EscortProgressPanel.Close();
  callFeature("FourSeaEscortManager.ShowOnCarrierCDTime");
  EXPECT_TRUE(isOpen("WildEscortBattleInfo"));
}

}  // namespace
