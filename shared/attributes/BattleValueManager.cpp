/*
 * Turns attributes, skills and corrections into one battle value. battleValue() first spreads
 * combined attributes and growth shares over plain ones, then adds up weighted attributes, percent
 * attributes and skills, scales the groups, divides, and adds the fixed parts last. The weights
 * come from the setup and are kept in the module's state after their first use. weightOfPercent()
 * is a separate way in: it measures the player's strength in what one percent attribute raises,
 * and looks up a weight for that strength in a table.
 */
#include "shared/attributes/BattleValueManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Setup.h"
#include "schema/BattleValueManager.h"
#include "schema/Skill.h"
#include "shared/cells/TablesByName.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"

namespace layer {
namespace BattleValueManager {
namespace {

// Both ratios are in 1/10000: 10000 leaves a group's sum as it is.
constexpr ServerValue firstRatio{valueOfPlayer, 150};
constexpr ServerValue secondRatio{valueOfPlayer, 151};

// The attributes, from first to last, that count for the battle value. `row` is where the setup
// "FightValuePara" tells their weight.
enum Group { PropertyType1, PropertyType5, PropertyType6, RatioExtraPropertyType, groups };
// Both ends belong to the range, and all its attributes share one weight: {PropertyType1, 7, 14,
// 4} gives attributes 7 to 14 the weight in row 4.
struct Weighed {
  Group group;
  int64_t first, last, row;
};
constexpr Weighed allWeighed[] = {
    {PropertyType1, 1, 1, 0},
    {PropertyType1, 3, 3, 1},
    {PropertyType1, 4, 4, 2},
    {PropertyType1, 5, 6, 3},
    {PropertyType1, 7, 14, 4},
    {PropertyType1, 155, 155, 50},
    {PropertyType5, 55, 56, 12},
    {PropertyType5, 57, 62, 13},
    {PropertyType6, 15, 15, 14},
    {PropertyType6, 16, 16, 15},
    {PropertyType6, 19, 19, 16},
    {PropertyType6, 20, 20, 17},
    {RatioExtraPropertyType, 37, 38, 28},
    {RatioExtraPropertyType, 39, 40, 29},
    {RatioExtraPropertyType, 41, 42, 30},
    {RatioExtraPropertyType, 43, 44, 31},
    {RatioExtraPropertyType, 45, 46, 32},
    {RatioExtraPropertyType, 47, 48, 33},
    {RatioExtraPropertyType, 49, 54, 34},
    {RatioExtraPropertyType, 17, 18, 35},
    {RatioExtraPropertyType, 21, 22, 36},
    {RatioExtraPropertyType, 25, 26, 37},
    {RatioExtraPropertyType, 29, 30, 38},
    {RatioExtraPropertyType, 31, 32, 39},
    {RatioExtraPropertyType, 33, 34, 40},
    {RatioExtraPropertyType, 27, 28, 41},
    {RatioExtraPropertyType, 23, 24, 42},
    {RatioExtraPropertyType, 35, 36, 43},
    {RatioExtraPropertyType, 63, 64, 44},
    {RatioExtraPropertyType, 113, 114, 47},
    {RatioExtraPropertyType, 152, 153, 49},
    {RatioExtraPropertyType, 160, 161, 53},
    {RatioExtraPropertyType, 162, 163, 54},
};

struct Parameters {
  struct Weight {
    Group group = PropertyType1;
    double weight = 0;
  };
  // The index is the attribute's id. An id that allWeighed doesn't list keeps weight 0 and adds
  // nothing. The highest one listed is 163; for a higher one the array must grow, as at() throws
  // beyond its end.
  std::array<Weight, 164> byAttribute;
  double divisor;

