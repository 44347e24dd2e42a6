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

// What an NPC says. Without `buttons` there is one that only closes the dialogue.
struct NpcSpeech {
  std::optional<int64_t> npcId = {};  // empty: only the text shows
  std::string text = {};
  List<NpcDialogueButton> buttons = {};
  bool atOnce = false;  // the text shows whole, not letter by letter
};
inline const Screen<NpcSpeech> NpcDialoguePanel{
    .path = "ui/Common/NpcDialoguePanel", .chain = Chains::proposalScreens, .layer = 1, .later = true};

}  // namespace layer
