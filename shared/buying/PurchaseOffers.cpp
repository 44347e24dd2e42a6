/*
 * Decides what a player who is held up gets to see: a text, a purchase, a renewal of VIP or the
 * VIP panel. The VIP functions compare what was bought with three limits: that of the current
 * level, of the stored level and of the highest one. offerMissing() subtracts the bag from the
 * needs, asks the shop for prices, shows the question, lets the player pay and then buys. Between
 * these steps it compares what is missing again and starts over if that has changed.
 */
#include "shared/buying/PurchaseOffers.h"
#include "config/columns.h"
#include "shared/growth/Growth/Cost.h"

#include "core/lookUp.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/MoreRuns.h"
#include "shared/buying/PriceLadder.h"
#include "shared/buying/ShopManager.h"
#include "shared/cells/ConfigTexts.h"
#include "shared/cells/Markup.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/screens/gates.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace CommonNotice {

// An ID without a row counts as locked, but the player reads nothing then.
bool isOpenOrSays(int64_t functionId) {
  auto row = OpenactionData.Get(functionId);
  if (!row) return false;
  bool open = !GuideManager::isLocked(functionId);
  if (!open) floatText(row->Describe4);
  return open;
}

std::string unlockText(int64_t functionId, bool detailed) {
  auto row = OpenactionData.Get(functionId);
  return !row ? "" : detailed ? row->Describe4 : row->Describe2;
}

namespace {

bool isVipOpenOrSays() {
  constexpr Gate vip{.functionId = 64, .switchId = 50};
  bool open = vip.isOpen();
  if (!open) say("VipGate_Locked");
  return open;
}

void askToRenew(const WayBack& way) {
  confirm(
      {.title = phrase("VipGate_Renew"),
       .content = phrase("VipGate_RanOut", VipManager::storedLevel()),
       .buttons = {
           {phrase("CANCEL"), {}, "Atlas00/H00_btn_da03"},
           {phrase("VipGate_Renew"), [=] { UIJumpManager::jumpTo(120, way); }, "Atlas00/H00_btn_da02"}}});
}

// Not even the highest level allows one more. If that level gives 10, this holds from the tenth
// purchase on.
bool isLimitReached(int64_t vipFunction, int64_t bought) {
  return VipManager::valueOf(vipFunction, VipManager::highestLevel()) <= bought;
}
// The stored level outlasts the VIP time, so this tells whether a renewal alone would allow one
// more purchase.
bool wouldLastingVipDo(int64_t vipFunction, int64_t bought) {
  return bought < VipManager::usesAtStoredLevel(vipFunction);
}

}  // namespace

void openBuyCount(
    int64_t vipFunction, Function<int64_t()> bought, int64_t priceLadder, Callback<> cancel,
    Callback<int64_t> buy) {
  // It shows the same panel as MoreRunsPanel, but under a name and with a chain of its own.
  static const Screen<MoreRuns::Offer> screen{
      .path = MoreRuns::MoreRunsPanel.path, .name = "VipBuyCountPanel", .chain = 2000, .layer = 2};
  // `bought` and `left` are fixed when the window opens; `boughtByNow` lets it count again later.
  screen.Open(
      {.priceLadder = priceLadder,
       .title = phrase("VipBuyCountPanel_Title"),
       .bought = bought(),
       .left = VipManager::valueOf(vipFunction) - bought(),
       .boughtByNow = bought,
       .buy = buy,
       .cancel = cancel});
}

void openBuyCountOrVip(
    int64_t vipFunction, Function<int64_t()> bought, int64_t priceLadder, Callback<> cancel,
    Callback<int64_t> buy, const WayBack& way) {
  if (!isVipOpenOrSays()) return;
  // One reading serves all comparisons, so they can't contradict each other. Say the current level
  // allows 3, the stored one 5 and the highest 10: with 2 bought the count is asked, with 3 or 4 a
  // renewal is offered, from 5 on the VIP panel opens, and with 10 a text says that no more can be
  // bought.
  const int64_t now = bought();
  if (isLimitReached(vipFunction, now)) say("VipGate_AllBought");
  else if (now < VipManager::valueOf(vipFunction))
    openBuyCount(vipFunction, bought, priceLadder, cancel, buy);
  else if (wouldLastingVipDo(vipFunction, now)) askToRenew(way);
  else VipPowerPanel.Open({vipFunction, way});
}

void openVipPower(
    int64_t vipFunction, std::optional<int64_t> bought, const WayBack& way, std::string limitText,
    std::optional<int64_t> neededVip) {
  if (!isVipOpenOrSays()) return;
  // A current level of 0 beside a stored one above 0 means that the player had VIP before.
  bool ranOut = PlayerInfo::me().vip == 0 && VipManager::storedLevel() > 0;
  if (ranOut && bought && isLimitReached(vipFunction, *bought))
    return floatText(limitText.empty() ? phrase("VipGate_Limit") : limitText);
  // `neededVip` counts only if `bought` isn't given.
  if (ranOut && (bought ? wouldLastingVipDo(vipFunction, *bought)
                        : neededVip && *neededVip <= VipManager::storedLevel()))
    return askToRenew(way);
  VipPowerPanel.Open({vipFunction, way});
}

// The VIP function stays 0 here, as the level is what tells the panel its purpose.
static void openVipForRefining(int64_t level, Callback<> leave, Callback<> back) {
  VipPowerPanel.Open({.way = {leave, back}, .refineLevel = level});
}

