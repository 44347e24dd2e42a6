/*
 * Finds a screen's guard by dynamic_cast, so callers can pass any Page: without a guard,
 * beginReading() does nothing and a press is taken at once.
 */
#include "screens/QuickTapGuard.h"

#include "screens/Page.h"
#include "screens/reading.h"

namespace layer {

bool QuickTapGuard::takesPress() const { return reading::hasBeenSince(since_); }

void QuickTapGuard::beginReading(Page& screen) {
  if (auto question = dynamic_cast<QuickTapGuard*>(&screen)) question->since_ = reading::now();
}
bool QuickTapGuard::takesPress(Page& screen) {
  const auto question = dynamic_cast<const QuickTapGuard*>(&screen);
  return !question || question->takesPress();
}

}  // namespace layer
