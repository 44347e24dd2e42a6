/*
 * Checks three kinds of things the player wears or keeps: souls, runes and guardians. Server
 * messages fill bags, levels, places and switches; the tests then call the managers or press
 * buttons, and look at the next request, the floating texts and the open panels. Both sent and
 * floatTexts take away what they return, so a later check sees only what came after. Several tests
 * start from one session state, which beginSession sets up before the first player message. Souls
 * live in bags 3 and 4, runes in 5 and 6, the second of each pair holding what is worn.
 */
#include "shared/growth/Growth/Seals.h"

#include "config/ServerValueKind.h"
#include "core/recordText.h"
#include "features/guardians/GuardianManager.h"
#include "features/souls/RuneManager.h"
#include "features/souls/SoulManager.h"
#include "host/PlayerPrefs.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/start/SessionManager.h"
#include "shared/tips/Tips.h"
#include "tests/Game.h"
#include "tests/tapAgain.h"

namespace {

// The items 201 to 204 are seals of the types 1, 1, 2 and 3. 204 is a core, and 209 a material.
struct SealTests : Game {
  SealTests() {
    std::string items = "ID Character DetailedType DetailedType3 ItemType\n",
                levels = "ID Lv Type IsCore MaxLv NextItem StrengthAttribute\n";
    for (auto [id, quality, type, core] :
         {std::array{201, 1, 1, 0}, {202, 3, 1, 0}, {203, 2, 2, 0}, {204, 2, 3, 1}}) {
      items += str(id, " ", quality, " 1 ", core, " 19\n");
      // Levels end at 2, and the step to 2 costs three of item 900.
      levels += str(id, " 1 ", type, " ", core, " 2 [[2,900,3]] [[1,5]]\n");
    }
    table("Item", items + "209 1 3 0 19\n900 1 0 0 1");
    table("SoulAttribute", levels);
    table("RuneAttribute", levels);
    // Both stores are full at four entries, whatever capacity a bag message names.
    table("BagLimit", "ID NumBase\n3 4\n5 4");
    // The pairs are a place and the player level that opens it. At level 50 the places 1, 2 and 7
    // are open and 3 stays shut.
    table("globalSetupText", "ID Param2\nSoulHole [[1,1],[2,1],[3,90],[7,1]]");
    for (auto key :
         {"DragSoul_Desc2", "DragSoul_Desc20", "DragSoul_Desc6", "DragSoul_Desc12", "fuwentext21",
          "fuwentext22"})
      text(key, key);
    SessionManager::beginSession();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 50});
  }
  // Fills a store and the bag of worn seals beside it. An item's uid equals its config id, so the
  // tests can look up a seal by its item number. Being in the worn bag doesn't yet give a seal a
  // place; the lists of souls and runes tell that.
  void bags(int64_t store, List<int64_t> loose, List<int64_t> worn) {
    msg::GS2U_item_bag_list all{{{store, 200, 0, {}}, {store + 1, 200, 0, {}}}};
    for (int64_t id : loose)
      all.m_bag_list[0].m_item_list.push_back({.m_id = id, .m_cfg_id = id, .m_amount = 1});
    for (int64_t id : worn)
      all.m_bag_list[1].m_item_list.push_back({.m_id = id, .m_cfg_id = id, .m_amount = 1});
    receive(all);
    tick();
  }
};

TEST_F(SealTests, SoulsTakeThePlaceOfTheirKind) {
  using SoulManager::souls;
  bags(3, {202, 203, 204}, {201});
  receive(msg::GS2U_SoulList{{}, {{201, 2}}});
  // 202 shares the type of the worn 201 and replaces it in place 2. 203 is of a new type and takes
  // the free place 1, and the core 204 goes to place 7.
  for (auto [id, position] : {std::pair{202, 2}, {203, 1}, {204, 7}}) {
    souls.wear(*souls.find(id));
    EXPECT_EQ(sent<msg::U2GS_SoulEquipOn>().m_position, position);
    // The answer names no seal, so 201 is still in place 2 for the next round.
    receive(msg::GS2U_SoulPosUpdate{});
  }
  // Drops the texts of the first half before the refusals are counted.
  floatTexts();

  // With 201 in the core's place both attempts fail, each with its own text: 202 shares its type
  // but is no core, and 204 finds its place taken by a seal of another type.
  receive(msg::GS2U_SoulList{{}, {{201, 7}}});
  souls.wear(*souls.find(202));
  souls.wear(*souls.find(204));
  EXPECT_EQ(floatTexts(), "DragSoul_Desc20|DragSoul_Desc2");
}

