#include "screens/Asks.h"

#include <algorithm>

#include "core/ModuleState.h"
#include "screens/Page.h"

namespace {

constexpr double toRead = 0.4;

struct Latest {
  int64_t press = 0;
  double rests = 0;  // seconds until whatever has opened since is read
};
ModuleState<Latest> latest;

}  // namespace

bool Asks::isUnread() const { return latest->rests > 0 && opened_ == latest->press; }
bool Asks::takesPress() {
  if (isUnread()) return false;
  answersItself();
  return true;
}
void Asks::answersItself() { *latest = {latest->press + 1, toRead}; }

void Asks::opens(Page& screen) {
  if (auto question = dynamic_cast<Asks*>(&screen)) question->opened_ = latest->press;
}
bool Asks::takesPress(Page& screen) {
  auto question = dynamic_cast<Asks*>(&screen);
  return !question || question->takesPress();
}
void Asks::pass(double seconds) {
  constexpr double aPicture = 0.1;  // however long it stood still, the player has seen no more
  latest->rests -= std::min(seconds, aPicture);
}
