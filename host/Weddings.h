#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "host/Walking.h"

namespace layer {

// The palace where couples meet, and weddings, as the host's scene shows them.
namespace LocalPlayer {

bool MoveToTrigger(int64_t kind);  // goes to the place of that kind on the loaded map; false: it can't
bool IsCruising();                 // the player rides in the wedding parade

}  // namespace LocalPlayer

namespace GameSceneManager {

bool IsCruising();                     // a wedding parade goes on on the loaded map
int64_t FindPlayer(int64_t playerId);  // the career of a player on the loaded map; 0: they aren't there
std::optional<LocalPlayer::Place> FindNpc(int64_t npcId);

// A buff that only this device shows.
void AddClientBuff(int64_t playerId, int64_t buffId);
void RemoveClientBuff(int64_t playerId, int64_t buffId);

// The couple whose wedding it is. `state` is that of the wedding's record.
void SetLoversCode(int64_t groomId, int64_t brideId);
void SetWedding(std::string_view groom, std::string_view bride, int64_t state, int64_t kind);

}  // namespace GameSceneManager

namespace BattleUIManager {

void SetSendInvitedRedPoint(bool shows);  // the red dot of the button for invitations
void HideBarrageUI();

}  // namespace BattleUIManager
}  // namespace layer
