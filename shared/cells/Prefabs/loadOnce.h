#pragma once
#include <string_view>

#include "host/Node.h"

namespace layer::Prefabs {

// The parent's child of this name. If there is none, the prefab is loaded into the parent and gets the name.
// Empty if there is no parent, or if the prefab can't be loaded: then the next call tries again.
Node loadOnce(Node parent, std::string_view name, std::string_view prefab);

}  // namespace layer::Prefabs
