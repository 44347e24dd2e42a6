#pragma once
#include <cstdint>
#include <string_view>

#include "host/Walking.h"

namespace layer {

// What timed activities do in the host's scene.
namespace GameSceneManager {

void ActiveTrigger(int64_t triggerId);  // sets off a trigger of the map, as if the player had walked into it
void YanmoGuideRobotAddBuff(int64_t buffId);     // for the figures of CreateGuidePlayer
void Teleport(const LocalPlayer::Place& place);  // moves the player's figure there at once
bool IsInConvoyMap();                            // the loaded map is one on which carts are escorted

// The barriers of the quiz room, by their names, and the effect that reveals the answer.
void ResetBlockState(std::string_view name);
void CloseOrOpenBlock(std::string_view name, bool closes);
void LoadXoEffect(bool firstIsRight);

}  // namespace GameSceneManager

namespace BattleManager {

// Puts a figure beside a new player, to fight along. The engine has ten for that, with the numbers 16 to 25.
void CreateGuidePlayer(int64_t index);

}  // namespace BattleManager

namespace LocalPlayer {

void AddLocalBuff(int64_t buffId);  // a buff that only this device knows
void OnCarrier();                   // gets on the cart that the player escorts

}  // namespace LocalPlayer
}  // namespace layer
