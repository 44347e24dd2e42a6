#pragma once
#include "host/Node.h"

// The host's effects.
namespace VFXManager {

// Plays on a node of a screen, or over everything. It ends when its node is destroyed.
Node Load(std::string_view path, Node under = {});

}  // namespace VFXManager
