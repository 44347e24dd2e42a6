#pragma once
#include <string>
#include <string_view>

// Turns screens, as show() writes them, into texts for players, who don't know the names in the code.
namespace layer::headless {

// What a player would call a screen: its title, what led there, or the first words on it. For a screen that
// only stands at the edge the name of the map takes the place of these words.
std::string heading(std::string_view screen);
std::string_view topmost(std::string_view shown);  // the foremost screen that can be pressed

// A part of a screen below its heading. It leaves out how figures look, and shows of each list at most that
// many rows.
std::string textForPlayers(std::string_view part, std::string_view screen, size_t mostRows);
// What is new on a screen for somebody who has read it before. Of a list that is the new rows, or all if more
// than a few are new or gone.
std::string news(std::string_view screen, std::string_view before);
bool isPicture(std::string_view screen);  // it shows nothing but figures

}  // namespace layer::headless
