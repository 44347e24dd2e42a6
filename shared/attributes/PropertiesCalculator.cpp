/*
 * Computes attribute values and their texts from the config tables, without keeping any state of
 * its own. The formulas for pieces and artifacts multiply a growth column by an aptitude and by
 * the level plus `LevelCorr`, then add a fixed column of another table. `column` turns an
 * attribute into the matching table field, and `Rows` gathers what a piece needs. A missing row
 * mostly ends in 0, an empty map or an empty optional, so callers have to expect these.
 */
#include "shared/attributes/PropertiesCalculator.h"

#include "core/Module.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/PropertiesCalculator.h"
#include "schema/teams_base.h"
#include "shared/attributes/PropertiesManager.h"

namespace layer {
namespace PropertiesCalculator {
namespace {

template <class Row>
double column(const Row& row, GrowthAttribute attribute) {
  // The enumerator is the index, so this list and `GrowthAttribute` have to change together. The
  // null entry belongs to `none`, which returns 0 before it could be used.
  static constexpr double Row::* columns[] = {nullptr,       &Row::Attack,    &Row::Defence, &Row::Hp,
                                              &Row::Fire,    &Row::Cold,      &Row::Thunder, &Row::DefFire,
                                              &Row::DefCold, &Row::DefThunder};
  return attribute == GrowthAttribute::none ? 0 : row.*columns[static_cast<int>(attribute)];
}

// Expects a value that is in percent already: 12.5 becomes "12.50%".
std::string percent(double value) {
  char text[64];
  std::snprintf(text, sizeof text, "%0.2f%%", value);
  return text;
}

// For equipment the growth row is the detailed type plus 2, so type 1 reads row 3. Artifacts and
// gems take their row number from the item's first use parameter instead.
auto growthOf(int64_t itemId) {
  return AttributeGrowthData.Get(ScriptCallHost::GetItemDetailedType(itemId) + 2);
}

// The table rows from which the attributes of a piece are worked out. If one is missing, the piece has none.
struct Rows {
  LookupResult<AttributeGrowthRow> growth;
  LookupResult<EquipAmbitRow> ambit;
  LookupResult<EquipLevelRow> level;

