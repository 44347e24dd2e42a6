/*
 * Keeps the player's points, the tiers and what has been claimed of them, as the server reports
 * it, and sends the claims. Each report changes the account's state and raises pointsChanged.
 * tiers() joins the stored tiers with the claims, and the red dots are worked out from its result
 * at each call, so they need no state of their own but isNews.
 */
#include <map>

#include "core/lookUp.h"
#include "core/message.h"
#include "features/daily/DailyScreenManager.h"
#include "features/daily/DailyTaskManager/DailyTaskManager.h"
#include "features/recharge/RechargeRewardsManager.h"
#include "host/Setup.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam;

namespace DailyTaskManager {
namespace {

struct State {
  int64_t points = 0;
  List<Tier> tiers;
  std::map<int64_t, msg::TierClaim> claims;  // by tier
  bool isNews = true;  // not seen yet: rewards for a recharge are red even if the player hasn't paid
  Callback<const msg::GS2U_ActivityTaskCompleteRet&> answer;
};
AccountState<State> state;

void emitPointsChanged() { eventHub::emit(pointsChanged); }

// Sorts by points, with tiers of 0 points at the end and the higher id first among equals. The
// last tier then gets its place on the bar from the one before: 20, 50, 100 and 0 become 20, 50,
// 100 and 150.
List<Tier> tiersOf(const List<int64_t>& ids) {
  constexpr int64_t rechargeStep = 50;
  List<Tier> all;
  for (int64_t id : ids)
    if (auto row = DailyRewardNewData.Get(id)) all.push_back({id, row->ActiveVal});
  std::ranges::sort(
      all, {}, [](const Tier& tier) { return std::tuple(!tier.points, tier.points, -tier.id); });
  if (all.size() > 2) all.back().points = all[all.size() - 2].points + rechargeStep;
  return all;
}
void storeClaim(const msg::TierClaim& claim) {
  // Only the first record of a tier is news, a changed one isn't. A full sync empties the map
  // first, so there each claim counts as new again.
  state->isNews |= state->claims.insert_or_assign(claim.m_task_id, claim).second;
}
void GS2U_ActivityTaskSync(const msg::GS2U_ActivityTaskSync& all) {
  state->claims.clear();
  for (const auto& claim : all.m_activity_complete_list) storeClaim(claim);
  // An empty list leaves the known tiers in place.
  if (!all.m_accept_list.empty()) state->tiers = tiersOf(all.m_accept_list);
  state->points = all.m_activity_val;
  emitPointsChanged();
}
void GS2U_ActivityTaskUpdate(const msg::GS2U_ActivityTaskUpdate& news) {
  // Without a tier the message only brings new points.
  if (news.m_complete.m_task_id) storeClaim(news.m_complete);
  state->points = news.m_activity_val;
  emitPointsChanged();
}
void GS2U_ActivityTaskCompleteRet(const msg::GS2U_ActivityTaskCompleteRet& reply) {
  // Raised once the player has closed the screen with the gains, or at once if there are none to
  // show.
  auto seen = [] { eventHub::emit(tierClaimed); };
  if (reply.m_err_code) {
    if (reply.m_task_id) refused(reply.m_err_code);
  } else if (const Gains all = gains(reply); !all.empty()) CommonNotice::showGained(all, seen, {}, true);
  else seen();
  // Tier 0 marks the reply to a claim of all tiers. The answer is taken out before it runs, so it
  // runs once, and it gets refusals too.
  if (!reply.m_task_id) std::exchange(state->answer, {})(reply);
}

const Handlers handlers{GS2U_ActivityTaskSync, GS2U_ActivityTaskUpdate, GS2U_ActivityTaskCompleteRet};

// Whether a reward of that kind waits in a tier that the player has reached.
bool rewardWaits(Reward reward) {
  // Goes through tiers() because only there is `taken` filled in.
  return std::ranges::any_of(tiers(), [reward](const Tier& tier) {
    const auto& row = DailyRewardNewData.Get(tier.id).orEmpty();
    return tier.points <= state->points && !tier.taken[size_t(reward)] &&
           !(reward == normal ? row.Award : row.MoneyAward).empty();
  });
}

}  // namespace

List<Tier> tiers() {
  List<Tier> all = state->tiers;
  for (Tier& tier : all) {
    if (auto claim = lookUp(state->claims, tier.id)) tier.taken = {claim->m_normal, claim->m_recharge};
    if (tier.id == DailyRewardNewData.rows().back().ID) tier.taken[normal] = true;  // this tier has none
  }
  return all;
}
int64_t points() { return state->points; }
bool showsRechargeRewards() {
  return PlayerInfo::me().vip >= GetGlobalSetupParam("Rccz_vip") ||
         PlayerInfo::me().level >= GetGlobalSetupParam("Rccz_lv");
}

void claimTier(int64_t tier, int64_t reward) { send(msg::U2GS_ActivityTaskComplete{tier, reward}); }
void claimAllTiers(Callback<const msg::GS2U_ActivityTaskCompleteRet&> answer) {
  // Stored before sending, so that it is there when the reply comes. A second call replaces an
  // answer that still waits.
  state->answer = std::move(answer);
  send(msg::U2GS_ActivityTaskComplete{}, forFree, {.otherwise = [] { state->answer = {}; }});
}

bool hasTierReward() { return rewardWaits(normal); }
bool isRed() {
  for (int64_t type = 1; type <= lastType; ++type)
    if (isTypeRed(type)) return true;
  if (hasTierReward()) return true;
  // Once the player has seen the tiers, a recharge reward is red only after a recharge today.
  return showsRechargeRewards() && (state->isNews || RechargeRewardsManager::diamondsToday() > 0) &&
         rewardWaits(recharge);
}
void markTiersSeen() {
  // While these rewards are hidden there was nothing to see, so the news is kept until they show.
  if (showsRechargeRewards()) state->isNews = false;
}

}  // namespace DailyTaskManager
}  // namespace layer
