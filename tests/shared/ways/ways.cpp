/*
 * Leads the player to places, to the screens where an item is used, and to features that would
 * make them stronger. A goal on another map can't be reached at once: FindWayManager and
 * FeatureWays remember it, ask the server for the map, and go on when the result arrives. What is
 * remembered outlives a change of map, so the tests enter maps by hand and check whether it is
 * carried out once, dropped after a refusal or replaced. What the scene was told to do is read
 * through askedOfScene(), which is also called to empty it before a check.
 */
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/SceneObjects.h"
#include "host/Screens.h"
#include "schema/CareerStageManager.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "shared/guides/FeatureWays.h"
#include "shared/items/ItemWayManager.h"
#include "shared/items/UseItemJump.h"
#include "shared/ways/FindWayManager.h"
#include "tests/FakeFeature.h"
#include "tests/Game.h"

namespace {

using fakeFeatures::asked, fakeFeatures::FakeFeature;

constexpr char path[] = "tests/shared/ways";
const FakeFeature<1> dresses(path, "DressManager", "OpenDressChildPanel");
const FakeFeature<1> guardians(path, "GuardManager", "JumpPage");

struct Travels : InGame {
  Travels() {
    LoadScript(path);
    fakeFeatures::forget();
  }
  // Reports a successful entry, whether or not anybody has asked for it, and gives the waiting
  // travel time to act.
  void enter(int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick(1);
  }
};

TEST_F(Travels, GoOnOnceThePlayerIsOnTheMap) {
  askedOfScene();
  // Without a true in second place the player is asked first, and the request for the map waits
  // for their consent.
  FindWayManager::travelTo({.mapId = 2000999, .x = 3, .z = 4});
  press("ConfirmUI", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 2000999);
  EXPECT_EQ(callByPath("FindWayManager.CheckMapAi"), Value(999));
  UIScene screen = ScriptCallHost::TryOpenUIScene("Room", 100);
  EXPECT_EQ(FindWayManager::addGuideArrow(screen, screen.child("Btn_Go")).position().x, 100);
  // This ends the arrows but not the travel: the arrival at 2000999 further down still makes the
  // player walk.
  FindWayManager::stopGuiding();
  EXPECT_FALSE(FindWayManager::addGuideArrow(screen, screen.child("Btn_Go")));
  enter(2370001);
  EXPECT_EQ(askedOfScene(), "") << "not there yet";
  enter(2000999);
  EXPECT_EQ(askedOfScene(), "MoveTo 3.0 4.0|");
  // The travel has been carried out, so a later visit to the same map must not set the player
  // walking again.
  enter(2370001);
  enter(2000999);
  EXPECT_EQ(askedOfScene(), "") << "it is over";

  FindWayManager::travelTo({.mapId = 2000999, .x = 3, .z = 4}, true);
  // The refusal names 2370001, which isn't the goal, so the travel to 2000999 goes on waiting. The
  // one below names the goal and ends it.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = 2370001});
  enter(2370001);
  enter(2000999);
  EXPECT_EQ(askedOfScene(), "MoveTo 3.0 4.0|") << "another map was refused";
  enter(2370001);
  FindWayManager::travelTo({.mapId = 2000999, .x = 3, .z = 4}, true);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 1, .m_mapDataID = 2000999});
  enter(2000999);
  EXPECT_EQ(askedOfScene(), "") << "refused: they came by themselves";

  floatTexts();
  FindWayManager::travelTo({.mapId = 2370001}, true);
  EXPECT_EQ(floatTexts(), "This function isn't open yet.") << "no road leads there";
}

