#pragma once
#include "features/chat/ChatManager/ChatManager.h"
#include "screens/Screen.h"

namespace layer {

// Offers emoji, items, phrases and the player's place for a chat line. The callback of that kind gets the one
// that the player picks.
struct QuickInput {
  bool toAll = false;  // for the loudspeaker, which has phrases of its own
  Callback<std::string> phrase = {}, emoji = {};
  Callback<ChatManager::ChatLink> item = {}, place = {};
};
inline const Screen<QuickInput> ChatQuickInputPanel{
    .path = "ui/Communication/Chat_QuickInputPanel", .chain = 510, .layer = 2};

}  // namespace layer
