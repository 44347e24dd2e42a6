/*
 * Holds what the server last told about the season and the war, and answers questions about it for
 * the screens, the main menu and the jumps. Handlers overwrite the stored state first and then
 * emit `changed`, so listeners that read it back find the new values. Whether something is open is
 * not stored but worked out on each call from the gates, the season's dates and the activity's
 * daily hours. Requests only send a message; their effect shows once an answer or a changed server
 * value arrives.
 */
#include "features/wars/border/BorderInvasionManager.h"

#include "core/Module.h"
#include "core/timer.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/border/BorderInvasionMainPanel.h"
#include "features/wars/border/BorderInvasionManagerPrivate.h"
#include "features/wars/storm/StormCityManager.h"
#include "host/Texts.h"
#include "schema/FunctionFore.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/TimedActivity.h"
#include "shared/buying/SeasonShop.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace BorderInvasionManager {
namespace {

constexpr ServerValue rewardTaken{valueOfPlayer, 182};
constexpr ServerValue rewardOffered{valueOfWorld, 35};

constexpr Gate gate{.functionId = battles, .switchId = 441},
    snatchGate{.functionId = treasureSnatch, .switchId = 444};

struct State {
  Season season;
  msg::GS2U_border_war_info_ret war;
  double warToldAt = 0;
  // Copied from the war's server list, where the player's own server is looked up. 0 until a list
  // has named it.
  int64_t rank = 0;
  List<msg::GS2U_InviteUnionList::Info_list> invitations;
};
AccountState<State> state;

// How the last battle ended. The server tells it once, so it stays when the same player logs in again.
struct Exploits {
  // Whose report this is. report() and reportWaits() compare it with the current player, so
  // another character doesn't see it.
  int64_t playerId = 0;
  msg::GS2U_BorderWarReport report;
  bool isNew = false;
};
ModuleState<Exploits> exploits;

}  // namespace

// When

const Season& season() { return state->season; }

bool isUnlocked() { return gate.isOpen() && StormCityManager::isOpen(); }
bool isSnatchOpen() { return isUnlocked() && snatchGate.isOpen(); }
// Until the server has told the season, start and end are both 0, so holds() is false and nothing
// counts as open.
bool isOpenInSeason() { return isUnlocked() && season().holds(timer::time()); }

List<OpenWindow::Hours> hours(int64_t activity) {
  List<OpenWindow::Hours> all;
  // Rows are numbered from 1 without gaps, as the first missing one ends the loop: with rows 1, 2
  // and 4, the fourth is never read.
  for (int64_t number = 1; auto row = FunctionForeData.Get(key(activity, number)); ++number)
    all.push_back({row->TimeStart, row->TimeEnd});
  return all;
}
// Looks at the season and the hours alone, not at the gates, so a caller that needs the feature
// unlocked has to ask isUnlocked() or isSnatchOpen() too. Both ends of the hours count as inside.
bool isRunning(Activity activity) {
  const int64_t now = timer::timeOfDay();
  return season().holds(timer::time()) &&
         std::ranges::any_of(hours(activity), [now](const OpenWindow::Hours& hours) {
           return hours.start <= now && now <= hours.end;
         });
}

