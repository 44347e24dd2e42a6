/*
 * Answers calls for activities without an engine behind them. Most methods just write their name
 * and arguments down with noteRequest(), so a call leaves a line of text and has no other effect
 * here. Teleport() goes on to LocalPlayer::FlyTo(). OnCarrier() and the convoy reward message go
 * the other way, back into the escort feature through callFeature().
 */
#include "host/Activities.h"

#include "core/Module.h"
#include "core/message.h"
#include "core/str.h"
#include "headless/GameStates.h"
#include "host/GameSceneManager.h"
#include "schema/EscortManager.h"

namespace layer {

using headless::noteRequest;

namespace {

void GS2U_ConvoyAward(const msg::GS2U_ConvoyAward& reward) {
  callFeature("FourSeaEscortManager.ShowCompleteRewardNotice", {Value::object(reward)});
}
const Handlers handlers{GS2U_ConvoyAward};

}  // namespace

void GameSceneManager::ActiveTrigger(int64_t triggerId) { noteRequest(str("ActiveTrigger ", triggerId)); }
void GameSceneManager::YanmoGuideRobotAddBuff(int64_t buffId) {
  noteRequest(str("YanmoGuideRobotAddBuff ", buffId));
}
void GameSceneManager::Teleport(const LocalPlayer::Place& place) { LocalPlayer::FlyTo(place); }
void GameSceneManager::ResetBlockState(std::string_view name) { noteRequest(str("ResetBlockState ", name)); }
void GameSceneManager::CloseOrOpenBlock(std::string_view name, bool closes) {
  noteRequest(str("CloseOrOpenBlock ", name, " ", closes));
}
void GameSceneManager::LoadXoEffect(bool firstIsRight) { noteRequest(str("LoadXoEffect ", firstIsRight)); }

void BattleManager::CreateGuidePlayer(int64_t index) { noteRequest(str("CreateGuidePlayer ", index)); }

void LocalPlayer::AddLocalBuff(int64_t buffId) { noteRequest(str("AddLocalBuff ", buffId)); }
void LocalPlayer::OnCarrier() {
  // The feature is told the same status, 0, on each call, as this method has no other to report.
  constexpr int64_t rides = 0;
  callFeature("FourSeaEscortManager.ConvoyBattleStatus", {rides});
}

}  // namespace layer
