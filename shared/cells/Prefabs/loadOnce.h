#pragma once
#include <string_view>

#include "host/Node.h"

namespace layer::Prefabs {

// What stands there under that name; else it is loaded and called so, whatever the host calls a new copy. Empty when
// it can't be loaded.
Node loadOnce(Node parent, std::string_view name, std::string_view prefab);

}  // namespace layer::Prefabs
