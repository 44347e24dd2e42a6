/*
 * Decides which rewards of an activity a player sees, in what order, and when a red dot calls for
 * attention. Each ActivityKind constant bundles the callbacks for one type of activity: its row
 * function matches the server's entries with the player's counters and claims, turns each into a
 * state and sorts the rows. A row keeps the index of its entry in the activity's list, so it still
 * leads back there after sorting. Rows and dots are worked out anew from the arguments on each
 * call; what lasts are the day marks, which `looked` writes and `dot` reads.
 */
#include "features/promotions/activityEntries.h"

#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/promotions/ActivityConditions.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "features/promotions/activityGoods.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "host/Texts.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;
using ServerValueManager::isNewDayFor, ServerValueManager::markToday;

namespace PromotionCenterManager {
namespace {

int64_t conditionOf(const Entry& entry) {
  // Only the first condition of an entry counts, here as in targetOf.
  return entry.m_condition_list.empty() ? 0 : entry.m_condition_list[0].m_conditionID;
}

bool anyClaimable(const List<Row>& rows) {
  return std::ranges::any_of(rows, [](const Row& row) { return row.state == Row::claimable; });
}

// A row for each entry, with the state that `judge` tells. Sorted by state; rows of one state keep the
// server's order.
template <class Judge>
List<Row> judged(const List<Entry>& entries, Judge judge) {
  List<Row> rows;
  for (int64_t i = 0; i < entries.size(); ++i) rows.push_back({judge(entries[i]), i});
  // The order shown is the numeric order of Row::State, so renumbering that enum reorders the
  // lists.
  std::ranges::stable_sort(rows, {}, &Row::state);
  return rows;
}

// Rewards for whatever the player does. One for a higher VIP level than theirs shows only once it, or one
// beside it in the list, is reached.

Row::State rewardState(const Entry& entry, const Player& player, const SingleRecharges& recharges) {
  const int64_t claims = timesClaimed(player, entry.m_id), target = targetOf(entry);
  // Single recharges don't add up towards a target, so these entries are settled before progress
  // is looked at.
  if (SingleRecharges::payFor(entry)) return recharges.stateOf(entry, claims);
  const Progress progress = progressOf(entry, player);
  // With a target of 10, a `most` of 10 and a count of 7 the player is too late. This comes before
  // the check of claims, so it wins over done.
  if (progress.most >= target && progress.count < target) return Row::limitReached;
  // Without a limit the count is 0. The test for an earlier claim keeps such an entry from being
  // done at once: it can be claimed one time.
  if (claims && claims >= limitOf(entry.m_limit).count) return Row::done;
  return progress.count >= target ? Row::claimable : Row::open;
}

List<Row> rewardRows(const Activity& activity, const Player& player) {
  const List<Entry>& entries = activity.m_activityList;
  const SingleRecharges recharges(entries, player);
  List<Row::State> states;
  // All states must be known before the first row is built, because a row can depend on the entry
  // after it.
  for (const Entry& entry : entries) states.push_back(rewardState(entry, player, recharges));
  auto isReached = [&](int64_t i) {
    // The last entry asks for i + 1, which is past the end and counts as not reached.
    return i < states.size() && (states[i] == Row::claimable || states[i] == Row::done);
  };
  List<Row> rows;
  for (int64_t i = 0; i < entries.size(); ++i)
    if (isReached(i) || PlayerInfo::me().vip >= entries[i].m_vip_limit ||
        (i > 0 && (isReached(i - 1) || isReached(i + 1))))
      rows.push_back({states[i], i});
  std::ranges::stable_sort(rows, {}, &Row::state);
  return rows;
}
const ActivityKind rewardsKind{
    {.type = rewards, .rows = rewardRows, .hiddenWithoutRows = true, .page = &PromotionListPanel}};

// Rewards for players who have bought a ticket.

std::string ticketMark(int64_t id) { return str("YYHD_TICKET", id); }

List<Row> ticketRows(const Activity& activity, const Player& player) {
  // Together with hiddenWithoutRows this takes the activity away. It can't happen to owners of a
  // ticket, since ticketSale leaves isOver false for them.
  if (ticketSale(activity, player).isOver) return {};
  return judged(activity.m_activityList, [&](const Entry& entry) {
    const int64_t claims = timesClaimed(player, entry.m_id);
    if (claims && claims >= limitOf(entry.m_limit).count) return Row::done;
    return progressOf(entry, player).count >= targetOf(entry) ? Row::claimable : Row::open;
  });
}
const ActivityKind ticketKind{
    {.type = ticketRewards,
     .rows = ticketRows,
     .hiddenWithoutRows = true,
     .dot =
         [](const Activity& activity, const Player& player) {
           // The rows can be claimable without a ticket, so the dot has to ask for it. With a
           // ticket it shows while a reward waits; without one, while the sale is on and the
           // player hasn't looked today.
           const TicketSale sale = ticketSale(activity, player);
           return ActivityKind::Dot{
               .red = sale.isBought ? anyClaimable(ticketRows(activity, player))
                                    : sale.isOn && isNewDayFor(ticketMark(activity.m_id))};
         },
     .page = &PromotionListPanel,
     .looked = [](int64_t id) { markToday(ticketMark(id)); },
     .picture = {"YYHDMP_", 2}}};

// Rewards for each time that the target is reached anew, such as every second login.

List<Row> loginRows(const Activity& activity, const Player& player) {
  return judged(activity.m_activityList, [&](const Entry& entry) {
    const int64_t claims = timesClaimed(player, entry.m_id), target = targetOf(entry);
    const int64_t progress = progressOf(entry, player).count;
    const Limit limit = limitOf(entry.m_limit);
    if (limit.kind && claims && claims >= limit.count) return Row::done;
    // A limit list that holds a kind but no count allows one claim: the first passes here, and
    // after it the check above says done. A count given as 0 allows none.
    const bool isLeft = entry.m_limit.size() < 2 || !limit.kind || claims < limit.count;
    // Claims are compared with how often the target fits into the progress: target 2 and progress
    // 5 give 2, so a third claim waits for progress 6. A target of 0 can't be divided by; there
    // any progress will do.
    const bool isReached = target > 0 ? claims < progress / target : progress > 0;
    return isLeft && isReached ? Row::claimable : Row::open;
  });
}
const ActivityKind loginKind{
    {.type = loginRewards,
     .rows = loginRows,
     .dot =
         [](const Activity& activity, const Player& player) {
           return ActivityKind::Dot{
               .red = anyClaimable(loginRows(activity, player)) || isNewDayFor(dayMark(activity.m_id))};
         },
     .page = &PromotionListPanel,
     .looked = markSeenToday}};

// A reward for each day of a holiday, the latest first. Only today's makes a red dot.

List<Row> payRows(const Activity& activity, const Player& player) {
  List<Row> rows;
  for (int64_t i = 0; i < activity.m_pay_list.size(); ++i) {
    // A day without a record of the player comes back as waiting, and so ends up open.
    const PayDay day = payDay(activity.m_pay_list[i].m_order, player);
    rows.push_back(
        {day.state == PayDay::ready   ? Row::claimable
         : day.state == PayDay::taken ? Row::done
                                      : Row::open,
         i});
  }
  // Sorted by m_order from high to low, not by state as in the other lists. payDot relies on this.
  std::ranges::stable_sort(
      rows, std::greater(), [&](const Row& row) { return activity.m_pay_list[row.index].m_order; });
  return rows;
}
ActivityKind::Dot payDot(const Activity& activity, const Player& player) {
  // The walk passes the days after today and stops at today. If day 3 is today's and has been
  // taken, with no resets left, a day 2 that is still ready gives no dot.
  for (const Row& row : payRows(activity, player)) {
    const PayDay day = payDay(activity.m_pay_list[row.index].m_order, player);
    if (row.state == Row::claimable || (day.isToday && day.resets > 0)) return {.red = true};
    if (day.isToday) break;
  }
  return {};
}
const ActivityKind payKind{
    {.type = holidayPay,
     .rows = payRows,
     .dot = payDot,
     .page = &PromotionListPanel,
     .gives = [](const Activity& activity, const msg::ActivityAction& claim) {
       return cellsOf(activity.m_pay_list, &Activity::Pay_list::m_order, claim.m_index);
     }}};

// Dragon tasks. Each claim uses up as much of the player's progress as the task asks for, except for tasks
// that can be claimed only once, or that are limited `inAll`.

int64_t mostOf(const Entry& entry) {
  // Without a kind the count means nothing, and the entry can be claimed without limit.
  const Limit limit = limitOf(entry.m_limit);
  return limit.kind ? limit.count : plenty;
}
Row::State taskState(const Entry& entry, const Player& player, const SingleRecharges& recharges) {
  if (entry.m_condition_list.empty()) return Row::open;
  const int64_t claims = timesClaimed(player, entry.m_id), target = targetOf(entry);
  if (SingleRecharges::payFor(entry)) return recharges.stateOf(entry, claims);
  if (claims && claims >= mostOf(entry)) return Row::done;
  const int64_t progress = progressOf(entry, player).count;
  // Only what earlier claims have left over counts. With target 10 and progress 25, one claim
  // leaves 15 and the task is claimable again; two leave 5 and it is open.
  if (math::difference(progress, usedProgress(entry, player)) < target) return Row::open;
  if (conditionOf(entry) != ActivityCondition::recharged) return Row::claimable;
  // Recharge tasks must also hold in money: the progress, rounded down to a sum, has to reach the
  // sum for the target. A target without a positive sum stays open.
  const int64_t money = RechargeManager::moneyFor(target);
  return money > 0 && money <= RechargeManager::moneyForRoundedDown(progress) ? Row::claimable : Row::open;
}
List<Row> taskRows(const Activity& activity, const Player& player) {
  const SingleRecharges recharges(activity.m_activityList, player);
  return judged(
      activity.m_activityList, [&](const Entry& entry) { return taskState(entry, player, recharges); });
}
// The task that counts all others is the last: once it is claimed, nothing else is left to do.
bool areTasksDone(const Activity& activity, const Player& player) {
  int64_t done = 0;
  for (const Entry& entry : activity.m_activityList) {
    if (conditionOf(entry) != ActivityCondition::allTasks) continue;
    // No entries are needed for the SingleRecharges here, since taskState asks it only about
    // single recharges and this entry counts all tasks.
    if (taskState(entry, player, {{}, player}) != Row::done) return false;
    ++done;
  }
  // A list that has entries but no task of this kind is never done.
  return done || activity.m_activityList.empty();
}
ActivityKind::Dot taskDot(const Activity& activity, const Player& player) {
  // Asked first, so that tasks still waiting give no dot once the final one is claimed.
  if (areTasksDone(activity, player)) return {.orNew = false};
  return {.red = anyClaimable(taskRows(activity, player))};
}
// Both types share their functions, so a change to taskRows or taskDot reaches both.
const ActivityKind taskKinds[]{
    ActivityKind{{.type = dragonTasks, .rows = taskRows, .dot = taskDot, .page = &PromotionDragonTasksPanel}},
    ActivityKind{
        {.type = moreDragonTasks, .rows = taskRows, .dot = taskDot, .page = &PromotionDragonTasksPanel}}};

// Rewards for what the player recharges while the activity runs. Its button in the main menu sparkles until
// the first one is taken.

std::string lotteryMark(int64_t id) { return str("PCNew_Lottrey", id); }

List<Row> rechargeRows(const Activity& activity, const Player& player) {
  List<Row> rows;
  for (int64_t i = 0; i < activity.m_recharge_list.size(); ++i) {
    const auto& step = activity.m_recharge_list[i];
    const bool isTaken = std::ranges::any_of(player.m_recharge_list, [&](const auto& reward) {
      return reward.m_id == step.m_id && reward.m_isAward == 1;
    });
    // All steps are measured against one running total: with targets of 10 and 50, a total of 60
    // makes both claimable.
    const bool isReached = player.m_recharge >= step.m_target;
    // A taken step usually has its target reached as well, so isTaken must be asked first.
    rows.push_back({isTaken ? Row::done : isReached ? Row::claimable : Row::open, i});
  }
  std::ranges::stable_sort(rows, {}, &Row::state);
  return rows;
}
ActivityKind::Dot rechargeDot(const Activity& activity, const Player& player) {
  const auto& taken = player.m_recharge_list;
  // The first record of the player decides for the whole activity: once it is taken, neither dot
  // nor effect comes back for later steps.
  if (!taken.empty() && taken[0].m_isAward) return {};
  const auto& all = activity.m_recharge_list;
  // Without the test of m_id, an empty player record with a total of 0 would reach a first target
  // of 0.
  const bool isReached = player.m_id && !all.empty() && all[0].m_target <= player.m_recharge;
  return {.red = isReached || isNewDayFor(lotteryMark(activity.m_id)), .effect = true};
}
const ActivityKind rechargeKind{
    {.type = rechargeRewards,
     .rows = rechargeRows,
     .dot = rechargeDot,
     .page = &PromotionRechargePanel,
     .gives =
         [](const Activity& activity, const msg::ActivityAction& claim) {
           return cellsOf(activity.m_recharge_list, &Activity::Recharge_list::m_id, claim.m_index);
         },
     .looked = [](int64_t id) { markToday(lotteryMark(id)); },
     .picture = {"YYHDLC_", 1}}};

const ActivityKind catKind{{.type = luckyCat, .page = &PromotionLuckyCatPanel}};

}  // namespace

Progress progressOf(const Entry& entry, const Player& player) {
  // Stays 0 if the entry has no condition or the player has no record for it. Entries with the
  // same condition read the same record; of several matching records the last one counts.
  Progress progress;
  if (!entry.m_condition_list.empty())
    for (const auto& counted : player.m_commit_list)
      if (counted.m_conditionID == conditionOf(entry)) progress = {counted.m_curNum, counted.m_param};
  return progress;
}
int64_t usedProgress(const Entry& entry, const Player& player) {
  // mostOf gives plenty for a task without a limit, so such a task does use up progress.
  if (limitOf(entry.m_limit).kind == ActivityCondition::inAll || mostOf(entry) <= 1) return 0;
  // Three claims of a task with target 5 use up 15.
  return math::product(timesClaimed(player, entry.m_id), targetOf(entry));
}
int64_t targetOf(const Entry& entry) {
  // Without a condition the target is plenty while progressOf gives 0, which keeps the entry out
  // of reach.
  return entry.m_condition_list.empty() ? plenty : entry.m_condition_list[0].m_targetNum;
}

Limit limitOf(const List<int64_t>& limit) {
  // Places missing from the server's list read as 0: {1, 3} becomes kind 1, count 3, shared 0.
  auto at = [&](int64_t place) { return place < limit.size() ? limit[place] : 0; };
  return {at(0), at(1), at(2)};
}
std::string limitText(const List<int64_t>& limit) {
  const auto [kind, count, shared] = limitOf(limit);
  // Comes before the look at the counts, since this kind has a text even when both are 0.
  if (kind == ActivityCondition::endless) return phrase("AutoExport1803");
  if (kind < ActivityCondition::eachDay || kind > ActivityCondition::eachWeek || (count <= 0 && shared <= 0))
    return {};
  // Each kind has three texts: for a limit of all players together, for both limits, for the player's own.
  const int64_t key = 3 * (kind - ActivityCondition::eachDay);
  // The kind after eachDay has key 3, so its texts are 4, 5 and 6, and a limit for the player
  // alone takes 6. The numbers of the kinds and of the texts must stay in step.
  if (count <= 0) return phrase(str("YYHD_LimitDes", key + 1), shared);
  if (shared <= 0) return phrase(str("YYHD_LimitDes", key + 3), count);
  return phrase(str("YYHD_LimitDes", key + 2), count, shared);
}

bool SingleRecharges::payFor(const Entry& entry) {
  return conditionOf(entry) == ActivityCondition::singleRecharge;
}
static bool isUsedUp(const Entry& entry, int64_t claims) {
  // Both the constructor and stateOf ask this, so a reward shown as done takes no recharge away
  // from a lower one.
  return entry.m_limit.size() > 1 && entry.m_limit[0] && claims >= entry.m_limit[1];
}
Row::State SingleRecharges::stateOf(const Entry& entry, int64_t claims) const {
  if (isUsedUp(entry, claims)) return Row::done;
  // Looks for the target, not the entry: rewards with the same target are paid for together.
  return paid_.contains(targetOf(entry)) ? Row::claimable : Row::open;
}
SingleRecharges::SingleRecharges(const List<Entry>& entries, const Player& player) {
  std::set<int64_t> targets;
  for (const Entry& entry : entries)
    if (payFor(entry) && !isUsedUp(entry, timesClaimed(player, entry.m_id))) targets.insert(targetOf(entry));
  for (const auto& recharge : player.m_commit_list) {
    if (recharge.m_conditionID != ActivityCondition::singleRecharge) continue;
    // With targets 6, 30 and 98, a recharge of 50 finds 98 above it and pays for 30; one of
    // exactly 30 pays for 30 too. If 30 is used up, the 50 pays for 6. A recharge of 5 finds
    // nothing below and pays for none.
    const auto above = targets.upper_bound(recharge.m_curNum);
    if (above != targets.begin()) paid_.insert(*std::prev(above));
  }
}

TicketSale ticketSale(const Activity& activity, const Player& player) {
  TicketSale sale{.isBought = !player.m_ticket_list.empty() && player.m_ticket_list[0].m_is_buy};
  // A buyer's sale is neither on nor over, whatever the time.
  if (activity.m_ticket_list.empty() || sale.isBought) return sale;
  const auto& terms = activity.m_ticket_list[0];
  // Without a time limit the ticket is sold until the activity ends, and isOver stays false.
  if (!terms.m_limit_timestamp) return {.isOn = true, .end = double(activity.m_endTime)};
  // The limit is in seconds from the start, m_over_time in hours after the sale. Start 1000, limit
  // 86400 and 2 hours give a sale until 87400 that is over at 94600; in between the rewards stay
  // visible, but the ticket is off sale.
  const double now = timer::time(), end = double(activity.m_startTime) + double(terms.m_limit_timestamp);
  return {.isOn = now < end, .isOver = now >= end + double(terms.m_over_time) * 3600, .end = end};
}

PayDay payDay(int64_t order, const Player& player) {
  PayDay day;
  // The server's m_state is cast as it is, so the order of PayDay::State must match its numbers.
  for (const auto& reward : player.m_holiday_pay_list)
    if (reward.m_order == order)
      day = {PayDay::State(reward.m_state), reward.m_is_today, reward.m_reset_times};
  return day;
}

// The key that markSeenToday writes and the dots read; the id keeps activities apart.
std::string dayMark(int64_t id) { return str("YYHD_DayRedPoint", id); }
void markSeenToday(int64_t id) { markToday(dayMark(id)); }

}  // namespace PromotionCenterManager
}  // namespace layer
