#pragma once
#include <string>

#include "headless/Widgets.h"

// Gathers what an engine's prefabs must hold: all nodes that the layer has used, and as what it has used
// them.
namespace layer::headless::prefabs {

inline bool gathers = false;  // only then anything is gathered

void learn(const Widget& node);  // called before the node is destroyed
std::string placeOf(const Widget& node);

// All prefabs with their nodes: "Goods/*/Name: text" is a text in each row of a list.
std::string listing();

}  // namespace layer::headless::prefabs
