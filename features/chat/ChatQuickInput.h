#pragma once
#include "features/chat/ChatManager/ChatManager.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"

namespace layer {

// Offers emoji, items, phrases and the player's place for a chat line. The callback of that kind gets the one
// that the player picks.
struct QuickInput {
  bool toAll = false;  // for the loudspeaker, which has phrases of its own
  Callback<std::string> phrase = {}, emoji = {};
  Callback<ChatManager::ChatLink> item = {}, place = {};
  int64_t page = ChatManager::inputPage().page;  // shows first
};
inline const Screen<QuickInput> ChatQuickInputPanel{
    .path = "ui/Communication/Chat_QuickInputPanel", .chain = 510, .layer = 2};

// Gives what the player picks to the screen that has the slot by then: on a detour it may have opened anew,
// while the quick input comes back as it was left.
template <class View, class T>
Callback<T> gives(const ViewSlot<View>& slot, void (View::*take)(T)) {
  return [&slot, take](T choice) { slot.tell(take, choice); };
}

}  // namespace layer
