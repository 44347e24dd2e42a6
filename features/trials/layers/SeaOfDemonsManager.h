#pragma once
#include "features/trials/layers/LayeredActivity.h"

// A promotion: the sea of demons, which is fought layer by layer.
namespace layer::SeaOfDemonsManager {

extern LayeredActivity sea;
void openScreen(int64_t id, Callback<> back = {});
std::string activityName();  // as the server calls it; empty before it told of one

}  // namespace layer::SeaOfDemonsManager
