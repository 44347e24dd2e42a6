#pragma once
#include "features/chat/ChatQuickInput.h"
#include "screens/PanelScript.h"

namespace layer {

// The pages of the quick input, in the order of their tabs. Each is a screen of its own, which shows inside of
// the panel's.
inline constexpr Screen<QuickInput> ChatEmojiPanel{
    .path = "ui/Communication/Chat_QuickInputEmoji", .chain = 511, .layer = 2};
inline constexpr Screen<QuickInput> ChatItemsPanel{
    .path = "ui/Communication/Chat_QuickInputItem", .chain = 511, .layer = 2};
inline constexpr Screen<QuickInput> ChatPhrasesPanel{
    .path = "ui/Communication/Chat_QuickInputMessage", .chain = 511, .layer = 2};

class QuickInputPage : public PanelScript {
 protected:
  enum Number : int64_t { emoji = 1, items, phrases };

  // The part of that page from which the player picked last; 1 if they picked from another page.
  static int64_t lastPart(Number page) {
    const ChatManager::InputPage& last = ChatManager::inputPage();
    return last.page == page ? last.part : 1;
  }
  // Hands over what the player has chosen. The panel hides first, and its pages with it.
  template <class T>
  void pick(ChatManager::InputPage from, Callback<T> receiver, T choice) {
    ChatManager::inputPage() = from;
    eventHub::emit(ChatManager::quickInputHides);
    receiver(choice);
  }

  QuickInput input_;

 public:
  void Show(const QuickInput& input) { input_ = input; }
};

}  // namespace layer
