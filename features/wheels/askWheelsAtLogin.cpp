#include "core/EventHandler.h"
#include "features/wheels/WheelManagerPrivate.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

static const EventHandler login{ServerValueManager::settled, [] {
                                  if (WheelManager::gate.isOpen()) WheelManager::askWheels();
                                }};
// With a value this event tells of a single switch, without one all were told anew.
static const EventHandler switches{ServerSwitchManager::changed, [](const Value& single) {
                                     if (single.empty()) WheelManager::askWheels();
                                   }};

}  // namespace layer
