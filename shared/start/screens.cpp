#include "core/Module.h"

namespace layer {

// Screens stand in no list: whatever is there loads.
namespace screens {
namespace {
void OnLoad() {
  for (auto folder : {"ui/", "Couple/", "CoupleRank/"}) LoadRest(folder);
}
}  // namespace
}  // namespace screens

MODULE("ui/main", screens, OnLoad)

}  // namespace layer
