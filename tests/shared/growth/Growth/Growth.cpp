/*
 * Tests how pets, mounts and wings are raised, from tables and server messages through to the
 * screens and the requests they send. The fixture loads small pet tables, a purse and a bag. A
 * test replaces the tables it needs, reports pets with `tells`, then asks `nextRaise` about a step
 * or presses buttons. Answers are fed in by hand, and several results hang on whether the news of
 * the pet or the bag comes before the answer to the request.
 */
#include "shared/growth/Growth/Growth.h"

#include "features/companions/MountGrowthManager.h"
#include "features/companions/PetManager.h"
#include "headless/Screens.h"
#include "schema/GameMessageManager.h"
#include "schema/ItemBags.h"
#include "schema/MountGrowthManager.h"
#include "schema/PetManager.h"
#include "schema/PlayerInfo.h"
#include "schema/ShopManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/menu/MainMenuManager.h"
#include "tests/Game.h"
#include "tests/wayFrom.h"

namespace {

using enum GrowthStep;
using PetManager::pets;

// Pet 1 is the usual subject. The bag sits right at its limits: two of food 121 give 60 of the 100
// experience that level 1 needs, and ten of item 131 pay for a summon or a first star, but not for
// the second, which asks 20.
struct Growing : Game {
  Growing() {
    table(
        "PetBase",
        "ID Name Open RareType OrderBy AttrBase Consume\n"
        "1 Fox 1 0 2 [[1,1000],[3,50]] [[131,10]]\n"
        "2 Owl 0 1 1 [[1,1001]] [[132,10]]\n"
        "3 Cat 1 1 1 [[1,1000]] []\n"
        "1293000 Ghost 1 0 1 [] []\n");
    table("PetLevel", "ID MaxLv Exp AttrAdd\n1 3 100 []\n2 3 200 [[1,200],[9,40]]\n3 3 400 []\n");
    // The ID is the number of breaks done and MaxLv the level they allow: 2 at first, 3 after one
    // break, 5 after two.
    table(
        "PetBreak",
        "ID MaxLv MaxBL NeedLv NeedItem Attribute\n"
        "0 2 2 0 [] []\n1 3 2 2 [[1,500]] [[3,10]]\n2 5 2 1 [[1,500]] []\n");
    table(
        "PetStar",
        "ID Star NeedItem AttrIncrease AttrAdd StarMax\n"
        "1 1 [[131,10]] 2000 [[9,15]] 2\n1 2 [[131,20],[199,1]] 3000 [] 2\n2 1 [] 0 [] 2\n");
    table("PetAwaken", "ID Level NeedLv NeedItem AttrAdd\n1 1 2 [[1,100]] [[4,7]]\n");
    table("PetSublimate", "ID MaxLv NeedAwaken NeedItem AttrAdd\n1 1 1 [[1,100]] [[1,5]]\n");
    // The first number of a pair is the cap before a pet is born anew, the second the cap after
    // it.
    table(
        "PetReincarnation",
        "ID LevelMax StarMax AwakenMax\n1 [3,5] [2,4] [1,2]\n2 [3,5] [2,4] [1,2]\n3 [3] [2] [1]\n");
    table("PetExpItem", "ID Exp\n121 30\n122 1000\n123 0\n");
    table("PetSoulLv", "ID MaxLv Exp AttrAdd\n1 2 100 [[1,1000]]\n2 2 100 [[1,2000]]\n");
    callByPath("MsgManager.initGlobalMsg");
    opens({48, 82, 103, 161, 162, 163, 215, 216});
    receive(msg::PlayerBaseInfo{.m_level = 50});
    // Drops what the start has sent, so that `sent` and `sentNothing` see what the test itself
    // causes.
    forgetSent();
    receive(msg::GS2U_currency_list{{{1, 500}}});
    bag({{1, 121, 2}, {2, 131, 10}, {3, 123, 5}});
  }
  // The list stands for the whole bag: an item left out is gone, and an empty list empties it.
  void bag(List<msg::BagItemRecord> items) { receive(msg::GS2U_item_bag_list{{{1, 50, 0, items}}}); }
  // Fields left out of an entry arrive as 0, so each entry has to give the full state of its pet.
  // Pets without an entry stay as they were.
  void tells(List<msg::GrowthEntry> entries) { receive(msg::GS2U_PetUpdate{{entries}}); }
  // The pet has to be one that `find` knows, as its result is dereferenced. It needn't be owned.
  static Raise next(GrowthStep step, int64_t id = 1) { return pets.nextRaise(step, *pets.find(id)); }
};

TEST_F(Growing, APressBuysTheFoodThatIsMissingWhereThePlayerWantsIt) {
  constexpr std::string_view up = "Own/LevelPage/Btn_Up";
  table("Item", "ID Name\n121 Hay\n1290000 Meat\n");
  table("ItemShortcutShop", "ID ShopId\n121 7\n1290000 7\n");
  table("PetExpItem", "ID Exp\n121 30\n1290000 20\n");
  tells({{.m_id = 1, .m_level = 1, .m_exp = 9, .m_star = 1}});
  PetManager::openScreen(1, 1, 1);
  tick();
  press("PetDevelopPanel", "Own/LevelPage/Toggle_Buy");
  press("PetDevelopPanel", up);
  sent<msg::U2GS_GetShopDataInfoReq>();
  msg::ShopGoodsRecord food{
      .m_shopDataID = 5, .m_item = {.m_itemDataID = 1290000, .m_oldCount = 1}, .m_currency1 = {1, 10, 10}};
  auto offer = [&] {
    receive(msg::GS2U_GetShopDataInfoRet{.m_data_list = {{7, 100, {food}}}});
    tick();
  };
  // The hay leaves 31 experience open, which takes 2 meat at 20 each, and 2 x 10 is the price.
  offer();
  EXPECT_NE(read("BuyWithItem", "Cost").find("20"), std::string::npos) << "91 are missing, 60 are there";
  back();
  // Backing out of the offer calls off the whole meal, the hay included.
  EXPECT_TRUE(sentNothing());
  press("PetDevelopPanel", up);
  offer();
  press("BuyWithItem", "btnSite/1");
  sent<msg::U2GS_ShopBuyNew>();
  // Another pet is chosen while the purchase is under way. The meal must still go to pet 1.
  press("PetDevelopPanel", "List/1");
  receive(msg::GS2U_ShopBuyAckNew{});  // comes before the news of the bag
  const auto fed = sent<msg::U2GS_PetAddLv>();
  EXPECT_EQ(fed.m_id, 1) << "for whom it was bought";
  ASSERT_EQ(fed.m_costs.size(), 2);
  // The bag doesn't hold the 2 meat yet, so they have to be counted from the purchase.
  EXPECT_EQ(
      std::pair(fed.m_costs[1].m_item_id, fed.m_costs[1].m_num), std::pair(int64_t{1290000}, int64_t{2}));
  receive(msg::GS2U_PetAddLvRet{{.m_id = 1}});
  tick(1);
  press("PetDevelopPanel", "List/0");
  press("PetDevelopPanel", "Own/LevelPage/Toggle_Buy");
  press("PetDevelopPanel", up);
  // The meal still falls short, but with the toggle off again it is sent with the hay alone, and
  // nothing is bought.
  EXPECT_EQ(sent<msg::U2GS_PetAddLv>().m_costs.size(), 1) << "with what is there";
}

TEST_F(Growing, ABigMealTakesNoSmallOnesAlong) {
  bag({{1, 121, 2}, {2, 122, 1}});
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}});
  // At 0, the small ones give 60 of 100, so the big one is needed, and then it is enough alone. At
  // 40, the 60 still missing are just the two small ones. At 71, one of them covers the 29.
  for (auto [exp, small, big] : {std::tuple(0, 0, 1), {40, 2, 0}, {71, 1, 0}}) {
    tells({{.m_id = 1, .m_level = 1, .m_exp = exp, .m_star = 1}});
    int64_t gives = 0, counts[2] = {};
    const Meal meal = next(level).meal();
    for (const Cost& item : meal.items) {
      counts[item.item == 122] = item.count;
      gives += item.count * (item.item == 122 ? 1000 : 30);
    }
    EXPECT_EQ(counts[0], small) << exp;
    EXPECT_EQ(counts[1], big) << exp;
    EXPECT_EQ(meal.exp, gives);
  }
}

