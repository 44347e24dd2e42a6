#pragma once
#include <string>

#include "headless/Widgets.h"

// What the prefabs of an engine must hold: the nodes that the layer has used, each with what it is there.
namespace layer::headless::prefabs {

inline bool gathers = false;

void learn(const Widget& node);  // before it goes
std::string placeOf(const Widget& node);

// Each prefab with its nodes, as "Goods/*/Name: text" for a text in the rows of a list.
std::string listing();

}  // namespace layer::headless::prefabs
