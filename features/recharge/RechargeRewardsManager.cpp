/*
 * Keeps what the server has told of recharge rewards and derives from it what can be bought,
 * claimed or shown. Two replies fill the account's state, while server values hold what was taken
 * of the first recharge and how the offer after it stands; the query functions compute their
 * answers from these afresh on each call. Menu entries, jump targets and openScreen() ask the same
 * queries, so they agree on what is there. Replies and changed values end in the event `changed`,
 * on which screens redraw. The daily rewards count as hidden until GS2U_RechargeInfo has come, so
 * askForDailyRecharge() must run before their entrance can show.
 */
#include "features/recharge/RechargeRewardsManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "host/Setup.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/gains/GotItems.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/start/TimeManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace RechargeRewardsManager {
namespace {

constexpr ServerValue firstGiftTaken{valueOfPlayer, 13, 1, 1};
constexpr ServerValue secondGiftTaken{valueOfPlayer, 13, 2, 2};
constexpr ServerValue thirdGiftTaken{valueOfPlayer, 13, 3, 3};
// A time in seconds, compared with timer::time(); 0 means that no time is known, which
// dayOfFirst() handles apart.
constexpr ServerValue firstMadeAt{valueOfPlayer, 77};
// The time since which the offer after the first recharge stands; once it was bought, one of Repeated.
constexpr ServerValue onceMoreState{valueOfPlayer, 23};
// These share one server value with a time. Both numbers are far below a real time, so test for
// them before using the value as one.
enum Repeated : int64_t { rewardTaken = 1, rewardWaits };

constexpr Gate firstGate{.functionId = 257, .switchId = 94}, dailyGate{.functionId = 94, .switchId = 29},
    onceMoreGate{.functionId = 262, .switchId = 205};

struct State {
  // Empty until the server has answered, which is not the same as an answer without rewards.
  std::optional<msg::GS2U_RechargeInfo> daily;
  msg::GS2U_recharge_total total;  // what was recharged in the period, and on the server's day
};
AccountState<State> state;

void redraw() { eventHub::emit(changed); }

// Also true before any recharge, since nothing is taken then: the entrance is there to offer the
// first purchase too.
bool hasUntakenFirst() {
  for (int64_t day = 1; day <= firstDays; ++day)
    if (!isFirstRewardTaken(day)) return true;
  return false;
}
bool hasTakenOnceMore() { return onceMoreState() == rewardTaken; }

}  // namespace

// ---- the first recharge ----

bool hasRecharged() { return firstRechargeMade() == 1; }
// Someone who has already recharged fails the condition first, so the gate isn't asked and has
// nothing to say to them.
void buyFirst(std::string_view item) {
  RechargeManager::payWhile(
      [] { return !hasRecharged() && firstGate.isOpenOrSays(); }, item, [] { return str(hasRecharged()); });
}
int64_t dayOfFirst() {
  // If the recharge is known but its time isn't, all three days count as reached, so no reward is
  // withheld.
  if (!firstMadeAt()) return hasRecharged() ? firstDays : 1;
  const double lastSecond = std::ceil(timer::time()) - 1;  // midnight itself still belongs to the day before
  // The day of the recharge is day 1: one midnight later gives 1 + 1 = 2, and five give 6, cut to
  // 3. The lower bound catches a recharge in this very second, for which lastSecond can lie before
  // it.
  return std::clamp<int64_t>(timer::daysBetween(double(firstMadeAt()), lastSecond) + 1, 1, firstDays);
}
bool isFirstRewardTaken(int64_t day) {
  switch (day) {
    case 1: return firstGiftTaken() == 1;
    case 2: return secondGiftTaken() == 1;
    case 3: return thirdGiftTaken() == 1;
    default: return false;
  }
}
bool firstRewardWaits(int64_t day) {
  // Rewards don't lapse: on day 3 those of days 1 and 2 still wait if they weren't taken.
  return hasRecharged() && day <= dayOfFirst() && !isFirstRewardTaken(day);
}
// The earliest day wins, so several waiting rewards are offered in order.
int64_t waitingDay() {
  for (int64_t day = 1; day <= firstDays; ++day)
    if (firstRewardWaits(day)) return day;
  return 0;
}

// ---- daily rewards ----

