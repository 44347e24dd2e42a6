#pragma once
#include "CommonClass/Page.h"
#include "manager/NewChatManager.h"

// Where the player writes: in the chat, to all by loudspeaker, and in a conversation. One link may stand in
// the line: the player reads its name, the server gets its tag.
class Composer final : public Page {
 public:
  static constexpr int64_t mostLetters = 50;
  using Page::Page;

  void insert(std::string_view text);                 // emoji are text: "[&12]"
  void insert(const NewChatManager::ChatLink& link);  // in place of the one that stands there
  void clear();
  std::string shown() const { return input().text(); }
  std::string source() const;             // what is sent: the tag stands where the link shows
  NewChatManager::ChatLink link() const;  // as long as its name is untouched

  bool isFit() const;  // else it is said why it can't be sent

 private:
  Controls controls() override;
  Node input() const { return child("Input"); }
  size_t place() const { return link_.shown.empty() ? std::string::npos : shown().find(link_.shown); }

  NewChatManager::ChatLink link_;
};
