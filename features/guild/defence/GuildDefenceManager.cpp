/*
 * Holds the client's knowledge of the guild defence and exchanges its messages with the server.
 * `State` is kept for the account and tells whether a defence is open or settled, while `Fight`
 * belongs to the map and holds counters, waves, buildings and ranks. Message handlers and the
 * map's callbacks write to them, and most then emit `changed`, on which the panels read the
 * getters again. Requests only send; their effect shows when the server's news arrives. The module
 * at the end offers some of the functions under other names.
 */
#include "features/guild/defence/GuildDefenceManager.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/guild/GuildManager.h"
#include "features/guild/contest/GuildContestManager.h"
#include "host/BattleUIManager.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/activities/FirstDay.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/SpeechManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/gates.h"

namespace layer {

using ScriptCallHost::phrase;

namespace GuildDefenceManager {
namespace {

struct State {
  int64_t nextOpenTime = 0;
  double enterTime = 0;
  // `isOpen` is set by the opening message and cleared by the result. `wasCalled` notes that the
  // menu button was pressed for this opening, and the next opening message clears it. `isSettled`
  // follows the server's word alone.
  bool isOpen = false, isSettled = false, wasCalled = false;
};
AccountState<State> state;

struct Fight {
  bool isEnded = false;
  // Empty until the first news of the fight. `currentDefence` hides this behind a default value,
  // but `reinforcementsLeft` needs the difference.
  std::optional<msg::Defence> defence;
  Waves waves;
  std::map<int64_t, int64_t> buildings;
  Ranks ranks;
  List<msg::DefenceRanked> finalRanks;
  msg::GS2U_GuildGuardResult result;
};
MapState<Fight> fight;

bool isOnMap() { return DungeonManager::map().id == mapID; }
const GuildProtectRow& rules() { return GuildProtectData.Get(mapID).orEmpty(); }
struct Works {  // how buildings of a kind are reinforced: see GuildProtect in the schema
  int64_t kind, strength, most, worth;
};
// A row needs at least six numbers, of which places 0, 3, 4 and 5 are used. The row 1, 0, 0, 50,
// 10, 2 means kind 1 with strength 50, at most 10 steps, each worth 2.
Works worksIn(const List<int64_t>& row) { return {row[0], row[3], row[4], row[5]}; }
// Finds the row by its place, not by the kind written in it, so the table must list kinds 1, 2, 3
// in that order. The kind has to be in range.
Works worksOf(int64_t kind) { return worksIn(rules().Reinforce[kind - 1]); }

void redraw() { eventHub::emit(changed); }

// Declared ahead because `entry` names it, while its body needs `state` changed before the screen
// opens.
void answerCall();
const MainMenuEntry entry{
    {.name = "GuardGuildBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows =
         [] {
           return PlayerInfo::isInGuild() && state->isOpen && !state->isSettled && !state->wasCalled &&
                  // Only players on the map hear that the defence has ended.
                  DailyTaskManager::isInOpenHours(gate.functionId) && !isOnMap();
         },
     .press = answerCall}};
void answerCall() {
  // From here on the entry's `shows` is false until the server announces the next opening.
  state->wasCalled = true;
  openScreen();
}

const EventHandler onLeavingGuild{GuildManager::hasLeft, [] { GuildDefencePanel.Close(); }};

}  // namespace

// When

std::string openingHours() {
  // The first row of each setup value counts: the weekdays, with 0 for Sunday, and the start and
  // end of the hours. A missing value leaves its half of the text empty.
  const auto& weekdays = ScriptCallHost::GetGlobalSetupTextParam2("GuildDefense_OpenWeek");
  const auto& times = ScriptCallHost::GetGlobalSetupTextParam2("GuildDefense_OpenTime");
  using namespace GuildContestManager;
  return str(
      weekdays.empty() ? "" : weekdayNames(weekdays[0], 0), " ",
      times.empty() ? "" : spanText(times[0][0], times[0][1]));
}
bool isUnlocked() {
  return ServerValueManager::info().serverDaysOpen >=
             ScriptCallHost::GetGlobalSetupParam("GuildDefense_OpenDay") &&
         gate.isOpen();
}
bool isRunning() { return isUnlocked() && DailyTaskManager::isInOpenHours(gate.functionId); }
int64_t openingTime() { return state->nextOpenTime; }
double enteredAt() { return state->enterTime; }
bool hasEnded() { return fight->isEnded; }
// Does not look at `wasCalled`, so the red point stays after the menu button was pressed, until
// the player is on the map, the defence is settled or its hours are over.
bool isRed() { return PlayerInfo::isInGuild() && isRunning() && !isOnMap() && !state->isSettled; }

// How it goes

const msg::Defence& currentDefence() {
  // Static, so that the returned reference stays valid when there is no defence yet.
  static const msg::Defence none;
  return fight->defence ? *fight->defence : none;
}
Waves waves() { return fight->waves; }
const std::map<int64_t, int64_t>& buildingsByMonster() { return fight->buildings; }
const Ranks& ranks() { return fight->ranks; }
const List<msg::DefenceRanked>& finalRanks() { return fight->finalRanks; }
const msg::GS2U_GuildGuardResult& result() { return fight->result; }

namespace {
// An unknown kind counts as 0, so a table row without a counter adds nothing to `totalReinforced`.
int64_t reinforcementsDone(int64_t kind) {
  const auto& info = currentDefence();
  return kind == 1   ? info.m_jiagu_times1
         : kind == 2 ? info.m_jiagu_times2
         : kind == 3 ? info.m_jiagu_times3
                     : 0;
}
}  // namespace

// The kind counts from 1 and must have a row in both tables, as it is not checked here. In the
// price row, place 1 is the currency and place 2 the amount.
Reinforcement reinforcement(int64_t kind) {
  const auto& price = rules().Reinforce_Consume[kind - 1];
  return {
      .done = reinforcementsDone(kind), .most = worksOf(kind).most, .currency = price[1], .price = price[2]};
}
int64_t reinforcementsLeft(int64_t kind) {
  if (!fight->defence || kind < 1 || kind > rules().Reinforce.size()) return 0;
  // A count below zero is taken as none done, so the rest can't exceed the most: with a most of
  // 10, a count of 3 leaves 7 and a count of -1 leaves 10.
  return math::difference(worksOf(kind).most, std::max<int64_t>(reinforcementsDone(kind), 0));
}
// Adds up steps by their worth, not their number: 3 steps worth 2 and 1 step worth 5 give 11.
// `mostReinforced` weighs the limits in the same way, so the two can be shown as a fraction.
int64_t totalReinforced() {
  int64_t worth = 0;
  for (const auto& row : rules().Reinforce)
    worth = math::sum(worth, math::product(reinforcementsDone(worksIn(row).kind), worksIn(row).worth));
  return worth;
}
int64_t mostReinforced() {
  int64_t worth = 0;
  for (const auto& row : rules().Reinforce)
    worth = math::sum(worth, math::product(worksIn(row).most, worksIn(row).worth));
  return worth;
}

// Returns the phrase key of the first reason that applies, or an empty text if the boss may be
// called. The order decides what the player is told: an ended fight comes before a boss already
// called, then the player's post, and the guild's funds last.
std::string_view whyNoBoss() {
  const auto& price = rules().CallBoss_Consume;
  if (hasEnded()) return "GuardGuildCallBossPanel_Over";
  if (isBossCalled()) return "GuardGuildCallBossPanel_Called";
  if (!contains(rules().Jurisdiction, GuildManager::ownPost())) return "GuardGuildCallBossPanel_Post";
  return price.size() > 1 && GuildManager::funds() < price[1] ? "GuardGuildCallBossPanel_Funds" : "";
}

// Requests

void askForDefence() { send(msg::U2GS_GetGuildGuardInfo{}); }
void enterDefence() {
  send(msg::U2GS_EnterGuildGuardMap{});
  // Notes when the request was sent, not when the server let the player in.
  state->enterTime = timer::time();
}
void callDefenceBoss() {
  send(msg::U2GS_GuildGuardCallBoss{}, until([] { return currentDefence().m_is_call_boss; }));
}
void reinforceBuildings(int64_t kind) { send(msg::U2GS_GuildGuardJiaGu{.m_type = kind}, each); }

// The server

namespace {

void GS2U_GetGuildGuardInfo(const msg::GS2U_GetGuildGuardInfo& reply) {
  state->nextOpenTime = reply.m_next_ac_time;
  redraw();
}

void GS2U_GuildGuardCallBossRet(const msg::GS2U_GuildGuardCallBossRet& reply) {
  // On a refusal the panel stays open, so the player can try again.
  if (refused(reply.m_err_code)) return;
  GuildDefenceBossPanel.Close();
  if (GuildDefenceBattlePanel.isThere())
    GameSceneManager::ShowTextTips(phrase("GuardGuildBattleUI_BossComes"), 3);
}
void GS2U_GuildGuardJiaGuRet(const msg::GS2U_GuildGuardJiaGuRet& reply) {
  if (refused(reply.m_err_code)) return;
  // The kind is taken from the request that was sent, and the text tells the strength from that
  // kind's table row. Without such a request the text is left out, but the panels are still
  // redrawn.
  if (auto step = asked<msg::U2GS_GuildGuardJiaGu>())
    say("GuildDefense_Desc5", worksOf(step->m_type).strength);
  redraw();
}

void GS2U_GuildGuardInfoSync(const msg::GS2U_GuildGuardInfoSync& news) {
  fight->defence = news.m_info;
  redraw();
}
void GS2U_GuildGuardInfo_Update(const msg::GS2U_GuildGuardInfo_Update& news) {
  using Info = msg::Defence;
  // Indexes start at 2: index 2 sets `m_is_call_boss`, 3 the kills, and 8, the last,
  // `m_jiagu_times3`. Others, such as 1 or 9, are skipped. The list must keep the server's order,
  // or values land in the wrong fields.
  constexpr int64_t first = 2;
  constexpr int64_t Info::* fields[] = {&Info::m_is_call_boss, &Info::m_kill_num,     &Info::m_ac_end_time,
                                        &Info::m_exp,          &Info::m_jiagu_times1, &Info::m_jiagu_times2,
                                        &Info::m_jiagu_times3};
  for (const auto& update : news.m_update_list) {
    if (update.m_index < first || update.m_index >= first + std::ssize(fields)) continue;
    // A single change may come before the full news, so it starts from a default `Defence`. The
    // full news later replaces all of it.
    if (!fight->defence) fight->defence.emplace();
    (*fight->defence).*fields[update.m_index - first] = update.m_value;
  }
  redraw();
}

void GS2U_GuildGuardRankInfo(const msg::GS2U_GuildGuardRankInfo& news) {
  fight->ranks = {news.m_my_rank, news.m_my_damage, news.m_rank_list};
  redraw();
  eventHub::emit(DungeonManager::stageChanged);
}
void GS2U_GuildGuardRankReslutInfo(const msg::GS2U_GuildGuardRankReslutInfo& news) {
  fight->finalRanks = news.m_rank_list;
  redraw();
}
void GS2U_GuildGuardResult(const msg::GS2U_GuildGuardResult& news) {
  // Cleared before the check of the map, because the opening ends for players elsewhere too. The
  // result itself and the countdown are only for those on the map.
  state->isOpen = false;
  if (!isOnMap()) return;
  fight->result = news;
  fight->isEnded = true;
  GuildDefenceCountdownPanel.Open();
}

void GS2U_GuildGuardOpenSync(const msg::GS2U_GuildGuardOpenSync&) {
  if (!PlayerInfo::isInGuild()) return;
  state->isOpen = true;
  // A new opening brings the menu button back, even if it was pressed at the last one.
  state->wasCalled = false;
  // The speech plays only while the menu strip is active and the defence is not yet settled for
  // the player.
  if (!state->isSettled && ScriptCallHost::OnlyFindActiveUIScene(MainMenuManager::MenuStripPanel.name))
    SpeechManager::playSpeech("Sounds/speech/yd_48");
  eventHub::emit(GuildManager::redPoints);
}
void GS2U_GuildGuardAcIsSettle(const msg::GS2U_GuildGuardAcIsSettle& news) {
  state->isSettled = news.m_is_settle;
  eventHub::emit(GuildManager::redPoints);
}

const Handlers handlers{GS2U_GetGuildGuardInfo,     GS2U_GuildGuardCallBossRet,    GS2U_GuildGuardJiaGuRet,
                        GS2U_GuildGuardRankInfo,    GS2U_GuildGuardResult,         GS2U_GuildGuardInfoSync,
                        GS2U_GuildGuardInfo_Update, GS2U_GuildGuardRankReslutInfo, GS2U_GuildGuardOpenSync,
                        GS2U_GuildGuardAcIsSettle};

// Called as the map and its fight go on.

void openBattlePanel(int64_t /*map*/) { GuildDefenceBattlePanel.Open(); }
void rememberBuilding(int64_t monsterId, int64_t id64) {
  // Keyed by the monster's id, so news of the same monster replaces the old building id and does
  // not add a second row.
  fight->buildings[monsterId] = id64;
  // The host may tell of buildings before it tells that the player has arrived.
  if (!GuildDefenceBattlePanel.isThere()) openBattlePanel(mapID);
  redraw();
}

void GS2U_MonsterTotalWave(int64_t count) {
  fight->waves.total = count;
  redraw();
}
void GS2U_dungeons_round(int64_t count) {
  // The number is stored even when the panel is not there, so that a panel opened later shows the
  // right wave; only the tip depends on the panel.
  fight->waves.now = count;
  redraw();
  if (GuildDefenceBattlePanel.isThere())
    GameSceneManager::ShowTextTips(phrase("GuardGuildBattleUI_Strike", fight->waves.now), 3);
}
void GS2U_MonsterDeadWave(int64_t count) {
  if (count <= 0 || !GuildDefenceBattlePanel.isThere()) return;
  // `count` waves are dead, so the row of wave `count + 1` tells when the next one comes. After
  // the last wave there is no row, and no countdown is shown.
  auto next = MapMonsterData.Get(key(mapID, count + 1, 1));
  if (!next) return;
  // The table counts in milliseconds and the division drops the rest: 15000 gives 15 seconds,
  // while 1999 gives 1, which is too short for a tip.
  if (const int64_t seconds = next->BornTrigger[1] / 1000; seconds > 1)
    BattleUIManager::PopCountDownTip(phrase("{0}秒后刷新下波怪物"), double(seconds));
}

// The wave functions are named like message handlers but are called through this rule, so they are
// not listed in `handlers`. The panel can open both from `entered` and from `rememberBuilding`,
// whichever comes first.
const MapRule maps{
    {.ais = {MapAi::guildDefence},
     .entered = openBattlePanel,
     .waves = GS2U_MonsterTotalWave,
     .waveOver = GS2U_dungeons_round,
     .nextWave = GS2U_MonsterDeadWave}};

}  // namespace
}  // namespace GuildDefenceManager

namespace GuardGuildActivityManager = GuildDefenceManager;  // its name outside the layer
// The quoted names are those by which code outside the layer finds these functions, so they must
// stay even if the functions are renamed.
MODULE(
    "manager/GuardGuildActivityManager", GuardGuildActivityManager,
    knownAs("InitBuildMonster", rememberBuilding), knownAs("EnterTime", enteredAt),
    knownAs("OpenMainPanel", openScreen))

}  // namespace layer
