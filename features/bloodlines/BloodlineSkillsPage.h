#pragma once
#include "screens/Page.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/screens/Effect.h"
#include "shared/screens/KeptChoice.h"

namespace layer {

// The skills of a bloodline, and what the chosen skill does now and at its next level.
class BloodlineSkillsPage final : public Page {
 public:
  using Page::Page;

  void show(int64_t id);  // the skills of that bloodline; none is chosen if it is another one than before
  void celebrate();       // a skill has risen

 private:
  struct Place {
    int64_t number = 0, opensAt = 0;  // the step that unlocks it
  };
  enum State { locked, learnable, learnt, full };

  Controls controls() override;
  void disable() override;
  List<Place> places() const;
  State stateOf(int64_t place) const;
  SkillOffer skill(int64_t levelsAhead = 0) const;  // the chosen one
  void draw(Node button, const Place& place);
  std::string name() const;
  std::string title() const;
  std::string condition() const;
  void choose(int64_t place);
  void grow();

  int64_t id_ = 0, place_ = 0;
  KeptChoice kept_{*this, "Skills/List", place_};
  Effects glows_;
  Effect celebration_;
};

}  // namespace layer
