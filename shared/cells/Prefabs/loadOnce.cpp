#include "shared/cells/Prefabs/loadOnce.h"

#include "host/Screens.h"

namespace layer {

Node Prefabs::loadOnce(Node parent, std::string_view name, std::string_view prefab) {
  if (!parent) return {};  // the copies would pile up where nobody sees them
  if (parent.hasChild(name)) return parent.child(name);
  const Node loaded = ScriptCallHost::SyncLoadUIPrefab(prefab, parent);
  if (loaded) loaded.setName(name);
  return loaded;
}

}  // namespace layer
