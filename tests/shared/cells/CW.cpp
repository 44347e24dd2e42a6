#include "shared/cells/CW.h"
#include "core/Module.h"
#include "tests/Game.h"

namespace {

using Colours = Game;

TEST_F(Colours, ColoursFollowQualityAndNeed) {
  text("AutoExport1940", "*");
  text("Synthetic5_1_0_1", "simple");
  text("AstrolabeText67", "fine");
  const std::pair<std::string, std::string> cases[] = {
      {CW::WRed(12), "<color=#F00000>12</color>"},
      {CW::WRed(""), ""},
      {CW::WPZ(0, "a", true), "a"},
      {CW::WPZ(0, "a"), "<color=#FFFFFF>a</color>"},
      {CW::WPZ(9, "a"), "<color=#FF00A8>a</color>"},
      {CW::WPZ(-1, "a"), "<color=#FF00A8>a</color>"},
      {CW::WPZ(6, "a", false, true), "<gradient top=#FFE485 bottom=#C00806>a*</gradient>"},
      {CW::qualityName(0), ""},
      {CW::qualityName(1, "!"), "<color=#0096FF>fine!</color>"},
      {CW::GetName(1, "Mira"),
       "<Image x=20 y=20 align=1 path=Atlas03/03_ic_woman><color=#F298D7>Mira</color>"},
      {CW::GetName(2, "Mira"), "<color=#FFEAC1>Mira</color>"},
      {CW::GetCharacterColor(7), "#CC31FF"},
      {CW::GetCharacterColor(8), ""},
      {CW::EquipPZ(2), "simple"},
      {CW::EquipPZ(1), ""},
      {CW::EquipPZ(8), ""},
      {CW::WNameB("Axe", 3, 2), "<color=#c956ff>Axe  +3</color>"},
      {CW::WNameB("Axe", 0, 0, true), "Axe"},
      {CW::ToTT(100000), "100000"},
      {CW::ToTT(100001), "100k"},
      {CW::AssetWCE("a", 2, 2), CW::WLGreen("a")},
      {CW::AssetWCE("a", 2, 3), CW::WRedLight("a")},
      {CW::AssetWCLE2("a", 2, 3), CW::WGreen("a")},
      {CW::AssetWCLE2("a", 3, 2), CW::WRed("a")},
  };
  for (const auto& [made, wanted] : cases) EXPECT_EQ(made, wanted);
}

TEST_F(Colours, ACostTellsWhetherItIsMet) {
  using Cost = std::pair<std::string, bool>;
  const std::pair<Cost, Cost> cases[] = {
      {CW::Warp("19999", 19999, 30000), {CW::WBlack("10k"), true}},
      {CW::Warp("19999", 19999, 19998), {CW::WRed("10k"), false}},
      {CW::Warp("9999", 9999, 9999), {CW::WBlack("9999"), true}},
      {CW::Warp("5/20000", 20000, 5), {CW::WRed("5/20000"), false}},
      {CW::WarpNW("20000", 20000, 20000), {CW::WGreen("20000"), true}},
      {CW::WarpNW("20000", 20000, 5), {CW::WRed("20000"), false}},
  };
  for (const auto& [made, wanted] : cases) EXPECT_EQ(made, wanted);
  for (auto [told, shown] :
       {std::pair(Value(), ""), {12, "<color=red>12</color>"}, {0.5, "<color=red>0.5</color>"}})
    EXPECT_EQ(callFeature("CW.W", {"red", told}), shown);
  const Value byName = callFeature("CW.Warp", {"20000", 20000, 5});
  EXPECT_EQ(byName.list()[0].text(), CW::WRed("20k"));
  EXPECT_FALSE(byName.list()[1].truth());
}

}  // namespace
