/*
 * Checks how trophies are received, fed, raised in grade and stamped, both through the manager's
 * functions and on its screens. The server's part is played by two messages: a record that has()
 * sends, which holds the trophy's whole state, and an answer to a request. They may come in either
 * order, and the manager must neither pay twice nor show a new grade before its record is there.
 * The expected amounts follow from the small tables in the fixture.
 */
#include "features/ladder/trophies/LadderTrophyManager.h"

#include "headless/Screens.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/Markup.h"
#include "shared/player/PlayerTabs.h"
#include "tests/Game.h"

using namespace LadderTrophyManager;

namespace {

constexpr int64_t march = 3, june = 6;
// Crumb and loaf feed the level of March, wine and cask its grade. For June, wine and cask feed
// the level. Wax pays for stamps.
constexpr int64_t crumb = 801, loaf = 802, wine = 811, cask = 812, wax = 821;
constexpr std::string_view panel = "King1V1TrophyDevelopPanel", stampPanel = "King1V1DevelopStampPanel";

struct Trophies : InGame {
  Trophies() {
    table(
        "Item",
        "ID Name Order DetailedType2 DetailedType3 UseType BagType Character\n801 Crumb 0 0 0 0 1 1\n"
        "802 Loaf 0 0 0 0 1 2\n811 Wine 0 0 0 0 1 1\n812 Cask 0 0 0 0 1 1\n821 Wax 0 0 0 0 1 1\n"
        "8032 March 3 2 1 79 1 3\n8043 March 3 4 1 79 1 3\n8044 March 3 4 3 79 1 3");
    // Trophy 9 has IsShow 0 and must stay out of the list. The seventh number of a model is a
    // percentage where it isn't 0: 150 gives a scale of 1.5.
    table(
        "LMatch1v1CupModel",
        "ID IsShow ModelID Model GradeUpModel QualityModel\n6 1 96 [2,0,0,0,0,0,0] [] []\n"
        "3 1 93 [2,0,0,0,0,0,0] [2,0,0,0,0,0,150] [1,0,0,0,0,0,100]\n9 0 99 [2,0,0,0,0,0,0] [] []");
    table(
        "LMatch1v1Cup",
        "ID LV AttrBase Return\n3 1 [[2,30],[1,10]] [[821,1]]\n3 2 [[2,60],[1,20]] [[821,2]]\n"
        "6 1 [[9],[1,7]] []");
    table(
        "LMatch1v1CupGradeUp",
        "ID RareType ShowID RareTypeLimit Consume AttrAdd SkillLv Skill1 Skill2 Return\n"
        "3 1 8032 4 100 [[1,1]] [1,1] [[1,71]] [[2,81]] [[811,1]]\n"
        "3 2 8032 4 150 [[1,2]] [1,2] [[1,71]] [[2,82]] [[811,2]]\n"
        "3 3 8043 4 200 [[1,3]] [2,2] [[1,73]] [[2,82]] [[811,3]]\n"
        "3 4 8043 4 0 [[1,4]] [3,3] [[1,74],[1,75]] [[2,84]] [[811,4]]");
    // Exp is what it takes to leave a level, so the last row has 0. AttrAdd is the whole gain of
    // that level, not an addition to the rows before it.
    table(
        "LMatch1v1CupLevel",
        "ID MaxLv Exp AttrAdd\n1 4 250 [[1,100],[2,5]]\n2 4 300 [[2,9],[1,200]]\n3 4 350 [[1,300]]\n"
        "4 4 0 [[1,400]]");
    // A condition of kind 1 asks for a level, kind 2 for a grade, and [4,0] for the stamp before.
    table(
        "LMatch1v1CupMark",
        "ID Lv Conditions Consume AttrAdd\n3 1 [[1,3]] [[821,5]] [[1,50]]\n"
        "3 2 [[1,4],[2,4],[4,0]] [[821,6]] [[1,60]]\n3 3 [[4,0]] [] [[1,70]]");
    table(
        "LMatch1v1ExpItem",
        "ID Type Order MaxNum ItemID Exp\n3 1 1 2 801 100\n3 1 2 2 802 120\n3 2 1 2 811 40\n3 2 2 2 812 500\n"
        "6 1 1 2 811 10\n6 1 2 2 812 300");
    opens({559});
    ServerSwitchManager::setSwitch(514, true);
  }
  // The record's numbers are the trophy's id, level, points towards the next level, grade, points
  // towards the next grade, stage and number of stamps. It replaces what was known of that trophy.
  void has(msg::CupRecord record) { receive(msg::GS2U_cup_update{{record}}); }
  // This name hides the opens() of the base, which the constructor needs, so the using line at the
  // end of the struct brings that one back.
  void opens() {
    PlayerTabs::Open(tabOfTrophies);
    tick();
  }
  std::string fed() {  // such as "1: 1x3 2x4": kind 1, three items of order 1 and four of order 2
    // Takes the request and answers it as the server would. The answer alone isn't enough: until a
    // record follows, the manager refuses to feed the trophy again, so the old record is sent once
    // more. The trophy therefore doesn't grow by being fed here.
    const auto request = sent<msg::U2GS_cup_level_up_req>();
    receive(msg::GS2U_cup_level_up_ret{0, request.m_cup_id, request.m_type});
    has(*owned(request.m_cup_id));
    std::string text = str(request.m_type, ':');
    for (const auto& [order, count] : request.m_costs) text += str(' ', order, 'x', count);
    return text;
  }
  using Game::opens;
};

TEST_F(Trophies, ShowACardWhenTheyComeAndWhenAnItemLiftsThem) {
  struct Case {
    int64_t grade, stage, item;
    bool shows;
  };
  // The cases share one trophy, so their order matters. The first record shows a card, and the
  // same record again doesn't. Grade 3 comes without an item and stays silent, while grade 4
  // follows the use of item 8043 and shows one.
  for (const auto& [grade, stage, item, shows] :
       {Case{2, 1, 0, true},
        {2, 1, 0, false},
        {3, 1, 0, false},
        {3, 2, 0, true},
        {3, 3, 0, false},
        {4, 3, 8043, true}}) {
    // The item has to be used before the record comes, as it would be in play.
    if (item) ItemBags::useItem(*ItemBags::findStack(own(item)));
    has({march, 1, 0, grade, 0, stage, 0});
    tick(1);
    EXPECT_EQ(isOpen("ItemCardPanel"), shows) << grade << ' ' << stage;
    if (shows) press("ItemCardPanel", "Background");
  }
}

TEST_F(Trophies, TwoCardsShowOneAfterTheOther) {
  // Both come in one message, but the second card has to wait until the first is closed.
  receive(msg::GS2U_cup_update{{{march, 1, 0, 1, 0, 1, 0}, {june, 1, 0, 1, 0, 1, 0}}});
  tick(1);
  EXPECT_EQ(read("ItemCardPanel", "Name"), nameOf(trophy(march)));
  press("ItemCardPanel", "Background");
  tick(1);
  EXPECT_EQ(read("ItemCardPanel", "Name"), nameOf(trophy(june)));
}

TEST_F(Trophies, AreFedWithWhatTheNextLevelTakesOrAllTheWay) {
  struct Case {
    int64_t crumbs, loaves, first;
    Portion portion;
    std::string_view fed;
  };
  // From level 1 the next one takes 200, and the last one 200 + 300 + 350.
  for (const auto& [crumbs, loaves, first, portion, expected] :
       {Case{9, 9, 0, Portion::step, "1: 1x2"},
        {9, 9, loaf, Portion::step, "1: 2x2"},
        {1, 9, 0, Portion::step, "1: 1x1 2x1"},
        {20, 9, 0, Portion::all, "1: 1x9"},
        {5, 9, 0, Portion::all, "1: 1x5"},
        {1, 20, 0, Portion::all, "1: 1x1 2x7"}}) {
    // Five crumbs give 500, which is more than the next level takes, and no loaf is added to them.
    // One crumb gives 100 and falls short, so loaves fill up: the 750 left of 850 take seven of
    // them at 120 each.
    has({march, 1, 50, 1, 0, 1, 0});
    own(crumb, crumbs);
    own(loaf, loaves);
    feed(march, byLevel, first, portion);
    EXPECT_EQ(fed(), expected);
  }
  // The answer comes here without a record, so the manager can't tell how much the trophy has
  // eaten, and another request might waste food.
  feed(march, byLevel, 0, Portion::all);
  sent<msg::U2GS_cup_level_up_req>();
  receive(msg::GS2U_cup_level_up_ret{0, march, byLevel});
  feed(march, byLevel, 0, Portion::all);
  EXPECT_TRUE(sentNothing()) << "what it still takes isn't known yet";
}

TEST_F(Trophies, FoodThatIsShortIsOnlyFedIfThePlayerAgrees) {
  has({march, 1, 50, 1, 0, 1, 0});
  // One crumb gives 100 of the 200 that are missing. The player is asked first and nothing is sent
  // until she agrees; two crumbs are exactly enough and count as such.
  own(crumb, 1);
  EXPECT_FALSE(canRaise(march, byLevel));
  opens();
  press(panel, "GrowUpPanel/Step/Btn_Up");
  EXPECT_TRUE(sentNothing());
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(fed(), "1: 1x1");
  own(crumb, 2);
  EXPECT_TRUE(canRaise(march, byLevel));  // the food is just enough
  own(crumb, 0);
  press(panel, "GrowUpPanel/Btn_All");
  tick();
  EXPECT_EQ(floatTexts(), "You have nothing to use.");
  EXPECT_TRUE(isOpen("GainWayPanel"));
}

TEST_F(Trophies, ThePlaceOfTheFoodThatIsTakenFirstStaysChosen) {
  has({march, 1, 0, 3, 0, 1, 0});
  has({june, 1, 0, 1, 0, 1, 0});
  for (int64_t food : {crumb, loaf, wine, cask}) own(food, 9);
  opens();
  // The choice is a place in the row, not an item. For March it is the loaf: 250 points take three
  // at 120. For June the same place is the cask, and one with 300 is enough.
  press(panel, "GrowUpPanel/Foods/1");
  press(panel, "GrowUpPanel/Step/Btn_Up");
  EXPECT_EQ(fed(), "1: 2x3");
  press(panel, "List/1");
  press(panel, "GrowUpPanel/Step/Btn_Up");
  EXPECT_EQ(fed(), "1: 2x1") << "each trophy has food of its own";
  press(panel, "List/0");
  press(panel, "Tabs/btn_2");
  // The choice also holds for grades: the 200 points of grade 3 take a single cask at 500, where
  // wine would take five.
  EXPECT_EQ(column(panel, "QualityUpPanel/Step/Costs", "Count"), "<color=#00F000>9/1</color>");
  EXPECT_EQ(column(panel, "NextGrade/Skills", "Level"), "Lv.3|Lv.3") << "the first one and that of the soul";
  const auto figure = model(march, Place::nextGrade);
  EXPECT_EQ(figure->scale, 2);
  EXPECT_EQ(figure->what.scale, 1.5);
}

TEST_F(Trophies, AGradeIsFedItemByItem) {
  has({march, 1, 0, 1, 30, 1, 0});
  own(cask, 3);
  own(wine, 1);
  // A portion of one item ignores how much is missing, which is 70 here. With no food named, the
  // first one in the table that the player has is taken: wine while there is some, then cask.
  feed(march, byGrade, cask, Portion::item);
  EXPECT_EQ(fed(), "2: 2x1");
  feed(march, byGrade, 0, Portion::item);
  EXPECT_EQ(fed(), "2: 1x1");
  own(wine, 0);
  feed(march, byGrade, 0, Portion::item);
  EXPECT_EQ(fed(), "2: 2x1");
}

TEST_F(Trophies, WhatThePlayerHasChosenIsEatenUpBeforeABigOne) {
  has({march, 1, 0, 1, 0, 1, 0});  // the next grade takes 100
  own(wine, 2);
  own(cask, 3);
  // Two wines give 80 of 100, and one cask covers the rest. The chosen food goes first although a
  // cask alone would do.
  feed(march, byGrade, wine, Portion::step);
  EXPECT_EQ(fed(), "2: 1x2 2x1");
}

TEST_F(Trophies, ANewGradeIsCelebratedWhicheverTellsOfItFirst) {
  own(cask, 9);
  for (const bool recordFirst : {true, false}) {
    // The second round of the loop goes on from grade 2, which the first one has reached. There
    // the answer comes ahead of the record, and the screen must wait, since the skill levels it
    // shows belong to the new grade.
    const int64_t before = recordFirst ? 1 : 2;
    has({march, 1, 0, before, 0, 1, 0});
    feed(march, byGrade, cask, Portion::step);
    sent<msg::U2GS_cup_level_up_req>();
    if (recordFirst) has({march, 1, 0, before + 1, 0, 1, 0});
    receive(msg::GS2U_cup_level_up_ret{0, march, byGrade, true});
    tick();
    EXPECT_EQ(isOpen("King1V1SkillArrivedPanel"), recordFirst);
    if (!recordFirst) has({march, 1, 0, before + 1, 0, 1, 0});
    tick();
    EXPECT_EQ(column("King1V1SkillArrivedPanel", "Skills", "Level"), recordFirst ? "Lv.1|Lv.2" : "Lv.2|Lv.2");
    press("King1V1SkillArrivedPanel", "CloseBtn");
  }
  receive(msg::GS2U_cup_level_up_ret{0, june, byGrade, true});  // the player has none of June
  tick();
  EXPECT_FALSE(isOpen("King1V1SkillArrivedPanel"));
}

TEST_F(Trophies, AStampIsPaidOnceAndShowsAsSoonAsItIsThere) {
  has({march, 2, 0, 1, 0, 1, 0});
  own(wax, 5);
  opens();
  press(panel, "Tabs/btn_3");
  EXPECT_EQ(read(panel, "Stamps/0/State"), "From level 3 on");
  EXPECT_EQ(read(panel, "Stamps/2/State"), "After the stamp before it");
  const Vector3 place{30, 40, 0};
  // The stamp is moved to a place of its own, so that the box can't match it by standing where it
  // always does.
  ScriptCallHost::FindUISceneByName(panel).child("StampPanel/Stamps/2").setPosition(place);
  press(panel, "Stamps/2");
  tick();
  EXPECT_EQ(ScriptCallHost::FindUISceneByName(stampPanel).child("Box").position(), place)
      << "it opens beside the stamp";
  EXPECT_EQ(read(stampPanel, "Conditions/0"), Markup::inRed("The stamp before it (0/1)"));
  press(stampPanel, "quitBtn");
  press(panel, "Stamps/0");
  tick();
  EXPECT_EQ(read(stampPanel, "Conditions/0"), Markup::inRed("Level 3 (now 2)"));
  press(stampPanel, "Btn_Activate");
  EXPECT_EQ(floatTexts(), "The trophy's level is too low");
  has({march, 3, 0, 1, 0, 1, 0});
  EXPECT_TRUE(canRaise(march, byStamp));
  press(stampPanel, "Btn_Activate");
  // The second press comes before the answer and must not pay again. The answer already shows the
  // stamp as active, and the record then confirms it.
  press(stampPanel, "Btn_Activate");
  EXPECT_EQ(sent<msg::U2GS_cup_active_stamp_req>().m_cup_id, march);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_cup_active_stamp_ret{});
  EXPECT_TRUE(sees(stampPanel, "Active")) << "though the record is still to come";
  has({march, 3, 0, 1, 0, 1, 1});
  EXPECT_TRUE(sees(stampPanel, "Active"));
  EXPECT_FALSE(sees(stampPanel, "Btn_Activate"));
  press(stampPanel, "quitBtn");

