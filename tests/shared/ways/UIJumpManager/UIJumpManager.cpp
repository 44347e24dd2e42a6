/*
 * Jumps by a row of the Jump table or directly by a function's ID, and checks where the player
 * ends up. A jump first passes the gates of its row, such as the level, the function and the
 * server switch; if one is shut, the player reads why and the caller's screen stays. Past them it
 * calls the first callback of the WayBack to close that screen, then opens its goal, and the
 * second callback brings the caller back, be it after a refusal or when the player leaves the
 * goal. Jumps records these callbacks as text, EveryJump sweeps through all IDs below 1100, and
 * JumpsFromAbove uses the ways back of real panels.
 */
#include "shared/ways/UIJumpManager/UIJumpManager.h"

#include "features/chat/ChatManager/ChatManager.h"
#include "features/collection/AlbumManager.h"
#include "features/daily/DailyScreenManager.h"
#include "features/people/SocialManager.h"
#include "headless/Screens.h"
#include "schema/AshuraManager.h"
#include "schema/DungeonManager.h"
#include "schema/GameMessageManager.h"
#include "schema/GuideManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "shared/player/PlayerTabs.h"
#include "shared/tasks/TaskManager.h"
#include "tests/FakeFeature.h"
#include "tests/Game.h"

namespace {

using fakeFeatures::answer, fakeFeatures::asked, fakeFeatures::FakeFeature;
using UIJumpManager::verdictOn, UIJumpManager::jumpTo, UIJumpManager::jumpToFunction;

constexpr char path[] = "tests/features/jumps";
const FakeFeature<1> genius(path, "GeniusSkillManager", "RequestOpenGeniusSkillMainPanel");
const FakeFeature<1> recharges(path, "TotalRechargeManager", "ShowTotalRechargeBtn");

constexpr std::string_view notYet = "This function isn't open yet.";

struct Jumps : InGame {
  Jumps() {
    // Loading comes before clearing, so that nothing the scripts do on loading stays in the
    // record. The record is shared by all tests here and would otherwise carry over from one to
    // the next.
    LoadScript(path);
    asked.clear();
    answer = true;
  }
  // What the jump has done: "x" if the caller's screen has closed, the functions that were called, "back" if
  // that screen has opened again, and what the player has read.
  std::string jump(int64_t id, int64_t extra = 0) {
    asked.clear();
    // Both callbacks and the called functions append to the same text, so its order is the order
    // of events: "x back" means closed first and opened again after.
    jumpTo(id, {[] { asked += "x "; }, [] { asked += "back"; }}, extra);
    return asked + floatTexts();
  }
};

TEST_F(Jumps, PassTheGatesOfTheirRow) {
  // Rows 1 and 2 lead to the same function and differ in the switch; rows 4 and 9 differ in the
  // shop page, of which 9 has a condition. Row 6 has no function, row 7 one that the code doesn't
  // know, and row 8 is absent.
  table(
      "Jump",
      "ID OpenAction Pram1 FunctionSwitch\n1 101 3 0\n2 101 0 85\n3 228 0 0\n4 70 9 0\n9 70 10 0\n5 99 0 "
      "0\n6 0 0 0\n"
      "7 9998 0 0\n100 0 0 0");
  table("ShopShow", "ID OpenCondition\n9 [[1,2,99]]");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 59});
  EXPECT_EQ(jump(1), "Ashura opens at level 60.");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 60});
  EXPECT_EQ(jump(1), notYet) << "it isn't their level that it waits for";
  // From here on the functions are open, so what still stops a jump is another gate.
  opens({101, 70, 99, 9998, 228});
  EXPECT_EQ(jump(1), "x ");
  sent<msg::U2GS_AshuraState>();
  EXPECT_EQ(jump(2), notYet) << "the server switch is off";
  EXPECT_EQ(verdictOn(2), UIJumpManager::switchedOff);
  EXPECT_EQ(jump(3), "Cross-server war opens at level 80.") << "what it is a part of is locked";
  EXPECT_EQ(jump(4), "From level 99 on") << "the caller's screen stays";
  EXPECT_EQ(jump(9), "x ");
  // Compare the two loops: these rows pass the gates, so the screen closes before the jump finds
  // no goal and has to lead back. The unknown ones must be turned down before anything closes.
  for (int64_t toNothing : {5, 100}) EXPECT_EQ(jump(toNothing), str("x back", notYet));
  for (int64_t unknown : {6, 7, 8, 0}) EXPECT_EQ(jump(unknown), notYet);
  // The last two literals have no comma between them and make one text, IDnil.
  for (auto text :
       {"按Jump ID跳转未定义：6", "按功能开放跳转未定义：9998", "错误的跳转,无法查询到ID8",
        "ID"
        "nil"})
    EXPECT_TRUE(logged(text)) << text;
  // A verdict isn't a promise: 0 gets goes although the jump to it has just ended in a refusal,
  // while the absent row 8 is told apart as unknown.
  EXPECT_TRUE(verdictOn(0) == UIJumpManager::goes && verdictOn(8) == UIJumpManager::unknown);
}

