#pragma once
#include "features/trials/layers/LayeredActivity.h"

// The cold wind forest: a promotion that is fought layer by layer (LayeredActivity).
namespace layer::ColdWindForestManager {

extern LayeredActivity forest;
void openScreen(int64_t id, Callback<> back = {});
std::string activityName();  // the server names it; empty until it has told of one

}  // namespace layer::ColdWindForestManager