TEST_F(SealTests, TipsTellWhatOneGivesBesideTheWornOneOfItsKind) {
  using SoulManager::souls;
  bags(3, {202, 203}, {201});
  text("Seal_AtLevel", "{0}");
  text("BuffAttributeName1", "Life");
  Tips::showTips({.m_itemId = 202, .m_id = 202});
  EXPECT_EQ(read("GatherSoulTips", "TipsNode/Facts/1"), "1");
  EXPECT_EQ(read("GatherSoulTips", "TipsNode/Sections/0/Lines/0/Value"), "+5");
  EXPECT_TRUE(sees("GatherSoulTips", "TipsNode2/Worn"));
  // The level travels inside the link, as the player owns no such seal. SoulAttribute has no row
  // for level 2, so the 2 that shows can't come from there.
  const msg::SealLink link{{.m_uid = 999, .m_cfg_id = 203, .m_level = 2}, 203};
  Tips::showLinked(203, normalizedText(msg::SealLink::shape, &link, "return "));
  EXPECT_EQ(read("GatherSoulTips", "TipsNode/Facts/1"), "2");
  EXPECT_FALSE(sees("GatherSoulTips", "TipsNode2")) << "none of that kind is worn";
  Tips::showTips({.m_itemId = 209});
  EXPECT_TRUE(isOpen("ItemTips"));
}

TEST_F(SealTests, ADetourLeadsBackToTheSealAndThenToWhereThePlayerCameFrom) {
  using SoulManager::souls;
  table("Jump", "ID OpenAction Pram1\n1 182 0");
  opens({182});
  int64_t returns = 0;
  SoulManager::openScreen(2, [&] { ++returns; });
  // The way back is called at once if the screen can't open. The exchange resets the counter for
  // the second part, where one more call is expected.
  EXPECT_EQ(std::exchange(returns, 0), 1) << "nothing is worn that could grow";
  bags(3, {}, {201, 203});
  receive(msg::GS2U_SoulList{{}, {{201, 1}, {203, 2}}});
  souls.openMain([&] { ++returns; });
  tick();
  press("GatherSoulMainPanel", "Places/1");
  tick();
  // No item 900 is in the bag to pay for the step, which is when a player goes looking for it.
  press("GatherSoulLevelUpPanel", "LevelPage/Btn_Up");
  tick();
  ItemWayManager::go({.jumpId = 1});
  tick();
  EXPECT_FALSE(isOpen("GatherSoulMainPanel") || isOpen("GatherSoulLevelUpPanel"));
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  // The detour has to restore both panels, one above the other, along with the callback given to
  // openMain. Only closing the lower one calls it.
  press("GatherSoulLevelUpPanel", "Btn_Quit");
  press("GatherSoulMainPanel", "Btn_Quit");
  EXPECT_EQ(returns, 1);
}

TEST_F(SealTests, RunesGiveWayToBetterOnesOnly) {
  using RuneManager::runes;
  bags(5, {201, 204}, {202});
  receive(msg::GS2U_RuneList{{}, {{202, 1}}});
  // Both are of type 1, but 201 has quality 1 against the 3 of the worn 202. Unlike a soul's, a
  // rune's place isn't given up to a lesser one.
  runes.wear(*runes.find(201));
  runes.wear(*runes.find(204));  // no place is open yet
  EXPECT_EQ(floatTexts(), "fuwentext22|fuwentext21");
}

TEST_F(SealTests, OneWithoutARowStandsInNobodysWay) {
  using RuneManager::runes;
  // Replaces the fixture's items. 207 and 208 have no row in RuneAttribute and so no type; if two
  // missing types counted as equal, 208 would contend for place 1 instead of going to the free
  // place 2.
  table("Item", "ID DetailedType ItemType\n201 1 19\n202 1 19\n207 1 19\n208 1 19");
  // The player's value 122 is the number of rune places that are open.
  receive(msg::GS2U_VariantDataSet{valueOfPlayer, {{122, 2}}, {}});
  bags(5, {208}, {207});
  receive(msg::GS2U_RuneList{{}, {{207, 1}}});
  runes.wear(*runes.find(208));
  EXPECT_EQ(sent<msg::U2GS_RuneEquipOn>().m_position, 2);
}