TEST_F(Growing, FoodMayBeACurrency) {
  // Food 2 is held in the purse and not in the bag, and the meal has to find it there.
  table("PetExpItem", "ID Exp\n2 30\n");
  receive(msg::GS2U_currency_list{{{2, 50}}});
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}});
  const Meal meal = next(level).meal();
  ASSERT_EQ(meal.items.size(), 1);
  EXPECT_EQ(meal.exp, 30 * meal.items[0].count);
}

TEST_F(Growing, ItRisesByItselfFromABreakOn) {
  receive(msg::GS2U_MolingUpdate{{{.m_lv = 2}}});
  // Level 2 is the cap before the first break, so the automatic button has to begin with a break
  // and not with food.
  tells({{.m_id = 1, .m_level = 2, .m_star = 1}});
  PetManager::openScreen(1, 1, 1);
  tick();
  forgetSent();
  press("PetDevelopPanel", "Own/LevelPage/Btn_Auto");
  EXPECT_EQ(sent<msg::U2GS_PetAddBreak>().m_id, 1);
}

TEST_F(Growing, AnItemTellsWhatItsPetIsWorthFreshAndGrown) {
  table("Item", "ID Name ItemType UseParam1\n9 Fox 3 1\n10 Stone 2 1\n");
  table("PetBase", "ID Open AttrBase ValueTips\n1 1 [[85,5]] 1.5\n");
  table("PetBreak", "ID MaxLv MaxBL Attribute\n0 2 1 []\n1 3 1 [[85,10]]\n");
  table("PetStar", "ID Star AttrAdd StarMax\n1 1 [[85,15]] 2\n1 2 [[85,33]] 2\n");
  auto value = [](int64_t item, bool isGrown) {
    return callFeature("CommonUI.GetBattleValueByType", {item, isGrown}).whole();
  };
  // Fresh means the base and the first star, 5 + 15, without the factor from ValueTips.
  EXPECT_EQ(value(9, false), 20);
  // Grown takes the last break and the last star, 5 + 10 + 33. The 15 of the first star isn't
  // added, as a star's row replaces the one before it.
  EXPECT_EQ(value(9, true), 72) << "half as much again as 48";
  // The stone has UseParam1 1 as well, but its ItemType is another, so it stands for no pet.
  EXPECT_EQ(value(10, true), 0);
}

