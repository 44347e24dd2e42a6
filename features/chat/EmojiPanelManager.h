#pragma once
#include <cstdint>

#include "core/List.h"
#include "screens/Screen.h"

// Actions of the player's figure that others see.
namespace layer::EmojiPanelManager {

struct Action {
  int64_t id = 0;
  bool isUnlocked = false;
};
List<Action> actions();  // unlocked ones first
double pauseLeft();      // seconds until the next one

inline const Screen<> EmojiChatPanel{.path = "ui/Communication/EmojiChatPanel", .chain = 160};

}  // namespace layer::EmojiPanelManager
