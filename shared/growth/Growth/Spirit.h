#pragma once
#include <array>

#include "core/ModuleState.h"
#include "schema/Growth.h"
#include "schema/Spirit.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Raise.h"

namespace layer {

// All items of a table as food.
List<Food> foodOf(Table<GrowthExpItemRow, int64_t>& items);

struct SpiritKind {
  Table<SpiritLevelRow, int64_t>& levels;
  Table<SpiritPillRow, std::string>& pills;
  Table<SpiritPillAttrRow, int64_t>& pillAttributes;
  Table<GrowthExpItemRow, int64_t>& expItems;
  int64_t percentage;                // the attribute with which a pill raises all others
  int64_t functionId, switchId = 0;  // the gate that opens the spirit
};

struct SpiritProgress {
  msg::SpiritState record{.m_lv = 1};
  bool isOpen = false, risen = false;
};

// The companion spirit of mounts, pets or wings. It gains levels by being fed, and eats three types of pills.
// How many pills it may eat depends on the player's level.
class Spirit {
 public:
  static constexpr int64_t pillTypes = 3;

  explicit Spirit(const SpiritKind& kind) : kind_(kind) {}

  void takeNews(const msg::SpiritState& state, bool isLogin = false);
  int64_t level() const { return state_->isOpen ? state_->record.m_lv : 0; }
  bool hasRisen() const { return state_->risen; }  // the last news brought a new level, not that of a login
  // Open places of the forge, as bits from 1 on.
  int64_t slotMask() const { return state_->record.m_skill_t_mask; }

  Raise nextRaise() const;
  Raise nextPill(int64_t type) const;       // `level` there is how many it has eaten
  int64_t pill(int64_t type) const;         // the id of the item; 0: there is none
  int64_t mostPills(int64_t itemId) const;  // how many it may eat in all at the player's level
  bool hasRedPoint() const;                 // for its level and its pills
  bool isUnlocked() const;

  PropertyList attributes(int64_t level) const;  // together with those of its pills
  PropertyList attributes() const { return attributes(state_->record.m_lv); }
  int64_t battleValue() const;
  int64_t scoreOfPills() const;

 private:
  int64_t pillsEaten(int64_t type) const;
  std::string whyLocked() const;  // empty: its function is open

  const SpiritKind kind_;
  AccountState<SpiritProgress> state_;
};

}  // namespace layer
