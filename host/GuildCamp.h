#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace layer {

// The guild's camp as the host's scene shows it.
namespace ScriptCallHost {

// The fire, and what roasts over it. These two effects are in the scene, with names such as "FireEffect0".
void LoadCampFire(std::string_view effect);
void LoadCampBBQLevel(int64_t level, std::string_view effect);
// Here both are paths, or both "null": nothing roasts.
void RefreshBBQModel(std::string_view model, std::string_view effect);
void ClearCurCampFire();
void ClearCurBBQ();
void SetBonfireTime(int64_t begin, int64_t end);  // in seconds of the day

// The seats around it.
struct TakenSeat {
  int64_t seat = 0, player1 = 0, player2 = 0;  // 0: nobody
};
void GuildSceneLoadSetInfo(const std::vector<TakenSeat>& seats);
void ClearPlayerSit(int64_t playerId);  // this player has left their seat
void StopBonfire();                     // the player stands up

// What the buff adds to that attribute, in 1/10000.
int64_t GetBuffAttrPara(int64_t buffId, int64_t attribute);

}  // namespace ScriptCallHost

namespace GameSceneManager {

bool CheckPlayerIsInCampTrigger(int64_t areaId);  // the player stands in that area

}  // namespace GameSceneManager

namespace LocalPlayer {

bool skinAllRefreshDone();  // all that the player's figure wears has loaded
void SetBattleState(bool fights);
void CheckCamp();  // finds out anew whether the boss is friend or foe

}  // namespace LocalPlayer

namespace BattleUIManager {

void BossTalk(int64_t line);

}  // namespace BattleUIManager
}  // namespace layer
