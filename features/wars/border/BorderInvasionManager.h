#pragma once
#include <algorithm>
#include <cstdint>
#include <string>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/BorderInvasionManager.h"
#include "screens/Screen.h"
#include "shared/activities/OpenWindow.h"
#include "shared/dungeons/RunEnd.h"

// The servers of a group invade one another's borders, in seasons.
namespace layer::BorderInvasionManager {

inline constexpr int64_t borderMapId = 2109001, treasureMapId = 2109002;

// False for four maps that the usual lists of bosses leave out: the two of the border, and two of the ruins.
constexpr bool isOrdinaryMap(int64_t map) {
  constexpr int64_t ruins = 2110135, furtherRuins = 2110136;
  return map != borderMapId && map != treasureMapId && map != ruins && map != furtherRuins;
}

// Events: the server told something of the season's war, or of the fight on the map where the player is.
inline constexpr std::string_view changed = "BorderInvasionChanged";
inline constexpr std::string_view fightChanged = "BorderFightChanged";

// ---- when ----

struct Season {
  int64_t number = 1, start = 0, end = 0, worldLevel = 1;
  int64_t lastWithRewards = 1;  // later seasons have no rewards of their own: they give those of this one

  int64_t ofRewards() const { return std::min(number, lastWithRewards); }
  bool holds(double time) const { return double(start) <= time && time <= double(end); }
};
const Season& season();
inline int64_t seasonNumber() { return season().number; }  // never below 1: tables have rows from 1 on

bool isUnlocked();      // the player has the border invasion, also between two seasons
bool isSnatchOpen();    // they have its treasure snatch as well
bool isOpenInSeason();  // they have it, and a season goes on

enum Activity : int64_t { battles = 330, collecting = 332, treasureSnatch = 333 };
List<OpenWindow::Hours> hours(int64_t activity);  // the same on each day of a season
int64_t guardDelay();               // seconds from the start of a battle's hours until the bosses come
int64_t collectingDelay();          // seconds from the start of collecting's hours until players can collect
bool isRunning(Activity activity);  // a season goes on, and it is within the activity's hours

// ---- the war between the servers ----

const msg::GS2U_border_war_info_ret& war();  // the servers' scores and ranks, as the server told them last
double warToldAt();                          // the time at which it told them
void askWar();
int64_t yesterdaysRank();      // of the player's server; 0: it has none
bool isFirstRewardHeldBack();  // on a season's first day there is no daily reward before 21:00
bool dailyRewardWaits();       // the player can claim the one for yesterdaysRank()
bool isDailyRewardTaken();
void claimDailyReward();
bool isAnyRed();  // something on the border's screen has a red dot

// Two servers can become allies. Only players of a high military rank can offer that, or answer an offer.
bool mayAlly();
const List<msg::GS2U_InviteUnionList::Info_list>& invitations();
bool hasInvitations();
void proposeAlliance(int64_t server);
void answerInvitation(int64_t server, bool accepts);
std::string relationText(int64_t relation);  // behind a server's name: " (ours)", " (ally)" or " (enemy)"

const msg::GS2U_BorderWarReport& report();  // how the last day's battle ended
bool reportWaits();                         // the player hasn't opened it yet
enum Exploits : int64_t { ofServers = 1, ofPlayers };
void openExploits(int64_t tab = ofServers, Callback<> back = {});

// ---- rewards for the points of a season ----

// The player's server earns the points of conquest, the player those of honor. Each kind has a track: at each
// step's threshold there is a reward, and a second one for whoever has bought the track's token.
enum Points : int64_t { conquest = 1, honor };
struct Track {
  struct Step : BorderTrackRow {
    bool taken = false;
  };
  List<Step> steps = {};
  bool isTold = false, hasToken = false;
  int64_t earned = 0, bought = 0;

