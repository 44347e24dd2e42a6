#pragma once
#include <string_view>

#include "config/Chains.h"
#include "features/tournament/GodTournamentManager/Bracket.h"
#include "screens/Screen.h"

namespace layer::GodTournamentManager {

inline constexpr int64_t waitingMap = 2108001;
// Events. A final has several games.
inline constexpr std::string_view stageChanged = "BecomeGodFight_AllStateSync";
inline constexpr std::string_view nextGameBegins = "BecomeGodFight_FinaLGameBegin";

// The stages of a tournament, by the numbers of the server. "Ahead": the players wait for that round.
enum Stage : int64_t {
  idle,
  eligible,
  round1Ahead,
  round1,
  round2Ahead,
  round2,
  round3Ahead,
  round3,
  round4Ahead,
  round4,
  finalAhead,
  finalRound,
  tournamentOver
};
int64_t stage();
bool isFought(int64_t round);  // whether the tournament is in that round now

List<int64_t> kinds();  // the kinds of gods, by their ids in GodSystem
int64_t ownKind();      // the kind that the player has chosen; if none, the first one
std::string nameOfKind(int64_t kind);
bool showLordTitle(Node image, int64_t kind);  // the title that the winner gets; false: there is none
struct Points {
  int64_t won = 0, lost = 0;
};
Points points();  // what the winner and the loser of a match get, except in the final
std::string nameOf(std::string_view name, std::string_view server);
std::string guildLine(std::string_view guild);

void askForBracket(int64_t kind = 0);  // 0: all kinds
void enter();                          // as a fighter
void watch(int64_t matchId);
void askChampions();

void showPortrait(Node place, const msg::GodFighter& fighter);
void showResult(Node badge, bool isOver, bool won);

// ---- the match in which the player is ----

bool isWatching();  // the player watches the match, and doesn't fight
struct Game {       // the times at which it begins and ends
  double begins = 0, ends = 0;
};
Game game();                                               // the current one
void settle(const msg::GS2U_GodFightSettleAccounts& end);  // shows the result for some seconds
double settledUntil();                                     // the time at which the result closes
void endSettlement();  // closes the result, and goes on to the next game, the waiting map or the city

// ---- screens ----

constexpr int64_t chain = Chains::tournamentScreens, fightChain = Chains::arenaScreens;
inline const Screen<> GodTournamentPanel{
    .path = "ui/BecomeGodFightPanel/BecomeGodFightPanel", .chain = chain, .layer = 1};
struct WatchableMatch {
  msg::GodMatch match = {};
  std::array<msg::GodFighter, 2> fighters = {};
};
inline const Screen<WatchableMatch> WatchableMatchPanel{
    .path = "ui/BecomeGodFightPanel/BecomeGodLookFightPanel", .chain = chain, .layer = 2};
inline const Screen<msg::GS2U_GodFightInfo> GodMatchPanel{
    .path = "ui/BecomeGodFightPanel/BecomeGodBattlePanel", .chain = fightChain};
inline const Screen<msg::GS2U_GodFightSettleAccounts> GodMatchResultBackdrop{
    .path = "ui/BecomeGodFightPanel/BecomeGodSettleBgPanel", .chain = fightChain, .layer = 1};
inline const Screen<msg::GS2U_GodFightSettleAccounts> GodMatchResultPanel{
    .path = "ui/BecomeGodFightPanel/BecomeGodSettlePanel", .chain = fightChain, .layer = 2};
inline const Screen<msg::GS2U_GodFightTopsRet> GodChampionsPanel{
    .path = "ui/BecomeGodFightPanel/BecomeGodShowPanel", .chain = chain + 200, .layer = 1};

}  // namespace layer::GodTournamentManager
