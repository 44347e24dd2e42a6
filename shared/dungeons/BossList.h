#pragma once
#include <string>

#include "host/Walking.h"
#include "screens/Page.h"

namespace layer {

// The bosses of the player's map, in a list that a button unfolds. A tap on a boss walks the player there.
class BossList final : public Page {
 public:
  struct Boss {
    int64_t id = 0, level = 0;  // level 0: only the name shows
    std::string state = {};     // whether the boss is there, or when it comes back
    LocalPlayer::Place place = {};
  };
  BossList(Page& owner, std::string_view path, Function<List<Boss>()> bosses);
  void unfold(bool shows);

  static std::string respawnText(double seconds);  // when the boss comes back; 0: that it is there

 private:
  Controls controls() override;
  void draw(Node row, const Boss& boss);

  const Function<List<Boss>()> currentBosses_;
  bool isUnfolded_ = false;
};

}  // namespace layer
