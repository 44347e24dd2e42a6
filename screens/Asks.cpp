/*
 * Stamps a question as it opens and refuses its presses until reading::hasBeenSince accepts that
 * stamp; screens that aren't Asks take every press.
 */
#include "screens/Asks.h"

#include "screens/Page.h"
#include "screens/reading.h"

namespace layer {

bool Asks::takesPress() const { return reading::hasBeenSince(since_); }

void Asks::opens(Page& screen) {
  if (auto question = dynamic_cast<Asks*>(&screen)) question->since_ = reading::now();
}
bool Asks::takesPress(Page& screen) {
  const auto question = dynamic_cast<const Asks*>(&screen);
  return !question || question->takesPress();
}

}  // namespace layer