namespace {
bool isMuchStronger(const UnevenFight& fight) {
  int64_t range = 0;  // the lead that makes a rival much stronger, in 1/10000 of the player's battle value
  // The last step that starts at or below the player's value wins. The loop stops at the first
  // higher one, so the steps must be in ascending order. With steps (0, 500) and (10000, 300), a
  // player of 12000 gets 300.
  for (const auto& step : ScriptCallHost::GetGlobalSetupTextParam2("FightingSuppress")) {
    const auto [from, its] = columns<2>(step);
    if (from > fight.playerValue) break;
    range = its;
  }
  // For that player the lead must be at least 12000 * 300 / 10000 = 360, so a rival of 12360 is
  // much stronger. The products are taken as doubles because large battle values could overflow an
  // int64_t.
  int64_t lead = math::difference(fight.targetValue, fight.playerValue);
  return lead >= 0 && double(lead) * 10000 >= double(range) * double(fight.playerValue);
}
}  // namespace

static void confirmFight(
    int64_t playerValue, int64_t targetValue, Callback<> go, Callback<> leave, Callback<> back,
    Callback<> cancel) {
  const UnevenFight fight{playerValue, targetValue, go, leave, back, cancel};
  if (guarded([&] { return isMuchStronger(fight); })) StrongerRivalPanel.Open(fight);
  else fight.go();
}

std::string redOrGreen(std::string_view text, bool isRed) {
  return Markup::withColour(isRed ? "#FF0000FF" : "#00FF00FF", text);
}

namespace {
List<ItemCellData> missingOf(const List<ItemCellData>& needs) {  // names each item only once
  List<ItemCellData> missing;
  for (const auto& need : needs) {
    // Needs of the same item are added up before the bag is subtracted. With 5 held, needs of 3
    // and 4 leave 2 missing; taken one by one, both would seem covered.
    auto same = lookUp(missing, need.m_itemId, &ItemCellData::m_itemId);
    if (!same) missing.push_back(need);
    else same->m_itemNum += need.m_itemNum;
  }
  for (auto& item : missing) item.m_itemNum -= ItemBags::countOf(item.m_itemId);
  erase_if(missing, [](const ItemCellData& item) { return item.m_itemNum <= 0; });
  return missing;
}
// emplace() would keep only the first of two equal items, so this relies on missingOf() having
// merged them.
ShopManager::Counts countsOf(const List<ItemCellData>& items) {
  ShopManager::Counts counts;
  for (const auto& item : items) counts.emplace(item.m_itemId, item.m_itemNum);
  return counts;
}
}  // namespace

bool offerMissing(const List<ItemCellData>& needs, Callback<> bought, const WayBack& way) {
  const auto missing = missingOf(needs);
  if (missing.empty()) {
    bought();
    return false;
  }
  const auto lacking = countsOf(missing);
  // Counts the bag anew at each call, so that a later step notices items that came or went while
  // the player was deciding.
  auto stillMissing = [needs] { return countsOf(missingOf(needs)); };
  // Starts over from the full needs, not from what was missing, as the bag may have changed either
  // way.
  auto askAgain = [needs, bought, way] { offerMissing(needs, bought, way); };
  auto offer = [=](const ShopManager::Prices& prices) {
    PriceLadder::Costs costs;
    for (const auto& item : missing) {
      auto price = lookUp(prices, item.m_itemId);
      if (!price) return printError("商店返回ShowBuyWithItem的数据是nil");
      // Items with the same currency share one entry: prices of 20 and 30 become a single 50,
      // which is shown and checked against what the player has.
      int64_t& cost = costs[CurrencyType::asItem(price->currencyOrItem)];
      cost = math::sum(cost, price->totalPrice);
    }
    std::string text;
    for (auto [costItem, amount] : costs)
      text +=
          str(text.empty() ? "" : " ", "<Item size=30 style=1 cfgid=", costItem, ">",
              redOrGreen(str(amount), amount > PlayerInfo::amountOf(CurrencyType::ofItem(costItem))));

    // This buys at the prices that askPrices() has kept, so it must come after that answer.
    auto buy = [lacking, bought, way] { ShopManager::buyQuickly(lacking, bought, way); };
    auto lacks = [way](int64_t costItem) { ItemWayManager::show(costItem, way); };
    // Checked again, as payOrElse() may ask the player something before it calls this.
    auto paid = unlessChanged(stillMissing, buy, askAgain);
    auto agreed = unlessChanged(
        stillMissing, [costs, paid, lacks] { payOrElse(allCosts(costs), paid, lacks); }, askAgain);
    auto textOf = [](std::string_view key) { return ConfigTexts::textOfKey(key); };
    MissingItemsPanel.Open(
        {.title = textOf("AutoExport1279"),
         .content = textOf("AutoExport1280"),
         .alignment = 7,
         .buttons = noOrYes("CANCEL", "MonthCard_Buy", agreed),
         .items = missing,
         .costText = text,
         .changesWith = "buy"});
  };
  ShopManager::askPrices(lacking, unlessChanged(stillMissing, offer, askAgain));
  // Tells only that something was missing; the purchase may still fail or be declined.
  return true;
}

}  // namespace CommonNotice

MODULE(
    "ui/Common/CommonNotice", CommonNotice, knownAs("OpenVipPowerPanelEquipRefine", openVipForRefining),
    knownAs("OpenPromoteBattleValueNotice", confirmFight))

}  // namespace layer
