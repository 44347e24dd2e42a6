#pragma once
#include <string>

namespace headless {

// Keeps the chat in that folder. Without it the files live in memory, as long as the preferences do.
void keepChatsIn(std::string folder);
void forgetChats();

}  // namespace headless