TEST_F(SealTests, NewsOfRunesReachThoseThatThePlayerHolds) {
  using RuneManager::runes;
  bags(5, {202}, {201});
  // The player holds no rune 999, so this must pass without a text.
  receive(msg::GS2U_RunePosUpdate{{999, 3}});
  receive(msg::GS2U_RuneSeparateRet{});  // says nothing, as the screen is closed
  EXPECT_EQ(floatTexts(), "");
  receive(msg::GS2U_RunePosUpdate{{201, -1}});
  EXPECT_EQ(floatTexts(), "Put on.");
  // A position of -1 from the server is kept as 9.
  EXPECT_EQ(runes.find(201)->m_position, 9);
  // Moving from the worn bag to the store clears the position, with no further message about the
  // place.
  receive(msg::GS2U_item_bag_transfer{.m_bag_type = 6, .m_ids = {201}, .m_target_bag_type = 5});
  EXPECT_EQ(runes.find(201)->m_position, 0);
}

TEST_F(SealTests, APlaceOpensWhileTheScreenShows) {
  opens({137});
  RuneManager::openScreen();
  tick();
  EXPECT_TRUE(sees("RuneMainPanel", "Places/0/Lock"));
  receive(msg::GS2U_VariantDataSet{valueOfPlayer, {{122, 1}}, {}});
  // There is no tick in between: the open screen has to follow the value at once.
  EXPECT_FALSE(sees("RuneMainPanel", "Places/0/Lock"));
  EXPECT_TRUE(sees("RuneMainPanel", "Places/1/Lock"));
}

TEST_F(SealTests, ARuneFlashesInItsPlace) {
  opens({137});
  bags(5, {}, {201, 203});
  // 203 lies in the worn bag without a place, so the later update is news about it alone. Place 2
  // is index 1 on the screen.
  receive(msg::GS2U_RuneList{{}, {{201, 1}}});
  RuneManager::openScreen();
  tick();
  EXPECT_FALSE(sees("RuneMainPanel", "Places/0/Icon/UI_shanguang"));
  receive(msg::GS2U_RunePosUpdate{{203, 2}});
  tick();
  EXPECT_TRUE(sees("RuneMainPanel", "Places/1/Icon/UI_shanguang"));
  EXPECT_FALSE(sees("RuneMainPanel", "Places/0/Icon/UI_shanguang"));
}

TEST_F(SealTests, AFullBagMakesRoomIfThePlayerWantsIt) {
  using SoulManager::souls;
  PlayerPrefs::SetInt("SoulAutoResolveSetting_1", 1);
  // An empty list still tells that nothing was raised. Before it arrives nothing may be resolved.
  receive(msg::GS2U_SoulList{});
  bags(3, {201, 203, 900, 209}, {202});  // 900 is neither a seal nor a material
  // The request goes out a moment after the bag has changed, not with the change itself.
  tick(0.3);
  EXPECT_EQ(sent<msg::U2GS_SoulFade>().m_uids, (List<int64_t>{201, 209}));
  // The server hasn't removed anything yet, so the store still holds four entries and has no room
  // for 202.
  souls.takeOff(*souls.find(202));
  EXPECT_EQ(floatTexts(), "DragSoul_Desc6");
}

TEST_F(SealTests, WhatWasRaisedIsNotResolvedBeforeTheServerHasToldSo) {
  PlayerPrefs::SetInt("SoulAutoResolveSetting_1", 1);
  PlayerPrefs::SetInt("RuneAutoResolveSetting_1", 1);
  text("AutoExport1068", "makes room");
  // Lets the requests of the start go out and be forgotten, so that the silence checked below
  // means something.
  tick(6);
  forgetSent();
  bags(3, {201, 203, 204, 209}, {});
  tick(0.3);
  // Mail asks for room directly, without waiting for the bag to change, and has to respect the
  // same rule.
  SoulManager::makeRoomForMail();
  EXPECT_TRUE(sentNothing());
  // 201 has been raised to level 2 and is spared, though it would go if it were still at level 1.
  // That leaves the material.
  receive(msg::GS2U_SoulList{{{201, 2}}, {}});
  tick(0.3);
  EXPECT_EQ(sent<msg::U2GS_SoulFade>().m_uids, List<int64_t>{209});

  floatTexts();
  // Souls and runes each wait for their own list: the one that came for the souls says nothing
  // about runes.
  bags(5, {201, 203, 204, 209}, {});
  tick(0.3);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_RuneList{{{201, 2}}, {}});
  tick(0.3);
  EXPECT_EQ(sent<msg::U2GS_RuneFade>().m_uids, List<int64_t>{209});
  EXPECT_EQ(floatTexts(), "makes room") << "once";
}

