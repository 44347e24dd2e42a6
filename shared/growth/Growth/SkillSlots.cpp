/*
 * Keeps the state of the places for borrowed skills and answers questions about them. The list is
 * built on demand by all(), and takeNews() then replaces one entry at a time, so that position n
 * stays at index n - 1. Searches for a free place, an owner or a type run over this list, while
 * canOpen() and isShown() go by the rows of the place table and the player's levels. The free
 * functions sort skills on offer and word when a place opens.
 */
#include "shared/growth/Growth/SkillSlots.h"

#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/Skill.h"
#include "shared/cells/Markup.h"
#include "shared/growth/Growth/anyGroupHolds.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {
namespace {

enum Way : int64_t { atLevel = 1, atVip };  // how places open, and from when they show

int64_t quality(const SkillOffer& offer) {
  return offer.type == 1 ? SkillBaseData.Get(offer.skill).orEmpty().SkillCharacter
                         : SkillCorrData.Get(offer.skill).orEmpty().SkillCharacter;
}

// 0 can stand for "not found" because positions count from 1.
int64_t position(const List<SkillSlot>& slots, auto&& is) {
  auto found = lookUpIf(slots, is);
  return found ? found->m_pos : 0;
}

}  // namespace

int64_t slotTypeOf(int64_t type, int64_t skill) {
  return type == 1 ? SkillBaseData.Get(skill).orEmpty().AssemblingType
                   : SkillCorrData.Get(skill).orEmpty().AssemblingType;
}

std::string skillName(const SkillOffer& offer) {
  return offer.type == 1 ? ScriptCallHost::GetSkillSkillNameString(offer.skill)
                         : ScriptCallHost::GetSkillCorrSkillNameString(offer.skill);
}

Value skillStatus(const SkillOffer& offer, std::string_view source) {
  return Value::Values{offer.type, offer.skill, offer.index, offer.isOwned, offer.level, source};
}

void sortOffers(List<SkillOffer>& offers, EqualOffers order) {
  struct Ranked {
    std::tuple<bool, int64_t, int64_t, bool, int64_t> rank;
    SkillOffer offer;
  };
  std::vector<Ranked> ranked;
  const bool heldFirst = order == EqualOffers::heldFirst;
  // The tuples are compared from left to right and sorted in descending order, so true comes
  // before false. Negating the id turns its order round: of 5 and 9, -5 is the greater, and 5
  // comes first.
  for (const SkillOffer& offer : offers)
    ranked.push_back(
        {{offer.isOwned, quality(offer), offer.level, heldFirst && offer.isHeld,
          heldFirst ? offer.skill : -offer.skill},
         offer});
  std::ranges::stable_sort(ranked, std::greater(), &Ranked::rank);
  std::ranges::transform(ranked, offers.begin(), &Ranked::offer);
}

std::string openingText(const SkillPlaceRow& place, std::string atLevel) {
  const int64_t level = place.NeedPetLv;
  if (place.NeedWay == Way::atLevel)
    return Markup::inRed(atLevel.empty() ? ScriptCallHost::phrase("{0}级", level) : atLevel);
  // A way other than the two known ones gives an empty text.
  if (place.NeedWay != atVip) return {};
  return level <= PlayerInfo::me().vip ? Markup::inGreen(ScriptCallHost::phrase("AutoExport1166"))
                                       : Markup::inRed(str("VIP", level));
}

void sayIsClosed(const std::string& when) {
  if (when.empty()) say("AutoExport613");
  else CommonNotice::floatText(when);
}

const List<SkillSlot>& SkillSlots::all() const {
  // Adds only the places that are still absent, so what news has filled in stays. The size is read
  // anew each time: with a count of 3, an empty list gets the positions 1, 2 and 3.
  for (const int64_t all = count(); slots_->size() < all;) slots_->push_back({.m_pos = slots_->size() + 1});
  return *slots_;
}

bool SkillSlots::takeNews(const msg::SkillPlaceEntry& entry) {
  if (entry.m_pos < 1 || entry.m_pos > all().size()) return false;
  SkillSlot& slot = (*slots_)[entry.m_pos - 1];
  // Has to be read before the slot is overwritten. Later news of an open place still updates it,
  // but returns false.
  bool wasOpen = slot.m_isOpen;
  // Replaces the whole slot, which also sets type and readyAt back to 0. A place that was emptied
  // thus no longer blocks its former type.
  slot = {entry.m_pos, true, entry.m_id, entry.m_skill_id, entry.m_skill_idx};
  if (slot.owner) {
    slot.type = slotTypeOf(entry.m_type, entry.m_skill_id);
    const List<int64_t>& cooldown = SkillBaseData.Get(entry.m_skill_id).orEmpty().CDPara;
    // Skills that stars give are passive, and never have to cool down.
    const bool isActive = !entry.m_skill_idx;
    // The second value is in milliseconds, and the division drops the rest: 4500 adds 4 seconds.
    if (isActive && cooldown.size() > 1) slot.readyAt = math::floor(timer::time()) + cooldown[1] / 1000;
  }
  return !wasOpen;
}

int64_t SkillSlots::firstFree() const {
  return position(all(), [](const SkillSlot& slot) { return slot.m_isOpen && !slot.owner; });
}

int64_t SkillSlots::positionOf(int64_t owner, int64_t index) const {
  return position(all(), [=](const SkillSlot& slot) {
    // Empty places have owner 0, so without the first test a search for owner 0 would find one of
    // them.
    return owner && slot.owner == owner && slot.m_skill_idx == index;
  });
}

bool SkillSlots::canOpen(int64_t position, int64_t level) const {
  auto row = places_.Get(position);
  // The range has to be checked before all() is indexed with the position.
  if (!row || position < 1 || position > count() || all()[position - 1].m_isOpen || !isShown(position))
    return false;
  return row->NeedWay == atVip ? PlayerInfo::me().vip >= row->NeedPetLv
                               : row->NeedWay == atLevel && level >= row->NeedPetLv;
}

bool SkillSlots::isShown(int64_t position) const {
  auto row = places_.Get(position);
  // A place without a row or without conditions is shown. Conditions (1, 1, 50) and (2, 2, 3) are
  // in different groups, so level 50 or VIP 3 is enough; in the same group both would be needed.
  // Kinds other than these two count as fulfilled.
  return !row || row->Show.empty() || anyGroupHolds(row->Show, [](int64_t kind, int64_t value) {
    if (kind == atLevel) return PlayerInfo::me().level >= value;
    return kind != atVip || PlayerInfo::me().vip >= value;
  });
}

bool SkillSlots::opensAtVip(int64_t position) const {
  auto row = places_.Get(position);
  return row && row->NeedWay == atVip;
}

bool SkillSlots::takes(int64_t type) const {
  return std::ranges::none_of(all(), [=](const SkillSlot& slot) { return slot.type == type; });
}

}  // namespace layer