TEST_F(Growing, EachStepAsksForWhatItsTablesSay) {
  struct Case {
    std::string_view what;
    msg::GrowthEntry pet;
    GrowthStep step;
    // `can` means the step can be completed now. `canStart` also holds when only part of the food
    // is there, as with 60 of 100.
    bool can, canStart;
  };
  // At level 2 even 199 of 200 experience doesn't help, since the cap of the first break row has
  // to be lifted first.
  for (const auto& [what, pet, step, can, canStart] : {
           Case{"60 of 100 are in the bag", {.m_id = 1, .m_level = 1, .m_star = 1}, level, false, true},
           Case{"exactly enough", {.m_id = 1, .m_level = 1, .m_exp = 40, .m_star = 1}, level, true, true},
           Case{
               "has to break through",
               {.m_id = 1, .m_level = 2, .m_exp = 199, .m_star = 1},
               level,
               false,
               false},
           Case{"below the level of its break", {.m_id = 1, .m_level = 1, .m_star = 1}, breaks, false, false},
           Case{"breaks through", {.m_id = 1, .m_level = 2, .m_star = 1}, breaks, true, true},
           Case{"no further break", {.m_id = 1, .m_level = 3, .m_break_lv = 1}, breaks, false, false},
           Case{"costs 20", {.m_id = 1, .m_level = 1, .m_star = 1}, star, false, false},
           Case{"costs 10", {.m_id = 1, .m_level = 1, .m_star = 0}, star, true, true},
           Case{"needs two stars", {.m_id = 1, .m_level = 1, .m_star = 1}, awaken, false, false},
           Case{"awakens", {.m_id = 1, .m_level = 1, .m_star = 2}, awaken, true, true},
           Case{"hasn't awakened", {.m_id = 1, .m_level = 1, .m_star = 2}, soul, false, false},
           Case{"tempers", {.m_id = 1, .m_level = 1, .m_star = 2, .m_awaken_lv = 1}, soul, true, true},
       }) {
    // The first break asks for NeedLv 2, which is compared with this m_lv and not with the pet's
    // level. Below, m_lv 1 makes the same break fail.
    receive(msg::GS2U_MolingUpdate{{{.m_lv = 2}}});
    tells({pet});
    EXPECT_EQ(next(step).can(), can) << what;
    EXPECT_EQ(next(step).canStart(), canStart) << what;
  }
  receive(msg::GS2U_MolingUpdate{{{.m_lv = 1}}});
  tells({{.m_id = 1, .m_level = 2, .m_star = 1}});
  EXPECT_FALSE(next(breaks).can()) << "the spirit is too young";
  EXPECT_FALSE(next(star, 2).can()) << "nobody sees it yet";

  tells({{.m_id = 1, .m_level = 3, .m_break_lv = 1}});
  EXPECT_TRUE(next(breaks).isFull()) << "what lies ahead is for those who are born anew";
  // Being born anew moves the level cap of pet 1 from 3 to 5, which brings the second break within
  // reach. Its NeedLv is 1, and the 500 it costs are in the purse.
  tells({{.m_id = 1, .m_level = 3, .m_break_lv = 1, .m_is_rein = 1}});
  EXPECT_TRUE(next(breaks).can());
}

TEST_F(Growing, WhatNothingLeadsToIsNoNews) {
  // The owl's Consume is empty. Taken as a price of nothing, it would light a red point that no
  // press could clear.
  table("PetBase", "ID Name Open Consume\n1 Fox 1 [[131,10]]\n2 Owl 1 []\n");
  EXPECT_TRUE(next(star).can());
  EXPECT_FALSE(next(star, 2).can()) << "an event gives it, and no pieces do";
  bag({});
  EXPECT_FALSE(pets.hasRedPoint());
}

TEST_F(Growing, OnlyWhatThePlayerOwnsIsToGetAStar) {
  table("FastStronger", "ID\n15\n");
  const auto isHinted = [] {
    StrengthenManager::checkGroup(4);
    return StrengthenManager::hasHints();
  };
  // The ten pieces are enough to summon the fox, so the step itself is possible. The hint asks for
  // more than that.
  EXPECT_TRUE(next(star).can());
  EXPECT_FALSE(isHinted()) << "the fox can only be summoned";
  bag({{2, 131, 20}});
  tells({{.m_id = 1, .m_star = 1}});
  EXPECT_TRUE(isHinted());
}

TEST_F(Growing, ADamagedRowHidesNoOther) {
  // [3] lacks its amount and [131] its count. Only the broken pair is dropped: [1,1000] still
  // counts, and the owl's row is read as usual.
  table("PetBase", "ID Name Open AttrBase Consume\n1 Fox 1 [[1,1000],[3]] [[131]]\n2 Owl 1 [] [[131,10]]\n");
  EXPECT_TRUE(pets.hasRedPoint()) << "the owl can be summoned";
  EXPECT_TRUE(logged("entry -1 of a list of 1"));
  EXPECT_EQ(pets.attributes(level, *pets.find(1)), (PropertyList{{1, 1000}}));
}

