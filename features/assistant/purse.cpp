#include <map>
#include <memory>

#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/assistant/AiFridayMgr.h"
#include "host/GuildCamp.h"
#include "host/Items.h"
#include "schema/Host.h"
#include "schema/ItemBagMessage.h"
#include "schema/ShopManager.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/buying/ShopManager.h"
#include "shared/player/Currencies.h"

// What the assistant buys and uses for the player, without asking. Nobody waits for it longer than patience.
namespace AiFridayMgr {
namespace {

constexpr double patience = 10;  // seconds
constexpr std::string_view useTag = "AssistantUsesItem";

struct Use {
  List<std::pair<int64_t, int64_t>> stacks = {};  // and how many of each; the last one is used first
  int64_t asked = 0;                              // the stack that the server uses now
  int64_t bag = 0;
  Callback<bool> then = {};
};
struct State {
  std::map<int64_t, msg::ShopGoodsRecord> goods;  // by item, as the shop told them last
  std::map<int64_t, double> asksAt;               // when to ask for them again
  bool hasAsked = false;                          // for those that it often needs
  std::optional<Use> use;
  List<Callback<>> laterUses;  // the server is asked for one at a time
};
AccountState<State> state;

void endUse(bool went) {
  timer::CancelDelay(useTag);
  if (auto use = std::exchange(state->use, {})) use->then(went);
  while (!state->use && !state->laterUses.empty()) {
    const Callback<> next = state->laterUses.front();
    state->laterUses.erase(state->laterUses.begin());
    next();
  }
}
void useNext() {
  Use& use = *state->use;
  if (use.stacks.empty()) return endUse(true);
  const auto [id, count] = use.stacks.back();
  use.stacks.pop_back();
  use.asked = id;
  timer::CancelDelay(useTag);
  timer::Delay(
      patience, [] { endUse(false); }, useTag);
  if (!ItemBagBaseClass::useNow(id, count, 0, use.bag)) endUse(false);
}
void GS2U_UseItem(const msg::GS2U_UseItem& reply) {
  auto request = asked<msg::U2GS_UseItem>();
  if (!state->use || !request || request->m_itemDBID != state->use->asked) return;
  if (reply.m_errorCode) endUse(false);
  else useNext();
}
const Handlers handlers{GS2U_UseItem};

void learn(const ShopManager::Prices& prices) {
  for (const auto& [itemId, price] : prices) state->goods[itemId] = price.fd;
  iochandler::emit(pricesTold);
}

Cost costOf(const msg::ShopGoodsRecord& goods, int64_t items) {
  return {
      ShopManager::GetBuyCostIdAndPriceAndOldPrice(goods).id,
      ShopManager::GetTotalCost(goods, ShopManager::purchasesFor(goods, items))};
}
int64_t mayBuy(const msg::ShopGoodsRecord& goods, int64_t wanted) {
  if (!goods.m_limitType) return wanted;
  return std::min(wanted, math::product(ShopManager::leftToBuy(goods), ShopManager::inEachPurchase(goods)));
}

}  // namespace

int64_t strongestPotion() {
  constexpr int64_t map = 2000002, experience = 301;
  std::pair<int64_t, int64_t> best;  // what it adds, and its number in the list
  int64_t itemId = 0;
  for (const auto& [number, potion] : rowsOf<2>(MapsettingData.Get(map).orEmpty().UseExpWater)) {
    if (!ItemBagBaseClass::GetItemCount(potion)) continue;
    const int64_t buff = ScriptCallHost::GetItemUseParam1(potion);
    const std::pair strength(ScriptCallHost::GetBuffAttrPara(buff, experience), number);
    if (itemId && strength <= best) continue;
    best = strength;
    itemId = potion;
  }
  return itemId;
}

std::optional<Cost> priceOf(int64_t itemId, int64_t count) {
  if (auto goods = lookUp(state->goods, itemId)) return costOf(*goods, count);
  double& again = state->asksAt[itemId];
  if (timer::time() < again) return {};
  again = timer::time() + patience;
  ShopManager::learnPrices({{itemId, 1}}, learn);
  return {};
}

Cost priceOfOne(int64_t itemId) {
  const auto goods = lookUp(state->goods, itemId);
  if (!goods) return priceOf(itemId).value_or(Cost{});
  const Cost purchase = costOf(*goods, 1);
  return {purchase.item, math::howMany(purchase.count, ShopManager::inEachPurchase(*goods))};
}

void askForPrices() {
  if (std::exchange(state->hasAsked, true)) return;
  ShopManager::Counts often;
  for (const int64_t itemId : {1103000, 1280100, 1280200, 1280600, 1280620, 1280640, 1280660, 1280680})
    often[itemId] = 1;
  ShopManager::learnPrices(often, learn);
}

void renewPrices(const List<int64_t>& items, Callback<> then) {
  if (items.empty()) return then();
  ShopManager::Counts counts;
  for (const int64_t item : items) counts[item] = 1;
  auto told = [then](const ShopManager::Prices& prices) {
    learn(prices);
    then();
  };
  ShopManager::learnPrices(counts, told, then);
}

// The bag tells of it some time after the purchase.
static void onceDelivered(
    int64_t itemId, int64_t heldBefore, std::shared_ptr<const bool> waits, Callback<> then) {
  constexpr double pause = 0.5;
  timer::Delay(pause, [=] {
    if (!*waits) return;
    if (ItemBagBaseClass::GetItemCount(itemId) > heldBefore) then();
    else onceDelivered(itemId, heldBefore, waits, then);
  });
}

void BuyItem(
    int64_t itemId, int64_t count, Callback<> then, Function<bool()> isWanted, std::optional<Cost> most) {
  const auto waits = std::make_shared<bool>(true);
  const Callback<> once = [waits, then = std::move(then)] {
    if (std::exchange(*waits, false)) then();
  };
  timer::Delay(patience, [once] { once(); });
  auto buy = [=](const ShopManager::Prices& prices) {
    learn(prices);
    if (!*waits) return;  // whoever wanted it has gone on
    if (!isWanted()) return once();
    const msg::ShopGoodsRecord& goods = prices.at(itemId).fd;
    const int64_t bought = mayBuy(goods, count);
    const Cost price = costOf(goods, bought);
    const bool isDearer = most && (price.item != most->item || price.count > most->count);
    if (bought <= 0 || isDearer || !PlayerInfo::checkCurrencyEnough(price.item, price.count)) return once();
    const Callback<> paid = [=, held = ItemBagBaseClass::GetItemCount(itemId)] {
      auto& known = state->goods[itemId];
      known.m_buyNum = math::sum(known.m_buyNum, ShopManager::purchasesFor(known, bought));
      iochandler::emit(pricesTold);
      onceDelivered(itemId, held, waits, once);
    };
    ShopManager::OpenQuickBuyMoreNShopId({{itemId, bought}}, paid, {}, 0, once);
  };
  ShopManager::pricesForNow({{itemId, count}}, buy, once);
}

void UseItem(int64_t itemId, int64_t count, Callback<bool> then) {
  if (state->use) {
    state->laterUses.push_back([itemId, count, then, ofJob = plays().acts] {
      if (ofJob && !IsHosted()) then(false);  // the player has stopped it meanwhile
      else UseItem(itemId, count, then);
    });
    return;
  }
  Use use{.bag = ScriptCallHost::GetItemBagType(itemId), .then = std::move(then)};
  for (const auto& stack : ItemBagBaseClass::GetItemDataByCfgId(itemId)) {
    const int64_t used = std::min(count, stack.m_amount);
    if (used <= 0) break;
    use.stacks.push_back({stack.m_id, used});
    count -= used;
  }
  if (use.stacks.empty()) {
    state->use = std::move(use);
    return endUse(false);
  }
  std::reverse(use.stacks.begin(), use.stacks.end());
  state->use = std::move(use);
  useNext();
}

void UseExpItem(
    bool buys, bool strongest, Function<bool()> isWanted, Callback<> then, std::optional<Cost> most) {
  const int64_t held = strongest ? strongestPotion() : 0, itemId = held ? held : commonPotion;
  auto use = [isWanted, itemId, then] {
    if (isWanted()) UseItem(itemId, 1, [then](bool) { then(); });
    else then();
  };
  if (ItemBagBaseClass::GetItemCount(itemId) || !buys) return use();
  BuyItem(itemId, 1, use, isWanted, most);
}

}  // namespace AiFridayMgr
