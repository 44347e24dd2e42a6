/*
 * Checks pet growth by its numbers: how pills change what a level adds, when a skill place may
 * open, and how skill offers are sorted. The tests put a few rows into config tables, feed server
 * messages to the shared pets object or sort a plain list, and compare the outcome. The fixture's
 * rows are small enough to work the results out by hand.
 */
#include "shared/growth/Growth/Spirit.h"

#include "features/companions/PetManager.h"
#include "schema/PetManager.h"
#include "schema/PlayerInfo.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "tests/Game.h"

namespace {

using PetManager::pets;

struct Spirits : Game {
  Spirits() {
    table("PetSoulLv", "ID MaxLv Exp AttrAdd\n1 2 100 [[1,1000]]\n2 2 100 []\n");
    table("PetPillAttr", "ID ItemID AttrAdd\n1 201 [[105,2500],[85,30]]\n2 202 [[105,5000],[1,20],[5,20]]\n");
    table("PetPill", "ID ItemID Max\n40 201 5\n60 201 10\n90 202 9\n80 201 20\n");
    callByPath("MsgManager.initGlobalMsg");
  }
};

TEST_F(Spirits, PillsRaiseWhatItsLevelAddsUpToACap) {
  EXPECT_EQ(pets.spirit.level(), 0) << "the server hasn't told of it";
  receive(msg::GS2U_MolingUpdate{{{.m_lv = 1, .m_pill1 = 2, .m_pill2 = 1}}});
  // Property 105 counts in ten-thousandths: two first pills make 2 * 2500 and one second pill
  // 5000, so each kind gives a factor of 1.5. The factors multiply and the flat 20 comes last,
  // 2250 + 20 = 2270. Properties 85 and 5 must not show up.
  EXPECT_EQ(pets.spirit.attributes(), (PropertyList{{1, 1000 * 1.5 * 1.5 + 20}}));
  EXPECT_EQ(pets.spirit.attributes(0), (PropertyList{{1, 20}})) << "what the next level will bring";
  EXPECT_FALSE(pets.spirit.nextPill(3).can()) << "no such pill";
  // The cap stands in the lowest row of item 201 whose ID reaches the player's level, so 50 and 60
  // both read row 60. Level 90 lies beyond the last one, 80, and keeps its 20.
  for (auto [playerLevel, most] : {std::pair{50, 10}, {60, 10}, {90, 20}}) {
    receive(msg::PlayerBaseInfo{.m_level = playerLevel});
    EXPECT_EQ(pets.spirit.nextPill(1).most, most) << playerLevel;
  }
}

TEST_F(Spirits, PlacesOpenAndHoldSkills) {
  table(
      "PetSkillOpen",
      "ID NeedWay NeedPetLv Show\n1 1 5 []\n2 2 3 []\n3 2 0 [[1,1,300],[1,2,6]]\n4 2 0 "
      "[[1,1,300],[2,2,0]]\n");
  SkillSlots& slots = pets.slots;
  receive(
      msg::GS2U_MolingSkillUpdate{{{{.m_pos = 1, .m_id = 7, .m_skill_id = 70}, {.m_pos = 2}, {.m_pos = 9}}}});
  EXPECT_EQ(slots.firstFree(), 2);
  EXPECT_EQ(slots.positionOf(7), 1);
  // Place 2 is open with nothing in it, and an id of 0 must not be found there.
  EXPECT_EQ(slots.positionOf(0), 0);
  EXPECT_FALSE(slots.canOpen(2)) << "it is open";
  // Conditions in Show that share their first number form one group and must hold together. Row 4
  // spreads its two over groups 1 and 2, so either will do.
  EXPECT_FALSE(slots.isShown(3)) << "both conditions must hold";
  EXPECT_TRUE(slots.canOpen(4)) << "one of two groups is enough";
}

TEST_F(Spirits, OffersStandInOrder) {
  table("SkillBase", "ID SkillCharacter\n10 1\n11 5\n20 1\n");
  table("SkillCorr", "ID SkillCharacter\n10 3\n");
  List<SkillOffer> offers{
      {.skill = 11},
      {.skill = 10, .level = 2, .isOwned = true},
      {.skill = 20, .level = 2, .isOwned = true},
      {.skill = 10, .level = 3, .isOwned = true},
      {.type = 2, .skill = 10, .isOwned = true}};
  auto order = [&](EqualOffers equal) {
    sortOffers(offers, equal);
    std::string all;
    for (const auto& offer : offers) all += str(offer.type, ":", offer.skill, "/", offer.level, " ");
    return all;
  };
  // Owned offers come first, which puts 11 last in spite of its 5. The two modes differ only in
  // the pair at level 2, 20 and 10.
  EXPECT_EQ(order(EqualOffers::heldFirst), "2:10/0 1:10/3 1:20/2 1:10/2 1:11/0 ");
  EXPECT_EQ(order(EqualOffers::lowerIdFirst), "2:10/0 1:10/3 1:10/2 1:20/2 1:11/0 ");
}

}  // namespace
