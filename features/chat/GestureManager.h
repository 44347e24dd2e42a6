#pragma once
#include <cstdint>

#include "core/List.h"
#include "screens/Screen.h"

// Gestures: the player's figure waves, dances or the like, and players nearby see it.
namespace layer::GestureManager {

struct Gesture {
  int64_t id = 0;
  bool isUnlocked = false;
};
List<Gesture> gestures();  // unlocked ones first
double pauseLeft();        // seconds until the player may show the next one

inline const Screen<> GesturePanel{.path = "ui/Communication/EmojiChatPanel", .chain = 160};

}  // namespace layer::GestureManager
