#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace layer::commandOutput {

bool isEmpty(std::string_view screen);  // its text holds only its name
bool isMenu(std::string_view screen);   // the main menu, or one of the small screens beside it
bool isAsking();                        // the topmost screen is a short question to the player
// The player is in the main city, but the menu is hidden, as while somebody talks to them.
bool hidesMenu();
std::string harmless(std::string text);  // without characters that could control the terminal
std::string inOneLine(std::string_view text);
std::map<int64_t, int64_t> allItems();  // how many the player has of each item and currency

}  // namespace layer::commandOutput
