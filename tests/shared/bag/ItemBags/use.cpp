/*
 * Checks what follows when a player uses an item: a request, a question, a quantity window, a way
 * to get what is missing, or a refusal. The fixture defines one item per case, and its helpers
 * turn the outcome into a short string, so that a test reads as a list of uses and results. A
 * request stays open until its answer arrives, so the helpers answer by themselves unless a test
 * switches that off. Later tests cover the boss window, chests and the way back from a detour.
 */
#include "shared/bag/ItemBags/use.h"
#include "core/timer.h"
#include "features/bosses/BossRespawn.h"
#include "headless/Buffs.h"
#include "headless/Networker.h"
#include "schema/GainsManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/MountGrowthManager.h"
#include "schema/ServerValueManager.h"
#include "schema/ShopManager.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "tests/Game.h"

using namespace ItemBags;

namespace {

struct Uses : InGame {
  Uses() : InGame(50) {
    // The tests rely on pairs that differ in one parameter: Night has 72001 where Nap has 72000,
    // and Tea has 1 where Dinner has 5. The Potion allows 3 uses a day under type 7, and the
    // Elixir asks for level 60 while the fixture is built with 50.
    table(
        "Item",
        "ID Name Level ItemType DetailedType UseType UseParam1 UseParam2 UseParam3 DailyCDType "
        "DailyCDCount BagType\n"
        "1200 Potion 0 2 0 1 0 0 0 7 3 1\n"
        "1201 Elixir 60 2 0 1 0 0 0 0 0 1\n"
        "1202 Blessing 0 2 0 29 500 0 0 0 0 1\n"
        "1203 Night 0 2 0 30 72001 0 0 0 0 1\n"
        "1212 Nap 0 2 0 30 72000 0 0 0 0 1\n"
        "1011 Diamonds 0 0 0 0 0 0 0 0 0 0\n"
        "1204 Tea 0 2 0 31 1 20 0 0 0 1\n"
        "1205 Dinner 0 2 0 31 5 20 0 0 0 1\n"
        "1206 Horn 0 2 0 32 1 0 0 0 0 1\n"
        "1207 Book 0 2 133 1 60 0 0 0 0 1\n"
        "1208 Dice 0 2 125 1 0 3 2001 0 0 1\n"
        "1209 Chest 0 2 0 4 0 2001 2 0 0 1\n"
        "1210 Sealed 0 2 0 14 0 0 0 0 0 1\n"
        "1211 Purse 0 2 0 53 0 11 30 0 0 1\n"
        "1213 Star 0 2 24 0 5 2 0 0 0 1\n"
        "2001 Key 0 2 0 0 0 0 0 0 0 1\n");
    // These texts are their own keys, so an expected result names the message that was chosen.
    for (auto key : {"Useitem_Grade", "AutoExport452", "AutoExport455", "AutoExport456", "AutoExport459"})
      text(key, key);
    text("BuffChange", "{0} {1} for {2} {3}");
    text("BestLevelUseItem", "best at {0}");
    text("AutoExport960", "takes {1} of {0}");
  }
  // The id under which a stack from own() is found again: item 1205 lies in stack 1000001205.
  static int64_t idOf(int64_t itemId) { return 1'000'000'000 + itemId; }

  // Uses an item, and returns what follows: the request, a question, or what the player reads.
  std::string use(int64_t itemId, int64_t count = 1) {
    own(itemId, count);
    useItem(*findStack(idOf(itemId)));
    tick();
    return came();
  }
  // Open windows are looked at before requests, since a question means that nothing has gone out
  // yet. With neither, the floating text is the result, and it is empty if the item did nothing at
  // all.
  std::string came() {
    if (isOpen("BatchUseItemPanel")) return "how many?";
    if (isOpen("NewConfirm")) return read("NewConfirm", "Content");
    if (isOpen("GainWayPanel")) return "where to get " + read("GainWayPanel", "Name");
    if (sentNothing()) return floatTexts();
    const int64_t count = sent<msg::U2GS_UseItem>().m_itemCount;
    // Without an answer the use would still be pending and the next one would be held back. The
    // texts are then thrown away so that they don't show up in the next result.
    if (answers) receive(msg::GS2U_UseItem{.m_errorCode = 1});
    floatTexts();
    return str("uses ", count);
  }
  bool answers = true;
  // Agrees to the open question and reports what comes next, which may be another window rather
  // than a request.
  std::string sure() {
    press("NewConfirm", "Buttons/1");
    tick();
    return came();
  }
};

}  // namespace

TEST_F(Uses, EachKindOfItemHasItsWay) {
  struct {
    int64_t itemId, count;
    std::string_view comes;
  } cases[] = {
      {1200, 1, "uses 1"}, {1210, 1, ""},       {1201, 1, "Useitem_Grade"}, {1204, 1, "AutoExport456"},
      {1205, 1, "uses 1"}, {1212, 1, "uses 1"}, {1206, 1, "AutoExport459"}, {1203, 1, "AutoExport455"}};
  for (auto [itemId, count, comes] : cases) EXPECT_EQ(use(itemId, count), comes) << itemId;
}

TEST_F(Uses, AMountsStarIsKeptUntilTheMountCanTakeIt) {
  table("MountBaseNew", "ID Name Open\n5 Stag 1\n");
  EXPECT_EQ(use(1213), "Your mounts can't have stars yet.");
  opens({82});
  EXPECT_EQ(use(1213), "You don't have Stag.");
  // The item names mount 5 and star 2 in its parameters, so a mount with star 1 is refused and one
  // with star 2 takes it.
  for (auto [star, comes] : {std::pair(1, "Stag needs star 2 first."), {2, "uses 1"}}) {
    receive(msg::GS2U_MountNewUpdate{{{{.m_id = 5, .m_level = 1, .m_star = star}}}});
    EXPECT_EQ(use(1213), comes);
  }
}

TEST_F(Uses, ABuffMayTakeThePlaceOfAnother) {
  using LocalPlayer::CanTake;
  table("BuffBase", "ID Name TimePara\n500 Vigour [3600000]\n501 Luck [60000]\n");
  EXPECT_EQ(use(1202, 3), "how many?");
  press("BatchUseItemPanel", "Btn_Quit");
  EXPECT_EQ(use(1202), "uses 1");
  headless::setBuffAnswer(500, CanTake::asksFirst);
  EXPECT_EQ(use(1202), "AutoExport452");
  EXPECT_EQ(sure(), "uses 1");
  use(1202, 3);
  press("BatchUseItemPanel", "MaxBtn");
  press("BatchUseItemPanel", "Btn_Sure");
  tick();
  EXPECT_EQ(came(), "AutoExport452") << "of several as well";
  EXPECT_EQ(sure(), "uses 3");
  // The new buff would replace buff 501. As long as the player doesn't have that one, the use ends
  // with neither request nor text; once it is added, the player is asked.
  headless::setBuffAnswer(500, CanTake::replaces, 501);
  EXPECT_EQ(use(1202), "") << "nothing to replace";
  headless::addBuff(501, 600);
  EXPECT_TRUE(use(1202).starts_with("Vigour "));
  EXPECT_EQ(sure(), "uses 1");
}

TEST_F(Uses, ManyAreUsedAtOnceAsFarAsTheDayAllows) {
  // One of the three daily uses is spent, so 2 are left although the stack holds 5. The window
  // offers the smaller of the two numbers.
  receive(msg::GS2U_ItemCdInfoSync{{{.m_type = 7, .m_count = 1}}});
  answers = false;
  EXPECT_EQ(use(1200, 5), "how many?");
  EXPECT_EQ(read("BatchUseItemPanel", "Pad/Max"), "2");
  own(1200, 1);
  EXPECT_EQ(read("BatchUseItemPanel", "Pad/Max"), "1") << "the others went elsewhere";
  own(1200, 5);
  const msg::GS2U_VariantDataSetAll counts{.m_variant_type = 2};
  receive(counts);  // the server tells this at each login
  // A day passing on the client's clock doesn't renew the uses; the count starts afresh when the
  // server sends its data again.
  tick(86400);
  EXPECT_EQ(read("BatchUseItemPanel", "Pad/Max"), "2") << "the server's day goes on";
  receive(counts);
  tick();
  EXPECT_EQ(read("BatchUseItemPanel", "Pad/Max"), "3") << "on another day";
  forgetSent();
  receive(msg::GS2U_ItemCdInfoSync{{{.m_type = 7, .m_count = 1}}});
  press("BatchUseItemPanel", "MaxBtn");
  press("BatchUseItemPanel", "Btn_Sure");
  EXPECT_EQ(came(), "uses 2");
  EXPECT_TRUE(lastUse().isUsing);
  EXPECT_EQ(use(1200, 4), "how many?");
  // This answers the use of 2 while the window for the next use is already open. That window was
  // opened before the answer, so its button gives a notice instead of a second request.
  receive(msg::GS2U_UseItem{.m_itemDataID = 1200, .m_useType = 1, .m_use_count = 2});
  EXPECT_FALSE(lastUse().isUsing);
  floatTexts();
  press("BatchUseItemPanel", "Btn_Sure");
  EXPECT_TRUE(came().starts_with("Your last one has only just gone through")) << "it was asked before that";
  receive(msg::GS2U_ItemCdInfoUpdate{{{.m_type = 7, .m_count = 3}}});
  EXPECT_EQ(usesLeftToday(1200), 0);
  // An item without a daily limit has no number at all, which differs from having 0 left.
  EXPECT_EQ(usesLeftToday(1201), std::nullopt);
}

TEST_F(Uses, AsManyAreUsedAsCanBePaidWithWhatWasBought) {
  table("ItemShortcutShop", "ID ShopId ShopIdTwo\n2001 50 0");
  table("ShopShow", "ID Type\n50 2");
  receive(msg::GS2U_ItemUseInfoSync{{{.m_item_id = 1208, .m_use_count = 2}}});
  own(1208, 5);
  own(2001, 1);
  // Of 3 free uses 2 are spent, so 5 dice need 1 free use and 4 keys. One key is there and 3 are
  // missing, but 15 pays for just 2 at 7 each. That makes 1 + 1 + 2 = 4 uses.
  useStack(idOf(1208), 5);
  money(0, 15);
  msg::ShopGoodsRecord keys{.m_shopDataID = 8, .m_item = {.m_itemDataID = 2001, .m_oldCount = 1}};
  keys.m_currency1.m_price = 7;
  receive(msg::GS2U_ShopDataListAck{.m_shopID = 50, .m_shopInfo = {50, 1, {keys}}});
  tick();
  press("buyPreviewPanel", "Btn_Buy");
  EXPECT_EQ(sent<msg::U2GS_ShopBuyNew>().m_buy_list[0].m_count, 2)
      << "three are missing, and two can be paid";
  receive(msg::GS2U_ShopBuyAckNew{});
  tick();
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_itemCount, 4);
}

