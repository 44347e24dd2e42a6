/*
 * Works out which skills the records offer through their stars or awakenings, and whether the
 * places of the spirit and the forge have something to do. Offers are computed from the tables at
 * each call. Only the forged record ids and the flag that the forge was seen are read from the
 * shared state. The red point checks combine these offers with free places, costs and day marks,
 * and the two mark methods quieten the same checks once the player has looked.
 */
#include "shared/growth/Growth/Growth.h"

#include "core/lookUp.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using enum GrowthStep;

// The skills that records give, and the places of the spirit and the forge that hold them.

namespace {
template <class Row>
const auto& skillsOf(const Row& row, int64_t grade) {
  // Grade 0 reads Skill, 1 reads Skill1 and so on. Grades outside 0 to 3 are clamped, so 5 reads
  // Skill3. The result refers into the row and is valid only as long as the row is.
  const std::array ofGrades{&row.Skill, &row.Skill1, &row.Skill2, &row.Skill3};
  return *ofGrades.at(static_cast<size_t>(std::clamp<int64_t>(grade, 0, 3)));
}
}  // namespace

template <class Each>
void Growth::starSkills(const GrowthRecord& record, Each each) const {
  auto row = kind.stars.Get(key(record.m_cfgId, record.m_starLv));
  if (!row) return;
  int64_t index = 0;
  // The index grows before the entry is tested, so a blank entry is skipped but still counted.
  // With the second of three blank, the offers get 1 and 3. Slots find a held skill by owner and
  // index, so this numbering must stay stable.
  for (const auto& skill : skillsOf(*row, canGrade(record) ? record.m_grade : 0))
    if (++index; skill.size() > 1) each(SkillOffer{record.m_cfgId, index, skill[0], skill[1], row->SkillLv});
}
List<SkillOffer> Growth::starSkills(const GrowthRecord& record) const {
  List<SkillOffer> all;
  starSkills(record, [&](const SkillOffer& skill) { all.push_back(skill); });
  return all;
}

SkillOffer Growth::awakenedSkill(const GrowthRecord& record) const {
  // An empty offer, with skill 0, means that the record has no awakening skill now. Callers test
  // for that 0.
  auto row = kind.awakens.Get(key(record.m_cfgId, record.m_awakeLv));
  if (!row) return {};
  const List<int64_t>& skill = skillsOf(*row, canGrade(record) ? record.m_grade : 0);
  if (skill.size() < 2) return {};
  return {.owner = record.m_cfgId, .type = skill[0], .skill = skill[1], .level = row->SkillLv};
}

SkillOffer Growth::nextAwakenedSkill(const GrowthRecord& record) const {
  const SkillOffer now = awakenedSkill(record);
  // The row count caps the search in case m_maxAwakeLv is larger than the table.
  const int64_t last = std::min(record.m_maxAwakeLv, kind.awakens.rows().size());
  // Raises a copy one awakening at a time until the skill's level grows. If awakening 2 and 3 give
  // level 1 and 4 gives level 2, a record at 2 gets the offer of 4. An empty offer means that no
  // later one is better.
  for (GrowthRecord later = record; later.m_awakeLv < last;) {
    ++later.m_awakeLv;
    if (SkillOffer skill = awakenedSkill(later); skill.level > now.level) return skill;
  }
  return {};
}

void Growth::celebrateSkill(const GrowthRecord& record) const {
  // Expects a record that already has its new awakening, and compares it with a copy one lower.
  // Nothing opens unless the skill's level went up, and a record without a skill before gets the
  // panel for a learnt one.
  GrowthRecord before = record;
  --before.m_awakeLv;
  SkillOffer had = awakenedSkill(before), has = awakenedSkill(record);
  const auto shown = kind.number;
  if (!has.skill || had.level >= has.level) return;
  if (!had.skill) GrowthShowcaseManager::SkillLearntPanel.Open({shown, record.m_cfgId, has.type, has.skill});
  else
    GrowthShowcaseManager::SkillRaisedPanel.Open(
        {.kind = shown,
         .cfgId = record.m_cfgId,
         .skillType = has.type,
         .before = {had.skill, had.level},
         .now = {has.skill, has.level}});
}

// Calls `each` for every skill that a record offers: several from its stars, or, for kinds with grades, the
// one from its awakening.
template <class Each>
void Growth::skillOffers(Each each) const {
  for (const GrowthRecord& record : all()) {
    if (!record.m_needShow) continue;
    if (kind.grades) {
      SkillOffer offer = awakenedSkill(record);
      if (offer.skill) each(record, offer);
    } else starSkills(record, [&](const SkillOffer& offer) { each(record, offer); });
  }
}