int64_t diamondsToday() { return state->total.m_daily_recharge; }
double dailyEnd() { return double(state->total.m_period_time); }
const msg::GS2U_RechargeInfo& dailyRechargeInfo() {
  // The function returns a reference, so the empty answer has to outlive the call.
  static const msg::GS2U_RechargeInfo none;
  return state->daily ? *state->daily : none;
}
DailyReward dailyReward(int64_t type) {
  const auto& needs = dailyRechargeInfo();
  const auto& has = state->total;
  const int64_t amount = has.m_daily_recharge, days = has.m_period_days;
  // The position is the type less one, so the order must stay. Types 1 to 3 compare today's
  // diamonds and 5 to 7 the days of the period; type 4 needs 0 and has 0, so it waits until it is
  // taken.
  const DailyReward all[] = {
      {needs.m_gold1, amount, has.m_daily_finish1 == 1}, {needs.m_gold2, amount, has.m_daily_finish2 == 1},
      {needs.m_gold3, amount, has.m_daily_finish3 == 1}, {0, 0, has.m_daily_finish4 == 1},
      {needs.m_days5, days, has.m_period_finish1 == 1},  {needs.m_days6, days, has.m_period_finish2 == 1},
      {needs.m_days7, days, has.m_period_finish3 == 1}};
  // An unknown type counts as taken, so it can never wait or keep the entrance open.
  return type >= 1 && type <= dailyRewards ? all[type - 1] : DailyReward{.isTaken = true};
}
namespace {
bool anyDaily(bool (*is)(const DailyReward&)) {
  for (int64_t type = 1; type <= dailyRewards; ++type)
    if (is(dailyReward(type))) return true;
  return false;
}
}  // namespace
bool isDailyRechargeHidden() {
  return !state->daily || dailyEnd() <= timer::time() ||
         !anyDaily([](const DailyReward& reward) { return !reward.isTaken; });
}

// ---- the offer that follows the first recharge ----

RepeatRechargeOffer repeatRechargeOffer() {
  // The reward too is out of reach while the gate is closed, because this comes before the test
  // for a waiting one.
  if (!onceMoreGate.isOpen() || !hasRecharged() || hasTakenOnceMore()) return {};
  if (onceMoreState() == rewardWaits) return {.waits = true};
  const auto first = double(ScriptCallHost::GetGlobalSetupParam("SubsequentRechargeTime1")),
             each = double(ScriptCallHost::GetGlobalSetupParam("SubsequentRechargeTime2"));
  // The first period runs from the stored time. With first = 3600 and 3700 seconds gone, left is
  // -100.
  double left = first + double(onceMoreState()) - timer::time();
  if (left <= 0) {
    // Without a repeating period the offer ends for good after the first, and the division below
    // never meets a zero.
    if (each <= 0) return {};
    // Adds as many whole periods as it takes to get above zero. With each = 600, -100 becomes 500
    // and -700 becomes -700 + 2 * 600 = 500; exactly 0 starts a full new period of 600.
    left += (std::floor(-left / each) + 1) * each;
  }
  return {.left = left};
}
// For callers by name, who take any number for true: how many seconds are left, or whether the reward waits.
static Value onceMoreOfferShows() {
  const RepeatRechargeOffer offer = repeatRechargeOffer();
  // Without an offer this gives false and not the number 0, which those callers would take for
  // true.
  return offer.left > 0 ? Value(rounded(offer.left, 2)) : Value(offer.waits);
}
LookupResult<PlatformInterface::PayItem> repeatRechargeProduct() {
  return RechargeManager::offeredProduct(
      rebateData.Get(RechargeManager::payingPlatform()).orEmpty().DirectPurchase2);
}
void buyRepeatRechargeOffer() {
  if (const auto product = repeatRechargeProduct())
    RechargeManager::payWhile(
        [] { return onceMoreGate.isOpenOrSays(); }, product->item, [] { return str(onceMoreState()); });
}

// ---- the screens ----

void openScreen(int64_t offer, Callback<> closed) {
  // If a known offer can't be shown, `closed` runs at once, so that whoever waits for the screen
  // to end goes on.
  switch (offer) {
    case first:
      if (firstGate.isOpen() && hasUntakenFirst()) return FirstRechargePanel.Open(std::move(closed));
      return closed();
    case daily:
      if (!dailyGate.isOpen()) {
        say("活动暂未开启，敬请期待");
        return closed();
      }
      // The screen is handed to the request instead of being opened here, so that it follows the
      // server's answer.
      return void(send(msg::U2GS_RechargeInfo{}, DailyRechargePanel.onceAnswered(std::move(closed))));
    case repeatRecharge:
      if (repeatRechargeOffer().isThere()) return RepeatRechargePanel.Open(std::move(closed));
      return closed();
    default: break;
  }
}

// Marks nothing as taken. The answer is GS2U_getPayAwardResult, which carries the type back.
void claim(int64_t type, int64_t index) { send(msg::U2GS_getPayAward{type, index}); }
void afterClaimPopups(Callback<> next) {
  CommonNotice::callAfterPopups(std::move(next));
  // A claim may bring no popup at all, and then nothing would set off `next`. After a second
  // without the panel of gained items, the waiting calls are run from here.
  timer::delay(1, [] {
    if (!CommonNotice::GotItemsPanel.isThere()) CommonNotice::runAfterPopups();
  });
}

