#pragma once
#include "features/chat/ChatManager/ChatManager.h"
#include "screens/Page.h"

namespace layer {

// The field where the player writes a line: in the chat, for the loudspeaker and in a private conversation.
// The line may have one link: the player sees its name, the server gets its tag.
class Composer final : public Page {
 public:
  struct Draft {  // an unsent line, which is there again when the screen opens next
    std::string source = {};
    ChatManager::ChatLink link = {};
  };
  static constexpr int64_t mostLetters = 50;
  explicit Composer(Page& owner, std::string_view path, Callback<> typed = {})
      : Page(owner, path), typed_(std::move(typed)) {
    turnOn(true);
  }

  void insert(std::string_view text);              // emoji are text: "[&12]"
  void insert(const ChatManager::ChatLink& link);  // replaces the line's link, if it has one
  void write(const Draft& draft);
  void clear();
  std::string shown() const { return input().text(); }
  // The line as it is sent, with the tag in place of the link's name.
  std::string source() const { return std::string(trimmed(writtenSource())); }
  ChatManager::ChatLink link() const;  // empty once the player has changed the link's name
  Draft draft() const { return {writtenSource(), link()}; }

  static int64_t lettersOf(std::string_view text);
  bool isFitOrSays() const;  // whether the line can be sent; false: the player has read why not

 private:
  Controls controls() override;
  void write(const std::string& text);
  Node input() const { return child("Input"); }
  std::string written() const { return input().textAsTyped(); }  // keeps a blank at the end, to write on
  std::string writtenSource() const;
  size_t place() const { return link_.shown.empty() ? std::string::npos : written().find(link_.shown); }

  Callback<> typed_;
  ChatManager::ChatLink link_;
};

}  // namespace layer