TEST_F(Jumps, LeadBackWhereNothingIsOpenToday) {
  opens({180, 87});
  table("Jump", "ID OpenAction Pram1\n1 180 0");
  // Function 180 is open, so the gates let the jump pass and the caller's screen closes. That
  // there is nothing today shows afterwards, and the second callback has to run.
  EXPECT_EQ(jump(1), "x backThe treasure of the dwarves isn't open today.");
}

TEST_F(Jumps, TakeTheRowThatFitsTheirParameters) {
  opens({172, 202, 266});
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{48}}});
  table("Jump", "ID OpenAction Pram1\n3 172 7\n4 266 2\n5 266 5\n6 172 3\n7 202 9");
  // Pram1 is handed on to the function: the 9 of row 7 is its first argument, and the way back its
  // second.
  EXPECT_EQ(jump(7), "x RequestOpenGeniusSkillMainPanel 9 function\n");
  // Rows 3 and 6 share function 172: parameter 3 finds the panel, while 7 finds nothing and comes
  // back.
  EXPECT_EQ(jump(3), str("x back", notYet));
  EXPECT_FALSE(AlbumManager::AlbumBondPanel.isOpen());
  EXPECT_EQ(jump(6), "x ");
  tick();
  EXPECT_TRUE(AlbumManager::AlbumBondPanel.isOpen());
  EXPECT_EQ(jump(4), "x backThis isn't open yet.");
  EXPECT_EQ(jump(5), "x backThis isn't open yet.");
  // The table has no row 255. The code knows this ID by itself and calls a function without
  // closing the caller's screen first.
  EXPECT_EQ(jump(255), "ShowTotalRechargeBtn\nThis function isn't open yet.");
}

TEST_F(Jumps, NeverEndInAnEmptyScreen) {
  opens({179, 337, 341, 362, 551, 552});
  table(
      "Jump",
      "ID OpenAction Pram1 Pram2\n1 551 0 0\n2 552 0 0\n3 362 6 0\n4 362 7 0\n5 179 0 2\n6 337 2 0\n7 341 0 "
      "0");
  for (int64_t collectedEquipment : {1, 2})
    EXPECT_EQ(jump(collectedEquipment), "This function isn't open yet.") << "the caller's screen stays";
  EXPECT_FALSE(AlbumManager::helpBattlePanel.isOpen());
  for (auto [id, screen] :
       {std::pair(3, "HolyWingsPanel"), {4, "HolyWingsPanel"}, {6, "OldEquipPanel"}, {7, "OldEquipPanel"}}) {
    EXPECT_EQ(jump(id), "x ");
    tick();
    EXPECT_TRUE(isOpen(screen)) << id;
    back();
    // One press of the back key has to be enough: it closes the goal and opens the caller's
    // screen.
    EXPECT_EQ(asked, "x back");
  }
  jump(5);
  tick();
  back();
  EXPECT_EQ(asked, "x back") << "nothing lies above the friends";
}

