#pragma once
#include <string>

#include "host/Walking.h"
#include "screens/Page.h"

namespace layer {

// The bosses of the map of now, behind a button. A tap on one of them walks the player there.
class BossList final : public Page {
 public:
  struct Boss {
    int64_t id = 0, level = 0;  // 0: it isn't told
    std::string state = {};     // whether it is there
    LocalPlayer::Place place = {};
  };
  BossList(Page& owner, std::string_view path, Function<List<Boss>()> bosses);
  void unfold(bool shows);

  static std::string respawnText(double seconds);  // or that the boss is there

 private:
  Controls controls() override;
  void draw(Node row, int64_t index);

  const Function<List<Boss>()> told_;
  List<Boss> bosses_;
  bool isUnfolded_ = false;
};

}  // namespace layer
