/*
 * Keeps the server's ranking lists and the player's own values for the account, and turns them
 * into rows for the screens. Requests go out from the functions at the bottom; the answers arrive
 * in the handlers at the top, which store them in `state` and emit `changed`. A screen that
 * redraws on this event then reads `rankedPlayers` and `myself`. The opening of the main screen
 * hangs on the answer for `lastRanking` and on the flag `opens`.
 */
#include "features/rankings/BestPlayersManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "host/Texts.h"
#include "schema/BestPlayersManager.h"
#include "shared/menu/MapSpot.h"
#include "shared/player/Me.h"

namespace layer {
namespace BestPlayersManager {
namespace {

// `openBestPlayers` sends its requests in this order. `lastRanking` has to stay in the array, at
// its end: its request alone carries the opening, and goes out after those for the other lists.
constexpr RankingType allRankings[] = {battleValues, level, arena, contestLocal, contestGlobal, charm, guard},
                      lastRanking = guard;

const MapSpot stone{{.kind = 22, .press = [] { openBestPlayers(); }}};

struct State {
  std::map<int64_t, List<msg::Ranked>> lists;  // by type
  int64_t stars = 0, charm = 0, guard = 0;     // the player's own
  bool opens = false;                          // the screen opens with the answer for `lastRanking`
};
AccountState<State> state;

void setPlayers(int64_t type, const List<msg::Ranked>& players) {
  state->lists[type] = players;
  eventHub::emit(changed);
}

void GS2U_TopRank(const msg::GS2U_TopRank& reply) {
  // `admired` is let through separately, as it isn't asked for at the opening and so isn't in
  // `allRankings`; `havoc` comes in a message of its own.
  if (reply.m_type != admired && !contains(allRankings, reply.m_type))
    return;  // other features ask for theirs, such as that of couples
  setPlayers(reply.m_type, reply.m_topPlayers);
}
void GS2U_GetDNTGRankInfoResult(const msg::GS2U_GetDNTGRankInfoResult& reply) {
  state->stars = reply.m_maxStars;
  setPlayers(havoc, reply.m_rankList);
}
void GS2U_RequestCharmRet(const msg::GS2U_RequestCharmRet& reply) {
  state->charm = reply.m_charm;
  state->guard = reply.m_cherish;
  eventHub::emit(changed);
}

const Handlers handlers{GS2U_TopRank, GS2U_GetDNTGRankInfoResult, GS2U_RequestCharmRet};
bool isLast(const msg::GS2U_TopRank& reply) { return reply.m_type == lastRanking; }
bool isEarlier(const msg::GS2U_TopRank& reply) { return !isLast(reply); }

Ranker rankerOf(const msg::Ranked& player) {
  return {
      .rank = player.m_rank,
      .playerId = player.m_playerId,
      .name = player.m_name,
      .values = {ScriptCallHost::GetNumberString(player.m_value)}};
}
std::optional<int64_t> myValue(int64_t type) {  // known also for players who aren't in the list
  switch (type) {
    case havoc: return state->stars;
    case level: return PlayerInfo::me().level;
    case battleValues: return PlayerInfo::me().battleValue;
    case charm: return state->charm;
    case guard: return state->guard;
    default: return {};
  }
}

}  // namespace

void openBestPlayers(Callback<> back) {
  state->opens = true;
  // Both callbacks in `shown` clear the same flag, so at most one of them runs for an opening. If
  // `askForRanking` has cleared it meanwhile, a late answer opens nothing.
  const auto unlessGone = [](const Callback<>& call) {
    return [call] {
      if (std::exchange(state->opens, false)) call();
    };
  };
  const After shown{unlessGone([back] { BestPlayersPanel.Open(back); }), unlessGone(back)};
  for (RankingType type : allRankings)
    if (type != lastRanking) askForPlaces(type, type == arena);
    else send(msg::U2GS_GetTopRankInfo{type}, quietly.when<isLast>(), shown);
  send(msg::U2GS_GetDNTGRankInfo{}, quietly);
  send(msg::U2GS_RequestCharm{});
}

void askForPlaces(int64_t type, bool waits) {
  const Awaited here = waits ? Awaited() : quietly;
  // Answers for different types share one message, so a request for another type must not take the
  // answer for `lastRanking` as its own.
  send(msg::U2GS_GetTopRankInfo{type}, type == lastRanking ? here : here.when<isEarlier>());
}
void askForRanking(int64_t type) {
  state->opens = false;  // the player has gone on to another screen
  if (type == havoc) return void(send(msg::U2GS_GetDNTGRankInfo{}));
  askForPlaces(type, true);
  if (type == charm || type == guard) send(msg::U2GS_RequestCharm{});
}

void openAdmired(Callback<> back) {
  AdmiredPlayersPanel.Open(std::move(back));
  askForPlaces(admired, false);
}

List<Ranker> rankedPlayers(int64_t type) {
  List<Ranker> places;
  // A type without an answer so far gives an empty list, as `[]` on the map creates the entry.
  for (const auto& player : state->lists[type]) places.push_back(rankerOf(player));
  return places;
}
// The rank comes from the player's row, if listed. `myValue` goes before the value in that row:
// for `level`, an unlisted player still gets the own level, while for `arena`, where `myValue` has
// nothing, the text stays empty.
Ranker myself(int64_t type) {
  const auto& me = PlayerInfo::me();
  const auto& players = state->lists[type];
  const auto listed = lookUp(players, me.id, &msg::Ranked::m_playerId);
  Ranker myself = listed ? rankerOf(*listed) : Ranker{.values = {""}};
  myself.name = me.name;
  if (auto value = myValue(type)) myself.values = {ScriptCallHost::GetNumberString(*value)};
  return myself;
}

}  // namespace BestPlayersManager

namespace GameRankingManager = BestPlayersManager;  // its name outside the layer
MODULE(
    "manager/GameRankingManager", GameRankingManager, knownAs("OpenGameRankingPanel", openBestPlayers),
    knownAs("OpenWorshipPlayerPanel", openAdmired), knownAs("RequireOneRankingData", askForPlaces))

}  // namespace layer
