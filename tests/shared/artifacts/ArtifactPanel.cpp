/*
 * Tests artifacts from the records that bring them to the panel that changes them: who wears them,
 * what refining costs, and how gems and emblems get into their slots. The fixture writes small
 * tables and has helpers that play the server's records. A test presses buttons, looks at the
 * request that was sent, and then plays the answer, since the state changes with the records.
 * Several tests send an answer late, refuse a request or take an item away in between, to see that
 * a choice holds or is dropped as it should be.
 */
#include "shared/artifacts/ArtifactManager.h"

#include "shared/artifacts/ArtifactPages.h"
#include "tests/Game.h"

using namespace ArtifactManager;

namespace {

constexpr int64_t blade = 801, spear = 802, shield = 803, gemItem = 804, fineGem = 805, hero = 2;

struct Artifacts : InGame {
  Artifacts() {
    // BagType tells the items apart: 8 for artifacts, 13 for gems, 9 for emblems. The records
    // below name the same numbers.
    table(
        "Item",
        "ID Character DetailedType BagType UseParam1 UseParam2 ItemType\n"
        "801 4 1 8 1 5 10\n802 4 1 8 1 5 10\n803 4 2 8 1 5 10\n804 1 4 13 1 1 22\n805 3 4 13 1 1 22\n"
        "811 2 1 9 0 5 0\n812 2 2 9 0 5 0\n813 2 2 9 0 0 0\n814 2 2 9 0 6 0\n1001 1 0 0 0 0 0\n"
        "108002003 4 2 8 1 5 10");
    table(
        "ArtifactConf", "ID Character Aptitude ALevel GemType1 GemType2 GemType3 Value\n801 4 1 1 0 4 4 1.1");
    table(
        "teams_base",
        "ID ArtiCons GemCons GemExp\n3 50 100 200\n4 10 120 0\n5 10 140 0\n49 10 100 0\n50 10 9 0");
    opens({19, 25});
  }
  // The arguments replace the id, item and quality in more, and a level of 0 there becomes 3, the
  // first row of teams_base. Sending the same id again updates the artifact.
  void has(int64_t id, int64_t item, int64_t quality = 4, ArtifactRecord more = {}) {
    more.m_equipmentID = id;
    more.m_cfgID = item;
    more.m_character = quality;
    if (!more.m_level) more.m_level = 3;
    receive(msg::GS2U_EquipmentUpdate{8, more});
  }
  void hasGem(int64_t id, int64_t item) {
    receive(msg::GS2U_EquipmentUpdate{13, {.m_equipmentID = id, .m_cfgID = item, .m_level = 3}});
  }
  // The player's record has no wearer in it, so the two cases need different messages.
  void wears(int64_t wearer, int64_t slot, int64_t id) {
    if (wearer == player) receive(msg::GS2U_ChangePlayerArti{0, slot, id});
    else receive(msg::GS2U_ChangeBattleHeroArti{0, wearer, slot, id});
  }
};

TEST_F(Artifacts, OnlyWhatFitsIsOfferedForAPlace) {
  has(1, blade);
  has(2, blade, 5);
  has(3, spear, 3);
  has(4, shield);
  has(5, spear, 4);
  wears(hero, 0, 1);
  ArtifactManager::choose({hero, 2});  // nobody wears two of the same item
  // Two are offered, the spears 5 and 3. Blade 2 is better than both, but it is the same item as
  // the blade in slot 0.
  EXPECT_TRUE(sees("ItemFilterPanel", "Grid/1"));
  EXPECT_FALSE(sees("ItemFilterPanel", "Grid/2"));
  press("ItemFilterPanel", "Grid/0");
  const auto request = sent<msg::U2GS_ChangeBattleHeroArti>();
  EXPECT_EQ(request.m_equipmentID, 5);  // the better one
  // Putting on counts heroes and slots from 1, so slot 2 is sent as 3. Taking off, further down,
  // sends the slot as 2.
  EXPECT_EQ(request.m_battleIndex, hero + 1);
  EXPECT_EQ(request.m_artiIndex, 3);
  // The answer may count heroes and slots from 0 or from 1: the same place is meant.
  receive(msg::GS2U_ChangeBattleHeroArti{0, hero + 1, 3, 5});
  EXPECT_EQ(wornAt({hero, 2}), 5);
  takeOff({hero, 2});
  EXPECT_EQ(sent<msg::U2GS_ChangeBattleHeroArti>().m_artiIndex, 2);
  // An id of 0 empties the place.
  receive(msg::GS2U_ChangeBattleHeroArti{0, hero, 2, 0});
  EXPECT_EQ(wornAt({hero, 2}), 0);

  wears(player, 1, 4);
  ArtifactManager::choose({player, 3});
  EXPECT_FALSE(isOpen("ItemFilterPanel"));
  wears(hero, 77, 4);  // there is no slot 77
  EXPECT_EQ(wornAt({player, 1}), 4);
  wears(player, 3, 4);  // the artifact moves to another slot
  EXPECT_EQ(wornAt({player, 1}), 0);
  // Deleting an artifact also has to empty the place where it was worn.
  receive(msg::GS2U_EquipmentDelete{8, 4});
  EXPECT_EQ(wornAt({player, 3}), 0);
}

TEST_F(Artifacts, AreThereAfterALogin) {
  // The list of those who wear them may come ahead of the artifacts.
  receive(msg::GS2U_ArtiWornList{{{player, 2, 1}, {hero, 4, 4}, {hero, 77, 5}}});
  receive(msg::GS2U_EquipmentList{
      .m_equipList = {{.m_equipmentID = 1, .m_cfgID = blade}, {.m_equipmentID = 4, .m_cfgID = spear}}});
  EXPECT_EQ(wornAt({player, 2}), 1);
  EXPECT_EQ(wornAt({hero, 4}), 4);
  receive(msg::GS2U_ArtiWornList{{{player, 0, 4}}});
  EXPECT_EQ(wornAt({player, 2}), 0) << "it tells all";
  EXPECT_EQ(wornAt({hero, 4}), 0);

  receive(msg::GS2U_EquipmentList{
      .m_equipList = {{.m_equipmentID = 1, .m_cfgID = blade}, {.m_equipmentID = 2, .m_cfgID = gemItem}}});
  EXPECT_TRUE(find(1));
  EXPECT_FALSE(find(2));
  wears(player, 0, 1);
  // The list replaces what was there, so artifact 1, which it leaves out, is gone together with
  // its place.
  receive(msg::GS2U_EquipmentList{.m_equipList = {{.m_equipmentID = 3, .m_cfgID = spear}}});
  EXPECT_FALSE(find(1)) << "it was used up meanwhile";
  EXPECT_EQ(wornAt({player, 0}), 0);
}

TEST_F(Artifacts, TheSummaryNamesWhatTheirItemAdds) {
  text("AttributeName30", "Sturdy");
  const auto sections = summaryOf({.m_cfgID = 108002003, .m_character = 4, .m_prefixNum = 1});
  // Stops the test here if there are fewer lines, as the next check reads the fourth.
  ASSERT_EQ(sections[0].lines.size(), 4);
  EXPECT_EQ(sections[0].lines[3].text, "Sturdy");
  floatTexts();
}

TEST_F(Artifacts, ADoubleTapListsWhatTheyAddOnce) {
  has(1, blade);
  ArtifactPanel.Open({.id = 1});
  for (int tap = 0; tap < 2; ++tap) press("ArtifactPanel", "Btn_All");
  tick();
  EXPECT_EQ(
      column("CommonRecordPanel", "Lines", "Text"),
      "Properties|Fire attack: 0|Cold attack: 0|Thunder attack: 0|Potencies");
}

TEST_F(Artifacts, ArePaidForWithWhatThePlayerHasThen) {
  has(1, blade, 4, {.m_poteList = {{7, 1}, {0, 0}}});
  has(2, spear, 3);
  has(3, spear, 2);
  has(4, spear, 4, {.m_gemList = {{gemItem, 1, 0}}});
  money(1, 60);
  ArtifactPanel.Open({.id = 1, .canChange = true});
  press("ArtifactPanel", "Btn_Refine");
  EXPECT_EQ(floatTexts(), "Choose an artifact to refine.");
  // Only artifact 2 can serve as material, so it is the first in the grid.
  press("ArtifactPanel", "Btn_Material");
  press("ArtifactFilterPanel", "Grid/0/Icon/UIItem/Image1");
  money(1, 54);
  press("ArtifactPanel", "Btn_Refine");
  EXPECT_EQ(floatTexts(), "You don't have enough coins.");
  // The price is 55: ArtiCons of level 3 is 50, times the blade's Value of 1.1. It is compared
  // with the coins at the moment of the press, not with the 60 the player had when the panel
  // opened.
  money(1, 55);
  press("ArtifactPanel", "Btn_Refine");
  const auto request = sent<msg::U2GS_ArtiReplacePote>();
  EXPECT_EQ(request.m_removeEquipmentID, 2);  // the others are too plain, or hold a gem
  EXPECT_EQ(request.m_poteIndex, 1);
  receive(msg::GS2U_ArtiReplacePote{103029, 1});
  floatTexts();
  // After the last answer artifact 2 is still the chosen material. Now that a hero wears it, a
  // question comes first, and the request goes out only after OK.
  wears(hero, 0, 2);
  press("ArtifactPanel", "Btn_Refine");
  EXPECT_TRUE(sentNothing()) << "somebody wears it";
  tick();
  press("NewConfirm", "OK");
  EXPECT_EQ(sent<msg::U2GS_ArtiReplacePote>().m_removeEquipmentID, 2);
  receive(msg::GS2U_EquipmentDelete{8, 1});
  EXPECT_FALSE(isOpen("ArtifactPanel"));  // the artifact itself is gone
}

TEST_F(Artifacts, GemsTellWhatFeedingBrings) {
  // Slot 0 has GemType 0 in ArtifactConf and isn't shown. Slots 1 and 2 take type 4, which is the
  // DetailedType of both gems.
  has(1, blade, 4, {.m_gemList = {{0, 0, 0}, {gemItem, 3, 40}, {0, 0, 0}}});
  ArtifactPanel.Open({.id = 1});
  press("ArtifactPanel", "Btn_Gems");
  EXPECT_FALSE(sees("ArtifactPanel", "GemPage/Slots/0"));
  press("ArtifactPanel", "GemPage/Slots/1");
  press("ArtifactPanel", "GemPage/Slots/2");
  EXPECT_EQ(floatTexts(), "You have no gem that fits.");
  EXPECT_FALSE(sees("ArtifactPanel", "Gem/Btn_Remove"));  // this slot is empty
  hasGem(21, gemItem);
  hasGem(22, fineGem);
  press("ArtifactPanel", "GemPage/Slots/1");
  // The 100 is GemCons of level 3.
  EXPECT_EQ(read("ArtifactPanel", "Gem/Exp/Text"), "Exp:40/100");
  press("ArtifactPanel", "Gem/Btn_Feed");
  // Gem 21 is chosen beforehand and brings 200, the GemExp of level 3. Together with the 40 that
  // makes 240: 100 lead to level 4, 120 to level 5, and 20 of the next 140 remain.
  EXPECT_NE(read("ArtifactPanel", "Gem/Exp/Text").find("Exp:20/140"), std::string::npos);
  press("ArtifactPanel", "Select/Btn_Confirm");  // without a question, as none of them is precious
  EXPECT_EQ(sent<msg::U2GS_GemAddExp>().m_equipmentIDList, (List<int64_t>{21}));
  // Sending empties the choice, so a second press can't send the same gem twice. A refusal brings
  // the choice back.
  press("ArtifactPanel", "Select/Btn_Confirm");
  EXPECT_EQ(floatTexts(), "Choose gems first.");
  receive(msg::GS2U_GemAddExp{5, 1});
  floatTexts();
  press("ArtifactPanel", "Select/Btn_Confirm");
  EXPECT_EQ(sent<msg::U2GS_GemAddExp>().m_equipmentIDList, (List<int64_t>{21}))
      << "refused, they stay chosen";
  receive(msg::GS2U_GemAddExp{5, 1});
  // This adds the fine gem, which is precious, so the request waits for the answer to a question.
  press("ArtifactPanel", "Select/Gems/1");
  press("ArtifactPanel", "Select/Btn_Confirm");
  EXPECT_TRUE(sentNothing());
  tick();
  EXPECT_EQ(read("ConfirmUI", "Text"), "Some of these gems are precious. Go on?");
  press("ConfirmUI", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_GemAddExp>().m_equipmentIDList, (List<int64_t>{21, 22}));
  floatTexts();
  // Level 50 is the last row of teams_base, so no gem may be spent on it.
  has(1, blade, 4, {.m_gemList = {{0, 0, 0}, {gemItem, 50, 40}, {0, 0, 0}}});
  tick();
  press("ArtifactPanel", "Select/Gems/0");
  press("ArtifactPanel", "Select/Btn_Confirm");
  EXPECT_EQ(floatTexts(), "As high as it gets");
  EXPECT_TRUE(sentNothing());
}

TEST_F(Artifacts, GemsThatAreChosenMeanwhileStayChosen) {
  has(1, blade, 4, {.m_gemList = {{0, 0, 0}, {gemItem, 3, 40}, {gemItem, 3, 40}}});
  for (int64_t id : {21, 22, 23}) hasGem(id, gemItem);
  ArtifactPanel.Open({.id = 1});
  press("ArtifactPanel", "Btn_Gems");
  press("ArtifactPanel", "GemPage/Slots/1");
  press("ArtifactPanel", "Gem/Btn_Feed");
  press("ArtifactPanel", "Select/Btn_Confirm");
  EXPECT_EQ(sent<msg::U2GS_GemAddExp>().m_gemIndex, 1);
  press("ArtifactPanel", "Select/Btn_Cancel");
  press("ArtifactPanel", "GemPage/Slots/2");
  press("ArtifactPanel", "Gem/Btn_Feed");
  // Gem 21 was chosen beforehand again; this takes it out, and the next press puts 23 in. The
  // answer that follows belongs to slot 1 and must not touch the choice made for slot 2.
  press("ArtifactPanel", "Select/Gems/0");
  press("ArtifactPanel", "Select/Gems/2");
  receive(msg::GS2U_GemAddExp{0, 1});
  tick(3);
  press("ArtifactPanel", "Select/Btn_Confirm");
  EXPECT_EQ(sent<msg::U2GS_GemAddExp>().m_equipmentIDList, (List<int64_t>{23}));
}

TEST_F(Artifacts, AGemThatThePlayerTookOutStaysOut) {
  has(1, blade, 4, {.m_gemList = {{0, 0, 0}, {gemItem, 3, 40}, {0, 0, 0}}});
  for (int64_t id : {21, 22, 23}) hasGem(id, gemItem);
  ArtifactPanel.Open({.id = 1});
  press("ArtifactPanel", "Btn_Gems");
  press("ArtifactPanel", "GemPage/Slots/1");
  press("ArtifactPanel", "Gem/Btn_Feed");
  // 21 is taken out and 22 put in its place. After the answer nothing may be chosen on its own, or
  // the second confirm would spend the gem the player wanted to keep. Only opening the page anew
  // chooses 21 again.
  press("ArtifactPanel", "Select/Gems/0");
  press("ArtifactPanel", "Select/Gems/1");
  press("ArtifactPanel", "Select/Btn_Confirm");
  EXPECT_EQ(sent<msg::U2GS_GemAddExp>().m_equipmentIDList, (List<int64_t>{22}));
  receive(msg::GS2U_GemAddExp{0, 1});
  press("ArtifactPanel", "Select/Btn_Confirm");
  EXPECT_TRUE(sentNothing());
  press("ArtifactPanel", "Select/Btn_Cancel");
  press("ArtifactPanel", "GemPage/Slots/1");
  press("ArtifactPanel", "Gem/Btn_Feed");
  press("ArtifactPanel", "Select/Btn_Confirm");
  EXPECT_EQ(sent<msg::U2GS_GemAddExp>().m_equipmentIDList, (List<int64_t>{21})) << "opened anew";
}

TEST_F(Artifacts, WhatComesAfterAnAnswerShowsAtOnce) {
  has(1, blade, 4, {.m_gemList = {{0, 0, 0}, {gemItem, 3, 40}}, .m_armsList = {{0, 0}, {0, 0}, {0, 0}}});
  for (int64_t id : {21, 22}) hasGem(id, gemItem);
  ArtifactPanel.Open({.id = 1});
  press("ArtifactPanel", "Btn_Gems");
  press("ArtifactPanel", "GemPage/Slots/1");
  press("ArtifactPanel", "Gem/Btn_Feed");
  press("ArtifactPanel", "Select/Btn_Confirm");
  receive(msg::GS2U_GemAddExp{0, 1});
  receive(msg::GS2U_EquipmentDelete{13, 21});
  // There is no tick after the records: the list has to be drawn anew at once, with gem 22 alone.
  EXPECT_FALSE(sees("ArtifactPanel", "Select/Gems/1"));
  press("ArtifactPanel", "Select/Btn_Cancel");
  press("ArtifactPanel", "GemPage/Slots/1");
  own(811);
  receive(msg::GS2U_item_bag_change{1, 1, 0, {}, {}});  // that bag is full
  press("ArtifactPanel", "Gem/Btn_Remove");
  EXPECT_EQ(sent<msg::U2GS_ChangeArtiGem>().m_gemEquipmentID, 0) << "gems have a bag of their own";
  // These 49 gems and gem 22 make 50, with which the gems' own bag is full. Taking one out must
  // then be refused before a request is sent.
  for (int64_t id = 101; id < 150; ++id) hasGem(id, gemItem);
  forgetSent();
  press("ArtifactPanel", "Gem/Btn_Remove");
  EXPECT_EQ(floatTexts(), "Your bag is full.");
  EXPECT_TRUE(sentNothing());

  press("ArtifactPanel", "Btn_Emblems");
  own(811);
  press("ArtifactPanel", "EmblemPage/Slots/0");
  // An emblem arrives while the selection is open, and has to join the list there.
  receive(msg::GS2U_item_bag_change{1, 100, 0, {{77, 811, 1}}, {}});
  tick();
  EXPECT_TRUE(sees("ArtifactPanel", "EmblemPage/Select/Emblems/1"));
}

TEST_F(Artifacts, EmblemsOpenTheSlotAfterThem) {
  has(1, blade, 4, {.m_armsList = {{0, 0}, {0, 0}, {0, 0}}});
  for (int64_t item : {811, 812, 813, 814}) own(item);
  ArtifactPanel.Open({.id = 1});
  press("ArtifactPanel", "Btn_Emblems");
  // Slot 0 is still empty, so slot 1 can't be filled yet.
  press("ArtifactPanel", "EmblemPage/Slots/1");
  EXPECT_FALSE(sees("ArtifactPanel", "EmblemPage/Select"));
  has(1, blade, 4, {.m_armsList = {{301, 1}, {0, 0}, {0, 0}}});
  // Slot 1 takes emblems with DetailedType 2. Of these, 812 has the blade's UseParam2 of 5 and 813
  // has 0, which fits all; 814 has 6 and is left out, as is 811, which has DetailedType 1.
  press("ArtifactPanel", "EmblemPage/Slots/1");
  EXPECT_FALSE(sees("ArtifactPanel", "EmblemPage/Select/Emblems/2"));  // two fit: for its kind, for all
  EXPECT_FALSE(sees("ArtifactPanel", "EmblemPage/Select/Btn_Confirm"));
  // A press on an emblem only chooses it; the request waits for the confirm button, which isn't
  // shown before.
  press("ArtifactPanel", "EmblemPage/Select/Emblems/1");
  EXPECT_TRUE(sentNothing());
  press("ArtifactPanel", "EmblemPage/Select/Btn_Confirm");
  EXPECT_EQ(sent<msg::U2GS_ChangeArtiArms>().m_armsIndex, 1);
  // The first request has no answer yet, so the slot still looks empty. A second one must not go
  // out.
  press("ArtifactPanel", "EmblemPage/Slots/1");
  press("ArtifactPanel", "EmblemPage/Select/Emblems/0");
  press("ArtifactPanel", "EmblemPage/Select/Btn_Confirm");
  EXPECT_TRUE(sentNothing()) << "the place takes one, which can't be taken out again";
}

}  // namespace