TEST_F(Growing, APlaceHoldsASkillWhoseOwnerIsKnownLater) {
  table("MountBaseNew", "ID Name Open StarIniti\n5 Ram 1 0\n6 Elk 1 0\n");
  table("MountStarNew", "ID Star Skill StarMax\n5 0 [[1,11]] 9\n5 3 [[1,12],[2,13]] 9\n6 1 [[1,14]] 9\n");
  table("SkillCorr", "ID AssemblingType\n13 8\n");
  // The places arrive before the mounts they name, so their skills can't be worked out yet.
  receive(msg::GS2U_ShoulingSkillUpdate{
      {{{.m_pos = 1, .m_id = 5, .m_skill_idx = 2},
        {.m_pos = 2, .m_id = 6, .m_skill_idx = 9},
        {.m_pos = 3}}}});
  const SkillSlots& slots = MountGrowthManager::mounts.slots;
  // A place counts as taken by its mount's id, even while its skill is unknown. Otherwise place 1
  // would be offered again.
  EXPECT_EQ(slots.firstFree(), 3);
  receive(msg::GS2U_MountNewUpdate{{{{.m_id = 5, .m_star = 3}, {.m_id = 6, .m_star = 1}}}});
  // Star 3 of mount 5 lists the skills 12 and 13, and m_skill_idx 2 picks the second.
  EXPECT_EQ(slots.all()[0].m_skillId, 13);
  // Skill 13 has AssemblingType 8, so no other skill of that type may be placed.
  EXPECT_FALSE(slots.takes(8));
  EXPECT_EQ(slots.all()[1].m_skillId, 0) << "it gives no ninth one";
}

TEST_F(Growing, AnUnknownRecordCostsOnlyItself) {
  tells({{.m_id = 77, .m_level = 9}, {.m_id = 2, .m_level = 3, .m_star = 1, .m_is_rein = 1, .m_grade = 2}});
  EXPECT_TRUE(logged("找不到魔宠 cfgId：77"));
  EXPECT_TRUE(pets.isOwned(2));
  // Its LevelMax is [3,5], and m_is_rein 1 picks the 5.
  EXPECT_EQ(pets.find(2)->m_maxLevel, 5);
  EXPECT_FALSE(pets.find(1293000));
  EXPECT_EQ(pets.listed(), (List<int64_t>{2, 1, 3}));
  pets.setInBattle(3);
  // The pet in battle goes to the front, ahead even of one that is owned.
  EXPECT_EQ(pets.listed(), (List<int64_t>{3, 2, 1}));
  // At the ends of int64_t, a step up or down from a level overflows, which is undefined for
  // signed numbers. The search for the next skill has to cope with such levels.
  for (int64_t level : {INT64_MIN, INT64_MAX}) {
    tells({{.m_id = 1, .m_awaken_lv = level, .m_grade = level}});
    EXPECT_FALSE(pets.nextAwakenedSkill(*pets.find(1)).skill) << "damaged, and looked through all the same";
  }
}

TEST_F(Growing, AttributesAddUp) {
  tells({{.m_id = 1, .m_level = 2, .m_break_lv = 1, .m_star = 1, .m_awaken_lv = 1, .m_sublimate_lv = 1}});
  // Property 1 is 1000 + 200 from level 2, raised by the star's 2000 in 10000 to 1440, plus 5 from
  // PetSublimate. Property 3 is 50 + 10 from the break, raised to 72. The star's own 15 of
  // property 9 is added without the increase. The 40 of property 9 at level 2 doesn't count, as
  // the base row has no property 9.
  EXPECT_EQ(pets.attributes(*pets.find(1)), (PropertyList{{1, 1445}, {3, 72}, {4, 7}, {9, 15}}));
  tells({{.m_id = 2, .m_level = 1}, {.m_id = 3, .m_level = 1}});
  // 500 in 10000 of the owl's 1001 and the cat's 1000, the two with RareType 1, make 100 when
  // rounded down.
  EXPECT_EQ(pets.bondAttributes(196, 500), (PropertyList{{1, 100}}));
}

TEST_F(Growing, OfAllThatAreOwnedTheSumsAreTold) {
  table(
      "PetBase",
      "ID Name Open AttrBase Evaluate\n1 Fox 1 [[85,7]] 7\n2 Owl 1 [[85,3]] 20\n3 Cat 1 [[85,50]] 900");
  table("PetStar", "ID Star StarMax Evaluate AttrIncrease\n1 3 9 40 5000\n2 1 9 600 5000");
  table("PetAwaken", "ID Level Evaluate\n1 1 3000\n1 2 8000");
  table("PetPillAttr", "ID ItemID Evaluate\n1 131 10\n2 132 20\n3 133 30");
  receive(msg::GS2U_MolingUpdate{{{.m_lv = 1, .m_pill2 = 4, .m_pill3 = 1}}});
  tells(
      {{.m_id = 1, .m_level = 2, .m_star = 3, .m_awaken_lv = 1, .m_sublimate_lv = 5},
       {.m_id = 2, .m_level = 9, .m_star = 1}});
  std::string all;
  const Sections told = pets.totals();
  for (const auto& line : told.sections[0].lines) all += line.value + " ";
  // In order: 7 + 20 from PetBase, levels 2 + 9, stars 40 + 600, awakening 3000, the sublimate
  // level 5, and pills 4 x 20 + 1 x 30. The cat isn't owned, so its 900 is missing.
  EXPECT_EQ(all, "27 11 640 3000 5 110 ");
  // AttrIncrease 5000 adds half to 7 and to 3. Rounding after the sum would give 15.
  EXPECT_EQ(told.battleValue, "14") << "10.5 and 4.5, each rounded down";
}