TEST_F(Jumps, ToTheTasksOnlyTurnTheirPageWhereThePlayerSeesIt) {
  table("Jump", "ID OpenAction\n54 0\n99 0");
  TaskManager::openChapters(TaskManager::othersPage);
  // The tasks are in plain sight, so the jump turns their page and neither closes the caller's
  // screen nor says anything.
  EXPECT_EQ(jump(99), "");
  EXPECT_EQ(jump(54), "x ");
  EXPECT_EQ(jump(99), "x ") << "they are hidden behind the bag";
  // The jumps to the bag and then to the tasks each have a way back of their own. The record
  // returns to "x " after the first press, so that the second shows whether its callback runs as
  // well.
  for (int screen = 0; screen < 2; ++screen) {
    back();
    EXPECT_EQ(asked, "x back");
    asked = "x ";
  }
  // The daily screen now covers the open tasks. The jump must close it and not just turn the page
  // beneath, and the way back still has to work.
  DailyScreenManager::openScreen();
  tick();
  EXPECT_EQ(jump(99), "x ");
  EXPECT_FALSE(DailyScreenManager::DailyMainPanel.isOpen()) << "it would hide the tasks";
  back();
  EXPECT_EQ(asked, "x back");
}

TEST_F(Jumps, TheBackKeyLeadsBackFromEach) {
  opens({172, 261});
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{48}, {203}}});
  table("Jump", "ID OpenAction Pram1\n1 261 0\n2 172 0");
  for (int64_t id : {1, 2}) {
    jump(id);
    tick();
    back();
    EXPECT_EQ(asked, "x back") << id;
  }
}

TEST_F(Jumps, TheirEquipmentKeepsThePlayer) {
  opens({377, 378});
  table("Jump", "ID OpenAction\n1 377\n2 378");
  for (int64_t id : {1, 2}) {
    jump(id);
    tick();
    EXPECT_TRUE(isOpen("EquipPanel")) << id;
    back();
    EXPECT_FALSE(isOpen("EquipPanel"));
    // The back key closes the equipment, but the second callback must not run, unlike for the
    // other goals.
    EXPECT_EQ(asked, "x ") << "no way leads back";
  }
}

// A jump closes the caller's screen, and another screen shows or a request is on its way. Otherwise the
// caller's screen stays or opens again, and the player has read why.
struct Situation {
  // The functions and the activities with IDs from 1 up to these numbers are on; page becomes
  // Pram1 of every row. The defaults mean that nothing is open.
  int64_t functions = 0, switches = 0, map = 2000000, page = 0;
};
struct EveryJump : InGame, testing::WithParamInterface<Situation> {};

TEST_P(EveryJump, ArrivesOrSaysWhyNot) {
  const auto [functions, switches, map, page] = GetParam();
  msg::GS2U_sendCloseFuncIDList open;
  for (int64_t id = 1; id <= functions; ++id) open.m_funcID_list.push_back(id);
  msg::GS2U_ActivityOpenList on;
  for (int64_t id = 1; id <= switches; ++id) on.m_activity_list.push_back({id});
  receive(open);
  receive(on);
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
  tick(3);

  constexpr int64_t first = 1000, count = 1100;  // the code gives some ids below 1000 a meaning of their own
  // Row 1000 + id leads to function id: 1001 to 1, and so on up to 2099 to 1099.
  std::string rows = "ID OpenAction Pram1";
  for (int64_t id = 1; id < count; ++id) rows += str("\n", first + id, " ", id, " ", page);
  table("Jump", rows);
  // Counts per ID, so a callback that comes late is booked on the jump to which it belongs and
  // doesn't blur the one being checked.
  std::array<int64_t, count> left{}, back{};
  for (int64_t id = 1; id < count; ++id) {
    // Each round starts without open screens, sent requests or unread texts, since the check below
    // takes any of these as the result of this jump.
    receive(msg::GS2U_GenErrorNotify{});  // ends the requests of the jump before
    headless::closeScreens();
    forgetSent();
    floatTexts();
    // The ID is captured by value because a callback may run after the loop has moved on; the
    // arrays outlive the loop and can be captured by reference.
    jumpTo(first + id, {[&, id] { ++left[id]; }, [&, id] { ++back[id]; }});
    tick(0.25);
    const bool reads = !floatTexts().empty(), arrives = !headless::openScreens().empty() || !sentNothing();
    // Equal counts mean that the player never left (0 and 0) or came back (1 and 1), and then a
    // text is due. Left once and not back, there must be a screen or a request. Coming back
    // without having left fails.
    EXPECT_TRUE(left[id] == back[id] ? reads : left[id] && arrives) << id;
  }
}
INSTANTIATE_TEST_SUITE_P(
    Ways, EveryJump,
    testing::Values(
        Situation{}, Situation{.functions = 1100}, Situation{.functions = 1100, .switches = 700},
        Situation{.functions = 1100, .switches = 700, .page = 99},
        Situation{.functions = 1100, .switches = 700, .map = 2340001}));

