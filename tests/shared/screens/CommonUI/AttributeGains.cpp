/*
 * Checks how differences between two attribute lists are put into words, and how fate levels,
 * cloaks and the fate stone are looked up. The fixture supplies the tables, the tests add their
 * own texts, and most results are compared as finished strings with their colour markup.
 */
#include "shared/screens/CommonUI/AttributeGains.h"

#include "core/Module.h"
#include "host/Screens.h"
#include "shared/cells/Markup.h"
#include "shared/screens/CommonUI/FateAndCloak.h"
#include "tests/Game.h"

using namespace CommonUI;

namespace {

struct Gained : InGame {
  Gained()
      : InGame(80, [] {
          table("Item", "ID Name BagType\n90 Stone 1");
          table("globalSetupText", "ID Param2\nFateStone [[80],[90]]");
          table("FateLevel", "ID Character\n10 3\n11 4");
          table("Poncho", "Career Level PonchoLevel Star\n1004 2 5 3");
        }) {}
};

TEST_F(Gained, StepsTellWhatTheyAdd) {
  text("BuffAttributeName5", "Power");
  text("天赋.对克制种族伤害加成", "bonus ");
  text("光环.对克制种族伤害减免", "less ");
  const AttributeRows before{{5, 200}, {6, 20}};
  // Race values count hundredths of a percent, so 500 reads 5.0%; attribute 7 is no race bonus and
  // drops out. An attribute missing from before counts from 0, so 7 gains the whole 300.
  const std::pair<std::string, std::string> cases[] = {
      {raceBonusText({{48, 500}, {7, 10}, {51, 1200}}, true),
       "bonus <color=#945818>5.0%</color>\nbonus <color=#945818>12.0%</color>\n"},
      {raceBonusText({{52, 500}}, false), "less <color=#945818>5.0%</color>\n"},
      {str(attributeGain(before, 5, 300)), "100"},
      {str(attributeGain(before, 5, 200)), "0"},
      {str(attributeGain(before, 7, 300)), "300"},
      {lastGainText({{5, 300}, {6, 20}}, before), "Power<color=#945818>+100</color>"},
      {lastGainText({{5, 300}, {47, 500}}, before), "bonus <color=#945818>5.0%</color>"},
      {lastGainText(before, before), ""},
      {callFeature("CommonUI.AttributeComm", {Value::Values{Value::Values{5, 7}, Value::Values{6, 0}}})
           .text(),
       "Power<color=#945818>+7</color>"},
  };
  for (const auto& [told, wanted] : cases) EXPECT_EQ(told, wanted);

  const Node screen = ScriptCallHost::TryOpenUIScene("Gains", 1);
  const GainTexts texts{
      screen.child("Race"), screen.child("Name"), screen.child("Value"), screen.child("Row")};
  auto shown = [&](const AttributeRows& now) {
    showFirstGain(now, before, texts);
    return str(texts.attribute.isActive(), texts.race.text(), texts.name.text(), texts.value.text());
  };
  // The first entry that grew is taken: 6 stays at 20, so 5 wins with 300 - 200 = 100. The leading
  // word tells whether the attribute node is active, which a race bonus leaves off.
  EXPECT_EQ(shown({{6, 20}, {5, 300}, {47, 500}}), "truePower<color=#945818>+100</color>");
  EXPECT_EQ(shown({{47, 500}, {5, 300}}), "falsebonus <color=#945818>5.0%</color>");
  EXPECT_EQ(shown(before), "false");
}

TEST_F(Gained, FateAndCloakGoOn) {
  text("StrongerPonchoDesc1", "{0} {1} {2}");
  text("CharacterName1004", "Warrior");
  EXPECT_EQ(nextFateLevel(10)->ID, 11);
  // The last level answers with itself instead of null.
  EXPECT_EQ(nextFateLevel(11)->ID, 11);
  EXPECT_EQ(cloakText(1004, 2), "Warrior 5 3");
  EXPECT_FALSE(hasFateStone());
  own(90);
  EXPECT_TRUE(hasFateStone());
}

}  // namespace