TEST_F(Uses, WhatItCostsIsThereOrCanBeGot) {
  // The Book's parameter is 60, and the advice names the level before it.
  EXPECT_EQ(use(1207), "best at 59");
  EXPECT_EQ(sure(), "uses 1");

  receive(msg::GS2U_ItemUseInfoSync{{{.m_item_id = 1208, .m_use_count = 2}}});
  own(1208, 3);
  own(2001, 2);
  useStack(idOf(1208), 3);
  EXPECT_EQ(came(), "uses 3") << "one is free, and two keys are enough for the others";
  own(2001, 1);
  // Now 3 dice need 2 keys and one is there. No shop table is loaded in this test, so the purchase
  // can't be offered.
  useStack(idOf(1208), 3);
  EXPECT_EQ(came(), "No shop sells the item 2001") << "the key is what is missing";

  EXPECT_TRUE(use(1209).ends_with("of 2001"));
  EXPECT_TRUE(sure().starts_with("where to get"));
  press("GainWayPanel", "Btn_Quit");
  own(2001, 2);
  use(1209);
  EXPECT_EQ(sure(), "uses 1");
  money(11, 30);
  use(1211);
  EXPECT_EQ(sure(), "uses 1");
  // The Purse costs 30 of currency 11. With 29 the question still comes first, and agreeing leads
  // to the ways of getting more.
  money(11, 29);
  use(1211);
  EXPECT_TRUE(sure().starts_with("where to get"));
}

