#pragma once
#include "host/Node.h"

// Small builders for any screen.
namespace CommonPrefabUI {

void removeUIItem(Node parent);  // every child
void removeDynamicChild(Node parent, std::string_view keptName);

}  // namespace CommonPrefabUI
