/*
 * Follows the fight on the current map as the server reports it. News of the state are stored in
 * the map's record, stop pending countdowns, and then announce the start, run the map rule's hook
 * for the fight, or announce the end. News of waves set the host's counters and call the hooks
 * that the rule for the map's AI may have. The stage of the rewards is kept in the same record,
 * and events tell the screens about changes.
 */
#include "config/MapAi.h"
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/BattleManager.h"
#include "host/BattleUIManager.h"
#include "host/GameSceneManager.h"
#include "host/SceneObjects.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonManager/DungeonManagerPrivate.h"
#include "shared/dungeons/MapRule.h"
#include "shared/notices/say.h"

// How far the fight on the map has come: its start, its waves of monsters and its end.
namespace layer::DungeonManager {
namespace {

// cancelStartCountdown needs both tags, as one timer is started with timer::delay and the other
// with timer::callAt.
constexpr std::string_view startTag = "ShowStartCountDown", quizTag = "ShowXoCountDown";

// Works with the moment of the start, not with a duration, so a delayed call still shows the right
// rest. Once that moment has passed it shows nothing.
void showStartCountdown(double time) {
  if (double left = time - timer::time(); left > 0) BattleUIManager::ShowStartCountDown(left);
}
void popTip(std::string_view text, double seconds) {
  BattleUIManager::DestroyPopTips();
  BattleUIManager::PopCountDownTip(ScriptCallHost::phrase(text), seconds);
}

// A long wait gets a tip first, and the big countdown replaces it shortly before the start. With
// 20 seconds left, the tip counts from 20, and the timer is set for 7.5 seconds before the start,
// 12.5 seconds from now.
void announceQuiz(double time) {
  constexpr double shown = 7;
  const double left = time - timer::time();
  if (left <= shown) {
    BattleUIManager::DestroyPopTips();
    return showStartCountdown(time);
  }
  popTip("{0}秒后答题开始", left);
  timer::callAt(
      timer::timeOfDay(time - shown - 0.5),
      [] {
        BattleUIManager::DestroyPopTips();
        // The player may be on another map by the time this runs, so the AI is read again instead
        // of being captured.
        if (map().ai == MapAi::quiz) BattleUIManager::ShowStartCountDown(shown);
      },
      quizTag);
}

void announceStart(double time) {
  constexpr double shown = 5;
  const double left = time - timer::time();
  if (left <= 0) return;
  switch (map().ai) {
    case MapAi::boneYardTrial:  // these two count down on screens of their own
    case MapAi::godTournament: return;
    case MapAi::quiz: return announceQuiz(time);
    case MapAi::guildDefence:
    // These two get the tip in addition to the late countdown that they share with the duel. With
    // 12 seconds left, the tip counts from 12 and the countdown of 5 follows after 7 seconds.
    case MapAi::demonSquare: popTip("{0}秒后战斗开始", left); [[fallthrough]];
    case MapAi::duel1v1:
      if (left <= shown) return showStartCountdown(time);
      timer::delay(left - shown, [] { BattleUIManager::ShowStartCountDown(shown); }, startTag);
      return;
    default:
      if (map().id != resourceField) return showStartCountdown(time);
      timer::delay(0.1, [=] { showStartCountdown(time); }, startTag);
  }
}

// Here the time is when the player has to leave. The tip appears only if more than a second is
// left and the map's row has a SuccessWait; fightEnded is emitted either way.
void announceEnd(double time) {
  BattleUIManager::ClearLeaveTime();
  auto setting = MapsettingData.Get(map().id);
  const double left = time - timer::time();
  if (left > 1 && setting && setting->SuccessWait > 0) {
    auto leaving = MapRule::of(map().ai).leaving;
    BattleUIManager::PopCountDownTip(leaving ? leaving() : ScriptCallHost::phrase("{0}秒后退出副本"), left);
  }
  eventHub::emit(fightEnded);
}

// The host's test for the demon square comes first and overrides the AI that it reports for the
// scene.
const MapRule::Definition& ruleHere() {
  return MapRule::of(
      GameSceneManager::IsDemonSquareGuid() ? MapAi::demonSquare : ScriptCallHost::GetCurrentSceneMapAI());
}

void setStage(int64_t stage) {
  mutableMap().stage = stage;
  eventHub::emit(stageChanged);
}

}  // namespace

void cancelStartCountdown() {
  timer::cancelDelay(startTag);
  timer::cancelCallAt(quizTag);
}

void GS2U_dungeons_map_state(const msg::GS2U_dungeons_map_state& news) {
  Map& map = mutableMap();
  map.stateTime = news.m_start_time;
  // In these cases only the time is kept: the state stays as it was, and neither countdowns nor
  // events follow.
  if (GameSceneManager::isLocalMode() || map.ai == MapAi::ladderFight) return;
  BattleManager::SetDungeonState(news.m_state);
  // Compares with the old state, so it must come before the new one is stored.
  if (map.state == Map::preparing && news.m_state > Map::preparing) BattleUIManager::HideStartCountDown();
  map.state = news.m_state;
  // Without this, a second message about the preparation would leave two timers running, and a
  // countdown could still appear during the fight.
  cancelStartCountdown();
  // Leaves before the event: dungeonStateChanged isn't emitted for the preparation.
  if (map.state == Map::preparing) return announceStart(static_cast<double>(news.m_start_time));
  if (auto fights = MapRule::of(map.ai).fights; fights && map.state == Map::fighting) fights();
  if (map.state == Map::ended) announceEnd(static_cast<double>(news.m_start_time));
  eventHub::emit(dungeonStateChanged, Value::object(news));
}

void GS2U_MonsterTotalWave(const msg::GS2U_MonsterTotalWave& news) {
  GameSceneManager::SetTotalWave(news.m_wave);
  // Waves count from 1, except in local mode, which begins at 0.
  GameSceneManager::SetCurWave(GameSceneManager::isLocalMode() ? 0 : 1);
  if (auto waves = ruleHere().waves) guarded([&] { waves(news.m_wave); });
}
void GS2U_dungeons_round(const msg::GS2U_dungeons_round& news) {
  // The hook runs before the host's counter moves on, so it can still read the previous wave
  // there.
  if (auto over = ruleHere().waveOver) guarded([&] { over(news.m_round_index); });
  GameSceneManager::SetCurWave(news.m_round_index);
}
void GS2U_CopyMapAwardList(const msg::GS2U_CopyMapAwardList& news) {
  List<GameSceneManager::Drop> coins, chests;
  for (const auto& coin : news.m_coinList) coins.push_back({coin.m_type, coin.m_amount});
  for (const auto& item : news.m_itemList) chests.push_back({item.m_itemID, item.m_count});
  GameSceneManager::CopyMapAwardList(coins, chests, news.m_objectID);
}

// The host calls this when a wave is over, and so the next one can be announced.
void GS2U_MonsterDeadWave(int64_t waves) {
  if (auto next = MapRule::of(ScriptCallHost::GetCurrentSceneMapAI()).nextWave) next(waves);
}

void GS2U_StageAwardNowStage(const msg::GS2U_StageAwardNowStage& news) { setStage(news.m_stage); }
void takeStageReward(int64_t stage) { send(msg::U2GS_GetStageAward{.m_stage = stage}); }
void GS2U_GetStageAwardRet(const msg::GS2U_GetStageAwardRet& reply) {
  // After a refusal the stage stays as it was, and no event is emitted.
  if (refused(reply.m_err_code)) return;
  setStage(reply.m_stage);
}

}  // namespace layer::DungeonManager
