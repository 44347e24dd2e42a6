#pragma once
#include "host/Buffs.h"

// The player's buffs, which the fight gives. Wherever there is a map, a button of this host lists them.
namespace headless {

void addBuff(int64_t buffId, double seconds, int64_t layers = 1);
void showBuffButton();

}  // namespace headless
