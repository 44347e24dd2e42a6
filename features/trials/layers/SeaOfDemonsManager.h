#pragma once
#include "features/trials/layers/LayeredActivity.h"

// The sea of demons: a promotion that is fought layer by layer (LayeredActivity).
namespace layer::SeaOfDemonsManager {

extern LayeredActivity sea;
void openScreen(int64_t id, Callback<> back = {});
std::string activityName();  // the server names it; empty until it has told of one

}  // namespace layer::SeaOfDemonsManager
