#pragma once
#include "features/trials/layers/LayeredActivity.h"

// A promotion: the cold wind forest, which is fought layer by layer.
namespace layer::ColdWindForestManager {

extern LayeredActivity forest;
void OpenMainPanel(int64_t id, Callback<> back = {});
std::string ActivityName();  // as the server calls it; empty before it told of one

}  // namespace layer::ColdWindForestManager
