/*
 * Plays both the server and the player against the seats feature: messages bring the followed god,
 * its step, points and talents, presses work the panels, and the checks look at the manager's
 * answers, the shown texts and the requests sent. A smaller step number is a higher step, and 0 is
 * none. What one message brings decides how the next is taken, so their order within a test is
 * part of what it checks.
 */
#include "features/seats/SeatManager.h"

#include "schema/GameMessageManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/player/PlayerTabs.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"
#include "tests/wayFrom.h"

using namespace SeatManager;

namespace {

constexpr int64_t me = 1, starItem = 901;

struct Seats : InGame {
  Seats() : InGame(60) {
    table("GodSystem", "ID Name Open MaxSteps GeniusID\n1 Sun 1 3 7\n2 Moon 1 3 7\n3 Void 0 3 7");
    // StarNum 3 of talent 2 leads to the rows of Num 3, which are its stars and no talent of their
    // own. The condition [4,1,1] is met by one point in talent 1, [5,2,0] by step 2.
    table(
        "GeniusBase",
        "ID Num ShowSeat Condition MaxLv Type StarNum\n"
        "7 1 [3] [] 2 2 0\n7 2 [3] [[4,1,1]] 1 1 3\n7 3 [3] [] 2 3 0\n7 4 [2] [[5,2,0],[4,1,1]] 1 2 0");
    // The row of a level holds what the next one takes: at level 1, talent 1 asks for [4,3,1], the
    // first star of talent 2. Each star costs one item 901, and the second asks for step 2
    // besides.
    table(
        "GeniusLv",
        "ID Num Lv GodStarNeed Condition\n7 1 0 [] []\n7 1 1 [] [[4,3,1]]\n7 2 0 [] []\n"
        "7 3 0 [[901,1]] []\n7 3 1 [[901,1]] [[5,2,0]]\n7 4 0 [] []");
    opens({358, 360});
    ServerSwitchManager::setSwitch(457, true);
    ServerSwitchManager::setSwitch(459, true);
  }
  void seat(int64_t kind, int64_t step) { receive(msg::GS2U_divine_god{kind, step}); }
  void points(int64_t all) { receive(msg::GS2U_VariantDataSetAll{1, {{184, all}}}); }
};

TEST_F(Seats, TalentsThatComeAheadOfTheKindAreKept) {
  receive(msg::GS2U_divine_talent_info{.m_used_point = 1, .m_info_list = {{1, 0, 1}}});
  // The first kind takes over the talents told before it, but the change from kind 1 to 2 drops
  // them.
  seat(1, 3);
  EXPECT_EQ(nextPoint(1).level, 1);
  seat(2, 3);
  EXPECT_EQ(nextPoint(1).level, 0);
}

TEST_F(Seats, ATalentAsksForPointsItsStarsForItems) {
  EXPECT_TRUE(areSeatsRed());
  seat(1, 3);
  showReachedStep();
  EXPECT_FALSE(isRed());
  EXPECT_FALSE(nextPoint(1).can());  // no points
  points(5);
  EXPECT_TRUE(nextPoint(1).can());
  receive(msg::GS2U_divine_talent_info{.m_used_point = 2, .m_info_list = {{1, 0, 1}, {2, 0, 1}}});
  EXPECT_FALSE(nextPoint(1).can());  // the next one needs a star of talent 2
  EXPECT_FALSE(nextStar(2).can());
  own(starItem);
  EXPECT_TRUE(nextStar(2).can());
  receive(msg::GS2U_divine_update_talent_star{2, 1});
  EXPECT_TRUE(nextPoint(1).can());
  EXPECT_FALSE(nextStar(2).can());  // its second star needs step 2
  EXPECT_FALSE(nextStar(1).can());  // talent 1 has no stars
  // Step 2 is higher than 3: it opens the second star and, with the point in talent 1, talent 4 as
  // well.
  seat(1, 2);
  EXPECT_TRUE(nextStar(2).can());
  EXPECT_TRUE(isUnlocked(2));
  EXPECT_TRUE(nextPoint(4).can()) << "talent 1 counts, though it shows at another step";
  receive(msg::GS2U_divine_talent_info{.m_used_point = 2, .m_info_list = {{1, 0, 0}}});
  EXPECT_FALSE(isUnlocked(4));
  EXPECT_FALSE(nextPoint(4).can());
}

TEST_F(Seats, TalentsTellWhatTheyGiveThePlayersCareer) {
  table(
      "GeniusLv",
      "ID Num Lv Skill1004 BuffCorr1005\n7 2 0 [] []\n7 2 1 [[1,31]] [[0,0,51]]\n7 3 1 [] [[0,0,52]]\n"
      "7 3 2 [[2,32]] [[0,0,53]]");
  table("SkillBase", "ID Name\n31 Glare\n32 Gleam");
  table("SkillCorr", "ID Name\n32 Blaze");
  table("BuffBase", "ID Name\n51 Might\n52 Luck\n53 Fame");
  // The career picks the column. For 1005, one star gives Luck, a point adds Might, and the second
  // star puts Fame in the place of Luck. For 1004, [1,31] is named by SkillBase but [2,32] by
  // SkillCorr, hence Blaze and not Gleam.
  for (auto [career, given] : {std::pair(1004, ";Glare ;Blaze ;"), {1005, "Luck ;Might Luck ;Fame ;"}}) {
    receive(msg::PlayerBaseInfo{.m_id = me, .m_career = career, .m_level = 60});
    seat(1, 3);
    std::string all;
    for (auto [points, stars] : {std::pair(0, 1), {1, 1}, {0, 2}}) {
      for (const auto& line : talentEffects(2, points, stars)) all += line.text + ' ';
      all += ';';
    }
    EXPECT_EQ(all, given);
  }
  receive(msg::GS2U_divine_talent_info{.m_info_list = {{2, 1, 0}}});
  openScreen(talentTree);
  press("SWGeniusPanel", "Steps/0/Talents/1");
  EXPECT_EQ(
      column("SWGeniusPanel", "Gifts", "Title"), "It gives you:|With one more point:|With one more star:");
}

TEST_F(Seats, RedDotsLeadToTheTalentsOfTheOwnKind) {
  seat(2, 3);
  points(5);
  openScreen(steps);
  receive(msg::GS2U_divine_god_show_ret{});
  auto shows = [](std::string_view text) { return headless::show().find(text) != std::string::npos; };
  EXPECT_TRUE(shows("[Moon] (!)") && shows("[Talents] (!)"));
  press("SWPanel", "Sun");
  EXPECT_TRUE(shows("[Moon] (!)"));
  EXPECT_FALSE(shows("[Talents] (!)")) << "the talents of others can't be raised";
}

TEST_F(Seats, OnlyAHigherStepThanTheLastOneIsNews) {
  struct Case {
    int64_t step;
    bool isNews;
  };
  // The step shown last is what counts: 2 is news after 3, a fall back to 3 is not, and 0 wipes
  // the memory, so that 3 is news once more.
  for (auto [step, isNews] : {Case{3, true}, {3, false}, {2, true}, {3, false}, {0, false}, {3, true}}) {
    seat(1, step);
    EXPECT_EQ(areSeatsRed(), isNews) << step;
    showReachedStep();
  }
}

TEST_F(Seats, ThePlayerStandsFirstAtTheirStep) {
  seat(1, 3);
  // The server lists the player last at step 3 and also at step 2. Their own step decides: they
  // come first at 3, but not at 2. Kind 5 is in no table and must do no harm.
  receive(msg::GS2U_divine_god_show_ret{{{1, 3, {{7}, {8}, {me}}}, {1, 2, {{9}, {me}}}, {5, 9, {{9}}}}});
  EXPECT_TRUE(isOpen("SWPanel"));
  press("SWUpPanel", "Btn_Quit");
  press("PlayerBasePanel", "Btn_Quit");
  EXPECT_FALSE(isOpen("SWPanel"));
  EXPECT_EQ(holders(1, 3)[0].m_playerId, me);
  EXPECT_EQ(holders(1, 2)[0].m_playerId, 9);
  // With another seat the player leaves the old list, which keeps 7 and 8, and joins that of the
  // new one, though no new lists have come.
  seat(2, 1);
  EXPECT_EQ(holders(1, 3).size(), 2);
  EXPECT_EQ(holders(2, 1)[0].m_playerId, me);
}

TEST_F(Seats, WhoComesByTheTalentsSeesWhoHoldsTheStepsAsWell) {
  openScreen(talentTree);
  EXPECT_FALSE(sees("SWGeniusPanel", "Point"));
  unseen([&] { seat(1, 3); });
  EXPECT_TRUE(sees("SWGeniusPanel", "Point"));
  press("SWGeniusPanel", "Btn_Steps");
  sent<msg::U2GS_divine_god_show>();
  receive(msg::GS2U_divine_god_show_ret{{{1, 3, {{7, "<size=90>Orla</size>"}}}}});
  EXPECT_FALSE(isOpen("SWGeniusPanel"));
  // Angle brackets in a name become full-width ones, or a player's name could change the size of
  // the text.
  EXPECT_EQ(column("SWPanel", "Steps", "Holder"), "Nobody yet|Nobody yet|＜size=90>Orla＜/size>");
}

TEST_F(Seats, TheWayBackOutlivesAQuestionAnsweredOnAnotherTab) {
  int back = 0;
  PlayerTabs::Open(6, [&] { ++back; });
  receive(msg::GS2U_divine_god_show_ret{});
  changeKind(1);
  press("PlayerBasePanel", "Tabs/btn_1");
  // The answer finds the player on another tab. Their OK opens the talents, and the callback given
  // at the start must survive that and run exactly once.
  receive(msg::GS2U_divine_god{1, 3});
  receive(msg::GS2U_divine_talent_change_type_ret{0, 1});
  tick();
  press("NewConfirm", "OK");
  EXPECT_TRUE(isOpen("SWGeniusPanel"));
  press("PlayerBasePanel", "Btn_Quit");
  EXPECT_EQ(back, 1);
}

TEST_F(Seats, ComeBackOnThePageThatWasLeftWhereTheWayLeadsThroughThemOnceMore) {
  const struct {
    int64_t first;
    std::string_view screen, turns, left;
  } cases[] = {
      {steps, "SWPanel", "Btn_Talents", "SWGeniusPanel"},
      {talentTree, "SWGeniusPanel", "Btn_Steps", "SWPanel"}};
  for (const auto& [first, screen, turns, left] : cases) {
    auto open = [&, page = first](Callback<> back) {
      PlayerTabs::Open(tabOfSeats, back, page);
      if (page == steps) receive(msg::GS2U_divine_god_show_ret{});
    };
    open({});
    if (first == steps) press(screen, "Moon");
    press(screen, turns);
    if (first != steps) {
      receive(msg::GS2U_divine_god_show_ret{});
      press(left, "Moon");
    }
    // The way back is taken on the second page, and the seats are then opened afresh with it as
    // their own way back. The first step back must restore that page with its kind, the next one
    // close everything.
    const WayBack way = wayFrom(left);
    way.leave();
    open(way.back);
    ::Game::back();
    tick();
    EXPECT_TRUE(isOpen(left)) << left;
    EXPECT_FALSE(isOpen(screen)) << screen;
    if (first == steps) {
      EXPECT_EQ(read(left, "Kind"), "Moon");
    } else {
      EXPECT_TRUE(sees(left, "Kinds/1/Chosen")) << "Moon";
    }
    ::Game::back();
    EXPECT_FALSE(isOpen("PlayerBasePanel"));
  }
}

TEST_F(Seats, WhoFollowsAGodMeanwhileChangesToNoOther) {  // or they would lose all talents
  for (bool follows : {true, false}) {
    openScreen(steps);
    receive(msg::GS2U_divine_god_show_ret{});
    press("SWPanel", "Btn_Join");
    tick();
    // Whoever came to follow Moon while the question was open sends nothing with their OK. In the
    // other round the request goes out.
    if (follows) seat(2, 0);
    forgetSent();
    press("NewConfirm", "OK");
    EXPECT_EQ(sentNothing(), follows);
    seat(0, 0);
  }
}

TEST_F(Seats, WhoeverCallsForAKindOpensItsSteps) {
  for (int64_t kind : {2, 1}) {  // the tab is open the second time
    callFeature("SWManager.OpenSWPanel", {kind});
    EXPECT_TRUE(sees("SWPanel", str("Kinds/", kind - 1, "/Chosen"))) << kind;
  }
}

TEST_F(Seats, ALateAnswerBringsNobodyBack) {
  openScreen(steps);
  openSteps();
  press("PlayerBasePanel", "Btn_Quit");
  receive(msg::GS2U_divine_god_show_ret{});
  EXPECT_FALSE(isOpen("PlayerBasePanel"));
}

TEST_F(Seats, WhoIsntToldTheHoldersSeesTheSeatsAllTheSame) {
  PlayerTabs::Open(6);
  receive(msg::GS2U_GenErrorNotify{7});
  EXPECT_EQ(column("SWPanel", "Steps", "Holder"), "Nobody yet|Nobody yet|Nobody yet");
}

TEST_F(Seats, ThePageTurnsToTheGodThatThePlayerFollowsNow) {
  seat(1, 0);
  openScreen(steps);
  press("SWPanel", "Btn_Change");
  press("SWChangePanel", "Moon");
  press("SWChangePanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_divine_talent_change_type>().m_type, 2);
  receive(msg::GS2U_divine_god{2, 0, 1});
  receive(msg::GS2U_divine_talent_change_type_ret{0, 2});
  // Entry 0 is Moon's now: the god that the player follows is listed first, ahead of the table's
  // order.
  EXPECT_TRUE(sees("SWPanel", "Kinds/0/Chosen"));
  EXPECT_TRUE(sees("SWPanel", "Kinds/0/Mine"));
}

TEST_F(Seats, WithoutKindsTheSeatIsStillKnown) {
  // The only god is closed and has no talents to look up, yet the kind that was told has to be
  // kept.
  table("GodSystem", "ID Open\n1 0");
  seat(1, 2);
  EXPECT_EQ(ownKind(), 1);
  resetPoints();
  EXPECT_EQ(floatTexts(), "You have no points to take back.");
}

}  // namespace