  press(panel, "Stamps/1");  // of several missing things the last one is told
  tick();
  press(stampPanel, "Btn_Activate");
  EXPECT_EQ(floatTexts(), "The trophy's grade is too low");
  // Now the second stamp's conditions are met, but it costs 6 wax and the player has 5. The screen
  // shows where to get more and sends nothing.
  has({march, 4, 0, 4, 0, 1, 1});
  EXPECT_EQ(
      headless::findScreen(panel)
          .child("StampPanel/Stamps/0/Effect/Fx_ui_bingshuangxuemai_yijihuo")
          .scale()
          .x,
      200)
      << "the light itself has that size, whatever its node's";
  press(stampPanel, "Btn_Activate");
  tick();
  EXPECT_TRUE(isOpen("GainWayPanel"));
  EXPECT_TRUE(sentNothing());
}

TEST_F(Trophies, NobodyPaysForAStampOfWhichNoTableTells) {
  has({march, 4, 0, 4, 0, 1, 3});
  LadderTrophyStampPanel.Open({march, stamps});
  tick();
  EXPECT_FALSE(sees(stampPanel, "Btn_Activate"));
}

TEST_F(Trophies, ALevelAddsToTheSameAttributes) {
  has({march, 1, 0, 2, 0, 2, 0});
  // Stage 2 gives 20 and 60, grade 2 adds 2 to the first, and level 1 adds 100 and 5, which makes
  // 122 and 65. Level 2 puts 200 and 9 in the place of 100 and 5, hence 222 and 69.
  EXPECT_EQ(levelGain(march).now, (PropertyList{{1, 122}, {2, 65}}));
  EXPECT_EQ(levelGain(march).after, (PropertyList{{1, 222}, {2, 69}}));
  // Level 4 is the last one, so there is nothing to gain and both sides are equal.
  has({march, 4, 0, 2, 0, 2, 0});
  EXPECT_EQ(levelGain(march).now, levelGain(march).after);
}

