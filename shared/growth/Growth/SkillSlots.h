#pragma once
#include "core/ModuleState.h"
#include "schema/Spirit.h"

namespace layer {

// Places into which the player puts skills that others offer: a mount, a horcrux, a constellation.
struct SkillSlot {
  int64_t m_pos = 0;
  bool m_isOpen = false;
  int64_t owner = 0;  // the id of the mount and so on that gives the skill; 0: the place is empty
  int64_t m_skillId = 0;
  int64_t m_skill_idx = 0;  // which of its owner's skills, if one offers several; counts from 1
  int64_t type = 0;         // from slotTypeOf: often only one skill of a type fits into the places
  int64_t readyAt = 0;      // the second at which it can work again
  bool operator==(const SkillSlot&) const = default;
};

struct SkillOffer {
  int64_t owner = 0, index = 0;
  int64_t type = 1;  // 1: a skill of its own; any other: something that changes another skill
  int64_t skill = 0, level = 0;
  bool isOwned = false, isHeld = false;  // the player owns what gives it; it is in a place
};
int64_t slotTypeOf(int64_t type, int64_t skill);
std::string skillName(const SkillOffer& offer);
// The answer to features that ask by name: its type, skill and index, whether it is owned, its level,
// and the source.
Value skillStatus(const SkillOffer& offer, std::string_view source);

// Sorts the skills: those that the player owns come first, then those of higher quality and level. Equal ones
// are sorted by the id of the skill: with lowerIdFirst the lower comes first; with heldFirst those in a place
// come first, and then the higher.
enum class EqualOffers { heldFirst, lowerIdFirst };
void sortOffers(List<SkillOffer>& offers, EqualOffers order = EqualOffers::heldFirst);

// Tells when a place opens, for the place itself. `atLevel` replaces the usual text for a level.
std::string openingText(const SkillPlaceRow& place, std::string atLevel = {});
void sayIsClosed(const std::string& when);  // when the player presses a place that isn't open yet

class SkillSlots {
 public:
  SkillSlots(int64_t count, Table<SkillPlaceRow, int64_t>& places) : count_(count), places_(places) {}
  explicit SkillSlots(Table<SkillPlaceRow, int64_t>& places) : SkillSlots(0, places) {}  // one for each row

  const List<SkillSlot>& all() const;
  bool takeNews(const msg::SkillPlaceEntry& entry);  // true: the place has just opened

  int64_t firstFree() const;  // the position of an open place that is empty; 0: none
  int64_t positionOf(int64_t owner, int64_t index = 0) const;  // 0: in none

  // A place can be opened at a level of its feature or at a VIP level; some are only shown from a level on.
  bool canOpen(int64_t position, int64_t level = 0) const;  // `level`: that of the feature
  bool isShown(int64_t position) const;
  bool opensAtVip(int64_t position) const;  // false: at a level of its feature
  std::string whenOpens(int64_t position) const { return openingText(places_.Get(position).orEmpty()); }
  bool takes(int64_t type) const;  // no place holds a skill of that type yet

 private:
  int64_t count() const { return count_ ? count_ : places_.rows().size(); }

  int64_t count_;
  Table<SkillPlaceRow, int64_t>& places_;
  mutable AccountState<List<SkillSlot>> slots_;
};

}  // namespace layer
