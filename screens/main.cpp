#include "core/Module.h"

namespace layer {
namespace common {
namespace {
void onLoad() {
  for (auto path : {"common/numUppercase", "common/gates"}) LoadScript(path);
}
}  // namespace
}  // namespace common

MODULE("common/main", common, onLoad)

}  // namespace layer
