/*
 * Drives notices, prompts, results of fights, tips and gates in a headless game and checks what
 * the player would see. A case first lays down texts and tables, then opens a screen by a direct
 * call or by its script path, presses buttons by name and reads texts back. Callbacks leave their
 * traces in did, and tick lets time pass. Screens stay open between the steps of a case, so the
 * order of the steps matters.
 */
#include "host/Screens.h"
#include "core/Module.h"
#include "core/StoredCall.h"
#include "headless/GameStates.h"
#include "headless/Tasks.h"
#include "host/GameSceneManager.h"
#include "schema/DungeonManager.h"
#include "schema/TaskManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/notices/DungeonPrompt.h"
#include "shared/notices/OneButtonNotice.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/gates.h"
#include "shared/tips/Tips.h"
#include "tests/shared/notices/Notices.h"

using namespace CommonNotice;

namespace {

TEST_F(Notices, HelpAndRecordsAreRead) {
  text("PATTERN_TASK_TEXT4", "Rules");
  text("rules_pet", "Feed it.");
  // The key picks the text under a fixed title. A key without a text gives a sentence that names
  // the key.
  showHelp("rules_pet");
  EXPECT_EQ(read("HelpPanel", "Title"), "Rules");
  EXPECT_EQ(read("HelpPanel", "Scroll View/Text"), "Feed it.");
  press("HelpPanel", "Btn_Quit");
  showHelp("rules_cat");
  EXPECT_EQ(read("HelpPanel", "Scroll View/Text"), "There are no rules for rules_cat.");
  CommonUI::CommonRecordPanel.Open({"Won", {"a sword", "a bow"}});
  tick();
  EXPECT_EQ(read("CommonRecordPanel", "Lines/1"), "a bow");
}

TEST_F(Notices, OneButtonClosesATextOrLeavesTheMap) {
  text("SURE", "ok");
  table("Mapsetting", "ID MapAi\n5 25");
  GameSceneManager::LoadScene(5, false, 0, 0);
  tick();
  OneButtonNotice::showWithExit("The dungeon is over");
  press("CommonCancel", "ok");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  callFeature("CommonCancel.noticeDialog", {"Well done"});
  EXPECT_EQ(read("CommonCancel", "Text"), "Well done");
  press("CommonCancel", "ok");
  EXPECT_FALSE(isOpen("CommonCancel"));
}

TEST_F(Notices, APromptLeadsOn) {
  table("Task", "ID target_num\n9 3");
  auto& task = headless::tasks().main;
  // The prompt closes before it runs the callback, so the callback itself already finds it closed.
  DungeonPrompt::showLackOfEnergy([this] { did = isOpen("PromptPanel") ? "open" : "closed"; });
  press("PromptPanel", "OK");
  EXPECT_EQ(did, "closed");
  // When the prompt was opened this way, a press runs the callback and the prompt stays open.
  ScriptCallHost::TryOpenUIScene("PromptPanel", 1802, "ui/Common/PromptPanel");  // as the host does
  Value::Function pressed = [this](std::span<const Value>) { return did = "host", Value(); };
  callByPath("PromptPanel.Show", std::array{Value(pressed)});
  press("PromptPanel", "OK");
  EXPECT_EQ(did, "host");
  EXPECT_TRUE(isOpen("PromptPanel"));
  // The table asks for 3 steps. At 2 of 3 the press makes requests to the host, at 3 of 3 it tells
  // the server that task 9 is complete.
  task = {.id = 9, .m_progress = 2};
  DungeonPrompt::showEnd();
  press("PromptPanel", "OK");
  EXPECT_EQ(headless::scene().hostRequests, (std::vector<std::string>{"DealMainTask", "DealTask 9"}));
  task->m_progress = 3;
  DungeonPrompt::showEnd();
  press("PromptPanel", "OK");
  EXPECT_EQ(sent<msg::U2GS_TaskComplete>().m_taskID, 9);
}

TEST_F(Notices, AnOpenerWithoutAScreenOpensAnEmptyOne) {
  table("Item", "ID Name\n7 Pearl");
  const Value pearls = Value::Values{Value(7), Value(3)};
  callByPath("CommonNotice.OpenRewardPreviewPanel", std::array{Value(Value::Values{pearls})});
  EXPECT_EQ(read("RewardPreviewPanel", "Items/UIItem/Count"), "3");
  openBattleStart(5);
  EXPECT_EQ(ScriptCallHost::FindUISceneByName("BattleStarNoticeAnim").chain(), 100);
  openBattleResult({.hidesBattleScreens = true});
  EXPECT_TRUE(isOpen("ChallengeNormalSettlePanel"));
  EXPECT_FALSE(isOpen("RewardPreviewPanel"));
  // While this scene is open, closeBattleResult leaves the result on the screen.
  ScriptCallHost::TryOpenUIScene("AiFridayLogicCBash", 1);
  closeBattleResult();
  EXPECT_TRUE(isOpen("ChallengeNormalSettlePanel"));
}

TEST_F(Notices, TheEndOfAFightHidesItsScreensForAsLongAsItShows) {
  constexpr std::string_view beneath = "RewardPreviewPanel";
  RewardPreviewPanel.Open({});
  // A hidden screen counts as not open. It must be back one tick after the button has closed the
  // result.
  auto closes = [&](std::string_view end, std::string_view button) {
    EXPECT_FALSE(isOpen(beneath)) << end;
    press(end, button);
    tick();
    EXPECT_FALSE(isOpen(end));
    EXPECT_TRUE(isOpen(beneath)) << end;
  };
  openBattleResult({.leave = does("leave"), .hidesBattleScreens = true});
  closes("ChallengeNormalSettlePanel", "Btn_1");
  openDemonSquareResult({.again = does("again"), .hidesBattleScreens = true});
  tick();
  closes("DemonSquareSettlePanel", "Btn_Again");
}

TEST_F(Notices, WhoeverWaitsAtTheEndOfAFightLeavesIt) {
  constexpr const char* end = "ChallengeNormalSettlePanel";
  openBattleResult(
      {.isWon = true,
       .closesAfter = 2,
       .closingText = "{0}s",
       .leave = does("leave"),
       .pressThird = does("next")});
  tick(1);
  EXPECT_EQ(read(end, "Countdown"), "1s");
  EXPECT_FALSE(sees(end, "Btn_2"));
  tick(1);
  EXPECT_FALSE(isOpen(end));
  // did grows over both openings, so it ends with one leave and then next.
  openBattleResult({.closesByItself = false, .leave = does("leave"), .pressThird = does("next")});
  tick(60);
  press(end, "Btn_3");
  EXPECT_EQ(did, "leave next");
}

TEST_F(Notices, AMuchStrongerTargetIsWarnedOf) {
  // A pair holds the player's battle value from which it applies and the lead that warns, in
  // ten-thousandths. For 150 that is 10 per cent, or 15, so 160 passes and 170 warns. For 50 it is
  // 5 per cent, or 2.5, so 52 passes and 53 warns. A lead of exactly the limit warns too, as 110
  // against 100 does.
  table("globalSetupText", "ID Param2\nFightingSuppress [[0,500],[100,1000]]");
  struct Case {
    int64_t player, target;
    bool warns;
  };
  for (auto [player, target, warns] :
       {Case{150, 160, false},
        {150, 170, true},
        {50, 52, false},
        {50, 53, true},
        {100, 110, true},
        {200, 100, false},
        {0, 1, true}}) {
    // does adds to did, so the trace of the case before has to go.
    did.clear();
    callFeature("CommonNotice.OpenPromoteBattleValueNotice", {player, target, asValue(does("go"))});
    EXPECT_EQ(isOpen("PromoteBattleValueNotice"), warns) << player << " against " << target;
    EXPECT_EQ(did, warns ? "" : "go");
    StrongerRivalPanel.Close();
  }
}

TEST_F(Notices, AFightBeginsWhenNothingTellsWhoIsMuchStronger) {
  // The pair lacks its second number. The failed read is logged and the fight starts without a
  // warning.
  table("globalSetupText", "ID Param2\nFightingSuppress [[0]]");
  callFeature("CommonNotice.OpenPromoteBattleValueNotice", {1, 9, asValue(does("go"))});
  EXPECT_EQ(did, "go");
  EXPECT_TRUE(logged("entry 1 of a list of 1"));
}

TEST_F(Notices, OnlyTipsOfEquipmentCloseWithIt) {
  table("Item", "ID Name ItemType\n1 Ring 8\n2 Apple 2\n");
  Tips::showTips({.m_itemId = 1});
  Tips::showTips({.m_itemId = 2});
  Tips::closeEquipTips();
  EXPECT_FALSE(isOpen("EquipTips"));
  EXPECT_NE(read("ItemTips", "Name").find("Apple"), std::string::npos);
}

TEST_F(Notices, AFunctionTellsWhyItIsClosed) {
  table("Openaction", "ID Describe2 Describe4\n269 later \"at level 50\"");
  // The Gate says Describe2, the free function Describe4. Once 269 is open the Gate still fails at
  // 213, and a fixed sentence is said instead.
  EXPECT_FALSE(Gate{269}.isOpenOrSays());
  EXPECT_FALSE(isOpenOrSays(269));
  opens({269});
  EXPECT_FALSE((Gate{269, 213}.isOpenOrSays()));
  EXPECT_EQ(floatTexts(), "later|at level 50|This isn't open on your server.");
  EXPECT_EQ(unlockText(269), "later");
  EXPECT_EQ(unlockText(269, true), "at level 50");
  EXPECT_EQ(unlockText(1), "");
  EXPECT_FALSE(isOpenOrSays(1));
  EXPECT_TRUE(isOpenOrSays(269));
}

}  // namespace
