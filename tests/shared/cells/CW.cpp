/*
 * Checks the markup that colours texts by quality or by whether a cost is met, along with the
 * shortening of large numbers. Each table pairs a call with the exact text wanted, and the cost
 * functions also return whether the need is met. The last checks reach the same functions by name.
 */
#include "shared/cells/CW.h"
#include "core/Module.h"
#include "tests/Game.h"

namespace {

using Colours = Game;

TEST_F(Colours, ColoursFollowQualityAndNeed) {
  // The star follows a name of quality 6 when the last argument of inColourOf is true. The other
  // two texts name grade 2 and quality 1.
  text("AutoExport1940", "*");
  text("Synthetic5_1_0_1", "simple");
  text("AstrolabeText67", "fine");
  // The limits matter most here: 9 and -1 still get a colour from inColourOf while
  // qualityColour(8) is empty, and 100000 stays whole while 100001 is shortened. The pair 2, 3 is
  // red for the exact need and green for the strong one, so those two can't be swapped.
  const std::pair<std::string, std::string> cases[] = {
      {CW::inRed(12), "<color=#F00000>12</color>"},
      {CW::inRed(""), ""},
      {CW::inColourOf(0, "a", true), "a"},
      {CW::inColourOf(0, "a"), "<color=#FFFFFF>a</color>"},
      {CW::inColourOf(9, "a"), "<color=#FF00A8>a</color>"},
      {CW::inColourOf(-1, "a"), "<color=#FF00A8>a</color>"},
      {CW::inColourOf(6, "a", false, true), "<gradient top=#FFE485 bottom=#C00806>a*</gradient>"},
      {CW::qualityName(0), ""},
      {CW::qualityName(1, "!"), "<color=#0096FF>fine!</color>"},
      {CW::nameWithIcon(1, "Mira"),
       "<Image x=20 y=20 align=1 path=Atlas03/03_ic_woman><color=#F298D7>Mira</color>"},
      {CW::nameWithIcon(2, "Mira"), "<color=#FFEAC1>Mira</color>"},
      {CW::qualityColour(7), "#CC31FF"},
      {CW::qualityColour(8), ""},
      {CW::nameOfGrade(2), "simple"},
      {CW::nameOfGrade(1), ""},
      {CW::nameOfGrade(8), ""},
      {CW::refinedName("Axe", 3, 2), "<color=#c956ff>Axe  +3</color>"},
      {CW::refinedName("Axe", 0, 0, true), "Axe"},
      {CW::shortened(100000), "100000"},
      {CW::shortened(100001), "100k"},
      {CW::inExactNeedColour("a", 2, 2), CW::inLightGreen("a")},
      {CW::inExactNeedColour("a", 2, 3), CW::inLightRed("a")},
      {CW::inStrongNeedColour("a", 2, 3), CW::inGreen("a")},
      {CW::inStrongNeedColour("a", 3, 2), CW::inRed("a")},
  };
  for (const auto& [made, wanted] : cases) EXPECT_EQ(made, wanted);
}

TEST_F(Colours, ACostTellsWhetherItIsMet) {
  using Cost = std::pair<std::string, bool>;
  // The need comes before what is owned, and equal amounts meet it. 19999 is cut down to 10k, 9999
  // stays whole, and so does a text with a slash.
  const std::pair<Cost, Cost> cases[] = {
      {CW::shortenedNeed("19999", 19999, 30000), {CW::inBrown("10k"), true}},
      {CW::shortenedNeed("19999", 19999, 19998), {CW::inRed("10k"), false}},
      {CW::shortenedNeed("9999", 9999, 9999), {CW::inBrown("9999"), true}},
      {CW::shortenedNeed("5/20000", 20000, 5), {CW::inRed("5/20000"), false}},
      {CW::fullNeed("20000", 20000, 20000), {CW::inGreen("20000"), true}},
      {CW::fullNeed("20000", 20000, 5), {CW::inRed("20000"), false}},
  };
  for (const auto& [made, wanted] : cases) EXPECT_EQ(made, wanted);
  for (auto [told, shown] :
       {std::pair(Value(), ""), {12, "<color=red>12</color>"}, {0.5, "<color=red>0.5</color>"}})
    EXPECT_EQ(callFeature("CW.W", {"red", told}), shown);
  // By name the pair comes back as a list, with the coloured text first and whether it is met
  // second.
  const Value byName = callFeature("CW.Warp", {"20000", 20000, 5});
  EXPECT_EQ(byName.list()[0].text(), CW::inRed("20k"));
  EXPECT_FALSE(byName.list()[1].truth());
}

}  // namespace
