#pragma once
#include <string_view>

#include "host/Clock.h"

// The machine's clock and time zone, unless somebody sets others.
namespace layer::headless::clock {

void set(double now);                 // stands still there
void setZone(std::string_view zone);  // as the variable TZ names it: "<+08>-8", "CET-1CEST,M3.5.0,M10.5.0/3"
void reset();

}  // namespace layer::headless::clock
