/*
 * Feeds hand-made battle records of one player to the profile feature and reads back what its
 * panels and the link check make of them. The fixture builds a base record; tests change a copy,
 * hand it over with receive and then look at the widgets. Asking and showing are separate steps,
 * so a panel opens only once a fitting record has arrived. Later records redraw an open panel,
 * which is how the tests catch leftovers of the one before.
 */
#include "features/people/PlayerProfileManager.h"

#include "core/eventHub.h"
#include "features/people/PlayerProfilePages.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "shared/player/Me.h"
#include "tests/Game.h"

namespace {

struct CheckTeam : InGame {
  // The 50 turns up again in "From level 50 on" at the third position. The base record's level 40
  // stays below it, so that position is locked unless a test raises the level.
  CheckTeam() : InGame(80, [] { table("globalSetup", "ID Param\nBattleGrid3 50\nBattleGrid4 50"); }) {}
  msg::GS2U_PlayerBattleInfo rolf() {
    msg::GS2U_PlayerBattleInfo info;
    info.m_playerID = 7;
    auto& player = info.m_battleInfo;
    // m_camp packs two numbers, 3 above bit 16 and 5 below it, which makes 196613. The lower 5
    // matches the Office that yields "Captain", and the upper 3 goes with the camp's text.
    player.m_name = "Rolf", player.m_level = 40, player.m_lv3v3 = 205, player.m_camp = (3 << 16) + 5;
    player.m_equipList = {{.m_itemDataID = 101, .m_character = 4}, {.m_itemDataID = 102}};
    // Bond 5 is listed twice on purpose: it must count and show once.
    player.m_heroList = {{.m_itemDataID = 301, .m_fetterIDList = {{5}, {2}, {5}}}};
    return info;
  }
};

TEST_F(CheckTeam, OpensWhomTheServerToldOf) {
  PlayerProfileManager::openSummary(7);
  EXPECT_FALSE(isOpen("RemotePlayerInfoPanel"));
  receive(rolf());
  EXPECT_TRUE(isOpen("RemotePlayerInfoPanel"));
  press("RemotePlayerInfoPanel", "Btn_View");
  EXPECT_TRUE(isOpen("CheckTeamPanel"));
  press("CheckTeamPanel", "Btn_Quit");

  PlayerProfileManager::openProfile(8, {}, true);  // the last record is of somebody else
  PlayerProfileManager::openProfile(8, {}, true);
  EXPECT_FALSE(isOpen("CheckTeamPanel"));
  // The player's own id gets a floating text instead of a request whose answer would open the
  // summary.
  PlayerProfileManager::openSummary(PlayerInfo::me().id);
  EXPECT_EQ(floatTexts(), "That is you.");
  logged("目前已暂屏蔽");
}

TEST_F(CheckTeam, TellsRanksCollectionsAndBonds) {
  text("JP_text4", "Third camp");
  table("FightBase", "Type Office Name\n2 5 Captain");
  table(
      "Fetter",
      "ID Row Name FetterType\n301 1 one 1\n301 2 two 1\n301 3 three 1\n301 4 four 9\n301 5 five 1");
  auto info = rolf();
  // Lower levels come first here and in the wings, so the expected "Level 9|Level 3" and "6|3"
  // prove that the pages sort by level, highest first.
  info.m_mountList = {{.m_itemDataID = 1, .m_level = 3}, {.m_itemDataID = 2, .m_level = 9}};
  info.m_wingList = {{.m_itemDataID = 170, .m_level = 3}, {.m_itemDataID = 171, .m_level = 6}};
  // An empty hero holds the second position, which pushes the next one to the third, the locked
  // one.
  info.m_battleInfo.m_heroList.push_back({});
  info.m_battleInfo.m_heroList.push_back({.m_itemDataID = 301, .m_fetterIDList = {{1}}});  // locked
  info.m_battleInfo.m_assistData.m_assistHeroList = {{.m_itemDataID = 302, .m_level = 17}};
  info.m_battleInfo.m_fashionList = {{401}, {402}, {403}};
  info.m_battleInfo.m_titleID = 71;
  table("title", "ID Icon\n71 Groom");
  // Fate level 3 leads through the table to Character 4, and that number ends the name of the
  // ring, UI_guanghuan_l4.
  info.m_battleInfo.m_fateLevel = 3;
  table("FateLevel", "ID Character\n3 4");
  PlayerProfileManager::openProfile(7);
  receive(info);
  const auto facts = column("CheckTeamPanel", "Facts/0/Lines", "Value");
  EXPECT_NE(facts.find("Captain"), std::string::npos);
  EXPECT_NE(facts.find("Third camp"), std::string::npos);
  const Node title = headless::findScreen("CheckTeamPanel").child("Achievement");
  EXPECT_EQ(headless::widget(title).image, "UI/Atlas/NameTitle/Groom");
  EXPECT_TRUE(headless::find(headless::findScreen("CheckTeamPanel"), "ModelPos/UI_guanghuan_l4"));
  // Title 72 has no row in the table, so the widget has to vanish rather than keep the picture of
  // title 71.
  info.m_battleInfo.m_titleID = 72;
  receive(info);
  EXPECT_FALSE(sees("CheckTeamPanel", "Achievement"));
  // By now the figure has been drawn for two records and the new day. Each drawing must replace
  // the last, or ModelPos would hold more than two children.
  eventHub::emit("NewDay");
  EXPECT_EQ(headless::findScreen("CheckTeamPanel").child("ModelPos").children().size(), 2)
      << "one figure in one ring of light";

  press("CheckTeamPanel", "Btn_Change");
  EXPECT_FALSE(sees("CheckTeamPanel", "Slots/0/Empty")) << "the player has no artifacts at all";
  info.m_battleInfo.m_artiList = {{.m_cfgID = 501}};
  receive(info);
  press("CheckTeamPanel", "Btn_Change");
  EXPECT_TRUE(sees("CheckTeamPanel", "Slots/0/Empty"));
  press("CheckTeamPanel", "Collections/Pages/btn_4");
  EXPECT_EQ(column("CheckTeamPanel", "CheckMount/Mask/Grid", "Text"), "Level 9|Level 3");
  press("CheckTeamPanel", "Collections/Pages/btn_2");
  press("CheckTeamPanel", "Collections/Pages/btn_4");
  const Node mounts = headless::findScreen("CheckTeamPanel").child("Collections/CheckMount/Mask/Grid");
  EXPECT_EQ(mounts.child("0/Icon").children().size(), 1) << "one mount, however often it was drawn";
  press("CheckTeamPanel", "Collections/Pages/btn_5");
  EXPECT_EQ(column("CheckTeamPanel", "CheckWings/List", "LV_"), "6|3");
  EXPECT_FALSE(sees("CheckTeamPanel", "CheckMount"));
  info.m_wingList = {};
  receive(info);
  press("CheckTeamPanel", "Collections/Pages/btn_5");
  EXPECT_EQ(read("CheckTeamPanel", "CheckWings"), "None yet") << "another player has none";
  press("CheckTeamPanel", "Tabs/btn_2");
  EXPECT_FALSE(sees("CheckTeamPanel", "ModelPos")) << "it would stand in front of the heroes";
  // Bonds 5, 2 and 5 make two different ones. Bond 1 of the hero in the locked position would make
  // it three, but doesn't count.
  EXPECT_EQ(read("CheckTeamPanel", "LineUp/Active"), "Active bonds: 2");
  EXPECT_EQ(
      read("CheckTeamPanel", "LineUp/Positions/0/CheckTeamBattle/Assistants/0/CheckTeamAssistHero/Level"),
      "17");
  EXPECT_EQ(read("CheckTeamPanel", "LineUp/Positions/2/CheckTeamBattle/Text_NotUsed"), "From level 50 on");
  logged("目前已暂屏蔽");
}

TEST_F(CheckTeam, TellsTheBondsOfEachHeroAndOnlyTheirs) {
  table("Item", "ID Name\n301 Mira\n302 Tom\n303 Ida");
  // Row 4 is the only one with FetterType 9, and it is missing from the expected lines below,
  // whereas the rows of type 1 all appear.
  table(
      "Fetter",
      "ID Row Name FetterType\n301 1 one 1\n301 2 two 1\n301 3 three 1\n301 4 four 9\n301 5 five 1\n"
      "303 1 pair 1\n");
  auto heroes = [this](const List<msg::BattleHero>& heroes) {
    auto info = rolf();
    // Ida stands in the fourth position, which is locked below level 50, so the base record's 40
    // wouldn't do.
    info.m_battleInfo.m_level = 80;
    info.m_battleInfo.m_heroList = heroes;
    receive(info);
  };
  const msg::BattleHero mira{.m_itemDataID = 301, .m_fetterIDList = {{5}, {2}, {5}}},
      tom{.m_itemDataID = 302}, ida{.m_itemDataID = 303};
  PlayerProfileManager::openProfile(7);
  heroes({tom, mira, {}, ida});
  press("CheckTeamPanel", "Tabs/btn_2");
  const Node bonds = headless::findScreen("CheckTeamPanel").child("LineUp/Bonds");
  // Lines that are switched off are skipped, so the text holds just what the player would see.
  auto told = [&](int64_t block) {  // the names of its bonds, and its height
    std::string all;
    for (Node line : bonds.child(str(block)).children())
      if (line.isActiveSelf()) all += line.text() + '|';
    return all + str(bonds.child(str(block)).size().height);
  };
  // Tom has no rows in the table and gets no block, so Mira's is the first. Her active bonds 2 and
  // 5 lead in one colour, then 1 and 3 follow in the other, each group in row order. Five lines,
  // name included, make a height of 150; Ida's two make 60.
  EXPECT_EQ(
      told(0),
      "Mira|<color=#C32E03>two: </color>|<color=#C32E03>five: </color>|<color=#BCA98C>one: </color>|"
      "<color=#BCA98C>three: </color>|150.0");
  EXPECT_EQ(told(1), "Ida|<color=#BCA98C>pair: </color>|60.0");
  heroes({{}, {}, {}, ida});  // another player
  // Block 0 held Mira's five lines before. Both its text and its height must shrink to Ida's two.
  EXPECT_EQ(told(0), "Ida|<color=#BCA98C>pair: </color>|60.0");
  EXPECT_EQ(bonds.children().size(), 1u);
  heroes({});
  EXPECT_TRUE(bonds.children().empty());
  logged("目前已暂屏蔽");
}

// Item 101 passes although its row 3 asks for 103, which the player lacks, because its row 1 has
// Param1 1 and ends the count. Item 102 has just the link to 103, so it fails until 103 is in
// m_fetterEquipList; the worn equipment needn't change for that.
TEST_F(CheckTeam, LinksArePartlyMet) {
  table("Item", "ID Character\n101 4\n102 3\n103 3");
  table(
      "Fetter",
      "ID Row Param1 Param2 Param3 Param4\n101 1 1 3 2 0\n101 2 3 102 0 0\n101 3 3 103 0 0\n102 1 3 103 0 0");
  auto player = rolf().m_battleInfo;
  EXPECT_TRUE(isFullyLinked(player, 101));  // links behind the one for the pieces don't count
  EXPECT_FALSE(isFullyLinked(player, 102));
  EXPECT_FALSE(isFullyLinked(player, 103));  // it has no links
  player.m_fetterEquipList = {{103}};
  EXPECT_TRUE(isFullyLinked(player, 102));
}

}  // namespace
