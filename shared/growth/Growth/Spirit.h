#pragma once
#include <array>

#include "core/ModuleState.h"
#include "schema/Growth.h"
#include "schema/Spirit.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Raise.h"

namespace layer {

// All items of such a table as food.
List<Food> foodOf(Table<GrowthExpItemRow, int64_t>& items);

struct SpiritKind {
  Table<SpiritLevelRow, int64_t>& levels;
  Table<SpiritPillRow, int64_t>& pills;
  Table<SpiritPillAttrRow, int64_t>& pillAttributes;
  Table<GrowthExpItemRow, int64_t>& expItems;
  int64_t percentage;                // the attribute with which a pill raises all others
  int64_t functionId, switchId = 0;  // what opens it
};

struct SpiritProgress {
  msg::SpiritState told{.m_lv = 1};
  bool isOpen = false, risen = false;
};

// The companion spirit of a feature: it rises by being fed, and eats three types of pills, up to a cap that
// the player's level sets.
class Spirit {
 public:
  static constexpr int64_t pillTypes = 3;

  explicit Spirit(const SpiritKind& kind) : kind_(kind) {}

  void takeNews(const msg::SpiritState& state);
  int64_t level() const { return state_->isOpen ? state_->told.m_lv : 0; }
  bool hasRisen() const { return state_->risen; }  // with the last news
  int64_t slotMask() const { return state_->told.m_skill_t_mask; }

  Raise nextRaise() const;
  Raise nextPill(int64_t type) const;       // its level is how many were eaten
  int64_t pill(int64_t type) const;         // the item; 0 without a row
  int64_t mostPills(int64_t itemId) const;  // that may have been eaten in all
  bool hasRedPoint() const;                 // of the level and the pills
  bool isUnlocked() const;

  PropertyList attributes(int64_t level) const;  // with the pills
  PropertyList attributes() const { return attributes(state_->told.m_lv); }
  int64_t battleValue() const;
  int64_t scoreOfPills() const;  // of those that were eaten

 private:
  int64_t pillsEaten(int64_t type) const;
  std::string whyLocked() const;  // nothing once its function is open

  const SpiritKind kind_;
  AccountState<SpiritProgress> state_;
};

}  // namespace layer