// The jump starts from a dialog above a screen; both would cover the screen to which it leads.
struct JumpsFromAbove : Jumps {
  static constexpr int64_t hero = 182, friends = 179;

  JumpsFromAbove() {
    opens({hero, friends});
    ChatManager::ChatTrumpetPanel.Open();
    // The typed word marks this very input: if it is still there after the way back, the text
    // wasn't lost.
    type("Chat_HornInput", "Input", "Hello");
    openDialog();
  }
  void openDialog() {
    ChatManager::ChatSettingsPanel.Open();
    tick();
  }
  // The default is evaluated anew at each call, so it is the way back of the settings panel at
  // that moment. The tick lets the goal open before the test goes on.
  void go(int64_t functionId, const WayBack& way = ChatManager::ChatSettingsPanel.wayBack()) {
    jumpToFunction(functionId, way);
    tick();
  }
  void quit(std::string_view screen) {
    press(screen, "Btn_Quit");
    tick();
  }
};

TEST_F(JumpsFromAbove, LeadBackWhoIsRefused) {
  constexpr int64_t ashura = 101;
  opens({ashura});
  go(ashura);
  EXPECT_FALSE(isOpen("Chat_SettingPanel"));
  // The server's answer is still out when the caller's screen has closed. An error then has to
  // lead back just like a goal that is left.
  sent<msg::U2GS_AshuraState>();
  receive(msg::GS2U_GenErrorNotify{77});
  tick();
  EXPECT_TRUE(isOpen("Chat_SettingPanel"));
  quit("Chat_SettingPanel");
  EXPECT_EQ(read("Chat_HornInput", "Input"), "Hello");
}

TEST_F(JumpsFromAbove, LeaveAllAndLeadBackToAll) {
  go(hero);
  // Leaving the goal brings back both, in their old order: the dialog on top, and under it the
  // input with its text.
  quit("PlayerBasePanel");
  quit("Chat_SettingPanel");
  EXPECT_EQ(read("Chat_HornInput", "Input"), "Hello");
  quit("Chat_HornInput");
}

TEST_F(JumpsFromAbove, LeadBackThroughEachOther) {
  go(hero);
  // The second jump starts from the player's screen and leads back there first. The chat belongs
  // to the first jump and has to stay hidden until that screen is left too.
  go(friends, PlayerTabs::panel.wayBackTo(1));
  quit("Social_FriendsPanel");
  EXPECT_FALSE(isOpen("Chat_HornInput"));
  quit("PlayerBasePanel");
  quit("Chat_SettingPanel");
  quit("Chat_HornInput");
}

TEST_F(JumpsFromAbove, MayLeadToAScreenThatIsOpen) {
  // The friends are open beneath the dialog before the jump goes to them. Afterwards the ways back
  // must restore the dialog and also leave the friends as they were.
  SocialManager::Open(1);
  openDialog();
  go(friends);
  quit("Social_FriendsPanel");
  quit("Chat_SettingPanel");
  EXPECT_TRUE(isOpen("Social_FriendsPanel"));
}

TEST_F(JumpsFromAbove, WhoeverStaysKeepsAll) {
  // Without a WayBack there is nothing to call, so the jump leaves the screens below alone.
  jumpToFunction(friends);
  EXPECT_TRUE(isOpen("Chat_HornInput") && isOpen("Chat_SettingPanel"));
}

// Each feature that is there offers the functions that jumps call by name.
TEST_F(InGame, EveryFunctionCanBeJumpedTo) {
  // Most of these jumps may well end in a refusal; what counts is that none asks a feature for a
  // function that it lacks.
  for (int64_t id = 1; id < 1100; ++id) jumpToFunction(id);
  EXPECT_FALSE(logged("missing: "));
}

}  // namespace
