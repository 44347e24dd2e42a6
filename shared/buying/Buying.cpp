/*
 * Handles what happens when the player lacks something: materials for raising, energy, box keys or
 * the currency for reviving. raiseOrBuy() chooses between raising at once, asking, pointing to
 * ways of getting the item, and buying it. Buying runs through several steps that wait for the
 * server or the player, and the held amount is compared at each, so that nobody buys more than is
 * still needed. Questions can be silenced for the day through a tag.
 */
#include "shared/buying/Buying.h"

#include "config/ItemType.h"
#include "config/columns.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "host/GameSceneManager.h"
#include "host/Items.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/VipManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;
using ServerValueManager::isNewDayFor;
using ServerValueManager::markToday;

namespace CommonUI {
namespace {

constexpr ServerValue boxKeysToday{valueOfToday, 60};

// The order matters for the layout: cancel comes first, then the button that agrees. Without a
// cancel callback the first button has nothing of its own to do.
List<ConfirmQuestion::Button> cancelOr(Callback<bool> sure, Callback<> cancel = {}) {
  constexpr auto image = "Atlas00/H00_btn_da02";
  return {{phrase("CANCEL"), cancel, image}, {phrase("SURE"), sure, image}};
}

// Reads the first entry of the purchase, so it must not be empty. If the player ticks the toggle,
// the day is marked before paying, and later purchases with the same tag skip the question.
void askToBuy(const RaiseAttempt& up, const Cost& price, const Callback<>& pay) {
  const auto [itemId, count] = *up.buy.begin();
  std::string name = Markup::inColourOf(
      ScriptCallHost::GetItemPinzhi(itemId), str("[", ScriptCallHost::GetItemName(itemId), "]"), false,
      ScriptCallHost::GetItemType(itemId) == ItemType::equipment);
  std::string cost = str("<Item size=40 style=1  cfgid=", price.item, ">", price.count);
  auto sure = [tag = up.dayTag, pay](bool askNoMore) {
    if (askNoMore) {
      markToday(tag);
      eventHub::emit("OneKeyUpLevelCostText");
    }
    pay();
  };
  CommonNotice::confirm(
      {.title = phrase("Demon_BaseDesc8"),
       .content = phrase("Kuaijie_buy2", cost, count, name),
       .showsToggle = true,
       .toggleText = phrase("Baitang_text53"),
       .buttons = cancelOr(sure)});
}

// The player buys what is missing, and then it is raised. If they get some of it meanwhile,
// they are asked anew for the rest.
void buyAndUpgrade(const RaiseAttempt& up) {
  const int64_t itemId = up.buy.begin()->first;
  auto held = [itemId] { return ItemBags::countOf(itemId); };
  // The total needed is fixed at the start: 5 to buy with 3 held makes 8. If the player then holds
  // 6, they are asked about 2; with 8 or more the raise goes ahead without buying.
  auto askAgain = [up, itemId, held, needed = math::sum(up.buy.begin()->second, held())] {
    RaiseAttempt now = up;
    now.buy = {{itemId, math::difference(needed, held())}};
    if (now.buy[itemId] <= 0) up.upgrade();
    else buyAndUpgrade(now);
  };
  auto buy = [up] { ShopManager::buyQuickly(up.buy, up.upgrade, up.way); };
  auto offer = [=](const ShopManager::Prices& prices) {
    const auto shopPrice = lookUp(prices, itemId);
    // Without a price for the item nothing more happens.
    if (!shopPrice) return;
    const Cost price{shopPrice->currencyOrItem, shopPrice->totalPrice};
    auto lacks = [up, price] {
      say("AutoExport1557", ScriptCallHost::GetItemName(price.item));
      ItemWayManager::show(price.item, up.way);
    };
    // Two checks are nested here: the outer one runs before the payment is asked for, the inner
    // one before the purchase is sent, as the amount can also change in between.
    const Callback<> pay = unlessChanged(
        held, [price, lacks, paid = unlessChanged(held, buy, askAgain)] { payOrElse({price}, paid, lacks); },
        askAgain);
    if (isNewDayFor(up.dayTag)) askToBuy(up, price, pay);
    else pay();
  };
  ShopManager::askPrices(up.buy, unlessChanged(held, offer, askAgain));
}

}  // namespace

void buyEnergy() { DungeonWays::openPotions(DungeonWays::energy); }
void buyStamina() { DungeonWays::openPotions(DungeonWays::stamina); }

// Looks for the first cost row that starts with 1, 2: a row of 1, 2, some id, 30 gives 30. Rows
// with another flag or kind are passed over, and an unknown dungeon costs 0.
int64_t energyToEnter(int64_t dungeonId) {
  constexpr int64_t counts = 1, energy = 2;
  for (const auto& cost : DungeonBaseNewData.Get(dungeonId).orEmpty().Consume)
    if (const auto [flag, kind, id, amount] = columns<4>(cost); flag == counts && kind == energy)
      return amount;
  return 0;
}

// Returns 0 for a kind that isn't on sale, which callers can test as false.
int64_t soldAs(int64_t kind) {
  for (const auto& [soldKind, item] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2("BuySearch")))
    if (soldKind == kind) return item;
  return 0;
}
void buyBoxKey(Callback<> bought) {
  if (!soldAs(boxKeys)) return say("功能尚未开放");
  constexpr int64_t keysADay = 2;  // the VIP function that tells how many may be bought in a day
  // With a limit of 3, a player who has bought 2 today still gets the buying screen; after the
  // third they are led to the VIP screen instead.
  if (boxKeysToday() < VipManager::valueOf(keysADay, PlayerInfo::me().vip))
    return BuyKeyPanel.Open({boxKeys, bought});
  constexpr int64_t vipWelfare = 242;
  UIJumpManager::jumpToFunction(
      vipWelfare, {[] { ScriptCallHost::TryHideUIScene("HomePanel"); },
                   [] { ScriptCallHost::TryShowUIScene("HomePanel"); }});
}

