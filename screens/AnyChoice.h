#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "core/Function.h"
#include "host/UIScene.h"

namespace layer {

// What is chosen on a screen, such as the tab of a strip. Where somebody's way leads through the same screen once more, that
// has to open anew as they come back: what they had left is chosen again, as long as it is there, and unless the screen opens
// with another choice than before, such as the tab of the team which the player has joined meanwhile.
class AnyChoice {
 public:
  AnyChoice(const AnyChoice&) = delete;

  // For the ground.
  static void noteFirstChoices(UIScene screen, const Function<void()>& show);  // which may choose
  static void keepChoices(UIScene screen);
  static void forget(UIScene screen);                  // it is back as it was left
  static void restore(UIScene screen, uint64_t left);  // in place of the one with that key

  struct ChosenEntry {  // others may have come or gone before it by the time somebody comes back
    int64_t number = 0;
    std::string name = {};
  };

 protected:
  AnyChoice();
  ~AnyChoice();
  virtual Node place() const = 0;
  virtual ChosenEntry chosenNow() const = 0;  // number 0: nothing, or it doesn't show
  virtual void chooseAgain(const ChosenEntry& left) = 0;

 private:
  static std::vector<AnyChoice*> of(UIScene screen);

  int64_t first_ = 0;  // with which the screen has opened
};

}  // namespace layer
