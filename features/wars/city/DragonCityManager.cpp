/*
 * Keeps the server's last word on the day's war and answers from it what screens, red dots and the
 * main menu button ask. Requests leave through send(); the handlers near the end store the replies
 * in the account's state and emit events on which the screens redraw. The guild stored beside the
 * war decides whether a reply still counts, because heldCity(), ownCity() and what builds on them
 * give 0 for another guild. The button has one slot, `call`, which replies, clocks and timers
 * fill; a later call replaces an earlier one, and a press empties it.
 */
#include "features/wars/city/DragonCityManager.h"

#include "config/MapAi.h"
#include "config/nameOfMap.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/guild/GuildManager.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/city/DragonCityManagerPrivate.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/ServerValueManager.h"
#include "shared/activities/OpenWindow.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/SpeechManager.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/start/TimeManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace DragonCityManager {
namespace {

constexpr ServerValue rewardTaken{valueOfToday, 26, 19, 19};

// Two thresholds on one number: at stage 5 the tab already shows while isOpen() is still false, so
// the panel can say that the war is closed; from 6 on the war can open, if its gate allows it too.
constexpr int64_t announcedAt = 5, opensAt = 6;  // the world server's stages

// To what a button on the main menu calls the player, until they press it.
// The key of its text has this number.
enum class Call : int64_t { none, declaration, notice, battle, bids, over };

// `war`, `guild` and `isTold` are written together by the reply handler and mean little apart: a
// war without the guild it was told for can't be trusted after the player changes guild.
struct State {
  msg::GS2U_GetManorInfoRet war;
  int64_t guild = 0;  // the player's guild when this was told
  bool isTold = false;
  Call call = Call::none;
  bool sawBids = false;
  msg::GS2U_ManorScoreRank ranks;
};
AccountState<State> state;

// After a change of guild the old reply stays stored until a new one comes. This comparison makes
// it count for nothing in the meantime.
bool isToldForOwnGuild() { return state->guild == PlayerInfo::me().guildID; }
bool isInWar() { return ownCity() != 0; }

// Once a day officers read that their guild hasn't declared war on anybody yet.
void remindToDeclareWar() {
  // The day is marked only when the reminder really goes out. A member who isn't an officer yet
  // leaves it unmarked, and can still be reminded if promoted later that day.
  constexpr std::string_view mark = "KingOfDragonCity_DeclareWar";
  if (isInWar() || !GuildManager::isOfficer() || !ServerValueManager::isNewDayFor(mark)) return;
  ServerValueManager::markToday(mark);
  state->call = Call::declaration;
}

}  // namespace

bool isOpen() { return WorldServerManager::state() >= opensAt && gate.isOpen(); }

// The day's war

const msg::GS2U_GetManorInfoRet& war() { return state->war; }
// The stage alone isn't enough, since it is also `fought` for guilds that neither hold nor attack
// a city.
bool isFought() { return war().m_ac_state == fought && isInWar(); }
int64_t heldCity() { return isToldForOwnGuild() ? war().m_def_manor_id : 0; }
// Holding comes before attacking: with city 3 held and city 5 as the attacked one, the result is
// 3. Zero means that the guild has neither, or that the stored reply was for another guild.
int64_t ownCity() {
  if (const int64_t held = heldCity()) return held;
  return isToldForOwnGuild() ? war().m_atk_manor_id : 0;
}
std::string nameOfCity(int64_t id) { return nameOfMap(dcitywarData.Get(id).orEmpty().MapID); }
std::string guildOrNobody(std::string_view name) {
  return name.empty() ? ScriptCallHost::phrase("KingOfDragonCityPanel_Nobody") : Markup::safe(name);
}
RankPage::Definition fighters() {
  // Generic, because it reads both the entries of the ranking and the reply itself, which carries
  // the player's own figures under the same field names.
  static constexpr auto ranker = [](const auto& fighter) {
    return Ranker{
        .rank = fighter.m_rank,
        .name = fighter.m_name,
        .values = {
            ScriptCallHost::GetNumberString(fighter.m_battle_value), str(fighter.m_kill_num),
            ScriptCallHost::GetNumberString(fighter.m_hurt), str(fighter.m_point)}};
  };
  return {
      .places =
          [] {
            List<Ranker> places;
            for (const auto& fighter : state->ranks.m_ranks) places.push_back(ranker(fighter));
            return places;
          },
      .mine = [] { return ranker(state->ranks); }};
}

