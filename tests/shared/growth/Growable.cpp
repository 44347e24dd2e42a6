/*
 * Shows that the shared growth screens can serve a feature they have no code for, from a single
 * Growable record of numbers and callbacks. The record describes lanterns; the tests open panels,
 * use items and send a reward, then read what the screens made of its answers. Tests and callbacks
 * meet in the globals `stars` and `opened`, which the fixture puts back after each test. The tests
 * on plain InGame put features with tables of their own through the same card reckoning and the
 * same question about a second one.
 */
#include "shared/growth/Growable.h"

#include "headless/EngineFlaws.h"
#include "schema/DragonGodManager.h"
#include "schema/GainsManager.h"
#include "schema/ItemBagMessage.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/gains/GotItems.h"
#include "shared/screens/CommonUI/Screens.h"
#include "tests/Game.h"

namespace {

constexpr WhatGrows lantern{901};
int64_t stars = 2;
std::string opened;

// A feature that the shared screens have never heard of.
const Growable lanterns{
    {.number = lantern,
     .name = [](int64_t id) { return str("Lantern ", id); },
     .changes =
         [](const GrowthShowcaseManager::GrownSubject& arrived) {
           // The old value is fixed at 3, so an arrival at level 5 reads "Light 3" with "(+2)"
           // beside it.
           return GrowthInWords{
               .lines = {GrowthInWords::Line::plain("Light", 3, double(arrived.record.m_level))}};
         },
     .reincarnationAttributes = [](int64_t id) { return Rows{{4, id}}; },
     .placeOpened = "A new wick",
     .places = [] { return List<Growable::Place>{{.whenOpens = "at dusk"}}; },
     .cards = 902,
     .cardTarget =
         [](int64_t) {
           // `stars` is read anew at each call, so a test can change it between two uses of a
           // card.
           return CardTarget{
               .stars = stars,
               .costOf = [](int64_t star) { return Rows{{150, 10 * star}}; },
               .worth = {{150, 5}}};
         },
     .open = [](int64_t id, int64_t tab, Callback<>) { opened = str(id, " at ", tab); },
     .givers = {903},
     .insteadOfSecond = [](int64_t itemId) -> std::optional<Growable::DuplicateOffer> {
       // Item 32 is a giver too, but without an offer it is used with no question asked.
       if (itemId != 33) return {};
       return Growable::DuplicateOffer{.asks = "Another?", .gives = {{.m_itemId = 150, .m_itemNum = 8}}};
     },
     .rewards = {904}}};

const Screen<> slowScreen{.path = "tests/LanternPanel", .chain = 5, .later = true};

// UseType ties an item to its feature: 902 is in `cards` above, 903 in `givers`. No test passes
// `lanterns` on by name.
struct Lanterns : InGame {
  Lanterns() {
    table(
        "Item",
        "ID Name UseType UseParam1 UseParam3\n31 Card 902 7 3\n32 Lantern 903 7 0\n33 Lantern 903 8 0\n"
        "150 Oil 0 0 0\n");
  }
  // Both are globals, so what one test leaves in them would reach the next.
  ~Lanterns() override { stars = 2, opened = {}; }
};

TEST_F(Lanterns, ShowWhatTheirFeatureTells) {
  GrowthShowcaseManager::GrowthShowcasePanel.Open({.kind = lantern, .record = {.m_level = 5}});
  tick();
  EXPECT_EQ(read("CommonArrivedPanel", "ProItem1/NowValue_Text"), "Light 3");
  EXPECT_EQ(read("CommonArrivedPanel", "ProItem1/DifferenceValue_Text"), "(+2)");
  GrowthShowcaseManager::ReincarnationShowcasePanel.Open({lantern, 12});
  tick();
  EXPECT_EQ(read("CommonSamsaraArrivedPanel", "ProItem1/NewValue_Text"), "+12");
  CommonUI::SkillPlaceOpenedPanel.Open(lantern);
  tick();
  EXPECT_EQ(read("CommonSkillDeblockingPanel", "SoulSkill_Btn1/Text"), "at dusk");
  // `places` lists one place, so the second button has to stay hidden.
  EXPECT_FALSE(sees("CommonSkillDeblockingPanel", "SoulSkill_Btn2"));
  receive(msg::GS2U_DuplicateReward{.m_type = 904, .m_id = 7});
  tick();
  EXPECT_EQ(read("ItemCardPanel", "Name"), "Lantern 7");
}

TEST_F(Lanterns, ACardGivesBackWhatItsStarsHaveCost) {
  auto uses = [&] {
    ItemBags::useItem(*ItemBags::findStack(own(31)));
    tick();
    return column("PWMH_ShootUpCard_Notice", "List", "IconTrans/UIItem/Count");
  };
  // The lantern has 2 stars and the card leads to 3. Back come 5 for the lantern itself and 10 +
  // 20 for the stars it had.
  EXPECT_EQ(uses(), "35");
  press("PWMH_ShootUpCard_Notice", "Commit");
  EXPECT_EQ(opened, "7 at 2");
  stars = 4;
  opened = {};
  // With 4 stars, a card for 3 raises nothing. The card's three stars are paid for, 5 + 10 + 20 +
  // 30, and the fourth isn't.
  EXPECT_EQ(uses(), "65");
  press("PWMH_ShootUpCard_Notice", "Commit");
  EXPECT_EQ(opened, "") << "it raises nothing";
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemCount, 1);
}

