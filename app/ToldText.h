#pragma once
#include <string_view>

namespace layer {

// Whether the game has told this. Line ends and rows of blanks count as one blank. Some words stand for others:
//
//   Fights left: {number} ... Fights left: {less}
//
// "..." is anything, also nothing. {number} is any whole number, {some} one that isn't 0. {same}, {other},
// {more} and {less} are numbers that are so beside the one before them in this line.
bool tells(std::string_view told, std::string_view expected);

}  // namespace layer
