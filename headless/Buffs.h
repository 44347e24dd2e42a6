#pragma once
#include "host/Buffs.h"

// The player's buffs, which the fight gives. Wherever there is a map, a button of this host lists them.
namespace layer::headless {

void addBuff(int64_t buffId, double seconds, int64_t layers = 1);
void clearBuffs();
void showBuffButton();
// What the figure answers when it is to take a buff; otherwise it takes it.
void setBuffAnswer(int64_t buffId, LocalPlayer::CanTake answer, int64_t replacedId = 0);

}  // namespace layer::headless
