#pragma once
#include "features/trials/layers/LayeredActivity.h"

// A promotion: the cold wind forest, which is fought layer by layer.
namespace layer::ColdWindForestManager {

extern LayeredActivity forest;
void openScreen(int64_t id, Callback<> back = {});
std::string activityName();  // as the server calls it; empty before it told of one

}  // namespace layer::ColdWindForestManager
