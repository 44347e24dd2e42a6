#pragma once
#include <cstdint>

#include "core/List.h"
#include "screens/Screen.h"

// Actions of the player's figure that others see.
namespace layer::GestureManager {

struct Gesture {
  int64_t id = 0;
  bool isUnlocked = false;
};
List<Gesture> gestures();  // unlocked ones first
double pauseLeft();        // seconds until the next one

inline const Screen<> GesturePanel{.path = "ui/Communication/EmojiChatPanel", .chain = 160};

}  // namespace layer::GestureManager
