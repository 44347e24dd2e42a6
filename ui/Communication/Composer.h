#pragma once
#include "CommonClass/Page.h"
#include "manager/NewChatManager.h"

// Where the player writes: in the chat, to all by loudspeaker, and in a conversation.
class Composer final : public Page {
 public:
  using Page::Page;

  void insert(std::string_view /*text*/) { notBuilt(); }        // emoji are text: "[&12]"
  void insert(const NewChatManager::ChatLink&) { notBuilt(); }  // in place of the one that stands there
  void clear() { notBuilt(); }
  std::string source() const { return notBuilt(); }  // what is sent: the tag stands where the link shows
  NewChatManager::ChatLink link() const { return notBuilt(); }
};
