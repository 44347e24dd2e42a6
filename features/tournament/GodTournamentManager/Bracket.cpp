/*
 * Sorts the server's list of matches into groups, rounds and a final for one kind of gods, and
 * answers questions about who stands where. If the server has no matches for that kind yet, it
 * fills the bracket with planned ones, whose times come from the setup and the opening hours.
 * Whether a match has begun or is over is worked out by comparing its times with the clock at each
 * call, so the answers change with time although the bracket itself doesn't.
 */
#include "features/tournament/GodTournamentManager/Bracket.h"

#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/tournament/GodTournamentManager/GodTournamentManager.h"
#include "host/Setup.h"
#include "schema/FunctionFore.h"

namespace layer {
namespace {

constexpr int64_t groups[] = {1, 2};

// A match of the next day's tournament, for which no players are drawn yet: only its start counts. As it
// has an end already, nobody is offered to watch it.
msg::GodMatch planned(int64_t kind, int64_t round, int64_t group, int64_t pair) {
  const auto times = TournamentTimes::fromSetup();
  const auto hours = FunctionForeData.Get(key(GodTournamentManager::gate.functionId, 1));
  // Stays 0 if the hours or the times are missing; the match is then set at midnight. Otherwise
  // TimeStart counts in seconds from that midnight.
  int64_t start = 0;
  if (hours && times.areTold)
    start = hours->TimeStart + times.first + times.fight * (round - 1) + times.beforeRound * (round - 2);
  // The id is put together from decimal places. Kind 1001, round 2, group 1 and pair 2 give 2 + 10
  // + 200 + 1001000 = 1001212.
  return {
      .m_fight_id = pair + group * 10 + round * 100 + kind * 1000,
      .m_type = kind,
      .m_round = round,
      .m_group = group,
      .m_start_time = int64_t(timer::time()) + timer::secondsToMidnight() + start,
      .m_end_time = 1};
}

// When the next round starts, if the last one started then and `gap` is the pause between them.
double startAfter(double start, int64_t gap) {
  const auto times = TournamentTimes::fromSetup();
  // With the usual times and no gap this adds 120 + 10 = 130 seconds.
  return start + double(times.fight + times.settle + gap);
}

}  // namespace

TournamentTimes TournamentTimes::fromSetup() {
  TournamentTimes times;
  const auto& setup = ScriptCallHost::GetGlobalSetupTextParam2("GodFight_MatchTime");
  if (setup.empty()) return times;
  times.areTold = true;
  // The order of this list is the order of the numbers in the first row of the setup. A shorter
  // row leaves the rest at their defaults: {300, 90} sets first and fight, and settle stays 10.
  // Numbers after the sixth are ignored.
  int64_t* parts[] = {&times.first,       &times.fight, &times.beforeRound,
                      &times.beforeFinal, &times.start, &times.settle};
  for (int64_t i = 0; i < std::min<int64_t>(std::ssize(parts), setup[0].size()); ++i) *parts[i] = setup[0][i];
  return times;
}

// An end time of 0 means that the match has no end yet, so it can't be over.
bool isOver(const msg::GodMatch& match) {
  return match.m_end_time && double(match.m_end_time) <= timer::time();
}
// True for an empty list as well, so callers that mean a real round check for emptiness first.
bool isOver(const Bracket::Matches& matches) {
  return std::ranges::all_of(matches, [](const auto& match) { return isOver(match); });
}
bool hasBegun(const msg::GodMatch& match) { return double(match.m_start_time) <= timer::time(); }
// Id 0 stands for an empty place. Without the check it would be found in matches that have no
// players yet.
bool hasPlayer(const msg::GodMatch& match, int64_t playerId) {
  return playerId && (match.m_player1 == playerId || match.m_player2 == playerId);
}

// Each match found overwrites the one before, so the last in the list decides.
OwnMatch matchOf(int64_t playerId, const List<msg::GodMatch>& all) {
  OwnMatch own;
  for (const auto& match : all)
    if (hasPlayer(match, playerId)) own = {match.m_type, match.m_group};
  return own;
}

// If the reply has an m_type, everything in it is taken as it is; if that is 0, kinds may be
// mixed, and entries of other kinds are left out.
Bracket::Bracket(const msg::GS2U_GetGodFightInfoRet& reply, int64_t kind) : kind(kind) {
  for (const auto& player : reply.m_players)
    if (reply.m_type || player.m_god_type == kind) players_.emplace(player.m_player_id, player);
  auto add = [this](const msg::GodMatch& match) {
    // Whatever isn't group 1 goes to group 2, which keeps the index into rounds_ within its two
    // places.
    const int64_t group = match.m_group == 1 ? 1 : 2;
    if (match.m_round >= final) finalMatch = match;
    else if (match.m_round > 0) rounds_[group - 1][match.m_round - 1].push_back(match);
    // Membership of a group is learnt from the first round alone, as both of its players are
    // entered there.
    if (match.m_round != 1) return;
    for (int64_t id : {match.m_player1, match.m_player2}) groups_[id] = group;
  };
  for (const auto& match : reply.m_rounds)
    if (reply.m_type || match.m_type == kind) {
      isDrawn = true;
      add(match);
    }
  if (isDrawn) return;
  // Plans three rounds of two matches for both groups, 12 in all. The extra round is left out,
  // since nobody can know yet whether it is needed.
  for (int64_t group : groups)
    for (int64_t pair : {1, 2})
      for (int64_t round = 1; round < extra; ++round) add(planned(kind, round, group, pair));
  msg::GodMatch ends = planned(kind, final, 0, 0);
  // Must come after the loop, because finalStart() counts from the third round that was just
  // added.
  ends.m_start_time = math::floor(finalStart());
  add(ends);
}

const Bracket::Matches& Bracket::round(int64_t group, int64_t number) const {
  static const Matches none{};
  if (group < 1 || group > 2 || number < 1 || number > extra) return none;
  const Matches& matches = rounds_[group - 1][number - 1];
  // A round with too few or too many matches is treated as missing, so callers may use its matches
  // by index without counting them.
  return matches.size() == (number == extra ? 1 : 2) ? matches : none;
}
// Rounds are taken in order and the first missing one ends the search. It ends after the extra
// round at the latest, since round() has nothing for number 5.
int64_t Bracket::openRound(int64_t group) const {
  for (int64_t number = 1; !round(group, number).empty(); ++number)
    if (!isOver(round(group, number))) return number;
  return 0;
}

LookupResult<msg::GodFighter> Bracket::player(int64_t id) const {
  const auto found = players_.find(id);
  return id && found != players_.end() ? &found->second : nullptr;
}
int64_t Bracket::groupOf(int64_t playerId) const {
  const auto found = lookUp(groups_, playerId);
  return playerId && found ? *found : 0;
}
// Looks through rounds_ directly and not through round(), so a match counts even if its round is
// incomplete. Planned matches never count, as they are over from the start.
bool Bracket::isFighting(int64_t playerId) const {
  auto fights = [=](const msg::GodMatch& match) {
    return hasPlayer(match, playerId) && hasBegun(match) && !isOver(match);
  };
  for (const auto& group : rounds_)
    for (const Matches& matches : group)
      if (std::ranges::any_of(matches, fights)) return true;
  return finalMatch && fights(*finalMatch);
}

std::array<LookupResult<msg::GodFighter>, 2> Bracket::finalists() const {
  std::array<LookupResult<msg::GodFighter>, 2> all;
  if (!finalMatch) return all;
  const auto first = player(finalMatch->m_player1), second = player(finalMatch->m_player2);
  if (first) {
    // The group of the first player settles both places. If they come from group 2, they go to
    // place 1 and the opponent to place 0, even if that opponent is unknown.
    const int64_t place = groupOf(finalMatch->m_player1) == 1 ? 0 : 1;
    all[place] = first;
    all[1 - place] = second;
  } else if (second) {
    all[groupOf(finalMatch->m_player2) == 1 ? 0 : 1] = second;
  }
  return all;
}
double Bracket::finalStart() const {
  const Matches& third = round(1, extra - 1);
  const auto times = TournamentTimes::fromSetup();
  if (third.empty() || !times.areTold) return 0;
  double start = double(third[0].m_start_time);
  // An extra round in either group delays the final for both. With fight 120, settle 10,
  // beforeRound 60 and beforeFinal 300, the final starts 430 seconds after the third round, or 190
  // + 430 = 620 with an extra one.
  const bool hasExtra = !round(1, extra).empty() || !round(2, extra).empty();
  if (hasExtra) start = startAfter(start, times.beforeRound);
  return startAfter(start, times.beforeFinal);
}

List<msg::GodFighter> Bracket::ranked(int64_t group) const {
  List<msg::GodFighter> all;
  if (!isDrawn || round(group, 1).empty() || !isOver(round(group, 1))) return all;
  for (const auto& [id, player] : players_)
    if (groupOf(id) == group) all.push_back(player);
  // A lower rank comes first, and with equal ranks the greater battle value, hence the minus.
  // Players equal in both stay in the order of their ids, because players_ is sorted by id and the
  // sort is stable.
  std::ranges::stable_sort(all, {}, [](const msg::GodFighter& player) {
    return std::pair(player.m_rank, -player.m_battle_value);
  });
  return all;
}
List<bool> Bracket::results(const msg::GodFighter& player) const {
  const int64_t id = player.m_player_id, group = groupOf(id);
  List<bool> all;
  if (!group) return all;
  for (int64_t number = 1; !round(group, number).empty(); ++number) {
    const Matches& matches = round(group, number);
    // A win counts as soon as the player's own match is over, but a defeat only when the whole
    // round is. Someone who took no part in the extra round gets no entry for it, so the list can
    // be shorter than the number of rounds played.
    const bool won = std::ranges::any_of(
        matches, [=](const auto& match) { return isOver(match) && match.m_winner == id; });
    const bool tookPart = number < extra || hasPlayer(matches[0], id);
    if (won || (tookPart && isOver(matches))) all.push_back(won);
  }
  return all;
}

}  // namespace layer
