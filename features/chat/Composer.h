#pragma once
#include "features/chat/ChatManager/ChatManager.h"
#include "screens/Page.h"

namespace layer {

// Where the player writes: in the chat, to all by loudspeaker, and in a conversation. One link may stand in
// the line: the player reads its name, the server gets its tag.
class Composer final : public Page {
 public:
  struct Draft {  // what was written when the screen closed
    std::string source = {};
    ChatManager::ChatLink link = {};
  };
  static constexpr int64_t mostLetters = 50;
  explicit Composer(Page& owner, std::string_view path, Callback<> typed = {})
      : Page(owner, path), typed_(std::move(typed)) {
    turnOn(true);
  }

  void insert(std::string_view text);              // emoji are text: "[&12]"
  void insert(const ChatManager::ChatLink& link);  // in place of the one that stands there
  void write(const Draft& draft);
  void clear();
  std::string shown() const { return input().text(); }
  // What is sent: the tag stands where the link shows.
  std::string source() const { return std::string(trimmed(writtenSource())); }
  ChatManager::ChatLink link() const;  // as long as its name is untouched
  Draft draft() const { return {writtenSource(), link()}; }

  static int64_t lettersOf(std::string_view text);
  bool isFit() const;  // to be sent, or the player reads why not

 private:
  Controls controls() override;
  void write(const std::string& text);
  Node input() const { return child("Input"); }
  std::string written() const { return input().textAsTyped(); }  // the player goes on behind a blank
  std::string writtenSource() const;
  size_t place() const { return link_.shown.empty() ? std::string::npos : written().find(link_.shown); }

  Callback<> typed_;
  ChatManager::ChatLink link_;
};

}  // namespace layer
