/*
 * Tests star souls, the pieces worn in the places of a constellation: which orders fit, how a
 * place is strengthened, awakened and blessed, what attributes and bonds result, and how souls are
 * broken down or shown in chat. Unworn souls lie in bag 29 and worn ones in bag 30, while a
 * separate slot message tells which piece sits in which place and how far the place has grown. A
 * worn soul therefore takes two messages in these tests, holds for the bag and slot for the place.
 */
#include "features/constellations/StarSouls.h"

#include "schema/ChatManager.h"
#include "schema/GameMessageManager.h"
#include "schema/ServerSwitchManager.h"
#include "shared/cells/Markup.h"
#include "shared/items/ItemWayManager.h"
#include "shared/tips/Tips.h"
#include "tests/Game.h"

using namespace ConstellationManager;

namespace {

// Two constellations; the second one isn't active. Souls 101 to 103 fit place 1, 201 fits place 2, and 601
// place 6. The last digit is their order.
struct Souls : InGame {
  Souls() {
    opens({325, 371, 372});
    receive(msg::GS2U_ActivityOpenList{{{436}, {470}, {471}}});
    // Drops what opening the functions may have sent, so that tests can check for silence.
    forgetSent();
    table(
        "Item",
        "ID DetailedType Order Character BagType ItemType UseParam2\n"
        "101 1 1 3 29 49 0\n102 1 2 3 29 49 0\n103 1 3 4 29 49 0\n201 2 1 3 29 49 0\n601 6 1 3 29 49 0\n"
        "180 180 0 1 29 49 50\n5001 0 0 1 1 0 0");
    // An EquipLevel entry is a place with its lowest and highest order, and a SeasonEquipLevel
    // entry is a season with the order it allows.
    table(
        "ConstellationBase",
        "ID Open Rank EquipLevel SeasonEquipLevel\n"
        "7 1 1 [[1,1,9],[2,1,9],[3,1,9],[4,1,9],[5,1,9],[6,2,1]] [[1,2],[5,6]]\n8 1 2 [[1,1,9]] [[1,5]]");
    table("ConstellationStar", "ID Star StarMax AttrAdd\n7 1 3 [[3,7]]\n8 1 3 []");
    table("ConstellationGuard", "ID GuardOrder\n7 1\n7 2\n7 3\n7 4\n8 1\n8 2\n8 3\n8 4");
    table("ConstellationSkill", "ID GuardStar\n7 0\n8 0");
    table(
        "ConstellationEquip",
        "ID BaseAttribute DecomposeItem\n"
        "101 [1] [[2,31,5]]\n102 [1] [[1,1031,6]]\n103 [1] [[2,31,9]]\n201 [1] []\n601 [1] []");
    table(
        "ConstellationAttri",
        "ID Order Attribute StarScore\n1 1 [[1,10]] 10\n1 2 [[1,20]] 20\n1 3 [[1,30]] 30\n2 1 [[2,1]] 1\n3 "
        "1 [[2,4]] 4");
    table(
        "ConstellationStrength",
        "ID Lv MaxLv NeedExp StrengthAttribute\n1 0 9 [[2,31,5]] []\n1 1 9 [[2,31,5]] [[1,100]]\n1 2 9 "
        "[[2,31,5]] [[1,200]]");
    // Souls of order 1 allow strengthening up to level 1, those of order 2 up to level 9.
    table("ConstellationStrLimit", "ID Number\n1 1\n2 9");
    // Two souls of Character 3 at strengthening level 1 would be one reading of such a row; what
    // the tests rely on is that the second soul brings the bond and its 50 of attribute 5.
    table("ConstellationStrAward", "Level Quality Type Number Attribute\n1 3 1 2 [[5,50]]");
    // Going from level 1 to 2 asks for level 1 in both place 1 and place 2.
    table(
        "ConstellationAwaken",
        "ID Position Level LevelLimit Condition Consume\n"
        "7 1 0 2 [] [5001,1]\n7 1 1 2 [[1,1],[2,1]] [5001,1]\n7 1 2 2 [] [5001,1]");
    table("ConstellationBless", "ID Position Level LevelLimit Consume\n7 1 0 2 [5001,1]");
    receive(msg::GS2U_constellation_info{{{.m_id = 7, .m_star = 1}}});
  }
  void holds(int64_t bag, List<BagItemRecord> items) {
    receive(msg::GS2U_item_bag_change{bag, 100, 0, items, {}});
  }
  void slot(msg::StarSoulSlot told) { receive(msg::GS2U_constellation_update_star_soul{7, told}); }
};

TEST_F(Souls, OrdersFollowTheSeasonWithinThoseOfThePlace) {
  // Place 1 takes orders 1 to 9, but the season allows 2.
  EXPECT_EQ(orders({7, 1}).most, 2);
  EXPECT_EQ(orders({7, 6}).most, 2);  // never below the place's lowest order
  EXPECT_EQ(highestOrder(), 2);       // the second constellation isn't active
  // Neither soul fits: 103 is of order 3, above the most for place 1, and 601 is of order 1, below
  // the 2 that place 6 starts with.
  holds(29, {{11, 103, 1}, {12, 601, 1}});
  EXPECT_FALSE(canImproveAny(Improvement::wear));
  wear(7, *souls().find(11));
  wear(7, *souls().find(12));
  EXPECT_TRUE(sentNothing());
}

TEST_F(Souls, TheBestAreWornAtOnce) {
  holds(30, {{10, 101, 1}});
  slot({.m_position = 1, .m_equipment_id = 10});
  // Soul 102 scores 20 against the 10 of the worn 101, and 201 fits the empty place 2. Item 180
  // shares the bag but fits no place, so it must not turn up among the souls to wear.
  holds(29, {{11, 102, 1}, {12, 103, 1}, {13, 201, 1}, {14, 180, 9}});
  EXPECT_EQ(firstToImprove(Improvement::wear), (Place{7, 1}));
  EXPECT_EQ(soulsFor({7, 1})[0]->m_uid, 11) << "the other one's order is too high";
  wearBest(7);
  EXPECT_EQ(
      sent<msg::U2GS_constellation_equip_star_soul_equipment_one>().m_equipment_id_list,
      (List<int64_t>{11, 13}));
}

TEST_F(Souls, TheWeakestPlaceIsStrengthenedUntilNothingIsLeft) {
  money(31, 5);
  EXPECT_FALSE(canImproveAny(Improvement::strengthen));  // no place has a soul
  // Both souls are of order 1. Place 1 has reached its limit, while place 2 still stands at level
  // 0.
  holds(30, {{10, 101, 1}, {11, 201, 1}});
  slot({.m_position = 1, .m_equipment_id = 10, .m_level = 1});
  slot({.m_position = 2, .m_equipment_id = 11});
  EXPECT_FALSE(nextRaise(Improvement::strengthen, {7, 1}).allowed);  // souls of order 1 allow level 1
  openGrowth(7, 1, int64_t(Improvement::strengthen));
  tick();
  press("XZSoulUpPanel", "StrengthenPage/Btn_Auto");
  // The screen was opened on place 1, but the weakest place that can still be raised is chosen.
  EXPECT_EQ(sent<msg::U2GS_constellation_enhance_star_soul>().m_position, 2);
  money(31, 0);
  // An answer sets off the next step after a short wait. With the money gone there is no next
  // step, so the run ends and says so.
  receive(msg::GS2U_constellation_enhance_star_soul_ret{{0, 7, 2}});
  floatTexts();
  tick(0.4);
  EXPECT_FALSE(autoStrengthening.isOn());
  EXPECT_EQ(floatTexts(), "Nothing more can be strengthened.");
  money(31, 5);
  press("XZSoulUpPanel", "StrengthenPage/Btn_Auto");
  EXPECT_TRUE(autoStrengthening.isOn());
  // The run waits for an answer before it goes on. A reconnect, an error from the server and a
  // long silence each have to end it, or it would stay on with nothing to wait for. The button
  // must start it again after each of them.
  eventHub::emit("ioc_reconnect");  // the answer was lost
  EXPECT_FALSE(autoStrengthening.isOn());
  press("XZSoulUpPanel", "StrengthenPage/Btn_Auto");
  EXPECT_TRUE(autoStrengthening.isOn());
  receive(msg::GS2U_GenErrorNotify{});
  EXPECT_FALSE(autoStrengthening.isOn());
  tick(3);
  press("XZSoulUpPanel", "StrengthenPage/Btn_Auto");
  EXPECT_TRUE(autoStrengthening.isOn());
  tick(11);
  EXPECT_FALSE(autoStrengthening.isOn()) << "nobody answers";
}

TEST_F(Souls, AwakeningMayAskForAllPlaces) {
  own(5001, 3);
  holds(30, {{10, 101, 1}});
  slot({.m_position = 1, .m_equipment_id = 10});
  EXPECT_TRUE(canImproveAny(Improvement::awaken));
  slot({.m_position = 1, .m_equipment_id = 10, .m_awaken_lv = 1});
  EXPECT_FALSE(canImproveAny(Improvement::awaken));
  // Place 2 has no soul; its awakening level is enough for the condition.
  slot({.m_position = 2, .m_awaken_lv = 1});
  EXPECT_TRUE(canImproveAny(Improvement::awaken));
  slot({.m_position = 1, .m_equipment_id = 10, .m_awaken_lv = 2});
  // Level 2 equals LevelLimit, so there is nothing to raise, whatever is owned.
  EXPECT_TRUE(nextRaise(Improvement::awaken, {7, 1}).isFull());
  EXPECT_TRUE(canImproveAny(Improvement::bless));
  EXPECT_FALSE(canImproveAny(Improvement::blessPro));  // its function isn't open
}

TEST_F(Souls, HintsLeadToThePlaceThatCanGrow) {
  holds(30, {{10, 101, 1}});
  slot({.m_position = 1, .m_equipment_id = 10});
  holds(29, {{13, 201, 1}});
  // Lets the screen settle before reading which page and place it chose.
  auto shows = [this] {
    tick();
    return std::pair(growthVisit().improvement, growthVisit().place);
  };
  openGrowth();
  // Nothing was asked for, so the screen looks for something to improve: soul 201 fits the empty
  // place 2.
  EXPECT_EQ(shows(), std::pair(Improvement::wear, Place{7, 2}));
  own(5001, 1);
  press("XZSoulUpPanel", "Tabs/btn_3");
  // Place 1 is the one with awakening rows, so changing the tab also moves the choice away from
  // place 2.
  EXPECT_EQ(shows(), std::pair(Improvement::awaken, Place{7, 1}));
  openGrowth(7, 3, int64_t(Improvement::awaken));
  EXPECT_EQ(shows().second, (Place{7, 3}));  // the place that was asked for
  openGrowthBy(int64_t(Improvement::bless));
  EXPECT_EQ(shows(), std::pair(Improvement::bless, Place{7, 1}));
  openGrowthBy(int64_t(Improvement::blessPro));  // its function isn't open
  // A page that can't be opened falls back to the one for wearing.
  EXPECT_EQ(shows().first, Improvement::wear);
  StarSoulGrowthPanel.Close();
  receive(msg::GS2U_ActivityOpenList{});
  openGrowth();
  tick();
  EXPECT_FALSE(Game::isOpen("XZSoulUpPanel"));
}

TEST_F(Souls, APieceGivesItsOwnItsPlacesAndItsBonds) {
  msg::LinePiece told{.m_uid = 10, .m_rand_prop = {2, 3}, .m_beyond_prop = {2, 3}};
  // The details come under the piece's id before the bag has the piece, and have to be kept until
  // it arrives.
  receive(msg::GS2U_constellation_equipment_update{{told}});
  holds(29, {{10, 101, 1}});
  EXPECT_EQ(attributes(*souls().find(10)), (PropertyList{{1, 10}, {2, 4 + 5}}));
  receive(msg::GS2U_item_bag_transfer{.m_bag_type = 29, .m_ids = {10}, .m_target_bag_type = 30});
  slot({.m_position = 1, .m_equipment_id = 10, .m_level = 2});
  // 10 from the piece itself and 100 from the strengthening row of level 1.
  EXPECT_EQ(attributes(*souls().find(10))[1], 110);  // level 2 only counts as 1 for this order
  EXPECT_FALSE(bonds(7)[0].isActive());
  holds(30, {{11, 201, 1}});
  slot({.m_position = 2, .m_equipment_id = 11});
  EXPECT_TRUE(bonds(7)[0].isActive());
  openBonds(7);
  tick();
  const std::string parts = read("XZJibanPanel", "Sections/0/Lines/0/Text");
  // The names of places 1 and 2, which have their souls, are brown; place 3 is still empty and
  // grey.
  for (int64_t part : {1, 2, 3})
    EXPECT_NE(
        parts.find((part < 3 ? Markup::inTipBrown : Markup::inTipGrey)(partName(part))), std::string::npos);
  // Attribute 1 is 110 from the first soul and 10 from the second. Attribute 2 is from the first
  // soul, 3 from the constellation's star and 5 from the bond.
  EXPECT_EQ(attributes(*find(7)), (PropertyList{{1, 120}, {2, 9}, {3, 7}, {5, 50}}));
}

TEST_F(Souls, PreciousOnesAreAskedAboutAheadOfBreakingThemDown) {
  holds(29, {{11, 102, 1}, {12, 103, 1}, {13, 201, 1}, {14, 180, 2}});
  openBreakDown();
  tick();
  for (auto cell : {"Grid/0/Icon/UIItem/Image1", "Grid/1/Icon/UIItem/Image1"}) press("XZResolvePanel", cell);
  // Two of item 180 at 50 each make 100, and soul 102 gives 6. The soul pays in item 1031 and the
  // total is in currency 31, so both forms have to be added up as one.
  EXPECT_EQ(read("XZResolvePanel", "Gains/0/Gain"), "+106");  // from the item of experience and one soul
  press("XZResolvePanel", "Btn_Resolve");
  EXPECT_EQ(
      sent<msg::U2GS_constellation_breakdown_star_soul_equipment>().m_uid_list, (List<int64_t>{14, 11}));
  press("XZResolvePanel", "Btn_Resolve");
  EXPECT_TRUE(sentNothing()) << "ahead of the answer";
  // A refusal frees the button but keeps the selection, so the next press sends three pieces.
  receive(msg::GS2U_constellation_breakdown_star_soul_equipment_ret{{.m_err_code = 1}});
  // This cell holds soul 103, whose Character is 4 where the others have 3 or less. That is what
  // brings up the question.
  press("XZResolvePanel", "Grid/2/Icon/UIItem/Image1");
  press("XZResolvePanel", "Btn_Resolve");
  EXPECT_TRUE(sentNothing());
  tick();
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_constellation_breakdown_star_soul_equipment>().m_uid_list.size(), 3);
}

