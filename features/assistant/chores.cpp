/*
 * Runs the daily chores as steps of one sequence, which the guild chores share through
 * choreSequence. startChores queues a small step for each offered chore; when its turn comes and
 * the chore is on, that step puts the steps from stepsOf ahead of those left. A step has to call
 * its `next` or hand it on, whichever way it ends, or the run stands still until the sequence's
 * patience is over. Steps that queue others do so before `next`, which starts the front one at
 * once.
 */
#include "features/assistant/chores.h"

#include <set>

#include "config/ItemType.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "features/achievements/LongTermGoalManager/LongTermGoalManager.h"
#include "features/daily/DailyTaskManager/DailyTaskManager.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "schema/SocialManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/PurchaseBundle.h"
#include "shared/buying/Spent.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/gains/GainsManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"

namespace layer::AssistantManager {
namespace {

constexpr double pause = 0.5;  // seconds between steps

struct State {
  StepSequence sequence;
  std::set<int64_t> retrieved;  // ids of resources: each is asked for once in a run
};
AccountState<State> state;

void smelt(Callback<> next) {
  const auto uids = EquipManager::piecesToSmelt();
  if (uids.empty()) return next();
  // Neither `next` nor a new request: the step runs anew half a second later and then works out
  // the pieces afresh.
  if (underWay<msg::U2GS_EqFade>()) return state->sequence.again();
  EquipManager::smelt(uids, [=](bool) { after(pause, next); });
}

// What was missed on earlier days

bool canPay(const RetrieveResourcesManager::Price& price) {
  // The price must be payable as a whole. If it also exceeds the bound diamonds left, the player
  // must have allowed diamonds: at a price of 50 with 30 left, the switch decides.
  constexpr int64_t bound = CurrencyItem::boundDiamonds;
  return PurchaseBundle{.costs = price}.canBeHad() &&
         (Spent::left(bound) >= valueAt(price, bound) || chore(retrievalTakesDiamonds).isOn());
}
// Asks for one resource per run. After a success it puts itself ahead again, so that the missed
// resources and the funds are read afresh; a refusal by the server ends the chore.
void retrieveResources(Callback<> next) {
  using namespace RetrieveResourcesManager;
  for (const auto& resource : allMissed()) {
    if (state->retrieved.contains(resource.m_resID)) continue;
    // Diamonds are tried first, for the full count they allow; coins are the fallback.
    const RetrievalCurrency kind =
        canPay(price(resource, diamonds, retrievableCount(resource, diamonds))) ? diamonds : coins;
    const int64_t count = retrievableCount(resource, kind);
    if (kind == coins && !canPay(price(resource, coins, count))) {
      say("AiFridayLogicA_Missed", name(resource));
      return next();
    }
    if (count <= 0) continue;
    // The spending is worked out now, with the count that is asked for, but booked by `paid` only
    // once the server has agreed. A result other than zero is a refusal.
    const bool isAsked = state->sequence.ask<msg::GS2U_ResourseFindBackResult>(
        msg::U2GS_ResourseFindBack{.m_resID = resource.m_resID, .m_findType = kind, .m_count = count}, next,
        [=, name = name(resource),
         paid = Spent::on(price(resource, kind, count))](const msg::GS2U_ResourseFindBackResult& reply) {
          if (reply.m_result) return after(pause, next);
          paid();
          say("AssistantPlay_Text031", name);
          GainsManager::flyToBag(gains(reply));
          state->sequence.ahead({retrieveResources});
          after(1, next);
        });
    // Marked only if the request went out. If an earlier one was still under way, the step runs
    // again and must find this resource unmarked.
    if (isAsked) state->retrieved.insert(resource.m_resID);
    return;
  }
  next();
}
Cost retrievalDiamonds() {
  const auto all = RetrieveResourcesManager::priceOfAll(RetrieveResourcesManager::diamonds);
  auto cost = lookUp(all, CurrencyItem::boundDiamonds);
  // What the bound diamonds don't cover: a cost of 500 with 320 held leaves 180 diamonds, and with
  // 600 held the result is cut off at 0.
  const int64_t missing = cost ? math::difference(*cost, PlayerInfo::purse().boundDiamonds) : 0;
  return {CurrencyItem::diamonds, std::max<int64_t>(0, missing)};
}

// Rewards

template <class Reply>
auto thenSay(std::string_view key, Callback<> next) {
  // An error is passed over silently; the sequence goes on either way.
  return [=](const Reply& reply) {
    if (!reply.m_err_code) {
      say(key);
      GainsManager::flyToBag(gains(reply));
    }
    after(pause, next);
  };
}
void claimTasks(Callback<> next) {
  DailyTaskManager::claimAllTasks(thenSay<msg::GS2U_DailyTaskCompleteRet>("AssistantPlay_Text037", next));
  // `next` is given to the reply handler and here as well. Should both call it, the second call
  // does nothing, as the sequence has moved on.
  message::follow(msg::GS2U_DailyTaskCompleteRet::id, {.otherwise = next});
}
void claimPoints(Callback<> next) {
  DailyTaskManager::claimAllTiers(thenSay<msg::GS2U_ActivityTaskCompleteRet>("AssistantPlay_Text038", next));
  message::follow(msg::GS2U_ActivityTaskCompleteRet::id, {.otherwise = next});
}
void claimAchievements(Callback<> next) {
  LongTermGoalManager::claimAll();
  // No reply is awaited here, just a fixed time.
  after(2, next);
}
void shareStamina(Callback<> next) {
  send(msg::U2GS_GiveStaminaOneKey{});
  send(msg::U2GS_oneKeyGetStamina{});
  after(pause, next);
}

// Items

bool isUsable(int64_t itemId, const List<int64_t>& kinds) {
  const auto row = ItemData.Get(itemId);
  // An item without a row in the table, or above the player's level, counts as not usable.
  return row && row->Level <= PlayerInfo::me().level &&
         ScriptCallHost::GetItemType(itemId) == ItemType::usable &&
         contains(kinds, ScriptCallHost::GetItemDetailedType(itemId));
}
bool isBox(int64_t itemId) {
  const List<int64_t> boxTypes{2, 3, 4};
  return isUsable(itemId, boxTypes);
}
bool isGoodBox(int64_t itemId) {  // good boxes are left for the player to open
  constexpr int64_t good = 4;     // a quality
  return isBox(itemId) && ScriptCallHost::GetItemPinzhi(itemId) >= good;
}
bool isPlainBox(int64_t itemId) { return isBox(itemId) && !isGoodBox(itemId); }
bool isPotion(int64_t itemId) {
  const List<int64_t> potionTypes{42, 43, 123};
  return isUsable(itemId, potionTypes);
}

// How many of a stack can still be used today: the server refuses larger numbers as a whole.
int64_t usableInStack(int64_t id) {
  const auto stack = ItemBags::findStack(id);
  if (!stack) return 0;
  // Without a daily limit the whole stack counts. A stack of 20 with 5 uses left today gives 5.
  return std::min(stack->m_amount, ItemBags::usesLeftToday(stack->m_cfg_id).value_or(stack->m_amount));
}
template <bool (*isMeant)(int64_t itemId)>
void useAll(Callback<> next) {
  // A cap on the stacks queued in one go, not on the items used from them.
  constexpr int64_t most = 100;
  List<StepSequence::Step> uses;
  for (const auto& stack : ItemBags::itemsIn(BagType::BagNormal)) {
    if (uses.size() < most && isMeant(stack.m_cfg_id))
      uses.push_back([id = stack.m_id](Callback<> next) {
        // Counted when the step runs, not when it is queued: earlier steps may have used up the
        // stack or the day's uses, and then this one is skipped.
        const int64_t count = usableInStack(id);
        if (!count) return next();
        ItemBags::useUnasked(id, count, 0, BagType::BagNormal);
        after(pause, next);
      });
  }
  // Must come before `next`, or the step already waiting would start ahead of these.
  state->sequence.ahead(uses);
  next();
}
void tellOfGoodBoxes(Callback<> next) {
  // A set, so that a box lying in several stacks is named once.
  std::set<int64_t> boxes;
  for (const auto& stack : ItemBags::itemsIn(BagType::BagNormal))
    if (isGoodBox(stack.m_cfg_id)) boxes.insert(stack.m_cfg_id);
  for (int64_t box : boxes) say("AiFridayLogicA_Box", ScriptCallHost::GetItemName(box));
  next();
}

List<StepSequence::Step> stepsOf(int64_t chore) {
  switch (chore) {
    case smelting: return {smelt};
    case retrieval: return {retrieveResources};
    case gifts: return giftSteps();
    case wages: return wageSteps();
    case dailyTasks: return {claimTasks, claimPoints};
    case boxes: return {useAll<isPlainBox>, tellOfGoodBoxes};
    case stamina: return {shareStamina};
    case achievements: return {claimAchievements};
    case potions: return {useAll<isPotion>};
  }
  // An id without steps, such as one the table has beyond those above, does nothing and the run
  // goes on.
  return {};
}

// The names of the chores, if the table is missing.
constexpr std::string_view usualChores[]{
    "·自动熔炼（按照角色当前设定好的熔炼规则）", "·自动找回资源（优先钻石找回，不足则金币找回）",
    "·自动进行战盟祭祀（绑钻不足时消耗钻石）",   "·自动领取战盟工资、战盟红包",
    "·自动领取日常活动参与奖励、活跃度奖励",     "·自动开启橙色及以下的箱子类道具（除选择开启和钻石开启外）"};

List<HelperBaseNewRow> offeredChores() {
  List<HelperBaseNewRow> rows;
  // The IDs count from 1 in the order of the texts, so that they match ChoreId: the first becomes
  // smelting, the sixth boxes. Reordering the texts would tie them to the wrong chores.
  if (HelperBaseNewData.rows().empty())
    for (std::string_view text : usualChores)
      rows.push_back({.ID = rows.size() + 1, .Describe = std::string(text)});
  for (const auto& row : HelperBaseNewData.rows())
    if (PlayerInfo::isInGuild() || (row.ID != gifts && row.ID != wages)) rows.push_back(row);
  // Stable, so that rows of equal Order stay as they were; the usual chores, which set none, keep
  // their sequence.
  std::ranges::stable_sort(rows, {}, &HelperBaseNewRow::Order);
  return rows;
}

}  // namespace

StepSequence& choreSequence() { return state->sequence; }

List<Chore> chores() {
  List<Chore> all;
  for (const auto& row : offeredChores()) {
    all.push_back({row.ID, ScriptCallHost::phrase(row.Describe)});
    if (row.ID == retrieval)
      all.push_back({retrievalTakesDiamonds, ScriptCallHost::phrase("AiHelperText001"), retrievalDiamonds()});
    if (row.ID == gifts)
      for (const Chore& option : giftOptions()) all.push_back(option);
  }
  return all;
}
void resetChores() {
  // An option that spends something starts switched off, whatever the table says.
  for (const Chore& each : chores())
    chore(each.id).set(!each.spends && HelperBaseNewData.Get(each.id).orEmpty().Selec == 1);
}

bool doesChores() { return state->sequence.runs(); }
void startChores() {
  const auto rows = offeredChores();
  // Options aren't looked at: one that is on while its chore is off doesn't start a run.
  if (std::ranges::none_of(rows, [](const auto& row) { return chore(row.ID).isOn(); }))
    return say("AiHelperText003");
  say("AiHelperText009");
  // Forgets the last run, so that what it asked for may be asked for again.
  state->retrieved.clear();
  // Flags are bought before any chore, so that the gifts can use them. The step checks for itself
  // whether gifts are on.
  List<StepSequence::Step> steps{buyFlags};
  for (const auto& row : rows)  // whether a chore is on is read only when its turn comes
    steps.push_back([id = row.ID](Callback<> next) {
      if (chore(id).isOn()) state->sequence.ahead(stepsOf(id));
      next();
    });
  steps.push_back([](Callback<> next) {
    say("AssistantPlay_Text026");
    // Called before the event: with no steps left it stops the sequence, so listeners already get
    // false from doesChores and may start a new run.
    next();
    eventHub::emit(choresEnded);
  });
  state->sequence.run(steps);
}
// Drops the closing step too, so choresEnded isn't emitted.
void stopChores() { state->sequence.stop(); }

}  // namespace layer::AssistantManager
