/*
 * Has onLoad load two of the state modules, the bag's before the world's.
 */
#include "core/Module.h"

namespace layer {
namespace gamestate {
namespace {

void onLoad() {
  for (auto path : {"gamestate/ItemBagState", "gamestate/WorldState"}) LoadScript(path);
}

}  // namespace
}  // namespace gamestate

MODULE("gamestate/main", gamestate, onLoad)

}  // namespace layer
