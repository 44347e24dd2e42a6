/*
 * Checks holies, whose worn pieces carry lines that can be cast anew for material. The fixture
 * sets up one unlocked holy with a piece, then the tests replace its lines or stage by server
 * messages and query ranges, costs and conditions. The later tests work on the screen and look at
 * the request for a cast, above all at its list of locked lines, which has to survive detours and
 * other places but not a change of place. A stage or dan can change before its answer arrives, so
 * the order of messages in a test matters.
 */
#include "features/deepholies/cast.h"
#include "features/deepholies/stages.h"
#include "shared/tips/Tips.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"
#include "tests/wayFrom.h"

using namespace DeepHolyManager;

namespace {

// Two holies. The first one is unlocked and wears a piece in its first place, where two lines are open and a
// third one needs a higher rank.
struct DeepHolyCast : InGame {
  DeepHolyCast() {
    // Piece 1 belongs to place 1 and has rank 2 and 3 stars. The conditions further down compare
    // with these two numbers.
    table(
        "Item",
        "ID DetailedType DetailedType2 DetailedType3 Order Character BagType ItemType GetWay\n"
        "1 1 2 3 0 3 61 60 []\n2 5 1 1 0 3 61 60 []\n501 0 0 0 0 1 1 0 [7]");
    table("DeepHolyBase", "ID name Rank Grade UnlockRand\n1 Cup 1 1 0\n2 Lamp 1 1 500");
    // A condition is its kind and two numbers: [1,1,100] asks for a score of 100 from holy 1,
    // [2,1,3] for 3 stars in place 1.
    table(
        "DeepHolyAdvance",
        "ID Rank Grade Sort Condition Attr Score\n"
        "1 1 1 1 [[1,1,100]] [[1,10]] 50\n1 1 2 2 [[2,1,3]] [[1,25]] 90\n1 2 1 0 [] [[1,60]] 200\n"
        "2 1 1 1 [[1,1,90]] [[1,10]] 50");
    table("DeepHolyEquip", "ID Exp Attr1 PercentAttr2 Score\n1 5 [[1,7],[2]] 0 40\n2 5 [[1,7]] 1550 40");
    table("DeepHolyEquipAdvance", "Type Rank Star TagUnlock\n1 2 3 [[1,1,1],[2,1,1],[3,0,4]]");
    // Here kind 1 asks for the rank of the piece and kind 2 for the score of its lines.
    table(
        "DeepHolyBaptizeDan",
        "ID Type Dan Condition\n1 1 1 [[1,2],[2,10]]\n1 1 2 [[1,5],[2,30]]\n1 1 3 [[1,1],[2,1]]");
    // The cost depends on how many lines are locked: 1 piece of item 501 with none, 4 with one.
    table("DeepHolyBaptizeExpend", "Entry Dan RefineItem\n0 1 [[501,1]]\n1 1 [[501,4]]");
    // Each quality has its own column of ranges: attribute, least, most and weight. An entry with
    // the weight 0 can't come up.
    table(
        "DeepHolyBaptizeAtrr",
        "ID Type Order Dan QualityRandom Attri0 Attri1\n"
        "1 1 1 1 [[0,5],[],[1,5]] [[1,1,20,9],[2,1,9,0]] [[1,21,60,9],[1,61,80,2]]\n"
        "1 1 2 1 [[0,5],[1,5]] [[1,1,20,9]] [[1,21,60,9]]");
    table("DeepHolyBaptizeScore", "ID Attri Score Lock\n1 10 2 1\n2 10 2 0");
    // The piece must be worn before its lines arrive, which refer to it by its id 11.
    receive(msg::GS2U_item_bag_change{62, 100, 0, {{11, 1, 1}}, {}});
    receive(msg::GS2U_DeepHolySync{{{1, 1, 1, 80}}});
    cast({{1, 1, 30}, {3, 1, 50}});
  }
  // Replaces all lines of place 1. A line is its number, the attribute and the value.
  void cast(List<msg::DeepHolyCastLine> lines, int64_t dan = 1) {
    receive(msg::GS2U_DeepHolyPosSync{1, {{1, 11, 0, dan, lines}}});
  }
  static WornPlace spot() { return spotAt(1, 1); }
};

TEST_F(DeepHolyCast, LockedLinesGiveNothing) {
  EXPECT_EQ(castAttributes(), (PropertyList{{1, 30}}));
  // 10 come from the stage of the holy and 7 from the piece. The incomplete entry [2] in Attr1
  // adds nothing.
  EXPECT_EQ(baseAttributes(), (PropertyList{{1, 17}}));
  cast({{3, 1, 50}, {2, 1, 8}});  // the server may list the lines in any order
  EXPECT_EQ(castAttributes(), (PropertyList{{1, 8}}));
}

TEST_F(DeepHolyCast, RangesAreThoseOfTheQuality) {
  // 30 lies above the 20 at which quality 0 ends, so it is of quality 1.
  const CastRange good = rangeOf(spot(), {1, 1, 30}), poor = rangeOf(spot(), {1, 1, 5});
  EXPECT_EQ(std::tuple(good.quality, good.least, good.most), std::tuple(1, 21, 60));
  EXPECT_EQ(std::tuple(poor.quality, poor.least, poor.most), std::tuple(0, 1, 20));
  EXPECT_EQ(rangeOf(spot(), {1, 1, 70}).most, 80);  // the second range of that quality
  EXPECT_EQ(fullRange(spot(), {1, 1, 30}).text(), "1~80");
  EXPECT_EQ(castPreview(spot(), 1).lines.size(), 3);  // a fourth one has the weight 0
}

TEST_F(DeepHolyCast, TheDanRisesWithRankAndScore) {
  EXPECT_TRUE(nextDan(spot()).can());  // the score is 6 and 10: here the locked line counts, too
  EXPECT_FALSE(castIsRed(spot()));
  cast({{1, 1, 30}});
  EXPECT_FALSE(nextDan(spot()).can());
  EXPECT_FALSE(castIsRed(spot()));
  own(501, 1);
  EXPECT_TRUE(castIsRed(spot()));
  // With one line locked a cast costs 4 pieces, and the player has 1.
  EXPECT_FALSE(nextCast(spot(), 1).can());
  markCastSeen();
  EXPECT_FALSE(castIsRed(spot()));
  cast({{1, 1, 30}}, 3);
  EXPECT_TRUE(nextDan(spot()).can());
  // No row exists for dan 4, and that is how the end is recognised.
  cast({{1, 1, 30}}, 4);  // the highest dan
  EXPECT_TRUE(nextDan(spot()).isFull());
}

TEST_F(DeepHolyCast, AStageAsksForScoreOrStars) {
  // The holy's 80 points fall short of 100.
  EXPECT_EQ(stageOf(holyOf(1)).lack, Stage::score);
  receive(msg::GS2U_DeepHolySync{{{1, 1, 1, 100}}});
  EXPECT_TRUE(nextStage(holyOf(1)).can());
  receive(msg::GS2U_DeepHolySync{{{1, 1, 2, 100}}});
  EXPECT_TRUE(nextStage(holyOf(1)).can());
  EXPECT_EQ(afterStage(holyOf(1)).m_rank, 2);
  // The place is now empty, which is told apart from a piece with too few stars.
  receive(msg::GS2U_DeepHolyPosSync{1, {{1, 0}}});
  EXPECT_EQ(stageOf(holyOf(1)).lack, Stage::piece);
  receive(msg::GS2U_DeepHolySync{{{1, 2, 1, 100}}});
  EXPECT_FALSE(nextStage(holyOf(1)).can());  // it has reached the last stage
  EXPECT_FALSE(nextStage(holyOf(2)).can());
}

TEST_F(DeepHolyCast, AStageNamesTheHolyWhoseScoreItAsksFor) {
  text("DeepHoly_Text48", "{0} {1}/{2}");
  // The next stage of holy 2 asks for 90 points of holy 1. The text must therefore name the Cup
  // and its 80, not the Lamp and its 60.
  receive(msg::GS2U_DeepHolySync{{{1, 1, 1, 80}, {2, 1, 1, 60}}});
  openNextStage(2);
  tick();
  EXPECT_NE(headless::show().find("Cup 80/90"), std::string::npos);
}

TEST_F(DeepHolyCast, OfSeveralConditionsTheFirstThatIsntMetIsTold) {
  table(
      "DeepHolyAdvance",
      "ID Rank Grade Sort Condition Attr\n1 1 1 1 [[1,1,90],[1,2,50]] []\n1 1 2 2 [[2,1,4],[2,2,1]] []");
  receive(msg::GS2U_DeepHolySync{{{1, 1, 1, 80}, {2, 1, 1, 60}}});
  // Holy 2 has its 50 points, so the unmet condition is the 90 of holy 1, which has 80.
  const Stage score = stageOf(holyOf(1));
  EXPECT_EQ(std::pair(score.holy, score.needed), std::pair(int64_t{1}, int64_t{90}));
  receive(msg::GS2U_DeepHolySync{{{1, 1, 2, 80}}});
  // Both conditions fail, since place 1 has 3 stars and place 2 is empty. The first one is told.
  const Stage stars = stageOf(holyOf(1));
  EXPECT_EQ(std::pair(stars.place, stars.least), std::pair(int64_t{1}, int64_t{4}));
}

TEST_F(DeepHolyCast, AConditionThatIsIncompleteIsNeverMet) {
  table("DeepHolyAdvance", "ID Rank Grade Sort Condition Attr\n1 1 1 1 [[1,1]] []");
  // [1,1] lacks the score. It has to throw, because a condition that passed unnoticed would give
  // the stage away.
  EXPECT_ANY_THROW(nextStage(holyOf(1)));
}

TEST_F(DeepHolyCast, TheScreenShowsWhatAStageBrought) {
  text("DeepHoly_Text62", "Too low");
  openNextStage(2);  // holy 2 is locked, so holy 1 shows
  tick();
  press("DeepHolyUpPanel", "Btn_Up");
  EXPECT_EQ(floatTexts(), "Too low");
  receive(msg::GS2U_DeepHolySync{{{1, 1, 1, 100}}});
  press("DeepHolyUpPanel", "Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_DeepHolyAdvance>().m_holy_id, 1);
  // The new score is already in place when the answer comes. The gain of 40 can be shown only if
  // the 100 from before was kept.
  receive(msg::GS2U_DeepHolySync{{{1, 1, 2, 140}}});  // comes before the answer
  receive(msg::GS2U_DeepHolyAdvanceRet{0, 1});
  tick();
  EXPECT_EQ(read("DeepHolyUpSuccessPanel", "Score/Gain"), "(+40)");
}

TEST_F(DeepHolyCast, ALateAnswerTellsOfTheHolyThatWasRaised) {
  receive(msg::GS2U_DeepHolySync{{{1, 1, 1, 100}, {2, 1, 1, 60}}});
  openNextStage(1);
  tick();
  press("DeepHolyUpPanel", "Btn_Up");
  // Holy 2 is selected when the answer arrives, yet the success screen must show holy 1, which the
  // answer names.
  press("DeepHolyUpPanel", "Holies/1");
  receive(msg::GS2U_DeepHolySync{{{1, 1, 2, 140}}});
  receive(msg::GS2U_DeepHolyAdvanceRet{0, 1});
  tick();
  EXPECT_EQ(read("DeepHolyUpSuccessPanel", "Score/New"), "140");
}

TEST_F(DeepHolyCast, ASecondTapOnceTheDanHasRisenCastsNothing) {
  own(501, 9);
  openScreen(1, 1, Cast);
  tick();
  press("DeepHolyMainPanel", "Piece/Btn_Rise");
  sent<msg::U2GS_DeepHolyCastDanUp>();
  // The two buttons share one spot. While the dan can rise, casting isn't offered.
  EXPECT_FALSE(sees("DeepHolyMainPanel", "Piece/Btn_Cast"));
  // At dan 2 the piece would need rank 5, so it can't rise again and the button for casting takes
  // over.
  cast({{1, 1, 5}}, 2);
  receive(msg::GS2U_DeepHolyCastDanUpRet{0, 1, 1});
  EXPECT_FALSE(sees("DeepHolyMainPanel", "Piece/Btn_Rise"));
  EXPECT_TRUE(sees("DeepHolyMainPanel", "Piece/Btn_Cast")) << "it takes the place of the other one";
  forgetSent();
  tapAgain("DeepHolyMainPanel", "CastPage/Piece/Btn_Cast");
  EXPECT_TRUE(sentNothing()) << "nobody has read it yet";
  EXPECT_TRUE(sees("DeepHolyMainPanel", "Piece/Effect/Fx_UI_qianghua_success"));
  // Going to another place and back draws the piece again, which must not replay the effect.
  press("DeepHolyMainPanel", "Places/1");
  press("DeepHolyMainPanel", "Places/0");
  EXPECT_FALSE(sees("DeepHolyMainPanel", "Piece/Effect/Fx_UI_qianghua_success")) << "it shows once";
}

TEST_F(DeepHolyCast, WhatCameIsReadBeforeItGoesAgain) {
  own(501, 9);
  cast({{1, 1, 5}});
  openScreen(1, 1, Cast);
  tick();
  press("DeepHolyMainPanel", "Piece/Btn_Cast");
  sent<msg::U2GS_DeepHolyEquipCast>();
  receive(msg::GS2U_DeepHolyEquipCastRet{0, 1, 1});
  cast({{1, 1, 9}});
  // So little time has passed that the tap can only be a repeat of the first one. It must not cast
  // away values that have just appeared.
  tick(0.1);
  tapAgain("DeepHolyMainPanel", "CastPage/Piece/Btn_Cast");
  EXPECT_TRUE(sentNothing());
}

TEST_F(DeepHolyCast, LocksOfOnePlaceOutliveTheDanOfAnother) {
  openScreen(1, 1, Cast);
  tick();
  cast({{1, 1, 5}, {2, 1, 5}});
  press("DeepHolyMainPanel", "Piece/Lines/0/Toggle");
  receive(msg::GS2U_DeepHolyCastDanUpRet{0, 1, 2});
  own(501, 9);
  press("DeepHolyMainPanel", "Piece/Btn_Cast");
  EXPECT_EQ(sent<msg::U2GS_DeepHolyEquipCast>().m_lock_list, (List<int64_t>{1}));
}

TEST_F(DeepHolyCast, LockedLinesStayLockedWhileMaterialIsFetched) {
  table("Jump", "ID OpenAction\n7 182");
  opens({182});
  cast({{1, 1, 5}, {2, 1, 5}});
  // 3 pieces would do without a lock, but not with one. So the press leads to the ways of getting
  // item 501, where way 7 opens another screen.
  own(501, 3);
  openScreen(1, 1, Cast);
  tick();
  press("DeepHolyMainPanel", "Piece/Lines/0/Toggle");
  press("DeepHolyMainPanel", "Piece/Btn_Cast");  // costs 4 with a locked line
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  press("PlayerBasePanel", "Btn_Quit");
  own(501, 9);
  tick();
  press("DeepHolyMainPanel", "Piece/Btn_Cast");
  EXPECT_EQ(sent<msg::U2GS_DeepHolyEquipCast>().m_lock_list, (List<int64_t>{1}));
}

TEST_F(DeepHolyCast, LockedLinesStayLockedThoughTheWayHasLedThroughTheirScreenOnceMore) {
  cast({{1, 1, 5}, {2, 1, 5}});
  own(501, 9);
  openScreen(1, 1, Cast);
  tick();
  press("DeepHolyMainPanel", "Piece/Lines/0/Toggle");
  for (const int64_t page : {Cast, Absorb}) {  // the page that the player leaves
    press("DeepHolyMainPanel", str("Pages/btn_", page));
    const WayBack way = wayFrom("DeepHolyMainPanel");
    way.leave();
    // Opens the same screen once more and closes it before the first visit resumes, so that the
    // second visit has its chance to overwrite the locks.
    openScreen(1, 1, Cast);
    tick();
    press("DeepHolyMainPanel", "Btn_Quit");
    way.back();
    tick();
    press("DeepHolyMainPanel", str("Pages/btn_", Cast));
  }
  press("DeepHolyMainPanel", "Piece/Btn_Cast");
  EXPECT_EQ(sent<msg::U2GS_DeepHolyEquipCast>().m_lock_list, (List<int64_t>{1}));
}

TEST_F(DeepHolyCast, NothingIsLockedForWhoComesToCastFromThePlaceThatCantBeCast) {
  cast({{1, 1, 5}, {2, 1, 5}});
  own(501, 9);
  openScreen(1, 1, Cast);
  tick();
  press("DeepHolyMainPanel", "Piece/Lines/0/Toggle");
  press("DeepHolyMainPanel", str("Pages/btn_", Bag));
  // Choosing another place gives up the lock, even on a page without lines. It must not reappear
  // when the player turns to casting.
  press("DeepHolyMainPanel", "Places/4");
  press("DeepHolyMainPanel", str("Pages/btn_", Cast));
  press("DeepHolyMainPanel", "Piece/Btn_Cast");
  EXPECT_TRUE(sent<msg::U2GS_DeepHolyEquipCast>().m_lock_list.empty());
}

TEST_F(DeepHolyCast, TipsTellWhatWasCast) {
  text("DeepHoly_Text25", "Cast");
  text("AutoExport1622", "Nothing yet");
  showTips(pieces().worn()[0]);
  EXPECT_EQ(read("DeepHolyEquipTips", "TipsNode/Sections/1/Title"), "Cast");
  EXPECT_EQ(read("DeepHolyEquipTips", "TipsNode/Sections/1/Lines/1/Text"), "Nothing yet");
  EXPECT_TRUE(sees("DeepHolyEquipTips", "TipsNode/Sections/1/Lines/2/Strike"));
  EXPECT_TRUE(sees("DeepHolyEquipTips", "TipsNode/Frame/Fx_ui_tips_cheng_biankuang"));
  const std::string lines = column("DeepHolyEquipTips", "TipsNode/Sections/1/Lines", "Text"),
                    linked = chatLink(11);
  // The linked tips must show the same lines as before, though the reader's place has none left.
  cast({});  // the reader's own place has no lines
  Tips::showLinked(1, linked);
  EXPECT_EQ(column("DeepHolyEquipTips", "TipsNode/Sections/1/Lines", "Text"), lines);
  showTips(preview(2));
  EXPECT_FALSE(sees("DeepHolyEquipTips", "TipsNode/Sections/1"));  // without the first percentage none shows
}

TEST_F(DeepHolyCast, SomethingMustStayToCast) {
  for (int64_t number : {31, 32, 71, 72, 74}) text(str("DeepHoly_Text", number), str("Refused: ", number));
  constexpr std::string_view screen = "DeepHolyMainPanel", button = "Piece/Btn_Cast";
  cast({{1, 1, 5}, {2, 2, 5}});
  own(501, 9);
  openScreen(1, 1, Cast);
  tick();
  // Attribute 2 has Lock 0 in the score table, so a line with it can't be kept.
  press(screen, "Piece/Lines/1/Toggle");
  EXPECT_EQ(floatTexts(), "Refused: 74");
  cast({{3, 1, 50}});  // casting can't bring line 3 any more
  EXPECT_FALSE(sees(screen, "Piece/Lines/2/Lock") || sees(screen, "Piece/Lines/2/Strike"));
  cast({{1, 1, 5}, {2, 1, 5}});
  press(screen, "Piece/Lines/0/Toggle");
  press(screen, "Piece/Lines/1/Toggle");
  EXPECT_EQ(floatTexts(), "Refused: 71");
  press(screen, button);
  EXPECT_EQ(sent<msg::U2GS_DeepHolyEquipCast>().m_lock_list, (List<int64_t>{1}));
  receive(msg::GS2U_DeepHolyEquipCastRet{0, 1, 1});

  cast({{1, 1, 5}});  // line 2 is empty
  // An empty line has no value that a lock could keep.
  press(screen, "Piece/Lines/1/Toggle");
  EXPECT_EQ(floatTexts(), "Refused: 72");

  cast({});
  press(screen, "Piece/Btn_Preview");
  tick();
  EXPECT_EQ(column("DeepHolyAttrPanel", "Sections", "Title"), "First line|Second line");
}

}  // namespace
