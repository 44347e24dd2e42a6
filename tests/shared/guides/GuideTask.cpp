/*
 * Checks how guides start, wait, end and report the task they belong to. Pressing a task starts
 * its guide or first asks the server; a guide that can't run yet waits in line until
 * goOnWithGuides. Reaching the last step, having learned the matter already, or having no usable
 * end reports the task to the server. The tests send answers, press through the guide and look at
 * the running step and the requests. As sent takes away what it returns, a following sentNothing
 * proves that there was no second request.
 */
#include "shared/guides/GuideTask.h"

#include "core/eventHub.h"
#include "headless/Platform.h"
#include "headless/Tasks.h"
#include "host/HostGuideManager.h"
#include "host/PlayerPrefs.h"
#include "schema/DragonGodManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/GuideManager.h"
#include "schema/MountGrowthManager.h"
#include "schema/PlayerInfo.h"
#include "schema/SkillManager.h"
#include "schema/TaskManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuManager.h"
#include "tests/Game.h"

namespace {

// Stands in for the main screen and keeps only what the tests look at. The unfoldings are counted,
// so that a second one can be told from the first.
struct MainScreen : MainMenuManager::Panel {
  void sceneChanged() override {}
  void hideLocked() override {}
  void functionOpened(int64_t functionId) override { opened = functionId; }
  void uncoverSkills() override {}
  void unfoldAll() override { ++unfolded; }
  void unfoldDungeons(Callback<>) override {}
  int64_t opened = 0, unfolded = 0;
};

// A guide shows by its last_ID, so 1820 appears as 1822. Guide 77 has none, and 900 belongs to the
// opening of function 70000.
struct Guides : InGame {
  Guides() {
    table(
        "Guide",
        "ID trigger trigger_openfun last_ID\n"
        "1820 1 0 1822\n1160 1 0 1163\n1010 1 0 1012\n900 4 70000 901\n77 1 0 0\n");
    table("Task", "ID target_type target_num1\n1 50 1820\n2 50 1160\n3 50 77\n4 50 1830\n5 50 1010\n");
  }
  int64_t reported() { return sent<msg::U2GS_TaskProgressUpdate>().m_taskID; }
  // The guide that runs, told by its last step.
  static int64_t shown() { return HostGuideManager::GetGuideId(); }
};

TEST_F(Guides, AreFollowedOnceForTheirTask) {
  HostTaskManager::DealTask(1);
  tick(1);
  EXPECT_EQ(shown(), 1822);
  // Guide 1820 starts without a question to the server, and its task isn't reported before the
  // guide ends.
  EXPECT_TRUE(sentNothing());
  // The second round must add nothing: 1160 is to stand in line once, however often it is named.
  for (int twice : {1, 2}) {
    HostTaskManager::DealTask(1);
    HostTaskManager::DealTask(2);
    receive(msg::GS2U_GuideRet{.m_guide_id = 1160});
    EXPECT_EQ(shown(), 1822) << "another waits for its end " << twice;
    sent<msg::U2GS_GuideReq>();
  }
  press("GuidePanel", "Btn_Next");
  EXPECT_EQ(reported(), 1);
  GuideManager::goOnWithGuides();
  EXPECT_EQ(shown(), 1163);
  GuideManager::finishCurrent();
  GuideManager::goOnWithGuides();
  EXPECT_EQ(shown(), 0) << "each once, however often its task was pressed";
  forgetSent();
  EXPECT_TRUE(GuideManager::isFinished(1822));
  // Having finished a guide doesn't close its task. Pressing the task again shows the guide and
  // reports once more, in case the first report was lost.
  HostTaskManager::DealTask(1);
  tick(1);
  press("GuidePanel", "Btn_Next");
  EXPECT_EQ(reported(), 1) << "the task is still open: the server hasn't heard";

  HostTaskManager::DealTask(3);
  EXPECT_EQ(reported(), 3) << "a guide that has no end doesn't hold the story up";
  EXPECT_TRUE(logged("last_ID_为空：77"));
}

TEST_F(Guides, TheStorysFollowsTheOneThatTheServerNames) {
  HostTaskManager::DealTask(2);
  // The server answers with another guide than the one asked about. That one runs first, and the
  // guide of task 2 follows it instead of being dropped.
  receive(msg::GS2U_GuideRet{.m_guide_id = 1820});
  EXPECT_EQ(shown(), 1822);
  press("GuidePanel", "Btn_Next");
  GuideManager::goOnWithGuides();
  EXPECT_EQ(shown(), 1163);
  forgetSent();
  press("GuidePanel", "Btn_Next");
  EXPECT_EQ(reported(), 2);
}

TEST_F(Guides, TakeNoOthersPlace) {
  auto shows = [this] { return isOpen("Map"); };
  // An open map shows when the skills are uncovered: it closes when a guide on the skills begins,
  // not when one is put in line.
  ScriptCallHost::TryOpenUIScene("Map", 1000, "");
  GuideManager::execGuide(1160);
  GuideManager::execOnSkills(900, true);
  HostTaskManager::DealTask(1);
  tick(1);
  EXPECT_EQ(shown(), 1163);
  EXPECT_TRUE(shows()) << "the skills show in their turn";
  // This teaches what guide 1820 is about while it still waits in line. Its turn then passes
  // without a step, but its task has to be reported all the same.
  receive(msg::GS2U_StudySkillResult{.m_newSkillList = {{.m_index = 1, .m_skillLevel = 3}}});
  press("GuidePanel", "Btn_Next");
  GuideManager::goOnWithGuides();
  EXPECT_EQ(shown(), 901);
  EXPECT_FALSE(shows());
  GuideManager::execOnSkills(1160, true);
  // Changing the map drops the guide on skills that was waiting, while the story's guide survives
  // the change.
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  GuideManager::finishCurrent();
  forgetSent();
  GuideManager::goOnWithGuides();
  EXPECT_EQ(reported(), 1) << "the player has learned it meanwhile";
  EXPECT_EQ(shown(), 0) << "what the other map has isn't here";
}

TEST_F(Guides, ArePassedOverByThoseWhoKnow) {
  receive(msg::GS2U_StudySkillResult{.m_newSkillList = {{.m_index = 1, .m_skillLevel = 3}}});
  HostTaskManager::DealTask(1);
  EXPECT_EQ(reported(), 1);
  // Hidden guides must not block the story, so the task is reported at once.
  GuideManager::setHidden(true);
  HostTaskManager::DealTask(2);
  EXPECT_EQ(reported(), 2);
  tick(1);
  EXPECT_EQ(shown(), 0);
}

TEST_F(Guides, AreLearntByWhatThePlayerHas) {
  using GuideTask::isLearned;
  constexpr int64_t firstPiece = 1020, secondPiece = 1022, itsGod = 1110, mount = 1170, boxOfChapter = 1053,
                    boxOfConquest = 1350;
  table("DragonBaseNew", "ID Type Open\n1230700 1 1\n");
  table("MountBaseNew", "ID Open\n1210400 1\n");
  // The mask has one bit for each piece, and 1 sets only the first. The update below comes without
  // a mask and stands for the finished god.
  receive(msg::GS2U_DragonUpdate{{{.m_id = 1230700, .m_active_mask = 1}}});
  EXPECT_TRUE(isLearned(firstPiece));
  EXPECT_FALSE(isLearned(secondPiece) || isLearned(itsGod) || isLearned(mount));
  receive(msg::GS2U_DragonUpdate{{{.m_id = 1230700}}});
  receive(msg::GS2U_MountNewUpdate{{{{.m_id = 1210400}}}});
  EXPECT_TRUE(isLearned(itsGod) && isLearned(mount));

  // A guide to a box counts as learned while there is no box, so it can't point at nothing. The
  // two boxes are judged apart.
  EXPECT_TRUE(isLearned(boxOfChapter) && isLearned(boxOfConquest)) << "there is no box to open yet";
  receive(msg::GS2U_ChapterAndConqBox{.m_isChapterBox = 1});
  EXPECT_FALSE(isLearned(boxOfChapter));
  EXPECT_TRUE(isLearned(boxOfConquest));
}

TEST_F(Guides, AreLeftToTheServerWhereItDecides) {
  HostTaskManager::DealTask(2);
  EXPECT_EQ(sent<msg::U2GS_GuideReq>().m_guide_id, 1160);
  tick(1);
  // Until the answer comes, nothing shows.
  EXPECT_EQ(shown(), 0);
  // The question about 1160 is still open, so this one isn't sent. Pressing the task again starts
  // its guide without waiting any longer.
  GuideTask::askForGuide(1751);
  HostTaskManager::DealTask(2);
  tick(1);
  EXPECT_TRUE(sentNothing()) << "one question at a time";
  EXPECT_EQ(shown(), 1163) << "nor does the story wait for it";
  GuideManager::finishCurrent();
  // The answer is late but was asked for, so it counts. It also closes the question, and the same
  // answer after it is ignored.
  receive(msg::GS2U_GuideRet{.m_guide_id = 1160});
  EXPECT_EQ(shown(), 1163);
  GuideManager::finishCurrent();
  receive(msg::GS2U_GuideRet{.m_guide_id = 1160});
  EXPECT_EQ(shown(), 0) << "nobody asked";
  HostTaskManager::DealTask(2);
  receive(msg::GS2U_GuideRet{});
  EXPECT_EQ(shown(), 1163) << "the story can't go on without it";
  GuideManager::finishCurrent();
  HostTaskManager::DealTask(2);
  receive(msg::GS2U_GenErrorNotify{});
  EXPECT_EQ(shown(), 1163) << "nor when the server refuses to decide";
  GuideManager::finishCurrent();

  GuideTask::askForGuide(1751);
  sent<msg::U2GS_GuideReq>();
  // Coming back forgets the open question, whose answer may never arrive. Without this the next
  // one would be held back for good.
  eventHub::emit("OnHeartResume");
  GuideTask::askForGuide(1751);
  sent<msg::U2GS_GuideReq>();
  receive(msg::GS2U_GuideRet{.m_guide_id = 1010});
  press("StartGamePanel", "Btn_Start");
  EXPECT_FALSE(isOpen("StartGamePanel"));

  // With this flag set the start panel is left out, but the start is still noted in the
  // preferences.
  headless::platform().inReview = true;
  GuideTask::askForGuide(1010);
  receive(msg::GS2U_GuideRet{.m_guide_id = 1010});
  EXPECT_FALSE(isOpen("StartGamePanel"));
  EXPECT_TRUE(PlayerPrefs::HasKey("GameFirstStar1"));
}

TEST_F(Guides, BeginTheStoryHoweverOftenTheServerNamesItsStart) {
  headless::tasks().main = {.id = 5};
  // In the second round the guide has already been finished once. It has to run again, as the task
  // is still open.
  for (bool inReview : {false, true}) {
    headless::platform().inReview = inReview;
    HostTaskManager::DealMainTask();
    receive(msg::GS2U_GuideRet{.m_guide_id = 1010});
    if (!inReview) press("StartGamePanel", "Btn_Start");
    EXPECT_EQ(shown(), 1012);
    EXPECT_EQ(sent<msg::U2GS_GuideReq>().m_guide_id, 1010);
    EXPECT_TRUE(sentNothing()) << "it asks no more";
    press("GuidePanel", "Btn_Next");
    EXPECT_EQ(reported(), 5);
  }
}

TEST_F(Guides, MakeRoomOnlyWhileTheyRun) {
  constexpr int64_t withSkills = 101101;
  auto shows = [this] { return isOpen("Map"); };
  // The map closes as soon as the question goes out, before it is known whether a guide will run.
  // So each way the question can end has to bring it back.
  auto enter = [&] {
    ScriptCallHost::TryOpenUIScene("Map", 1000, "");
    callFeature("GuideManager.CheckGuideByMapId", {withSkills});
    EXPECT_FALSE(shows());
  };
  enter();
  receive(msg::GS2U_GuideRet{.m_guide_id = 1160});
  EXPECT_FALSE(shows());
  press("GuidePanel", "Btn_Next");
  EXPECT_TRUE(shows());
  enter();
  receive(msg::GS2U_GuideRet{});
  EXPECT_TRUE(shows()) << "the server names none";
  enter();
  receive(msg::GS2U_GenErrorNotify{});
  EXPECT_TRUE(shows());

  GuideManager::execOnSkills(1820, false);
  EXPECT_FALSE(shows());
  // Hiding the guides stops the one that runs, and what it had closed must return without a press.
  GuideManager::setHidden(true);
  tick(3);
  EXPECT_TRUE(shows());
}

TEST_F(Guides, PointAtNoButtonThatIsFoldedAway) {
  MainScreen screen;
  // The seat is declared after the screen and so is destroyed before it.
  auto seat = MainMenuManager::panel.take(screen);
  HostTaskManager::DealTask(1);
  EXPECT_EQ(screen.unfolded, 1);
  HostTaskManager::DealTask(2);
  receive(msg::GS2U_GuideRet{.m_guide_id = 1160});
  EXPECT_EQ(screen.unfolded, 2);
}

TEST_F(Guides, PointAtWhatHasJustOpened) {
  MainScreen screen;
  auto seat = MainMenuManager::panel.take(screen);
  // No guide in the table belongs to function 1. Row 900 names 70000 and runs once that has been
  // marked as shown.
  GuideManager::introduce(1);
  EXPECT_EQ(shown(), 0);
  GuideManager::markShown(70000);
  tick();
  EXPECT_EQ(shown(), 901);
}

}  // namespace