void askWar() {
  send(msg::U2GS_GetManorInfo{}, quietly);
  // Yesterday's answer says nothing about the new day. Clearing `isTold` lets askUnlessKnown()
  // through although the guild is still the same.
  TimeManager::atMidnight("KingOfDragonCity", [] {
    state->isTold = false;  // if the war is switched off now, it is asked for once it opens again
    askUnlessKnown();
  });
}
void askUnlessKnown() {
  if (isOpen() && (!state->isTold || !isToldForOwnGuild())) askWar();
}

void declareWar(int64_t city) { send(msg::U2GS_ManorDeclareWar{.m_manor_id = city}); }
void enterCity() {
  // Read once, so that the map that is checked and the city that is requested belong together.
  const int64_t city = ownCity();
  if (DungeonManager::canEnterMapOrSays(dcitywarData.Get(city).orEmpty().MapID))
    send(msg::U2GS_EnterManorWar{.m_manor_id = city});
}
void takeDailyReward() {
  // The reply only reports a refusal; whether the reward has been taken is read from the server
  // value. rewardWaits() is false while this request is under way, which disables the button.
  send(msg::U2GS_ManorGetDailyAward{}, until([] { return rewardTaken(); }));
}
void askForRanking() {  // the answer opens a screen, so it is asked for once at a time
  if (const msg::U2GS_GetManorScoreRank request{}; !isUnderWay(request)) send(request);
}

namespace {
void askReport() { send(msg::U2GS_GetManorWarResult{}); }

// The hours before the battles, and those of the battles. Both begin two seconds late: by then the server has
// reached the next stage, and is asked for it.
constexpr int64_t grace = 2;
// From the end of the time for declarations to the battles. If that ends at 1000 and the battles
// start at 1200, the window is 1002 to 1202, exactly where battleHours() takes over. A parameter
// of 0 gives no window.
List<OpenWindow::Hours> hoursBeforeBattle() {
  const int64_t end = isOpen() ? ScriptCallHost::GetGlobalSetupParam("DCityChallengeStage") : 0;
  if (!end) return {};
  return {{end + grace, hours().TimeStart + grace}};
}
List<OpenWindow::Hours> battleHours() {
  if (!isOpen()) return {};
  return {{hours().TimeStart + grace, hours().TimeEnd + grace}};
}
// Whether the button goes once the battles are over.
bool endsWithBattle(Call call) {
  // Calls to the auction or to the report stay, because both matter after the battles.
  return call == Call::declaration || call == Call::notice || call == Call::battle;
}
// The schedule covers the time before a reply has come; a stage other than `noWar` covers a war
// that the server runs although the schedule doesn't name today.
bool isWarDay() { return isOpen() && (war().m_ac_state || CommonUI::todayIsOpen(gate.functionId)); }

const OpenWindow preparation{{.today = hoursBeforeBattle, .turned = [](bool begins) {
                                // The end of this window needs nothing here: `fighting` begins at
                                // the same moment and asks for the war itself.
                                if (!begins || !isWarDay()) return;
                                if (isInWar()) SpeechManager::playSpeech("Sounds/speech/yd_77");
                                askWar();
                              }}};
const OpenWindow fighting{{.today = battleHours, .turned = [](bool begins) {
                             if (!isWarDay()) return;
                             // Calls the player from what is already known, without waiting for
                             // the reply to askWar() below.
                             if (begins && isInWar()) state->call = Call::battle;
                             if (!begins && endsWithBattle(state->call)) state->call = Call::none;
                             askWar();
                           }}};

// A stored call is checked against the war each time, so it vanishes without being cleared: the
// call to declare goes once a colleague has declared war. Notices and results have no such
// condition and stay until pressed or replaced.
bool isCalled() {
  const int64_t stage = war().m_ac_state;
  switch (state->call) {
    case Call::none: return false;
    case Call::declaration: return stage == declaring && !isInWar();
    case Call::battle: return stage != noWar && isInWar();
    case Call::bids: return bidsAreRed();
    default: return true;
  }
}
void answerCall() {
  // The slot is emptied before anything opens, so one press answers a call once.
  switch (std::exchange(state->call, Call::none)) {
    case Call::bids: return GuildAuctionManager::openScreen(GuildAuctionManager::dragonCity);
    // Both are requested here because the ranking's reply asks for the report only while the world
    // server's screen is open. If it is open, that handler sees this request under way and sends
    // no second one.
    case Call::over: askForRanking(); return askReport();
    default: WorldServerManager::openScreen(WorldServerManager::dragonCities);
  }
}
// The text key ends in the number of the call, `battle` giving KingOfDragonCity_Call3, so
// reordering the enum changes the texts. The button also hides on the map of the battle itself.
const MainMenuEntry calls{
    {.name = "KingOfDragonCityBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return isCalled() && isOpen() && DungeonManager::map().ai != MapAi::dragonCityWar; },
     .press = answerCall,
     .says = [] { return ScriptCallHost::phrase(str("KingOfDragonCity_Call", int64_t(state->call))); }}};

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) {
                        WorldServerManager::jumpTo(WorldServerManager::dragonCities, isOpen(), to.back);
                      }};

