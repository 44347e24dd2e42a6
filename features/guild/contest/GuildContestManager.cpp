/*
 * Keeps the account's state of the contest and links it to the server, the main menu and the
 * screens. The ask functions only send; the answers arrive in the GS2U handlers, which write them
 * into `contest` and then emit the events on which the panels redraw. The functions that tell
 * about guilds, temple and times read the same state, so before the first answer they give its
 * defaults. reg() and unreg() switch these handlers on and off together with those of the battle.
 */
#include "features/guild/contest/GuildContestManager.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/timer.h"
#include "features/guild/GuildManager.h"
#include "features/guild/contest/GuildContestManagerPrivate.h"
#include "host/Screens.h"
#include "schema/DungeonManager.h"
#include "shared/activities/WorldServer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/SpeechManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"

namespace layer {
namespace GuildContestManager {

AccountState<ContestState> contest;
// The player has taken today's reward in the temple. The server's own count of that comes a little later.
static DayState<bool> tookReward;

namespace {

bool isInBattle() { return DungeonManager::map().ai == MapAi::guildHegemony; }

// A button that calls the player to a battle, and to the temple once the second one is over.
void answerCall();
// The button needs an unanswered call, a guild and a player who isn't on the battlefield. One
// press sets wasCalled and so hides it until a phase with callsAnew clears the flag.
const MainMenuEntry entry{
    {.name = "GuildContendHegemonyBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return contest->call && !contest->wasCalled && PlayerInfo::isInGuild() && !isInBattle(); },
     .press = answerCall}};
void answerCall() {
  contest->wasCalled = true;
  if (contest->call == ContestState::over) openTemple();
  else openScreen();
}

const EventHandler onLeavingGuild{GuildManager::hasLeft, [] {
                                    GuildContestPanel.Close();
                                    GodTempleMainPanel.Close();
                                  }};

}  // namespace

// Any isUnif other than 0 counts as united, so a row matches just one of the two kinds of server.
bool isForServer(int64_t isUnif) { return bool(isUnif) == WorldServerManager::isOpenWorldServer(); }

bool isAvailable() { return gate.isOpen(); }
bool canJoinBattle() { return isAvailable() && contest->isOpen && !isInBattle(); }
bool isRed() {
  return isAvailable() && PlayerInfo::isInGuild() && (canJoinBattle() || canTakeTempleReward());
}

// Who takes part

const List<msg::ContestGuild>& guildsOf(int64_t zone) { return contest->guilds.at(size_t(zone - 1)); }

// Looks for the guild by name. The empty name must be ruled out first: once the pairs are drawn,
// free places have empty names too, and a player without a guild would be found among them.
int64_t ownZone() {
  const std::string own = GuildManager::ownGuildName();
  if (own.empty()) return 0;
  for (int64_t zone = 1; zone <= zones; ++zone)
    if (std::ranges::count(guildsOf(zone), own, &msg::ContestGuild::m_name)) return zone;
  return 0;
}

int64_t nextContest() { return contest->nextStart; }
void askForNextContest() {
  if (isAvailable()) send(msg::U2GS_RequestGCNextStartTime{});
}
void askForContest() { send(msg::U2GS_RequestGCInfo{}); }
void enterContest() { send(msg::U2GS_RequestEnterGC{}); }

void openScreen(Callback<> back) {
  // The answer comes later and reaches the open panel through contestChanged.
  askForNextContest();
  GuildContestPanel.Open(std::move(back));
}

// The temple

const msg::GS2U_RequestGCResultRet& temple() { return contest->temple; }
const msg::GS2U_GetManorResultRet& dragonCity() { return contest->dragonCity; }

bool canTakeTempleReward() {
  // Without the check for an empty name, a temple that nobody rules could match a player whose
  // guild name is empty.
  const std::string& king = temple().m_guild_name;
  return PlayerInfo::isInGuild() && !king.empty() && king == PlayerInfo::me().guildName &&
         !GuildManager::kingsRewardTaken() && !*tookReward;
}

// The ruling guild is the first one of the first zone. What it gets grows with the player's level.
const GuildPalaceRow& palace() {
  // Finds the row with the highest Lv the player has reached: of rows for 1, 50 and 80, level 60
  // gets the one for 50. The order of the table doesn't matter except between equal levels, where
  // the first row stays. If none fits, the result is an empty row.
  LookupResult<GuildPalaceRow> best;
  for (const auto& row : GuildPalaceData.rows())
    if (row.Zone == 1 && row.Rank == 1 && isForServer(row.IsUnif) && row.Lv <= PlayerInfo::me().level &&
        (!best || best->Lv < row.Lv))
      best = &row;
  return best.orEmpty();
}
const List<List<int64_t>>& templeReward() {
  using Row = GuildPalaceRow;
  // The post is the index, so post 0 gets AwardMember0 and post 5 AwardMember5. Any other post
  // gets the empty list, which is static because a reference to it is returned.
  constexpr List<List<int64_t>> Row::* byPost[] = {&Row::AwardMember0, &Row::AwardMember1,
                                                   &Row::AwardMember2, &Row::AwardMember3,
                                                   &Row::AwardMember4, &Row::AwardMember5};
  static const List<List<int64_t>> none{};
  const int64_t post = GuildManager::ownPost();
  return 0 <= post && post < std::ssize(byPost) ? palace().*byPost[post] : none;
}

void askForTemple() { send(msg::U2GS_RequestGCResult{}); }
void askForDragonCity() { send(msg::U2GS_GetManorResult{}); }
void takeTempleReward() { send(msg::U2GS_GCGetDailyAward{}); }

void openTemple(int64_t page) { GodTempleMainPanel.Open(std::max<int64_t>(page, 1)); }

// The server

namespace {

// Four places: the first pair of the zone, then the second.
List<msg::ContestGuild> paired(const List<msg::ContestGuild>& guilds, int64_t zone) {
  // Zone 2, for example, has the groups 3 and 4: guilds of group 3 go to places 0 and 1, those of
  // group 4 to places 2 and 3, and others are left out. A place is free while its m_group_id is 0.
  // A third guild of one group would replace the second.
  List<msg::ContestGuild> places(4);
  for (const auto& guild : guilds) {
    if (guild.m_group_id != 2 * zone - 1 && guild.m_group_id != 2 * zone) continue;
    const int64_t first = guild.m_group_id == 2 * zone ? 2 : 0;
    places[places[first].m_group_id ? first + 1 : first] = guild;
  }
  return places;
}

void GS2U_RequestGCInfoRet(const msg::GS2U_RequestGCInfoRet& reply) {
  // The first guild of the first zone speaks for all zones: a group above 0 there means that the
  // pairs are drawn. If that list is empty, the contest counts as Unpaired whatever the other
  // lists hold.
  const bool areDrawn = !reply.m_s.empty() && reply.m_s[0].m_group_id > 0;
  contest->status = areDrawn ? Matched : Unpaired;
  int64_t zone = 0;
  for (const auto* guilds : {&reply.m_s, &reply.m_a, &reply.m_b, &reply.m_c, &reply.m_d}) {
    ++zone;
    contest->guilds[size_t(zone - 1)] = areDrawn ? paired(*guilds, zone) : *guilds;
  }
  // In any other state the earlier begin stays, and a 0 leaves the time to the schedule.
  if (reply.m_state == 1) contest->begin = reply.m_day_second;
  eventHub::emit(contestChanged);
}

// What the server's numbers for the day's phases mean: 11 and 12 are the begin and the end of the first
// battle, 21 and 22 those of the second.
struct Phase {
  int64_t state;
  bool isOpen;
  ContestState::Call call;
  bool callsAnew;  // also a player who has answered the last call
};
// The end of the second battle calls anew, so that a player who answered for the battle is also
// called to the temple. State 12 has no call to answer and can leave wasCalled alone.
constexpr Phase phases[] = {
    {11, true, ContestState::first, true},
    {12, false, ContestState::none, false},
    {21, true, ContestState::second, true},
    {22, false, ContestState::over, true}};

void GS2U_GCSatetSync(const msg::GS2U_GCSatetSync& news) {
  // Cleared first, so a state that the table lacks calls nobody; isOpen and wasCalled then keep
  // their values.
  contest->call = ContestState::none;
  for (const Phase& phase : phases) {
    if (phase.state != news.m_state) continue;
    contest->isOpen = phase.isOpen;
    contest->call = phase.call;
    if (phase.callsAnew) contest->wasCalled = false;
  }
  if (contest->call == ContestState::first &&
      ScriptCallHost::OnlyFindActiveUIScene(MainMenuManager::MenuStripPanel.name))
    SpeechManager::playSpeech("Sounds/speech/yd_49");
  askForNextContest();
  // The state is stored in any case; on the battlefield just the events for the red points are
  // left out.
  if (isInBattle()) return;
  eventHub::emit(GuildManager::redPoints);
  eventHub::emit(templeRedPoint);
}

void GS2U_RequestGCNextStartTimeRet(const msg::GS2U_RequestGCNextStartTimeRet& reply) {
  contest->nextStart = reply.m_timestamp;
  eventHub::emit(contestChanged);
}

void GS2U_RequestGCResultRet(const msg::GS2U_RequestGCResultRet& reply) {
  contest->temple = reply;
  // Who rules also decides canTakeTempleReward(), so the red points of the temple and the guild
  // must follow, not only the temple's screen.
  eventHub::emit(templeRedPoint);
  eventHub::emit(templeChanged);
  eventHub::emit(GuildManager::redPoints);
}
void GS2U_GCGetDailyAwardRet(const msg::GS2U_GCGetDailyAwardRet& reply) {
  // A refusal must leave tookReward alone, or the reward would count as taken for the day though
  // the player never got it.
  if (refused(reply.m_err_code)) return;
  *tookReward = true;
  eventHub::emit(templeRedPoint);
  eventHub::emit(GuildManager::redPoints);
}
void GS2U_GetManorResultRet(const msg::GS2U_GetManorResultRet& reply) {
  contest->dragonCity = reply;
  eventHub::emit(templeChanged);
}

// A new handler gets its messages only if it is listed here, since reg() registers this list.
const Handlers handlers{GS2U_RequestGCInfoRet,   GS2U_GCSatetSync,        GS2U_RequestGCNextStartTimeRet,
                        GS2U_RequestGCResultRet, GS2U_GCGetDailyAwardRet, GS2U_GetManorResultRet};
void reg() {
  handlers.reg();
  battleHandlers.reg();
}
void unreg() {
  handlers.unreg();
  battleHandlers.unreg();
}

const MapRule maps{
    {.ais = {MapAi::guildHegemony},
     .entered =
         [](int64_t) {
           // The battle's screen opens at each entry, before or during the fight.
           GuildContestBattlePanel.Open();
           // After a lost connection the map has loaded again, and the fight goes on.
           if (DungeonManager::map().state >= DungeonManager::Map::fighting) layDownBridge();
         },
     .fights = lowerBridge}};

}  // namespace
}  // namespace GuildContestManager

namespace GuildContendHegemonyManager = GuildContestManager;  // its name outside the layer
MODULE(
    "manager/GuildContendHegemonyManager", GuildContendHegemonyManager, reg, knownAs("UnReg", unreg),
    knownAs("OpenMainPanel", openScreen), knownAs("OpenGodTempleMainPanel", openTemple))

}  // namespace layer