TEST_F(Trophies, AttributesStandAsTheTablesListThem) {
  text("BuffAttributeName1", "Attack");
  text("BuffAttributeName2", "Defence");
  // Puts attribute 2 before attribute 1, so that a screen that sorts by id would show them the
  // other way round.
  table("LMatch1v1CupMark", "ID Lv Conditions Consume AttrAdd\n3 1 [[1,3]] [] [[2,50],[1,20]]");
  opens();
  EXPECT_EQ(column(panel, "ActivationPanel/Attributes/0/Lines", "Text"), "Defence|Attack");
  showTips(trophy(march));
  EXPECT_EQ(
      column("King1V1GrailRingTips", "TipsNode/Sections/4/Lines", "Text"),
      Markup::inTipGrey("Defence 50") + "|" + Markup::inTipGrey("Attack 20"));
  back();
  has({march, 1, 0, 1, 0, 1, 0});
  EXPECT_EQ(column(panel, "GrowUpPanel/Step/Attributes", "Name"), "Defence|Attack");
  LadderTrophyStampPanel.Open({march, 1});
  tick();
  EXPECT_EQ(column(stampPanel, "Attributes/0/Lines", "Text"), "Defence|Attack");
}

TEST_F(Trophies, SkillsTellWhatTheyBecome) {
  const auto skills = skillsOf(march, 2);
  ASSERT_EQ(skills.size(), 2);
  // What comes next is the next change, not simply the next grade. The first skill changes with
  // grade 3, but the soul's stays at 82 and level 2 there and becomes 84 with grade 4. At the last
  // grade the next skill is 0.
  EXPECT_EQ(skills[0].next.skill, 73);
  EXPECT_EQ(skills[0].next.level, 2);
  EXPECT_TRUE(skills[1].isSoul);
  EXPECT_EQ(skills[1].now.level, 2);
  EXPECT_EQ(skills[1].next.skill, 84);
  EXPECT_EQ(skillsOf(march, 4)[0].next.skill, 0);
}

