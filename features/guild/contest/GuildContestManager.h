#pragma once
#include <array>
#include <optional>
#include <string>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/GuildContestManager.h"
#include "screens/Screen.h"
#include "shared/screens/gates.h"

// The guilds' contest for hegemony: on a contest day two pairs of guilds fight in each of five zones, in two
// battles one after the other.
namespace layer::GuildContestManager {

inline constexpr Gate gate{.functionId = 189, .switchId = 67};

// ---- when ----

// The days of the server's first two contests, as timer::daysSinceOpening counts;
// empty before its opening is known.
List<int64_t> firstContestDays();
bool isContestDay();
List<int64_t> contestWeekdays();  // 1 Monday to 7 Sunday

struct NextContestDay {
  int64_t contestWeekday = 0;  // 1 (Monday) to 7 (Sunday)
  int64_t days = 0;            // from today
  bool operator==(const NextContestDay&) const = default;
};
NextContestDay nextContestDay();
bool clashesWithWar();                    // the war for the dragon city has hours in common with the contest
std::string scheduleText(bool withEnds);  // tells the player when it is; `withEnds`: also until when

std::string weekdayNames(const List<int64_t>& weekdays, int64_t sunday = 7);  // some tables call Sunday 0
std::string spanText(int64_t start, int64_t end);                             // two seconds of the day

// Today's contest, in seconds of the day. It begins when the schedule says, until the server tells otherwise.
enum Status : int64_t { Unpaired = 1, Matched };  // whether it is drawn who fights whom
struct Today {
  Status status = Unpaired;
  int64_t begin = 0, end = 0;
  int64_t firstBattle = 0, secondBattle = 0;  // how long each takes: one from `begin` on, one until `end`
};
Today today();
bool inBattleTime();    // by the clock, one of the two battles is on
int64_t nextContest();  // when the next contest begins, in the server's seconds

// ---- who ----

// Zones are 1 (S), 2 (A), 3 (B), 4 (C) and 5 (D). Once the pairs are drawn, guildsOf() has four places: the
// first pair, then the second. A place without a guild has no name.
inline constexpr int64_t zones = 5;
const List<msg::ContestGuild>& guildsOf(int64_t zone);
int64_t ownZone();  // 0: the player's guild doesn't take part
inline bool takesPart() { return ownZone() > 0; }

void askForNextContest();
void askForContest();
void enterContest();

bool isAvailable();
bool canJoinBattle();  // a battle is on, and the player isn't there yet; see also takesPart()
bool isRed();          // canJoinBattle(), or the reward of the ruling guild waits for the player

// ---- the battle ----

enum Side : int64_t { nobody, yellow, blue };
struct Battle {
  int64_t side = nobody;                    // the player's
  std::array<msg::ContestTeam, 2> teams{};  // yellow and blue
  int64_t stage = 0;
  std::array<int64_t, 2> bosses{};              // 0: hasn't come yet, 1: fights, 2: is dead
  List<msg::ContestRanked> ranks{}, settled{};  // during the battle, and at its end
  msg::GS2U_GCResult result{};
};
const Battle& battle();
inline constexpr std::string_view battleChanged = "GuildContendHegemony_ReferenceUIPanel";

// Rewards of a battle in the zone of the player's guild: for points reached during
// it, and for the rank at its end.
struct StageReward {
  int64_t points = 0;
  List<List<int64_t>> items = {};
};
List<StageReward> stageRewards();
List<List<int64_t>> rankReward(int64_t rank);

// ---- the temple: it belongs to the guild that won the last contest, which rules until the next one ----

const msg::GS2U_RequestGCResultRet& temple();     // who rules
const msg::GS2U_GetManorResultRet& dragonCity();  // who holds the dragon city, as the temple also shows
inline constexpr std::string_view templeChanged = "ReceiveGodTempleInfo";
inline constexpr std::string_view templeRedPoint = "GodTempleBtnRedPoint";
bool canTakeTempleReward();
const GuildPalaceRow& palace();             // what the ruling guild gets
const List<List<int64_t>>& templeReward();  // of that, what a member with the player's post gets each day
void askForTemple();
void askForDragonCity();
void takeTempleReward();

// ---- screens ----

void openScreen(Callback<> back = {});
inline const Screen<Callback<>> GuildContestPanel{
    .path = "ui/GuildContendHegemonyScript/GuildContendHegemonyPanel", .chain = 211, .layer = 1};
inline constexpr std::string_view contestChanged = "GCActivityTimeTip";

inline const Screen<> GuildContestBattlePanel{
    .path = "ui/GuildContendHegemonyScript/GuildContendHegemonyBattleUI", .chain = 97};
inline const Screen<> GuildContestRankPanel{
    .path = "ui/GuildContendHegemonyScript/GuildContendHegemonyBattleRankPanel", .chain = 299, .layer = 2};
inline const Screen<> GuildContestCountdownPanel{
    .path = "ui/GuildContendHegemonyScript/GuildContendHegemonyCountdownPanel", .chain = 320, .layer = 2};
inline const Screen<> GuildContestEndPanel{
    .path = "ui/GuildContendHegemonyScript/GuildContendHegemonyBattleEndPanel",
    .chain = 300,
    .layer = 2,
    .later = true};
inline const Screen<> GuildContestResultPanel{
    .path = "ui/GuildContendHegemonyScript/GuildContendHegemonyWinOrLosePanel",
    .chain = 300,
    .layer = 2,
    .later = true};
void openFinalRanks();

inline const Screen<> GodTempleBackdropPanel{
    .path = "ui/GuildContendHegemonyScript/GodTempleBgPanel", .chain = 220, .layer = 1};
inline const Screen<int64_t> GodTempleMainPanel{
    .path = "ui/GuildContendHegemonyScript/GodTempleMainPanel", .chain = 221, .layer = 2};
void openTemple(int64_t page = 1);  // 1: the ruling guild, 2: the dragon city

}  // namespace layer::GuildContestManager