TEST_F(Souls, ADetourLeadsBackToTheChosenPlaceAndWhatLiesBelow) {
  table("Jump", "ID OpenAction\n1 182");
  opens({182});
  holds(30, {{10, 101, 1}, {11, 201, 1}});
  slot({.m_position = 1, .m_equipment_id = 10});
  slot({.m_position = 2, .m_equipment_id = 11});
  openConstellation(0, 7);
  tick();
  openSouls(7);
  tick();
  openGrowth(7, 1, int64_t(Improvement::strengthen));
  tick();
  // Chooses place 2 by hand. The screen was opened on place 1, so coming back must restore the
  // choice and not the arguments of the first opening.
  press("XZSoulUpPanel", "Places/1");
  ItemWayManager::show(5001, wayBackTo(7));
  tick();
  ItemWayManager::go({.jumpId = 1});
  tick();
  // All three screens make way for the jump, and closing its panel brings them back in one go.
  EXPECT_FALSE(isOpen("XZPanel") || isOpen("XZEquipPanel") || isOpen("XZSoulUpPanel"));
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("XZPanel") && isOpen("XZEquipPanel"));
  EXPECT_TRUE(sees("XZSoulUpPanel", "Places/1/Chosen"));
}

TEST_F(Souls, AChatLinkTellsOthersWhatThePieceHas) {
  holds(30, {{11, 101, 1}});
  // Level 1 of the place adds 100 to the piece's own 10, and the link has to carry this along.
  slot({.m_position = 1, .m_equipment_id = 11, .m_level = 1});
  receive(msg::GS2U_constellation_equipment_update{
      {{{.m_uid = 11, .m_cfg_id = 101, .m_rand_prop = {2}, .m_beyond_prop = {3, 99}}}}});
  showTips(*souls().find(11), 7);
  press("XZSoulTips", "Show in chat");
  tick();
  press("Chat_MainPanel", "Btn_Send");
  const std::string link = sent<msg::U2GS_ChatInfo>().m_ins_list[0].m_pk;
  // The link is text in the form of a Lua table, so the checks depend on the order of its fields
  // and on the commas.
  EXPECT_TRUE(link.starts_with("return {m_id=11,")) << link;
  EXPECT_NE(link.find("{m_index=2,m_value=1,m_character=0,m_p_index=1,m_attrId=2,}"), link.npos) << link;

  // With the piece and its slot gone, the tips can take their values from nowhere but the link.
  receive(msg::GS2U_item_bag_change{30, 100, 0, {}, {11}});  // as for a reader who doesn't have it
  slot({.m_position = 1});
  Tips::showTips({.m_itemId = 101});
  Tips::showLinked(101, link);
  // 10 for the base attribute, 1 for attribute 2 and 4 for attribute 3. The 99 has no row and adds
  // nothing.
  EXPECT_EQ(read("XZSoulTips", "TipsNode/Facts/1"), "Score 15");
  EXPECT_EQ(read("XZSoulTips", "TipsNode/Sections/0/Lines/0/Value"), "110") << "100 are from its place";
  EXPECT_EQ(read("XZSoulTips", "TipsNode/Sections/1/Lines/0/Value"), "+1");
}

}  // namespace
