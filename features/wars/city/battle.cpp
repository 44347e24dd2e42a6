/*
 * Follows the battle on the player's map and keeps its result. On arrival one message sets the
 * whole standing, and later ones each change a part of it; nearly all end in the event on which
 * the battle's screens redraw. News of gates and pillars may come before the scene is loaded, so
 * both the news and the arrival on the map try to show them. At the end the settlement is
 * requested, and its reply either halts the player on the map or puts a call to the report on the
 * main menu.
 */
#include "config/MapAi.h"
#include "config/nameOfMap.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/str.h"
#include "features/companions/PetManager.h"
#include "features/wars/city/DragonCityManagerPrivate.h"
#include "host/GameSceneManager.h"
#include "host/GuildContests.h"
#include "host/LocalPlayer.h"
#include "host/Notices.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "schema/MonsterInfo.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/notices/say.h"
#include "shared/player/Talents.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DragonCityManager {
namespace {

MapState<Battle> state;

struct Outcome {
  King king;
  msg::GS2U_ManorGetSettleAccountRet last;
};
// Kept for the account and not with the battle, because the king and the last result are wanted
// after the player has left the map.
AccountState<Outcome> outcome;

bool isThere() { return DungeonManager::map().ai == MapAi::dragonCityWar; }
void redraw() { eventHub::emit(battleChanged); }

}  // namespace

const Battle& battle() { return *state; }
// The map is sorted by monster id, so the first match is the lowest: with gate 11 down and gate 12
// at 40 percent the answer is 12. Once no gate stands, it is the pillar with the lowest id.
int64_t nextTarget() {
  for (const auto& [id, gate] : battle().gates)
    if (gate.life && !gate.isDown) return id;
  return battle().pillars.empty() ? 0 : battle().pillars.begin()->first;
}
const King& king() { return outcome->king; }
const msg::GS2U_ManorGetSettleAccountRet& lastResult() { return outcome->last; }

void askForBestFighters() { send(msg::U2GS_GetManorSocreSampleRank{}); }
void inspire(int64_t kind) {
  // Both kinds are counted together, so the request can be followed whichever was bought: 2 and 1
  // make 3, and the next sync makes it 4.
  constexpr auto taken = [] { return battle().inspired[0] + battle().inspired[1]; };
  send(msg::U2GS_ManorInspire{.m_id = kind}, until(taken));
}
void boardChariot() { send(msg::U2GS_ManorWarChariots{}); }
void leaveChariot() { send(msg::U2GS_ManorWarCancelChariots{}); }

