#pragma once
#include "features/seats/SeatManager.h"

// Shared by the two sources of the manager.
namespace layer::SeatManager {

void tellChange();
void forgetTalents();  // when the player changes to another kind

}  // namespace layer::SeatManager
