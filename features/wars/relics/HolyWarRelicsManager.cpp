/*
 * Holds the state of the relic floors, leads the player to a boss across them, and tells when the
 * altar is fought for. The server's messages fill limits, floors and damage, and each handler then
 * emits `changed` for the screens. To lead the player, leadTo() stores the target and either walks
 * at once or asks to enter; from then on each arrival on a floor calls walkOn() after a short
 * delay, until the boss is reached or the player stops. The needs of a floor are checked in
 * enter(), not in leadTo().
 */
#include "features/wars/relics/HolyWarRelicsManager.h"

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timeText.h"
#include "features/guild/help/SOSManager.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/relics/HolyWarRelicsManagerPrivate.h"
#include "host/BattleManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/BossHuntManager.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "screens/numberWords.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/BossList.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/FindWayManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupTextParam2, ScriptCallHost::phrase;

namespace HolyWarRelicsManager {
namespace {

struct State {
  int64_t curse = 0, rewards = 0;
  bool isTold = false;  // the server has told the curse
  msg::RelicFloors floors;
  int64_t walks = 0;                   // the number of the last walk: earlier ones end without effect
  std::optional<RelicsVisit> watched;  // a boss that the player watches, and that has come back
};
AccountState<State> state;
WayState<std::optional<RelicsVisit>> target;  // the boss that the player is led to
MapState<msg::DamageRanks> damage;

bool isHere() { return DungeonManager::map().ai == MapAi::holyWarRelics; }

// The setup's numbers: at place 0 the most rewards a day, at 1 the most curse, and at 2 how many seconds
// ahead the fight for the altar is announced.
int64_t globalParameter(int64_t place) {
  // A number that is missing counts as 0. Then isRed() stays false, as nothing is below the limit,
  // and no fight for the altar is announced.
  const auto& all = GetGlobalSetupTextParam2("HolyWar_GlobalParam");
  return !all.empty() && place < all[0].size() ? all[0][place] : 0;
}
LocalPlayer::Place placeFromSetup(std::string_view key) {
  const auto& all = GetGlobalSetupTextParam2(key);
  if (all.empty() || all[0].size() < 2) return {};
  return {double(all[0][0]), double(all[0][1])};
}

}  // namespace

Limits limits() { return {state->rewards, globalParameter(0), state->curse, globalParameter(1)}; }

// Floors

bool Need::isMet() const {
  // A need of any other kind is never met, and so closes its whole group.
  if (kind == level) return value <= PlayerInfo::me().level;
  return kind == careerStage && value <= CareerStageManager::currentStage();
}
Needs needsOf(int64_t mapId) {
  Needs needs;
  // Rows with the same group number must be met together, while the groups are alternatives. Level
  // 300 and stage 4 in group 1 with level 400 in group 2 mean: both of the first, or level 400
  // alone. A map without a row gives no needs.
  for (const auto& need : HolyWarRelicData.Get(mapId).orEmpty().Consume) {
    const auto [group, kind, value] = columns<3>(need);
    needs[group].push_back({Need::Kind(kind), value});
  }
  return needs;
}
bool areMet(const Needs& needs) {
  return needs.empty() || std::ranges::any_of(needs, [](const auto& group) {
           return std::ranges::all_of(group.second, &Need::isMet);
         });
}

std::string needsText(int64_t mapId) {
  const Needs needs = needsOf(mapId);
  if (needs.empty()) return phrase("SZYJText8");
  std::string all;
  for (const auto& [group, together] : needs) {
    if (!all.empty()) all += phrase("SZYJText6");
    for (const Need& need : together) {
      // Comparing addresses finds the first need of the group, which gets no joining word before
      // it. This works because the loop goes by reference.
      if (&need != &together[0]) all += phrase("SZYJText5");
      const std::string text = need.kind == Need::level ? MaxLevelManager::levelText(need.value)
                               : need.kind == Need::careerStage
                                   ? phrase("SZYJText7", numberWords::chineseNumeral(need.value))
                                   : "";
      // Each need has its own colour, so a group that is half met shows green beside red.
      all += (need.isMet() ? Markup::inGreen : Markup::inRed)(text);
    }
  }
  return all;
}

// Bosses

namespace {

void sortBosses() {  // by their numbers in the table; those that it lacks come last
  std::unordered_map<int64_t, int64_t> places;
  // If several floors list the same boss, the number from the last of them counts.
  for (const auto& floor : HolyWarRelicData.rows())
    for (const auto& [number, boss] : rowsOf<2>(floor.BossBorn)) places[boss] = number;
  // The boss id settles equal places, and orders those that the table lacks. With boss 30 at place
  // 2, boss 10 at place 1 and boss 99 in no row, the order is 10, 30, 99.
  std::ranges::stable_sort(state->floors.m_boss_list, {}, [&](const msg::RelicBoss& boss) {
    const auto place = lookUp(places, boss.m_boss_id);
    return std::pair(place ? *place : INT64_MAX, boss.m_boss_id);
  });
}

}  // namespace

const msg::RelicFloors& floors() { return state->floors; }
const msg::DamageRanks& ranks() { return *damage; }

List<msg::RelicBoss> bossesOn(int64_t mapId) {
  List<msg::RelicBoss> bosses;
  for (const auto& boss : floors().m_boss_list)
    if (boss.m_map_data_id == mapId) bosses.push_back(boss);
  // Until the server has told of bosses on this floor, the table supplies them, with nothing but
  // map and id filled in.
  if (!bosses.empty()) return bosses;
  for (const auto& [number, boss] : rowsOf<2>(HolyWarRelicData.Get(mapId).orEmpty().BossBorn))
    bosses.push_back({.m_map_data_id = mapId, .m_boss_id = boss});
  return bosses;
}
LocalPlayer::Place placeOf(int64_t mapId, int64_t bossId) {
  LocalPlayer::Place place;
  for (const auto& [number, boss, x, y] : rowsOf<4>(HolyWarRelicData.Get(mapId).orEmpty().BossBorn))
    if (boss == bossId) place = {double(x), double(y)};
  return place;
}
std::string stateText(const msg::RelicBoss& boss) {
  // The server gives a moment, the text needs the seconds left: back at 1000 and now 940 makes 60.
  // The difference is negative once the moment has passed.
  return BossList::respawnText(double(boss.m_revive_time) - timer::time());
}

// The way to a boss

namespace {

constexpr std::string_view walkOnTag = "HolyWarRelics_EnterMapResult";

// If the player stops, the way ends. It goes on if the next walk has begun, or
// a gate took them to the next floor.
void walk(LocalPlayer::Place place, bool isLast) {
  // The number goes up while the callback is built, before WalkTo() runs. If walk 5 interrupts
  // walk 4, the callback of 4 finds 5 in the state and leaves the target alone.
  LocalPlayer::WalkTo(
      place, [isLast, floor = DungeonManager::map().id, number = ++state->walks](bool arrived) {
        // Not arriving counts as a stop only on the same floor, since a gate also cuts a walk
        // short. A walk that does reach the gate keeps the target too, for the next floor.
        const bool isStopped = !arrived && DungeonManager::map().id == floor;
        if (number == state->walks && (isLast || isStopped)) target->reset();
      });
}
// Walks to the boss, if it is on this floor, else to the gate towards it. Deeper floors have higher ids.
void walkOn() {
  // The delay may run out after the way has ended or the player has left the floors.
  if (!*target || !isHere()) return;
  const auto [map, boss] = **target;
  const int64_t now = DungeonManager::map().id;
  // Each call covers one floor. From floor 1 to a boss on floor 3 the player walks to the first
  // gate, and on floor 2 the rule below calls this again, until `now` equals `map`.
  if (now == map) walk(placeOf(map, boss), true);
  else walk(placeFromSetup(now < map ? "HolyWarTeleport1" : "HolyWarTeleport2"), false);
}

const MapRule rule{{.ais = {MapAi::holyWarRelics}, .entered = [](int64_t map) {
                      SOSManager::tellRewardState(map);
                      HolyWarRelicsFightPanel.Open();
                      HolyWarRelicsLimitsPanel.Open();
                      // Whoever changes floors again before the delay is over must not get two
                      // walks.
                      timer::cancelDelay(walkOnTag);
                      timer::delay(2, walkOn, walkOnTag);
                    }}};

bool isOfRelics(const msg::GS2U_RequestEnterMapResult& reply) {  // refusals don't always name the map
  return !reply.m_mapDataID || MapsettingData.Get(reply.m_mapDataID).orEmpty().MapAi == MapAi::holyWarRelics;
}

}  // namespace

void leadTo(int64_t mapId, int64_t bossId) {
  FindWayManager::continueOnArrival({.mapId = mapId});  // a refusal of another map doesn't end the way
  *target = {mapId, bossId};
  // The target has to be set by now: walkOn() reads it here, or after the arrival if the player
  // must enter first.
  if (isHere()) walkOn();
  else send(msg::U2GS_EnterHolyWar{mapId}, when<isOfRelics>(), {.otherwise = FindWayManager::clearHere});
}
void enter(int64_t mapId, int64_t bossId) {
  // The row is checked on its own because a map without one has no needs, which areMet() takes as
  // met.
  if (!HolyWarRelicData.Get(mapId) || !areMet(needsOf(mapId))) return say("SZYJText49");
  if (!DungeonManager::canEnterMapOrSays(mapId)) return;
  // Without a boss the player just enters, and no target is set.
  if (bossId) {
    if (isHere()) WorldServerManager::panel.Close();  // so that the player sees where they walk
    leadTo(mapId, bossId);
  } else {
    send(msg::U2GS_EnterHolyWar{mapId});
  }
}

// The altar and the curse

std::optional<OpenWindow::Hours> altarHours(int64_t second) {
  constexpr int64_t day = 86400;
  std::optional<OpenWindow::Hours> tomorrow;
  for (const auto& [start, end] : rowsOf<2>(GetGlobalSetupTextParam2("HolyWar_AltarFightTime"))) {
    // The first fight that hasn't ended is taken, even if it is under way, so the setup must list
    // them by time. With 36000 to 37800 and 72000 to 73800, second 36500 gives the first and 40000
    // the second. At 80000 both are over, and tomorrow's first is 122400 to 124200.
    if (end > second) return OpenWindow::Hours{start, end};
    if (!tomorrow) tomorrow = {start + day, end + day};
  }
  return tomorrow;
}
int64_t secondsToAltarFight() {
  const int64_t now = timer::timeOfDay();
  const auto hours = altarHours(now);
  const int64_t left = hours ? hours->start - now : 0;
  // 0 stands for nothing to announce: no fight, one too far off, or one that has begun. If fights
  // are announced 600 seconds ahead and one starts at 72000, then 71500 gives 500, while 71000 and
  // 72100 give 0.
  return left <= globalParameter(2) ? std::max<int64_t>(0, left) : 0;
}
void walkToAltar() { LocalPlayer::MoveTo(placeFromSetup("HolyWarAltar")); }
std::string curseResetTimes() {
  const auto& all = GetGlobalSetupTextParam2("HolyWar_CurseRefTime");
  std::string text;
  if (!all.empty())
    for (int64_t second : all[0]) text += (text.empty() ? "" : ",") + timer::clockText(double(second));
  return text;
}

// What others show of it

namespace {

bool isRed() {
  const Limits now = limits();
  // Reaching either limit is enough to put the red point out.
  return now.curse < now.mostCurse && now.rewards < now.mostRewards;
}
const FeatureTab tab{
    WorldServerManager::panel,
    WorldServerManager::relics,
    {.name = "HolyWarRelicsPanel_Tab",
     .show = [](int64_t map, int64_t boss) { HolyWarRelicsPanel.Open({map, boss}); },
     .hide = [] { HolyWarRelicsPanel.Hide(); },
     .shows = isOpen,
     .redPoint = isRed}};

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) {
                        WorldServerManager::jumpTo(WorldServerManager::relics, isOpen(), to.back);
                      }};

