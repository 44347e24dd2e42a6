/*
 * Walks through the screens for further careers: activating one, turning into it, making and
 * raising fashions, and returning to a skill after a detour. The fixture starts with career 1004
 * alone, and each test adds careers, coins or items by message and then checks which request a
 * button sends. Several steps press a button twice, since a request already under way must not be
 * sent again until its own answer arrives.
 */
#include "shared/careers/ActiveCareers.h"

#include "schema/EquipMessage.h"
#include "schema/OlderPieces.h"
#include "schema/RedPoint.h"
#include "schema/SkillManager.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/items/UseItemJump.h"
#include "tests/Game.h"

namespace {

struct SecondCareers : InGame {
  SecondCareers()
      : InGame(80, [] {
          // Career 1002 has Open 0 and is left out of the screen's list, so Careers/1 is 1005 and
          // Careers/2 is 1006.
          table(
              "CharacterSwitch",
              "ID Open ActivationWay\n1002 0 []\n1004 1 []\n1005 1 [[0,90,1001,7],[0,60,1001,9]]\n1006 1 []");
          // Each material names the fashion it makes and how many it takes: 3 silk for the robe of
          // career 1005, 2 hide for the quiver of career 1006.
          table(
              "Item",
              "ID Name ItemType DetailedType GetWay UseParam1 UseParam2\n21 Spear 12 1 [] 0 0\n"
              "22 Cloak 12 2 [] 0 0\n23 Robe 12 2 [] 1005 1\n1001 Coins 0 0 [7] 0 0\n"
              "100024 Quiver 12 2 [] 1006 1\n131 Silk 14 0 [] 23 3\n132 Hide 14 0 [] 100024 2");
        }) {
    opens({44, 54, 79});
    receive(msg::GS2U_CareerInfoList{.m_careerInfoList = {{1004}}});
  }
};

TEST_F(SecondCareers, AreActivatedOnceInOneOfTheirWays) {
  constexpr std::string_view screen = "ActiveCareerPanel";
  EquipScreens::openCareerPage(1, true);
  press(screen, "Careers/1");
  // The second way costs 9 coins. With 8 neither way is open, the first for want of level and the
  // second for want of one coin.
  money(1, 8);
  press(screen, "Activation/Btn_Up");  // needs level 90, so nothing is sent
  press(screen, "Ways/1");
  press(screen, "Activation/Btn_Up");
  EXPECT_TRUE(sentNothing());
  money(1, 9);
  press(screen, "Activation/Btn_Up");
  // Ways are counted from 0 on the screen but from 1 in the message, so Ways/1 is sent as 2.
  EXPECT_EQ(sent<msg::U2GS_ActiveCareer>().m_way, 2);
  receive(msg::GS2U_CareerInfoList{.m_careerInfoList = {{1004}}});  // not the answer: another career
  press(screen, "Activation/Btn_Up");
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_CareerInfoList{.m_careerInfoList = {{1004}, {1005}}});
  press(screen, "Btn_Turn");
  EXPECT_EQ(sent<msg::U2GS_CareerSwitch>().m_career, 1005);
}

TEST_F(SecondCareers, WhoeverWasAnArcherCanBeOneAgain) {
  receive(msg::GS2U_CareerInfoList{.m_careerInfoList = {{1006}, {1004}}});
  EquipScreens::openCareerPage(1, true);
  press("ActiveCareerPanel", "Careers/2");
  EXPECT_EQ(read("ActiveCareerPanel", "Btn_Turn/Text"), "Be the Archer");
  press("ActiveCareerPanel", "Btn_Turn");
  EXPECT_EQ(sent<msg::U2GS_CareerSwitch>().m_career, 1006);
}

TEST_F(SecondCareers, FashionsAreMadeForEachThatThePlayerHasLearnt) {
  own(131, 3);
  own(132, 2);
  UseItemJump::jumpFor(132);
  EXPECT_FALSE(sees("PlayerFashionPanel", "Made")) << "these are for others";
  receive(msg::GS2U_CareerInfoList{.m_careerInfoList = {{1006}, {1004}}});
  tick();
  press("PlayerFashionPanel", "Made/0");
  // Silk lies in the bag too, but career 1005 hasn't been learnt. The quiver is therefore the
  // first entry, although its material has the higher id.
  EXPECT_EQ(sent<msg::U2GS_EquipSynt>().m_itemDataID, 132);
}

