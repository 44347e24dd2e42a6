/*
 * Runs the day's sale: its packs, what the player has taken today, its entrance and its purchases.
 * openDaySale() asks the server for the packs; the answer is stored and makes the catalogue renew
 * itself, as our own products take their prices from daySalePacks(). News of purchases, a new day
 * and the first recharge each lead to a new check of whether the function may count as open.
 */
#include "core/EventHandler.h"
#include "core/message.h"
#include "features/recharge/RechargeManager/RechargeManagerPrivate.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/start/TimeManager.h"
#include "shared/ways/JumpTarget.h"

// The day's sale: three packs for little money, and a free one.
namespace layer::RechargeManager {
namespace {

constexpr Gate gate{.functionId = 91, .switchId = 30};

struct State {
  List<msg::DayDirectPack> packs;
  std::array<int64_t, dayPacks> taken{};  // on the server's day
};
AccountState<State> state;

}  // namespace

const List<msg::DayDirectPack>& daySalePacks() { return state->packs; }
// Numbers run from 1 to dayPacks; `at` throws for others, such as 0 or 5.
bool isDayPackTaken(int64_t number) { return state->taken.at(number - 1) == 1; }
void buyDayPack(int64_t number) {
  // Nothing happens while the product isn't listed. The taken state goes along as `about`, so a
  // pack that is taken or reset before the player agrees isn't paid for.
  if (const auto product = offeredProduct(str("DIRECT_BUY", number)))
    payWhile([] { return gate.isOpenOrSays(); }, product->item, [=] { return str(isDayPackTaken(number)); });
}
// Hidden until first reward 1 is taken, and again once all four packs are.
bool isDaySaleHidden() {
  if (!RechargeRewardsManager::isFirstRewardTaken(1)) return true;
  for (int64_t number = 1; number <= dayPacks; ++number)
    if (!isDayPackTaken(number)) return false;
  return true;
}
void openDaySale(Callback<> back) {
  if (!gate.isOpen()) {
    say("1元秒杀活动暂未开启");
    // No screen opens whose closing could run `back`, so it runs here.
    return back();
  }
  send(msg::U2GS_RebateItemCfgList{}, DaySalePanel.onceAnswered(std::move(back)));
}

namespace {

void GS2U_RebateItemCfgList(const msg::GS2U_RebateItemCfgList& reply) {
  // Stored first, because rebuilding the products reads daySalePacks().
  state->packs = reply.m_infoList;
  renewProducts();
}

// The function counts as locked until its entrance can show.
void markOpenUnlessHidden() {
  if (GuideManager::isServerOpen(gate.functionId) && !isDaySaleHidden())
    GuideManager::markOpen(gate.functionId);
}
void GS2U_recharge_buy(const msg::GS2U_recharge_buy& news) {
  // Must precede the next two calls, since the check and the listeners read `taken`.
  state->taken = {news.m_daily_finish1, news.m_daily_finish2, news.m_daily_finish3, news.m_daily_finish4};
  markOpenUnlessHidden();
  eventHub::emit(daySaleChanged);
}

const Handlers handlers{GS2U_RebateItemCfgList, GS2U_recharge_buy};

const EventHandler newDay{TimeManager::serverDayBegins, [] {
                            state->taken = {};
                            markOpenUnlessHidden();
                          }};
const HearsServerValue firstRecharge{RechargeRewardsManager::firstRechargeMade, markOpenUnlessHidden};

const MainMenuEntry entry{
    {.name = "DayDirectBtn",
     .gate = gate,
     .shows = [] { return !isDaySaleHidden(); },
     .red = [] { return !isDayPackTaken(dayPacks); }}};

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openDaySale(to.back); }};

}  // namespace
}  // namespace layer::RechargeManager
