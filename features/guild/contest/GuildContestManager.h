#pragma once
#include <array>
#include <optional>
#include <string>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/GuildContestManager.h"
#include "screens/Screen.h"
#include "shared/screens/gates.h"

// The guilds' contest for hegemony: in each of five zones two pairs of guilds fight, twice on a day.
namespace layer::GuildContestManager {

inline constexpr Gate gate{.functionId = 189, .switchId = 67};

// ---- when ----

List<int64_t> firstContestDays();  // of the server; none before it has opened
bool isContestDay();
List<int64_t> contestWeekdays();  // 1 Monday to 7 Sunday

struct NextContestDay {
  int64_t contestWeekday = 0;
  int64_t days = 0;  // from today
  bool operator==(const NextContestDay&) const = default;
};
NextContestDay nextContestDay();
bool clashesWithWar();  // with the war for the dragon city
std::string scheduleText(bool withEnds);

// Names of weekdays, by the number that Sunday has there, and a time of the day from one second to another.
std::string weekdayNames(const List<int64_t>& weekdays, int64_t sunday = 7);
std::string spanText(int64_t start, int64_t end);

// Today's contest, in seconds of the day: by the schedule, until the server tells when it begins.
enum Status : int64_t { Unpaired = 1, Matched };
struct Today {
  Status status = Unpaired;
  int64_t begin = 0, end = 0;
  int64_t firstBattle = 0, secondBattle = 0;  // how long they take
};
Today today();
bool inBattleTime();    // one of its two battles should be on
int64_t nextContest();  // the next one, in the server's seconds

// ---- who ----

// The zones S, A, B, C and D count from 1. Once the pairs are drawn, the guilds of each stand next to each
// other, and a place without a guild has no name.
inline constexpr int64_t zones = 5;
const List<msg::ContestGuild>& guildsOf(int64_t zone);
int64_t ownZone();  // 0: the player's guild doesn't take part
inline bool takesPart() { return ownZone() > 0; }

void askForNextContest();
void askForContest();
void enterContest();

bool isAvailable();
bool canJoinBattle();  // a battle is on
bool isRed();        // or the guild that rules has an award to take

// ---- the battle ----

enum Side : int64_t { nobody, yellow, blue };
struct Battle {
  int64_t side = nobody;                    // the player's
  std::array<msg::ContestTeam, 2> teams{};  // yellow and blue
  int64_t stage = 0;
  std::array<int64_t, 2> bosses{};
  List<msg::ContestRanked> ranks{}, settled{};  // as it goes on, and at its end
  msg::GS2U_GCResult result{};
};
const Battle& battle();
inline constexpr std::string_view battleChanged = "GuildContendHegemony_ReferenceUIPanel";

// What the battle gives in the zone of the player's guild: for points on the way, and for the rank at its
// end.
struct StageReward {
  int64_t points = 0;
  List<List<int64_t>> items = {};
};
List<StageReward> stageRewards();
List<List<int64_t>> rankReward(int64_t rank);

// ---- the temple ----

const msg::GS2U_RequestGCResultRet& temple();     // of the guild that rules
const msg::GS2U_GetManorResultRet& dragonCity();  // and the winner of the war for that city
inline constexpr std::string_view templeChanged = "ReceiveGodTempleInfo";
inline constexpr std::string_view templeRedPoint = "GodTempleBtnRedPoint";
bool canTakeTempleReward();
const GuildPalaceRow& palace();             // what that guild has of it
const List<List<int64_t>>& templeReward();  // for the player's post
void askForTemple();
void askForDragonCity();
void takeTempleReward();

// ---- screens ----

void openScreen(Callback<> back = {});
inline const Screen<Callback<>> GuildContestPanel{
    .path = "ui/GuildContendHegemonyScript/GuildContendHegemonyPanel", .chain = 211, .layer = 1};
inline constexpr std::string_view mainPanelChanged = "GCActivityTimeTip";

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
void openTemple(int64_t page = 1);  // 1 the guild that rules, 2 the dragon city

}  // namespace layer::GuildContestManager
