/*
 * Checks which items a panel of possible rewards names; the helper opens it, reads the screen and
 * closes it again, so one call leaves nothing open for the next.
 */
#include "features/arenas/BattleFieldEquipPanel.h"

#include "tests/Game.h"

namespace {

struct PossibleRewards : InGame {
  std::string shown(const MayBeWon& rewards) {
    table("Item", "ID Name\n211 Axe\n212 Bow");
    BattlefieldEquipPanel.Open(rewards);
    tick();
    const std::string all = headless::show();
    press("BattlefieldEquipPanel", "Btn_Quit");
    tick();
    return str(all.find("[Axe]") != all.npos ? "axe " : "", all.find("[Bow]") != all.npos ? "bow" : "");
  }
};

TEST_F(PossibleRewards, ShowUnlessADrawHasOnlyOne) {
  EXPECT_EQ(shown({.items = {211, 212}}), "axe bow");
  EXPECT_EQ(shown({.items = {212}}), "bow");
  EXPECT_EQ(shown({.items = {211, 212}, .isDraw = true}), "axe bow");
  // A single item is hidden just for a draw.
  EXPECT_EQ(shown({.items = {211}, .isDraw = true}), "");
}

}  // namespace