TEST_F(SealTests, WhatIsTakenOffIsNotResolved) {
  PlayerPrefs::SetInt("SoulAutoResolveSetting_1", 1);
  PlayerPrefs::SetInt("RuneAutoResolveSetting_1", 1);
  receive(msg::GS2U_SoulList{});
  receive(msg::GS2U_RuneList{});
  for (int64_t store : {3, 5}) {
    bags(store, {202, 203, 204}, {201});
    tick(0.3);
    forgetSent();
    // The store is full again with 201, which would be resolved if it had come in any other way.
    // Both lists have been received, so waiting for them can't explain the silence.
    receive(msg::GS2U_item_bag_transfer{.m_bag_type = store + 1, .m_ids = {201}, .m_target_bag_type = store});
    tick(0.3);
    EXPECT_TRUE(sentNothing());
  }
}

TEST_F(SealTests, AFullBagIsToldOnlyWhenMoreComes) {
  opens({192});
  SoulManager::openScreen();
  tick();
  bags(3, {201, 202, 203, 204, 209}, {});
  EXPECT_EQ(floatTexts(), "DragSoul_Desc6");
  // The store goes from five entries to four, then three, and back to four. It is at its limit
  // again, but the seal only returned from being worn.
  receive(msg::GS2U_item_bag_change{.m_bag_type = 3, .m_capacity = 200, .m_delete_item_list = {209}});
  receive(msg::GS2U_item_bag_transfer{0, 3, {201}, 4});
  receive(msg::GS2U_item_bag_transfer{0, 4, {201}, 3});
  EXPECT_EQ(floatTexts(), "");
}

TEST_F(SealTests, OneComesApartOnlyOnceThePlayerAgrees) {
  bags(3, {201, 202}, {});
  SoulManager::souls.openMain({});
  tick();
  forgetSent();
  press("GatherSoulMainPanel", "Bag/1/Btn_Separate");
  EXPECT_TRUE(sentNothing());
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_SoulSeparate>().m_uid, 201) << "202 is the better one and stands first";
  receive(msg::GS2U_SoulSeparateRet{});

  press("GatherSoulMainPanel", "Bag/0/Btn_Separate");
  // The question for 202 is still open while the server puts it on. Whether it may come apart must
  // therefore be asked again when OK is pressed.
  bags(3, {201}, {202});
  forgetSent();
  press("NewConfirm", "OK");
  EXPECT_TRUE(sentNothing()) << "it is worn by now";
}

TEST_F(SealTests, ASecondTapPutsNothingBackOn) {
  bags(3, {203}, {201});
  receive(msg::GS2U_SoulList{{}, {{201, 1}}});
  SoulManager::souls.openMain({});
  tick();
  press("GatherSoulMainPanel", "Places/0/Btn_Off");
  EXPECT_EQ(sent<msg::U2GS_SoulEquipOff>().m_uid, 201);
  receive(msg::GS2U_SoulPosUpdate{});
  // The place is empty now and two seals are loose, so a tap on it would put one on.
  bags(3, {201, 203}, {});
  forgetSent();
  tapAgain("GatherSoulMainPanel", "Places/0");  // the place lies beneath the button that was pressed
  EXPECT_TRUE(sentNothing());
  // A press of its own does work, so only the second half of a double tap is ignored.
  press("GatherSoulMainPanel", "Places/0");
  sent<msg::U2GS_SoulEquipOn>();
}

TEST_F(SealTests, GrowWithWhatIsInTheBag) {
  using SoulManager::souls;
  opens({192});
  bags(3, {}, {201});
  EXPECT_FALSE(SoulManager::isRed());
  receive(msg::GS2U_item_bag_change{
      .m_bag_type = 1, .m_capacity = 9, .m_update_item_list = {{.m_id = 1, .m_cfg_id = 900, .m_amount = 3}}});
  EXPECT_TRUE(SoulManager::isRed());
  // Level 2 is the last one, so the three items no longer count for anything.
  receive(msg::GS2U_SoulUpdate{{{201, 2}}});
  EXPECT_FALSE(SoulManager::isRed());
  EXPECT_FALSE(souls.isNeverRaised(201));
}

