/*
 * Feeds server messages and small tables into the career stages and checks what may be promoted,
 * which panel opens, when the red mark calls and what is sent back. Stage, open preconditions and
 * task progress arrive as separate messages, and the fixture's at() sends them together. Panels
 * and queries then read that shared state. The stage the player has reached is one below the one
 * worked on, so at(4) leads to UpCareerPanel5 and to the tables of that stage.
 */
#include "shared/careers/CareerStageManager/CareerStageManager.h"

#include "core/eventHub.h"
#include "headless/Overlap.h"
#include "headless/Screens.h"
#include "headless/Tasks.h"
#include "headless/Widgets.h"
#include "schema/PlayerInfo.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace CareerStageManager;

namespace {

// These numbers are repeated inside the ActivationCond cells of the tables below, so they have to
// change together.
constexpr int64_t dust = 901, pearl = 902;

// The level of 60 meets the LvLimit of the first ChangeRoleFate row and misses the 61 of the
// second. The tests depend on that gap, and on the 65 that task 11 asks for.
struct Careers : InGame {
  Careers() : InGame(60) {
    table(
        "ChangeRole",
        "Career Lv Name ViewLv Precondition Conditions\n"
        "1004 2 Archer 70 11 [21,22]\n1004 3 Hunter 70 11 []\n1004 5 Ranger 70 11 []\n1004 7 Seer 70 11 []");
    table(
        "Task",
        "ID Name lv_min target_type target_num1 mapid\n"
        "11 Ahead 65 0 0 0\n21 Herbs 1 0 100 0\n22 Teeth 1 0 100 0\n31 Spirits 1 76 0 0\n32 More 1 76 0 "
        "0\n42 Guard 1 0 0 500");
    table("ChangeRoleFate", "ID ActivationCond LvLimit\n1 [[0,1,901,5],[0,1,902,1]] 60\n2 [[0,1,902,1]] 61");
    table("ChangeRoleDragonSoul", "ID Order Num ActivationCond LvLimit\n2 1 5 [[0,1,901,1]] 1");
    table("ChangeRoleElement", "ID Order ActivationCond LvLimit\n3 2 [[0,1,901,1]] 1");
    table("ChangeRole9Show", "ID Order TaskID\n1 1 [40]\n2 1 [41,42]\n3 1 [43]");
    table(
        "ChangeRoleDemonSource",
        "ID Order Num ActivationCond LvLimit TaskID\n1 1 4 [] 1 41\n1 4 4 [[0,1,901,2]] 1 41");
    table("DungeonBaseNew", "ID MapID Model\n7 500 [[9,1]]");
    table("MonsterBase", "ID Name Title Model\n9 Wyrm Old_Wyrm 77");
    text("Old_Wyrm", "The old one");
    text("AutoExport818", "Stage {1} from level {0}");
  }
  // The player's stage, and what is left toward the next one.
  void at(
      int64_t stage, List<int64_t> left = {}, int64_t part = 0, int64_t progress = 0,
      List<msg::GS2U_UpCareerTaskInfoSync::Ele_list> elements = {}) {
    // The stage goes first because a change of stage drops the tasks told for the one before. Sent
    // last, it would leave canPromote() false even with nothing left to do.
    receive(msg::GS2U_CareerSync{stage});
    // An empty list means that no precondition is open. Tests that want task 11 still ahead send
    // {11} after calling at().
    receive(msg::GS2U_UpCareerConditionSync{});
    receive(msg::GS2U_UpCareerTaskInfoSync{left, part, progress, elements});
  }
};

TEST_F(Careers, APromotionCountsOnce) {
  at(2);
  promote();
  // An answer other than zero is a refusal, so the stage stays at 2.
  receive(msg::GS2U_UpCareerCompleteRet{7});
  EXPECT_EQ(currentStage(), 2);
  promote();
  at(3);  // the news comes ahead of the answer
  receive(msg::GS2U_UpCareerConditionSync{{11}});
  // The stage has already moved to 3, so the late answer must not make it 4. Nor may it wipe the
  // {11} just told for the new stage, but it still opens the arrival panel.
  receive(msg::GS2U_UpCareerCompleteRet{});
  EXPECT_EQ(currentStage(), 3);
  EXPECT_FALSE(tasksAheadAreDone());
  EXPECT_TRUE(isOpen("UpCareerArrivedPanel"));
}

TEST_F(Careers, AtALoginTheTasksMayBeToldAheadOfTheStage) {
  receive(msg::GS2U_UpCareerConditionSync{});
  receive(msg::GS2U_UpCareerTaskInfoSync{});
  receive(msg::GS2U_CareerSync{2});
  EXPECT_TRUE(canPromote()) << "all of them are done";
  receive(msg::GS2U_CareerSync{3});
  EXPECT_FALSE(canPromote()) << "that was for the stage before";
}

TEST_F(Careers, TheWayInIsShownOnceForEachStage) {
  std::string way;
  auto enter = [&] { openPromotion([&] { way += "back "; }, [&] { way += "leave "; }); };
  at(2, {21});
  receive(msg::GS2U_UpCareerConditionSync{{11}});
  enter();
  // Stage 3 is the current 2 plus one, and 65 is the lv_min of task 11, its precondition. The text
  // names the stage as {1} and the level as {0}.
  EXPECT_EQ(floatTexts(), "Stage 3 from level 65");
  table("Jump", "ID OpenAction\n144 0");
  UIJumpManager::jumpTo(144, {[&] { way += "leave "; }});
  EXPECT_EQ(floatTexts(), "Stage 3 from level 65");
  EXPECT_EQ(way, "") << "nothing opens in place of the screen";

  receive(msg::GS2U_UpCareerConditionSync{});
  enter();
  // Confirming the entrance runs the leave callback and opens the stage's panel; quitting that
  // panel runs the back callback. The entrance is then skipped the next time.
  press("UpCareerMainEnterPanel", "Btn_On");
  EXPECT_EQ(way, "leave ");
  press("UpCareerPanel3", "Btn_Quit");
  EXPECT_EQ(way, "leave back ");
  enter();
  EXPECT_FALSE(isOpen("UpCareerMainEnterPanel"));
  EXPECT_TRUE(isOpen("UpCareerPanel3"));
  press("UpCareerPanel3", "Btn_Quit");

  at(10);
  enter();
  EXPECT_FALSE(isOpen("UpCareerMainEnterPanel"));  // this is the last stage
  EXPECT_TRUE(sees("UpCareerPanel10", "AllReached"));
  // The panel and its background are separate screens, so showing the panel again has to bring the
  // background back too.
  ScriptCallHost::TryHideUIScene("UpCareerPanel10");
  ScriptCallHost::TryShowUIScene("UpCareerPanel10");
  EXPECT_TRUE(isOpen("UpCareerPanelBg10")) << "others had hidden them";
  press("UpCareerPanel10", "Btn_Quit");

  at(2);
  // ChangeRole has no row with Lv 4, the index that the log names. The text then carries 9999 as
  // its level, and the panel of the next stage, 3, opens all the same.
  openStage(5);
  EXPECT_EQ(floatTexts(), "Stage 5 from level 9999");
  EXPECT_TRUE(logged("data error index:4"));
  EXPECT_TRUE(isOpen("UpCareerPanel3"));
}

TEST_F(Careers, TheFigureStandsInFrontOfThePictureOfItsStage) {
  at(8);
  openNextStage();
  EXPECT_TRUE(isOpen("UpCareerPanelBg9"));
  EXPECT_EQ(headless::screenAbove(headless::findScreen("Common3DModelPanel1")), "UpCareerPanel9");
  EXPECT_EQ(headless::screenAbove(headless::findScreen("UpCareerPanelBg9")), "UpCareerPanel9")
      << "the figure brings no other picture";
}

TEST_F(Careers, OfAStageAheadNothingIsDoneYet) {
  at(2);
  receive(msg::GS2U_UpCareerConditionSync{{11}});
  // A value of 70 reaches the ViewLv of stage 3, so the panel opens as a preview although task 11
  // is still open. Without it the call would only float the text about the level.
  receive(msg::PlayerBasePropertyChanged{.m_index = 6, .m_value = 70});
  openPromotion();
  EXPECT_TRUE(sees("UpCareerPanel3", "Preview"));
  EXPECT_TRUE(sees("UpCareerPanel3", "Tasks/0"));
  EXPECT_FALSE(sees("UpCareerPanel3", "Tasks/0/Done") || sees("UpCareerPanel3", "Tasks/0/Btn_Go"));
  // The open panel hears this itself: the preview ends, and the tasks, none of which is left, now
  // show as done.
  receive(msg::GS2U_UpCareerConditionSync{});
  EXPECT_TRUE(sees("UpCareerPanel3", "Tasks/0/Done"));
  press("UpCareerPanel3", "Btn_Quit");

  at(7);
  receive(msg::GS2U_UpCareerConditionSync{{11}});
  openPromotion();
  press("UpCareerPanel8", "Parts/btn_2");
  EXPECT_TRUE(isNew(2)) << "a look isn't the visit that it waits for";
}

TEST_F(Careers, NothingCallsWhoeverHasReachedEveryStage) {
  auto career = [this] {
    tick(1);
    return sees("MainMenuPanelDy", "Career");
  };
  at(9);
  EXPECT_TRUE(redShouldShow());
  EXPECT_TRUE(career());
  receive(msg::GS2U_CareerSync{8});
  EXPECT_FALSE(canPromote()) << "its tasks haven't been told yet";
  at(10);
  EXPECT_FALSE(redShouldShow());
  EXPECT_FALSE(career());
  openPromotion();
  press("UpCareerPanel10", "Btn_Quit");
  // Quitting the panel uncovers the main menu, which must not restore the career button at stage
  // 10.
  EXPECT_FALSE(career()) << "closing it brings the button back to others";
}

TEST_F(Careers, OneItemOfSeveralPaysForAStar) {
  at(4, {21});
  EXPECT_FALSE(redShouldShow());
  // The first ChangeRoleFate row takes either five of item 901 or one of 902, so a single pearl is
  // enough.
  own(pearl);
  EXPECT_TRUE(redShouldShow());
  openNextStage();
  at(4, {21}, 0, 1);
  EXPECT_FALSE(redShouldShow());  // the next gem level asks for a higher player level
  tick(1);
  EXPECT_TRUE(sees("UpCareerPanel5", "Gems/0/Fx_UI_shengjie_success"));
  at(4);
  EXPECT_TRUE(redShouldShow());  // all tasks are done: the player can advance
}

TEST_F(Careers, APartThatIsFullWaitsForItsTask) {
  at(5, {31}, 2, 4);
  EXPECT_FALSE(redShouldShow());
  // With progress 5 the part has reached the last Num in its table, so task 31 itself now calls.
  // At progress 4 the next step cost one dust, and the player had none.
  at(5, {31, 32}, 2, 5);
  EXPECT_TRUE(redShouldShow());
  EXPECT_EQ(effectPath(2, Effect::burst), "Prefabs/VFX/UI/Fx_UI_shengjie_success")
      << "spirits shine as stars";
  EXPECT_TRUE(waits(31));
  EXPECT_FALSE(waits(32));  // this task belongs to a later part
  // Task 21 has target_type 0 where 31 and 32 have 76, so the full part isn't waiting for it. It
  // is still left, so there is no promotion to call for either.
  at(5, {21}, 2, 5);
  EXPECT_FALSE(redShouldShow());
}

TEST_F(Careers, ElementsAndTheirTestAreVisitedFirst) {
  constexpr int64_t test = 3620605;
  at(7, {3620604, test});
  EXPECT_FALSE(redShouldShow());
  // Element 3 stands at 1. Its part calls until it is visited, and calls again once there is dust
  // for Order 2, which costs one.
  at(7, {test}, 0, 0, {{3, 1}});
  EXPECT_TRUE(redShouldShow());
  visit(2);
  EXPECT_FALSE(redShouldShow());
  own(dust);
  EXPECT_TRUE(redShouldShow());
  EXPECT_FALSE(CareerStageManager::isOpen(3));
  // All four elements at 10 make part 3 call. The dust still in the bag no longer matters, so one
  // visit silences the mark.
  at(7, {test}, 0, 0, {{1, 10}, {2, 10}, {3, 10}, {4, 10}});
  EXPECT_TRUE(redShouldShow());
  visit(3);
  EXPECT_FALSE(redShouldShow());
}

TEST_F(Careers, TheChosenElementIsStillChosenOnceItsDustIsThere) {
  // Item 901 names way 7, and that Jump row opens action 182. This is the road from the missing
  // dust through GainWayPanel to PlayerBasePanel and back.
  table("Item", "ID Name GetWay\n901 Dust [7]");
  table("Jump", "ID OpenAction\n7 182");
  opens({182});
  at(7, {3620605}, 0, 0, {{3, 1}});
  openNextStage();
  press("UpCareerPanel8", "Parts/btn_2");
  // Gems count from zero, so this is element 3, the m_id expected in the request at the end.
  press("UpCareerPanel8", "Gems/2");
  press("UpCareerPanelTipsPanel", "Btn_Up");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  press("PlayerBasePanel", "Btn_Quit");
  own(dust);
  tick();
  press("UpCareerPanelTipsPanel", "Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_UpCareerRaise>().m_id, 3);
}

TEST_F(Careers, EachStoneHasItsGuardian) {
  at(8, {41, 42, 43});
  EXPECT_TRUE(redShouldShow());
  visit(2);
  own(dust, 2);
  EXPECT_FALSE(redShouldShow());  // its task isn't accepted
  // Progress 3 makes Order 4 the next step, which costs the two dust in the bag. Task 41 also
  // counts as accepted now that it is among the branches, and the dust alone wasn't enough.
  headless::tasks().branches = {{.id = 41, .m_progress = 3}};
  EXPECT_TRUE(redShouldShow());
  raiseGem(1);
  const auto raise = sent<msg::U2GS_UpCareerRaise>();
  EXPECT_EQ(raise.m_level, 4);

  at(8, {42, 43}, 0, 0, {{2, 10}});
  EXPECT_FALSE(isUnderWay(raise)) << "the elements of before have nothing to do with it";
  EXPECT_EQ(nextGem(1).level, 4);
  // Task 42 has mapid 500, which leads to the dungeon whose Model names monster 9. The name shown
  // comes from its Title, not its Name, and its Model 77 is the figure looked for below.
  EXPECT_EQ(bossOf(42).name, "The old one");
  EXPECT_TRUE(redShouldShow());
  openNextStage();  // opens on the part that was visited last
  EXPECT_NE(headless::show().find("<model 77>"), std::string::npos);
  press("UpCareerPanel9", "Tasks/1/Btn_Go");
  EXPECT_FALSE(redShouldShow());
  EXPECT_EQ(effectPath(7, Effect::burst), "Prefabs/VFX/UI/Fx_ui_9zhuan_yellow_jihuo");
}

TEST_F(Careers, AStoneThatIsRaisedBursts) {
  at(8, {41, 42, 43});
  visit(2);
  own(dust, 2);
  headless::tasks().branches = {{.id = 41, .m_progress = 3}};
  openNextStage();
  press("UpCareerPanel9", "Gems/0");
  press("UpCareerTipsPanel9", "Btn_Up");
  // Task 41 is no longer among those left, which is how the panel learns that its stone was
  // raised.
  at(8, {42, 43});
  tick(1);
  const Node screen = headless::findScreen("UpCareerPanel9");
  EXPECT_TRUE(headless::find(screen, "Gems/0/Fx_ui_9zhuan_green_jihuo"));
  const Node shine = headless::find(screen, "Gems/0/Fx_ui_9zhuan_green_changliang");
  EXPECT_TRUE(shine);
  // The handle taken before this message must stay valid, so a redraw may not destroy the lasting
  // effect and make it anew.
  money(2, 5);
  tick(1);
  EXPECT_TRUE(shine) << "it goes on";
}

TEST_F(Careers, AGemThatIsCoveredOrLeftForADetourStillHearsTheServer) {
  own(dust, 5);
  own(pearl);
  at(4, {21});
  openNextStage();
  press("UpCareerPanel5", "Gems/0");
  press("UpCareerPanelTipsPanel", "Btn_Up");
  // The answer arrives while the panels are put away. On return the stage's panel is restored, but
  // the tips of the raised gem are not.
  onADetour([&] { at(4, {21}, 0, 1); });
  EXPECT_TRUE(isOpen("UpCareerPanel5"));
  EXPECT_FALSE(isOpen("UpCareerPanelTipsPanel")) << "it is raised";
  at(4);
  press("UpCareerPanel5", "Btn_Promote");
  press("UpCareerPanel5", "Gems/0");
  // The promotion was asked for before the tips were opened, so its answer finds them covered and
  // has to close them all the same.
  unseen([&] { receive(msg::GS2U_UpCareerCompleteRet{}); });
  EXPECT_FALSE(isOpen("UpCareerPanelTipsPanel")) << "that stage is over";
}

TEST_F(Careers, AnItemRefreshesTheFirstOpenTaskOnce) {
  std::string heard;
  auto subscription =
      eventHub::subscribe(itemChanged, [&](const Value& number) { heard += str(number.whole(), " "); });
  at(2, {22});
  // Both changes come before the tick, so they are gathered into one event.
  for (int64_t count : {1, 2}) own(100, count);
  tick(0.6);
  EXPECT_EQ(heard, "2 ");
}

}  // namespace
