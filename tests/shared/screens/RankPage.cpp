/*
 * Opens a board with a ranking and checks its rows, the player's own place, the bars and what a
 * press on a row does. The page gets its data through callbacks: places hands over the shared list
 * of rankers, mine the player's own place, and more fills in what the rows of this board have
 * besides. The test changes the list and opens the board anew to see the next state.
 */
#include "shared/screens/RankPage.h"

#include "headless/Screens.h"
#include "screens/PanelScript.h"
#include "shared/player/Me.h"
#include "tests/FakeFeature.h"
#include "tests/Game.h"

namespace {

constexpr char path[] = "tests/shared/ranks";
const fakeFeatures::FakeFeature<1> people(path, "SocialManager", "RequestPlayerViewData");

List<Ranker> rankers;

class Board final : public PanelScript {
  void enable() override { ranks_.turnOn(true); }

  RankPage ranks_{
      *this,
      "Ranks",
      {.places = [] { return rankers; },
       .mine = [] { return Ranker{.name = "Ida", .values = {"5"}}; },
       .bars = true,
       .most = 4,
       .more = [](Node row, const Ranker& ranker) { row.child("Mark").setText(str("m", ranker.rank)); }}};
};
const Screen<> board{.path = "tests/BoardPanel", .chain = 5};
SCREEN(board, Board)

TEST_F(InGame, RankingsShowWhoStandsWhere) {
  // The order is mixed and there is one too many: the page has to sort by rank before it cuts the
  // list to four, or Zoe could push out someone better placed.
  rankers = {
      {.rank = 4, .playerId = PlayerInfo::me().id, .name = "Ben", .values = {"20"}, .amount = 20},
      {.rank = 2, .playerId = 12, .name = "Tom", .values = {"50"}, .amount = 50},
      {.rank = 1, .playerId = 11, .name = "Mira", .values = {"80"}, .amount = 80},
      {.rank = 5, .name = "Una", .values = {"10"}, .amount = 10},
      {.rank = 6, .name = "Zoe"},
  };
  LoadScript(path);
  board.Open();
  EXPECT_EQ(column("BoardPanel", "List", "Name"), "Mira|Tom|Ben|Una") << "the list ends after four";
  EXPECT_EQ(column("BoardPanel", "List", "Rank"), "||4|5") << "the first ones have medals";
  EXPECT_EQ(column("BoardPanel", "List", "Value1"), "80|50|20|10");
  EXPECT_EQ(column("BoardPanel", "List", "Mark"), "m1|m2|m4|m5");
  EXPECT_EQ(read("BoardPanel", "Self/Rank"), "-");
  EXPECT_EQ(read("BoardPanel", "Self/Value1"), "5");
  EXPECT_FALSE(sees("BoardPanel", "Nobody"));

  // Rows count from 0, so this is Ben. His bar is measured against the leader's amount: 20 / 80 =
  // 0.25.
  const Node bar = headless::findScreen("BoardPanel").child("Ranks/List/2/Bar");
  EXPECT_EQ(headless::widget(bar).fill, 0.25);
  EXPECT_EQ(headless::widget(bar).image, "Atlas36/H36_ln_JinDuTiao_04");
  press("BoardPanel", "Ranks/List/1");
  EXPECT_EQ(fakeFeatures::asked, "RequestPlayerViewData 12\n");
  fakeFeatures::forget();
  press("BoardPanel", "Ranks/List/2");
  // Joining both strings proves two things at once: the player's own row shows a notice, and it
  // sends no request.
  EXPECT_EQ(floatTexts() + fakeFeatures::asked, "That is you.");

  // Zoe has no values at all, so her row must not read a first one.
  rankers = {{.rank = 1, .name = "Zoe"}};
  board.Hide();
  board.Open();
  EXPECT_EQ(column("BoardPanel", "List", "Value1"), "") << "it has told nothing of her";

  rankers.clear();
  board.Close();
  board.Open();
  EXPECT_TRUE(sees("BoardPanel", "Nobody"));
}

}  // namespace
