#pragma once
#include "host/Node.h"

namespace layer {

// Sets the material with which a picture is drawn. An empty path means the usual one.
void setMaterial(Node image, std::string_view path);

}  // namespace layer