  Parameters() {
    const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2("FightValuePara");
    // A missing or empty row counts as 0. For the divisor that means no division.
    auto parameter = [&](int64_t row) {
      return row < rows.size() && !rows[row].empty() ? static_cast<double>(rows[row][0]) : 0;
    };
    for (const auto& [group, first, last, row] : allWeighed)
      for (int64_t id = first; id <= last; ++id) byAttribute.at(id) = {group, parameter(row)};
    divisor = parameter(45);
  }
};
struct State {
  std::optional<Parameters> parameters;
};
ModuleState<State> state;

// Reads the setup on the first call and reuses the result afterwards.
const Parameters& parameters() {
  return state->parameters ? *state->parameters : state->parameters.emplace();
}

// Percent attributes, in 1/10000, and the base attributes that they raise: either each of them one of the
// list (oneEach), or each of them the whole list (all).
constexpr int64_t allBases[] = {1, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 19, 20};
// The order matters: the spans below take the first four as attacks and the last four as defences,
// and percents 69 to 76 match these entries one by one.
constexpr int64_t allElements[] = {7, 8, 9, 10, 11, 12, 13, 14};
constexpr int64_t vitalBases[] = {1, 3, 4, 5}, extraBases[] = {15, 16, 19, 20},
                  soulBases[] = {1, 3, 5, 15, 19};
constexpr int64_t basePairs[][2] = {{1, 3}, {1, 4}, {1, 5}};
constexpr std::span<const int64_t> elementAttacks(allElements, 4), elementDefences(allElements + 4, 4);

enum Scales { oneEach, all };
struct Percents {
  int64_t first, last;
  Scales scales;
  std::span<const int64_t> attributes;
};
// With oneEach, the position in the range picks the attribute: 70 is second in 69 to 76, so it
// raises attribute 8. With all, 93 raises 7, 8, 9 and 10 together. A oneEach range mustn't be
// longer than its list. No id here is in allWeighed too, so no attribute counts both by weight and
// as a percent.
constexpr Percents percents[] = {
    // 108 to 111 are left out: they raise other percents, which adds no battle value
    {65, 68, oneEach, vitalBases},   {69, 76, oneEach, allElements},  {77, 80, oneEach, extraBases},
    {93, 93, all, elementAttacks},   {94, 94, all, elementDefences},  {96, 99, oneEach, vitalBases},
    {100, 103, oneEach, vitalBases}, {104, 107, all, allBases},       {112, 112, all, allBases},
    {115, 118, oneEach, vitalBases}, {119, 119, oneEach, vitalBases}, {120, 120, all, basePairs[0]},
    {121, 121, all, basePairs[1]},   {122, 122, all, basePairs[2]},   {123, 126, oneEach, vitalBases},
    {127, 127, oneEach, vitalBases}, {128, 128, all, basePairs[0]},   {129, 129, all, basePairs[1]},
    {130, 130, all, basePairs[2]},   {147, 148, all, allBases},       {151, 151, all, allBases},
    {154, 154, all, soulBases},      {164, 167, oneEach, vitalBases}, {168, 171, oneEach, vitalBases},
    {172, 175, oneEach, vitalBases}, {176, 179, oneEach, vitalBases}, {180, 183, oneEach, vitalBases},
};
// Must be at least the highest id in percents. The table below is built at compile time, so a row
// beyond its end stops the build.
constexpr int64_t lastPercent = 183;
constexpr auto basesByPercent = [] {
  std::array<std::span<const int64_t>, lastPercent + 1> bases;
  for (const auto& [first, last, scales, attributes] : percents)
    for (int64_t id = first; id <= last; ++id)
      bases[id] = scales == all ? attributes : attributes.subspan(id - first, 1);
  return bases;
}();

std::span<const int64_t> basesOf(int64_t percentId) {
  return percentId >= 0 && percentId <= lastPercent ? basesByPercent[percentId] : std::span<const int64_t>();
}

// Adds value times weight to the sum of the attribute's group. Ids outside the weight table are
// skipped; percent attributes inside it have weight 0 here and are counted by valueOfPercents().
std::array<double, groups> weigh(const PropertyList& properties) {
  const auto& weights = parameters().byAttribute;
  std::array<double, groups> sums{};
  for (const auto& [id, value] : properties)
    if (id >= 0 && id < std::ssize(weights)) sums[weights[id].group] += value * weights[id].weight;
  return sums;
}

// The values that percent attributes raise: those of the player or, for three of them, those that a part of
// the equipment adds. These are worked out when they are first needed.
class Bases {
 public:
  double operator()(int64_t percentId, int64_t attributeId) {
    enum { ofSuit = 147, ofGems = 148, ofSoul = 154 };
    switch (percentId) {
      case ofSuit: return of(suit_, EquipManager::suitAttributes)[attributeId];
      case ofGems: return of(gems_, EquipManager::gemAttributes)[attributeId];
      case ofSoul: return of(soul_, Growable::of(WhatGrows::GodWeapon).soul)[attributeId];
      default: return static_cast<double>(PlayerInfo::baseAttribute(attributeId));
    }
  }