// 11 and 12 share type 1, and 11 can advance to 12. It can be activated by two of 801 or one of
// 802, and renewed by group 1, 803 with 804, or by group 2, two of 804.
struct Guards : Game {
  Guards() {
    table("GuardBaseNew", "ID Type\n11 1\n12 1\n21 2");
    table(
        "EquipGhostNew",
        "ID Type ActivationItem ActivationShow CoinCost CoinShow AdvancedItem AdvancedTarget\n"
        "11 1 [[801,2],[802,1]] [[801,2]] [[1,1,803,1],[1,2,804,1],[2,1,804,2]] 2 [[806,1]] 12\n"
        "12 1 [] [] [] 0 [] 0\n21 2 [[805,1]] [[805,1]] [] 0 [] 0");
    SessionManager::beginSession();
  }
  // Sets the amount to the given count. The uid equals the item's id, so a second call for the
  // same item doesn't make another stack.
  void own(int64_t itemId, int64_t count) {
    receive(msg::GS2U_item_bag_change{
        .m_bag_type = 1,
        .m_capacity = 9,
        .m_update_item_list = {{.m_id = itemId, .m_cfg_id = itemId, .m_amount = count}}});
  }
};

TEST_F(Guards, OneOfEachTypeIsShown) {
  EXPECT_EQ(GuardianManager::guardsInOrder(), (List<int64_t>{11, 21}));
  // The first list has the guardians held now, with the time they end, and the second those ever
  // owned. For its type 12 is shown in place of 11, as it is held.
  receive(msg::GS2U_sendGuardList{{{12, 0}}, {12}});
  EXPECT_EQ(GuardianManager::guardsInOrder(), (List<int64_t>{12, 21}));
  receive(msg::GS2U_sendGuardList{{{21, 0}}, {12, 21}});
  // 12 has run out and its type falls back to 11, although 12 was owned once. The guardian that is
  // held comes first.
  EXPECT_EQ(GuardianManager::guardsInOrder(), (List<int64_t>{21, 11}));
  EXPECT_TRUE(GuardianManager::hasEverOwned(12));
}

TEST_F(Guards, TakeWhatIsAtHand) {
  EXPECT_FALSE(GuardianManager::activationChoice(11).isAffordable);
  GuardianManager::activateGuard(11);
  tick();
  EXPECT_EQ(floatTexts(), "No shop sells the item 801");
  EXPECT_FALSE(isOpen("GainWayPanel")) << "the player hasn't asked for it";
  own(802, 1);
  GuardianManager::activateGuard(11);
  EXPECT_EQ(sent<msg::U2GS_activeGuard>().m_item_id, 802);
  EXPECT_EQ(GuardianManager::guardToActivate(802), 11);
  own(803, 1);
  EXPECT_EQ(GuardianManager::renewalChoice(11).group, 1);  // the player already has its main item
  // Group 1 can be paid with one each of 803 and 804, and so could group 2. The choice stays with
  // 1, although CoinShow names 2.
  own(804, 2);
  EXPECT_TRUE(GuardianManager::renewalChoice(11).isAffordable);
  GuardianManager::renewGuard(11);
  GuardianManager::renewGuard(11);  // pressed twice
  EXPECT_EQ(sent<msg::U2GS_renewGuard>().m_cost_group_id, 1);
  EXPECT_TRUE(sentNothing());
}

