#pragma once
#include <cstdint>
#include <string_view>

namespace layer {

// The device's clock and time zone.
namespace Clock {

double Now();                     // seconds since 1970, UTC
int64_t UtcOffset(int64_t time);  // how many seconds local time is ahead of UTC at that time

}  // namespace Clock

namespace ScriptCallHost {

// Seconds since 1970 of a local time, "2026-08-01 09:30:00"; -1: it is none.
int64_t GetScriptTime(std::string_view text);

}  // namespace ScriptCallHost
}  // namespace layer
