#include "core/Module.h"

namespace layer {

// There is no list of screens: all modules of these folders load.
namespace screens {
namespace {
void onLoad() {
  for (auto folder : {"ui/", "Couple/", "CoupleRank/"}) loadRest(folder);
}
}  // namespace
}  // namespace screens

MODULE("ui/main", screens, onLoad)

}  // namespace layer
