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

// Lists of bosses leave out the world server's maps: those of the border, and two of the ruins.
constexpr bool isOrdinaryMap(int64_t map) {
  constexpr int64_t ruins = 2110135, furtherRuins = 2110136;
  return map != borderMapId && map != treasureMapId && map != ruins && map != furtherRuins;
}

inline constexpr std::string_view changed = "BorderInvasionChanged";    // whatever the server told of the war
inline constexpr std::string_view fightChanged = "BorderFightChanged";  // and of the fight on either map

// ---- when ----

struct Season {
  int64_t number = 1, start = 0, end = 0, worldLevel = 1;
  int64_t lastWithRewards = 1;  // with awards of its own: later seasons have the same

  int64_t ofRewards() const { return std::min(number, lastWithRewards); }
  bool holds(double time) const { return double(start) <= time && time <= double(end); }
};
const Season& season();
inline int64_t seasonNumber() { return season().number; }  // others index with it: never below 1

bool isUnlocked();
bool isSnatchOpen();  // the treasure snatch besides
bool isOpenInSeason();

enum Activity : int64_t { battles = 330, collecting = 332, treasureSnatch = 333 };
List<OpenWindow::Hours> hours(int64_t activity);  // of each day; both ends belong to battles and collecting
int64_t guardDelay();                             // seconds from the start of a battle until the bosses come
int64_t collectingDelay();                        // and of collecting until it begins
bool isRunning(Activity activity);                // now, in a season

// ---- the war between the servers ----

const msg::GS2U_border_war_info_ret& war();  // as last told
double warToldAt();                          // when that was
void askWar();
int64_t yesterdaysRank();      // of the own server; 0: it has none
bool isFirstRewardHeldBack();  // until the evening
bool dailyRewardWaits();       // for that rank
bool isDailyRewardTaken();
void claimDailyReward();
bool isAnyRed();  // of all that the border's screen shows

// Servers fight together in pairs. Players of a high military rank see to that.
bool mayAlly();
const List<msg::GS2U_InviteUnionList::Info_list>& invitations();
bool hasInvitations();
void proposeAlliance(int64_t server);
void answerInvitation(int64_t server, bool accepts);
std::string relationText(int64_t relation);  // to the own server, behind a server's name

const msg::GS2U_BorderWarReport& report();  // of a day's battle
bool reportWaits();                         // it waits to be read
enum Exploits : int64_t { ofServers = 1, ofPlayers };
void openExploits(int64_t tab = ofServers, Callback<> back = {});

// ---- what a season's points bring ----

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
bool isClaimed(Points points, int64_t threshold);  // or about to be: the list of what was taken comes later
bool buyPoints(Points points, int64_t times);  // the price has been checked; false: another one is on its way
constexpr int64_t tokenOf(Points points) { return points + 2; }  // its number among what is bought
bool sellsToken(Points points);
void buyToken(Points points);

// ---- the treasure snatch ----

void askTreasure();
int64_t treasureScore();        // of the own server
int64_t treasureEntriesLeft();  // today
bool isSnatchRed();             // the player may enter
const List<msg::TreasureBosses::Boss_list>& treasureBosses();
const msg::DamageRanks& treasureRanks();

// ---- the bosses that guard a border ----

struct Guard {
  int64_t boss = 0, place = 0;  // its number on the map
  double x = 0, z = 0, rotation = 0;
};
List<Guard> guards();
int64_t guardLevel(int64_t place);
std::string guardScore(int64_t boss);  // what it gives its killer's server: "300", or a share
int64_t guardCurse(int64_t boss);
std::string guardTimes();  // "12:10、20:10"
// What can be won at the world's level. No counts show, as they vary.
List<ItemCellData> shownRewards(int64_t season, List<List<int64_t>> BorderRewardShowRow::* column);
void askGuards();  // GS2U_ServerBossSummaryInfoRet tells of all servers
// Walks there, on that server's border, or says why not.
bool walkTo(int64_t server, double x, double z);

// ---- on a border ----

const List<msg::BorderBoss>& bosses();
const msg::GS2U_BorderBossRankSync& ranks();  // who hurt them
int64_t curse();

// Players of a high military rank call others to where they stand.
bool mayConvene();
double untilConvene();  // seconds
void convene();

std::string nameOfRank(int64_t rank);

// ---- screens ----

// The border's own screen is a tab of the world server's, which hears the page as its first number.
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
