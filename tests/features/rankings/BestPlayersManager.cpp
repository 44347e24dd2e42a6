/*
 * Plays the server of the ranking screens and checks which lists they ask for and when they open.
 * A screen asks by type, and told() answers with a list, possibly late or unasked. What arrives is
 * kept by its type and shows only where that list is chosen. The player is Ida with the id 5, so a
 * list that holds this id gives her own rank.
 */
#include "features/rankings/BestPlayersManager.h"

#include "features/rankings/RankingManager.h"
#include "schema/BestPlayersManager.h"
#include "schema/PlayerInfo.h"
#include "tests/Game.h"

using namespace BestPlayersManager;

namespace {

struct Rankings : InGame {
  Rankings() {
    receive(msg::PlayerBaseInfo{.m_id = 5, .m_name = "Ida", .m_level = 80, .m_battleValue = 700});
    forgetSent();
  }
  void told(int64_t type, const List<msg::Ranked>& players = {}) {
    receive(msg::GS2U_TopRank{type, players});
  }
};

TEST_F(Rankings, TheScreenOpensWithTheLastList) {
  bool returned = false;
  openBestPlayers([&] { returned = true; });
  for (int64_t type : {10, 9, 12, 6, 7, 27, 28}) EXPECT_EQ(sent<msg::U2GS_GetTopRankInfo>().m_type, type);
  askForPlaces(battleValues, false);
  // Only three of the seven lists are answered. The screen waits for guard and opens then,
  // whatever else is still to come.
  told(
      battleValues, {{.m_rank = 1, .m_playerId = 4, .m_name = "Tom", .m_value = 900},
                     {.m_rank = 2, .m_playerId = 5, .m_name = "Ida", .m_value = 650}});
  told(charm, {{.m_rank = 4, .m_playerId = 5, .m_name = "Ida", .m_value = 8}});
  // Her own numbers come apart from the lists. They win over the 8 in the charm list: tab 6 shows
  // 11 and tab 7 shows 12.
  receive(msg::GS2U_RequestCharmRet{.m_charm = 11, .m_cherish = 12});
  EXPECT_FALSE(isOpen("GameRankingPanel"));
  told(guard);
  EXPECT_EQ(column("GameRankingPanel", "List", "Name"), "Tom|Ida");
  press("GameRankingPanel", "Tabs/btn_6");
  EXPECT_EQ(read("GameRankingPanel", "Self/Rank"), "4");
  EXPECT_EQ(read("GameRankingPanel", "Self/Value1"), "11") << "what the server tells of her";
  told(charm, {{.m_rank = 1, .m_playerId = 4, .m_name = "Tom", .m_value = 20}});
  EXPECT_EQ(read("GameRankingPanel", "Self/Rank"), "-") << "no longer listed";
  press("GameRankingPanel", "Tabs/btn_7");
  EXPECT_EQ(read("GameRankingPanel", "Self/Value1"), "12");
  forgetSent();
  // Type 11 isn't among the seven asked for at the start, so choosing its tab has to ask.
  press("GameRankingPanel", "Tabs/btn_9");
  EXPECT_EQ(sent<msg::U2GS_GetTopRankInfo>().m_type, 11);
  press("GameRankingPanel", "Btn_Quit");
  EXPECT_TRUE(returned);

  // The screen was closed, so the same list that opened it before must not open it again.
  told(guard);
  EXPECT_FALSE(isOpen("GameRankingPanel")) << "nobody asked for it again";
}

TEST_F(Rankings, WhomTheWorldAdmiresStandsAboveTheOthers) {
  int returned = 0;
  openAdmired([&] { ++returned; });
  EXPECT_EQ(sent<msg::U2GS_GetTopRankInfo>().m_type, admired);
  EXPECT_FALSE(sees("WorshipTopPlayerPanel", "Name"));
  told(
      admired,
      {{.m_rank = 1, .m_playerId = 4, .m_name = "Tom"}, {.m_rank = 2, .m_playerId = 6, .m_name = "Ann"}});
  EXPECT_EQ(read("WorshipTopPlayerPanel", "Name"), "Tom");
  EXPECT_EQ(column("WorshipPlayerPanel", "List", "Name"), "Tom|Ann");
  // Two screens are open, one above the other. Closing the list takes both away and runs the
  // callback once.
  press("WorshipPlayerPanel", "Btn_Quit");
  EXPECT_FALSE(isOpen("WorshipTopPlayerPanel"));
  EXPECT_EQ(returned, 1);
}

TEST_F(Rankings, AListThatComesLateOpensNothingOverAnotherScreen) {
  openBestPlayers();
  // The other screen opens before guard has come. The list then fills that screen and must not
  // bring up the first one over it.
  RankingManager::openRanking(1, 4);
  told(guard, {{.m_rank = 1, .m_playerId = 4, .m_name = "Tom"}});
  EXPECT_EQ(column("RankingMainPanel", "List", "Name"), "Tom");
  EXPECT_FALSE(isOpen("GameRankingPanel"));
}

TEST_F(Rankings, AnyListOpensForWhoeverNamesIt) {
  constexpr char panel[] = "RankingMainPanel";
  const struct {
    // A list of 0 stands for the first one of its page: 2, 0 asks for type 12 just as 2, 1 does.
    int64_t page, list, type;
  } cases[] = {{1, 1, 10}, {1, 3, 27}, {2, 1, 12}, {2, 4, 7}, {2, 0, 12}};
  for (const auto& [page, list, type] : cases) {
    forgetSent();
    RankingManager::openRanking(page, list);
    EXPECT_EQ(sent<msg::U2GS_GetTopRankInfo>().m_type, type) << page << " " << list;
  }
  forgetSent();
  // Page 2 has no list 14, so nothing is asked. The arena list told next is kept but not shown
  // until btn_5 chooses it.
  RankingManager::openRanking(2, 14);
  EXPECT_TRUE(sentNothing());
  told(arena, {{.m_rank = 1, .m_playerId = 4, .m_name = "Tom"}});
  EXPECT_TRUE(sees(panel, "Nobody")) << "of another list";
  press(panel, "Lists/btn_5");
  EXPECT_EQ(column(panel, "List", "Name"), "Tom");
  press(panel, "Pages/btn_1");
  EXPECT_EQ(sent<msg::U2GS_GetTopRankInfo>().m_type, 12);
  EXPECT_EQ(sent<msg::U2GS_GetTopRankInfo>().m_type, 10);
  EXPECT_FALSE(sees(panel, "Lists/btn_5"));
}

}  // namespace
