/*
 * Checks that a couple's screens, menu entries and ring bonuses go away once the server tells that
 * the two have parted. Each test logs Mira in at the palace, makes her one of a couple, opens or
 * receives something, and in most of them couple(0) then brings the news. Most tests first check
 * that the thing was there, since its absence alone would also pass if it had never opened. The
 * last two follow a request to part through its answer, a refusal and its end.
 */
#include "features/couples/DivorceManager.h"
#include "features/couples/keepsakes/KeepsakeManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "features/couples/wedding/WeddingBookingManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "schema/CoupleTrialManager.h"
#include "schema/GameMessageManager.h"
#include "screens/detours.h"
#include "tests/features/couples/Palace.h"

namespace {

using Parting = Palace;

TEST_F(Parting, WhatOnlyACoupleDoesCloses) {
  logIn(palace);
  struct Case {
    std::string_view screen;
    int64_t state;
    Callback<> open;
  };
  const Case cases[] = {
      {"ProposeAllLife", 1, LoveTaskManager::openLoveTaskSteps},
      {"ProposeAllLifeTask", 1, [] { LoveTaskManager::openLoveTaskStep(1); }},
      {"WeddingTaskCallPanel", 1, [] { LoveTaskManager::LoveTaskCallPanel.Open(); }},
      {"MarryOrderCelebration", 2, [] { WeddingBookingManager::openWeddingKinds(); }},
      {"OrderMarryTimePanel", 2, [] { WeddingBookingManager::WeddingTimePanel.Open({}); }},
      {"WeddingStartOpenPanel", 2, [] { WeddingBookingManager::WeddingStartPanel.Open({now + hour}); }},
      {"SendInvitePanel", 2, [] { WeddingManager::openInviting(); }},
      {"DivorcePanel", 2, DivorceManager::openDivorce},
      {"DivorceRequestPanel", 2, [] { DivorceManager::DivorceRequestPanel.Open(); }}};
  for (const Case& one : cases) {
    couple(one.state);
    one.open();
    tick();
    // The same state comes again, now with a ceremony a day ahead. News that leaves the two
    // together must not close the screen, so closing on just any wedding news would fail here.
    couple(one.state, 1, now + day);
    EXPECT_TRUE(isOpen(one.screen)) << one.screen;
    couple(0);
    EXPECT_FALSE(isOpen(one.screen)) << one.screen;
  }
}

TEST_F(Parting, ItClosesWhileSomethingCoversIt) {
  logIn(palace);
  couple(1);
  LoveTaskManager::openLoveTaskSteps();
  LoveTaskManager::LoveTaskCallPanel.Open();
  DivorceManager::openDivorce();
  tick();
  EXPECT_TRUE(isOpen("ProposeAllLife") && isOpen("WeddingTaskCallPanel") && isOpen("DivorcePanel"));
  // The news of the parting arrives while the screens are covered, and the check waits for
  // uncover(). A screen that was merely out of sight and came back would be caught.
  detours::cover(0);
  couple(0);
  detours::uncover();
  EXPECT_FALSE(isOpen("ProposeAllLife") || isOpen("WeddingTaskCallPanel") || isOpen("DivorcePanel"));
}

TEST_F(Parting, WhoeverOrderedAWeddingIsLedBackOnceTheyAreHereAgain) {
  logIn(palace);
  couple(2);
  bool isBack = false;
  // The way back has to wait: it is not taken under the cover, where the parting is told, but as
  // soon as the cover is gone.
  WeddingBookingManager::openWeddingKinds([&] { isBack = true; });
  tick();
  detours::cover(0);
  couple(0);
  EXPECT_FALSE(isBack);
  detours::uncover();
  EXPECT_TRUE(isBack);
  EXPECT_FALSE(isOpen("MarryOrderCelebration"));
}

TEST_F(Parting, WhatThePartnerAskedIsForgotten) {
  text("MainMenu_WeddingCall", "Come");
  text("MainMenu_WeddingOrder", "A wedding is booked");
  text("MainMenu_DivorceRequest", "Let us part");
  text("Lovers_AskedToBuy", "Buy runs");
  text("Lovers_CardAsked", "Buy a card");
  logIn(palace);
  couple(2);
  receive(msg::GS2U_GenInviteNotice{.m_type = 3, .m_fromid = tom});
  receive(msg::GS2U_GenInviteNotice{.m_type = 4, .m_fromid = tom});
  receive(msg::GS2U_WeddingOrderApplyNotify{});
  receive(msg::GS2U_sendInviteBuyGroupFightCount{});
  receive(msg::GS2U_CPMonthCardRequest{.m_target = true});
  const std::string_view entries[] = {"Come", "A wedding is booked", "Let us part", "Buy runs", "Buy a card"};
  for (auto entry : entries) EXPECT_TRUE(menuShows(entry)) << entry;
  couple(0);
  for (auto entry : entries) EXPECT_FALSE(menuShows(entry)) << entry;
}

TEST_F(Parting, ThePartnersRingsNoLongerCount) {
  table("LoveTokenBase", "ID LabelType\n7 1");
  table("LoveTokenOLv", "ID Number NumbMax Condition AttrBase\n7 1 1 [[1,3]] [[2,10]]");
  logIn(palace);
  couple(2);
  // The row of LoveTokenOLv asks for level 3, and both rings have it, which gives 10. No new ring
  // list follows the parting, so the drop to 0 has to come from the wedding news itself.
  receive(msg::GS2U_RingList{{{.m_ringID = 7, .m_level = 3, .m_partnerLevel = 3}}});
  EXPECT_EQ(KeepsakeManager::attributes()[2], 10);
  couple(0);
  EXPECT_EQ(KeepsakeManager::attributes()[2], 0);
}

TEST_F(Parting, AYesThatWasntHeardCanBeGivenAgain) {
  text("MainMenu_DivorceRequest", "Let us part");
  logIn(palace);
  couple(2);
  receive(msg::GS2U_GenInviteNotice{.m_type = 3, .m_fromid = tom});
  // ASSERT_TRUE leaves just this lambda, so the test goes on after a failure in here.
  auto agree = [this] {
    ASSERT_TRUE(menuShows("Let us part"));
    press("MainMenuPanelDy", "Let us part");
    press("DivorceRequestPanel", "Btn_Agree");
    EXPECT_FALSE(menuShows("Let us part"));
  };
  agree();
  receive(msg::GS2U_GenErrorNotify{});
  agree();
  // The same error that brought the request back above must do nothing now, as the parting has
  // ended the request.
  receive(msg::GS2U_DivorceNotify{.m_type = DivorceManager::partedAlone});
  receive(msg::GS2U_GenErrorNotify{});
  EXPECT_FALSE(menuShows("Let us part")) << "they have parted";
}

TEST_F(Parting, ARequestThatHasEndedCantBeAnswered) {
  text("MainMenu_DivorceRequest", "Let us part");
  logIn(palace);
  couple(2);
  receive(msg::GS2U_GenInviteNotice{.m_type = 3, .m_fromid = tom});
  ASSERT_TRUE(menuShows("Let us part"));
  press("MainMenuPanelDy", "Let us part");
  receive(msg::GS2U_DivorceNotify{.m_type = DivorceManager::takenBack});
  EXPECT_FALSE(isOpen("DivorceRequestPanel") || menuShows("Let us part"));
  // The time out is a moment and not a span: ten seconds of ticking pass now + 9 and close the
  // panel without an answer.
  receive(msg::GS2U_GenInviteNotice{.m_type = 3, .m_fromid = tom, .m_time_out = now + 9});
  ASSERT_TRUE(menuShows("Let us part"));
  press("MainMenuPanelDy", "Let us part");
  EXPECT_TRUE(isOpen("DivorceRequestPanel"));
  tick(10);
  EXPECT_FALSE(isOpen("DivorceRequestPanel"));
}

}  // namespace
