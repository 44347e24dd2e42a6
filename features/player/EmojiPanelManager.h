#pragma once
#include <cstdint>

#include "core/List.h"
#include "screens/Screen.h"

// Actions of the player's figure that others see.
namespace EmojiPanelManager {

struct Action {
  int64_t ID = 0;
  bool bShow = false;  // it is unlocked
};
List<Action> sortedAllEmojiList();  // unlocked ones first
double GetEmojiCDLeft();            // seconds until another one; of the one shown last

inline const Screen<> openEmojiPanel{.path = "ui/Communication/EmojiChatPanel", .chain = 160};

}  // namespace EmojiPanelManager