void openPanel(int64_t mapId, int64_t bossId) {
  WorldServerManager::openScreen(WorldServerManager::relics, mapId, bossId);
}

const MainMenuEntry watched{
    {.name = "HolyWarRelicsLookedBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return state->watched.has_value(); },
     .press =
         [] {
           // Emptied before the screen opens, so the button goes with the press. Reading the value
           // relies on `.shows`, which hides the button while there is none.
           const RelicsVisit boss = *std::exchange(state->watched, {});
           WorldServerManager::openScreen(WorldServerManager::relics, boss.mapId, boss.bossId);
         },
     .textKey = "MainMenu_BossIsBack"}};

}  // namespace

void showWatchedBoss(const msg::GS2U_DemonRefreshNotice& news) {
  // One boss is kept at a time; a later notice replaces it.
  state->watched = {news.m_mapDataID, news.m_bossID};
}

// The server

namespace {

void GS2U_HolyWarLimitSync(const msg::GS2U_HolyWarLimitSync& news) {
  // Must be taken before the new curse is stored. From 40 to 55 the player reads 15, while a fall
  // back to 0 is silent. The first news after login is a total and no gain, hence isTold.
  const int64_t gain = news.m_curse - state->curse;
  if (state->isTold && isHere() && gain > 0) say("SZYJText62", gain);
  state->isTold = true;
  state->curse = news.m_curse;
  state->rewards = news.m_times;
  // Comes after the limits are stored, so that limits() already gives the new numbers.
  if (isHere()) SOSManager::tellRewardState(DungeonManager::map().id);
  eventHub::emit(changed);
}

template <class Record, class Key>
void merge(List<Record>& all, const List<Record>& news, Key key) {
  // A known record is replaced whole, a new one goes to the end, and none is removed. Records that
  // are gone disappear only with a full GS2U_HolyWarInfoSync.
  for (const Record& record : news) {
    const auto known = lookUp(all, std::invoke(key, record), key);
    if (!known) all.push_back(record);
    else *known = record;
  }
}
void takeAltars(List<msg::RelicAltar> altars) {
  const auto& servers = ServerValueManager::info();
  // Since servers merged, players may know their own by another number than the one that is told.
  for (auto& altar : altars)
    if (altar.m_server_id == servers.homeServerId) altar.m_server_id = servers.loginServerId;
  merge(state->floors.m_chancel_list, altars, &msg::RelicAltar::m_map_data_id);
  // The first altar in the list decides for the battle. While no altar is known, the battle keeps
  // what it was told before.
  if (const auto& all = state->floors.m_chancel_list; !all.empty())
    BattleManager::SetAltarContested(all[0].m_state == 1);
}

void GS2U_HolyWarInfoSync(const msg::GS2U_HolyWarInfoSync& all) {
  // The altars are left out here and start empty, because takeAltars() must first put in the
  // server number that the player knows.
  state->floors = {all.m_boss_list, all.m_box_list};
  sortBosses();
  takeAltars(all.m_chancel_list);
  eventHub::emit(changed);
}

void GS2U_HolyWarInfoUpdate(const msg::GS2U_HolyWarInfoUpdate& news) {
  // Bosses and boxes are told apart by floor and id together, so the same id on two floors makes
  // two records.
  merge(state->floors.m_boss_list, news.m_boss_list, [](const msg::RelicBoss& boss) {
    return std::pair(boss.m_map_data_id, boss.m_boss_id);
  });
  // Needed again, as merge() puts new bosses at the end.
  sortBosses();
  merge(state->floors.m_box_list, news.m_box_list, [](const msg::RelicBox& box) {
    return std::pair(box.m_map_data_id, box.m_box_id);
  });
  takeAltars(news.m_chancel_list);
  eventHub::emit(changed);
}

void GS2U_HolyWarRankSync(const msg::GS2U_HolyWarRankSync& all) {
  *damage = all;
  eventHub::emit(changed);
}

// While the player helps somebody, their damage counts for that one, and not as their own afterwards.
const EventHandler helps{SOSManager::helpChanged, [] {
                           // Only the player's own rank and damage are cleared; the rest of the
                           // ranking stays until the server sends a new one.
                           if (!SOSManager::isAwayToHelp()) damage->m_rank = damage->m_damage = 0;
                           eventHub::emit(changed);
                         }};

const Handlers handlers{
    GS2U_HolyWarLimitSync, GS2U_HolyWarInfoSync, GS2U_HolyWarInfoUpdate, GS2U_HolyWarRankSync};

}  // namespace
}  // namespace HolyWarRelicsManager

MODULE("manager/HolyWarRelicsManager", HolyWarRelicsManager, isOpen, openPanel)

}  // namespace layer
