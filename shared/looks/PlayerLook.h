#pragma once
#include "host/Pattern.h"
#include "schema/PlayerLook.h"

namespace layer {

// What another player looks like, for UIScene::createPattern and the functions of shared/models/ that
// show figures.
Pattern figure(const msg::PlayerLook& look);

}  // namespace layer
