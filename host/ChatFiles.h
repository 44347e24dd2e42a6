#pragma once
#include <string>
#include <string_view>

// Texts that the device keeps of the chat. A name has the player's folder ahead of it: "1001/1002.chat".
namespace layer::ChatFiles {

std::string read(std::string_view name);  // "" when there is none
bool append(std::string_view name, std::string_view text);
bool replace(std::string_view name, std::string_view text);  // whole, or the old one stays
void remove(std::string_view name);

}  // namespace layer::ChatFiles
