#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "host/Walking.h"

namespace layer {

// The palace where couples meet, and weddings, as the host's scene shows them.
namespace LocalPlayer {

bool MoveToTrigger(int64_t kind);  // to the loaded map's place of that kind; false: it can't
bool IsCruising();                 // rides in the parade

}  // namespace LocalPlayer

namespace GameSceneManager {

bool IsCruising();                     // the parade runs on the loaded map
int64_t FindPlayer(int64_t playerId);  // on the loaded map: the career that they look like, or 0
std::optional<LocalPlayer::Place> FindNpc(int64_t npcId);

// A look that only this player sees.
void AddClientBuff(int64_t playerId, int64_t buffId);
void RemoveClientBuff(int64_t playerId, int64_t buffId);

// Whose wedding it is; the state is that of the wedding's record.
void SetLoversCode(int64_t groomId, int64_t brideId);
void SetWedding(std::string_view groom, std::string_view bride, int64_t state, int64_t kind);

}  // namespace GameSceneManager

namespace BattleUIManager {

void SetSendInvitedRedPoint(bool shows);  // on the button for invitations
void HideBarrageUI();

}  // namespace BattleUIManager
}  // namespace layer
