#pragma once
#include <source_location>
#include <string_view>

#include "core/str.h"

namespace layer {

// Log lines for developers: "[shared/buying/ShopManager.cpp:12]:text" and what the layer was doing. They
// are written only on desktops. With a kind they go to the host's log file of that kind instead, as they stand.
void print(
    const Piece& text, std::string_view kind = {}, std::source_location at = std::source_location::current());
void printWarning(
    const Piece& text, std::string_view kind = {}, std::source_location at = std::source_location::current());
void printError(
    const Piece& text, std::string_view kind = {}, std::source_location at = std::source_location::current());

// Only what the layer is doing.
void printTrail();
void printErrorTrail();

std::string currentFailure();  // what the exception in flight says

}  // namespace layer