TEST_F(Uses, APressUsesOnceUntilItsAnswer) {
  answers = false;
  own(1211, 2);
  money(11, 60);
  own(1205, 3);
  useStack(idOf(1205), 2);
  // Dropped, because the first use is still waiting for its answer; lastUse() must keep the count
  // of the one that was sent.
  useStack(idOf(1205), 1);
  EXPECT_EQ(came(), "uses 2");
  EXPECT_TRUE(sentNothing());
  EXPECT_EQ(lastUse().count, 2) << "the other one never went out";
  // useUnasked() isn't held back by a pending use, so both requests go out.
  useUnasked(idOf(1205), 1, 0, 1);
  useUnasked(idOf(1205), 1, 0, 1);
  EXPECT_EQ(came() + came(), "uses 1uses 1") << "whoever uses several stacks in a row";
  headless::net::setReady(false);
  useStack(idOf(1205), 1);
  headless::net::setReady(true);
  EXPECT_TRUE(sentNothing()) << "a request doesn't go out long after its press";
}

TEST_F(Uses, ADeadBossComesBack) {
  table("MonsterBase", "ID Name Icon\n1 wolf wolf\n2 bear bear\n3 fox fox\n");
  text("grade", "level {0}");
  text("AutoExport398", "alive");
  text("bear", "Bear");
  own(1206);
  const std::string_view panel = "BossRebornByUseItemPanel";
  bool isBack = false;
  auto opens = [&] {
    // The window gets a function rather than a finished list, so it can ask again when a button is
    // pressed. A return time of 0 means that the boss is there.
    BossHuntManager::BossRespawnPanel.Open(
        {.id = idOf(1206), .bosses = [&isBack] {
           return List<BossHuntManager::MapBoss>{
               {1, 30, 0}, {2, 40, timer::time() + 65}, {3, 50, isBack ? 0 : timer::time() + 600}};
         }});
    tick();
  };
  opens();
  isBack = true;
  press(panel, "2/Refresh");
  EXPECT_TRUE(sentNothing()) << "somebody else has brought it back";
  EXPECT_EQ(floatTexts(), "This has changed meanwhile. Look again.");
  isBack = false;
  opens();
  EXPECT_EQ(column(panel, "List", "Level"), "level 30|level 40|level 50");
  EXPECT_TRUE(sees(panel, "0/Refreshed"));
  EXPECT_FALSE(sees(panel, "1/Refreshed"));
  EXPECT_EQ(read(panel, "1/BossHead/Text"), "Bear");
  // The second boss was due in 65, so its row turns to alive without the window being opened
  // again.
  tick(67);
  EXPECT_TRUE(sees(panel, "1/Refreshed"));
  press(panel, "2/Refresh");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_param, 3);
  EXPECT_FALSE(isOpen(panel));
}

