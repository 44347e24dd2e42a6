#pragma once
#include "host/Node.h"

namespace layer::ScriptCallHost {

// Item cells are copies of the prefab "UIItem". GetItem takes one from a pool, as good as new; the others
// give them back. On an empty node there is none.
Node GetItem(Node parent);
void ReleaseItem(Node cell);
void ReleaseAllItemChild(Node parent);

}  // namespace layer::ScriptCallHost
