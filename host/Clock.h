#pragma once
#include <cstdint>

// The device's clock and time zone.
namespace Clock {

double Now();                     // seconds since 1970, UTC
int64_t UtcOffset(int64_t time);  // how far local time was, is or will be ahead of UTC then, in seconds

}  // namespace Clock