// The war opens once the world server, a switch and a function allow it. Any may be the last, so each asks.
const EventHandler opens[]{
    {WorldServerManager::changed, askUnlessKnown},
    {ServerSwitchManager::changed, askUnlessKnown},
    {GuideManager::opened, askUnlessKnown}};

}  // namespace

// Reached when the settlement of a battle arrives while the player is on another map.
void announceResults() { state->call = Call::over; }

// The auction of what the guild's city yields

namespace {
int64_t levelOfHeld() { return dcitywarData.Get(heldCity()).orEmpty().level; }
}  // namespace

// Each group has a timer of its own under its own tag. The old one is cancelled before the check
// of isOpen(), or it would still fire after the war has closed.
void announceBids(double seconds, int64_t group) {
  const std::string tag = str("KingOfDragonCityBids", group);
  timer::cancelDelay(tag);  // the auction may have got another time
  if (!isOpen()) return;
  constexpr double later = 4;
  // Fires four seconds after the opening: with 60 seconds to go, after 64.
  timer::delay(
      seconds + later,
      [group, player = PlayerInfo::me().id] {
        // Everything is checked again at this point, since during the wait another character may
        // have logged in, or the guild may have lost its city or taken one of another level.
        if (player != PlayerInfo::me().id || !heldCity() || levelOfHeld() != group) return;
        state->call = Call::bids;
        // A new auction counts as unseen even if the player looked at the last one, so its dot
        // turns red again.
        state->sawBids = false;
        askWar();
        eventHub::emit(GuildManager::redPoints);
      },
      tag);
}
void markBidsSeen() {
  // Only the first look changes anything, so later ones don't make the dots redraw.
  if (!std::exchange(state->sawBids, true)) eventHub::emit(GuildManager::redPoints);
}

// Red dots

bool battleGoesOn() {
  if (!gate.isOpen() || !isFought()) return false;
  const auto& cities = war().m_manors;
  // The city's own entry tells whether its battle was decided early. A city missing from the list
  // counts as no battle.
  const auto own = lookUp(cities, ownCity(), &msg::GS2U_GetManorInfoRet::Manors::m_manor_id);
  return own && !own->m_is_end;
}
bool rewardWaits() {
  return gate.isOpen() && !rewardTaken() && heldCity() && !isUnderWay(msg::U2GS_ManorGetDailyAward{});
}
bool bidsAreOpen() {
  if (!isOpen() || !heldCity()) return false;
  const double now = timer::time();
  // The guild's group is the level of its city, and both ends of a round are included: one from
  // 100 to 200 is open at 100 and at 200.
  return std::ranges::any_of(GuildAuctionManager::auctionRounds(), [=](const auto& round) {
    return round.auctionGroup == levelOfHeld() && double(round.roundOpens) <= now &&
           now <= double(round.roundCloses);
  });
}
bool bidsAreRed() { return !state->sawBids && bidsAreOpen(); }

