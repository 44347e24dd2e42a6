#pragma once
#include <string_view>

#include "host/Node.h"

namespace layer::Prefabs {

// The parent's child of this name. If there is none, the prefab is loaded into the parent and gets the name.
// Empty if it can't be loaded.
Node loadOnce(Node parent, std::string_view name, std::string_view prefab);

}  // namespace layer::Prefabs
