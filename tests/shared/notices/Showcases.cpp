/*
 * Feeds small tables and server messages into a simulated game and checks the screens that
 * celebrate growth: a new star, an awakening, a rebirth, a new skill place. The fixtures give the
 * player a first bag, pet or level, so that a later update can be compared with what was known
 * before. Some tests go from a server message to a panel, others open the panels directly with a
 * made-up record. Gains reported meanwhile are held until the showcase closes. The second fixture
 * covers cards that raise a pet and the materials that come back for them.
 */
#include "core/Module.h"
#include "headless/HostAnnouncements.h"
#include "schema/ItemBagMessage.h"
#include "schema/PetManager.h"
#include "schema/PlayerInfo.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/gains/GrowthShowcaseManager.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/CommonUI/Screens.h"
#include "tests/Game.h"

namespace {

using namespace GrowthShowcaseManager;

struct Showcases : Game {
  Showcases() {
    table("PetBase", "ID Name Open StarUIScale StarUIPositionX\n1 Fox 1 2 30\n");
    // AttrIncrease counts hundredths of a percent, so 1250 reads as 12.5%. Stars 2 and 3 share
    // SkillLv 2, which gives the star test a line whose value stays the same.
    table(
        "PetStar",
        "ID Star AttrIncrease SkillLv AttrAdd\n1 1 1000 1 []\n1 2 1250 2 [[9,15]]\n1 3 1500 2 [[9,20]]\n");
    // Levels 1 and 2 have the same skill at the same SkillLv, and level 3 brings 702 at SkillLv 2.
    // The awakening test needs both a step without a change and one with it.
    table("PetAwaken", "ID Level SkillLv Skill\n1 0 0 []\n1 1 1 [1,701]\n1 2 1 [1,701]\n1 3 2 [1,702]\n");
    table("PetReincarnation", "ID LevelMax StarMax AwakenMax AttrAdd\n1 [9,9] [4,14] [3,3] [[9,30],[4,5]]\n");
    table("PetSkillOpen", "ID NeedWay NeedPetLv\n2 1 30\n3 2 3\n4 2 2\n");
    table("Skill", "ID SkillInfo\n701 Bites.\n702 Gnaws.\n");
    table("SkillBase", "ID Name CDPara\n701 Bite [0,6000,0,1]\n702 Gnaw [0,1450,0,1]\n");
    text("BuffAttributeName9", "Luck");
    text("BuffAttributeName4", "Speed");
    callByPath("MsgManager.initGlobalMsg");
    receive(msg::PlayerBaseInfo{.m_level = 50});
    // Messages that the base data may have set off are dropped, so that a test starts with an
    // empty record.
    forgetSent();
    opens({48, 161, 215});
    // The pet has to be known at star 1 first. Later updates are then a rise of this pet and not
    // its arrival.
    tells({.m_id = 1, .m_level = 1, .m_star = 1});
  }
  void tells(msg::GrowthEntry pet) {
    receive(msg::GS2U_PetUpdate{{{pet}}});
    tick();
  }
  // A rise is celebrated only while this panel is open, so a test that expects a showcase from an
  // update calls this first.
  void look() {
    callByPath("PetManager.OpenMainPanel");
    tick();
  }
  // Joins a line's caption and old value with its new value, so one comparison covers both sides
  // of the change.
  std::string line(std::string_view screen, std::string path) {
    return read(screen, path + "/NowValue_Text") + " " + read(screen, path + "/NewValue_Text");
  }
};

TEST_F(Showcases, AStarThatThePlayerSeesRiseIsCelebrated) {
  tells({.m_id = 1, .m_level = 1, .m_star = 2});
  EXPECT_FALSE(isOpen("CommonArrivedPanel")) << "nobody looks";
  look();
  tells({.m_id = 1, .m_level = 2, .m_star = 2});
  EXPECT_FALSE(isOpen("CommonArrivedPanel")) << "only its level has risen";
  // Both columns come from PetStar: the row of star 2 gives 12.5%, Lv.2 and Luck 15, the row of
  // star 3 gives 15%, Lv.2 and Luck 20, hence the difference of +5.
  tells({.m_id = 1, .m_level = 2, .m_star = 3});
  ASSERT_TRUE(isOpen("CommonArrivedPanel"));
  EXPECT_EQ(line("CommonArrivedPanel", "ProItem1"), "Attributes 12.5% 15%");
  EXPECT_EQ(line("CommonArrivedPanel", "ProItem2"), "Finishing skill Lv.2 Lv.2");
  EXPECT_EQ(line("CommonArrivedPanel", "ProItem4"), "Luck 15 20");
  EXPECT_EQ(read("CommonArrivedPanel", "ProItem4/DifferenceValue_Text"), "(+5)");
  EXPECT_FALSE(sees("CommonArrivedPanel", "ProItem5"));
  Node stars = headless::find(ScriptCallHost::FindUISceneByName("CommonArrivedPanel"), "StarNormalNode");
  // The stars come in one after the other: after half a second the first is there and the second
  // is not.
  tick(0.5);
  EXPECT_TRUE(stars.hasChild("1"));
  EXPECT_FALSE(stars.hasChild("2"));
  tick(2);
  // StarMax is 4 before a rebirth and gives three places. At star 3 the second place is lit and
  // the third still grey.
  EXPECT_FALSE(headless::widget(stars.child("2")).grey);
  EXPECT_TRUE(headless::widget(stars.child("3")).grey);
  EXPECT_FALSE(stars.hasChild("4"));
  const std::string before = headless::show();
  EXPECT_NE(before.find("<"), before.npos) << "the fox";
  detours::cover(100);
  detours::uncover();
  EXPECT_EQ(headless::show(), before) << "it was only covered";
  press("CommonArrivedPanel", "CloseBtn");
  EXPECT_FALSE(isOpen("CommonArrivedPanel"));
}

TEST_F(Showcases, AnAwakeningShowsWhatItsSkillHasBecome) {
  look();
  auto awakens = [&](int64_t level) {
    // The reply below names just the pet, so the update with the new level must come before it.
    tells({.m_id = 1, .m_level = 1, .m_star = 1, .m_awaken_lv = level});
    receive(msg::GS2U_PetAddAwakenRet{{.m_id = 1}});
    tick();
  };
  awakens(1);
  EXPECT_EQ(read("CommonSkillActivePanel", "SkillTrans/Name"), "Bite");
  press("CommonSkillActivePanel", "CloseBtn");
  awakens(2);
  EXPECT_FALSE(isOpen("CommonSkillArrivedPanel")) << "the same level";
  awakens(3);
  // CDPara holds milliseconds in its second entry: 6000 reads as 6.0, and 1450 as 1.4, not 1.5.
  // The new value is coloured because it differs from the old one.
  EXPECT_EQ(read("CommonSkillArrivedPanel", "ListDecs1/Title/CD"), "Each 6.0 s");
  EXPECT_EQ(read("CommonSkillArrivedPanel", "ListDecs2/Title/CD"), "Each <color=#11ff00>1.4</color> s");
  EXPECT_EQ(read("CommonSkillArrivedPanel", "ListDecs2/Content"), "Gnaws.");
  EXPECT_EQ(read("CommonSkillArrivedPanel", "NowLevel"), "Level 2");
}

TEST_F(Showcases, AReincarnationShowsWhatItAdds) {
  look();
  tells({.m_id = 1, .m_level = 1, .m_star = 1, .m_is_rein = 1});
  // The lines keep the order of AttrAdd, [[9,30],[4,5]], so Luck comes before Speed. With two
  // entries the third line stays hidden.
  EXPECT_EQ(line("CommonSamsaraArrivedPanel", "ProItem1"), "Luck +30");
  EXPECT_EQ(line("CommonSamsaraArrivedPanel", "ProItem2"), "Speed +5");
  EXPECT_FALSE(sees("CommonSamsaraArrivedPanel", "ProItem3"));
  press("CommonSamsaraArrivedPanel", "CloseBtn");
  // After the rebirth StarMax is 14. At star 12 the first place has an image of its own, the
  // second has none, and the row ends at nine places.
  tells({.m_id = 1, .m_level = 1, .m_star = 12, .m_is_rein = 1});
  Node stars = headless::find(ScriptCallHost::FindUISceneByName("CommonArrivedPanel"), "StarNormalNode");
  tick(5);
  EXPECT_EQ(headless::widget(stars.child("1")).image, "Atlas00/00_ic_xiaoXing002");
  EXPECT_EQ(headless::widget(stars.child("2")).image, "");
  EXPECT_TRUE(stars.hasChild("9"));
  EXPECT_FALSE(stars.hasChild("10"));
}

TEST_F(Showcases, ANewPlaceShowsAmongAllPlaces) {
  // VIP 2 lies between the two VIP conditions in PetSkillOpen: place 3 asks for 3 and stays red,
  // place 4 asks for 2 and can be opened. Place 2 asks for level 30 instead.
  PlayerInfo::setVip(2);
  std::vector<Value> visit{int64_t{0}, int64_t{2}};
  callByPath("PetManager.OpenMainPanel", visit);
  tick();
  receive(msg::GS2U_MolingSkillUpdate{{{{.m_pos = 1}}}});
  tick();
  ASSERT_TRUE(isOpen("CommonSkillDeblockingPanel"));
  EXPECT_TRUE(sees("CommonSkillDeblockingPanel", "SoulSkill_Btn1/Add"));
  EXPECT_EQ(read("CommonSkillDeblockingPanel", "SoulSkill_Btn2/Text"), "<color=#F00000>Lv. 30</color>");
  EXPECT_EQ(read("CommonSkillDeblockingPanel", "SoulSkill_Btn3/Text"), "<color=#F00000>VIP3</color>");
  EXPECT_EQ(
      read("CommonSkillDeblockingPanel", "SoulSkill_Btn4/Text"), "<color=#00F000>Can be opened</color>");
  press("CommonSkillDeblockingPanel", "CloseBtn");
  // Lv.2 at the end is the SkillLv of awakening level 3, so the pet must have reached it before
  // its skill 702 is put into the place.
  tells({.m_id = 1, .m_level = 1, .m_star = 1, .m_awaken_lv = 3});
  receive(msg::GS2U_MolingSkillUpdate{{{{.m_pos = 1, .m_id = 1, .m_skill_id = 702}}}});
  tick();
  EXPECT_FALSE(isOpen("CommonSkillDeblockingPanel")) << "it was open already";
  CommonUI::SkillPlaceOpenedPanel.Open(WhatGrows::Pet);
  tick();
  EXPECT_EQ(read("CommonSkillDeblockingPanel", "SoulSkill_Btn1/Text"), "Lv.2");
}

TEST_F(Showcases, GainsWaitForTheShowcaseThatIsDueButNotForLong) {
  std::string shown;
  // The callback outlives this call, so it copies the view of the literal and refers to the string
  // of the test.
  auto gain = [&](std::string_view what) { afterShowcase([&shown, what] { shown += what; }); };
  gain("a");
  EXPECT_EQ(shown, "a");
  expectShowcase();
  gain("b");
  gain("c");
  // The wait for an announced showcase ends between four and six seconds after it began. There is
  // room for one waiting gain, so "b" is dropped when "c" arrives.
  tick(4);
  EXPECT_EQ(shown, "a");
  tick(2);
  EXPECT_EQ(shown, "ac") << "none came, and the later gain took the place of the other";

  look();
  expectShowcase();
  gain("d");
  tells({.m_id = 1, .m_level = 1, .m_star = 2});
  // Nine seconds are longer than the wait above. Once the showcase is open, closing it releases
  // the gain, and neither time nor a detour does.
  tick(9);
  detours::cover(0);
  detours::uncover();
  EXPECT_EQ(shown, "ac") << "it still shows";
  press("CommonArrivedPanel", "CloseBtn");
  EXPECT_EQ(shown, "acd");
  gain("e");
  EXPECT_EQ(shown, "acde");
}

TEST_F(Showcases, EveryKindTellsItsOwnChanges) {
  table("MountBaseNew", "ID Name StarUIScale\n5 Horse 1\n");
  table("MountStarNew", "ID Star SkillLv AttrAdd Speed\n5 1 1 [] 100\n5 2 1 [[20,7]] 130\n");
  table("DragonBaseNew", "ID StarUIScale ShowSound\n6 1 roar\n");
  table("DragonStarNew", "ID Star AttrIncrease\n6 3 1050\n6 4 1290\n");
  table("DragonLevelNew", "ID ShowStairs\n30 4\n");
  table("ReelReincarnation", "ID Condition\n6 [[1,1,50],[1,2,5],[1,2,7]]\n");
  table("ShengdunStarNew", "ID ShowStairs ShowID\n1 3 2\n");
  table("ShengdunShowNew", "ID Model GradeUpUI\n2 77 [1.5,1,2,3,4,5,6]\n");
  text("Mount_text36", "Pace");
  const std::string_view panel = "CommonArrivedPanel";
  auto opens = [&](const GrownSubject& arrived) {
    GrowthShowcasePanel.Open(arrived);
    tick(3);
  };
  auto hasStar = [&](std::string_view number) {
    return ScriptCallHost::FindUISceneByName(panel).child("StarNormalNode").hasChild(number);
  };

  // Star 1 has no attributes, so attribute 20 rises from 0 to 7. The Speed column gives a second
  // line of the same name, from 100 to 130.
  opens({.kind = WhatGrows::Mount, .record = {.m_cfgId = 5, .m_starLv = 2}});
  EXPECT_EQ(line(panel, "ProItem3"), "Pace 0 7");
  EXPECT_EQ(line(panel, "ProItem4"), "Pace 100 130");

  // Here the attributes and battle values come with the record. Attribute 4 is missing before and
  // counts as 0, and it stands first though it was added last. The share is cut to whole percent:
  // 1050 gives 10% and 1290 gives 12%.
  opens(
      {.kind = WhatGrows::Dragon,
       .record = {.m_cfgId = 6, .m_starLv = 4},
       .before = {{{9, 10}}, 100},
       .now = {{{9, 12}, {4, 1}}, 150}});
  EXPECT_EQ(line(panel, "ProItem1"), "Speed 0 1");
  EXPECT_EQ(line(panel, "ProItem3"), "Share of the attributes 10% 12%");
  EXPECT_EQ(line(panel, "BattleValueShowNode"), "Battle value 100 150");
  EXPECT_TRUE(hasStar("6"));
  EXPECT_FALSE(hasStar("7")) << "then it is reborn";

  // Level 30 has ShowStairs 4, and the tier before it is taken as one less. A change of rank shows
  // tiers in place of stars.
  opens(
      {.kind = WhatGrows::Dragon,
       .change = GrowthChange::rank,
       .record = {.m_cfgId = 6, .m_level = 30},
       .now = {{{9, 12}}}});
  EXPECT_EQ(read(panel, "preLv") + read(panel, "nextLv"), "Tier 3Tier 4");
  EXPECT_FALSE(sees(panel, "StarNormalNode"));

  // The model stands where the second to fourth entries of GradeUpUI put it: [1.5,1,2,3,4,5,6]
  // gives (1, 2, 3).
  opens({.kind = WhatGrows::HolyShield, .change = GrowthChange::rank});
  EXPECT_EQ(read(panel, "preLv") + read(panel, "nextLv"), "Tier 2Tier 3");
  EXPECT_EQ(ScriptCallHost::FindUISceneByName(panel).child("ModelNode/model").position(), Vector3(1, 2, 3));

  // Without data a showcase has empty places, and can be closed all the same.
  for (int64_t kind = 1; kind <= 13; ++kind) {
    opens({.kind = WhatGrows(kind)});
    ReincarnationShowcasePanel.Open({WhatGrows(kind), 99});
    SkillLearntPanel.Open({WhatGrows(kind), 99, kind, 99});
    SkillRaisedPanel.Open({.kind = WhatGrows(kind), .cfgId = 99, .skillType = kind});
    CommonUI::SkillPlaceOpenedPanel.Open(WhatGrows(kind));
    tick();
    // Which of the five opens depends on the kind, so the loop closes those it finds before the
    // next kind is tried.
    for (auto screen :
         {"CommonSkillDeblockingPanel", "CommonSkillArrivedPanel", "CommonSkillActivePanel",
          "CommonSamsaraArrivedPanel", "CommonArrivedPanel"})
      if (isOpen(screen)) press(screen, "CloseBtn");
  }
  EXPECT_FALSE(isOpen("CommonArrivedPanel"));
}

struct GrowthCards : Game {
  GrowthCards() {
    table("PetBase", "ID Name Open\n1 Fox 1\n");
    table("PetLevel", "ID MaxLv Exp\n1 9 100\n2 9 200\n3 9 300\n4 9 400\n");
    table("PetBreak", "ID MaxLv NeedItem\n0 2 []\n1 3 [[131,5]]\n2 9 [[131,7]]\n");
    table("PetStar", "ID Star NeedItem\n1 1 [[132,10]]\n1 2 [[132,20]]\n1 3 [[132,40]]\n");
    table("PetReincarnation", "ID LevelMax StarMax AwakenMax\n1 [9] [9] [9]\n");
    table("PetExpItem", "ID Exp\n121 30\n");
    table(
        "Item",
        "ID Name UseType UseParam1 UseParam2 UseParam3 UseParam4\n"
        "50 Card 57 1 4 3 [[121,0]]\n51 Small 57 1 0 0 []\n");
    callByPath("MsgManager.initGlobalMsg");
    receive(msg::PlayerBaseInfo{.m_level = 50});
    forgetSent();
    opens({48, 161, 215});
    // Stack 7 holds two cards of item 50, and stack 8 one of item 51. The tests pass the stack
    // number, not the item number.
    receive(msg::GS2U_item_bag_list{{{1, 50, 0, {{7, 50, 2}, {8, 51, 1}}}}});
  }
  // How many of each item the player gets back, such as "11|5|30".
  std::string uses(int64_t id, msg::GrowthEntry pet) {
    pet.m_id = 1;
    receive(msg::GS2U_PetUpdate{{{pet}}});
    // The stack is dereferenced without a check, so the id must be one that the constructor has
    // put into the bag.
    ItemBags::useItem(*ItemBags::findStack(id));
    tick();
    return column(notice, "List", "IconTrans/UIItem/Count");
  }
  static constexpr std::string_view notice = "PWMH_ShootUpCard_Notice";
};

TEST_F(GrowthCards, WhatWasSpentOrTheCardsWorthComesBack) {
  // Levels 1 and 2 cost 100 + 200, and 1 more was gained: 301 at 30 for each item rounds up to 11.
  // The first break cost 5, and star rows 1 and 2 add up to 10 + 20 = 30.
  EXPECT_EQ(uses(7, {.m_level = 3, .m_exp = 1, .m_break_lv = 1, .m_star = 2}), "11|5|30");
  EXPECT_EQ(
      read(notice, "Text2"),
      "It rises to level 4, and you get back what its levels have cost.\nIt rises to 3★.");
  press(notice, "Close");
  // Now it is 600 / 30 = 20 for the levels, 5 + 7 = 12 for the breaks and 10 + 20 + 40 = 70 for
  // the stars.
  EXPECT_EQ(uses(7, {.m_level = 4, .m_break_lv = 2, .m_star = 3}), "20|12|70");
  press(notice, "Close");
  // Nothing has been spent on this pet yet, so the card raises it and the list stays empty.
  EXPECT_EQ(uses(7, {.m_level = 1, .m_star = 0}), "");
  press(notice, "Close");
  EXPECT_EQ(uses(8, {.m_level = 1, .m_star = 0}), "10");
  // This card raises nothing, so it is used at once and the pet's page is not opened first.
  press(notice, "Commit");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemDBID, 8);
  EXPECT_FALSE(isOpen("PetDevelopPanel"));
}

TEST_F(GrowthCards, TheCardIsUsedWhereThePlayerSeesItsEffect) {
  std::string shown;
  uses(7, {.m_level = 1, .m_star = 1});
  press(notice, "Commit");
  // The page opens first and the card is sent a moment later, between 0.2 and 0.7 seconds after
  // the tap.
  tick(0.2);
  EXPECT_TRUE(sees("PetDevelopPanel", "Own/StarPage"));
  EXPECT_TRUE(sentNothing());
  tick(0.5);
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemCount, 1);
  // The gain is held back although no showcase is open yet, so using the card has already
  // announced one.
  afterShowcase([&] { shown += "gain"; });
  receive(msg::GS2U_PetUpdate{{{{.m_id = 1, .m_level = 4, .m_star = 3}}}});
  tick();
  EXPECT_EQ(shown, "");
  press("CommonArrivedPanel", "CloseBtn");
  EXPECT_EQ(shown, "gain");
}

}  // namespace