  Rows(int64_t itemId, int64_t grade, int64_t addLevel)
      : growth(growthOf(itemId)),
        ambit(EquipAmbitData.Get(key(itemId, grade))),
        level(EquipLevelData.Get(key(itemId, addLevel))) {
    // All three rows are checked one by one, so that the log names each missing table and not just
    // the first.
    std::string piece = str(itemId, "_", grade);
    if (!growth) printError(str("没有发现配置档AttributeGrowth 数据：", piece));
    if (!ambit) printError(str("没有发现配置档EquipAmbit 数据：", piece));
    if (!level) printError(str("没有发现配置档EquipLevel 数据：", piece));
  }
  explicit operator bool() const { return growth && ambit && level; }
  // Only the growth part rises with strengthening. With growth 2, aptitude 1.5, strengthening 6,
  // `LevelCorr` 4 and a level column of 10, this gives 2 * 1.5 * 10 + 10 = 40.
  double at(int64_t strengthening, GrowthAttribute attribute) const {
    return column(*growth, attribute) * ambit->Aptitude *
               (static_cast<double>(strengthening) + growth->LevelCorr) +
           column(*level, attribute);
  }
};

}  // namespace

double ofNewPiece(int64_t itemId, GrowthAttribute attribute) {
  // A new piece has grade 0 and additional level 0, but counts as strengthened to 1.
  Rows rows(itemId, 0, 0);
  return rows ? rows.at(1, attribute) : 0;
}

double equipmentAttribute(const EquipmentRecord& piece, GrowthAttribute attribute) {
  // Just one attribute is asked for, so the map holds that one or, if a table row is missing,
  // nothing.
  Values values = valuesOf(piece, {attribute});
  return values.empty() ? 0 : values.begin()->second;
}

Values valuesOf(const EquipmentRecord& piece, const List<GrowthAttribute>& attributes) {
  auto level = teams_baseData.Get(piece.m_level);
  // Without a row for the piece's level, -1 goes into the key in place of an additional level, as
  // there is no row to read it from.
  Rows rows(piece.m_cfgID, piece.m_quality, level ? level->EquipAddLevel : -1);
  Values values;
  if (rows)
    for (GrowthAttribute attribute : attributes) values[attribute] = rows.at(piece.m_level, attribute);
  return values;
}

namespace {

struct GradeColumn {
  int64_t first, last;  // detailed types
  std::string_view name;
  double EquipAmbitRow::* value;
};
// Both ends of a range belong to it, and the ranges don't overlap, so the order of the rows
// doesn't matter. Types 4 to 8 share the block column.
constexpr GradeColumn gradeColumns[] = {
    {1, 1, "attribute_criticalChance_show", &EquipAmbitRow::Crit},
    {2, 2, "BuffAttributeName16", &EquipAmbitRow::AmpDamage},
    {3, 3, "BuffAttributeName17", &EquipAmbitRow::DamageRed},
    {4, 8, "attribute_blockChance_show", &EquipAmbitRow::Block},
};

const GradeColumn* gradeColumn(int64_t itemId) {
  int64_t type = ScriptCallHost::GetItemDetailedType(itemId);
  for (const GradeColumn& column : gradeColumns)
    if (type >= column.first && type <= column.last) return &column;
  return nullptr;
}

double gradeValue(int64_t itemId, int64_t grade, const GradeColumn& column) {
  auto row = EquipAmbitData.Get(key(itemId, grade));
  // The table counts in hundredths of a percent: 1250 becomes 12.5. A grade without a row counts
  // as 0.
  return row ? (*row).*column.value / 100 : 0;
}

}  // namespace

std::optional<GradeValue> refiningValue(int64_t itemId, int64_t grade, double lastValue) {
  const GradeColumn* column = gradeColumn(itemId);
  // Stops at type 4, although the last column reaches up to 8; `nextRefining` answers for those
  // types too.
  if (!column || ScriptCallHost::GetItemDetailedType(itemId) > 4) return {};
  // With 12.5 for this grade and a `lastValue` of 10, both the text and the number tell the gain,
  // 2.5.
  double value = gradeValue(itemId, grade, *column) - lastValue;
  return GradeValue{ScriptCallHost::GetStringByName(column->name), percent(value), value};
}

std::optional<GradeStep> nextRefining(int64_t itemId, int64_t grade) {
  const GradeColumn* column = gradeColumn(itemId);
  if (!column) return {};
  double now = gradeValue(itemId, grade, *column), next = gradeValue(itemId, grade + 1, *column);
  return GradeStep{
      {ScriptCallHost::GetStringByName(column->name), percent(now), now}, next, percent(next - now)};
}

Values mostPotential(const EquipmentRecord& piece, const List<GrowthAttribute>& attributes) {
  // Below the `EquipCharPot` threshold the answer is three zeros, whichever attributes were asked
  // for. An empty map, by contrast, means that a table row was missing.
  if (ScriptCallHost::GetItemPinzhi(piece.m_cfgID) < ScriptCallHost::GetGlobalSetupParam("EquipCharPot", 3))
    return {{GrowthAttribute::Hp, 0}, {GrowthAttribute::Attack, 0}, {GrowthAttribute::Defence, 0}};
  auto growth = growthOf(piece.m_cfgID);
  auto ambit = EquipAmbitData.Get(key(piece.m_cfgID, piece.m_quality));
  auto level = teams_baseData.Get(piece.m_level);
  auto limit = PotentialData.Get(2);
  Values values;
  if (growth && ambit && level && limit)
    for (GrowthAttribute attribute : attributes)
      values[attribute] = (level->EquipPoteLevel + growth->LevelCorr) * column(*growth, attribute) *
                          ambit->Aptitude * limit->LimitParam / 10000 * 2;
  return values;
}

int64_t expAsFood(const EquipmentRecord& piece) {
  int64_t worth = ScriptCallHost::GetItemUseParam2(piece.m_cfgID);
  return toWhole(teams_baseData.Get(piece.m_level)->EquipExp, 100 * worth) * worth + piece.m_exp;
}

int64_t expAsFood(int64_t equipmentId) {
  auto piece = OlderPieces::findPiece(equipmentId);
  // An unknown id throws here, where most other functions return something empty.
  if (!piece) throw std::runtime_error(str("没有数据", equipmentId));
  return expAsFood(*piece);
}

std::optional<EquipProps> ofStrengthening(const EquipmentRecord& piece) {
  // Level 1 is the starting point, so a piece at level 5 has gained four levels.
  return ofFurtherStrengthening(piece, math::difference(piece.m_level, 1));
}

std::optional<EquipProps> ofFurtherStrengthening(const EquipmentRecord& piece, int64_t levels) {
  auto growth = growthOf(piece.m_cfgID);
  auto ambit = EquipAmbitData.Get(key(piece.m_cfgID, piece.m_quality));
  auto broken = EquipBreakData.Get(key(piece.m_cfgID, piece.m_break));
  if (!growth || !ambit || !broken) return {};
  // The break level raises the aptitude, which then holds for all the levels counted. `LevelCorr`
  // plays no part, as it is the same before and after. With growth 2, aptitude 1.5 + 0.5 and 3
  // levels, the gain is 12.
  double aptitude = ambit->Aptitude + broken->Aptitude, times = static_cast<double>(levels);
  return EquipProps{
      growth->Hp * aptitude * times, growth->Attack * aptitude * times, growth->Defence * aptitude * times};
}

std::optional<EquipProps> ofRefining(const EquipmentRecord& piece) {
  auto ambit = EquipAmbitData.Get(key(piece.m_cfgID, piece.m_quality));
  if (!ambit) return {};
  return EquipProps{ambit->Hp, ambit->Attack, ambit->Defence};
}

std::optional<EquipProps> ofNextRefining(const EquipmentRecord& piece) {
  auto now = EquipAmbitData.Get(key(piece.m_cfgID, piece.m_quality));
  auto next = EquipAmbitData.Get(key(piece.m_cfgID, piece.m_quality + 1));
  // At the highest grade there is no next row, so the result is empty and not zero.
  if (!now || !next) return {};
  return EquipProps{next->Hp - now->Hp, next->Attack - now->Attack, next->Defence - now->Defence};
}

PropertiesCalculatorHost::BaseValues equipmentBaseValues(
    int64_t itemId, int64_t level, int64_t breakLevel, int64_t grade, int64_t star,
    const EquipProps& potential) {
  // The host's function isn't told the potential, so its share is added here, under the server's
  // attribute numbers.
  auto values = PropertiesCalculatorHost::GetEquipBaseValues(itemId, level, breakLevel, grade, star);
  values[PropertiesManager::hitPoints] += potential.Hp;
  values[PropertiesManager::attack] += potential.Attack;
  values[PropertiesManager::defence] += potential.Defence;
  return values;
}

namespace {

// The last part of the key goes up by one every ten levels: level 27 with `ALevel` 3 looks up 2 +
// 3 = 5.
auto prefixOf(const ArtifactRecord& artifact, const ArtifactConfRow& conf) {
  return ArtifactPrefixData.Get(
      key(artifact.m_prefixNum, ScriptCallHost::GetItemDetailedType(artifact.m_cfgID),
          artifact.m_level / 10 + conf.ALevel));
}

}  // namespace

double ofArtifact(const ArtifactRecord& artifact, GrowthAttribute attribute) {
  auto growth = AttributeGrowthData.Get(ScriptCallHost::GetItemUseParam1(artifact.m_cfgID));
  auto conf = ArtifactConfData.Get(key(artifact.m_cfgID, artifact.m_character));
  // The second growth row is picked by the number that the artifact itself carries, so two
  // artifacts of the same item can differ.
  auto dealt = AttributeGrowthData.Get(artifact.m_randNum);
  if (!growth || !conf || !dealt) return 0;
  auto prefix = prefixOf(artifact, *conf);
  if (!prefix) return 0;
  // Both growth rows add up, but `LevelCorr` comes from the item's row alone. With growth 3 and 1,
  // aptitude 0.5, level 10, `LevelCorr` 2 and a prefix column of 6, this gives 4 * 0.5 * 12 + 6 =
  // 30.
  return (column(*growth, attribute) + column(*dealt, attribute)) * conf->Aptitude *
             (static_cast<double>(artifact.m_level) + growth->LevelCorr) +
         column(*prefix, attribute);
}

std::string prefixText(const ArtifactRecord& artifact) {
  struct PrefixColumn {
    int64_t prefix, detailedType;
    double ArtifactPrefixRow::* value;
  };
  // The same prefix reads another column depending on the detailed type, so both have to match.
  static constexpr PrefixColumn prefixValueDef[] = {
      {1, 1, &ArtifactPrefixRow::Crit},      {1, 2, &ArtifactPrefixRow::ResCrit},
      {2, 1, &ArtifactPrefixRow::ResBlock},  {2, 2, &ArtifactPrefixRow::Block},
      {3, 1, &ArtifactPrefixRow::AmpDamage}, {3, 2, &ArtifactPrefixRow::DamageRed},
  };
  auto conf = ArtifactConfData.Get(key(artifact.m_cfgID, artifact.m_character));
  auto prefix = conf ? prefixOf(artifact, *conf) : nullptr;
  // A missing table row gives "0", while a pair of prefix and type that isn't listed above gives
  // an empty text.
  if (!prefix) return "0";
  int64_t type = ScriptCallHost::GetItemDetailedType(artifact.m_cfgID);
  for (const PrefixColumn& column : prefixValueDef)
    if (column.prefix == artifact.m_prefixNum && column.detailedType == type)
      return percent((*prefix).*column.value / 100);
  return {};
}

double ofGem(int64_t gemType, int64_t gemItemId, int64_t level) {
  auto growth = AttributeGrowthData.Get(ScriptCallHost::GetItemUseParam1(gemItemId));
  if (!growth) return 0;
  // An unknown gem type makes the column 0 and so the whole product. With growth 2, use parameter
  // 3, `LevelCorr` 1 and level 4, a gem adds 2 * 3 * 5 = 30.
  return column(*growth, GemTypes::attributeOfGem(gemType)) *
         static_cast<double>(ScriptCallHost::GetItemUseParam2(gemItemId)) *
         (growth->LevelCorr + static_cast<double>(level));
}

}  // namespace PropertiesCalculator

MODULE("manager/PropertiesCalculator", PropertiesCalculator)

}  // namespace layer
