#pragma once
#include <string_view>

#include "host/Clock.h"

// The clock and the time zone of this machine, unless others are set.
namespace layer::headless::clock {

void set(double now);  // from now on the clock stands still at that time
// Written as in the variable TZ: "<+08>-8", "CET-1CEST,M3.5.0,M10.5.0/3".
void setZone(std::string_view zone);
void reset();

}  // namespace layer::headless::clock
