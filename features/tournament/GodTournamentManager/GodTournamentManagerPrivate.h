#pragma once
#include <string_view>

#include "config/Chains.h"
#include "features/tournament/GodTournamentManager/Bracket.h"
#include "screens/Screen.h"

namespace layer::GodTournamentManager {

inline constexpr int64_t waitingMap = 2108001;
inline constexpr std::string_view stageChanged = "BecomeGodFight_AllStateSync";
inline constexpr std::string_view nextGameBegins = "BecomeGodFight_FinaLGameBegin";  // of a final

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
bool isFought(int64_t round);  // now, by the stage

List<int64_t> kinds();  // of gods
int64_t ownKind();      // the player's, else the first
std::string nameOfKind(int64_t kind);
bool showLordTitle(Node image, int64_t kind);  // false: there is none
struct Points {
  int64_t won = 0, lost = 0;
};
Points points();  // for a match of a group
std::string nameOf(std::string_view name, std::string_view server);
std::string guildLine(std::string_view guild);

void askForBracket(int64_t kind = 0);  // 0: about all
void enter();
void watch(int64_t matchId);
void askChampions();

void showPortrait(Node place, const msg::GodFighter& fighter);
void showResult(Node badge, bool isOver, bool won);

// ---- the match in which the player is ----

bool isWatching();
struct Game {  // server times
  double begins = 0, ends = 0;
};
Game game();                                               // of the match
void settle(const msg::GS2U_GodFightSettleAccounts& end);  // shows how it ended, for a while
double settledUntil();
void endSettlement();  // and leads on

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