 private:
  // An optional tells "not asked yet" from "asked, but empty", so even an empty list is fetched
  // just once. The lists live as long as the Bases object, which is one call of valueOfPercents().
  static const PropertyList& of(std::optional<PropertyList>& part, const auto& ask) {
    return part ? *part : part.emplace(ask());
  }
  std::optional<PropertyList> suit_, gems_, soul_;
};

double entry(const List<double>& numbers, int64_t index) {
  return index < numbers.size() ? numbers[index] : 0;
}

template <class Row>
SkillValue correction(LookupResult<Row> row) {
  // Corrections have no growth by level: the second number of Point is the value and the third the
  // fixed part. Without a row both are 0.
  return row ? SkillValue{entry(row->Point, 1), entry(row->Point, 2)} : SkillValue();
}

}  // namespace

// Each gain is rounded down before it is weighted. For example, percent 65 at 1500 on a base
// attribute 1 of 333 gives 49.95, which counts as 49 times the weight of attribute 1. The bases
// come from the player or the equipment, not from the given properties, which only supply the
// percentages.
double valueOfPercents(const PropertyList& properties) {
  Bases base;
  double sum = 0;
  for (const auto& [id, value] : properties)
    for (int64_t attribute : basesOf(id))
      sum += parameters().byAttribute[attribute].weight * std::floor(value * base(id, attribute) * 0.0001);
  return sum;
}

int64_t battleValue(
    const PropertyList& properties, const SkillLevels& skills, const SkillLevels& skillCorrections,
    const SkillLevels& buffCorrections) {
  SkillValue skill;
  auto add = [&](const SkillValue& more) {
    skill.value += more.value;
    skill.fixed += more.fixed;
  };
  for (auto [id, level] : skills) add(valueOfSkill(id, level));
  // The level of a correction plays no part; being in the list is enough.
  for (auto [id, level] : skillCorrections) add(valueOfSkillCorrection(id));
  for (auto [id, level] : buffCorrections) add(valueOfBuffCorrection(id));

  // The split must come before the weighing, because attributes 91 and 92 have no weight of their
  // own and would add nothing. What the shares add isn't split again.
  const PropertyList every = withShares(withSingleElements(properties));
  const double ratio1 = static_cast<double>(firstRatio()) / 10000;
  const double ratio2 = static_cast<double>(secondRatio()) / 10000;
  const auto sums = weigh(every);
  double value = valueOfPercents(every) + sums[PropertyType1] * ratio1 +
                 (sums[PropertyType5] + skill.value) * ratio2 + sums[PropertyType6] +
                 sums[RatioExtraPropertyType];
  if (double divisor = parameters().divisor; divisor != 0) value /= divisor;
  // This attribute is in neither table, so it counts here alone. Like the fixed part of skills it
  // is added after ratios and divisor: 12345 divided by 10, plus a fixed 20 and 7 of this
  // attribute, is 1261.5 and gives 1261.
  constexpr int64_t countsInFull = 85;
  return math::floor(value + skill.fixed + every[countsInFull]);
}

// Each of the four elements gets the full value, not a quarter: 30 of attribute 91 adds 30 to each
// of 7, 8, 9 and 10. The combined attribute is then set to 0, so a second pass adds nothing more.
// Values of 0 or less stay as they are.
PropertyList withSingleElements(PropertyList properties) {
  constexpr int64_t allAttacks = 91, allDefences = 92;
  for (auto [all, elements] :
       {std::pair(allAttacks, elementAttacks), std::pair(allDefences, elementDefences)}) {
    double value = properties[all];
    if (value <= 0) continue;
    properties.set(all, 0);
    for (int64_t element : elements) properties.add(element, value);
  }
  return properties;
}

// Shares are read from the given list and added to the copy, so what one kind of growth adds can't
// raise the share of another.
PropertyList withShares(const PropertyList& properties) {
  PropertyList every = properties;
  for (const Growable* grown : Growable::all()) {
    const Growable::Definition& kind = grown->definition;
    for (int64_t id = kind.firstShare; id <= kind.lastShare; ++id)
      if (double share = properties[id]) every.add(kind.shares(id, share));
  }
  return every;
}

SkillValue valueOfSkill(int64_t skillId, int64_t level) {
  auto row = SkillBaseData.Get(skillId);
  if (!row) return {};
  double value = entry(row->Point, 0);
  // The growth is spread evenly over the steps from level 1 to LvMax: with 100 in Point, 90 in
  // LvValue and LvMax 10, each step adds 10, so level 4 is worth 130 and level 10 is worth 190. A
  // skill with a single level has no steps to divide by and uses the first number of Point.
  if (row->LvMax > 1) {
    double growth = entry(row->LvValue, 5) / static_cast<double>(row->LvMax - 1);
    value = entry(row->Point, 1) + growth * static_cast<double>(level - 1);
  }
  return {value, entry(row->Point, 2)};
}

SkillValue valueOfSkillCorrection(int64_t skillId) { return correction(SkillCorrData.Get(skillId)); }
SkillValue valueOfBuffCorrection(int64_t skillId) { return correction(BuffCorrData.Get(skillId)); }

namespace {

// The player's strength in what a percent attribute raises: attributes, equipment, or levels.
double baseOfPercent(int64_t percentId) {
  const auto bases = basesOf(percentId);
  // Takes the average of the attributes raised, for 93 that of 7 to 10. Ids in this range that
  // raise nothing, such as 85, fall through to the error below instead of dividing by zero.
  if (percentId >= 65 && percentId <= 94 && !bases.empty()) {
    double sum = 0;
    for (int64_t attribute : bases) sum += static_cast<double>(PlayerInfo::baseAttribute(attribute));
    return sum / static_cast<double>(bases.size());
  }
  if (percentId >= 96 && percentId <= 99) return static_cast<double>(PlayerInfo::me().level);
  // These percents are oneEach, so there is exactly one base: 101 looks at attribute 3 of the
  // equipment.
  if (percentId >= 100 && percentId <= 103) return EquipManager::equipmentAttributes()[bases[0]];
  switch (percentId) {
    case 104: return EquipManager::averageLevel();
    case 105: return static_cast<double>(growthOf(WhatGrows::Pet).spirit.level());
    case 106: return static_cast<double>(growthOf(WhatGrows::Wing).spirit.level());
    case 107: return static_cast<double>(growthOf(WhatGrows::Mount).spirit.level());
    case 108:
    case 109:
    case 110:
    case 111: return 0;
  }
  // This only chooses the message; the strength is 0 either way.
  bool planned = percentId == 112 || (percentId >= 123 && percentId <= 130);
  printError(
      str(planned ? "战力计算实现属性查询值获取方法：" : "战力计算未定义属性查询值获取方法：", percentId));
  return 0;
}

}  // namespace

int64_t weightOfPercent(int64_t percentId) {
  if (percentId >= 115 && percentId <= 122) return 10000;
  const double target = baseOfPercent(percentId);
  // Each percent has its own pair of columns, named with its id, such as CombatPowerKey65 and
  // CombatPowerPara65.
  auto column = [&](std::string_view name, int64_t row) {
    return TablesByName::Get("CombatPowerParaData", str(name, percentId), row);
  };
  // The strengths in the key columns descend. The row that the search looks at last counts, whichever side of
  // the target it lies on.
  int64_t left = 0, right = std::ssize(CombatPowerParaData.keys()) - 1, found = -1;
  // With strengths 100, 50, 20 in rows 0 to 2, a target of 60 looks at row 1, then row 0, and
  // takes row 0; a target of 30 looks at row 1, then row 2, and takes row 2. Rows must be numbered
  // from 0 without gaps: a missing one ends the search, and the row seen before it counts.
  while (left <= right) {
    int64_t middle = (left + right) / 2;
    if (!CombatPowerParaData.Get(middle)) {
      printError(str("无法取得CombatPowerParaData的数据：", middle));
      break;
    }
    found = middle;
    if (column("CombatPowerKey", middle).real() < target) right = middle - 1;
    else left = middle + 1;
  }
  // Nothing was found if the table is empty or the first row looked at is missing.
  return found < 0 ? 0 : column("CombatPowerPara", found).whole();
}

}  // namespace BattleValueManager

MODULE(
    "manager/BattleValueManager", BattleValueManager, knownAs("FIndCombatPowerParaByLevel", weightOfPercent))

}  // namespace layer
