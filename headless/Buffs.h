#pragma once
#include "host/Buffs.h"

// The buffs of the player's figure. On every map a button of this host lists them.
namespace layer::headless {

void addBuff(int64_t buffId, double seconds, int64_t layers = 1);
void clearBuffs();
void showBuffButton();
// Sets what CheckAdd() answers for a buff. Without this, the figure can take it.
void setBuffAnswer(int64_t buffId, LocalPlayer::CanTake answer, int64_t replacedId = 0);

}  // namespace layer::headless