namespace {

const FeatureTab tab{
    WorldServerManager::panel,
    WorldServerManager::dragonCities,
    {.name = "KingOfDragonCityPanel_Tab",
     .show = [](int64_t, int64_t) { DragonCityPanel.Open(); },
     .hide = [] { DragonCityPanel.Close(); },
     .shows = [] { return WorldServerManager::state() >= announcedAt; },
     .redPoint = [] { return isOpen() && (rewardWaits() || battleGoesOn()); }}};

// The server

void GS2U_GetManorInfoRet(const msg::GS2U_GetManorInfoRet& reply) {
  // Must be read before the reply overwrites the war and the guild, as isFought() depends on both.
  const bool wasFought = isFought();
  state->war = reply;
  state->guild = PlayerInfo::me().guildID;
  if (!std::exchange(state->isTold, true)) OpenWindow::armAll();  // until now the war may have had no hours
  // Comes after the reply is stored, because the reminder looks at whether the guild is in a war
  // by now.
  if (reply.m_ac_state == declaring) remindToDeclareWar();
  // Only the change into the battle calls the player. Further replies during it don't bring back a
  // call that was already answered.
  if (!wasFought && isFought()) state->call = Call::battle;
  eventHub::emit(changed);
}

void GS2U_ManorNotify(const msg::GS2U_ManorNotify& news) {
  enum : int64_t { warNews, declarationBegins };
  askWar();
  if (news.m_tp == warNews) state->call = Call::notice;
  // This still judges by the war known before the request above. If it finds no reason to remind,
  // the reply handler tries again; if it does, the button waits until the reply says `declaring`.
  if (news.m_tp == declarationBegins) remindToDeclareWar();
}

void GS2U_ManorScoreRank(const msg::GS2U_ManorScoreRank& reply) {
  state->ranks = reply;
  eventHub::emit(battleChanged);
  // Second step of the path to the report: the ranking is stored first, so that the report screen
  // finds it when its own reply opens it.
  if (WorldServerManager::panel.isOpen() && !isUnderWay(msg::U2GS_GetManorWarResult{})) askReport();
}
void GS2U_GetManorWarResultRet(const msg::GS2U_GetManorWarResultRet& reply) {
  if (refused(reply.m_err_code)) return;
  if (reply.m_rs.empty()) say("GuildManor_Desc29");
  else DragonCityWarReportPanel.Open(reply);
}

void GS2U_ManorEndAhead(const msg::GS2U_ManorEndAhead& news) {
  if (news.m_is_win) DragonCityEarlyWinPanel.Open();
}
void GS2U_ManorDeclareWarRet(const msg::GS2U_ManorDeclareWarRet& reply) {
  refused(reply.m_err_code);
  send(msg::U2GS_GetManorInfo{});  // another officer may have declared war first
}
void GS2U_ManorGetDailyAwardRet(const msg::GS2U_ManorGetDailyAwardRet& reply) { refused(reply.m_err_code); }

const Handlers handlers{GS2U_GetManorInfoRet,      GS2U_ManorNotify,   GS2U_ManorScoreRank,
                        GS2U_GetManorWarResultRet, GS2U_ManorEndAhead, GS2U_ManorDeclareWarRet,
                        GS2U_ManorGetDailyAwardRet};

}  // namespace

namespace byName {
static Value GetOpenWeeks(std::optional<int64_t> mergedDay) {  // empty: no war in that week
  const auto open = DragonCityManager::warWeekdays(mergedDay);
  return open.empty() ? Value() : Value(Value::Values(open.begin(), open.end()));
}
}  // namespace byName
}  // namespace DragonCityManager

namespace KingOfDragonCityManager = DragonCityManager;  // its name outside the layer
MODULE("manager/KingOfDragonCityManager", KingOfDragonCityManager, byName::GetOpenWeeks)

}  // namespace layer
