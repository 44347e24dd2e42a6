/*
 * Checks the rules for gods, scrolls and god equipment, partly by asking the manager directly and
 * partly through its screens. The fixtures lay tables and open features; server messages then say
 * what the player has, and own sets the amount of an item. Nothing is known before the server has
 * spoken: GS2U_DragonUpdate tells of gods, GS2U_DragonEqUpdate of scrolls and equipment, and an
 * empty message means that the player has none. Costs, dots and attributes are then worked out
 * from these records, the tables and the bag together.
 */
#include "features/gods/DragonGodManager.h"

#include "core/Module.h"
#include "headless/GameStates.h"
#include "schema/ItemBagMessage.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

using namespace DragonGodManager;

namespace {

using enum GodDot;

constexpr int64_t claw = 902, scales = 903, crystal = 904, egg = 905;
constexpr int64_t ember = 10, frost = 20, moss = 21, scroll = 30, saddle = 40;

struct DragonGods : InGame {
  // Ember is gathered from two pieces, one of item 901 and four of 902. Coal has Open 0 and stays
  // hidden until the server sends a record of it. The saddle belongs to ember through its Belong
  // of 10.
  DragonGods() {
    table(
        "DragonBaseNew",
        "ID Type Open Activation Consume Artifact Attribute Attribute2 Rank Evaluate Belong Name "
        "GodCinematicsResName\n"
        "10 1 1 1 [[901,1],[902,4]] [[901],[902]] [[1,5]] [[1,100]] 1 7 0 Ember ember_film\n"
        "11 1 0 1 [[901,1]] [[901]] [] [[1,10]] 2 7 0 Coal coal_film\n"
        "20 2 1 2 [[904,2]] [] [] [[1,30]] 1 7 0 Frost frost_film\n"
        "21 2 1 2 [[904,9]] [] [] [[1,30]] 2 7 0 Moss moss_film\n"
        "30 3 1 2 [[904,1]] [] [] [[1,30]] 1 7 0 Tides tides_film\n"
        "40 4 1 0 [[904,1]] [] [] [[1,30]] 1 7 10 Saddle saddle_film");
    // A level takes 250 points and a scale gives 100, so three presses make a whole level. Each
    // press adds AddClickAttr at once, and the level itself replaces one AttrAdd by the next.
    table(
        "DragonLevelNew",
        "ID MaxLv ShowStairs Exp NeedItem AttrAdd AddClickAttr\n"
        "1 3 1 250 [[903,1]] [[1,10]] [[1,1]]\n2 3 1 250 [[903,1]] [[1,20]] [[1,1]]\n"
        "3 3 2 0 [[903,1]] [[1,40]] []");
    table("DragonItemNew", "ID AddExp\n903 100");
    table(
        "DragonStarNew",
        "ID Star StarMax NeedItem AttrIncrease AttrAdd Evaluate\n"
        "10 0 1 [[904,1]] 0 [] 0\n10 1 1 [] 10000 [[1,3]] 4");
    // LevelMax gives the highest level before and after the rebirth, 2 and 3. Condition asks for
    // level 2 and star 1, and the price is one egg.
    table("ReelReincarnation", "ID LevelMax Condition Consume\n10 [2,3] [[1,1,2],[1,2,1]] [[0,905,1]]");
    table("ReelAwakenNew", "ID Level LvMax NeedItem\n30 0 1 [[904,3]]\n30 1 1 []");
    table("ArmsAwakenNew", "ID Level LvMax NeedItem\n40 0 1 [[904,3]]\n40 1 1 []");
    opens({144, 146, 147, 148, 155});
  }
  void has(List<msg::DragonGodRecord> gods) { receive(msg::GS2U_DragonUpdate{gods}); }
  // In the mask, bit n - 1 stands for piece n, so 1 means the first piece and 2 the second.
  static msg::DragonGodRecord god(int64_t id, int64_t level = 1, int64_t star = 0, int64_t mask = 0) {
    return {.m_id = id, .m_level = level, .m_star = star, .m_active_mask = mask};
  }
};

TEST_F(InGame, ADungeonThatHasToBeClearedForAGodIsNamed) {
  table("DragonBaseNew", "ID Type Open Activation Consume Name\n30 3 1 3 [[2510002,1]] Tides");
  table("DungeonBaseNew", "ID DungeonName\n2510001 Grotto\n2510002 Crypt");
  receive(msg::GS2U_DragonEqUpdate{});
  // The cost names a dungeon instead of an item. The reason has to carry the dungeon's name from
  // its own table.
  EXPECT_EQ(nextRaise(Step::activate, scroll).why, "Crypt has to be cleared first.");
}

TEST_F(DragonGods, AreGatheredPieceByPiece) {
  EXPECT_FALSE(find(ember));  // the server hasn't told about gods yet
  has({god(ember, 1, 0, 1)});
  EXPECT_TRUE(find(ember)->hasPiece(1));
  // Piece 65 would need a shift by 64, beyond the width of the mask. It has to read as missing and
  // must not wrap around to piece 1, which is there.
  EXPECT_FALSE(find(ember)->hasPiece(2) || find(ember)->hasPiece(65));
  own(claw, 3);
  EXPECT_FALSE(hasRedDot(gatherDot, ember));
  own(claw, 4);
  EXPECT_TRUE(hasRedDot(gatherDot, ember));
  takeStep(Step::activate, ember);
  EXPECT_EQ(sent<msg::U2GS_DragonActiveArti>().m_index, 2);
  receive(msg::GS2U_DragonActiveArtiRet{0, ember, 2});
  // There is no piece 99, so this answer must change nothing. With pieces 1 and 2 in place the
  // same step then wakes the god instead of asking for another piece.
  receive(msg::GS2U_DragonActiveArtiRet{0, ember, 99});
  takeStep(Step::activate, ember);
  EXPECT_EQ(sent<msg::U2GS_DragonAwake>().m_d_id, ember);

  EXPECT_FALSE(maySeeGod(11));
  has({god(11, 1, 0, 2)});
  EXPECT_TRUE(maySeeGod(11));
}

TEST_F(Game, GodsAreListedByTheirKinds) {
  table("DragonBaseNew", "ID Type\n5 1\n3 1\n20 4\n9 1\n7 5\n");
  // The gods keep the order of the table; they aren't sorted by id.
  EXPECT_EQ(allOf(mainGod), (List<int64_t>{5, 3, 9}));
  EXPECT_EQ(typeOf(20), godEquipment);
  // Type 5 is no kind of god. It is logged and read as 0, and the other rows stay usable.
  EXPECT_EQ(typeOf(7), 0);
  EXPECT_TRUE(allOf(5).empty());
  EXPECT_TRUE(logged("Error:DragonBaseNewData is error, please check.:5"));
}

TEST_F(DragonGods, ARiseIsCelebratedOnceItIsKnown) {
  has({god(ember)});
  own(crystal);
  openGods(mainGod);
  tick();
  takeStep(Step::star, ember);
  // The answer to the step carries no star, so there is nothing to show until the god's new record
  // follows.
  receive(msg::GS2U_DragonAddStarRet{});
  tick();
  EXPECT_FALSE(isOpen("CommonArrivedPanel")) << "the god itself comes later";
  has({god(ember, 1, 1)});
  tick();
  EXPECT_TRUE(isOpen("CommonArrivedPanel"));
  press("CommonArrivedPanel", "CloseBtn");
  // Only the level has grown here. The star is the same as before, so nothing is celebrated.
  has({god(ember, 2, 1)});
  tick();
  EXPECT_FALSE(isOpen("CommonArrivedPanel"));
}

TEST_F(InGame, WhoHasNoDragonGodReadsOnlyThat) {
  // The table has no rows at all, and the screen still has to open.
  table("DragonBaseNew", "ID");
  opens({144, 146, 147, 148, 155});
  openGods(mainGod);
  tick();
  EXPECT_TRUE(sees("DragonGodHeroPanel", "Nobody"));
  for (auto part : {"BattleValue", "Highest", "Gather", "Gathered"})
    EXPECT_FALSE(sees("DragonGodHeroPanel", part)) << part;
}

TEST_F(InGame, AGodDoesNotStandAmongThoseOfAnotherKind) {
  table("DragonBaseNew", "ID Type Open Activation\n10 1 1 1");
  opens({144, 146, 147, 148, 155});
  receive(msg::GS2U_DragonUpdate{{{.m_id = 10, .m_level = 1}}});
  openGods(mainGod);
  tick();
  EXPECT_NE(headless::show().find("<dragon 10>"), std::string::npos);
  openGods(secondGod);
  tick();
  EXPECT_TRUE(sees("DragonGodHeroPanel", "Nobody"));
  // Ember's figure was standing in the scene a moment ago and has to be cleared away, not only
  // covered by the text.
  EXPECT_EQ(headless::show().find("<dragon"), std::string::npos) << "there are none of this kind";
  openGods(mainGod);
  tick();
  EXPECT_NE(headless::show().find("<dragon 10>"), std::string::npos);
}

TEST_F(DragonGods, TheWayBackSurvivesADetour) {
  int back = 0;
  has({god(ember), god(frost)});
  receive(msg::GS2U_DragonEqUpdate{});
  // Moss is chosen although the player doesn't have it yet. It joins during the detour, so the
  // screen has to come back with its levels instead of what is missing.
  openGods(secondGod, 0, moss, [&] { ++back; });
  tick();
  press("DragonGodHeroPanel", "Btn_Equipment");
  tick();
  EXPECT_FALSE(isOpen("DragonGodHeroPanel"));
  has({god(moss)});
  press("DragonGodEquipPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(sees("DragonGodHeroPanel", "Level") && !sees("DragonGodHeroPanel", "Gather"))
      << "it was called";
  EXPECT_EQ(read("DragonGodHeroPanel", "Name"), "Moss") << "the god that was chosen";
  press("DragonGodHeroPanel", "Btn_Quit");
  // The screen closed for the detour as well, but that must not count as leaving: the way back is
  // called once, at the end.
  EXPECT_EQ(back, 1);
}

struct Scrolls : InGame {
  // The tables go to the base class as a function, because the body of this constructor runs only
  // after the whole of the base has been built.
  Scrolls()
      : InGame(80, [] {
          table("Item", "ID ItemType BagType Name\n30 39 1 Tides\n31 39 1 Storms");
          table(
              "DragonBaseNew",
              "ID Type Open Activation Recount Name\n30 3 1 2 [] Tides\n31 3 1 2 [[904,2]] Storms");
        }) {}
};

TEST_F(Scrolls, AreBrokenDownOnlyIfTheyGiveSomething) {
  opens({144, 146, 147, 148, 155});
  // The player has an item of both scrolls, but Tides has an empty Recount and would give nothing.
  // Storms gives two crystals and stands alone in the grid.
  own(30);
  const int64_t storms = own(31);
  receive(msg::GS2U_DragonEqUpdate{{{31, 1}}});
  openGods(godScroll);
  tick();
  press("DragonGodHeroPanel", "Btn_Split");
  tick();
  EXPECT_FALSE(sees("DragonGodSplitPanel", "Grid/1"));
  press("DragonGodSplitPanel", "Grid/0/Icon/UIItem/Image1");
  press("DragonGodSplitPanel", "Btn_Resolve");
  EXPECT_EQ(sent<msg::U2GS_DragonEqSplit>().m_uids, List<int64_t>{storms});
}

TEST_F(Scrolls, TellTalentsWhatTheyTeach) {
  table("ReelAwakenNew", "ID Level Skill SkillLv\n30 1 [1,700,4] 1\n31 2 [2,800,5] 3");
  opens({144, 146, 147, 148, 155});
  receive(msg::GS2U_DragonEqUpdate{{{.m_id = 31, .m_awaken_lv = 2}}});
  // Each skill comes as a list. Entry 1 is the skill, entry 2 the last number of the table's
  // Skill, entry 3 whether it is owned, and entry 5 the scroll and its awakening level, joined as
  // in 31_2.
  const Value told = callFeature("DragonGodPanelManager.GetDragonMDSkillStatus");
  std::string skills;
  for (const Value& skill : told.list())
    skills +=
        str(skill.list()[1].whole(), " at ", skill.list()[2].whole(),
            skill.list()[3].truth() ? " owned " : " ", skill.list()[5].text(), "; ");
  EXPECT_EQ(skills, "700 at 4 30_1; 800 at 5 owned 31_2; ");
}

TEST_F(DragonGods, ANewOneFightsAtOnceUnlessThePlayerIsTransformed) {
  has({});
  headless::scene().transformed = true;
  // The god is the player's even so; only the order to fight is held back, and a text says why.
  receive(msg::GS2U_DragonAwakeRet{0, 11});
  EXPECT_EQ(floatTexts(), "It joins you once you look like yourself again.");
  headless::scene().transformed = false;
  receive(msg::GS2U_DragonAwakeRet{0, ember});
  EXPECT_EQ(sent<msg::U2GS_DragonSetBattle>().m_id, ember);
  // The answer alone makes the god known, without waiting for another update.
  EXPECT_TRUE(owned(ember));
}

TEST_F(DragonGods, ALevelTakesPressesAndItsDotStandsForAllOfThem) {
  has({god(ember)});
  own(scales, 2);
  // One scale pays for a press, so the step is possible. The dot waits for a whole level: 250
  // points at 100 each need three scales, and there are two.
  EXPECT_TRUE(nextRaise(Step::level, ember).can());
  EXPECT_FALSE(hasRedDot(riseDot, ember));
  EXPECT_EQ(gain(Step::level, ember).after[1] - gain(Step::level, ember).now[1], 1);
  // Three presses add 1 each, and the change from level 1 to level 2 adds 20 - 10.
  EXPECT_EQ(gain(Step::level, ember, true).after[1] - gain(Step::level, ember, true).now[1], 3 + 10);
  EXPECT_EQ(nextWholeLevel(ember).costs[0].count, 3);
  own(scales, 3);
  EXPECT_TRUE(hasRedDot(riseDot, ember));

  has({god(ember, 2)});  // at level 2 it has to be reborn before it can go on
  EXPECT_FALSE(hasRedDot(riseDot, ember));
  own(egg);
  EXPECT_FALSE(hasRedDot(riseDot, ember));  // a rebirth also needs a star
  has({god(ember, 2, 1)});
  EXPECT_TRUE(hasRedDot(riseDot, ember));
  has({god(ember, 3, 1)});
  EXPECT_FALSE(hasRedDot(riseDot, ember));  // level 3 is the highest
  // Three scales are still in the bag, so it is the level and not the price that stops the step.
  EXPECT_FALSE(nextRaise(Step::level, ember).can());
}

TEST_F(DragonGods, WhatARebirthGivesCountsFromThenOn) {
  // Replaces the table of rebirths, so that one adds 6 to the attribute and nothing else differs
  // between the two gods that are compared.
  table("ReelReincarnation", "ID AttrAdd\n10 [[1,6]]");
  const double now = attributes({god(ember, 2)})[1];
  auto reborn = god(ember, 2);
  reborn.m_is_rein = 1;
  EXPECT_EQ(attributes({reborn})[1], now + 6);
  // Before the first update an unknown god looks like a missing one, so no gain may be promised
  // yet.
  EXPECT_EQ(gain(Step::activate, ember).after[1], 0) << "nobody has told of it";
  has({});
  EXPECT_EQ(gain(Step::activate, ember).after[1], attributes({god(ember)})[1]) << "its first level, too";
  const double grown = fullyGrownAttributes(ember)[1];
  has({reborn});
  // What the god could become has to include a rebirth that has happened. Otherwise the present
  // value could rise above the highest one.
  EXPECT_EQ(fullyGrownAttributes(ember)[1], grown + 6) << "or it could be worth more than that";
}

TEST_F(DragonGods, WhoHasToBeBornAnewLightsThatButtonAlone) {
  // Level 2 is the highest before a rebirth, and both its conditions are met. The nine scales
  // can't be used until then, so the button for levels must stay dark.
  has({god(ember, 2, 1)});
  own(scales, 9);
  own(egg);
  openGods(mainGod);
  tick();
  auto isLit = [](std::string_view button) {
    const std::string shown = headless::show();
    // Looks for the mark right behind the button's caption, as a dot elsewhere on the screen
    // proves nothing.
    return shown.find(str("[", button, "] (!)")) != shown.npos;
  };
  EXPECT_TRUE(isLit("Be born anew"));
  EXPECT_FALSE(isLit("Raise it"));
}

TEST_F(InGame, ADamagedGodLeavesTheOthersTheirDots) {
  // The first cost lacks its amount. That god is skipped with an entry in the log, and the search
  // goes on to the next one.
  table("DragonBaseNew", "ID Type Open Activation Consume\n10 1 1 2 [[901]]\n11 1 1 2 [[901,1]]");
  receive(msg::GS2U_DragonUpdate{});
  own(901);
  EXPECT_EQ(firstRed(mainGod, gatherDot), 11);
  EXPECT_TRUE(logged("entry -1 of a list of 1"));
}

TEST_F(DragonGods, DotsStandWhereThePlayerCanDoSomething) {
  has({god(ember), god(frost)});
  receive(msg::GS2U_DragonEqUpdate{});
  EXPECT_TRUE(hasRedDot(lentSkillDot, ember));  // frost can lend its skill
  // One crystal pays for the star, the scroll and the saddle, which cost one each, but not for
  // moss, which costs nine.
  own(crystal, 1);
  EXPECT_TRUE(hasRedDot(starDot, ember));
  EXPECT_TRUE(hasRedDot(gatherDot, scroll));
  EXPECT_TRUE(hasRedDot(godEquipmentDot, saddle));
  EXPECT_FALSE(hasRedDot(gatherDot, moss));
  // Both are owned now, so their dots stand for the next awakening, which costs three crystals
  // instead of one.
  receive(msg::GS2U_DragonEqUpdate{{{.m_id = scroll}, {.m_id = saddle}}});
  EXPECT_FALSE(hasRedDot(scrollAwakenDot, scroll) || hasRedDot(godEquipmentDot, saddle));
  own(crystal, 3);
  EXPECT_TRUE(hasRedDot(scrollAwakenDot, scroll) && hasRedDot(godEquipmentDot, saddle));
  receive(msg::GS2U_DragonEqUpdate{{{.m_id = scroll, .m_awaken_lv = 1}}});
  // Level 1 is the last in the table, so the three crystals no longer matter.
  EXPECT_FALSE(hasRedDot(scrollAwakenDot, scroll));
}

TEST_F(DragonGods, EquipmentWaitsForItsGod) {
  has({});
  receive(msg::GS2U_DragonEqUpdate{});
  own(crystal, 1);
  // The crystal would pay for the saddle, but ember, to whom it belongs, is missing.
  EXPECT_FALSE(hasRedDot(godEquipmentDot, saddle));
}

TEST_F(DragonGods, WhatOthersAskOfThem) {
  has({god(ember, 2, 1), god(11, 1, 3), god(frost)});
  // Each main god counts one more than its stars: ember 1 + 1 and coal 3 + 1. Frost is of another
  // kind.
  EXPECT_EQ(mainGodStars(), 2 + 4);
  // Ember gives 100 and 20 for level 2, coal 10 and 10 for level 1. Stars and ember's extra 5 are
  // left out here.
  EXPECT_EQ(attributesBehind(509)[1], 100 + 20 + 10 + 10);
  EXPECT_EQ(attributesBehind(510)[1], 30 + 10);
  // All parts of ember together: 100 and 5 of its own, 20 for level 2, and from the star 3 plus
  // the level's 20 once more, as 10000 stands for the whole.
  EXPECT_EQ(attributes(*owned(ember))[1], 100 + 5 + 20 + (3 + 20));
  EXPECT_EQ(callFeature("DragonGodPanelManager.GetDragon1StarEvaluate").whole(), 4);
  // The levels of the main gods are added up, 2 + 1.
  EXPECT_EQ(callFeature("DragonGodPanelManager.GetDragon1LevelEvaluate").whole(), 3);
  EXPECT_EQ(listedGods(secondGod), (List<int64_t>{frost, moss}));
}

TEST_F(DragonGods, ACardFromTheBagWakesItsGod) {
  table("Item", "ID UseType UseParam1\n906 41 20");
  has({});
  const int64_t card = own(906);
  // The card leads to the screen of its god, frost, and is used from there under the id of the
  // piece, not of the item.
  useActivationCard({.m_id = card, .m_cfg_id = 906, .m_amount = 1});
  tick();
  EXPECT_EQ(read("DragonGodHeroPanel", "Name"), "Frost");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, card);
  receive(msg::GS2U_UseItem{.m_itemDBID = card, .m_itemDataID = 906});
  tick(1);
  forgetSent();
  // Coming back opens the screen anew with what it had been called for. The card is used up by
  // then, so using it must not be repeated.
  onADetour([this] {  // the player goes elsewhere, and comes back
    openGods(mainGod, 0, ember);
    tick();
  });
  tick(2);
  EXPECT_TRUE(sentNothing()) << "neither another card nor a level";
}

TEST_F(DragonGods, TheCardOfANewOneKeepsTheWayBack) {
  has({});
  int returns = 0;
  openGods(mainGod, 99, ember, [&] { ++returns; });
  tick();
  // The god wakes while its screen is open. The film may be asked for only once, though both the
  // answer and the screen know of the new god.
  receive(msg::GS2U_DragonAwakeRet{0, ember});
  EXPECT_EQ(std::ranges::count(headless::scene().hostRequests, "PlayCinematicIn ember_film God"), 1);
  press("DragonsCardPanel", "Btn_Quit");
  tick();
  EXPECT_TRUE(sees("DragonGodHeroPanel", "Level/Btn_Up"));  // a new god begins with its levels
  press("DragonGodHeroPanel", "Btn_Quit");
  // The card lay over the screen in between and must neither lose the way back nor call it itself.
  EXPECT_EQ(returns, 1);
}

TEST_F(DragonGods, OtherFeaturesLeadToWhatGrows) {
  has({god(ember)});
  receive(msg::GS2U_DragonEqUpdate{});
  constexpr int64_t pets = 2, equipment = 7;
  // Pets aren't open, so the call ends in a text and no screen appears. Equipment takes the id of
  // the piece to be shown as its second value.
  callFeature("DragonGodPanelManager.GotoPanel", {pets, 1});
  EXPECT_EQ(floatTexts(), "Pets open at level 5.");
  callFeature("DragonGodPanelManager.GotoPanel", {equipment, saddle});
  tick();
  EXPECT_EQ(read("DragonGodEquipPanel", "Name"), "Saddle");
}

struct Gear : DragonGods {
  static constexpr int64_t fang = 950, blessed = 951;
  Gear() {
    table("Item", "ID UseType\n950 73\n951 73");
    table("DragonWeapon", "ID Type IfBless DragonHave\n950 1 0 10\n951 1 1 10");
    // Coal's place asks for a blessed weapon of type 1 on god 10 and for two crystals. Ember's
    // place has no price of its own but names coal, 11, as the god whose places come first.
    table(
        "DragonEquip",  // ember's places open after coal's, whose first one needs ember's blessed weapon
        "ID Type NeedCondition1 NeedCondition2 NeedCondition3\n10 1 [] [] 11\n11 1 [10,1,1] [904,2] 0");
    opens({144, 505, 506});
    for (int64_t activity : {503, 504}) ServerSwitchManager::setSwitch(activity, true);
    has({god(ember)});
  }
  void wears(int64_t weapon) { receive(msg::GS2U_dg_weapon_push_info{{{ember, weapon}}}); }
};

TEST_F(Gear, TheFirstWeaponIsLookedAtAndTheNextOnesAreWornAtOnce) {
  const int64_t first = own(fang);
  forgetSent();
  useWeapon({.m_id = first, .m_cfg_id = fang});
  tick();
  tick();  // the gods' screen opens, and then the choice of weapons
  // Using the weapon from the bag only leads to the choice. The request goes out when the player
  // picks it there.
  EXPECT_TRUE(sentNothing());
  press("DragonGodNewWeaponSelectPanel", "List/0");
  EXPECT_EQ(sent<msg::U2GS_dg_weapon_equip>().m_eq_uid_list, List<int64_t>{first});
}

TEST_F(Gear, OnlyMainGodsHaveThem) {
  has({god(frost)});
  openGods(mainGod, 3, ember);
  tick();
  EXPECT_TRUE(sees("DragonGodHeroPanel", "Weapons/Slots"));
  // Page 3 shows the weapons, which second gods don't have. The change of kind has to fall back to
  // the levels instead of leaving an empty page.
  press("DragonGodHeroPanel", "Types/btn_2");
  EXPECT_FALSE(sees("DragonGodHeroPanel", "Weapons/Slots"));
  EXPECT_TRUE(sees("DragonGodHeroPanel", "Level/Btn_Up"));
}

TEST_F(Gear, TheirDotGoesOutOnceTheyWereSeen) {
  // The dot is lit without any weapon, simply because the page hasn't been seen. Afterwards it
  // depends on weapons that are better than the one worn.
  EXPECT_TRUE(hasRedDot(godWeaponDot, ember));
  markWeaponsSeen(ember);
  EXPECT_FALSE(hasRedDot(godWeaponDot, ember));
  const int64_t weapon = own(fang);
  EXPECT_TRUE(hasRedDot(godWeaponDot, ember));
  wears(weapon);
  EXPECT_FALSE(hasRedDot(godWeaponDot, ember));
  // Ember wears the plain weapon already, so only a better one, the blessed, lights the dot again.
  own(blessed);
  EXPECT_TRUE(hasRedDot(godWeaponDot, ember));
}

TEST_F(Gear, HolyPlacesAskForABlessedWeaponForOreAndForTheGodBefore) {
  constexpr int64_t coal = 11;
  has({god(ember), god(coal)});
  own(crystal, 2);
  // Two crystals are there from the start, so the refusals here come from the weapon alone: first
  // none, then one that isn't blessed.
  EXPECT_FALSE(nextHoly(coal, 1).allowed);
  wears(own(fang));
  EXPECT_FALSE(nextHoly(coal, 1).allowed);
  wears(own(blessed));
  EXPECT_TRUE(hasRedDot(holyPlaceDot, coal));
  own(crystal, 1);
  // The place stays allowed with one crystal, since that tells only of the conditions. The dot
  // also asks whether the price of two can be paid.
  EXPECT_TRUE(nextHoly(coal, 1).allowed);
  EXPECT_FALSE(hasRedDot(holyPlaceDot, coal));

  // Seven places of coal are open, but the first is missing, so ember's stay closed. The last
  // number alone would say that coal was done.
  receive(msg::GS2U_dg_eq_pos_push_info{{{coal, {2, 3, 4, 5, 6, 7, 8}}}});
  EXPECT_FALSE(hasRedDot(holyPlaceDot, ember));
  receive(msg::GS2U_dg_eq_pos_push_info{{{coal, {1, 2, 3, 4, 5, 6, 7, 8}}}});
  // The same place is reported twice, by the news and by the answer. The second report must not
  // spoil the full set.
  receive(msg::GS2U_dg_eq_pos_eq_active_ret{0, coal, 1});  // the news has told of this place already
  EXPECT_TRUE(hasRedDot(holyPlaceDot, ember));
}

TEST_F(Gear, TheSkillOfASuitShowsWhereItIsLearnt) {
  table("DragonCombo", "Group Suit\n10 2\n10 4");
  openGods(mainGod, 4, ember);
  tick();
  // The answer names the suit by its size, 4, which is the second row of the table and so stands
  // at position 1. Taking the size for a position would miss it.
  receive(msg::GS2U_dg_eq_pos_skill_active_ret{0, ember, 4});
  EXPECT_TRUE(sees("DragonGodHeroPanel", "Suits/1/Fx_UI_shengji_success"));
  EXPECT_FALSE(sees("DragonGodHeroPanel", "Suits/0/Fx_UI_shengji_success"));
}

}  // namespace
