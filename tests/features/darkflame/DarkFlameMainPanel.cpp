/*
 * Checks equipment that is worn by place, forged with dust and broken down again. The fixture
 * builds a regular set of pieces, and the tests then deliver bag changes and forge data as the
 * server would. Part of them ask the manager for better pieces, attributes and hints; the rest
 * drive the main, break-down and tips screens and look at the request that leaves. Forge data
 * belongs to a place rather than to a piece, so a test usually fills the worn bag first and sends
 * the values of that place afterwards.
 */
#include "core/recordText.h"
#include "features/darkflame/DarkFlameManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/Markup.h"
#include "shared/tips/Tips.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"
#include "tests/wayFrom.h"

using namespace DarkFlameManager;

namespace {

// Pieces are numbered by place and order: 1102 is a ring of the second order.
struct DarkFlame : InGame {
  DarkFlame() {
    std::string items = "ID DetailedType Order Character BagType ItemType UseParam2\n50 222 0 1 40 2 10\n";
    std::string bases = "ID DecomposeItem BaseAttribute AnyanAttri PreviewAttribute\n";
    for (int64_t place = 1; place <= places; ++place)
      for (int64_t order : {1, 2, 3}) {
        // Order 2 in place 11 gives 1102. The same order is also the dust that the piece breaks
        // down into and its AnyanAttri value, which makes sums easy to follow: pieces of order 3
        // and 2 give 5.
        const int64_t id = place * 100 + order;
        items += str(id, " ", place, " ", order, " 3 40 55 0\n");
        bases += str(id, " [[2,37,", order, "]] [1,2] ", order, " []\n");
      }
    table("Item", items);
    table("AnyanEquipBase", bases);
    table(
        "AnyanEquipAttri",
        "ID Order Attribute StarScore\n1 1 [[1,10]] 5\n2 1 [[1,99]] 5\n1 2 [[1,20]] 9\n2 2 [[1,99]] 9\n"
        "1 3 [[1,30]] 20\n2 3 [[1,99]] 20\n7 1 [[3,4]] 50");
    table(
        "AnyanEquipSuit", "Step TypeID Number Attribute\n1 3 2 [[4,100]]\n2 3 2 [[4,200]]\n3 3 2 [[4,300]]");
    table(
        "AnyanEquipWash",
        "ID Step NeedExp WaskAttriColor\n11 1 [[2,37,40]] [[1,5,10,20]]\n11 2 [[2,37,60]] []");
    table("AnyanEquipWashAward", "TypeID Level WaskAwarkAttri\n2 1 [[5,7]]");
    opens({386});
    ServerSwitchManager::setSwitch(484, true);
  }
  // Bag 40 holds what is carried and 41 what is worn. The message adds to a bag, so pieces from
  // earlier calls stay in it.
  void holds(int64_t bag, List<msg::BagItemRecord> pieces) {
    receive(msg::GS2U_item_bag_change{bag, 100, 0, pieces, {}});
  }
};

TEST_F(DarkFlame, TheBestIsWornAndDustNever) {
  holds(41, {{1, 1102, 1}});
  holds(40, {{2, 1101, 1}, {3, 1103, 1}, {4, 102, 1}, {5, 50, 9}});
  // One piece for each place: 1103 beats the worn 1102, and 102 goes to the empty place 1. 1101 is
  // worse, and item 50 is dust.
  EXPECT_EQ(betterPieces().size(), 2);
  EXPECT_TRUE(betterPiece(11) && betterPiece(1) && !betterPiece(2));
  // Attribute 7 scores 50, more than the 20 that an attribute of the third order brings, so piece
  // 2 now wins place 11.
  receive(msg::GS2U_dark_flame_push_eq_info{{{.m_uid = 2, .m_rand_prop = {7}}}});  // its attribute counts
  EXPECT_EQ(betterPieces(), (List<int64_t>{2, 4}));
}

TEST_F(DarkFlame, PressingTwiceTakesNothingOff) {
  holds(40, {{2, 1101, 1}});
  openScreen();
  tick();
  press("AnYanEquipMainPanel", "Btn_WearAll");
  // No answer has come yet. The second press must neither repeat the request nor take the piece
  // off.
  press("AnYanEquipMainPanel", "Btn_WearAll");
  EXPECT_EQ(sent<msg::U2GS_dark_flame_pos_equip>().m_eq_uid_list, List<int64_t>{2});
  EXPECT_TRUE(sentNothing());
}

TEST_F(DarkFlame, SuitsCountByTheirLowestPiece) {
  holds(41, {{1, 1103, 1}});
  // The suit needs two pieces of its kind, and one is worn.
  EXPECT_FALSE(suit(kindOf(11)).isActive);
  holds(41, {{2, 1202, 1}});
  receive(msg::GS2U_dark_flame_push_pos_info{{{11, 1, {{1, 6}}, {}}}});
  receive(msg::GS2U_dark_flame_push_grandmaster_info{{{2, 1, 9}}});
  const PropertyList all = totalAttributes();
  // One piece has order 3 and the other order 2, so the suit counts as step 2 and gives 200.
  EXPECT_EQ(all[4], 200);
  EXPECT_EQ(all[1], 30 + 20 + 6);  // only the first basic attribute of each piece counts
  EXPECT_EQ(all[5], 7);
  EXPECT_EQ(totalDarkFlame(), 5);
}

TEST_F(DarkFlame, ForgingTakesDustAndLeavesAChoice) {
  holds(41, {{1, 1101, 1}});
  EXPECT_FALSE(forgeIsRed(11));
  money(37, 40);
  // One forging costs 40 of currency 37, exactly what the player now has.
  EXPECT_TRUE(forgeIsRed(11));
  EXPECT_FALSE(nextForge(1).can());  // place 1 has no piece
  markForgeSeen();
  EXPECT_FALSE(forgeIsRed(11) || isAnyRed());
  // The last list holds new values that wait for a choice. That brings the hint back although the
  // forge has been seen.
  receive(msg::GS2U_dark_flame_push_pos_info{{{11, 1, {{1, 6}}, {{1, 12}}}}});
  EXPECT_TRUE(choiceWaits(11) && isAnyRed());
  // The limits are 5, 10 and 20, and the quality is the number of limits reached: 4 reaches none,
  // 10 reaches two and 25 all three.
  for (const auto& [value, quality] : {std::pair(4, 0), {10, 2}, {25, 3}})
    EXPECT_EQ(forgedText(11, 1, 1, value), Markup::inColourOf(quality, str(value))) << value;
}

TEST_F(DarkFlame, TheForgeShowsNoLockOnABoundPiece) {
  holds(41, {{.m_id = 1, .m_cfg_id = 1101, .m_amount = 1, .m_bind = 1}});
  openScreen(2, 11);
  tick();
  // Places count from 0 on the screen, so place 11 is entry 10.
  EXPECT_TRUE(sees("AnYanEquipMainPanel", "Places/10/Icon/UIItem/LockImage"));
  EXPECT_FALSE(sees("AnYanEquipMainPanel", "Forge/Icon/UIItem/LockImage"));
}

TEST_F(DarkFlame, TheForgeWritesMuchDustShort) {
  text("itemcount_count", "{0}w");
  // 234,567 is written in units of ten thousand and cut off rather than rounded: 23w.
  money(37, 234'567);
  holds(41, {{1, 1101, 1}});
  openScreen(2, 11);
  tick();
  EXPECT_EQ(
      read("AnYanEquipMainPanel", "Forge/Costs/UIItem/Count"), CommonNotice::redOrGreen("23w/40", false));
}

TEST_F(DarkFlame, NewValuesShowHoweverLateTheyAreTold) {
  holds(41, {{.m_id = 1, .m_cfg_id = 1101, .m_amount = 1}});
  receive(msg::GS2U_dark_flame_push_pos_info{{{11, 1, {{1, 6}}, {}}}});
  openScreen(2, 11);
  tick();
  requestForge(11, Forge::forge);
  EXPECT_EQ(sent<msg::U2GS_dark_flame_pos_forge>().m_pos, 11);
  // The answer to the request comes without the new values; those follow in a message of their
  // own. Until they do, there is nothing to replace and no further forging may start.
  receive(msg::GS2U_dark_flame_pos_forge_ret{{.m_type = 1}});
  EXPECT_FALSE(sees("AnYanEquipMainPanel", "Forge/Btn_Replace"));
  requestForge(11, Forge::forge);
  EXPECT_TRUE(sentNothing()) << "the values to come would be lost";
  receive(msg::GS2U_dark_flame_push_pos_info{{{11, 1, {{1, 6}}, {{1, 12}}}}});
  EXPECT_TRUE(sees("AnYanEquipMainPanel", "Forge/Btn_Replace"));
  // The button for keeping the old values appears under the finger that has just forged. A quick
  // second tap there must not count, or it would lead straight to throwing the new values away.
  tapAgain("AnYanEquipMainPanel", "Develop/Forge/Btn_Hold");  // where the button for forging was
  tick();
  EXPECT_FALSE(isOpen("NewConfirm"));
  press("AnYanEquipMainPanel", "Forge/Btn_Hold");
  EXPECT_TRUE(sentNothing());
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "The new values are lost.");
  press("NewConfirm", "Buttons/1");
  EXPECT_EQ(sent<msg::U2GS_dark_flame_pos_forge>().m_pos, 11);
}

TEST_F(DarkFlame, WhatIsNoBetterIsBrokenDownUpToTheChosenOrder) {
  holds(41, {{1, 103, 1}});
  holds(40, {{2, 101, 1}, {3, 102, 1}, {4, 1101, 1}, {5, 50, 3}, {6, 103, 1}});
  text("AutoExport487", "up to 2");
  openBreakDown();
  tick();
  // The ring 1101 is left out because nothing is worn in its place, which makes it better than
  // what is there.
  EXPECT_EQ(read("AnYanEquipResolvePanel", "Gains/0/Gain"), "+36");  // 1 + 2 + 3 + 3 * 10, without the ring
  choose("AnYanEquipResolvePanel", "Filters/0", "up to 2");
  // The second 103 drops out with its 3 dust. The loose dust stays, whatever the order, and leads
  // the request.
  EXPECT_EQ(read("AnYanEquipResolvePanel", "Gains/0/Gain"), "+33");
  press("AnYanEquipResolvePanel", "Btn_Resolve");
  EXPECT_EQ(sent<msg::U2GS_dark_flame_eq_break_down>().m_eq_uid_list, (List<int64_t>{5, 2, 3}));
}

TEST_F(DarkFlame, WhatIsBrokenDownFollowsTheOrderThatWasChosenMeanwhile) {
  holds(41, {{1, 103, 1}});
  holds(40, {{2, 101, 1}, {3, 102, 1}, {6, 103, 1}});
  text("AutoExport487", "up to 2");
  openBreakDown();
  tick();
  // The first visit is left and later resumed. In between, a second visit chooses a lower order,
  // and the resumed screen has to break down by that choice: piece 6, of order 3, stays.
  const WayBack way = wayFrom("AnYanEquipResolvePanel");
  way.leave();
  openBreakDown();
  tick();
  choose("AnYanEquipResolvePanel", "Filters/0", "up to 2");
  press("AnYanEquipResolvePanel", "Btn_Quit");
  way.back();
  tick();
  press("AnYanEquipResolvePanel", "Btn_Resolve");
  EXPECT_EQ(sent<msg::U2GS_dark_flame_eq_break_down>().m_eq_uid_list, (List<int64_t>{2, 3}));
}

TEST_F(DarkFlame, WhatStillLoadsClosesWithTheirScreen) {
  openScreen();
  tick();
  // The panel is still loading when its screen closes. The two ticks give it time to appear, which
  // it must not do.
  DarkFlameMasterPanel.Open({});
  press("AnYanEquipMainPanel", "Btn_Quit");
  tick();
  tick();
  EXPECT_FALSE(isOpen("AnYanEquipMasterPanel"));
}

TEST_F(DarkFlame, LeavingTheForgeEndsItsHintAndLeadsBack) {
  holds(41, {{1, 1101, 1}});
  money(37, 40);
  // The first parameter is the page and the second one opens the break-down panel, so way 1 leads
  // to the forge and way 2 to page 1 with that panel on top.
  table("Jump", "ID OpenAction Pram1 Pram2\n1 386 2 0\n2 386 1 1");
  int64_t returns = 0;
  auto open = [&] {
    UIJumpManager::jumpTo(1, {.back = [&] { ++returns; }});
    tick();
    EXPECT_FALSE(isOpen("AnYanEquipResolvePanel"));
  };
  open();
  EXPECT_TRUE(forgeIsRed(11));
  press("AnYanEquipMainPanel", "Btn_Quit");
  // Leaving the forge counts as having seen it, so the hint goes out although the dust is still
  // there.
  EXPECT_FALSE(forgeIsRed(11));
  EXPECT_EQ(returns, 1);
  open();
  // The callback of the jump must survive a detour: the resumed screen shows page 2 again and
  // still leads back once it is closed.
  visit.way.leave();
  visit.way.back();
  tick();
  EXPECT_EQ(visit().page, 2);
  press("AnYanEquipMainPanel", "Btn_Quit");
  EXPECT_EQ(returns, 2) << "also after a visit elsewhere";
  UIJumpManager::jumpTo(2);
  tick();
  tick();
  EXPECT_TRUE(isOpen("AnYanEquipResolvePanel"));
  // Both screens go and return together, the panel along with the one that it lies on.
  visit.way.leave();
  EXPECT_FALSE(isOpen("AnYanEquipResolvePanel") || isOpen("AnYanEquipMainPanel"));
  visit.way.back();
  EXPECT_TRUE(isOpen("AnYanEquipResolvePanel") && isOpen("AnYanEquipMainPanel"));
}

TEST_F(DarkFlame, TipsTellWhatIsForgedAndWhatOthersSell) {
  text("FLMZText011", "Forged");
  text("AutoExport152", "{0}");
  text("AutoExport2365", "{0}");
  holds(41, {{1, 1103, 1}});
  receive(msg::GS2U_dark_flame_push_pos_info{{{11, 1, {{2, 6}, {1, 8}}, {}}, {99, 7, {}, {}}}});
  // Reads the panel anew at each call, so the same check serves the tips that follow.
  auto titles = [&] { return column("AnYanEquipTips", "TipsNode/Sections", "Title"); };
  Tips::showTips(cellOf(*worn(11)));
  EXPECT_NE(titles().find("Forged"), std::string::npos);
  const std::string facts = column("AnYanEquipTips", "TipsNode/Facts", "");
  std::string linked = chatLink(1);
  const std::string_view none = "m_battleValue=0";
  // If the link didn't contain this field, find() would return npos and replace() would throw, so
  // the test can't go on with an unchanged link.
  linked.replace(linked.find(none), none.size(), "m_battleValue=77");  // the sender's own battle value
  receive(msg::GS2U_dark_flame_push_pos_info{{{11, 1, {}, {}}}});      // the reader has forged nothing
  // The reader's place has no forge values any more, so whatever shows as forged, and the 77,
  // comes out of the link.
  Tips::showLinked(1103, linked);
  EXPECT_NE(titles().find("Forged"), std::string::npos) << "the link tells it";
  EXPECT_EQ(read("AnYanEquipTips", "TipsNode/BattleValue"), "77");
  EXPECT_EQ(column("AnYanEquipTips", "TipsNode/Facts", ""), facts);
  // A piece on sale belongs to no place of the reader. Its tips must not borrow forge values from
  // place 11, where the reader wears something.
  const LinePiece sold{.m_uid = 900, .m_cfg_id = 1102, .m_rand_prop = {1}};
  Tips::showLinked(1102, normalizedText(msg::DarkFlameEquipRecordShape, &sold, "return "));
  EXPECT_EQ(titles().find("Forged"), std::string::npos);
  EXPECT_EQ(read("AnYanEquipTips", "TipsNode/Facts/3"), "27");  // three attributes, 9 for each
  EXPECT_FALSE(sees("AnYanEquipTips", "TipsNode2"));
  holds(40, {{2, 1102, 1}});
  Tips::showTips(cellOf(*findPiece(2)));
  EXPECT_FALSE(sees("AnYanEquipTips", "TipsNode2")) << "it is compared in its own bag only";
}

}  // namespace
