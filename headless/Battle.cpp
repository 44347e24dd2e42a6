/*
 * Plays the part of the engine's fight. Callers change one Fight per account through startFight(),
 * setFighter(), killPlayer(), revivePlayer() and killMonster(), and apart from startFight() these
 * then tell the layer with callByPath(). The layer reads the same Fight back through
 * BattleManager. Requests that concern the display are mostly written down with noteRequest(), but
 * the countdown tips and the bone yard's map open screens.
 */
#include "headless/Battle.h"

#include "config/Chains.h"
#include "config/MapAi.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/timer.h"
#include "headless/GameStates.h"
#include "headless/Widgets.h"
#include "host/BattleUIManager.h"
#include "host/Buffs.h"
#include "host/GameSceneManager.h"
#include "host/GuildCamp.h"
#include "host/InputPanel.h"
#include "host/Screens.h"
#include "host/Texts.h"

namespace layer {
namespace headless {
namespace {
AccountState<Fight> state;  // another account has a fight of its own
}  // namespace

Fight& fight() { return *state; }
// Just the fields set here start afresh. The boss, the merge times, the last killer, the dungeon
// state and the player's hit points keep their values.
void startFight() {
  state->playerIsDead = false;
  constexpr double longest = 600;
  // The time is read once, so both limits rest on the same moment: a fight begun at 50 ends at
  // 650, timeLeft() falls from 600 and TotalCountDown() rises from 0.
  state->since = timer::time();
  state->ends = state->since + longest;
  state->kills = state->gainExp = 0;
  state->inspired.clear();
  state->fighters.clear();
}

void setFighter(const BattleManager::Fighter& fighter) {
  auto& all = state->fighters;
  // The old entry goes first, so an entity stands in the list once, and moves to its end with each
  // change.
  erase_if(all, [&](const auto& other) { return other.entity == fighter.entity; });
  all.push_back(fighter);
  callByPath(
      "HostInfoToScript.OnCharacterHpUpdate",
      std::array<Value, 3>{Value::object(fighter.entity), fighter.life, int64_t{0}});
}

void killPlayer(std::string_view killer) {
  // The fight changes before the call, so a handler that asks isLocalPlayerDead() or killerName()
  // gets the new answer.
  state->playerIsDead = true;
  state->killer = killer;
  callByPath("HostInfoToScript.OnLocalPlayerDead", {});
}
void revivePlayer() {
  state->playerIsDead = false;
  callByPath("HostInfoToScript.OnLocalPlayerRevive", {});
}

void killMonster(int64_t experience) {
  // The sum grows before the layer hears of it: after 2 kills and 100 experience, killMonster(50)
  // reports 3 kills, then 50 gained, then 150 in total.
  state->gainExp += experience;
  callByPath("FBProg.KillMonsterBack", std::array{Value(++state->kills)});
  callByPath("FBProg.KillMonsterExpAddBack", std::array{Value(experience)});
  callByPath("FBProg.OnTotalExpChange", std::array{Value(state->gainExp)});
}

}  // namespace headless

namespace {
constexpr std::string_view countDownTips = "CountDownTips";
}

using headless::fight;
using headless::noteRequest;

void BattleManager::SetDungeonState(int64_t state) { fight().state = state; }
int64_t BattleManager::bossInFight() { return fight().boss; }
void BattleManager::UpdateRewardState(bool isFull) { noteRequest(str("UpdateRewardState ", isFull)); }
void BattleManager::SetCurseFull(bool isFull) { noteRequest(str("SetCurseFull ", isFull)); }
void BattleManager::SetAltarContested(bool is) { noteRequest(str("SetAltarContested ", is)); }
bool BattleManager::isLocalPlayerDead() { return fight().playerIsDead; }
// Death hides playerLife but doesn't change it, so the old value counts again after
// revivePlayer().
double BattleManager::localPlayerLife() { return fight().playerIsDead ? 0 : fight().playerLife; }
bool BattleManager::ForcePushItem() { return fight().forcesPushes; }
std::optional<BattleManager::Inspired> BattleManager::inspired(int64_t playerId) {
  return valueAt(fight().inspired, playerId);
}
int64_t BattleManager::MergeTimes() { return fight().mergeTimes; }
void BattleManager::SetMergeTimes(int64_t runs) { fight().mergeTimes = runs; }
List<BattleManager::Fighter> BattleManager::fighters() { return fight().fighters; }
// Once the fight is past its end, this stays at 0.
double BattleManager::timeLeft() { return std::max(0.0, fight().ends - timer::time()); }
double BattleManager::TotalCountDown() { return timer::time() - fight().since; }
int64_t BattleManager::TotalGainExp() { return fight().gainExp; }
void BattleManager::SetTotalGainExp(int64_t exp) { fight().gainExp = exp; }
double BattleManager::ExpMedicineBuffAddition() {
  constexpr int64_t experience = 301;
  double best = 0;
  // The strongest buff counts, not the sum: values of 5000 and 2000 give 0.5.
  for (const Buff& buff : LocalPlayer::buffs())
    best = std::max(best, double(ScriptCallHost::GetBuffAttrPara(buff.m_buffId, experience)) / 10000);
  return best;
}

void BattleUIManager::ShowStartCountDown(double seconds) { noteRequest(str("ShowStartCountDown ", seconds)); }
void BattleUIManager::HideStartCountDown() { noteRequest("HideStartCountDown"); }
Node BattleUIManager::PopCountDownTip(std::string_view text, double seconds, Callback<> end) {
  UIScene tips = ScriptCallHost::TryOpenUIScene(countDownTips, Chains::backmost);
  Node tip = headless::make("Tip", tips);
  // The handler runs after this method has returned, so it holds its own copies of the tip and the
  // callback. The tip is destroyed first and is already gone when end() runs.
  tip.countDown(text, seconds, Node::Timer::seconds, [tip, end] {
    tip.destroy();
    end();
  });
  return tip;
}
// Closes the whole screen that PopCountDownTip() puts its tips in, not a single tip.
void BattleUIManager::DestroyPopTips() { ScriptCallHost::TryCloseUIScene(countDownTips); }
void BattleUIManager::DeleteYanmoTips() { noteRequest("DeleteYanmoTips"); }
void BattleUIManager::PlayerMoveToFight() { noteRequest("PlayerMoveToFight"); }
void BattleUIManager::HideAutoAttackPanel(bool hides) { noteRequest(str("HideAutoAttackPanel ", hides)); }
void BattleUIManager::ClearLeaveTime() { noteRequest("ClearLeaveTime"); }
void BattleUIManager::SetActiveTime(double seconds) { noteRequest(str("SetActiveTime ", seconds)); }
void BattleUIManager::CloseActiveOpenTime() { noteRequest("CloseActiveOpenTime"); }
void BattleUIManager::RefreshDeadPanel() { noteRequest("RefreshDeadPanel"); }
void BattleUIManager::OpenStormBarragePanel(int64_t, int64_t) { noteRequest("OpenStormBarragePanel"); }
void BattleUIManager::OpenWorldMap(bool opens) {
  noteRequest(str("OpenWorldMap ", opens));
  // The bone yard has a map of its own.
  if (opens && ScriptCallHost::GetCurrentSceneMapAI() == MapAi::boneYardTrial)
    ScriptCallHost::TryOpenUIScene(
        "GhostBuildPanel", Chains::boneyardScreens, "ui/DemonicHuntingPanel/GhostBuildPanel");
}

void InputPanel::setActive(bool shows) { noteRequest(str("input panel ", shows)); }
void InputPanel::SetMountButtonShow(bool shows) { noteRequest(str("mount button ", shows)); }
void InputPanel::ResetMountButton() { noteRequest("ResetMountButton"); }

}  // namespace layer
