#include "core/Module.h"

namespace layer {
namespace gamestate {
namespace {

void OnLoad() {
  for (auto path : {"gamestate/ItemBagState", "gamestate/WorldState"}) LoadScript(path);
}

}  // namespace
}  // namespace gamestate

MODULE("gamestate/main", gamestate, OnLoad)

}  // namespace layer
