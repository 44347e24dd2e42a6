#include <memory>

#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/assistant/AssistantManager.h"
#include "host/GuildCamp.h"
#include "host/Items.h"
#include "schema/Host.h"
#include "schema/ItemBagMessage.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/PurchaseBundle.h"
#include "shared/buying/Spent.h"

// What the assistant buys and uses for the player, without asking. Each purchase, and each stack that is
// used, is waited for no longer than `patience`.
namespace layer::AssistantManager {
namespace {

constexpr double patience = 10;  // seconds
constexpr std::string_view useTag = "AssistantUsesItem";

struct Use {
  List<std::pair<int64_t, int64_t>> stacks = {};  // ids, and how many to use; the last one is used first
  int64_t asked = 0;                              // the stack that the server uses now
  int64_t item = 0, bag = 0;
  Callback<> spent = {};  // notes that the stack is used: the bag may still list it after the answer
  Callback<bool> then = {};
};
struct State {
  bool hasAsked = false;  // askForPrices() has
  double drinksAgain = 0, buysPotionAgain = 0;
  std::optional<Use> use;
  List<Callback<>> laterUses;  // they wait, as only one item is used at a time
};
AccountState<State> state;

void endUse(bool went) {
  timer::cancelDelay(useTag);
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
  timer::cancelDelay(useTag);
  constexpr double aMoment = 0.5;  // waits while the player or a chore uses another item
  if (underWay<msg::U2GS_UseItem>()) return timer::delay(aMoment, useNext, useTag);
  const auto [id, count] = use.stacks.back();
  use.stacks.pop_back();
  use.asked = id;
  use.spent = Spent::on({{use.item, count}});
  timer::delay(patience, [] { endUse(false); }, useTag);
  if (!ItemBags::useNow(id, count, 0, use.bag)) endUse(false);
}
void GS2U_UseItem(const msg::GS2U_UseItem& reply) {
  auto request = asked<msg::U2GS_UseItem>();
  if (!state->use || !request || request->m_itemDBID != state->use->asked) return;
  if (reply.m_errorCode) return endUse(false);
  state->use->spent();
  useNext();
}
const Handlers handlers{GS2U_UseItem};

}  // namespace

int64_t strongestPotion() {
  constexpr int64_t map = 2000002, experience = 301;
  std::pair<int64_t, int64_t> best;  // the experience that it adds, and its number in the list
  int64_t itemId = 0;
  for (const auto& [number, potion] : rowsOf<2>(MapsettingData.Get(map).orEmpty().UseExpWater)) {
    if (!usableCount(potion)) continue;
    const int64_t buff = ScriptCallHost::GetItemUseParam1(potion);
    const std::pair strength(ScriptCallHost::GetBuffAttrPara(buff, experience), number);
    if (itemId && strength <= best) continue;
    best = strength;
    itemId = potion;
  }
  return itemId;
}

int64_t usableCount(int64_t itemId) {
  const int64_t left = Spent::left(itemId);
  return std::max<int64_t>(0, std::min(left, ItemBags::usesLeftToday(itemId).value_or(left)));
}

void askForPrices() {
  if (std::exchange(state->hasAsked, true)) return;
  ShopManager::Counts often;
  for (const int64_t itemId : {1103000, 1280100, 1280200, 1280600, 1280620, 1280640, 1280660, 1280680})
    often[itemId] = 1;
  ShopManager::askAnew(often, {}, quietly);
}

// The bag holds a purchase only some time after the answer: looks for it every half second.
static void onceDelivered(
    int64_t itemId, int64_t heldBefore, std::shared_ptr<const bool> waits, Callback<> then) {
  constexpr double pause = 0.5;
  timer::delay(pause, [=] {
    if (!*waits) return;
    if (ItemBags::countOf(itemId) > heldBefore) then();
    else onceDelivered(itemId, heldBefore, waits, then);
  });
}

void buyItem(
    int64_t itemId, int64_t count, Callback<> then, Function<bool()> isWanted, std::optional<Cost> most) {
  const auto waits = std::make_shared<bool>(true);
  const Callback<> once = [waits, then = std::move(then)] {
    if (std::exchange(*waits, false)) then();
  };
  timer::delay(patience, [once] { once(); });
  auto buy = [=] {
    if (!*waits) return;  // the caller has waited too long, and gone on
    const int64_t bought = std::min(count, ShopManager::countForSale(itemId).value_or(0));
    const Cost price = ShopManager::priceOf(itemId, bought).value_or(Cost());
    const bool isDearer = most && (price.item != most->item || price.count > most->count);
    if (!isWanted() || bought <= 0 || isDearer || !PurchaseBundle{.goods = {{itemId, bought}}}.canBeHad())
      return once();
    const Callback<> paid = [=, held = ItemBags::countOf(itemId)] {
      onceDelivered(itemId, held, waits, once);
    };
    ShopManager::buyQuickly({{itemId, bought}}, paid, {}, 0, once);
  };
  ShopManager::askPricesOnce({{itemId, count}}, buy, once);
}

void useItem(int64_t itemId, int64_t count, Callback<bool> then) {
  if (state->use) {
    state->laterUses.push_back([itemId, count, then, ofJob = assistantActivity().acts] {
      if (ofJob && !assistantIsPlaying()) then(false);  // the player has stopped it meanwhile
      else useItem(itemId, count, then);
    });
    return;
  }
  Use use{.item = itemId, .bag = ScriptCallHost::GetItemBagType(itemId), .then = std::move(then)};
  int64_t gone = Spent::due(itemId);  // used already, but still listed in the first stacks
  for (const auto& stack : ItemBags::usableStacks(itemId)) {
    const int64_t left = std::max<int64_t>(0, stack.m_amount - gone), used = std::min(count, left);
    gone -= stack.m_amount - left;
    if (used > 0) use.stacks.push_back({stack.m_id, used});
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

// A potion works for half an hour. If no effect shows, the next one is drunk only after this pause.
// After a purchase that failed, none is bought for as long; a potion that the player has got elsewhere
// is drunk all the same.
constexpr double potionPause = 600;

bool potionWorks() { return ItemBags::experienceAdded() || timer::time() < state->drinksAgain; }
bool mayBuyPotion() {
  return !potionWorks() && timer::time() >= state->buysPotionAgain &&
         ItemBags::usesLeftToday(commonPotion) != 0;
}
void drinkExpPotion(
    bool buys, bool strongest, Function<bool()> isWanted, Callback<bool> then, std::optional<Cost> most) {
  const auto drink = [=](int64_t itemId) {
    if (!usableCount(itemId) || potionWorks() || !isWanted()) return then(true);
    state->drinksAgain = timer::time() + potionPause;
    useItem(itemId, 1, then);
  };
  const int64_t held = strongest ? strongestPotion() : 0, itemId = held ? held : commonPotion;
  if (usableCount(itemId) || !buys || !mayBuyPotion()) return drink(itemId);
  state->buysPotionAgain = timer::time() + potionPause;
  const auto bought = [=] {
    if (usableCount(itemId)) state->buysPotionAgain = 0;
    drink(itemId);
  };
  buyItem(itemId, 1, bought, isWanted, most);
}

}  // namespace layer::AssistantManager