TEST_F(Lanterns, ACardIsUsedOnceWhatItRaisesShows) {
  ItemBags::useItem(*ItemBags::findStack(own(31)));
  tick();
  // A screen now takes 0.75 seconds to come, so after 0.7 the card must still be unused. The next
  // tick passes that point.
  headless::engineFlaws.screenSeconds = 0.75;
  press("PWMH_ShootUpCard_Notice", "Commit");
  // The `open` callback only notes its arguments, so the test opens a screen itself.
  slowScreen.Open();
  tick(0.7);
  EXPECT_TRUE(sentNothing());
  tick(0.5);
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemCount, 1);
  headless::engineFlaws = {};
}

// What a card does that raises to that level and star: what comes back, such as "132x10", and the text.
std::string cardOf(WhatGrows kind, int64_t id, int64_t level, int64_t star) {
  const ItemRow card{.UseParam1 = id, .UseParam2 = level, .UseParam3 = star, .UseParam4 = {{121, 0}}};
  const CardEffect effect = effectOf(Growable::of(kind).cardTarget(id), card);
  std::string all;
  for (const auto& item : effect.returned) all += str(item.m_itemId, "x", item.m_itemNum, " ");
  return all + effect.text;
}

TEST_F(InGame, CardsOfRelicsAndGodsAskTheirTables) {
  // Relic 5 is of element 2. The rows of element 1 and of relic 6 hold 900s, which would show up
  // if the wrong row were read.
  table("HallowsBaseNew", "ID Element RareType\n5 2 3\n6 1 1\n");
  table("HallowsLevelNew", "Lv Element Exp MaxLv\n1 1 900 9\n1 2 100 9\n2 2 200 9\n");
  table("HallowsBreakNew", "Lv Element MaxLv NeedItem\n0 2 2 []\n1 2 9 [[131,5]]\n1 1 9 [[131,900]]\n");
  table("HallowsExpItemNew", "ID Exp\n121 30\n");
  table("HallowsStarNew", "ID Star NeedItem\n5 1 [[132,10]]\n6 1 [[132,900]]\n");
  EXPECT_EQ(
      cardOf(WhatGrows::Holy, 5, 3, 0), "132x10 It rises to level 3.\nYou get what its first star costs.");

  table("DragonBaseNew", "ID Type Recount\n7 1 [[141,4]]\n");
  table("DragonStarNew", "ID Star NeedItem\n7 0 [[141,10]]\n7 1 [[141,20]]\n7 2 [[141,900]]\n");
  EXPECT_EQ(cardOf(WhatGrows::Dragon, 7, 9, 2), "141x4 It rises to 2★.");
  receive(msg::GS2U_DragonUpdate{{{.m_id = 7, .m_star = 2}}});
  // 4 from Recount, and 10 + 20 from the rows of stars 0 and 1. The 900 of row 2 would pay for a
  // step beyond the card.
  EXPECT_EQ(
      cardOf(WhatGrows::Dragon, 7, 9, 2), "141x34 It has those stars already: you get what they are worth.");
  EXPECT_EQ(cardOf(WhatGrows::Dragon, 7, 9, 0), "");
}

TEST_F(InGame, WhatNobodyOwnsYetIsntAskedAbout) {  // here no server has told of relics, titles and trophies
  table("Item", "ID Name UseType UseParam1\n41 Relic 43 5\n42 Title 18 9\n43 Cup 79 3\n");
  table("title", "ID TimeLimit Recount\n9 0 [3,50]\n");
  for (int64_t item : {41, 42, 43}) EXPECT_FALSE(CommonNotice::askIfOwned(900, item)) << item;
}

TEST_F(Lanterns, ASecondOneIsAskedAbout) {
  EXPECT_FALSE(CommonNotice::askIfOwned(900, 32));
  EXPECT_TRUE(CommonNotice::askIfOwned(900, 33));
  tick();
  EXPECT_EQ(read("NewConfirm", "Content"), "Another?");
}

}  // namespace
