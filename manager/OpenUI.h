#pragma once
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "host/Node.h"

namespace OpenUI {

// Adds links to whatever would make the player stronger. A link runs hide before it leads away, and show once
// the player comes back.
inline void LoadFailStronger(Node /*parent*/, Callback<> /*hide*/, Callback<> /*show*/,
                             bool /*withoutPrompt*/ = false) {
  notBuilt();
}

// When the player comes to the main city. There is one such call: the last one.
inline void AddBackCityCall(Callback<>) { notBuilt(); }

}  // namespace OpenUI
