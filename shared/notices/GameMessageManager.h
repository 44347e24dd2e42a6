#pragma once
#include <string>

#include "core/List.h"
#include "screens/Screen.h"

// Messages of the system, kept for the player to read.
namespace layer::GameMessageManager {

struct Message {
  int64_t kind = 0;
  std::string time = {}, text = {};
};
const List<Message>& allMessages();
void clear();

inline constexpr std::string_view changed = "ioc_msgbtnshow";  // event: messages have come or gone
void openMessages();
inline const Screen<> GameMessagePanel{.path = "ui/MainMenuPanel/GameMsgPanel", .chain = 101};

}  // namespace layer::GameMessageManager
