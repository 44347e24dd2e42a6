/*
 * Turns a press on a guardian's button into a request to the server, once the player has the items
 * it costs. Each public step looks up its costs first and stops if there are none. Activating and
 * renewing may then lead to recharging instead. Otherwise the request is wrapped in a callback
 * that goes through the purchase helpers, so it is sent after the items are there. Nothing here
 * changes the guardian itself: the messages only ask for it.
 */
#include "core/StoredCall.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/guardians/GuardianManagerPrivate.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/ShopManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/buying/ShopManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/CommonUI/Cells.h"

namespace layer {

using ScriptCallHost::phrase;

// Guardians cost items. If the player lacks some, they can buy them here, and the step follows at once.
namespace GuardianManager {
namespace {

// Two guardians also come with recharging: as long as the player can still get one that way, they are led
// there. True: they were asked.
bool offerRecharge(int64_t id, const WayBack& way, std::string_view button) {
  // Stays null unless one of the two ways applies, and so decides below whether there is anything
  // to ask.
  const char* text = nullptr;
  Callback<> go;
  if (id == guardOfTotalRecharge && callFeature("TotalRechargeManager.ShowTotalRechargeBtn").truth() &&
      !callFeature("TotalRechargeManager.GetLevelReward", {1}).truth()) {
    text = "AutoExport1948";
    go = [way] { callFeature("TotalRechargeManager.OpenTotalRechargePanel", {asValue(way.back)}); };
  } else if (id == guardOfDailyRecharge && RechargeRewardsManager::repeatRechargeOffer().isThere()) {
    // The offer is looked up at each press, so once it is gone the player gets the normal purchase
    // instead.
    text = "AutoExport1950";
    go = [way] { RechargeRewardsManager::openScreen(RechargeRewardsManager::repeatRecharge, way.back); };
  }
  if (!text) return false;
  // Cancel has an empty action. As the function still returns true, the caller stops too, and
  // cancelling buys nothing.
  CommonNotice::confirm(
      {.title = phrase("AutoExport1947"),
       .content = phrase(text),
       .items = id,
       .buttons = {
           {phrase("CANCEL"), {}, "Atlas00/H00_btn_da02"},
           {phrase("Yingqin_text102"),
            [=](bool) {
              // The current place is left before the recharge screen opens. That screen gets
              // way.back, so the player can still return.
              way.leave();
              go();
            },
            std::string(button)}}});
  return true;
}

// Passes on the full count of each cost, not what is lacking: with 2 held of 5, the list says 5.
void buy(const List<Cost>& costs, const Callback<>& bought, const WayBack& way) {
  List<ItemCellData> needs;
  for (const Cost& cost : costs) needs.push_back({.m_itemId = cost.item, .m_itemNum = cost.count});
  CommonNotice::offerMissing(needs, bought, way);
}

// Has the same path as the usual panel for missing items, but a name, chain and layer of its own.
const Screen<CommonNotice::MissingItemsOffer> GuardianPurchasePanel{
    .path = CommonNotice::MissingItemsPanel.path,
    .name = "GuardBuyWithItem",
    .chain = 1000,
    .layer = 3,
    .later = true};

// Two shops sell the missing items: the player chooses between both
// prices. If the first is lower, its button tells how much.
void buyInEither(
    const Cost& cost, const ItemShortcutShopRow& shops, const Callback<>& bought, const WayBack& way) {
  // Also ends the repetition through askAgain: once the player holds enough, the step follows
  // without a purchase. Below this line the missing count is above 0, for example 5 - 2 = 3.
  if (cost.enough()) return bought();
  const ShopManager::Counts missing{{cost.item, cost.count - cost.held()}};
  // Counts anew at each call. The prices are for the missing count, so they no longer fit if this
  // number changes while the player decides.
  auto held = [cost] { return cost.held(); };
  auto askAgain = [=] { buyInEither(cost, shops, bought, way); };  // the player has got some meanwhile
  auto offer = [=](const ShopManager::Offers& offers) {
    // Offers are keyed by shop and item. A shop that doesn't offer the item gets no button.
    const auto first = offers.find({shops.ShopId, cost.item}),
               second = offers.find({shops.ShopIdTwo, cost.item});
    auto button = [&](const auto& offer, std::string_view textKey, std::string image) {
      const auto& [shopAndItem, price] = offer;
      const Cost sum{price.currencyOrItem, price.totalPrice};
      // The shop's id is copied, because this runs long after the list of offers was handed in.
      auto buy = [=, shop = shopAndItem.first] { ShopManager::buyQuickly(missing, bought, way, shop); };
      auto paid = unlessChanged(held, buy, askAgain);  // the player may get the money first
      // A press first pays for the price in its currency or item, and only then runs the purchase
      // in the chosen shop. The held count is compared before each of the two, since paying can
      // take the player elsewhere for a while.
      return ConfirmQuestion::Button{
          str(phrase(textKey), " ", ScriptCallHost::GetItemName(sum.item), " ",
              CommonNotice::redOrGreen(str(sum.count), !sum.enough())),
          unlessChanged(held, [=] { pay(sum, {}, paid, way); }, askAgain), std::move(image)};
    };
    List<ConfirmQuestion::Button> buttons;
    if (first != offers.end()) buttons.push_back(button(*first, "SHGM_text1", "Atlas00/H00_btn_da02"));
    if (first != offers.end() && second != offers.end()) {
      // As doubles, because a whole-number division of the lower price by the higher would give 0.
      // Prices 60 and 80 give 0.75, shown as 7.5, so the text has to speak of tenths.
      const auto cost1 = double(first->second.totalPrice), cost2 = double(second->second.totalPrice);
      // Only the first shop's button is in the list so far, so index 0 is surely that one.
      if (cost1 < cost2)
        buttons[0].text +=
            str(" ", phrase("SHGM_text3", CommonUI::shortAmount(rounded(cost1 / cost2, 2) * 10)));
    }
    if (second != offers.end()) buttons.push_back(button(*second, "SHGM_text2", "Atlas00/H00_btn_da03"));
    GuardianPurchasePanel.Open(
        {.title = phrase("AutoExport1279"),
         .content = phrase("AutoExport1280"),
         .alignment = 7,
         .buttons = buttons,
         .showsQuit = true,
         .items = {{.m_itemId = cost.item, .m_itemNum = cost.count}}});
  };
  // The answer comes later, so the held count is compared here as well before the offer opens.
  ShopManager::askPricesInAllShops(missing, unlessChanged(held, offer, askAgain));
}

}  // namespace

void activateGuard(int64_t id, const WayBack& way) {
  // The choice is taken once and copied into the callback, so the request names the same item that
  // the player was asked for.
  const Choice choice = activationChoice(id);
  // The order matters: offerRecharge opens a dialog, so it is asked last, and only if the player
  // can't pay.
  if (choice.costs.empty() || (!choice.isAffordable && offerRecharge(id, way, "Atlas00/H00_btn_da03")))
    return;
  Callback<> ask = [id, item = choice.costs[0].item] { send(msg::U2GS_activeGuard{id, item}); };
  const auto shops = ItemShortcutShopData.Get(id);
  if (shops && shops->ShopIdTwo) buyInEither(choice.costs[0], *shops, ask, way);
  else buy(choice.costs, ask, way);
}
void renewGuard(int64_t id, const WayBack& way) {
  const Choice choice = renewalChoice(id);
  if (choice.costs.empty() || (!choice.isAffordable && offerRecharge(id, way, "Atlas00/H00_btn_da01")))
    return;
  // Renewal is told to the server by the group's number, where activation names an item.
  buy(choice.costs, [id, group = choice.group] { send(msg::U2GS_renewGuard{id, group}); }, way);
}
void advanceGuard(int64_t id, const WayBack& way) {
  const auto costs = advanceCost(id);
  // A guardian without a row gives an empty one, whose target is 0, and so ends like the last of
  // its type.
  const int64_t target = row(id).orEmpty().AdvancedTarget;
  if (!target || costs.empty()) return;
  // Advancing is an activation of the next guardian: the message carries the target's id, not that
  // of the present one.
  buy(costs, [target, item = costs[0].item] { send(msg::U2GS_activeGuard{target, item}); }, way);
}

List<Cost> foreverCost(int64_t id) {
  const auto guard = ownedGuard(id);
  const auto unlocked = GuardUnlockData.Get(typeOf(id));
  // A time of 0 means that the guardian is already kept for good. The price is found by type, so
  // all guardians of a type share it.
  if (!guard || !guard->m_time || !unlocked || unlocked->ForeverCost.empty()) return {};
  return allCosts({unlocked->ForeverCost});
}
void keepForGood(int64_t id, const WayBack& way) {
  constexpr int64_t forGood = 0;  // takes the place of a group's number in CoinCost
  const auto costs = foreverCost(id);
  if (costs.empty()) return;
  // The same message as for a renewal, with 0 as its group. foreverCost has already ruled out
  // guardians that aren't owned or are kept for good.
  pay(costs, "Shouhu13", [id] { send(msg::U2GS_renewGuard{id, forGood}); }, way);
}

}  // namespace GuardianManager
}  // namespace layer
