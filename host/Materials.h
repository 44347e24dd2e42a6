#pragma once
#include "host/Node.h"

namespace layer {

// The material in which a picture is drawn; an empty path is the usual one.
void setMaterial(Node image, std::string_view path);

}  // namespace layer
