#pragma once
#include <optional>
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "host/Callback.h"
#include "schema/LadderManager.h"
#include "screens/MapViewSlot.h"
#include "screens/Screen.h"
#include "shared/activities/OpenWindow.h"
#include "shared/screens/gates.h"

// The ladder of the king's duels. A season is a month: in its regular stage players are matched against each
// other; in its last week the best 32, whom the server chooses, meet in a knockout of six rounds.
namespace layer::LadderManager {

inline constexpr Gate gate{.functionId = 405, .switchId = 501};

// ---- the season ----

LookupResult<msg::KingSeason> season();  // nothing until the server has told of it
// The server numbers the stages of a season. From 2 to 18 lies the knockout, each round of which has several.
enum SeasonStage : int64_t { noSeason, regularSeason, seasonOver = 19 };
int64_t seasonStage();  // the present stage
inline constexpr std::string_view changed = "King1V1_Changed";

// A round of the knockout. The numbers are stages of the season: from them on its pairs are known, its
// fighters may enter while others bet, it is fought, and it is over. `name` is the key of its name.
struct Round {
  int64_t known, opens, fights, over;
  std::string_view name;
};
inline constexpr Round rounds[] = {{2, 3, 4, 5, "NEW_1v1_Des19"},     {5, 5, 6, 7, "NEW_1v1_Des18"},
                                   {7, 7, 8, 9, "NEW_1v1_Des17"},     {9, 11, 12, 13, "NEW_1v1_Des16"},
                                   {13, 13, 14, 15, "NEW_1v1_Des15"}, {15, 15, 16, 17, "NEW_1v1_Des14"}};
// Rounds are numbered from 1.
int64_t knownRounds();  // how many rounds have known pairs; screens show the last of these
int64_t openRound();    // the round that waits for its fighters; 0: none
inline int64_t halfOf(int64_t round) { return 16 >> round; }  // how many fights each half of the bracket has
List<msg::KingFight> fightsOf(int64_t round);                 // in the order of their places

// ---- its calendar ----

struct Calendar {  // in the server's seconds; 0: not known
  double start = 0, regularEnd = 0, rounds[6] = {}, betsOpen = 0, nextStart = 0, nextRegularEnd = 0;
};
Calendar calendar();
Calendar calendarFrom(double seasonStart);
int64_t month();  // in which the season begins, 1 to 12: also the number of its trophy; 0: no season is known

struct KnockoutDay {
  int64_t weekday = 0, starts[3] = {}, closes = 0, betsOpen = 0;  // times are seconds of the day
  int64_t ready = 0, game = 0, pause = 0, result = 0;  // how many seconds the parts of a fight take
};
std::optional<KnockoutDay> knockoutDay(int64_t day);  // 1 or 2, with three rounds each

bool isUnlocked();
bool isLastWeek();                    // the knockout is this week
bool isKnockoutDay(int64_t weekday);  // on that day of this week only the knockout is fought
std::optional<OpenWindow::Hours> knockoutHours(int64_t weekday);  // nothing if no knockout falls on it

// ---- fights and bets ----

int64_t fightsLeft();                                           // how many the player still has today
void requestFight(int64_t rival = 0, Callback<> refused = {});  // 0: whoever the server finds
LookupResult<msg::KingBet> betOn(int64_t fightId);
bool wonBetWaits(int64_t round = 0);  // the reward for a right bet waits; 0: in any round

// The screen of the fight that is on: it hears what the server tells of it.
struct FightView {
  virtual void Show(const msg::GS2U_King1v1Info& news) = 0;
  virtual void gameOver(const msg::GS2U_King1v1SettleAccounts& end) = 0;

 protected:
  ~FightView() = default;
};
inline MapViewSlot<FightView> fightView;

// ---- screens ----

// fromFight: after a fight of the regular stage. The next match starts by itself if the player wants that.
void openLadder(bool fromFight = false, Callback<> back = {});
void closeLadder();  // also closes the screen of its rewards

constexpr int64_t chain = Chains::ladderScreens;
inline const Screen<> LadderKnockoutPanel{
    .path = "ui/1V1KingPanel/Peakedness1V1MainPanel", .chain = chain + 1, .layer = 1, .later = true};
inline const Screen<> LadderBracketPanel{
    .path = "ui/1V1KingPanel/PeakednessAgainstPlanPanel", .chain = chain + 3, .layer = 1};
inline const Screen<> LadderBetPanel{
    .path = "ui/1V1KingPanel/King1V1BetPanel", .chain = chain + 10, .layer = 1, .later = true};
// Takes the fight's id.
inline const Screen<int64_t> LadderBetChoicePanel{
    .path = "ui/1V1KingPanel/King1V1BetSelectPanel", .chain = chain + 100, .layer = 2, .later = true};

inline const Screen<> LadderPreviewPanel{
    .path = "ui/1V1KingPanel/King1V1PreviewPanel", .chain = chain, .layer = 2};
inline const Screen<> LadderLoadingPanel{
    .path = "ui/1V1KingPanel/King1V1LoadingPanel", .chain = chain + 2, .layer = 3};
inline const Screen<> LadderBattlePanel{
    .path = "ui/1V1KingPanel/King1V1BattlePanel", .chain = Chains::battleInfoScreens, .later = true};
inline const Screen<> LadderPreparePanel{
    .path = "ui/1V1KingPanel/King1V1PreparePanel", .chain = Chains::battleInfoScreens, .later = true};
inline const Screen<msg::GS2U_King1v1SettleAccounts> LadderGameResultPanel{
    .path = "ui/1V1KingPanel/King1V1MiddleResultPanel", .chain = chain + 2, .layer = 2, .later = true};
inline const Screen<msg::GS2U_King1v1SettleAccounts> LadderRegularResultPanel{
    .path = "ui/1V1KingPanel/King1V1RegularEndResultPanel", .chain = chain + 2, .layer = 2, .later = true};
inline const Screen<msg::GS2U_King1v1SettleAccounts> LadderKnockoutResultPanel{
    .path = "ui/1V1KingPanel/PeakednessEndResultPanel", .chain = chain + 2, .layer = 2, .later = true};

}  // namespace layer::LadderManager
