#pragma once
#include <array>
#include <map>
#include <optional>

#include "config/Table.h"
#include "schema/GodTournamentManager.h"

namespace layer {

// The tournament for one kind of gods: two groups, each with its rounds, and the final between their best.
class Bracket {
 public:
  enum Round : int64_t { extra = 4, final };  // extra: one more match, only in groups that need it
  using Matches = List<msg::GodMatch>;

  Bracket() = default;
  Bracket(const msg::GS2U_GetGodFightInfoRet& reply, int64_t kind);  // takes what it says of this kind

  int64_t kind = 0;
  bool isDrawn = false;  // false: the matches have no players yet, only the times of the next tournament
  std::optional<msg::GodMatch> finalMatch;

  // Groups are 1 and 2. A round has two matches, the extra one has one. Empty: the group has no such round.
  const Matches& round(int64_t group, int64_t number) const;
  int64_t openRound(int64_t group) const;  // the first one that isn't over; 0: all are over
  LookupResult<msg::GodFighter> player(int64_t id) const;
  int64_t groupOf(int64_t playerId) const;  // 0: in none
  bool isFighting(int64_t playerId) const;
  std::array<LookupResult<msg::GodFighter>, 2> finalists() const;  // in the order of the groups
  double finalStart() const;  // worked out from the start of the third round; 0: unknown

  List<msg::GodFighter> ranked(int64_t group) const;  // the best first; empty until the first round is over
  List<bool> results(const msg::GodFighter& player) const;  // for each round that is over: whether they won

 private:
  std::array<std::array<Matches, extra>, 2> rounds_;
  std::map<int64_t, msg::GodFighter> players_;
  std::map<int64_t, int64_t> groups_;  // by player
};

bool isOver(const msg::GodMatch& match);
bool isOver(const Bracket::Matches& matches);
bool hasBegun(const msg::GodMatch& match);
bool hasPlayer(const msg::GodMatch& match, int64_t playerId);

// The kind of gods and the group for which a player fights; 0: none. `all` are the matches of all kinds.
struct OwnMatch {
  int64_t kind = 0, group = 0;
};
OwnMatch matchOf(int64_t playerId, const List<msg::GodMatch>& all);

// How long the parts of a tournament take, in seconds.
struct TournamentTimes {
  bool areTold = false;  // false: the global setup has none, and these are the usual ones
  int64_t first = 0;     // from the opening to the first match
  // The length of a match, the pauses before a round and before the final, the countdown as a match starts,
  // and the time for which its result shows.
  int64_t fight = 120, beforeRound = 0, beforeFinal = 0, start = 5, settle = 10;
  static TournamentTimes fromSetup();
};

}  // namespace layer