TEST_F(Growing, FeedingGoesOnByItselfUntilTheFoodEnds) {
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}});
  pets.choose(1);
  // Turning it on sends the first meal at once, with both pieces of food in the bag.
  pets.up.turn(true);
  EXPECT_EQ(sent<msg::U2GS_PetAddLv>().m_costs, (List<msg::GrowthFood>{{121, 2}}));
  bag({{1, 121, 1}});
  tells({{.m_id = 1, .m_level = 1, .m_exp = 60, .m_star = 1}});
  // The next meal waits for this answer and then a short while, so the bag and the pet have to be
  // up to date before it comes.
  receive(msg::GS2U_PetAddLvRet{{.m_id = 1}});
  EXPECT_EQ(floatTexts(), "Experience +60");
  tick(0.4);
  EXPECT_EQ(sent<msg::U2GS_PetAddLv>().m_costs, (List<msg::GrowthFood>{{121, 1}}));
  bag({});
  // With the food gone, the answer leads to no further meal, and the switch turns itself off.
  receive(msg::GS2U_PetAddLvRet{{.m_id = 1}});
  tick(0.4);
  EXPECT_TRUE(sentNothing());
  EXPECT_FALSE(pets.up.isOn());
}

TEST_F(Growing, WhatIsFedShinesAndBrighterOnceItHasRisen) {
  constexpr std::string_view fed = "Name/Fx_UI_xiantiaosaoguang_1", risen = "Name/Fx_UI_shengjie_success";
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}});
  PetManager::openScreen(1, 1, 1);
  tick();
  receive(msg::GS2U_PetAddLvRet{{.m_err_code = 9, .m_id = 1}});
  EXPECT_FALSE(sees("PetDevelopPanel", fed) || sees("PetDevelopPanel", risen));
  tells({{.m_id = 1, .m_level = 1, .m_exp = 60, .m_star = 1}});
  receive(msg::GS2U_PetAddLvRet{{.m_id = 1}});
  EXPECT_TRUE(sees("PetDevelopPanel", fed));
  EXPECT_FALSE(sees("PetDevelopPanel", risen));
  // The answer below names only the pet. That it has risen shows in this news, which therefore has
  // to come first.
  tells({{.m_id = 1, .m_level = 2, .m_star = 1}});
  receive(msg::GS2U_PetAddLvRet{{.m_id = 1}});
  EXPECT_TRUE(sees("PetDevelopPanel", risen));
}

TEST_F(Growing, ItsScreenOpensWhoeverIsAskedFor) {
  table("WingBaseNew", "ID\n");
  callByPath("WingManager.OpenMainPanel");
  tick();
  EXPECT_TRUE(isOpen("WingDevelopPanel"));
  EXPECT_FALSE(sees("WingDevelopPanel", "Own/LevelPage")) << "there are no wings";
  // These are the pet, the page and the tab. No pet has the id 77.
  std::vector<Value> visit{int64_t{77}, int64_t{1}, int64_t{2}};
  callByPath("PetManager.OpenMainPanel", visit);
  tick();
  EXPECT_EQ(read("PetDevelopPanel", "Name"), "Fox") << "the first one, in place of one that isn't there";
  EXPECT_TRUE(sees("PetDevelopPanel", "ActivatePage"));
  // The screen is already open and has to swap its activation page for the pet's own pages, on the
  // tab kept from the call.
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}});
  EXPECT_FALSE(sees("PetDevelopPanel", "ActivatePage"));
  EXPECT_TRUE(sees("PetDevelopPanel", "Own/StarPage")) << "the tab that was asked for";
  EXPECT_FALSE(logged("no such row"));
}

TEST_F(Growing, TheirScreenComesBackOnItsTabWhereTheWayHasLedThroughItOnceMore) {
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}});
  constexpr int64_t records = 1, stars = 2;
  // Runs once with no tab asked for and once with one. In both, the tab the player pressed later
  // must win when the screen comes back.
  for (int64_t askedFor : {int64_t{0}, stars}) {
    PetManager::openScreen(0, records, askedFor);
    tick();
    press("PetDevelopPanel", "Awakening");
    for (auto page : {"Tabs/btn_2", "Tabs/btn_1"}) {
      press("PetMainPanel", page);
      tick();
    }
    const WayBack way = wayFrom("PetDevelopPanel");
    way.leave();
    // Opens the same screen a second time, with `way.back` as the road to the first visit. The
    // second visit shows its own tab and must not overwrite the first one's.
    PetManager::openScreen(0, 0, 0, way.back);
    tick();
    EXPECT_TRUE(sees("PetDevelopPanel", "Own/LevelPage"));
    back();
    tick();
    EXPECT_TRUE(sees("PetDevelopPanel", "Own/AwakenPage")) << askedFor;
    back();
  }
}

TEST_F(Growing, WhoWasChosenIsRaisedThoughTheWayHasLedThroughTheirScreenOnceMore) {
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}, {.m_id = 3, .m_level = 1, .m_star = 1}});
  PetManager::openScreen();
  tick();
  const std::string first = read("PetDevelopPanel", "Name");
  press("PetDevelopPanel", "List/1");
  const std::string chosen = read("PetDevelopPanel", "Name");
  ASSERT_NE(chosen, first);
  const WayBack way = wayFrom("PetDevelopPanel");
  way.leave();
  PetManager::openScreen(0, 0, 0, way.back);
  tick();
  EXPECT_EQ(read("PetDevelopPanel", "Name"), first);
  back();
  tick();
  EXPECT_EQ(read("PetDevelopPanel", "Name"), chosen);
  // The right name isn't enough. The second visit had selected the first pet, and the request must
  // not go to that one.
  press("PetDevelopPanel", "Own/LevelPage/Btn_Up");
  EXPECT_EQ(sent<msg::U2GS_PetAddLv>().m_id, chosen == "Fox" ? 1 : 3);
}

