/*
 * Adds up what mounts, pets and the like give the player. attributes() with a step works out the
 * share of a single kind of growth from its table; the version without one joins the steps for a
 * whole record, and battle values are computed from that sum. totals() goes through all owned
 * records and prepares the lines for a screen. Rows that don't exist count as empty, so a record
 * without a certain growth simply adds nothing for it.
 */
#include "config/columns.h"
#include "shared/growth/Growth/Growth.h"

#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/player/ServerValueManager.h"

namespace layer {

using enum GrowthStep;
using ScriptCallHost::phrase;

// The attributes and battle values that records add to the player.

namespace {

// Raises the attributes that are there already, and adds no others.
void raiseBy(PropertyList& properties, const Rows& column) {
  for (const auto& [id, value] : rowsOf<2>(column))
    if (std::ranges::find(properties, id, &PropertyList::Property::id) != properties.end())
      properties.add(id, double(value));
}

template <class Row>
const Rows& column(LookupResult<Row> row, const Rows Row::* column) {
  // Static, because a reference to it is returned and has to outlive the call.
  static const Rows none{};
  return row ? (*row).*column : none;
}

}  // namespace

PropertyList Growth::attributes(GrowthStep step, const GrowthRecord& record) const {
  const int64_t id = record.m_cfgId;
  PropertyList sum;
  switch (step) {
    case level:
    case breaks:
      sum.addRows(column(kind.base.Get(id), &GrowthBaseRow::AttrBase));
      raiseBy(sum, column(kind.levels.Get(record.m_level), &GrowthLevelRow::AttrAdd));
      // The breakthrough step contains the level step: base values first, then the raises of the
      // level, then those of the breakthrough.
      if (step == breaks) raiseBy(sum, column(kind.breaks.Get(record.m_breakLv), &GrowthBreakRow::Attribute));
      break;
    case star:
      if (auto row = kind.stars.Get(key(id, record.m_starLv))) {
        // The stars' part is measured by the attributes after breakthroughs, and holds only what
        // AttrIncrease makes of them, plus the row's own additions.
        for (auto [attribute, value] : attributes(breaks, record))
          sum.set(attribute, math::share(value, row->AttrIncrease));
        sum.addRows(row->AttrAdd);
      }
      break;
    case awaken:
      sum.addRows(column(kind.awakens.Get(key(id, record.m_awakeLv)), &GrowthAwakenRow::AttrAdd));
      break;
    case soul: sum.addRows(column(kind.souls.Get(record.m_soulLv), &GrowthSublimateRow::AttrAdd)); break;
    case element:
      if (kind.elements && record.m_isHave)
        for (int64_t type = 1; type <= 6; ++type)
          if (record.m_ele_awaken >> (type - 1) & 1)
            sum.addRows(column(kind.elements->Get(key(record.m_ssr + 1, type)), &GrowthElementRow::AttrAdd));
      break;
    case grade:
      // The table of grades is used without a check of its own, so canGrade() has to be false for
      // a kind that has none.
      if (canGrade(record))
        sum.addRows(column(kind.grades->Get(key(id, record.m_grade)), &GrowthGradeRow::AttrAdd));
      break;
    case reincarnate:
      if (record.m_is_rein)
        sum.addRows(column(kind.reincarnations.Get(id), &GrowthReincarnationRow::AttrAdd));
      break;
    default: break;
  }
  return sum;
}

PropertyList Growth::attributes(const GrowthRecord& record) const {
  PropertyList sum;
  // The level step is left out because the breakthrough step contains it; with both, the base
  // attributes would count twice.
  for (GrowthStep step : {breaks, star, awaken, soul, reincarnate, element, grade})
    sum.add(attributes(step, record));
  return sum;
}

int64_t Growth::battleValue(const GrowthRecord& record) const {
  return record.m_isHave ? BattleValueManager::battleValue(attributes(record)) : 0;
}

int64_t Growth::baseValue(int64_t id) const {
  PropertyList base;
  base.addRows(column(kind.base.Get(id), &GrowthBaseRow::AttrBase));
  return BattleValueManager::battleValue(base);
}

int64_t Growth::valueOf(int64_t id, bool isGrown) const {
  const auto row = kind.base.Get(id);
  if (!row) return 0;
  // Builds a record as if the player owned it, since battleValue() gives 0 for others.
  GrowthRecord record{.m_cfgId = id, .m_ssr = row->RareType, .m_grade = row->RareType, .m_isHave = true};
  if (!isGrown) return battleValue(record);
  // The first rows tell the highest level, breakthrough and star, so they have to exist for each
  // kind and id asked for.
  record.m_level = kind.levels.Get(1)->MaxLv;
  record.m_breakLv = kind.breaks.Get(1)->MaxBL;
  record.m_starLv = kind.stars.Get(key(id, 1))->StarMax;
  // Rounds up: a factor of 1.5 on 1001 gives 1502.
  return math::ceil(row->ValueTips * double(battleValue(record)));
}

Sections Growth::totals() const {
  struct Sum {
    std::string_view name;
    int64_t value = 0;
  } score{"GrowthPanel_Score"}, levels{"GrowthPanel_AllLevels"}, stars{"GrowthPanel_StarScore"},
      awakenings{"GrowthPanel_AwakenScore"}, souls{"GrowthPanel_AllSouls"};
  PropertyList sum;
  int64_t worth = 0, fastest = 0;
  for (const GrowthRecord& record : all()) {
    if (!record.m_isHave) continue;
    const int64_t id = record.m_cfgId;
    auto add = [](Sum& sum, int64_t more) { sum.value = math::sum(sum.value, more); };
    add(score, kind.base.Get(id).orEmpty().Evaluate);
    add(levels, record.m_level);
    add(stars, kind.stars.Get(key(id, record.m_starLv)).orEmpty().Evaluate);
    add(awakenings, kind.awakens.Get(key(id, record.m_awakeLv)).orEmpty().Evaluate);
    add(souls, record.m_soulLv);
    sum.add(attributes(record));
    worth = math::sum(worth, battleValue(record));
    // Speeds aren't added up; the fastest one counts.
    fastest = std::max(fastest, speed(record));
  }
  // Belongs to the spirit and not to a record, so it is taken once, outside the loop.
  const Sum pills{"GrowthPanel_PillScore", spirit.scoreOfPills()};
  Section sums;
  for (const Sum& sum : {score, levels, stars, awakenings, souls, pills})
    sums.lines.push_back({phrase(sum.name), str(sum.value)});
  if (kind.hasSpeed) sums.lines.push_back({phrase("Mount_text36"), str(fastest)});
  return {
      .title = phrase("GrowthPanel_Together"),
      .sections = {sums, {.lines = Section::attributes(sum, "+")}},
      .battleValue = str(worth)};
}

PropertyList Growth::soulExtras(const GrowthRecord& record) const {
  PropertyList sum;
  for (const GrowthSublimateRow& row : kind.souls.rows()) {
    // Adds up all rows up to the soul level, not just the last. Stopping at the first higher ID
    // relies on ascending rows.
    if (row.ID > record.m_soulLv) break;
    if (!row.ShowAtt.empty()) sum.addRows({row.ShowAtt[0]});
  }
  return sum;
}

PropertyList Growth::bondAttributes(int64_t attributeId, double value) const {
  PropertyList sum, share;
  for (const GrowthRecord& record : all())
    if (record.m_isHave && record.m_ssr == attributeId - kind.firstBond) sum.add(attributes(level, record));
  // Rounds down after summing, so a fraction is lost once for an attribute and not once for each
  // record.
  for (auto [id, all] : sum) share.set(id, double(math::floor(math::share(all, value))));
  return share;
}

}  // namespace layer
