#pragma once
#include <string>
#include <string_view>

// Chats that the device keeps as files. A name begins with the player's folder: "1001/1002.chat".
namespace layer::ChatFiles {

std::string read(std::string_view name);  // "" when there is none
bool append(std::string_view name, std::string_view text);
bool replace(std::string_view name, std::string_view text);  // if it fails, the old text stays as it was
void remove(std::string_view name);

}  // namespace layer::ChatFiles