bool vipBuysMissing() {
  return PlayerInfo::me().vip >= ScriptCallHost::GetGlobalSetupParam("FastSpendVipLv");
}

// Enough materials raise at once. With only some, a player who doesn't buy is asked whether to go
// on anyway. With none, that player is shown how to get the selected item, or the missing one if
// none is selected. A player who buys goes on to the purchase, provided there is a missing item
// and something to buy.
void raiseOrBuy(const RaiseAttempt& up) {
  if (!up.upgrade) return;
  if (up.materials == RaiseAttempt::enough) return up.upgrade();
  bool buys = vipBuysMissing() && !up.neverBuys;
  if (!buys && up.materials == RaiseAttempt::some)
    return CommonNotice::confirm(
        {.title = phrase("Demon_BaseDesc8"),
         .content = phrase("AutoExport2004"),
         .buttons = cancelOr(up.upgrade)});
  if (!up.missingItem) return;
  if (!buys) {
    say("Hallows_Desc7");
    return ItemWayManager::show(up.selectedItem ? up.selectedItem : up.missingItem, up.way);
  }
  if (!up.buy.empty()) buyAndUpgrade(up);
}

void confirmAutoRevival(int64_t currencyType, int64_t cost) {
  constexpr std::string_view tag = "OpenAutoRecToggle";
  // Only checks the currency; nothing is paid here. If it falls short, the toggle is switched off
  // again and the day isn't marked, so the question returns next time.
  auto check = [tag, currencyType, cost](bool askNoMore) {
    if (PlayerInfo::checkCurrencyEnough(currencyType, cost)) {
      if (askNoMore) markToday(tag);
      return;
    }
    ItemWayManager::show(currencyType);
    GameSceneManager::LocalDeadPanelToggleSet(false);
  };
  // Once silenced for the day, the question is skipped but the currency is still checked.
  if (!isNewDayFor(tag)) return check(false);
  CommonNotice::confirm(
      {.title = phrase("YYHD_fanpai1"),
       .content = phrase("zdfh_desc03"),
       .showsToggle = true,
       .toggleText = phrase("Demon_BaseDesc10"),
       .buttons = cancelOr(check, [] { GameSceneManager::LocalDeadPanelToggleSet(false); })});
}

}  // namespace CommonUI
}  // namespace layer
