/*
 * Keeps the places that hold skills, says which may be opened or shown, and sorts the skills on
 * offer for them. Places count from 1, so 0 can mean that none was found. They are created closed
 * by all() and opened by know(); conditions come from the table of places and the player's level
 * and VIP level.
 */
#include "manager/Growth/SkillSlots.h"

#include <map>

#include "manager/PlayerInfo.h"
#include "schema/Skill.h"

namespace {

int64_t quality(const SkillOffer& offer) {
  // A skill without a row has quality 0.
  auto of = [&](auto& table) { return table.Get(offer.skill) ? table.Get(offer.skill)->SkillCharacter : 0; };
  return offer.type == 1 ? of(SkillBaseData) : of(SkillCorrData);
}

int64_t position(const List<SkillSlot>& slots, auto&& is) {
  auto found = std::ranges::find_if(slots, is);
  return found == slots.end() ? 0 : found->m_pos;
}

}  // namespace

void sortOffers(List<SkillOffer>& offers, EqualOffers order) {
  struct Ranked {
    std::tuple<bool, int64_t, int64_t, bool, int64_t> rank;
    SkillOffer offer;
  };
  std::vector<Ranked> ranked;
  for (const SkillOffer& offer : offers)
    ranked.push_back({{offer.isOwned, quality(offer), offer.level, offer.isHeld,
                       order == EqualOffers::higherIdFirst ? offer.skill : -offer.skill},
                      offer});
  std::ranges::stable_sort(ranked, std::greater(), &Ranked::rank);
  std::ranges::transform(ranked, offers.begin(), &Ranked::offer);
}

// Creates the missing places on demand, so go through it before indexing slots_, as know() does
// with its range check.
const List<SkillSlot>& SkillSlots::all() const {
  while (slots_->size() < count_) slots_->push_back({.m_pos = slots_->size() + 1});
  return *slots_;
}

bool SkillSlots::know(const msg::SkillPlaceEntry& entry) {
  if (entry.m_pos < 1 || entry.m_pos > all().size()) return false;
  SkillSlot& slot = (*slots_)[entry.m_pos - 1];
  bool wasOpen = slot.m_isOpen;
  slot = {entry.m_pos, true, entry.m_id, entry.m_skill_id, entry.m_skill_idx};
  // True only when this entry opened the place.
  return !wasOpen;
}

int64_t SkillSlots::openCount() const { return std::ranges::count_if(all(), &SkillSlot::m_isOpen); }

int64_t SkillSlots::firstFree() const {
  return position(all(), [](const SkillSlot& slot) { return slot.m_isOpen && !slot.owner; });
}

int64_t SkillSlots::positionOf(int64_t owner, int64_t index) const {
  return position(all(), [=](const SkillSlot& slot) {
    // Owner 0 marks an empty place and must never match.
    return owner && slot.owner == owner && slot.m_skill_idx == index;
  });
}

bool SkillSlots::canOpen(int64_t position, int64_t level) const {
  enum { atLevel = 1, atVip };
  auto row = places_.Get(position);
  if (!row || position < 1 || position > count_ || all()[position - 1].m_isOpen || !isShown(position))
    return false;
  // NeedPetLv holds the VIP level or the given level, depending on NeedWay; any other way stays
  // closed.
  return row->NeedWay == atVip ? PlayerInfo::me().vip >= row->NeedPetLv
                               : row->NeedWay == atLevel && level >= row->NeedPetLv;
}

// Conditions of one group must all hold, and one group is enough.
bool SkillSlots::isShown(int64_t position) const {
  enum { level = 1, vip };
  auto row = places_.Get(position);
  if (!row || row->Show.empty()) return true;
  std::map<int64_t, bool> groups;
  for (const auto& condition : row->Show) {
    bool holds = condition[1] == level ? PlayerInfo::me().level >= condition[2]
                 : condition[1] == vip ? PlayerInfo::me().vip >= condition[2]
                                       : true;
    // A group starts true and one failed condition spoils it. {1, 1, 50}, {1, 2, 3}, {2, 2, 6} ask
    // for level 50 with VIP 3, or for VIP 6 alone.
    bool& group = groups.emplace(condition[0], true).first->second;
    group = group && holds;
  }
  return std::ranges::any_of(groups, &std::pair<const int64_t, bool>::second);
}
