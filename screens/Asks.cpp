#include "screens/Asks.h"

#include <algorithm>

#include "core/ModuleState.h"
#include "screens/Page.h"

namespace {

constexpr double toRead = 0.4;

struct Reading {
  double now = 0;  // in seconds of pictures that the player has seen
  double answered = -toRead;
};
ModuleState<Reading> reading;

}  // namespace

bool Asks::isUnread() const { return reading->now < readFrom_; }
bool Asks::takesPress() {
  if (isUnread()) return false;
  answersItself();
  return true;
}
void Asks::answersItself() { reading->answered = reading->now; }

void Asks::opens(Page& screen) {
  if (auto question = dynamic_cast<Asks*>(&screen)) question->readFrom_ = reading->answered + toRead;
}
bool Asks::takesPress(Page& screen) {
  auto question = dynamic_cast<Asks*>(&screen);
  return !question || question->takesPress();
}
void Asks::pass(double seconds) {
  constexpr double aPicture = 0.1;  // however long it stood still, the player has seen no more
  reading->now += std::min(seconds, aPicture);
}
