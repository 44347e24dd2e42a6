/*
 * Checks that a figure built from a player's looks carries that player's career, fashion,
 * equipment, holy set and wing, read back from the text of the headless screen.
 */
#include "shared/looks/PlayerLook.h"

#include "host/Screens.h"
#include "tests/Game.h"

namespace {

using Looks = Game;

TEST_F(Looks, AFigureWearsWhatItsPlayerWears) {
  UIScene screen = ScriptCallHost::TryOpenUIScene("Mirror", 1);
  screen.createPattern(
      figure(
          {.m_career = 1004,
           .m_wingCfgID = 5,
           .m_fashionCfgIDList = {0, 71},
           .m_ancient_holy_eq_id = 9,
           .m_eq_list = {{.m_itemid = 80, .m_level = 3}}}),
      screen.child("Place"));
  // The 0 in the fashion list leaves no trace in the text.
  EXPECT_NE(
      headless::show().find("<player 1004 in 71 with 80 with the elder gods' set 9 with wing 5>"),
      std::string::npos);
}

}  // namespace