namespace {

// ---- the server ----

// After the login the function counts as locked until its entrance can show.
void markOpenUnlessHidden() {
  // Runs after either reply, because being hidden depends on the rewards of the one and on the end
  // and taken marks of the other.
  if (GuideManager::isServerOpen(dailyGate.functionId) && !isDailyRechargeHidden())
    GuideManager::markOpen(dailyGate.functionId);
}
void GS2U_RechargeInfo(const msg::GS2U_RechargeInfo& reply) {
  state->daily = reply;
  markOpenUnlessHidden();
  redraw();
}
void GS2U_recharge_total(const msg::GS2U_recharge_total& all) {
  // Must be worked out before the total is overwritten. From 0 to 60 is the first recharge of the
  // day, from 60 to 120 isn't.
  const bool isFirstToday = !diamondsToday() && all.m_daily_recharge;
  state->total = all;
  markOpenUnlessHidden();
  // Sent after the total is stored, so that listeners already read the new amount.
  if (isFirstToday) eventHub::emit(firstToday);
  redraw();
}
void GS2U_getPayAwardResult(const msg::GS2U_getPayAwardResult& reply) {
  if (refused(reply.m_errorCode)) return;
  if (reply.m_type == ofFirst) eventHub::emit(RechargeManager::firstGiftPaid);
  redraw();
}
const Handlers handlers{GS2U_RechargeInfo, GS2U_recharge_total, GS2U_getPayAwardResult};
// Clears the day's part of the local copy without waiting for a message. As diamondsToday() is 0
// again, the next recharge can raise firstToday once more.
const EventHandler newDay{TimeManager::serverDayBegins, [] {  // the counts of the period stay
                            auto& all = state->total;
                            for (int64_t* ofDay :
                                 {&all.m_daily_recharge, &all.m_daily_finish1, &all.m_daily_finish2,
                                  &all.m_daily_finish3, &all.m_daily_finish4})
                              *ofDay = 0;
                            // The day's rewards are untaken again, which can bring back an
                            // entrance that was hidden because all had been taken.
                            markOpenUnlessHidden();
                          }};

const HearsServerValue values[]{{firstRechargeMade, redraw}, {onceMoreState, redraw}, {firstMadeAt, redraw}};
// The entrance shows only once the server has told of the rewards.
void askForDailyRecharge() {
  if (GuideManager::isServerOpen(dailyGate.functionId) &&
      ServerSwitchManager::activityIsOpen(dailyGate.switchId))
    send(msg::U2GS_RechargeInfo{}, quietly);
}
const EventHandler login{ServerValueManager::settled, askForDailyRecharge};
const EventHandler opened{GuideManager::opened, [](const Value& function) {
                            if (function == Value(dailyGate.functionId)) askForDailyRecharge();
                          }};
// Switches may change many times; once the rewards are known, that is no reason to ask again.
const EventHandler switches{ServerSwitchManager::changed, [] {
                              if (!state->daily) askForDailyRecharge();
                            }};

// ---- what others see ----

const MainMenuEntry firstEntry{
    {.name = "FirstRechargeBtn", .gate = firstGate, .shows = hasUntakenFirst, .red = [] {
       return waitingDay() != 0;
     }}};
const MainMenuEntry dailyEntry{
    {.name = "DayRechargeBtn",
     .gate = dailyGate,
     .shows = [] { return !isDailyRechargeHidden(); },
     .red = [] { return anyDaily([](const DailyReward& reward) { return reward.waits(); }); }}};
const MainMenuEntry onceMoreEntry{
    {.name = "ContinuousRechargeBtn",
     .gate = onceMoreGate,
     .shows = [] { return repeatRechargeOffer().isThere(); },
     .red = [] { return repeatRechargeOffer().waits; },
     .says =
         [] {
           // A bought offer that waits for its claim has no time left, so the entrance then shows
           // no countdown.
           const double left = repeatRechargeOffer().left;
           return left > 0 ? durationText("HH:mm:ss", left) : std::string();
         }}};

// The daily target has no condition of its own: openScreen() answers a closed gate with a message.
const JumpTarget jumps[]{
    {{firstGate.functionId},
     [](const JumpRequest& to) { openScreen(first, to.back); },
     [] { return firstGate.isOpen() && hasUntakenFirst(); }},
    {{dailyGate.functionId}, [](const JumpRequest& to) { openScreen(daily, to.back); }},
    {{onceMoreGate.functionId},
     [](const JumpRequest& to) { openScreen(repeatRecharge, to.back); },
     [] { return repeatRechargeOffer().isThere(); }}};

}  // namespace
}  // namespace RechargeRewardsManager

namespace FirstOrDayRechargeManager = RechargeRewardsManager;  // its name outside the layer
// Mind the sense of these names: CheckContinuousChargeBtnHide gives a true value when the offer
// does show, while CheckHide gives true when the entrance is hidden.
MODULE(
    "manager/FirstOrDayRechargeManager", FirstOrDayRechargeManager, knownAs("openPanel", openScreen),
    knownAs("HasFirstRecharge", hasRecharged), knownAs("CurDayFirstRewardHasGetted", isFirstRewardTaken),
    knownAs("CheckContinuousChargeBtnHide", onceMoreOfferShows), knownAs("CheckHide", isDailyRechargeHidden))

}  // namespace layer
