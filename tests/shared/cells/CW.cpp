#include "shared/cells/CW.h"
#include "tests/Game.h"

namespace {

using Colours = Game;

TEST_F(Colours, ColoursFollowQualityAndNeed) {
  text("AutoExport1940", "*");
  text("AstrolabeText67", "fine");
  const std::pair<std::string, const char*> cases[] = {
      {CW::WRed(12), "<color=#F00000>12</color>"},
      {CW::WRed(""), ""},
      {CW::WPZ(0, "a", true), "a"},
      {CW::WPZ(0, "a"), "<color=#FFFFFF>a</color>"},
      {CW::WPZ(9, "a"), "<color=#FF00A8>a</color>"},
      {CW::WPZ(-1, "a"), "<color=#FF00A8>a</color>"},
      {CW::WPZ(6, "a", false, true), "<gradient top=#FFE485 bottom=#C00806>a*</gradient>"},
      {CW::GetPZName(0), ""},
      {CW::GetPZName(1, "!"), "<color=#0096FF>fine!</color>"},
      {CW::GetName(1, "Mira"),
       "<Image x=20 y=20 align=1 path=Atlas03/03_ic_woman><color=#F298D7>Mira</color>"},
      {CW::GetName(2, "Mira"), "<color=#FFEAC1>Mira</color>"},
  };
  for (const auto& [made, wanted] : cases) EXPECT_EQ(made, wanted);
}

}  // namespace
