#include "core/Module.h"

namespace gamestate {
namespace {

void OnLoad() {
  for (auto path : {"gamestate/ItemBagState", "gamestate/WorldState"}) LoadScript(path);
}

}  // namespace
}  // namespace gamestate

MODULE("gamestate/main", gamestate, OnLoad)
