#pragma once
#include "app/Character.h"

namespace layer {

void giveBuff(Character& who, int64_t buff, double seconds);  // its time also runs while they are away

}  // namespace layer
