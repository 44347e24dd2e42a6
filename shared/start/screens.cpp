#include "core/Module.h"

namespace layer {

// Screens stand in no list: whatever is there loads.
namespace screens {
namespace {
void onLoad() {
  for (auto folder : {"ui/", "Couple/", "CoupleRank/"}) loadRest(folder);
}
}  // namespace
}  // namespace screens

MODULE("ui/main", screens, onLoad)

}  // namespace layer
