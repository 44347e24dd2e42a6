#pragma once
#include <string>
#include <string_view>

namespace layer::commandOutput {

bool isEmpty(std::string_view screen);   // only its name shows
bool isMenu(std::string_view screen);    // the main menu, or what always stands beside it
bool isAsking();                         // the topmost screen does, and does nothing else
bool hidesMenu();                        // somebody who talks to the player does: its buttons aren't gone
std::string harmless(std::string text);  // what others write doesn't steer the terminal
std::string inOneLine(std::string_view text);

}  // namespace layer::commandOutput
