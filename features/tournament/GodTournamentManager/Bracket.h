#pragma once
#include <array>
#include <map>
#include <optional>

#include "config/Table.h"
#include "schema/GodTournamentManager.h"

namespace layer {

// The tournament of one kind of gods: two groups with their rounds, and the final between them.
class Bracket {
 public:
  enum Round : int64_t { extra = 4, final };  // the extra one ends a group where it is needed
  using Matches = List<msg::GodMatch>;

  Bracket() = default;
  Bracket(const msg::GS2U_GetGodFightInfoRet& reply, int64_t kind);  // what else that tells is left out

  int64_t kind = 0;
  bool isDrawn = false;  // else it tells when the next one will be
  std::optional<msg::GodMatch> last;

  // Groups are 1 and 2. A round has two matches, the extra one has one; nothing otherwise.
  const Matches& round(int64_t group, int64_t number) const;
  int64_t openRound(int64_t group) const;  // the first that isn't over; 0: all are
  LookupResult<msg::GodFighter> player(int64_t id) const;
  int64_t groupOf(int64_t playerId) const;  // 0: in none
  bool isFighting(int64_t playerId) const;
  std::array<LookupResult<msg::GodFighter>, 2> finalists() const;  // in the order of the groups
  double finalStart() const;                                       // by the round before; 0: unknown

  List<msg::GodFighter> ranked(int64_t group) const;        // nobody before the first round is over
  List<bool> results(const msg::GodFighter& player) const;  // of the rounds that are decided: won or not

 private:
  std::array<std::array<Matches, extra>, 2> rounds_;
  std::map<int64_t, msg::GodFighter> players_;
  std::map<int64_t, int64_t> groups_;  // by player
};

bool isOver(const msg::GodMatch& match);
bool isOver(const Bracket::Matches& matches);
bool hasBegun(const msg::GodMatch& match);
bool hasPlayer(const msg::GodMatch& match, int64_t playerId);

// The tournament in which somebody fights, as an answer about all kinds tells it.
struct OwnMatch {
  int64_t kind = 0, group = 0;
};
OwnMatch matchOf(int64_t playerId, const List<msg::GodMatch>& all);

// How long its parts take, in seconds.
struct TournamentTimes {
  bool areTold = false;
  int64_t first = 0;  // from the opening to the first match
  int64_t fight = 120, beforeRound = 0, beforeFinal = 0, start = 5, settle = 10;
  static TournamentTimes fromSetup();
};

}  // namespace layer