List<SkillOffer> Growth::skillOffers() const {
  List<SkillOffer> all;
  // The offer is taken by value so that ownership and its place can be filled in before it is
  // stored.
  skillOffers([&](const GrowthRecord& record, SkillOffer offer) {
    offer.isOwned = record.m_isHave;
    offer.isHeld = slots.positionOf(offer.owner, offer.index);
    all.push_back(offer);
  });
  sortOffers(all);
  return all;
}

bool Growth::canOpenAnyPlace() const {
  return std::ranges::any_of(slots.all(), [this](const SkillSlot& slot) {
    return slots.opensAtVip(slot.m_pos) && slots.canOpen(slot.m_pos);
  });
}
void Growth::markSkillsSeen() const {
  // The mark is set only when a place can be opened. Otherwise a look at an idle screen would use
  // up the day's mark that skillsAreRed asks for.
  if (canOpenAnyPlace()) ServerValueManager::markToday(kind.skillMark);
}

bool Growth::skillsAreRed() const {
  if (!spirit.isUnlocked()) return false;
  if (canOpenAnyPlace() && ServerValueManager::isNewDayFor(kind.skillMark)) return true;
  // Waiting skills count only while a place is free to take one.
  if (!slots.firstFree()) return false;
  bool isWaiting = false;
  skillOffers([&](const GrowthRecord& record, const SkillOffer& offer) {
    // skillOffers can't be stopped early, so once a match is found the rest are passed over
    // cheaply. Kinds with grades skip the check whether the slots take the skill's type.
    isWaiting = isWaiting || (record.m_isHave && !slots.positionOf(offer.owner, offer.index) &&
                              (kind.grades || slots.takes(slotTypeOf(offer.type, offer.skill))));
  });
  return isWaiting;
}

bool Growth::isForgeOpen(int64_t place) const {
  // Place n is bit n of the mask, with bit 0 unused: 0b0110 means that places 1 and 2 are open.
  // Kinds without a forge table have no open place.
  return kind.forgePlaces && place >= 1 && place <= forgeCount && spirit.slotMask() >> place & 1;
}
bool Growth::canOpenForge(int64_t place) const {
  auto row = kind.forgePlaces ? kind.forgePlaces->Get(place) : nullptr;
  return row && !isForgeOpen(place) && row->NeedLv <= spirit.level() && row->VIPLv <= PlayerInfo::me().vip;
}

SkillOffer Growth::forgedSkill(int64_t place) const {
  // A forge place stores the record's id, not the skill, so the forged skill changes along with
  // the record's awakening.
  auto found = lookUp(state_->forged, place);
  auto record = found ? find(*found) : nullptr;
  return record ? awakenedSkill(*record) : SkillOffer();
}
bool Growth::isForged(int64_t skill) const {
  // Pass a skill other than 0: a place whose record offers none compares as 0. canForge tests this
  // first.
  return std::ranges::any_of(
      state_->forged, [&](const auto& held) { return forgedSkill(held.first).skill == skill; });
}

List<Cost> Growth::forgeCost() const {
  auto row = kind.forgeCosts ? kind.forgeCosts->Get(0) : nullptr;
  return row ? firstCost(row->NeedItem) : List<Cost>();
}

bool Growth::canOpenAnyForge() const {
  for (int64_t place = 1; place <= forgeCount; ++place)
    if (canOpenForge(place)) return true;
  return false;
}
bool Growth::canForge() const {
  // Forging needs a free place, so with 3 open and 2 filled it can go on. It also needs a known
  // and affordable cost, and an owned record whose skill isn't forged yet.
  int64_t open = 0, filled = 0;
  for (int64_t place = 1; place <= forgeCount; ++place) {
    open += isForgeOpen(place);
    filled += forgedSkill(place).skill != 0;
  }
  const List<Cost> cost = forgeCost();
  return filled < open && !cost.empty() && cost[0].enough() &&
         std::ranges::any_of(
             all(),
             [&](const GrowthRecord& record) {
               const int64_t skill = record.m_isHave ? awakenedSkill(record).skill : 0;
               return skill && !isForged(skill);
             });
}
// The two reasons for the red point fade differently: opening a place is marked for the day,
// forging by a flag in the state. Each is marked only if it applies now.
void Growth::markForgeSeen() {
  if (canOpenAnyForge()) ServerValueManager::markToday(kind.forgeMark);
  if (canForge()) state_->hasSeenForge = true;
}

bool Growth::forgeIsRed() const {
  if (!kind.forgePlaces || !spirit.isUnlocked()) return false;
  return (canOpenAnyForge() && ServerValueManager::isNewDayFor(kind.forgeMark)) ||
         (!state_->hasSeenForge && canForge());
}

bool Growth::spiritIsRed() const {
  return spirit.hasRedPoint() || gear.hasRedPoint() || skillsAreRed() || forgeIsRed();
}

}  // namespace layer
