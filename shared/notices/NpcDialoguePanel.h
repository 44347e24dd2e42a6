#pragma once
#include <optional>

#include "config/Chains.h"
#include "core/List.h"
#include "screens/Screen.h"

namespace layer {

struct NpcDialogueButton {
  std::string text;
  Callback<> press = {};
  std::string color = "blue";  // or "yellow"
};

// An NPC speaks; without buttons there is one that only ends it.
struct NpcSpeech {
  std::optional<int64_t> npcId = {};  // without one nobody is seen
  std::string text = {};
  List<NpcDialogueButton> buttons = {};
  bool atOnce = false;  // not letter by letter
};
inline const Screen<NpcSpeech> NpcDialoguePanel{
    .path = "ui/Common/NpcDialoguePanel", .chain = Chains::proposalScreens, .layer = 1, .later = true};

}  // namespace layer