namespace {

template <class Pillars>
void setHolders(const Pillars& pillars) {
  for (const auto& pillar : pillars) state->holders[pillar.m_pillar_id] = pillar.m_guild_name;
}
template <class Inspires>
void setInspired(const Inspires& inspires) {
  for (const auto& kind : inspires)
    if (kind.m_id == 1 || kind.m_id == 2) state->inspired[size_t(kind.m_id - 1)] = kind.m_times;
}

void GS2U_EnterManorSyncInfo(const msg::GS2U_EnterManorSyncInfo& all) {
  Battle& battle = *state;
  battle.begins = all.m_battle_start_time;
  battle.ends = all.m_end_time;
  battle.kills = all.m_kill_num;
  // Set directly, so points earned before a return to the map aren't announced as a gain.
  battle.points = all.m_point;
  setHolders(all.m_pillars);
  setInspired(all.m_inspire);
  redraw();
}
void GS2U_ManorKillNumSync(const msg::GS2U_ManorKillNumSync& news) {
  state->kills = news.m_kill_num;
  redraw();
}
void GS2U_ManorPointSync(const msg::GS2U_ManorPointSync& news) {
  // The message carries the total, and the gain is the difference from the stored one: from 120 to
  // 150 shows 30. A total that is equal or lower is stored without a tip.
  const int64_t gain = news.m_point - std::exchange(state->points, news.m_point);
  if (gain > 0) ScriptCallHost::ShowLocalInfoText(phrase("AutoExport2419", gain));
  redraw();
}
void GS2U_ManorPillarSync(const msg::GS2U_ManorPillarSync& news) {
  setHolders(news.m_pillars);
  redraw();
}
void GS2U_ManorScoreRankSample(const msg::GS2U_ManorScoreRankSample& all) {
  auto& best = state->best = all.m_ranks;
  // Fighters without a positive value don't belong among the best. Those left are sorted by rank,
  // and equal ranks keep the order in which the server sent them.
  erase_if(best, [](const auto& fighter) { return fighter.m_value <= 0; });
  std::ranges::stable_sort(best, {}, &msg::GS2U_ManorScoreRankSample::Ranks::m_rank);
  redraw();
}

void GS2U_ManorInspireRet(const msg::GS2U_ManorInspireRet& reply) { refused(reply.m_err_code); }
void GS2U_ManorInspireSync(const msg::GS2U_ManorInspireSync& news) {
  setInspired(news.m_inspire);
  redraw();
}

// Gates and pillars. Those that have fallen aren't built up again.

bool isLoaded() { return ScriptCallHost::GetCurrentSceneMapAI() == MapAi::dragonCityWar; }
void showGate(int64_t id, const GateOrPillar& gate) {
  if (gate.isDown) GameSceneManager::KingOfDragonCityCloseDoorDynamicBlocker(id);
  else GameSceneManager::KingOfDragonCityLoadDoor(id);
}
// For a fall that happens while the player follows the battle. Objects first heard of as fallen
// are only marked, without the voice.
void bringDown(GateOrPillar& object, std::string_view voice) {
  object.isDown = true;
  SFXManager::Play2DSound(voice);
}
void updateGate(const msg::CityObject& news) {
  const auto [known, isNew] = state->gates.try_emplace(news.m_monsterDataID);
  GateOrPillar& gate = known->second;
  gate.life = news.m_hpPercent;
  // True once for each gate: going from 30 to 0 percent plays the voice, and another message with
  // 0 doesn't repeat it, because `isDown` is never taken back.
  const bool falls = news.m_hpPercent <= 0 && !gate.isDown;
  if (falls && isNew) gate.isDown = true;
  else if (falls) bringDown(gate, "Sounds/speech/yd_ldzmen");
  // The scene changes only when a gate is new or falls. Other changes of its life leave the door
  // alone.
  if ((isNew || falls) && isLoaded()) showGate(news.m_monsterDataID, gate);
}
void updatePillar(const msg::CityObject& news) {
  const auto [pillar, isNew] = state->pillars.try_emplace(news.m_monsterDataID);
  pillar->second.life = news.m_hpPercent;
  // Pillars need no change in the scene, so for one that stands, or has been handled as fallen,
  // the new life is all there is to store.
  if (news.m_hpPercent > 0 || pillar->second.isDown) return;
  if (isNew) pillar->second.isDown = true;
  else bringDown(pillar->second, "Sounds/speech/yd_ldzzhu");
}

// A message clears the mark only if it is about the marked object. When the mark moves from A to B
// and B is told first, A's message finds B marked and leaves it.
void updateMarked(const msg::CityObject& news) {
  if (news.m_onFire == 1 && news.m_hpPercent > 0) state->marked = news.m_monsterDataID;
  else if (news.m_monsterDataID == state->marked) state->marked = 0;
}

// Called by the news and on arrival. Whichever comes second finds both conditions met and opens
// the panel.
void showTargets() {
  const bool areTold = !battle().gates.empty() || !battle().pillars.empty();
  if (areTold && isLoaded()) DragonCityTargetsPanel.Open();
}

void GS2U_ManorWarObject(const msg::GS2U_ManorWarObject& news) {
  // Each object's life is taken in before its mark, and the panel opens after both lists, so it
  // never starts empty.
  for (const auto& gate : news.m_door_list) updateGate(gate), updateMarked(gate);
  for (const auto& pillar : news.m_pillar_list) updatePillar(pillar), updateMarked(pillar);
  if (!DragonCityTargetsPanel.isThere()) showTargets();
  redraw();
}

void GS2U_ManorSthDead(const msg::GS2U_ManorSthDead& news) {
  // `pillar` follows `gate` and is 16. Monsters of other types give no tip.
  enum MonsterType : int64_t { gate = 15, pillar };
  constexpr int64_t tip = 21108;
  const int64_t type = MonsterBaseData.Get(news.m_monster_id).orEmpty().MonsterType;
  const std::string name = MonsterInfo::nameOf(news.m_monster_id), map = nameOfMap(news.m_map_data_id);
  if (type == gate) ScriptCallHost::SystemTip(phrase("ManorWar_Door_Text3", map, name), tip);
  if (type == pillar)
    ScriptCallHost::SystemTip(
        phrase("ManorWar_Door_Text4", map, name, str('[', news.m_server_name, ']', news.m_guild_name)), tip);
}

// Chariots. On one the player has its skills, and gets their own ones back when they leave it.

void GS2U_ManorWarChariotsRet(const msg::GS2U_ManorWarChariotsRet& reply) {
  if (refused(reply.m_err_code)) return;
  state->rides = true;
  redraw();
}
void GS2U_ManorWarCancelChariotsRet(const msg::GS2U_ManorWarCancelChariotsRet& reply) {
  // After a refusal the player still rides, so neither the flag nor the skills may change.
  if (refused(reply.m_err_code)) return;
  state->rides = false;
  Talents::showOwnSkills();
  redraw();
  PetManager::rejoinBattle();
}

// The end

void GS2U_ManorActiveEnd(const msg::GS2U_ManorActiveEnd&) { send(msg::U2GS_ManorGetSettleAccount{}); }
void GS2U_ManorGetSettleAccountRet(const msg::GS2U_ManorGetSettleAccountRet& reply) {
  CommonUI::closeExpCountDown();
  King& king = outcome->king;
  // A settlement without a winner leaves the former king in place. Guild and server change
  // together, so that no guild is shown with another one's server, while the player's name is
  // checked by itself.
  if (!reply.m_guild_name.empty()) {
    king.guild = reply.m_guild_name;
    king.server = reply.m_server_name;
  }
  if (!reply.m_player_name.empty()) king.player = reply.m_player_name;
  outcome->last = reply;
  // The result is stored before this, so it is kept for players elsewhere too. What follows would
  // stop them in the middle of something else.
  if (!isThere()) return announceResults();

  DragonCityCountdownPanel.Open();
  LocalPlayer::Stop();
  LocalPlayer::SetAIControl(false);
  GameSceneManager::ReleaseLocalState();
}

const Handlers handlers{
    GS2U_EnterManorSyncInfo,
    GS2U_ManorKillNumSync,
    GS2U_ManorPointSync,
    GS2U_ManorPillarSync,
    GS2U_ManorScoreRankSample,
    GS2U_ManorInspireRet,
    GS2U_ManorInspireSync,
    GS2U_ManorWarObject,
    GS2U_ManorSthDead,
    GS2U_ManorWarChariotsRet,
    GS2U_ManorWarCancelChariotsRet,
    GS2U_ManorActiveEnd,
    GS2U_ManorGetSettleAccountRet};

const MapRule maps{{.ais = {MapAi::dragonCityWar}, .entered = [](int64_t) {
                      GameSceneManager::KingOfDragonCityCreatTeleport();
                      state->rides = false;  // nobody rides on arrival, nor after a lost connection
                      // Gates that were told while the map loaded.
                      for (const auto& [id, gate] : battle().gates) showGate(id, gate);
                      DragonCityBattlePanel.Open();
                      showTargets();
                    }}};

}  // namespace
}  // namespace DragonCityManager
}  // namespace layer