  int64_t total() const { return earned + bought; }
  int64_t top() const { return steps.empty() ? 0 : steps.back().threshold; }
};
const Track& track(Points points);
bool hasReward(Points points);
void askTracks();
void claim(Points points, int64_t threshold);
// The player has claimed that step, or is claiming it. Step::taken follows later, with the next list.
bool isClaimed(Points points, int64_t threshold);
// The caller has seen to the price. False: nothing was sent, as an earlier purchase isn't answered yet.
bool buyPoints(Points points, int64_t times);
constexpr int64_t tokenOf(Points points) { return points + 2; }  // the token's row in BorderBuyPoint
bool sellsToken(Points points);
void buyToken(Points points);

// ---- the treasure snatch ----

void askTreasure();
int64_t treasureScore();        // of the player's server
int64_t treasureEntriesLeft();  // today
bool isSnatchRed();             // it runs now, and the player may still enter
const List<msg::TreasureBosses::Boss_list>& treasureBosses();
const msg::DamageRanks& treasureRanks();

// ---- the bosses that guard a border ----

struct Guard {
  int64_t boss = 0, place = 0;  // the monster's id, and the number of its place on the map
  double x = 0, z = 0, rotation = 0;
};
List<Guard> guards();
int64_t guardLevel(int64_t place);
std::string guardScore(int64_t boss);  // what the killer's server gets: "300" points, or a share: "12%"
int64_t guardCurse(int64_t boss);      // the most that it adds to the curse of those who defeat it
std::string guardTimes();              // when they come each day: "12:10、20:10"
// What players can win at the world's level, without counts, as these vary. `column` is OutShow for screens
// outside of the treasure snatch, InShow for the one on its map.
List<ItemCellData> shownRewards(int64_t season, List<List<int64_t>> BorderRewardShowRow::* column);
void askGuards();  // for those of all servers; screens hear the answer, GS2U_ServerBossSummaryInfoRet
// Brings the player to that place on the server's border, from wherever they are. False: they read why not.
bool walkTo(int64_t server, double x, double z);

// ---- on a border ----

const List<msg::BorderBoss>& bosses();
const msg::GS2U_BorderBossRankSync& ranks();  // how much damage each player did to them
int64_t curse();                              // of the player; from a limit on bosses drop nothing for them

// Players of a high military rank call others to where they stand.
bool mayConvene();
double untilConvene();  // seconds until the player may call again
void convene();

std::string nameOfRank(int64_t rank);

// ---- screens ----

// Opens the world server's screen on the tab of the border, which shows that page (a MainPage).
void openBorder(int64_t page = 1, Callback<> back = {});

struct ExploitsVisit {
  int64_t tab = ofServers;
  Callback<> back = {};
};
inline const Screen<ExploitsVisit> BorderExploitsPanel{
    .path = "ui/BorderInvasionScript/BorderInvasionExploitsRank", .chain = 499, .later = true};
inline const Screen<> BorderInvasionInvitePanel{
    .path = "ui/BorderInvasionScript/BorderInvasionInvitePanel", .chain = 299, .layer = 2};
inline const Screen<> BorderInvasionRewardPanel{
    .path = "ui/BorderInvasionScript/BorderInvasionRewardPanel", .chain = 299, .layer = 2};
inline const Screen<> BorderInvasionPreviewPanel{
    .path = "ui/BorderInvasionScript/BorderInvasionPreviewPanel", .chain = 299, .layer = 2};

inline const Screen<> BorderBattlePanel{
    .path = "ui/BorderInvasionScript/BorderInvasionBattleUI", .chain = 97};
inline const Screen<> TreasureSnatchBattlePanel{
    .path = "ui/BorderInvasionScript/BorderDuoBaoBattleUI", .chain = 97};
inline const Screen<RunEnd> TreasureSnatchResultPanel{
    .path = "ui/BorderInvasionScript/BorderDuoBaoResultPanel", .chain = 300, .layer = 2, .later = true};

}  // namespace layer::BorderInvasionManager
