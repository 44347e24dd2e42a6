/*
 * Works out which skills a constellation offers, keeps the state of the shared holes and sends the
 * requests that change them. skills picks the configuration row by the guards' stars, then decides
 * entry by entry between the awake skill and its default. The holes change through setHole, which
 * takes the server's news; openHole, insertSkill and removeSkill merely send. The red dots combine
 * both sides with a mark in PlayerPrefs.
 */
#include "features/constellations/ConstellationSkills.h"

#include "core/anyOf.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/constellations/ConstellationGuards.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;

namespace ConstellationManager {
namespace {

SkillSlots holes{ConstellationSkillHoleData};

// The highest row for which the guards have enough stars. A constellation's rows are in ascending order.
const ConstellationSkillRow& skillRow(const Constellation& constellation) {
  const int64_t stars = guardStars(constellation);
  LookupResult<ConstellationSkillRow> reached;
  // Later matches overwrite earlier ones, so ascending order matters: with GuardStar 0, 5 and 10
  // and 7 stars, the row with 5 remains. If none matches, the empty row yields no skills.
  for (const auto& row : ConstellationSkillData.rows())
    if (row.ID == constellation.id && row.GuardStar <= stars) reached = &row;
  return reached.orEmpty();
}

std::string offerKey(int64_t hole) {
  // The player's id is part of the key, so accounts on one device keep separate marks.
  return str(PlayerInfo::me().id, "XZSkillHoleDiamondUnlockRedpoint", hole);
}

}  // namespace

List<SkillOffer> skills(const Constellation& constellation) {
  const auto& row = skillRow(constellation);
  const int64_t guards = guardsInBattle(constellation);
  List<SkillOffer> offers;
  for (int64_t i = 0; i < std::min(row.SkillId.size(), row.DefSkill.size()); ++i) {
    const auto& entry = row.SkillId[i];  // type, skill, _, level, _, number of guards that it needs
    if (entry.size() < 6) continue;
    // With the entry {1, 501, 0, 3, 0, 2}, two guards give skill 501 at level 3; one guard gives
    // DefSkill[i] at level 0, not owned.
    const bool isAwake = entry[5] <= guards;
    SkillOffer offer{
        .owner = constellation.id,
        .index = i + 1,
        .type = entry[0],
        .skill = isAwake ? entry[1] : row.DefSkill[i],
        .level = isAwake ? entry[3] : 0,
        .isOwned = isAwake};
    // Must follow the choice of skill above, because holeOf compares owner and skill.
    offer.isHeld = holeOf(offer) > 0;
    offers.push_back(offer);
  }
  return offers;
}
List<SkillOffer> allSkills() {
  List<SkillOffer> all;
  for (int64_t id : listedIds())
    if (ConstellationBaseData.Get(id).orEmpty().Open == 1)
      for (const SkillOffer& offer : skills(*find(id))) all.push_back(offer);
  return all;
}

const SkillSlots& skillHoles() { return holes; }
void setHole(const msg::SkillHole& news) {
  // News without a skill also clears m_id, whatever the message carries there, so that an emptied
  // hole keeps no owner.
  holes.takeNews(
      {.m_pos = news.m_position,
       .m_id = news.m_skill_id ? news.m_id : 0,
       .m_skill_id = news.m_skill_id,
       .m_type = 1});
}
int64_t holeOf(const SkillOffer& offer) {
  for (const SkillSlot& hole : holes.all())
    if (hole.owner == offer.owner && hole.m_skillId == offer.skill) return hole.m_pos;
  return 0;
}
std::string opensWhen(int64_t hole) {
  const auto& row = ConstellationSkillHoleData.Get(hole).orEmpty();
  return layer::openingText(row, phrase("XZSkillPanel_Stars", row.NeedPetLv));
}
bool canOpenHole(int64_t hole) { return holes.canOpen(hole, totalStars()); }
List<Cost> priceOf(int64_t hole) {
  return firstCost(ConstellationSkillHoleData.Get(hole).orEmpty().NeedItem);
}
bool lockedHoleIsRed(int64_t hole) {
  const auto price = priceOf(hole);
  // A hole without a price gets no dot here. The others need their conditions met, no mark from
  // markOfferSeen and enough of the first cost.
  return !price.empty() && canOpenHole(hole) && PlayerPrefs::GetInt(offerKey(hole)) != 1 && price[0].enough();
}
bool lockedHolesAreRed() {
  return std::ranges::any_of(allConstellations(), &Constellation::isActive) &&
         anyOf(holes.all(), [](const SkillSlot& hole) { return lockedHoleIsRed(hole.m_pos); });
}
bool isIdle(const SkillOffer& offer) {
  // The default skill of a sleeping entry has level 0 and so doesn't count as idle.
  return offer.level > 0 && !offer.isHeld && find(offer.owner).orEmpty().isActive;
}
bool emptyHolesAreRed() { return holes.firstFree() && std::ranges::any_of(allSkills(), isIdle); }
void markOfferSeen(int64_t hole) {
  PlayerPrefs::SetInt(offerKey(hole), 1);
  PlayerPrefs::Save();
  // Comes after the mark is stored, so that listeners who ask lockedHoleIsRed again already find
  // it.
  eventHub::emit(changed);
}

void openHole(int64_t hole) { send(msg::U2GS_constellation_unlock_skill_position{{.m_position = hole}}); }
void insertSkill(int64_t hole, const SkillOffer& offer) {
  send(msg::U2GS_constellation_equip_skill{
      .m_skill_position_id = hole,
      .m_skill_id = offer.skill,
      .m_id = offer.owner,
      .m_skill_index = offer.index});
}
void removeSkill(int64_t hole) { send(msg::U2GS_constellation_remove_skill{{.m_position = hole}}); }

}  // namespace ConstellationManager
}  // namespace layer
