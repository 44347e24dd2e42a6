#pragma once
#include <string>
#include <string_view>

// Screens, as show() writes them, for somebody who doesn't know the code.
namespace layer::headless {

// What a player calls a screen: its title, what led there, or else the first words on it. What only stands
// beside the rest of the picture is called as the place.
std::string heading(std::string_view screen);
std::string_view topmost(std::string_view shown);  // screen that takes presses; of several the last

// A part of a screen below its heading, without the figures' looks, and of long lists only the first rows.
std::string textForPlayers(std::string_view part, std::string_view screen, size_t mostRows);
// What of a screen is new to somebody who has read it before; of a list its new rows, or all when most are others.
std::string news(std::string_view screen, std::string_view before);
bool isPicture(std::string_view screen);  // nothing but figures

}  // namespace layer::headless
