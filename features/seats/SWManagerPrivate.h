#pragma once
#include "features/seats/SWManager.h"

// Shared by the sources of the manager.
namespace layer::SWManager {

void tell();
void forgetTalents();  // talents.cpp: the player has another kind

}  // namespace layer::SWManager