namespace {

// False between two seasons, when none of these activities runs. No value: their schedule decides.
std::optional<bool> opensToday() {
  if (isOpenInSeason()) return {};
  return false;
}
const TimedActivity days[]{
    TimedActivity{{.functionId = battles, .today = opensToday}},
    TimedActivity{{.functionId = collecting, .today = opensToday}},
    TimedActivity{{.functionId = treasureSnatch, .today = opensToday}}};

// How many seconds are left until the activity's bosses come, or until players can collect. There is a value
// while the main menu calls the player: from five minutes before that until the activity's hours are over.
std::optional<int64_t> secondsToStart(Activity activity, int64_t (*delay)()) {
  constexpr int64_t ahead = 300;
  const int64_t now = timer::timeOfDay();
  // On the border map itself there is no value, so the menu doesn't call players who are already
  // there.
  if (isOpenInSeason() && DungeonManager::map().id != borderMapId)
    for (const auto& [start, end] : hours(activity))
      if (start + delay() - ahead <= now && now < end) return start + delay() - now;
  return {};
}
std::optional<int64_t> secondsToBosses() { return secondsToStart(battles, guardDelay); }
std::optional<int64_t> secondsToCollecting() { return secondsToStart(collecting, collectingDelay); }

// The lambda lets openBorder's default arguments apply, which a plain function pointer would lose.
constexpr auto openWar = [] { openBorder(); };
// `shows` and `says` each work out the time anew, so the hours can end between the two calls;
// value_or(0) covers that.
const MainMenuEntry entries[]{
    MainMenuEntry{
        {.name = "BorderBossesBtn",
         .area = MainMenuEntry::strip,
         .shows = [] { return bool(secondsToBosses()); },
         .press = openWar,
         .textKey = "JumpWay_Desc368",
         .says = [] { return startsIn(double(secondsToBosses().value_or(0))); }}},
    MainMenuEntry{
        {.name = "BorderCollectingBtn",
         .area = MainMenuEntry::strip,
         .shows = [] { return bool(secondsToCollecting()); },
         .press = openWar,
         .textKey = "JumpWay_Desc369",
         .says = [] { return startsIn(double(secondsToCollecting().value_or(0))); }}},
    MainMenuEntry{
        {.name = "BorderReportBtn",
         .area = MainMenuEntry::strip,
         .shows = reportWaits,
         .press = [] { openExploits(); },
         .textKey = "BJRQText178"}}};

// Collecting has no page of its own and shares the war page with the battles.
const JumpTarget jumps[]{
    {{battles, collecting}, [](const JumpRequest& to) { openBorder(warPage, to.back); }},
    {{treasureSnatch}, [](const JumpRequest& to) { openBorder(treasurePage, to.back); }}};

}  // namespace

void openBorder(int64_t page, Callback<> back) {
  WorldServerManager::panel.Open(WorldServerManager::border, std::move(back), page);
}

// The war between the servers

const msg::GS2U_border_war_info_ret& war() { return state->war; }
double warToldAt() { return state->warToldAt; }
void askWar() { send(msg::U2GS_border_war_req_info{}); }
int64_t yesterdaysRank() { return state->rank; }

bool isFirstRewardHeldBack() {
  constexpr int64_t evening = 21 * 60 * 60;
  // Evening is 75600 seconds into the day, and at exactly that second the reward is still held
  // back. On later days of the season the date differs, so the hour doesn't matter.
  return timer::isSameDate(double(season().start), timer::time()) && timer::timeOfDay() <= evening;
}
bool dailyRewardWaits() {
  // A claim that is still under way hides the reward, which keeps the player from sending a second
  // one before the counter has moved.
  return isOpenInSeason() && !isFirstRewardHeldBack() && yesterdaysRank() > 0 && !isDailyRewardTaken() &&
         !isUnderWay(msg::U2GS_GetServerRankAward{});
}
// Compares the player's counter with the world's: 4 taken of 5 offered leaves a reward waiting, 5
// of 5 doesn't.
bool isDailyRewardTaken() { return rewardTaken() >= rewardOffered(); }
void claimDailyReward() {
  send(msg::U2GS_GetServerRankAward{}, until([] { return rewardTaken(); }));
}
// Joins the conditions that light the single tabs in BorderInvasionMainPanel. A new red dot there
// has to be added here as well, or the outer tab stays dark.
bool isAnyRed() {
  return dailyRewardWaits() || hasReward(conquest) || hasReward(honor) || isSnatchRed() || hasInvitations();
}

bool mayAlly() {
  const int64_t rank = PlayerInfo::record().militaryRank;
  return rank > 0 && BorderMilitaryData.Get(rank).orEmpty().ConveningAt == 1;
}
const List<msg::GS2U_InviteUnionList::Info_list>& invitations() { return state->invitations; }
bool hasInvitations() { return !invitations().empty() && mayAlly(); }
void proposeAlliance(int64_t server) { send(msg::U2GS_RequesetUnion{server}); }
void answerInvitation(int64_t server, bool accepts) { send(msg::U2GS_InviteUnionReply{server, accepts}); }
std::string relationText(int64_t relation) {
  // Relations 0 to 2 map to the texts 157 to 159, so 1 reads BJRQText158. Other values give an
  // empty text that can be appended to a name without harm.
  return 0 <= relation && relation <= 2 ? phrase(str("BJRQText", 157 + relation)) : "";
}

const msg::GS2U_BorderWarReport& report() {
  // Static, because the function returns a reference that must outlive the call.
  static const msg::GS2U_BorderWarReport none;
  return exploits->playerId == PlayerInfo::me().id ? exploits->report : none;
}
bool reportWaits() { return exploits->isNew && exploits->playerId == PlayerInfo::me().id && isUnlocked(); }
void openExploits(int64_t tab, Callback<> back) {
  // Opening the screen is what marks the report as read, so the main menu's button goes away
  // whichever way the player got here.
  exploits->isNew = false;
  BorderExploitsPanel.Open({tab, std::move(back)});
}

