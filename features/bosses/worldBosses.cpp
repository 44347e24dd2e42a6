/*
 * Keeps what the server tells about the world bosses and shows a menu button around the hours at
 * which they come. A reply fills `bosses` anew, later results mark single ones as dead, and
 * noteDead() notes the time once none is left alive. The button's text weighs that time against
 * the timetable. The ranking is kept apart from this: each message replaces it whole, and the
 * player's own figures are cleared when helping ends.
 */
#include <cmath>

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/timeText.h"
#include "features/arenas/battlefield/BattlefieldManager.h"
#include "features/assistant/AssistantJob.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/guild/help/SOSManager.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/FunctionFore.h"
#include "shared/activities/OpenWindow.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using ScriptCallHost::phrase;

// World bosses come four times a day. Players are ranked by how much they hurt one.
namespace BossHuntManager {
namespace {

AccountState<std::map<int64_t, WorldBossState>> bosses;  // by map
AccountState<double> beatenAt;                           // when the player heard that all of them are dead
MapState<msg::GS2U_BossWorldRankInfo> ranking;

// The button stands on the main menu from 5 minutes before the bosses come until 10 minutes after.
constexpr int64_t secondsBefore = 300, secondsAfter = 600;
List<OpenWindow::Hours> todaysHours() {
  List<OpenWindow::Hours> all;
  // The rows are numbered from 1 without gaps, as the loop ends at the first missing number. A
  // TimeStart of 43200 gives the hours from 42900 to 43800.
  for (int64_t number = 1; auto row = FunctionForeData.Get(key(worldBossGate.functionId, number)); ++number)
    all.push_back({row->TimeStart - secondsBefore, row->TimeStart + secondsAfter});
  return all;
}
const OpenWindow window{
    {.functionId = worldBossGate.functionId, .switchId = worldBossGate.switchId, .today = todaysHours}};

std::string untilTheyCome() {
  auto turn = turnAt(timer::timeOfDay(), window.today());
  // toStart counts to the start of the button's hours, which is earlier than the bosses by
  // secondsBefore. When the button has stood for 100 seconds, toStart is -100 and `left` is 200.
  const int64_t left = turn ? turn->toStart + secondsBefore : 0;
  if (left > 0) return timer::minutesSeconds(double(left));
  // If `left` is -120, the bosses came 120 seconds ago, and the sum is the moment they came. Only
  // a beatenAt after that moment belongs to this round; an earlier one is from a round before.
  const bool areBeaten = *beatenAt > timer::time() + double(left);  // left is below 0: they have come
  return phrase(areBeaten ? "WorldBossPage_Dead" : "WorldBossBtn_Here");
}
const MainMenuEntry entry{
    {.name = "WorldBossBtn",
     .gate = worldBossGate,
     .area = MainMenuEntry::strip,
     .shows = [] { return BattlefieldManager::gate.isOpen() && window.isOpen(); },
     .red = [] { return isRed(WorldBoss); },
     .says = untilTheyCome}};

// Numbers missing from a short list count as 0.
void setWorldBossRuns(const List<int64_t>& left) {
  setRuns(ofWorldBosses, {left.empty() ? 0 : left[0], left.size() < 2 ? 0 : left[1]});
}

// What the server tells

void noteDead() {
  const bool all = std::ranges::all_of(*bosses, [](const auto& boss) { return boss.second.m_is_dead; });
  // all_of() is true for an empty map as well, so without the second check a reply that names no
  // boss would count as a victory.
  if (all && !bosses->empty()) *beatenAt = timer::time();
}
void GS2U_GetBossWorldInfoResult(const msg::GS2U_GetBossWorldInfoResult& reply) {
  // The reply stands for the whole list, so maps it doesn't name are forgotten.
  bosses->clear();
  for (const auto& boss : reply.m_info) bosses->emplace(boss.m_map_id, boss);
  noteDead();
  setWorldBossRuns(reply.m_gets);
}
void GS2U_BossWorldRankInfo(const msg::GS2U_BossWorldRankInfo& news) {
  *ranking = news;
  eventHub::emit(changed);
}
void GS2U_BossWorldResult(const msg::GS2U_BossWorldResult& end) {
  // The result may concern a map that no reply has named yet. Then there is nothing to mark, but
  // the runs, the panel and the job still follow.
  if (auto boss = bosses->find(end.m_map_id); boss != bosses->end()) {
    boss->second.m_is_dead = true;
    noteDead();
  }
  setWorldBossRuns(end.m_gets);
  WorldBossRewardPanel.Open(end);
  JobRunner::worldBossEnded();
}

// The player reads that a boss recovers once nobody hurts it any more.
void GS2U_BossWorldHurtNotice(const msg::GS2U_BossWorldHurtNotice& news) {
  const auto& recovery = WildBossNewData.Get(DungeonManager::map().id).orEmpty().AutoHP;
  // Only a hurt time that has already passed leads to a notice: a difference of 0.2 is rounded up
  // to 1 and goes on, while -0.5 becomes 0 and ends here. The size check guards the three columns
  // read next.
  if (std::ceil(timer::time() - double(news.m_hurt_time)) <= 0 || recovery.size() < 3) return;
  const auto [other, seconds, number] = columns<3>(recovery);
  CommonUI::showBattleTip(phrase("WorldBoss_Notice", number), double(seconds));
}

const Handlers handlers{
    GS2U_GetBossWorldInfoResult, GS2U_BossWorldRankInfo, GS2U_BossWorldResult, GS2U_BossWorldHurtNotice};

// Once the player no longer helps somebody else, their own place and damage start anew.
const EventHandler help{SOSManager::helpChanged, [](const Value& helps) {
                          if (helps.truth()) return;
                          // Only the player's own figures are cleared; the rest of the ranking
                          // stays until the next message.
                          ranking->m_my_rank = ranking->m_my_damage = 0;
                          eventHub::emit(changed);
                        }};

const MapRule maps{{.ais = {MapAi::worldBoss}, .entered = [](int64_t) {
                      WorldBossRankPanel.Open();
                      goToTarget();
                    }}};

}  // namespace

// Finds nothing for a map that the last reply didn't name.
LookupResult<WorldBossState> worldBossOn(int64_t mapId) { return lookUp(*bosses, mapId); }
const msg::GS2U_BossWorldRankInfo& worldBossRanks() { return *ranking; }

void askWorldBosses() { send(msg::U2GS_GetBossWorldInfo{}); }
void enterWorldBoss(int64_t mapId, int64_t bossId) {
  // The target must be set before the player enters, because the map rule above calls goToTarget()
  // on arrival.
  setTarget(bossId);
  send(msg::U2GS_EnterBossWorld{mapId});
}

}  // namespace BossHuntManager
}  // namespace layer
