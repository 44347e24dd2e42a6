/*
 * Draws two fighters on a page and checks which model and animations each gets. Each test step
 * writes the shared sides array, the board hands it to the page through a callback, and modelAt
 * reads the drawn model back as text. Sides therefore has to be filled before the board opens, and
 * changed before Btn_Draw is pressed.
 */
#include "shared/models/FightersPage.h"

#include "headless/Screens.h"
#include "tests/Game.h"

namespace {

// The first side fills myPlayer, the second enemyPlayer.
std::array<FightersPage::Side, 2> sides;

class Board final : public PanelScript {
  Controls controls() override { return {{"Btn_Draw", press(&Board::redraw)}}; }
  void enable() override { fighters_.turnOn(true); }
  FightersPage fighters_{*this, "Fighters", [] { return sides; }};
};
const Screen<> board{.path = "tests/FightersPanel", .chain = 5};
SCREEN(board, Board)

std::string modelAt(std::string_view place) {
  // A place that is not found and a place without a model both give "".
  const Node node = headless::find(headless::findScreen("FightersPanel"), str("Fighters/", place));
  return node && !node.children().empty() ? headless::widget(node.children()[0]).model : "";
}

TEST_F(Game, FightersCheerOrHangTheirHeads) {
  sides = {
      {{.look = Pattern{.kind = Pattern::player, .configId = 1002}, .name = "Mira"},
       {.look = Pattern{.kind = Pattern::player, .configId = 1004}, .name = "Tom", .lost = true}}};
  board.Open();
  EXPECT_EQ(read("FightersPanel", "enemyPlayer/Name"), "Tom");
  EXPECT_EQ(modelAt("myPlayer/model"), "player 1002 plays show_Victory plays show_VictoryLoopIdle");
  EXPECT_EQ(modelAt("enemyPlayer/modeldef"), "player 1004 plays show_Defeat plays show_DefeatLoopIdle");

  // A whole new Side also drops Tom's lost flag, so the wolf idles instead of hanging its head.
  sides[1] = {.look = Pattern{.kind = Pattern::monster, .configId = 70}, .name = "A wolf"};
  sides[0].lost = true;
  press("FightersPanel", "Btn_Draw");
  EXPECT_EQ(modelAt("myPlayer/model"), "player 1002 plays show_Defeat plays show_DefeatLoopIdle");
  EXPECT_EQ(modelAt("enemyPlayer/model"), "monster 70 plays idle");
  EXPECT_EQ(modelAt("enemyPlayer/modeldef"), "") << "who fought before is gone";
}

}  // namespace
