/*
 * Tests the spirit screens opened through PetManager::openScreen: the cooldown of a skill, the
 * eating of pills and the way from the gear page to a recipe. Each test fills its tables and opens
 * the functions first, then feeds server messages and lets time pass with tick before it looks at
 * the widgets.
 */
#include "features/companions/PetManager.h"
#include "headless/Screens.h"
#include "schema/PetManager.h"
#include "tests/Game.h"

TEST_F(InGame, ASkillOfTheSpiritCoolsDownAndIsReadyAgain) {
  table("PetBase", "ID Name Open\n5 Fox 1\n");
  table("PetAwaken", "ID Level Skill SkillLv\n5 0 [1,72] 1\n");
  table("SkillBase", "ID Name CDPara\n72 Howl [0,5900]\n");
  opens({48, 161});
  receive(msg::GS2U_PetUpdate{{{{.m_id = 5, .m_star = 1}}}});
  // The news of the spirit brings up a card panel, which is pressed away before the screen opens.
  press("ItemCardPanel", "Background");
  receive(msg::GS2U_MolingSkillUpdate{{{{.m_pos = 1, .m_id = 5, .m_skill_id = 72}, {.m_pos = 2}}}});
  PetManager::openScreen(0, 2, 3);
  tick();
  // Places count from 1 in the message and from 0 on screen. The second place has no skill, so
  // nothing cools down there.
  EXPECT_TRUE(sees("PetSoulPanel", "Places/0/Cooldown"));
  EXPECT_FALSE(sees("PetSoulPanel", "Places/1/Cooldown"));
  // The 5900 in CDPara are milliseconds, so 6 seconds are just enough.
  tick(6);
  EXPECT_FALSE(sees("PetSoulPanel", "Places/0/Cooldown"));
}

TEST_F(InGame, PillsAreEatenOnceThoughTheirCountComesLater) {
  table("Item", "ID Name\n201 Pill\n");
  table("PetSoulLv", "ID MaxLv Exp AttrAdd\n1 1 100 []\n");
  table("PetPillAttr", "ID ItemID AttrAdd\n1 201 []\n");
  table("PetPill", "ID ItemID Max\n99 201 5\n");
  opens({48, 161});
  own(201, 9);
  receive(msg::GS2U_MolingUpdate{{{.m_lv = 1}}});
  PetManager::openScreen(0, 2, 1);
  tick();
  constexpr std::string_view screen = "PetSoulPanel", button = "Pill1/Btn_Up";
  press(screen, button);
  // Nine are owned, but the limit is 5.
  EXPECT_EQ(sent<msg::U2GS_MolingEatPill>().m_num, 5);
  receive(msg::GS2U_MolingEatPillRet{});
  tick(1);
  // The answer has come without the new count. Another request now would be reckoned from the old
  // count and ask for 5 again.
  press(screen, button);
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_MolingUpdate{{{.m_lv = 1, .m_pill1 = 3}}});
  press(screen, button);
  // 5 allowed less 3 eaten leaves 2.
  EXPECT_EQ(sent<msg::U2GS_MolingEatPill>().m_num, 2);
}

TEST_F(InGame, TheGearLeadsToWhatCanBeMadeForIt) {
  table(
      "Item",
      "ID Name BagType SynthesisGroup\n201 Ore 1 [7]\n301 Saddle 24 []\n302 Collar 23 []\n303 Bell 23 []");
  // Two ores pay for the saddle (1) and the bell (2) but not for the collar (99). The saddle comes
  // first in the table but has another BagType, so the gear page must pass over it.
  table(
      "SyntItemNew",
      "ID Type2 Type3 Type4 Type5 SyntItem ItemNum NeedItem IsShowRed Group\n5 1 1 1 1 301 1 [[1,201,1]] 1 "
      "7\n"
      "5 2 1 1 1 302 1 [[1,201,99]] 1 7\n5 2 1 1 2 303 1 [[1,201,2]] 1 7");
  opens({48, 131, 161, 211, 217});
  PetManager::openScreen(0, 2, 2);
  tick();
  constexpr std::string_view gear = "PetSoulPanel", synthesis = "SyntheticMainPanel";
  // Goes back to the gear page after reading the recipe, so that it can be called again.
  auto leadsTo = [&](std::string_view product) {
    press(gear, "Btn_Compose");
    tick();
    const bool leads = read(synthesis, "Recipe/Name").find(product) != std::string::npos;
    back();
    tick();
    return leads;
  };
  own(201, 2);
  tick(2);
  EXPECT_TRUE(headless::widget(headless::findScreen(gear).child("Gear/Btn_Compose")).redPoint);
  EXPECT_TRUE(leadsTo("Bell")) << "that can be made";
  own(201, 0);
  tick(2);
  EXPECT_TRUE(leadsTo("Collar")) << "whatever there is for pets";
}