TEST_F(Trophies, OneThatThePlayerLacksShowsAsItWouldCome) {
  // Only June is owned, yet March stands first in the list and is the one shown, without the tabs
  // for raising it.
  has({june, 1, 0, 1, 0, 1, 0});
  opens();
  EXPECT_EQ(column(panel, "List", "Name"), "Trophy of March|Trophy of June");
  EXPECT_TRUE(sees(panel, "ActivationPanel"));
  EXPECT_FALSE(sees(panel, "Tabs/btn_2"));
  press(panel, "NotActiveBtn");
  EXPECT_EQ(floatTexts(), "You don't have this trophy yet.");
  has({march, 1, 0, 1, 0, 1, 0});
  EXPECT_FALSE(sees(panel, "ActivationPanel"));
  press(panel, "Battle_Btn");
  EXPECT_EQ(sent<msg::U2GS_cup_equip_req>().m_cup_id, march);
  receive(msg::GS2U_update_cup_equip{march});
  EXPECT_FALSE(sees(panel, "Battle_Btn"));
  // June is chosen while March is equipped, so the tips show the equipped trophy beside it.
  press(panel, "List/1");
  press(panel, "Btn_Query");
  EXPECT_EQ(read("King1V1GrailRingTips", "TipsNode2/Name"), colouredName(trophy(march)));
}

}  // namespace