TEST_F(Growing, WhoIsntThereYetPromisesTheirFirstStar) {
  table("PetBase", "ID Name Open StarIniti Consume\n1 Fox 1 1 [[131,10]]\n");
  table("PetStar", "ID Star AttrAdd StarMax\n1 1 [[9,15]] 2\n1 2 [[9,40]] 2\n");
  callByPath("PetManager.OpenMainPanel");
  tick();
  // StarIniti 1 makes the row of star 1 the promise: 15, and not the 40 of star 2.
  EXPECT_EQ(column("PetDevelopPanel", "ActivatePage/Attributes", "After"), "15");
}

TEST_F(Growing, WhatIsLockedSaysWhatOpensIt) {
  struct Case {
    std::string_view open;
    std::vector<Value> visit;
    std::string_view says;
  };
  // The player is at level 50, so level alone doesn't unlock what is said to open at 30 or 40. The
  // fifth argument of the pet call asks for the grades.
  for (const auto& [open, visit, says] : {
           Case{"MountManagerNew.OpenMainPanel", {0, 1, 3}, "Mount awakening opens at level 40."},
           Case{"MountManagerNew.OpenMainPanel", {0, 2, 2}, "Mount gear opens at level 30."},
           Case{"PetManager.OpenMainPanel", {0, 1, 1, {}, true}, "Grades of pets open at level 60."},
           Case{"WingManager.OpenMainPanel", {0, 3, 1}, "Flying opens at level 40."},
       }) {
    callByPath(open, visit);
    EXPECT_EQ(floatTexts(), says) << open;
  }
  tick();
  for (auto panel : {"MountMainPanel", "PetMainPanel", "WingMainPanel"}) EXPECT_FALSE(isOpen(panel));
  bool isBack = false;
  // A refused opening has to call back at once. A caller that closed its own screen first would
  // otherwise leave the player with none.
  MountGrowthManager::openScreen(0, 1, 3, [&] { isBack = true; });
  EXPECT_TRUE(isBack) << "the player's own screen had closed";
}

TEST_F(Growing, APetRisesByGradesAndIsBornAnew) {
  table(
      "PetBase",
      "ID Name Open RareType GradeUpOpen Consume\n1 Fox 1 0 1 [[131,1]]\n2 Owl 1 0 0 []\n3 Cat 1 1 1 []\n");
  // A row holds the price of the step up from its RareType: the fox pays 10 pieces now and would
  // pay 11 for the grade after that.
  table(
      "PetGradeUp",
      "ID RareType RareTypeLimit NeedItem AttrAdd\n1 0 2 [131,10] []\n1 1 0 [131,11] [[5,9]]\n1 2 0 [] "
      "[]\n3 1 2 [] [[85,100]]\n");
  // A condition is a group, a kind and an amount. [1,1,9] asks for level 9 in group 1, while group
  // 2 asks for level 3 and star 1. One complete group is enough.
  table(
      "PetReincarnation",
      "ID LevelMax StarMax AwakenMax Condition Consume\n"
      "1 [3,5] [2,4] [1,2] [[1,1,9],[2,1,3],[2,2,1]] [[0,131,10],[0,121,1]]\n2 [3] [2] [1] [] []\n");
  tells({{.m_id = 1, .m_level = 2, .m_star = 1}, {.m_id = 2, .m_level = 9, .m_star = 1}});
  EXPECT_FALSE(next(grade).can());
  EXPECT_EQ(next(grade).why, "Grades of pets open at level 60.");
  opens({376});
  ServerSwitchManager::setSwitch(475, true);
  EXPECT_TRUE(next(grade).can());
  EXPECT_FALSE(next(grade, 2).can()) << "it keeps its rarity";
  EXPECT_FALSE(next(reincarnate).allowed) << "one condition of each group fails";
  EXPECT_EQ(next(reincarnate).why, "It has to be at level 3.");
  // Level 3 with star 1 completes group 2, though group 1 still asks for level 9.
  tells({{.m_id = 1, .m_level = 3, .m_star = 1, .m_grade = 1}});
  EXPECT_FALSE(next(grade).can()) << "the next one costs more";
  EXPECT_TRUE(next(reincarnate).can());
  // The owl's row has one number for each cap and no conditions, and such a row allows no rebirth.
  EXPECT_FALSE(next(reincarnate, 2).allowed);
  EXPECT_EQ(pets.attributes(grade, *pets.find(1)), (PropertyList{{5, 9}}));
  EXPECT_EQ(callFeature("PetManager.ReturnCanGradeUpPetId", {1}).whole(), 1);
  EXPECT_EQ(callFeature("PetManager.ReturnCanGradeUpPetId", {0}).whole(), 0);
  EXPECT_EQ(pets.attributes(grade, *pets.find(3)), (PropertyList{{85, 100}})) << "born with a grade";
  for (int64_t id : {1, 3}) PetManager::openGradePreview(*pets.find(id));
  EXPECT_EQ(headless::findScreen("PetGradeUpPreviewBGPanel").child("ModelNode").children().size(), 1)
      << "one figure at a time";
}