TEST_F(Travels, EndOnceThePlayerStandsAbout) {
  const FindWayManager::Way way{.mapId = 2000999, .x = 3, .z = 4};
  // Tells whether the travel was still waiting, then returns to the other map so that the next
  // case starts away from the goal.
  const auto arrives = [&] {
    enter(2000999);
    const bool isLedOn = askedOfScene().find("MoveTo") != std::string::npos;
    enter(2370001);
    tick(20);
    return isLedOn;
  };
  FindWayManager::continueOnArrival(way);
  // The limit lies between these two waits: after 4 the travel still holds, after 7 it is over.
  tick(4);
  EXPECT_TRUE(arrives());
  FindWayManager::continueOnArrival(way);
  tick(7);
  EXPECT_FALSE(arrives());
  FindWayManager::continueOnArrival(way);
  // The four steps take 4 * 4 = 16 in all, far beyond the limit, but none of the pauses between
  // them is. Each move has to start the wait afresh.
  for (double x : {1, 2, 3, 4}) {
    headless::startAt({x, 0});
    tick(4);
  }
  EXPECT_TRUE(arrives()) << "they were walking";
  FindWayManager::continueOnArrival(way);
  ItemWayManager::show(1);  // any screen on which the player has to press something
  tick(60);
  EXPECT_TRUE(arrives());
  FindWayManager::continueOnArrival(way);
  // One single frame of 300 would exceed the limit if it counted in full. With the 3 that follow,
  // the player must still pass for someone who hasn't stood about.
  headless::runFrame(300);  // the phone has slept
  tick(3);
  EXPECT_TRUE(arrives());
}

TEST_F(Travels, LeadToThingsOfTheSameMapToo) {
  headless::sceneObjects()[9] = {1, 2};
  enter(2000999);
  askedOfScene();
  int arrived = 0;
  const FindWayManager::Way ways[] = {
      {.userId = 5, .arrived = [&] { ++arrived; }},
      {.gateObjectId = 9, .arrived = [&] { ++arrived; }},
      {.gateObjectId = 10},
      {.arrived = [&] { ++arrived; }}};
  // The goal lies on the current map, so each way is followed at once. Object 9 is found at 1 and
  // 2, object 10 isn't there and asks nothing of the scene, and the way without any goal has
  // arrived already. That one alone counts, since the others have just set off.
  for (auto way : ways) {
    way.mapId = 2000999;
    FindWayManager::travelTo(way);
  }
  EXPECT_EQ(askedOfScene(), "MoveToPlayer 5|MoveTo 1.0 2.0|");
  EXPECT_EQ(arrived, 1);
}

TEST_F(Travels, SayWhatTheyCantLeadToYet) {
  askedOfScene();
  constexpr int64_t acrossServers = 3100002;
  FindWayManager::travelTo({.mapId = acrossServers, .x = 3, .z = 4}, true);
  EXPECT_EQ(floatTexts(), "The world server has to grow before you can go there.");
  // The refused travel must not be remembered: on this later visit the scene gets no MoveTo.
  enter(acrossServers);
  EXPECT_EQ(askedOfScene(), "UpdateRewardState false|") << "the player came there by themselves";
}

TEST_F(Travels, ItemsAreUsedWhereTheyBelong) {
  table(
      "Item",
      "ID ItemType DetailedType UseType UseParam1 UseParam2 UseParam4\n1 2 68 0 1 0 []\n2 4 0 26 1 77 []\n"
      "3 2 0 0 9 5 [[2]]\n4 2 0 0 100046 0 []\n5 2 0 0 10 0 [[9]]\n6 2 0 0 11 0 []\n1505031 0 0 0 0 8 []\n"
      "7 2 0 0 6 0 [[4]]\n8 2 0 0 6 0 [[3]]\n9 14 0 0 300001 2 []");
  table("GuardBaseNew", "ID Type\n5 3");
  // There is no way back among the callbacks here, so the record shows whether the caller's screen
  // closes and what is called or read.
  auto use = [this](int64_t id) {
    asked.clear();
    UseItemJump::jumpFor(id, {[] { asked += "x "; }});
    return asked + floatTexts();
  };
  EXPECT_EQ(use(1), "This function isn't open yet.");
  opens({48, 209});
  EXPECT_EQ(use(1), "x ");
  EXPECT_TRUE(isOpen("PetMainPanel"));
  EXPECT_EQ(use(2), "") << "the player has no such piece";
  EXPECT_EQ(use(3), "x OpenDressChildPanel 2 - 5 0\n") << "else it would open beneath";
  // 100046 stands for row 46 of the Jump table, which has no such row, as the log then says.
  EXPECT_EQ(use(4), "This function isn't open yet.");
  EXPECT_TRUE(logged("错误的跳转,无法查询到ID46"));
  // The x comes before the text: the screen has already closed when the guardians turn the player
  // away.
  EXPECT_EQ(use(5), "x Guardians open at level 15.");
  EXPECT_EQ(use(6), "");
  EXPECT_EQ(use(9), "This function isn't open yet.");
  opens({54, 127, 140, 141});
  EXPECT_EQ(use(7), "This function isn't open yet.") << "washing has no page";
  EXPECT_EQ(use(8), "x ");
  EXPECT_EQ(use(9), "x ");
  EXPECT_TRUE(isOpen("PlayerFashionPanel"));
  asked.clear();
  // With a way back and nothing to close, the feature gets a function where item 3 handed over
  // none, and no x is recorded.
  UseItemJump::jumpFor(1505031, {.back = [] {}});
  EXPECT_EQ(asked, "OpenDressChildPanel 3 function 8 0\n") << "which leads back from there";
  EXPECT_TRUE(
      logged("没有定义跳转类型：11") && UseItemJump::leadsSomewhere(1) && UseItemJump::leadsSomewhere(2) &&
      !UseItemJump::leadsSomewhere(6));
}

