/*
 * Works out who can guard a constellation's places, how strong a guard is and whether a stronger
 * one is free, and sends the requests that change guards. A place is looked up twice: its table
 * row gives the type and least rarity that it takes, the constellation's state gives the id that
 * guards there. The type then decides whether that id is read from a Growth record or from the
 * relics of HolyManager. The requests leave the state as it is; it changes when the server's news
 * arrives.
 */
#include "features/constellations/ConstellationGuards.h"

#include "core/anyOf.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/holies/HolyManager.h"
#include "host/Texts.h"
#include "schema/HolyManager.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

namespace layer {

using ScriptCallHost::phrase;

namespace ConstellationManager {
namespace {

// The rules of mounts, pets or wings. Relics have other ones.
const Growth* growthOf(int64_t type) {
  // Null stands for relics and for unknown types alike. Callers go on to relicOf or test for
  // relic, which tells the two apart.
  switch (type) {
    case mount: return &layer::growthOf(WhatGrows::Mount);
    case pet: return &layer::growthOf(WhatGrows::Pet);
    case wing: return &layer::growthOf(WhatGrows::Wing);
    default: return nullptr;
  }
}

// The index is the rarity, so 0 is "A" and 3 is "SSS".
constexpr std::string_view letters[] = {"A", "S", "SS", "SSS"};

// Without the test of the type, an id of an unknown type would be looked up as if it were a
// relic's.
LookupResult<HolyRelic> relicOf(int64_t type, int64_t id) {
  return type == relic ? HolyManager::ownedRelic(id) : nullptr;
}
int64_t relicRarity(int64_t id) { return HallowsBaseNewData.Get(id).orEmpty().RareType; }

// The rarity is a lower bound: a place that asks for 2 also takes 3. An unknown type gives an
// empty list.
List<int64_t> guardsOf(int64_t type, int64_t rarity) {
  List<int64_t> ids;
  if (const Growth* growth = growthOf(type)) {
    for (const GrowthRecord& record : growth->all())
      if (record.m_isHave && record.m_ssr >= rarity) ids.push_back(record.m_cfgId);
  } else if (type == relic) {
    for (const HolyRelic& holy : HolyManager::activeRelics())
      if (relicRarity(holy.m_holy_id) >= rarity) ids.push_back(holy.m_holy_id);
  }
  return ids;
}

int64_t starOf(int64_t type, int64_t id) {
  // 0 means that nobody guards, so there is nothing to look up.
  if (!id) return 0;
  if (const Growth* growth = growthOf(type)) return growth->find(id) ? growth->find(id)->m_starLv : 0;
  const auto holy = relicOf(type, id);
  return holy ? holy->m_star : 0;
}

}  // namespace

std::string rarityLetters(int64_t rarity) {
  // Rarities below 0 or above 3 give an empty text instead of reading past the array.
  return rarity >= 0 && rarity < std::ssize(letters) ? std::string(letters[rarity]) : std::string();
}
std::string rarityIcon(int64_t rarity) {
  const std::string word = rarityLetters(rarity);
  // Rarity 2 gives "Atlas34/34_ic_SS". Without letters the path is empty too, not a prefix that
  // names no icon.
  return word.empty() ? word : "Atlas34/34_ic_" + word;
}
std::string guardTypeName(int64_t type) {
  constexpr std::string_view keys[] = {
      "Mount_text11", "AutoExport2524", "AstrolabeText77", "Synthetic1_17_0_4"};
  // Types count from 1 and keys from 0, so wing (3) reads keys[2]. The keys have to keep the order
  // of GuardType.
  return type >= mount && type <= relic ? phrase(keys[type - 1]) : std::string();
}

// Brings growth records and relics into one shape, so that the panel can draw both alike. The
// result is missing if the player has no such record or the type is unknown.
std::optional<Guard> guardOf(int64_t id, int64_t type) {
  if (const Growth* growth = growthOf(type)) {
    const auto record = growth->find(id);
    if (!record) return {};
    return Guard{
        .id = id,
        .rarity = growth->rarity(*record),
        .star = record->m_starLv,
        .isReborn = record->m_is_rein,
        .name = growth->kind.base.Get(id).orEmpty().Name,
        .picture = growth->picture(*record)};
  }
  const auto holy = relicOf(type, id);
  if (!holy) return {};
  const auto& row = HallowsBaseNewData.Get(id).orEmpty();
  return Guard{
      .id = id,
      .rarity = row.RareType,
      .star = holy->m_star,
      .isReborn = holy->m_is_rein,
      .name = ItemDisplay::itemName(id),
      .picture = "Textures/png/itemicon/" + row.HeadPic};
}

// An absent guard, a missing record and an unknown type all count 0. That lets callers compare an
// empty place with a candidate without a case of its own.
int64_t guardBattleValue(int64_t id, int64_t type) {
  if (!id) return 0;
  if (const Growth* growth = growthOf(type)) {
    const auto record = growth->find(id);
    return record ? growth->battleValue(*record) : 0;
  }
  const auto holy = relicOf(type, id);
  return holy ? math::floor(HolyManager::relicBattleValue(
                    id, holy->m_holy_lv, holy->m_break_lv, holy->m_star, holy->m_refine_lv))
              : 0;
}

int64_t battleValueWithoutStars(int64_t id, int64_t type) {
  if (const Growth* growth = growthOf(type)) {
    const auto record = growth->find(id);
    const auto base = growth->kind.base.Get(id);
    if (!record || !base) return 0;
    // The star's increase counts in ten-thousandths and is divided out again: with an AttrIncrease
    // of 2000, an attribute of 1200 becomes 1200 / 1.2 = 1000. Only attributes that the base row
    // names are divided; the others stay as they are.
    const auto& star = growth->kind.stars.Get(key(id, record->m_starLv)).orEmpty();
    PropertyList all = growth->attributes(*record);
    for (const auto& entry : base->AttrBase)
      if (!entry.empty() && all[entry[0]])
        all.set(entry[0], all[entry[0]] / (1 + double(star.AttrIncrease) / 10000));
    return BattleValueManager::battleValue(all);
  }
  const auto holy = relicOf(type, id);
  if (!holy) return 0;
  using namespace HolyManager;
  double value = baseBattleValue(*holy);
  for (const PropertyList& part : {levelAttributes(*holy), starAttributes(*holy), awakeningAttributes(*holy)})
    value += double(BattleValueManager::battleValue(part));
  return math::floor(value);
}

// ---- places ----

const ConstellationGuardRow& guardPlace(const Place& place) {
  // A place without a row gives the empty row, so callers read its fields without a test.
  return ConstellationGuardData.Get(key(place.constellationId, place.position)).orEmpty();
}
// The rows are keyed by constellation and star, and the position is only a value in them, so the
// whole table is searched.
int64_t unlockStar(const Place& place) {
  int64_t star = 0;
  for (const auto& row : ConstellationStarData.rows())
    if (row.ID == place.constellationId && row.UnlockGuardPosit == place.position)
      star = std::max(star, row.Star);
  return star;
}
// Positions count from 1, the array from 0. An unknown constellation or a position outside the
// array gives the same answer as a locked place, so callers need only one test.
std::optional<int64_t> guardAt(const Place& place) {
  const auto constellation = find(place.constellationId);
  if (!constellation || place.position < 1 || place.position > std::ssize(constellation->m_guard)) return {};
  return constellation->m_guard[static_cast<size_t>(place.position - 1)];
}
std::optional<Place> placeGuardedBy(int64_t id) {
  for (const Constellation& constellation : allConstellations()) {
    const auto& guards = constellation.m_guard;
    // The test of id matters because empty places hold 0: a search for 0 would otherwise report
    // the first empty place as guarded. The index found becomes a position again by adding 1.
    if (auto found = std::ranges::find(guards, id); id && found != guards.end())
      return Place{constellation.id, found - guards.begin() + 1};
  }
  return {};
}
List<int64_t> candidates(const Place& place) {
  const auto& takes = guardPlace(place);
  // Each value is kept beside its id, so it is worked out once per guard and not at every
  // comparison of the sort.
  std::vector<std::pair<int64_t, int64_t>> ranked;
  for (int64_t id : guardsOf(takes.GuardType, takes.GuardGrade))
    if (!placeGuardedBy(id)) ranked.emplace_back(guardBattleValue(id, takes.GuardType), id);
  // Guards of equal value keep the order of guardsOf: ids 7, 8 and 9 worth 500, 800 and 500 come
  // out as 8, 7, 9.
  std::ranges::stable_sort(ranked, std::greater(), &std::pair<int64_t, int64_t>::first);
  List<int64_t> ids;
  for (const auto& [value, id] : ranked) ids.push_back(id);
  return ids;
}
bool hasBetterGuard(const Place& place) {
  const auto& takes = guardPlace(place);
  // Locked and empty places both count 0 here. isGuardPlaceRed rules out the locked ones itself.
  const int64_t present = guardBattleValue(guardAt(place).value_or(0), takes.GuardType);
  return std::ranges::any_of(guardsOf(takes.GuardType, takes.GuardGrade), [&](int64_t id) {
    // An equally strong guard isn't better, so a change that gains nothing isn't suggested.
    return !placeGuardedBy(id) && guardBattleValue(id, takes.GuardType) > present;
  });
}

int64_t guardStars(const Constellation& constellation) {
  int64_t stars = 0;
  // Locked and empty places both end up as 0 and are skipped.
  for (int64_t position = 1; position <= std::ssize(constellation.m_guard); ++position)
    if (const Place place{constellation.id, position}; const int64_t id = guardAt(place).value_or(0))
      stars = math::sum(stars, starOf(guardPlace(place).GuardType, id));
  return stars;
}
int64_t guardsInBattle(const Constellation& constellation) {
  return std::ranges::count_if(constellation.m_guard, [](const auto& id) { return id.value_or(0) > 0; });
}
int64_t guardsBattleValue(const Constellation& constellation) {
  int64_t value = 0;
  // An inactive constellation adds nothing, whatever its places hold.
  if (constellation.isActive)
    for (int64_t position = 1; position <= std::ssize(constellation.m_guard); ++position) {
      const Place place{constellation.id, position};
      value += guardBattleValue(guardAt(place).value_or(0), guardPlace(place).GuardType);
    }
  return value;
}

// Comparing with 0 is true for an empty place only. A locked one stays without a red point, and so
// does a guarded one, even if somebody stronger is free.
bool isGuardPlaceRed(const Place& place) { return guardAt(place) == 0 && hasBetterGuard(place); }
bool isAnyGuardPlaceRed(const Constellation& constellation) {
  if (!constellation.isActive) return false;
  for (int64_t position = 1; position <= std::ssize(constellation.m_guard); ++position)
    if (isGuardPlaceRed({constellation.id, position})) return true;
  return false;
}
bool guardsAreRed() { return anyOf(allConstellations(), isAnyGuardPlaceRed); }

// ---- requests ----

void setGuard(const Place& place, int64_t id) {
  // The ids aren't checked here; the panel offers only those that candidates returned.
  send(msg::U2GS_constellation_battle_guard{
      .m_id = place.constellationId, .m_guard_position_id = place.position, .m_guard_id = id});
}
void removeGuard(const Place& place) {
  send(msg::U2GS_constellation_remove_guard{{.m_id = place.constellationId, .m_position = place.position}});
}
void setBestGuards(int64_t constellationId) {
  List<Place> places;
  for (int64_t position = 1; position <= guardPlaces; ++position)
    places.push_back({constellationId, position});
  // Places that ask for 1, 3, 0 and 3 choose in the order 2, 4, 1, 3, as the stable sort leaves
  // equal ones by position.
  auto grade = [](const Place& place) { return guardPlace(place).GuardGrade; };
  // The place that asks for the highest rarity chooses first, as the others also take those whom it leaves.
  std::ranges::stable_sort(places, std::greater(), grade);

  msg::U2GS_constellation_battle_guard_one request{constellationId, {}};
  auto& list = request.m_guard_list;
  for (const Place& place : places) {
    const auto present = guardAt(place);
    // Locked places are left out of the request. An empty one goes on with a present value of 0.
    if (!present) continue;
    const int64_t type = guardPlace(place).GuardType, value = guardBattleValue(*present, type);
    const auto free = candidates(place);
    // Guards picked in earlier rounds are still among the candidates, because the state hasn't
    // changed yet. Without this search two places of one type could both ask for the same guard.
    const auto best = lookUpIf(free, [&](int64_t id) {
      return std::ranges::find(list, id, &msg::GuardSlot::m_guard_id) == list.end();
    });
    // A place keeps its guard unless the new one is strictly stronger. If it holds 700 and the
    // best free guard has 700 as well, it isn't listed.
    if (best && guardBattleValue(*best, type) > value) list.push_back({place.position, *best});
  }
  if (list.empty()) return say("XZGuardPanel_NoBetter");
  send(request);
}

}  // namespace ConstellationManager
}  // namespace layer
