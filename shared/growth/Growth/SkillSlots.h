#pragma once
#include "core/ModuleState.h"
#include "schema/Spirit.h"

namespace layer {

// Places into which the player puts skills that others offer: a mount, a horcrux, a constellation.
struct SkillSlot {
  int64_t m_pos = 0;
  bool m_isOpen = false;
  int64_t owner = 0;  // whose skill it is; 0: the place is empty
  int64_t m_skillId = 0;
  int64_t m_skill_idx = 0;  // which of its owner's skills, where one offers several
  int64_t type = 0;         // some places hold only one skill of a type
  int64_t readyAt = 0;      // when it can work again
  bool operator==(const SkillSlot&) const = default;
};

struct SkillOffer {
  int64_t owner = 0, index = 0;
  int64_t type = 1;  // 1 a skill, else a correction of one
  int64_t skill = 0, level = 0;
  bool isOwned = false, isHeld = false;  // by the player, in a place
};
int64_t slotTypeOf(int64_t type, int64_t skill);
std::string skillName(const SkillOffer& offer);
// For whoever asks by name: its type, skill and place, whether it is owned, its level, and what gives it.
Value skillStatus(const SkillOffer& offer, std::string_view source);

// The player's own ahead of the others, then by quality and level. Equal ones go by their skills' ids: the
// lower first, or those in a place and then the higher.
enum class EqualOffers { heldFirst, lowerIdFirst };
void sortOffers(List<SkillOffer>& offers, EqualOffers order = EqualOffers::heldFirst);

// When a place opens, in the words that stand there until then.
std::string openingText(const SkillPlaceRow& place, std::string atLevel = {});
void sayIsClosed(const std::string& when);  // to whoever presses a place that isn't open yet

class SkillSlots {
 public:
  SkillSlots(int64_t count, Table<SkillPlaceRow, int64_t>& places) : count_(count), places_(places) {}
  explicit SkillSlots(Table<SkillPlaceRow, int64_t>& places) : SkillSlots(0, places) {}  // one for each row

  const List<SkillSlot>& all() const;
  bool takeNews(const msg::SkillPlaceEntry& entry);  // true: the place has just opened

  int64_t firstFree() const;  // the position of an open place that is empty; 0 without one
  int64_t positionOf(int64_t owner, int64_t index = 0) const;  // 0: in none

  // A place opens at a level of its feature or at a VIP level; some show only from a level on.
  bool canOpen(int64_t position, int64_t level = 0) const;  // it is closed, and the player may ask for it
  bool isShown(int64_t position) const;
  bool opensAtVip(int64_t position) const;  // else at another level
  std::string opens(int64_t position) const { return openingText(places_.Get(position).orEmpty()); }
  bool takes(int64_t type) const;  // no place holds a skill of that type

 private:
  int64_t count() const { return count_ ? count_ : places_.rows().size(); }

  int64_t count_;
  Table<SkillPlaceRow, int64_t>& places_;
  mutable AccountState<List<SkillSlot>> slots_;
};

}  // namespace layer
