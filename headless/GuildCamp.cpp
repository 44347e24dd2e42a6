/*
 * Takes the layer's calls about the guild's camp and writes each down as a line of text through
 * noteRequest(). No fire, seat or model is kept here, so a later call doesn't depend on an earlier
 * one. skinAllRefreshDone() answers true at once, so nobody has to wait for a figure.
 */
#include "host/GuildCamp.h"

#include "core/str.h"
#include "headless/GameStates.h"
#include "host/Walking.h"

namespace layer {

using headless::noteRequest;

namespace ScriptCallHost {

void LoadCampFire(std::string_view effect) { noteRequest(str("LoadCampFire ", effect)); }
void LoadCampBBQLevel(int64_t level, std::string_view effect) {
  noteRequest(str("LoadCampBBQLevel ", level, " ", effect));
}
// The second argument is left out of the note.
void RefreshBBQModel(std::string_view model, std::string_view) {
  noteRequest(str("RefreshBBQModel ", model));
}
void ClearCurCampFire() { noteRequest("ClearCurCampFire"); }
void ClearCurBBQ() { noteRequest("ClearCurBBQ"); }
void SetBonfireTime(int64_t begin, int64_t end) { noteRequest(str("SetBonfireTime ", begin, " ", end)); }

void GuildSceneLoadSetInfo(const std::vector<TakenSeat>& seats) {
  std::string all = "GuildSceneLoadSetInfo";
  // Seat 1 with players 7 and 8 adds " 1:7+8"; without seats the line is just the name.
  for (const TakenSeat& seat : seats) all += str(" ", seat.seat, ":", seat.player1, "+", seat.player2);
  noteRequest(std::move(all));
}
void ClearPlayerSit(int64_t playerId) { noteRequest(str("ClearPlayerSit ", playerId)); }
void StopBonfire() { noteRequest("StopBonfire"); }

}  // namespace ScriptCallHost

bool LocalPlayer::skinAllRefreshDone() { return true; }
void LocalPlayer::SetBattleState(bool fights) { noteRequest(str("SetBattleState ", fights)); }
void LocalPlayer::CheckCamp() { noteRequest("CheckCamp"); }
void BattleUIManager::BossTalk(int64_t line) { noteRequest(str("BossTalk ", line)); }

}  // namespace layer
