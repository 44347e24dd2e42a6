#pragma once
#include "screens/Page.h"

namespace layer::CommonUI {

// Moves a node onto an empty screen on that chain for as long as its own screen shows, such as a picture that
// has to stand behind the screen's models. At most two nodes can be away at a time. `renderLayer` says which
// camera draws it meanwhile.
//
//   {"Background", sprite("bg06/bg06"), CommonUI::onOwnLayer(120)}
Trait onOwnLayer(int64_t chain, std::optional<int64_t> renderLayer = {});

}  // namespace layer::CommonUI