TEST_F(SecondCareers, ADetourFromASkillLeadsBackToIt) {
  table("Skill", "ID SkillType SkillMinMaxLv\n11 2 [1,5]\n12 2 [1,5]");
  table("SkillUpg", "Lv Skill NeedLv CharaCons\n1 1 1 [[1004,1,3]]\n1 2 1 [[1004,1,4]]");
  table("Jump", "ID OpenAction\n7 182");
  opens({44, 182});
  receive(msg::GS2U_StudySkillResult{.m_newSkillList = {{1, 11, 1}, {2, 12, 1}}});
  int back = 0;
  EquipScreens::openCareerPage(2, true, [&] { ++back; });
  // The second skill costs 4 coins and the player has none, so its button leads to the ways of
  // getting coins.
  press("SkillPanel", "Skills/1");
  press("SkillPanel", "Growth/Btn_Up");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  EXPECT_FALSE(isOpen("ChangeCareerMainPanel") || isOpen("SkillPanel"))
      << "they would cover where the player is sent";
  // Closing the place the player was sent to brings the skill screen back with the second skill
  // still chosen, so the next press sends index 2.
  press("PlayerBasePanel", "Btn_Quit");
  money(1, 4);
  tick();
  press("SkillPanel", "Growth/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_StudySkill>().m_index, 2);
  press("ChangeCareerMainPanel", "Btn_Quit");
  EXPECT_FALSE(isOpen("SkillPanel"));
  // The way back runs once, when the player really leaves. Calling it during the detour as well
  // would give 2.
  EXPECT_EQ(back, 1);
}

TEST_F(SecondCareers, AFashionIsRaisedOnceWhateverElseChanges) {
  constexpr std::string_view screen = "PlayerFashionPanel";
  table("EquipAmbit", "ID Ambit StarNum NeedItem1 ItemNum1 NeedMoney\n21 0 1 901 2 0\n22 0 1 901 1 5");
  receive(msg::GS2U_EquipmentList{
      .m_fashionList = {{.m_equipmentID = 1, .m_cfgID = 21}, {.m_equipmentID = 2, .m_cfgID = 22}}});
  own(901, 3);
  // The cloak takes one piece of item 901 and 5 coins. There are pieces enough, so only the
  // missing coin holds it back.
  money(1, 4);
  EquipScreens::openCareerPage(3, true);
  press(screen, "Fashions/1");
  press(screen, "Growth/Btn_Up");
  EXPECT_TRUE(sentNothing()) << "it costs money, too";
  money(1, 5);
  press(screen, "Growth/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_FashionAddQuality>().m_equipmentID, 2);
  // News of the other fashion isn't the answer to this request, so the button must stay without
  // effect.
  receive(msg::GS2U_EquipmentUpdate{12, {.m_equipmentID = 1, .m_cfgID = 21}});
  press(screen, "Growth/Btn_Up");
  EXPECT_TRUE(sentNothing());
  receive(msg::GS2U_EquipmentUpdate{12, {.m_equipmentID = 2, .m_cfgID = 22, .m_quality = 1}});
  // The table has a single step for this fashion, so quality 1 is already the end.
  EXPECT_TRUE(sees(screen, "Growth/Full"));
  press(screen, "Btn_Wear");
  EXPECT_EQ(sent<msg::U2GS_ChangePlayerFashion>().m_fashionIndex, 1);
  // The robe's row names career 1005, while the player has only 1004. Wearing it is refused with a
  // text, and nothing is sent.
  receive(msg::GS2U_EquipmentUpdate{12, {.m_equipmentID = 3, .m_cfgID = 23}});
  press(screen, "Fashions/2");
  floatTexts();
  press(screen, "Btn_Wear");
  EXPECT_EQ(floatTexts(), "Only for this career: Mage");
  EXPECT_TRUE(sentNothing());
}

}  // namespace