TEST_F(Growing, BondsCountWhoeverPassesTheirRarity) {
  table("PetBase", "ID RareType GradeUpOpen\n1 0 1\n2 1 0\n3 2 0\n");
  table("PetJiBan2", "ID Lv Num AttrAdd\n1 1 1 []\n2 1 2 [[196,100]]\n2 2 3 []\n4 1 0 []\n");
  // The list ends at the first gap, so bond 4 isn't in it although it has a row.
  EXPECT_EQ(pets.bonds(), (List<int64_t>{1, 2})) << "the third is missing";
  // For bond 2, a pet's RareType or grade has to reach 2. Only pet 3 does so here, and two are
  // needed; pet 1 follows below with grade 2.
  tells({{.m_id = 1, .m_level = 1}, {.m_id = 2, .m_level = 1, .m_grade = 1}, {.m_id = 3, .m_grade = 2}});
  EXPECT_FALSE(pets.nextBond(2).can());
  tells({{.m_id = 1, .m_level = 1, .m_grade = 2}});
  EXPECT_TRUE(pets.nextBond(2).can());
  pets.sendRequest(GrowthStep::bond, {.m_id = 2, .m_num = 1});
  EXPECT_EQ(sent<msg::U2GS_PetFetterActive>().m_num, 1);
  pets.raise(star, 1);  // another request, before the first is answered
  receive(msg::GS2U_PetFetterUpdate{{{{2, 1}}}});
  // The answer carries nothing, so the title's bond and level have to come from the bond request,
  // not from the star request sent after it.
  receive(msg::GS2U_PetFetterActiveRet{});
  EXPECT_EQ(read("PWMAssembleGetShowPanel", "Title"), "Bond 2, level 1");
  EXPECT_FALSE(pets.nextBond(2).can()) << "the next level needs one more";
}

TEST_F(Growing, AnAnswerTellsOfItsOwnRequest) {
  table("PetJiBan2", "ID Lv Num AttrAdd\n2 1 0 [[196,100]]\n");
  text("GrowthPanel_Bond", "bond {0}, level {1}");
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}});
  // Three requests are under way together. Each answer has to find the request of its own kind, as
  // the last one sent isn't the first one answered.
  pets.raise(level, 1);
  pets.sendRequest(GrowthStep::bond, {.m_id = 2, .m_num = 1});
  pets.raise(star, 1);
  receive(msg::GS2U_PetAddLvRet{{.m_id = 1}});
  // No news of the pet has come, so the 60 is what the request held: 2 food at 30 each.
  EXPECT_EQ(floatTexts(), "Experience +60");
  receive(msg::GS2U_PetFetterActiveRet{});
  EXPECT_EQ(read("PWMAssembleGetShowPanel", "Title"), "bond 2, level 1");
}

TEST_F(Growing, ElementsAwakenAllButTheLastInAnyOrder) {
  opens({373});
  ServerSwitchManager::setSwitch(472, true);
  table("MountBaseNew", "ID RareType\n5 1\n");
  std::string rows = "MountType AwakenType Consume AttrAdd\n";
  // Element 1 costs 11 and the others cost 2 to 6. With 10 pieces in the bag, only element 1 is
  // out of reach.
  for (int type = 1; type <= 6; ++type)
    rows += str("2 ", type, " [131,", type == 1 ? 11 : type, "] [[4,100]]\n");
  table("MountElementAwaken", rows);
  // `awake` has one bit for each element, the lowest for element 1.
  auto dot = [&](int64_t awake) {
    receive(msg::GS2U_MountNewUpdate{{{{.m_id = 5, .m_level = 1, .m_ele_awaken = awake}}}});
    return MountGrowthManager::mounts.hasRedPoint(element, *MountGrowthManager::mounts.find(5));
  };
  EXPECT_FALSE(dot(0)) << "the first one costs too much, and nothing comes ahead of it";
  EXPECT_TRUE(dot(0b00001));
  // Five are awake, so the sixth may follow, and its 6 pieces are there.
  EXPECT_TRUE(dot(0b11111));
  EXPECT_FALSE(dot(0b111111));
  EXPECT_FALSE(dot(0b111110)) << "perfection needs all others";
  // This reads the mount as the last `dot` left it, with five bits set at 100 each. Another call
  // in between would change the sum.
  EXPECT_EQ(
      MountGrowthManager::mounts.attributes(element, *MountGrowthManager::mounts.find(5)),
      (PropertyList{{4, 500}}));
}

TEST_F(Growing, ScreensOpenOnWhatWasSummoned) {
  MainMenuManager::MainScreenPanel.Open();
  pets.activate(1, {});
  EXPECT_EQ(sent<msg::U2GS_PetAddStar>().m_id, 1);
  receive(msg::GS2U_PetAddStarRet{{.m_err_code = 9, .m_id = 1}});
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}});
  EXPECT_TRUE(isOpen("ItemCardPanel"));
  tick(0.6);
  EXPECT_FALSE(isOpen("PetDevelopPanel")) << "it was refused; this one came by itself";
  pets.activate(2, {});
  // This error names no request, so the waiting summon has to be given up. The owl's arrival then
  // counts as unasked for.
  receive(msg::GS2U_GenErrorNotify{77});
  tells({{.m_id = 2, .m_level = 1, .m_star = 1}});
  tick(3);
  EXPECT_FALSE(isOpen("PetDevelopPanel")) << "nobody said what was refused";
  pets.activate(3, {});
  tells({{.m_id = 3, .m_level = 1, .m_star = 1}});
  tick(0.6);
  EXPECT_EQ(read("PetDevelopPanel", "Name"), "Cat");
}

