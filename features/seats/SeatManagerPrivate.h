#pragma once
#include "features/seats/SeatManager.h"

// Shared by the sources of the manager.
namespace layer::SeatManager {

void tellChange();
void forgetTalents();  // talents.cpp: the player has another kind

}  // namespace layer::SeatManager
