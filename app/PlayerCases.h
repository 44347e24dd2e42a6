#pragma once
#include <string_view>

// Cases: what a player can do, done to its end against the usual servers (app/servers/README.md).
namespace layer::playerCases {

// Plays the cases of app/servers/NAME.cases, and prints which of them end otherwise than they should, with all
// that the game told in them. With `words` it plays only those in whose names they stand, and prints these in
// any case. True: all end well.
bool check(std::string_view name, std::string_view words = {});

}  // namespace layer::playerCases
