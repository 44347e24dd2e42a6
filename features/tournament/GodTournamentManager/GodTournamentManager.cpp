/*
 * Follows the tournament from the server's messages and decides which screen shows when. News of
 * the stage drives the countdown on the waiting map. On the map of a match, the news of who fights
 * and the loading of the map may come in either order, and the later of the two opens
 * GodMatchPanel. A settlement opens the result, and endSettlement() then starts another game of
 * the final, goes on to wait for the next match, or leaves. The state of a match is kept in fight,
 * which the screens read through functions such as game() and isWatching().
 */
#include "features/tournament/GodTournamentManager/GodTournamentManager.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/timer.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/seats/SeatManager.h"
#include "features/tournament/GodBattlefieldManager/GodBattlefieldManager.h"
#include "features/tournament/GodTournamentManager/GodTournamentManagerPrivate.h"
#include "host/Arenas.h"
#include "host/BattleUIManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/SeatManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"
#include "shared/start/SceneReports.h"

namespace layer {

using ScriptCallHost::phrase;

namespace GodTournamentManager {
namespace {

// Empty until the server first tells the stage; stage() then answers tournamentOver.
AccountState<std::optional<msg::GS2U_GodFightAcStateSync>> theStage;

// What is known of the match at hand. Without info there is nothing to show, and game is dropped
// whenever new info comes, so that its times are worked out again.
struct Fight {
  bool hasLoaded = false;  // the map has loaded; news that came before shows then
  std::optional<msg::GS2U_GodFightInfo> info;
  std::optional<Game> game;  // its times are set when the match first shows
  // Players who came to the map before the server told who fights: they may have to be hidden.
  List<int64_t> others;
  std::optional<msg::GS2U_GodFightSettleAccounts> settled;  // the result, until the player leaves it
  double settledUntil = 0;
  // counting: cancels the delay that closes the result. looksOn: makes the player a spectator while it lasts.
  Subscription counting, looksOn;
};
MapState<Fight> fight;

// Asks for the kind of map and not for its id, so it holds on whichever map has this AI.
bool isHere() { return DungeonManager::map().ai == MapAi::godTournament; }
bool isWaiting() { return DungeonManager::map().id == waitingMap; }

// Puts the tournament as a tab into the battlefield's screen, which is why openScreen() below goes
// through GodBattlefieldManager.
const FeatureTab tab{
    GodBattlefieldManager::panel,
    GodBattlefieldManager::tournament,
    {.name = "SLTZ_Text3",
     .show = [](int64_t, int64_t) { GodTournamentPanel.Open(); },
     .hide = [] { GodTournamentPanel.Close(); },
     .shows = [] { return gate.isOpen(); }}};

// ---- while the player waits for the next match ----

struct Next {
  std::string_view nameKey;
  int64_t TournamentTimes::* pause = nullptr;  // the pause after that stage, which counts as part of the wait
};
// clang-format off
constexpr Next nexts[] = {  // what comes after each stage, from round1Ahead on
    {"DWZD_Text52"}, {"DWZD_Text53", &TournamentTimes::beforeRound},
    {"DWZD_Text53"}, {"DWZD_Text54", &TournamentTimes::beforeRound},
    {"DWZD_Text54"}, {"DWZD_Text56", &TournamentTimes::beforeFinal},
    {"DWZD_Text55"}, {"DWZD_Text56"},
    {"DWZD_Text56"},
};
// clang-format on

void announceNext() {
  // The table begins with round1Ahead, so that stage has place 0 and the one after it place 1.
  // Stages outside the table announce nothing.
  const int64_t place = stage() - round1Ahead;
  if (!isWaiting() || place < 0 || place >= std::ssize(nexts)) return;
  const Next& next = nexts[place];
  double left = double((*theStage)->m_next_time) - timer::time();
  // If the stage ends in 30 seconds and a pause of 60 follows, the countdown runs for 90.
  if (next.pause) left += double(TournamentTimes::fromSetup().*next.pause);
  if (left <= 0) return;
  BattleUIManager::DestroyPopTips();
  BattleUIManager::PopCountDownTip(phrase("DWZD_Text49") + phrase(next.nameKey), left);
}
void announceSoon() {
  constexpr std::string_view tag = "BecomeGodFight_ShowTimePop";
  constexpr double untilMapShows = 4;
  // News of the stage and an entry can come close together. Cancelling by the tag leaves one
  // delay, counted from the later of them. announceNext() asks again whether the player is
  // waiting, as they may have left by then.
  timer::cancelDelay(tag);
  if (*theStage && isWaiting()) timer::delay(untilMapShows, announceNext, tag);
}

void GS2U_GodFightAcStateSync(const msg::GS2U_GodFightAcStateSync& news) {
  *theStage = news;
  announceSoon();
  eventHub::emit(stageChanged);
}

// ---- in the match: everybody but the two fighters is a spectator, and shows as little as possible ----

void hideOthers() {
  if (!fight->info) return;
  // The list is emptied as it is taken, so nobody is handled twice. Until info is there, the
  // function returns above and the players stay in the list.
  for (int64_t player : std::exchange(fight->others, {}))
    if (std::ranges::none_of(
            fight->info->m_players, [=](const auto& fighter) { return fighter.m_player_id == player; }))
      GameSceneManager::SetSpectator({player}, true);
}
const EventHandler came{SceneReports::playerCame, [](const Value& player) {
                          if (!isHere() || player.empty()) return;
                          fight->others.push_back(player.as<Entity>().code);
                          hideOthers();
                        }};

// Both times count from now, so the countdown is part of the match: with the usual 5 and 120
// seconds, 115 are left for fighting.
void beginGame() {
  const auto times = TournamentTimes::fromSetup();
  fight->game = {timer::time() + double(times.start), timer::time() + double(times.fight)};
}
const EventHandler nextGame{nextGameBegins, beginGame};

void showFight() {
  enum : int64_t { preparing = 1 };
  // Times that exist already are kept, so loading the map again doesn't restart the clock.
  if (!fight->game) {
    beginGame();
    // The match is already running. Its end is then taken from the server, and for spectators a
    // start of 0 lies in the past, which lets GodMatchPanel skip the countdown.
    if (fight->info->m_state > preparing) {
      fight->game->ends = double(fight->info->m_end_time);
      if (isWatching()) fight->game->begins = 0;
    }
  }
  GodMatchPanel.Open(*fight->info);
}

Entity ownFigure() { return {PlayerInfo::me().id}; }
void GS2U_GodFightInfo(const msg::GS2U_GodFightInfo& info) {
  if (!isHere()) return;
  // Has to be stored before isWatching() is asked, since that reads it.
  fight->info = info;
  fight->game.reset();
  if (isWatching() && !fight->looksOn) {
    GameSceneManager::SetSpectator(ownFigure(), true);
    // Remembers the figure that was marked, so that ending the subscription takes the mark off the
    // same one. The check of looksOn above keeps a repeated message from marking it twice.
    fight->looksOn = Subscription([me = ownFigure()] { GameSceneManager::SetSpectator(me, false); });
  }
  hideOthers();
  if (fight->hasLoaded) showFight();
}
const MapRule arrival{{.ais = {MapAi::godTournament}, .entered = [](int64_t /*map*/) {
                         fight->hasLoaded = true;
                         // After a lost connection the map has loaded again, with a new figure.
                         if (fight->looksOn) GameSceneManager::SetSpectator(ownFigure(), true);
                         if (fight->info) showFight();
                       }}};

// ---- the end of the match ----

constexpr std::string_view settling = "BecomeGodFight_Settle";

void GS2U_GodFightSettleAccounts(const msg::GS2U_GodFightSettleAccounts& end) {
  // A win without a fight brings just a notice: no result opens and no delay is set.
  if (end.m_isDirectWin == 1) say("DWZD_Text42");
  else settle(end);
}
void GS2U_GodFightTopsRet(const msg::GS2U_GodFightTopsRet& champions) { GodChampionsPanel.Open(champions); }

const Handlers handlers{
    GS2U_GodFightAcStateSync, GS2U_GodFightInfo, GS2U_GodFightSettleAccounts, GS2U_GodFightTopsRet};

}  // namespace

void entryGranted(int64_t /*mapId*/) {
  // Until the next map has loaded, news of a match is kept and not shown.
  fight->hasLoaded = false;
  announceSoon();
}

int64_t stage() { return *theStage ? (*theStage)->m_state : tournamentOver; }
bool isFought(int64_t round) {
  // Rounds lie two stages apart: round 1 is round1, round 2 is round1 + 2 and round 3 is round1 +
  // 4. The final has a stage of its own.
  return stage() == (round >= Bracket::final ? int64_t{finalRound} : round1 + 2 * (round - 1));
}

List<int64_t> kinds() {
  List<int64_t> all;
  for (int64_t kind : GodSystemData.keys()) all.push_back(kind);
  // Sorted because GodChampionsPanel scrolls by position and ownKind() takes the first.
  std::ranges::sort(all);
  return all;
}
// Never 0 as long as the table has no such key: a player without a kind gets the smallest one, or
// the usual one if the table is empty.
int64_t ownKind() {
  constexpr int64_t usual = 1001;
  if (SeatManager::ownKind()) return SeatManager::ownKind();
  return kinds().empty() ? usual : kinds()[0];
}
std::string nameOfKind(int64_t kind) {
  const auto row = GodSystemData.Get(kind);
  return row ? phrase(row->Name) : "";
}
bool showLordTitle(Node image, int64_t kind) {
  return PlayerTitleManager::showTitle(image, GodStepsData.Get(key(kind, 1)).orEmpty().LordGodTitle);
}
Points points() {
  const auto& setup = ScriptCallHost::GetGlobalSetupTextParam2("GodFight_Score");
  // Both numbers must be there, the one for a win first; otherwise the defaults of Points hold.
  return setup.empty() || setup[0].size() < 2 ? Points() : Points{setup[0][0], setup[0][1]};
}
std::string nameOf(std::string_view name, std::string_view server) { return str("[", server, "]", name); }
std::string guildLine(std::string_view guild) { return guild.empty() ? "" : phrase("DWZD_Text48", guild); }

void askForBracket(int64_t kind) { send(msg::U2GS_GetGodFightInfo{.m_type = kind}); }
void enter() { send(msg::U2GS_EnterGodFight{}); }
// The same message as in enter(), but with a match and the mark of a viewer. Whether the player
// really watches is read later from the server's answer, in isWatching().
void watch(int64_t matchId) { send(msg::U2GS_EnterGodFight{.m_fight_id = matchId, .m_is_viewer = 1}); }
void askChampions() { send(msg::U2GS_GodFightTopsReq{}); }

bool isWatching() { return fight->info && fight->info->m_is_viewer == 1; }
Game game() { return fight->game.value_or(Game()); }
double settledUntil() { return fight->settledUntil; }
static void showSettlement(const msg::GS2U_GodFightSettleAccounts& end) {
  if (!isHere()) return;  // the player has left meanwhile
  fight->settled = end;
  // Opens the result again for as long as it is unsettled. endSettlement() empties fight->settled,
  // and from then on this does nothing.
  showsAgain([] {
    if (fight->settled) showSettlement(*fight->settled);
  });
  GodMatchResultBackdrop.Open(end);
  GodMatchResultPanel.Open(end);
}
void settle(const msg::GS2U_GodFightSettleAccounts& end) {
  if (!isHere()) return;
  const auto seconds = double(TournamentTimes::fromSetup().settle);
  fight->settledUntil = timer::time() + seconds;
  // Assigning it cancels the last delay.
  fight->counting = Subscription([] { timer::cancelDelay(settling); });
  // One second longer than the countdown shown: with 10 seconds to settle, the text goes blank
  // first and the result closes at 11.
  timer::delay(seconds + 1, endSettlement, settling);
  showSettlement(end);
}
// Called by the quit button and by the delay. Whoever comes first takes the result out of fight,
// so a second call finds nothing and returns.
void endSettlement() {
  const auto ended = std::exchange(fight->settled, {});
  if (!ended) return;
  fight->counting.end();
  GodMatchResultPanel.Close();
  GodMatchResultBackdrop.Close();
  const bool isFinal = ended->m_round >= Bracket::final;
  // The final isn't decided yet, so everybody stays on the map and the event sets new times and a
  // new countdown.
  if (isFinal && !ended->m_isFinal) return eventHub::emit(nextGameBegins);
  fight->settledUntil = 0;  // if the way out is refused, the player leaves by the button
  auto leave = [] { DungeonManager::enterOrLeaveMap(); };
  // After a final, and for spectators, the way leads off the map; a fighter of an earlier round
  // enters again to wait for the next. The result is copied for the second function, as
  // fight->settled is empty by now.
  DungeonManager::goOn(
      isFinal || isWatching() ? Callback<>(leave) : enter, [end = *ended] { showSettlement(end); });
}

static void openScreen() { GodBattlefieldManager::openScreen(GodBattlefieldManager::tournament); }

}  // namespace GodTournamentManager

namespace BecomeGodFightManager = GodTournamentManager;  // its name outside the layer
// The quoted names are how code outside the layer finds these functions, so they must stay even if
// the functions are renamed.
MODULE(
    "ui/BecomeGodFightPanel/BecomeGodFightManager", BecomeGodFightManager,
    knownAs("EnterWaitMapResult", entryGranted), knownAs("OpenMainPanel", openScreen),
    knownAs("OpenShowPanel", askChampions))

}  // namespace layer
