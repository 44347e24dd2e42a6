#pragma once
#include <source_location>
#include <string_view>

#include "core/str.h"

namespace layer {

// Log lines for developers: "[shared/buying/ShopManager.cpp:12]:text" and what the layer was doing. They
// are written only on desktops. With a kind they go to the host's log file of that kind instead, as they stand.
void print(
    const Piece& text, std::string_view kind = {}, std::source_location at = std::source_location::current());
void print_w(
    const Piece& text, std::string_view kind = {}, std::source_location at = std::source_location::current());
void print_e(
    const Piece& text, std::string_view kind = {}, std::source_location at = std::source_location::current());

// Only what the layer is doing.
void print_call();
void print_call_e();

std::string failure();  // what the exception in flight says

}  // namespace layer
