#pragma once
#include <source_location>

// The body of a function whose feature isn't there yet: return notBuilt(); or, giving nothing, notBuilt();
// It logs once for each place, tells the player when a screen should have opened, and reads as false, 0, an
// empty text or whatever else is empty.
struct NotBuilt {
  template <class T>
  operator T&() const {
    static T nothing{};
    return nothing;
  }
};
NotBuilt notBuilt(std::source_location at = std::source_location::current());
