#pragma once
#include "features/chat/ChatManager/ChatManager.h"
#include "screens/Screen.h"

namespace layer {

// Pieces that are ready to be written: emoji, items, phrases, and where the player is. Who asked for them
// hears what the player picks.
struct QuickInput {
  bool toAll = false;  // lines to all have phrases of their own
  Callback<std::string> phrase = {}, emoji = {};
  Callback<ChatManager::ChatLink> item = {}, place = {};
};
inline const Screen<QuickInput> ChatQuickInputPanel{
    .path = "ui/Communication/Chat_QuickInputPanel", .chain = 510, .layer = 2};

}  // namespace layer
