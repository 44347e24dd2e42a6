#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "core/Function.h"
#include "host/UIScene.h"

namespace layer {

// Something that the player chooses on a screen, such as a tab. If the screen has to open anew when they come
// back from a detour, as their way has led through the same screen once more, this chooses again what they
// had left. It doesn't if that is gone, or if the screen now opens with another choice than before, such as
// the tab of a team that the player has joined meanwhile.
class AnyChoice {
 public:
  AnyChoice(const AnyChoice&) = delete;

  // Only screens/ calls these.
  // Runs `show`, and notes what is chosen then: with that the screen has opened.
  static void noteFirstChoices(UIScene screen, const Function<void()>& show);
  static void keepChoices(UIScene screen);
  static void forget(UIScene screen);  // the screen is back as it was left: nothing has to be restored
  // For a screen that has opened in place of the one whose key is `left`.
  static void restore(UIScene screen, uint64_t left);

  // An entry of the choice. Its name finds it again, as its number changes when others come or go ahead of
  // it.
  struct ChosenEntry {
    int64_t number = 0;
    std::string name = {};
  };

 protected:
  AnyChoice();
  ~AnyChoice();
  virtual Node place() const = 0;
  virtual ChosenEntry chosenNow() const = 0;  // number 0: nothing is chosen, or it doesn't show
  virtual void chooseAgain(const ChosenEntry& left) = 0;

 private:
  static std::vector<AnyChoice*> of(UIScene screen);

  int64_t first_ = 0;  // the number of the entry with which the screen has opened
};

}  // namespace layer
