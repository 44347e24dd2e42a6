#pragma once
#include <cstdint>
#include <string_view>

namespace layer {

// The device's clock and time zone.
namespace Clock {

double Now();                     // seconds since 1970, UTC
int64_t UtcOffset(int64_t time);  // how far local time was, is or will be ahead of UTC then, in seconds

}  // namespace Clock

namespace ScriptCallHost {

int64_t GetScriptTime(std::string_view text);  // of "2026-08-01 09:30:00" on this device; -1: it is no time

}  // namespace ScriptCallHost
}  // namespace layer
