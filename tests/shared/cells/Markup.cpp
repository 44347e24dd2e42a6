/*
 * Compares the strings that Markup builds with the wanted ones, in two tables of calls. The first
 * table covers colours, quality names, refined names and shortened numbers; the second covers
 * costs, where a call returns the coloured text together with whether the cost is met. After that
 * the cost code is reached once more by name through callFeature, and has to give the same markup
 * as the direct calls.
 */
#include "shared/cells/Markup.h"
#include "core/Module.h"
#include "tests/Game.h"

namespace {

using Colours = Game;

TEST_F(Colours, ColoursFollowQualityAndNeed) {
  // These three texts must be set before the table below, because its initialisers call Markup at
  // once. They come back as the star in "a*", as "simple" for grade 2 and as "fine" in "fine!".
  text("AutoExport1940", "*");
  text("Synthetic5_1_0_1", "simple");
  text("AstrolabeText67", "fine");
  const std::pair<std::string, std::string> cases[] = {
      {Markup::inRed(12), "<color=#F00000>12</color>"},
      {Markup::inRed(""), ""},
      {Markup::withColour("", "a"), "a"},
      {Markup::inColourOf(0, "a", true), "a"},
      {Markup::inColourOf(0, "a"), "<color=#FFFFFF>a</color>"},
      {Markup::inColourOf(9, "a"), "<color=#FF00A8>a</color>"},
      {Markup::inColourOf(-1, "a"), "<color=#FF00A8>a</color>"},
      {Markup::inColourOf(6, "a", false, true), "<gradient top=#FFE485 bottom=#C00806>a*</gradient>"},
      {Markup::qualityName(0), ""},
      {Markup::qualityName(1, "!"), "<color=#0096FF>fine!</color>"},
      {Markup::nameWithIcon(1, "Mira"),
       "<Image x=20 y=20 align=1 path=Atlas03/03_ic_woman><color=#F298D7>Mira</color>"},
      {Markup::nameWithIcon(2, "Mira"), "<color=#FFEAC1>Mira</color>"},
      {Markup::qualityColour(7), "#CC31FF"},
      {Markup::qualityColour(8), ""},
      {Markup::nameOfGrade(2), "simple"},
      {Markup::nameOfGrade(1), ""},
      {Markup::nameOfGrade(8), ""},
      {Markup::refinedName("Axe", 3, 2), "<color=#c956ff>Axe  +3</color>"},
      {Markup::refinedName("Axe", 0, 0, true), "Axe"},
      {Markup::shortened(100000), "100000"},
      {Markup::shortened(100001), "100k"},
      {Markup::inExactNeedColour("a", 2, 2), Markup::inLightGreen("a")},
      {Markup::inExactNeedColour("a", 2, 3), Markup::inLightRed("a")},
      {Markup::inStrongNeedColour("a", 2, 3), Markup::inGreen("a")},
      {Markup::inStrongNeedColour("a", 3, 2), Markup::inRed("a")},
  };
  for (const auto& [made, wanted] : cases) EXPECT_EQ(made, wanted);
}

TEST_F(Colours, ACostTellsWhetherItIsMet) {
  using Cost = std::pair<std::string, bool>;
  // The second argument is the need and the third what is held; holding exactly the need is
  // enough. Shortening rounds down to whole ten thousands, so 19999 reads 10k, while 9999 and a
  // text such as 5/20000 stay as they are. A met cost is brown when shortened and green in full.
  const std::pair<Cost, Cost> cases[] = {
      {Markup::shortenedNeed("19999", 19999, 30000), {Markup::inBrown("10k"), true}},
      {Markup::shortenedNeed("19999", 19999, 19998), {Markup::inRed("10k"), false}},
      {Markup::shortenedNeed("9999", 9999, 9999), {Markup::inBrown("9999"), true}},
      {Markup::shortenedNeed("5/20000", 20000, 5), {Markup::inRed("5/20000"), false}},
      {Markup::fullNeed("20000", 20000, 20000), {Markup::inGreen("20000"), true}},
      {Markup::fullNeed("20000", 20000, 5), {Markup::inRed("20000"), false}},
  };
  for (const auto& [made, wanted] : cases) EXPECT_EQ(made, wanted);
  // A nil value gives an empty text without any colour tag.
  for (auto [told, shown] :
       {std::pair(Value(), ""), {12, "<color=red>12</color>"}, {0.5, "<color=red>0.5</color>"}})
    EXPECT_EQ(callFeature("CW.W", {"red", told}), shown);
  // By name the pair arrives as a list: the text first, then whether the cost is met.
  const Value byName = callFeature("CW.Warp", {"20000", 20000, 5});
  EXPECT_EQ(byName.list()[0].text(), Markup::inRed("20k"));
  EXPECT_FALSE(byName.list()[1].truth());
}

}  // namespace
