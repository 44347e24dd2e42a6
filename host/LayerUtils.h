#pragma once
#include "host/Node.h"

// The engine's render layers: each camera draws its own.
namespace layer::LayerUtils {

int64_t UI();                          // the layer of the screens
int64_t Named(std::string_view name);  // "UI" to "UI_4", "UI3D" to "UI3D_4", "LocalVFX"
void Set(Node node, int64_t layer);    // also for all nodes below it

}  // namespace layer::LayerUtils
