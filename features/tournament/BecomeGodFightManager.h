#pragma once
#include <cstdint>

// The tournament by which players become gods: for each kind of gods one of them.
namespace BecomeGodFightManager {

void EnterWaitMapResult(int64_t mapId);  // the player may enter that map

}  // namespace BecomeGodFightManager
