#pragma once
#include <array>

#include "features/daily/DailyTaskManager/DailyTaskManager.h"
#include "screens/Page.h"
#include "screens/VisitListener.h"
#include "shared/cells/ItemCellData.h"
#include "shared/screens/Effect.h"

namespace layer {

// The bar with the day's activity points, and the rewards of each tier that these reach.
class PointsBar final : public Page, public VisitListener {
 public:
  PointsBar(Page& owner, std::string_view path) : Page(owner, path) { turnOn(true); }

 private:
  // The state of a reward, from the least to the most urgent: the bar scrolls to the highest one. lastOfAll
  // stands for the last tier once it is reached.
  enum State { nothing, taken, far, lastOfAll, needsRecharge, rechargeWaits, waits };
  struct Reward {
    List<ItemCellData> items = {};
    State state = nothing;
  };
  struct Box {
    DailyTaskManager::Tier tier = {};
    std::array<Reward, 2> rewards = {};  // the index is a DailyTaskManager::Reward
  };

  Controls controls() override;
  void enable() override;
  void disable() override { effects_.end(); }
  void gone() override { lookedAt_ = -1; }
  int64_t count();
  State best() const;
  void drawBar(Node bar) const;
  void draw(Node node, int64_t index);
  void drawReward(Node node, const Box& box, int64_t kind);
  void lookAtBest(Node list);
  void claimAll() const;
  static void offerRecharge();

  static List<Box> boxes();
  static State stateOf(const Box& box);

  List<Box> boxes_;
  int64_t lookedAt_ = -1;
  Effects effects_;
};

}  // namespace layer