TEST_F(InGame, WhatAChestGivesMayGoToTheForge) {
  table(
      "Item",
      "ID Name ItemType DetailedType Order Character UseType UseParam4 BagType\n"
      "1220 Casket 2 0 0 0 1 [[2001,1]] 1\n1221 Crate 2 0 0 0 1 [[2001,1],[3001,1]] 1\n2001 Key 2 0 0 0 0 [] "
      "1\n"
      "3001 Sword 8 1 2 1 0 [] 1\n");
  constexpr auto panel = "BatchUseItemPanel";
  auto open = [&](int64_t item) {
    useItem(*findStack(own(item, 5)));
    tick();
  };
  open(1220);
  EXPECT_FALSE(sees(panel, "Smelts"));
  press(panel, "Btn_Quit");
  // Sets the three smelting limits, opens a crate with smelting ticked and returns the number
  // sent. The answer is received before returning, so that the next call can send again.
  auto flags = [&](int64_t quality, int64_t order, int64_t stars) {
    using namespace EquipManager;
    setSmeltingSetting(highestQuality, quality), setSmeltingSetting(highestOrder, order),
        setSmeltingSetting(highestStar, stars);
    open(1221);
    press(panel, "Smelts");
    press(panel, "Btn_Sure");
    receive(msg::GS2U_UseItem{.m_errorCode = 1});
    return sent<msg::U2GS_UseItem>().m_param;
  };
  EXPECT_EQ(flags(0, 0, 0), 0xfff1);
  // The number is packed: stars from bit 12, order from bit 4, quality in the low four bits. Here
  // it is 8192 + 48 + 4 = 8244. Limits of 0 fill the star and order bits with ones and send
  // quality 1, while quality 5 is sent as 0.
  EXPECT_EQ(flags(4, 3, 2), (2 << 12) + 48 + 4);
  EXPECT_EQ(flags(5, 3, 3), (3 << 12) + 48);
  open(1221);
  press(panel, "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_param, 0) << "it is asked each time";
}

TEST_F(InGame, WhatWasChosenInAChestStaysChosenOverADetour) {
  table(
      "Item",
      "ID Name ItemType UseType UseParam4 GetWay BagType\n"
      "1220 Casket 2 11 [[2001,1],[2002,3]] [] 1\n2001 Key 2 0 [] [7] 1\n2002 Pearl 2 0 [] [7] 1\n");
  table("Jump", "ID OpenAction\n7 182\n");
  opens({182});
  const int64_t casket = own(1220, 5);
  useItem(*findStack(casket));
  tick();
  press("UseSelectChestPanel", "List/1");
  // Looking at the other reward's icon must not move the choice, which stays on the second row
  // through the detour. The item finally sent is therefore 2002.
  press("UseSelectChestPanel", "List/0/Icon/UIItem/Image1");
  goForItemAndBack();
  EXPECT_TRUE(sees("UseSelectChestPanel", "List/1/Chosen"));
  press("UseSelectChestPanel", "Btn_Sure");
  tick();
  press("BatchUseItemPanel", "Btn_Sure");
  EXPECT_EQ(sent<msg::U2GS_UseItem>().m_param, 2002);
}

TEST_F(InGame, WhoeverGoesForWhatLiesInTheStoreComesBackToIt) {
  table("Item", "ID Name ItemType UseType GetWay BagType\n2001 Key 2 0 [7] 1\n");
  table("Jump", "ID OpenAction\n7 182\n");
  opens({182});
  own(2001, 1, BagType::BagStore);
  BagMainPanel.Open(2);
  tick();
  press("StoreBagPanel", "Grid/0");
  goForItemAndBack();
  // The window comes back on the store's tab it was left from, not on the player's own bag.
  EXPECT_TRUE(isOpen("StoreBagPanel"));
  EXPECT_FALSE(isOpen("PlayerItemBagPanel"));
}