TEST_F(Growing, ARefusedSummonLeavesItsScreenOpen) {
  table("MountBaseNew", "ID Name Open Consume\n5 Ram 1 [[131,10]]\n");
  MountGrowthManager::openScreen(5);
  tick();
  press("MountDevelopPanel", "Btn_Preview");
  press("MountPreviewPanel_New", "Buttons/0");
  // The mount's screen may not close on the press alone, since the summon can still be refused.
  receive(msg::GS2U_MountNewAddStarRet{{.m_err_code = 9, .m_id = 5}});
  EXPECT_TRUE(isOpen("MountMainPanel"));
}

TEST_F(Growing, WhatHasComeMeanwhileIsNotSummonedAgain) {
  table("MountBaseNew", "ID Name Open Consume\n5 Ram 1 [[131,10]]\n6 Elk 1 [[131,10]]\n");
  // With these rows, the bag's ten pieces would pay for a second star. Only the fact that the
  // mount is owned can hold the request back.
  table("MountStarNew", "ID Star NeedItem\n5 2 [[131,10]]\n");
  table("MountReincarnation", "ID StarMax\n5 [5,9]\n");
  auto comes = [](int64_t id) {
    return msg::GS2U_MountNewUpdate{{{{.m_id = id, .m_level = 1, .m_star = 1}}}};
  };
  MountGrowthManager::openScreen(5);
  tick();
  press("MountDevelopPanel", "Btn_Preview");
  // The arrival of another mount has to leave the preview of mount 5 open.
  receive(comes(6));
  EXPECT_TRUE(isOpen("MountPreviewPanel_New"));
  receive(comes(5));
  EXPECT_FALSE(isOpen("MountPreviewPanel_New")) << "by mail";
  MountGrowthManager::mounts.activate(5, {});
  EXPECT_TRUE(sentNothing()) << "it would be its second star";
}

TEST_F(Growing, ADetourFromBeingBornAnewLeadsBackToIt) {
  table("Jump", "ID OpenAction\n7 182\n");
  table("PetReincarnation", "ID LevelMax Condition Consume\n1 [3,5] [[1,1,1]] [[0,131,99]]\n");
  opens({182});
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}});
  // Counts how often the caller gets its turn back. The detour must neither lose this callback nor
  // run it twice.
  int64_t returns = 0;
  PetManager::openScreen(1, 1, 1, [&] { ++returns; });
  tick();
  press("PetDevelopPanel", "Btn_Reincarnate");
  press("PWMSamsaraPanel", "Btn_Up");
  ItemWayManager::go({.jumpId = 7});
  tick();
  EXPECT_FALSE(isOpen("PetMainPanel") || isOpen("PWMSamsaraPanel"));
  // Leaving the detour has to bring back both screens, the one for being born anew above the pets'
  // own.
  press("PlayerBasePanel", "Btn_Quit");
  tick();
  press("PWMSamsaraPanel", "Btn_Quit");
  press("PetMainPanel", "Btn_Quit");
  EXPECT_EQ(returns, 1);
}

TEST_F(Growing, WhatCouldNotBeDoneIsNoOldNews) {
  tells({{.m_id = 1, .m_level = 1, .m_star = 1}});
  // At star 1 awakening isn't possible, so this visit mustn't count as having seen the later news.
  PetManager::openScreen(1, 1, 3);
  tick();
  press("PetMainPanel", "Btn_Quit");
  tells({{.m_id = 1, .m_level = 1, .m_star = 2}});
  EXPECT_TRUE(pets.hasRedPoint(awaken, *pets.find(1))) << "the player has only seen that it wasn't ready";
  PetManager::openScreen(1, 1, 3);
  tick();
  EXPECT_TRUE(pets.hasRedPoint(awaken, *pets.find(1))) << "the player is looking at it";
  // Closing the screen, and not opening it, marks the news as seen.
  press("PetMainPanel", "Btn_Quit");
  EXPECT_FALSE(pets.hasRedPoint(awaken, *pets.find(1)));
}

TEST_F(Growing, TheServersNamesTravel) {
  // The shared fields m_id and m_level go out under the mounts' own names, m_mount_id and
  // m_mount_lv, and fields left unset are written as 0.
  EXPECT_EQ(
      show(msg::GS2U_MountNewUpdate{{{{.m_id = 5, .m_level = 6, .m_awaken_lv = 7}}}}),
      "GS2U_MountNewUpdate(m_mounts [(m_mount_id 5, m_mount_lv 6, m_mount_exp 0, m_break_lv 0, m_star 0, "
      "m_awaken_lv 7, m_sublimate_lv 0, m_ele_awaken 0, m_is_rein 0)])");
  msg::GS2U_PetAddStarRet answer;
  EXPECT_TRUE(decode(encode(msg::GS2U_PetAddStarRet{{.m_err_code = 2, .m_id = 3}}), answer));
  EXPECT_EQ(answer.m_id, 3);
}

}  // namespace
