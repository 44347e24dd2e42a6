#include "shared/screens/CommonPrefabUI.h"

namespace CommonPrefabUI {

void removeUIItem(Node parent) { removeDynamicChild(parent, ""); }
void removeDynamicChild(Node parent, std::string_view keptName) {
  for (Node child : parent.children())
    if (child.name() != keptName) child.destroy();
}

}  // namespace CommonPrefabUI
