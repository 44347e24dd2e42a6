#pragma once
#include "host/Pattern.h"
#include "schema/PlayerLook.h"

namespace layer {

// The figure of another player, for UIScene::createPattern and the screens that show models.
Pattern figure(const msg::PlayerLook& look);

}  // namespace layer