namespace {

// The counter can change apart from the answer to a claim, so it raises `changed` itself.
const HearsServerValue counted{rewardTaken, [] { eventHub::emit(changed); }};

void GS2U_border_war_season_info(const msg::GS2U_border_war_season_info& news) {
  const int64_t last = BorderBattleBaseData.Get(borderMapId).orEmpty().SeasonLimit;
  // The values follow the order of Season's fields. Both maxima keep the numbers at 1 or above, as
  // table rows start there: a season told as 0 becomes 1, and so does a missing limit.
  state->season = {
      std::max<int64_t>(1, news.m_season), news.m_season_start_time, news.m_season_end_time, news.m_world_lv,
      std::max<int64_t>(1, last)};
  // Runs once the new season is stored and before listeners hear of it.
  startTracks();
  eventHub::emit(changed);
}

void GS2U_border_war_info_ret(const msg::GS2U_border_war_info_ret& all) {
  state->war = all;
  state->warToldAt = timer::time();
  for (const auto& server : all.m_serverInfo)
    if (server.m_server_id == StormCityManager::ownServer()) state->rank = server.m_rank;
  eventHub::emit(changed);
}

void GS2U_GetServerRankAwardRet(const msg::GS2U_GetServerRankAwardRet& reply) {
  // `changed` follows even after a refusal, so the screens draw the reward's state again.
  refused(reply.m_err_code);
  eventHub::emit(changed);
}

void GS2U_InviteUnionList(const msg::GS2U_InviteUnionList& all) {
  state->invitations = all.m_info_list;
  eventHub::emit(changed);
  // Asks for the war again along with each new list of invitations; that answer emits `changed` a
  // second time.
  askWar();
}
void GS2U_RequesetUnionRet(const msg::GS2U_RequesetUnionRet& reply) {
  succeeded(reply.m_err_code, "BJRQText56");
}
void GS2U_InviteUnionReplyRet(const msg::GS2U_InviteUnionReplyRet& reply) { refused(reply.m_err_code); }

void GS2U_BorderWarReport(const msg::GS2U_BorderWarReport& news) {
  *exploits = {PlayerInfo::me().id, news, true};
  eventHub::emit(changed);
}

// A new message needs its handler in this list as well as a function above.
const Handlers handlers{GS2U_GetServerRankAwardRet, GS2U_border_war_season_info, GS2U_border_war_info_ret,
                        GS2U_InviteUnionList,       GS2U_RequesetUnionRet,       GS2U_InviteUnionReplyRet,
                        GS2U_BorderWarReport};

}  // namespace

// Ranks and shops

std::string nameOfRank(int64_t rank) {
  auto row = BorderMilitaryData.Get(rank);
  // A rank without a row, such as 0, gets the name of rank 1.
  return (row ? row : BorderMilitaryData.Get(1)).orEmpty().Name;
}

static const SeasonShop shop{
    seasonShop,
    [] {
      // Looked up at each call, so the shop follows the season. A season without a row falls back
      // to seasonShop.
      auto row = BorderShopData.Get(seasonNumber());
      return row ? row->ShopID : seasonShop;
    },
    [](int64_t shopId) {
      // Accepts the shop of any season in the table, not just the current one.
      return std::ranges::count(BorderShopData.rows(), shopId, &BorderShopRow::ShopID) > 0;
    }};

static void openScreen() { openBorder(); }
static void openGuards() { BorderGuardMapPanel.Open(0); }
// By this the host knows on which side the monsters of a border are.
static int64_t borderCamp() { return StormCityManager::sideOfBorder(); }

}  // namespace BorderInvasionManager

// These strings are the names by which the functions are found from outside, so renaming a
// function here must leave its string as it is. The small wrappers above supply arguments that
// such a caller doesn't pass.
MODULE(
    "manager/BorderInvasionManager", BorderInvasionManager, knownAs("OpenMainPanel", openScreen),
    knownAs("OpenMainPanelByOutSide", openBorder), knownAs("OpenBorderGuardPanel", openGuards),
    knownAs("EnterMapCamp", borderCamp), knownAs("TheSeason", seasonNumber),
    knownAs("IsNormalID", isOrdinaryMap))

}  // namespace layer
