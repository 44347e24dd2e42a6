#include "host/GuildCamp.h"

#include "core/str.h"
#include "headless/GameStates.h"
#include "host/BattleManager.h"
#include "host/Setup.h"
#include "host/Walking.h"

namespace layer {

using headless::ask;

namespace ScriptCallHost {

void LoadCampFire(std::string_view effect) { ask(str("LoadCampFire ", effect)); }
void LoadCampBBQLevel(int64_t level, std::string_view effect) {
  ask(str("LoadCampBBQLevel ", level, " ", effect));
}
void RefreshBBQModel(std::string_view model, std::string_view) { ask(str("RefreshBBQModel ", model)); }
void ClearCurCampFire() { ask("ClearCurCampFire"); }
void ClearCurBBQ() { ask("ClearCurBBQ"); }
void SetBonfireTime(int64_t begin, int64_t end) { ask(str("SetBonfireTime ", begin, " ", end)); }

void GuildSceneLoadSetInfo(const std::vector<TakenSeat>& seats) {
  std::string all = "GuildSceneLoadSetInfo";
  for (const TakenSeat& seat : seats) all += str(" ", seat.seat, ":", seat.player1, "+", seat.player2);
  ask(std::move(all));
}
void ClearPlayerSit(int64_t playerId) { ask(str("ClearPlayerSit ", playerId)); }
void StopBonfire() { ask("StopBonfire"); }

int64_t GetBuffAttrPara(int64_t buffId, int64_t attribute) {
  const auto effect = BattleManager::GetBuffEffect(buffId);
  return effect.attribute == attribute ? effect.value : 0;
}

}  // namespace ScriptCallHost

// The places that the setup names lie around the fire.
bool GameSceneManager::CheckPlayerIsInCampTrigger(int64_t) {
  const LocalPlayer::Place at = LocalPlayer::place();
  return std::ranges::any_of(ScriptCallHost::GetGlobalSetupTextParam2("SearchPoint"), [&](const auto& point) {
    return LocalPlayer::Place{double(point[0]), double(point[1])} == at;
  });
}

bool LocalPlayer::skinAllRefreshDone() { return true; }
void LocalPlayer::SetBattleState(bool fights) { ask(str("SetBattleState ", fights)); }
void LocalPlayer::CheckCamp() { ask("CheckCamp"); }
void BattleUIManager::BossTalk(int64_t line) { ask(str("BossTalk ", line)); }

}  // namespace layer