TEST_F(Travels, TheLevelOfAGemLeadsNowhere) {
  std::string items = "ID ItemType DetailedType UseType UseParam1\n";
  // UseParam1 of a gem is its level, and levels such as 6, 9, 10 and 11 would, as far as they
  // occur, look like the kinds of jump used above. None of 1 to 10 may be taken for one.
  for (int64_t level = 1; level <= 10; ++level)
    items += str(level, " 22 3 0 ", level, "\n", 100 + level, " 3 0 0 ", level, "\n");
  table("Item", items);
  for (int64_t level = 1; level <= 10; ++level)
    EXPECT_FALSE(UseItemJump::leadsSomewhere(level) || UseItemJump::leadsSomewhere(100 + level)) << level;
}

// The screens that warn a player who is too weak.
TEST_F(Travels, TheWeakestFeaturesAreOfferedFirst) {
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{144}}});
  receive(msg::GS2U_UpCareerConditionSync{.m_left_pre = {1}});  // so the career isn't offered yet
  receive(msg::GS2U_BattleValuePartSync{.m_list = {{4, 4000}, {6, 1600}, {5, 6000}, {2, 4000}, {9, 480}}});
  opens({48, 82, 103, 137, 154, 172});
  std::string way;
  auto load = [&] {
    FeatureWays::addStrongerLinks(
        ScriptCallHost::TryOpenUIScene("Warning", 100), [&] { way += "hide "; }, [&] { way += "show "; });
  };
  load();
  // Loading twice must replace the links and not add to them: four names are expected, not eight.
  load();
  EXPECT_EQ(column("Warning", "FailStronger", "Text"), "|Guardians|Pets|Mounts|Wings");

  press("Warning", "Link2");
  EXPECT_TRUE(isOpen("PetMainPanel"));
  press("PetMainPanel", "Btn_Quit");
  EXPECT_EQ(way, "hide show ");

  enter(2370001);
  load();
  asked.clear();
  way.clear();
  // Two things now wait for the city: this plan and, after the press, the link to the guardians.
  // The refusal takes back the link and shows the old screen, but leaves the plan, which runs on
  // the next entry.
  FeatureWays::planForCity([&] { way += "dungeons "; });
  press("Warning", "Link1");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  EXPECT_EQ(way, "hide show ") << "not let out: what they had is there again";
  enter(2000000);
  EXPECT_EQ(way, "hide show dungeons ") << "and so is what they would have come back to";
  EXPECT_EQ(asked.find("JumpPage"), std::string::npos);
  way = "hide show ";

  enter(2370001);
  // Here it is leaveFor that is refused, so its callback is dropped, and the later entry must not
  // run it.
  FeatureWays::leaveFor([&] { way += "tower "; });
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9});
  enter(2000000);
  EXPECT_EQ(way, "hide show ") << "they left later, for something else";

  enter(2370001);
  FeatureWays::planForCity([&] { way += "team "; });
  // An empty callback doesn't replace the plan made just before, so that one still runs in the
  // city.
  FeatureWays::leaveFor({});
  enter(2000000);
  EXPECT_EQ(way, "hide show team ") << "whoever only leaves takes nothing from that";
  way = "hide show ";

  enter(2370001);
  load();
  asked.clear();
  // Pressing the link hides the screen, but the guardians have to wait for the city. This time the
  // entry succeeds: their page opens then, and the old screen isn't shown again.
  press("Warning", "Link1");
  EXPECT_EQ(asked, "");
  enter(2000000);
  EXPECT_EQ(asked, "JumpPage - 2\n");
  EXPECT_EQ(way, "hide show hide ");
}

}  // namespace
