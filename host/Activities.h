#pragma once
#include <cstdint>
#include <string_view>

#include "host/Walking.h"

namespace layer {

// What timed activities do in the host's scene.
namespace GameSceneManager {

void ActiveTrigger(int64_t triggerId);           // as if the player had walked into it
void YanmoGuideRobotAddBuff(int64_t buffId);     // for those who fight beside a new player
void Teleport(const LocalPlayer::Place& place);  // the player's figure, at once
bool IsInConvoyMap();                            // carts are escorted on the loaded map

// The barriers of the quiz room, by their names, and the effect that reveals the answer.
void ResetBlockState(std::string_view name);
void CloseOrOpenBlock(std::string_view name, bool closes);
void LoadXoEffect(bool firstIsRight);

}  // namespace GameSceneManager

namespace BattleManager {

void CreateGuidePlayer(int64_t index);  // one who fights beside a new player

}  // namespace BattleManager

namespace LocalPlayer {

void AddLocalBuff(int64_t buffId);  // that the server doesn't know of
void OnCarrier();                   // gets on the cart that the player escorts

}  // namespace LocalPlayer
}  // namespace layer
