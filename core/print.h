#pragma once
#include <source_location>
#include <string_view>

#include "core/str.h"

namespace layer {

// Log lines for developers: "[shared/buying/ShopManager.cpp:12]:text", and below it what the layer was doing.
// Only desktops write them. With a `kind` the bare text goes to the host's log file of that kind instead.
void print(
    const Piece& text, std::string_view kind = {}, std::source_location at = std::source_location::current());
void printWarning(
    const Piece& text, std::string_view kind = {}, std::source_location at = std::source_location::current());
void printError(
    const Piece& text, std::string_view kind = {}, std::source_location at = std::source_location::current());

// Log what the layer is doing (core/Trail.h), without a text.
void printTrail();
void printErrorTrail();

std::string currentFailure();  // the message of the exception that is being handled

}  // namespace layer