TEST_F(Guards, AQuestionLeadsBackToWhereThePlayerCameFrom) {
  int64_t returns = 0;
  const auto back = [&] { ++returns; };
  GuardianManager::openGuardOfType(back);
  EXPECT_EQ(std::exchange(returns, 0), 1) << "they are locked";
  opens({154});
  // Opening the function isn't enough: its switch has to be on as well.
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{144}}});
  own(804, 2);
  receive(msg::GS2U_sendGuardList{{{11, 10}}, {11, 12, 21}});
  // The last argument chooses what opens above the guardians: 1 the advance, 2 the renewal and 4
  // the question about an ended one.
  GuardianManager::openGuard(back, 11, 2);
  tick();
  receive(msg::GS2U_guardExpirePush{21});  // concerns another guardian than the screen
  EXPECT_TRUE(isOpen("GuardRenewalPanel"));
  press("GuardRenewalPanel", "Btn_Quit");
  EXPECT_EQ(returns, 1);
  GuardianManager::openGuard(back, 21, 4);
  tick();
  // The activation settles the question, so the panel closes by itself and takes the way back
  // without a press.
  receive(msg::GS2U_activeGuardResult{0, 21});
  EXPECT_FALSE(isOpen("GuardExpirePanel"));
  EXPECT_EQ(returns, 2);
  GuardianManager::openGuard(back, 12, 4);  // no item activates this guardian, so there is nothing to ask
  tick();
  EXPECT_TRUE(isOpen("GuardMainPanel"));
}

TEST_F(Guards, StayForGoodForTheirTypesPriceAndAwakenUpToItsLastRow) {
  table("GuardUnlock", "ID ForeverCost\n1 [901,3]\n2 []");
  table("GuardAwaken", "Type AwLevel AwakenConsume\n1 1 [[902,1]]\n1 2 [[902,1]]\n2 1 [[903,1]]");
  opens({154});
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{144}}});
  forgetSent();
  // The fields are id, end and awakening. The end lies far ahead, so both count as held, but not
  // for good.
  receive(msg::GS2U_sendGuardList{{{12, INT64_C(1) << 40, 1}, {21, INT64_C(1) << 40}}, {12, 21}});
  EXPECT_TRUE(GuardianManager::foreverCost(21).empty());
  own(902, 1);
  // 902 would pay for the second awakening of 12, but awakening belongs to function 365, which is
  // still locked.
  EXPECT_FALSE(GuardianManager::isAnyRed());
  opens({365});
  EXPECT_TRUE(GuardianManager::isAnyRed());
  GuardianManager::openGuard({}, 12);
  tick();
  press("GuardMainPanel", "Btn_Forever");
  own(901, 3);
  tick();
  press("GuardForeverPanel", "Btn_Yes");
  press("GuardForeverPanel", "Btn_Yes");
  // Keeping one for good goes through the renewal request, with 0 in place of a cost group. The
  // second press must not send it again.
  EXPECT_EQ(sent<msg::U2GS_renewGuard>().m_cost_group_id, 0);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_renewGuard{.m_result = 5});
  EXPECT_TRUE(isOpen("GuardForeverPanel")) << "the player may try again";
  // An end of 0 means for good, so there is no price left. Awakening 2 is the last row of type 1.
  receive(msg::GS2U_sendGuardList{{{12, 0, 2}}, {12, 21}});
  EXPECT_TRUE(GuardianManager::foreverCost(12).empty());
  EXPECT_TRUE(GuardianManager::nextAwakening(12).isFull());
}

TEST_F(Guards, WhoeverTurnsToAnotherTypeStillFindsTheWayHome) {
  opens({154});
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 50, .m_guard_id = 11});
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{144}}});
  int64_t returns = 0;
  GuardianManager::openGuard([&] { ++returns; });
  tick();
  press("GuardMainPanel", "Btn_Switch");
  tick();
  // The other type opens the same panel anew, so the callback given at the first opening has to be
  // handed on.
  press("NewConfirm", "See");
  tick();
  press("GuardMainPanel", "Btn_Quit");
  EXPECT_EQ(returns, 1);
}

TEST_F(Guards, WhoeverIsSentElsewhereComesBackToTheQuestionToo) {
  table("Jump", "ID OpenAction Pram1\n1 182 0");
  opens({154, 220, 182});
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_level = 50});
  receive(msg::GS2U_ActivityOpenList{.m_activity_list = {{144}}});
  receive(msg::GS2U_sendGuardList{{{11, INT64_C(1) << 40}}, {11}});
  GuardianManager::openGuard({}, 11, 1);
  tick();
  // Advancing 11 costs one of item 806, which the player doesn't have.
  press("GuardAdvancePanel", "Btn_Yes");
  tick();
  ItemWayManager::go({.jumpId = 1});
  tick();
  EXPECT_FALSE(isOpen("GuardMainPanel") || isOpen("GuardAdvancePanel"));
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(isOpen("GuardMainPanel") && isOpen("GuardAdvancePanel"));
}

}  // namespace
