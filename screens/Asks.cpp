#include "screens/Asks.h"

#include "core/ModuleState.h"
#include "screens/Page.h"
#include "screens/reading.h"

namespace {

struct Latest {
  double answer = -1;  // on any of them
};
ModuleState<Latest> latest;

}  // namespace

bool Asks::isUnread() const { return !reading::hasBeenSince(answerBefore_); }
bool Asks::takesPress() {
  if (isUnread()) return false;
  answersItself();
  return true;
}
void Asks::answersItself() { latest->answer = reading::now(); }

void Asks::opens(Page& screen) {
  if (auto question = dynamic_cast<Asks*>(&screen)) question->answerBefore_ = latest->answer;
}
bool Asks::takesPress(Page& screen) {
  auto question = dynamic_cast<Asks*>(&screen);
  return !question || question->takesPress();
}
