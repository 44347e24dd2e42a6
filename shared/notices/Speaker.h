#pragma once
#include "screens/PanelScript.h"

namespace layer {

// The NPC who speaks in a dialogue: their name, and their figure.
class Speaker {
 public:
  explicit Speaker(const PanelScript& screen) : screen_(screen) {}
  void show(int64_t npcId, std::string_view name, std::string_view place);  // the paths of the two
  void release();

 private:
  const PanelScript& screen_;
  Node figure_;
};

}  // namespace layer
