#pragma once
#include "screens/Page.h"

namespace layer::CommonUI {

// While its screen shows, a node of it stands on a layer of its own: a picture behind the screen's models, for
// example. Two can be away at a time. A render layer says which camera draws it meanwhile.
//
//   {"Background", sprite("bg06/bg06"), CommonUI::onOwnLayer(120)}
Trait onOwnLayer(int64_t chain, std::optional<int64_t> renderLayer = {});

}  // namespace layer::CommonUI
