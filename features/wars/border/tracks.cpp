#include "core/textAndNumbers.h"
#include "features/wars/border/BorderInvasionManagerPrivate.h"
#include "features/wars/border/seasonRows.h"
#include "shared/notices/say.h"

namespace layer::BorderInvasionManager {
namespace {

struct State {
  Track conquest, honor;
  // The player is buying points, and no new sums have come since: so the answer to the purchase adds them.
  bool countsPurchase = false;
  // Steps and tokens that the server has granted, but that aren't in its latest list yet.
  std::set<std::pair<int64_t, int64_t>> claimed;  // (points, threshold)
  std::set<int64_t> tokens;                       // by their points
};
AccountState<State> state;

Track& mutableTrack(int64_t points) { return points == honor ? state->honor : state->conquest; }
bool isTrack(int64_t points) { return points == conquest || points == honor; }

void startTrack(Points points, const List<BorderTrackRow>& rows) {
  Track& track = mutableTrack(points) = {};
  for (auto& row : ofSeason(rows)) track.steps.push_back({std::move(row)});
}

}  // namespace

void startTracks() {
  startTrack(conquest, BorderRankAwardData.rows());
  startTrack(honor, BorderMertialAwardData.rows());
  askTracks();
}

const Track& track(Points points) { return mutableTrack(points); }
bool hasReward(Points points) {
  const Track& current = track(points);
  return current.isTold && std::ranges::any_of(current.steps, [&](const Track::Step& step) {
           return !step.taken && step.threshold <= current.total();
         });
}

void askTracks() { send(msg::U2GS_border_war_bp_info_req{}); }
void claim(Points points, int64_t threshold) {
  if (!isClaimed(points, threshold)) send(msg::U2GS_border_war_bp_award{points, threshold});
}
bool isClaimed(Points points, int64_t threshold) {
  return state->claimed.contains({points, threshold}) ||
         isUnderWay(msg::U2GS_border_war_bp_award{points, threshold});
}

bool buyPoints(Points points, int64_t times) {
  const bool isAsked = send(msg::U2GS_border_war_bp_score_buy{points, times});
  if (isAsked) state->countsPurchase = true;
  return isAsked;
}
bool sellsToken(Points points) {
  return !track(points).steps.empty() && !track(points).hasToken && !state->tokens.contains(points) &&
         !isUnderWay(msg::U2GS_border_war_bp_score_buy{tokenOf(points), 1});
}
void buyToken(Points points) {
  if (sellsToken(points)) send(msg::U2GS_border_war_bp_score_buy{tokenOf(points), 1});
}

// The server

namespace {

void GS2U_border_war_bp_info(const msg::GS2U_border_war_bp_info& all) {
  state->countsPurchase = false;
  state->claimed.clear();
  state->tokens.clear();
  state->conquest.earned = all.m_conquerValue;
  state->conquest.bought = all.m_conquerValueBuy;
  state->honor.earned = all.m_honorValue;
  state->honor.bought = all.m_honorValueBuy;
  state->conquest.isTold = state->honor.isTold = true;
  for (const auto& info : all.m_info) {
    if (!isTrack(info.m_type)) continue;
    Track& track = mutableTrack(info.m_type);
    track.hasToken = info.m_is_high == 1;
    for (auto& step : track.steps) step.taken = contains(info.m_has_award, step.threshold);
  }
  eventHub::emit(changed);
}

// These answers only say yes or no. What was claimed or bought is noted here at once, and then the server is
// asked for its list, except where bought points could be added here.
void GS2U_border_war_bp_award_ret(const msg::GS2U_border_war_bp_award_ret& reply) {
  const auto claim = asked<msg::U2GS_border_war_bp_award>();
  if (!refused(reply.m_err_code)) {
    if (claim) state->claimed.emplace(claim->m_type, claim->m_score);
    askTracks();
  }
  eventHub::emit(changed);
}
void GS2U_border_war_bp_score_buy_ret(const msg::GS2U_border_war_bp_score_buy_ret& reply) {
  const auto bought = asked<msg::U2GS_border_war_bp_score_buy>();
  const bool isGood = !refused(reply.m_err_code);
  for (Points points : {conquest, honor})
    if (isGood && reply.m_type == tokenOf(points)) state->tokens.insert(points);
  eventHub::emit(changed);
  if (!isGood) return;
  if (!isTrack(reply.m_type)) return askTracks();
  if (!bought || !std::exchange(state->countsPurchase, false))
    return askTracks();  // the sums that came may be older
  mutableTrack(reply.m_type).bought +=
      math::product(BorderBuyPointData.Get(reply.m_type).orEmpty().PointNum, bought->m_times);
  eventHub::emit(changed);
}

const Handlers handlers{
    GS2U_border_war_bp_info, GS2U_border_war_bp_award_ret, GS2U_border_war_bp_score_buy_ret};

}  // namespace
}  // namespace layer::BorderInvasionManager
