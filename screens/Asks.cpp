#include "screens/Asks.h"

#include "core/ModuleState.h"
#include "screens/Page.h"
#include "screens/reading.h"

namespace {

struct Latest {
  int64_t press = 0;
  double at = 0;
};
ModuleState<Latest> latest;

}  // namespace

bool Asks::isUnread() const {
  return opened_ && opened_ == latest->press && !reading::hasBeenSince(latest->at);
}
bool Asks::takesPress() {
  if (isUnread()) return false;
  *latest = {latest->press + 1, reading::now()};
  return true;
}

void Asks::opens(Page& screen) {
  if (auto question = dynamic_cast<Asks*>(&screen)) question->opened_ = latest->press;
}
bool Asks::takesPress(Page& screen) {
  auto question = dynamic_cast<Asks*>(&screen);
  return !question || question->takesPress();
}
