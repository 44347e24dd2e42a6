#pragma once
#include "host/Node.h"

// The engine's render layers: each camera draws its own.
namespace LayerUtils {

int64_t UI();                        // that of the screens
void Set(Node node, int64_t layer);  // and all below it

}  // namespace LayerUtils
