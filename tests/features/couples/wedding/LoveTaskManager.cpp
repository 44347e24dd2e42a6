/*
 * Plays the love tasks of a couple in the test palace: messages of the server are fed in, buttons
 * are pressed, and the screens, box texts and requests that follow are compared. A step can be
 * opened once the one before it is finished. Its panel then asks the server for the task, and
 * Btn_Submit appears with the answer. The submit result either marks the player's own share or
 * sets off the celebration that leads to the next step. Tests share one running game, so the order
 * of messages, ticks and presses within each is part of what is tested.
 */
#include "features/couples/wedding/LoveTaskManager.h"

#include "shared/menu/SpotButtonManager.h"
#include "tests/coverAndDetour.h"
#include "tests/features/couples/Palace.h"
#include "tests/tapAgain.h"

using namespace LoveTaskManager;

namespace {

struct LoveTasks : Palace {
  LoveTasks() : Palace({}, "LoveTaskAward [[1,3,1,50],[1,3,7001,2]]\n") {
    table("Item", "ID Name\n1001 Coins\n7001 Rose");
    text("Yingqin_text11", "Nobody");
    text("Yingqin_text14", "Done");
    text("Yingqin_text15", "book it");
    text("Yingqin_text17", "{1} before {0}");
    text("Yingqin_text18", "{0}, then {1}");
    text("Yingqin_text19", "To {0}");
  }
  // Btn_Submit must be showing already, so the panel's answer has to come first. The request is
  // checked before the reply is fed in. A type of 0 leaves the step waiting for the partner, and a
  // type of 2 finishes it for both.
  void submit(int64_t type, int64_t step) {
    press("ProposeAllLifeTask", "Btn_Submit");
    sent<msg::U2GS_SubmitLoveTask>();
    unseen([&] { receive(msg::GS2U_SubmitLoveTaskRet{.m_type = type, .m_step = step}); });
    tick();
  }
};

TEST_F(LoveTasks, EachStepSaysWhatComesFirst) {
  logIn(palace);
  // An asked step of 0 opens the steps without naming one. An empty answer means that no box may
  // appear.
  struct Case {
    int64_t couple, finished, asked;
    std::string answer;
  };
  // For a step asked too early, the box names the step right before it, not the first open one:
  // with 0 finished, asking for 3 gives the garden (2) before the island (3). A finished step
  // points to its successor, and with 3 finished, or couple(2), there is only the booking left.
  // Step 4 doesn't exist and opens neither box nor panel.
  const Case cases[] = {
      {0, 0, 1, "Nobody"},
      {1, 0, 1, ""},
      {1, 0, 2, "the fountain before the garden of roses"},
      {1, 0, 3, "the garden of roses before the island of love"},
      {1, 1, 1, "the fountain, then the garden of roses"},
      {1, 2, 3, ""},
      {1, 3, 2, "Done,book it"},
      {2, 0, 0, "Done,book it"},
      {1, 0, 4, ""}};
  for (const Case& one : cases) {
    couple(one.couple);
    receive(msg::GS2U_SyncLoveTaskStep{one.finished});
    if (one.asked) openLoveTaskStep(one.asked);
    else openLoveTaskSteps();
    EXPECT_EQ(box(), one.answer) << one.finished << " " << one.asked;
    EXPECT_EQ(isOpen("ProposeAllLifeTask"), one.answer.empty() && one.asked < 4);
    // The next row must begin with the panel closed, or its isOpen would tell of this one.
    ScriptCallHost::TryCloseUIScene("ProposeAllLifeTask");
  }
}

TEST_F(LoveTasks, WhatTheirPlacesHideShowsAgain) {
  logIn(palace);
  couple(1);
  // The map stands open so that there is something to hide.
  ScriptCallHost::TryOpenUIScene("Map", 1000, "");
  // Place 27 leads to a full panel, which hides the map until it is left. Place 28 only asks a
  // question, and the map stays visible behind it.
  for (auto [place, screen, leave] :
       {std::tuple(27, "ProposeAllLifeTask", "Btn_Quit"), {28, "RedConfirmUI", "Let me think"}}) {
    SpotButtonManager::showInMainMenu(place);
    SpotButtonManager::pressSpotButton();
    tick();
    EXPECT_EQ(isOpen("Map"), place == 28) << "a question needs no room";
    press(screen, leave);
    tick();
    EXPECT_TRUE(isOpen("Map")) << screen;
  }
}

TEST_F(LoveTasks, TheCoupleStandsThereAgainAfterADetour) {
  logIn(palace);
  couple(1);
  openLoveTaskStep(1);
  tick();
  auto figures = [] {
    return ScriptCallHost::OnlyFindActiveUIScene("ProposeAllLifeTask").child("Figure").children().size();
  };
  EXPECT_EQ(figures(), 1);
  // Showing the panel again must not add a second set of figures to the one already there.
  ScriptCallHost::TryHideUIScene("ProposeAllLifeTask");
  ScriptCallHost::TryShowUIScene("ProposeAllLifeTask");
  EXPECT_EQ(figures(), 1);
}

TEST_F(LoveTasks, AFinishedStepIsCelebratedAndLeadsOn) {
  logIn(palace);
  couple(1);
  openLoveTaskStep(1);
  tick();
  EXPECT_EQ(sent<msg::U2GS_WeddingLoveTaskPanelOpen>().m_step, 1);
  receive(msg::GS2U_WeddingLoveTaskPanelOpenRet{});
  // Emptying the record here makes sentNothing speak of the next tap alone. The button has only
  // just appeared with the answer, so that tap must not submit.
  forgetSent();
  tapAgain("ProposeAllLifeTask", "Btn_Submit");
  EXPECT_TRUE(sentNothing()) << "nobody has read what it takes";
  submit(0, 1);
  EXPECT_EQ(read("ProposeAllLifeTask", "Btn_Submit"), "Done");
  EXPECT_FALSE(isOpen("ProposeAllLifeVFXPanel")) << "the partner is still to come";
  receive(msg::GS2U_SubmitLoveTaskRet{.m_errorCode = 164007});
  text("AutoExport1079", "Kept");
  EXPECT_NE(floatTexts(), "");

  // Reading takes out what the scene was asked so far, so that the comparison below sees the
  // celebration alone.
  askedOfScene();
  tick(0.3);
  submit(2, 1);
  // Both buffs are on before the cinematic plays and are taken off after it, in the same order.
  EXPECT_EQ(
      askedOfScene(),
      "AddClientBuff 1 0|AddClientBuff 2 0|PlayCinematic penquan|RemoveClientBuff 1 0|"
      "RemoveClientBuff 2 0|");
  ASSERT_TRUE(isOpen("ProposeAllLifeVFXPanel"));
  for (int frame = 0; frame < 201; ++frame) tick();
  EXPECT_EQ(read("RedConfirmUI", "OneLine"), "the fountain, then the garden of roses");
  // The answer leads to the next place instead of opening its task from afar: the panel stays
  // closed and the menu offers what is there.
  press("RedConfirmUI", "To the garden of roses");
  EXPECT_FALSE(isOpen("ProposeAllLifeTask"));
  EXPECT_TRUE(isOpen("CommonAnim"));
  EXPECT_TRUE(menuShows("What is here"));

  // An unknown step is logged and must not count as progress, so step 2 remains open.
  receive(msg::GS2U_SubmitLoveTaskRet{.m_type = 2, .m_step = 9});
  EXPECT_TRUE(logged("no love task 9"));
  EXPECT_FALSE(isStepDone(2));
}

TEST_F(LoveTasks, ThePartnersShareIsCelebratedOnlyWhereTheyStand) {
  logIn(field);
  couple(1);
  askedOfScene();
  // The same message that plays the cinematic in the palace reaches the player in the field. The
  // reward shows there, the cinematic doesn't.
  receive(msg::GS2U_SubmitLoveTaskRet{.m_type = 2, .m_step = 1});
  tick();
  EXPECT_EQ(askedOfScene().find("PlayCinematic"), std::string::npos);
  EXPECT_TRUE(isOpen("CommonAnim")) << "the reward is theirs as well";
}

TEST_F(LoveTasks, WhatMayBeDoneAlreadyIsntPaidAgain) {
  logIn(palace);
  couple(1);
  openLoveTaskStep(1);
  tick();
  // Until the server has answered, it isn't known whether the player has submitted, so the button
  // stays hidden.
  EXPECT_FALSE(sees("ProposeAllLifeTask", "Btn_Submit"));
  receive(msg::GS2U_WeddingLoveTaskPanelOpenRet{.m_isSubmit = true});
  forgetSent();
  press("ProposeAllLifeTask", "Btn_Submit");
  EXPECT_TRUE(sentNothing());
}

TEST_F(LoveTasks, WhatIsToldOfOneTaskIsntTakenForTheNext) {
  logIn(palace);
  couple(1);
  constexpr std::string_view screen = "ProposeAllLifeTask";
  // Step - 1 is reported as finished first. Otherwise opening the step would bring up the question
  // about the order.
  auto open = [&](int64_t step) {
    receive(msg::GS2U_SyncLoveTaskStep{step - 1});
    openLoveTaskStep(step);
    tick();
  };
  open(1);
  press(screen, "Btn_Quit");
  open(2);
  // Step 1 was left before its answer came, so this first answer is still that one. Neither
  // message names a step, and only their order tells them apart: the second answer is the one for
  // step 2, and it shows the button.
  receive(msg::GS2U_WeddingLoveTaskPanelOpenRet{.m_isSubmit = true});
  EXPECT_FALSE(sees(screen, "Btn_Submit"));
  receive(msg::GS2U_WeddingLoveTaskPanelOpenRet{});
  press(screen, "Btn_Submit");
  EXPECT_EQ(sent<msg::U2GS_SubmitLoveTask>().m_step, 2);
}

TEST_F(LoveTasks, WhoIsCalledComesToTheNextStepOnce) {
  text("MainMenu_WeddingCall", "Tom calls");
  logIn();
  couple(1);
  receive(msg::GS2U_SyncLoveTaskStep{1});
  // Goes through one whole call and returns whether arriving in the palace opened the task. The
  // reply of the server alone must not open it, as the player is still elsewhere.
  auto called = [&](std::string_view answer) {
    receiveWeddingCall({.m_type = 4, .m_fromid = tom});
    EXPECT_TRUE(menuShows("Tom calls"));
    press("MainMenuPanelDy", "Tom calls");
    tick();
    press("WeddingTaskCallPanel", answer);
    EXPECT_FALSE(menuShows("Tom calls"));
    receive(msg::GS2U_GenInviteNoticeReplyRet{.m_type = 4});
    tick();
    EXPECT_FALSE(isOpen("ProposeAllLifeTask"));
    enter(palace);
    return isOpen("ProposeAllLifeTask");
  };
  EXPECT_FALSE(called("Btn_Refuse"));
  enter(city);
  EXPECT_TRUE(called("Btn_Come"));
  enter(city);
  // The promise to come was used up by the first arrival, so a second visit opens nothing.
  enter(palace);
  EXPECT_FALSE(isOpen("ProposeAllLifeTask"));

  enter(city);
  receiveWeddingCall({.m_type = 4, .m_fromid = tom});
  answerCall(true);
  receive(msg::GS2U_GenInviteNoticeReplyRet{.m_type = 4});
  // A minute later the player enters some other map by themselves. The accepted call must not open
  // the task there.
  tick(60);
  enter(field);
  EXPECT_FALSE(isOpen("ProposeAllLifeTask")) << "nobody has brought them there";

  enter(city);
  // With three steps finished, coming to the call ends in the box about booking instead of a task.
  receive(msg::GS2U_SyncLoveTaskStep{3});
  EXPECT_FALSE(called("Btn_Come"));
  EXPECT_EQ(box(), "Done,book it") << "there is nothing left to come to";
}

}  // namespace
