/*
 * Adds up the attributes that gods give, from the rows of the setup tables and the state of each
 * god, and turns the sums into battle values and scores. Small helpers build a list for one
 * source, such as the level, a star or the awakening; the public functions combine them for a god
 * as it is, for the gain of one step, or for a god fully grown. Main and second gods count by
 * level and star, scrolls and equipment by awakening. The plain scores at the end run over the
 * owned gods of one type.
 */
#include "core/textAndNumbers.h"
#include "features/gods/DragonGodManager.h"
#include "features/gods/DragonGodManagerPrivate.h"
#include "host/Setup.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/player/Me.h"

namespace layer {

// The attributes that gods add to the player, and their battle values and scores.

namespace DragonGodManager {

// A press takes all the listed items together, so their exp adds up: 2 items of 50 exp and 1 of
// 100 make 200. A single count of zero or less makes the whole result 0.
int64_t expPerPress(const DragonLevelNewRow& row) {
  int64_t exp = 0;
  for (const Cost& cost : allCosts(row.NeedItem)) {
    if (cost.count <= 0) return 0;
    exp = math::sum(exp, math::product(cost.count, DragonItemNewData.Get(cost.item).orEmpty().AddExp));
  }
  return exp;
}
// The result is at least 1, even if the god already has the exp that its level asks for.
int64_t pressesToLevelUp(const God& god) {
  const auto& row = DragonLevelNewData.Get(god.m_level).orEmpty();
  return std::max<int64_t>(math::howMany(math::difference(row.Exp, god.m_exp), expPerPress(row)), 1);
}
// Scrolls have a table of their own; each other type is looked up in the table for arms.
LookupResult<GrowthAwakenRow> awakenRow(const God& god, int64_t level) {
  auto& table = typeOf(god.m_id) == godScroll ? ReelAwakenNewData : ArmsAwakenNewData;
  return table.Get(key(god.m_id, level));
}

namespace {

PropertyList ofItself(int64_t id) {
  PropertyList sum;
  const auto& row = DragonBaseNewData.Get(id).orEmpty();
  sum.addRows(row.Attribute2);
  if (row.Activation == byPieces) sum.addRows(row.Attribute);  // what its pieces add
  return sum;
}
// To the row of the level come the extra attributes that are stored with the god itself.
PropertyList ofLevel(const God& god) {
  PropertyList sum;
  sum.addRows(DragonLevelNewData.Get(god.m_level).orEmpty().AttrAdd);
  for (const auto& extra : god.m_addition_attr) sum.add(extra.m_key, double(extra.m_value));
  return sum;
}
// A star adds attributes of its own, and a share of those that the level adds.
PropertyList ofStar(int64_t id, int64_t star, const PropertyList& level) {
  // A star without a row adds nothing, because the empty row has neither attributes nor a share.
  const auto& row = DragonStarNewData.Get(key(id, star)).orEmpty();
  PropertyList sum;
  sum.addRows(row.AttrAdd);
  for (auto [attribute, value] : level) sum.add(attribute, math::share(value, row.AttrIncrease));
  return sum;
}
PropertyList ofAwakening(const God& god, int64_t level) {
  PropertyList sum;
  sum.addRows(awakenRow(god, level).orEmpty().AttrAdd);
  return sum;
}
PropertyList ofRebirth(int64_t id) {
  PropertyList sum;
  sum.addRows(ReelReincarnationData.Get(id).orEmpty().AttrAdd);
  return sum;
}
// Relies on the order of the types: main and second gods come before scrolls and equipment.
bool isHero(const God& god) { return typeOf(god.m_id) <= secondGod; }

// What one press adds, or all that this level still takes. If that finishes the level, the difference to the
// next one is added.
PropertyList ofPresses(const God& god, bool wholeLevel) {
  PropertyList sum;
  // The highest level has no row after it, so a press adds nothing there.
  const auto row = DragonLevelNewData.Get(god.m_level), after = DragonLevelNewData.Get(god.m_level + 1);
  if (!row || !after) return sum;
  const int64_t presses = wholeLevel ? pressesToLevelUp(god) : 1;
  // A rate of 10000 counts the rows once, so 3 presses give 30000, three times the attributes of a
  // click.
  sum.addRows(row->AddClickAttr, 10000 * double(presses));
  // With 1000 exp needed and 900 reached, one press of 60 falls short of the missing 100 and the
  // sum ends here; a press of 120 goes on to the next level.
  if (math::product(expPerPress(*row), presses) < math::difference(row->Exp, god.m_exp)) return sum;
  sum.addRows(after->AttrAdd);
  // The negative rate takes off the old level once, since the caller's sum already contains it.
  sum.addRows(row->AttrAdd, -10000);
  return sum;
}

}  // namespace

// The level's list is built once and used twice, as the star needs it to take its share. Scrolls
// and equipment return before that, so their level and star count for nothing.
PropertyList attributes(const God& god) {
  PropertyList sum = ofItself(god.m_id);
  if (god.m_is_rein) sum.add(ofRebirth(god.m_id));
  if (!isHero(god)) {
    sum.add(ofAwakening(god, god.m_awaken_lv));
    return sum;
  }
  const PropertyList level = ofLevel(god);
  sum.add(level);
  sum.add(ofStar(god.m_id, god.m_star, level));
  return sum;
}

RaisePage::Gain gain(Step step, int64_t id, bool wholeLevel) {
  const auto god = find(id);
  if (!god) return {};
  RaisePage::Gain gain;
  switch (step) {
    // The god isn't owned yet, so one at level 1 stands in for it. The attributes before the step
    // stay empty, and all of them count as gained.
    case Step::activate: gain.after = attributes({{.m_id = id, .m_level = 1}}); break;
    case Step::level:
      gain.now = ofItself(id);
      gain.now.add(ofLevel(*god));
      gain.after = gain.now;
      gain.after.add(ofPresses(*god, wholeLevel));
      break;
    case Step::star:
      // Both sides use the same level, so the difference comes from the star alone.
      gain.now = ofStar(id, god->m_star, ofLevel(*god));
      gain.after = ofStar(id, god->m_star + 1, ofLevel(*god));
      break;
    case Step::awaken:
      gain.now = ofAwakening(*god, god->m_awaken_lv);
      gain.after = ofAwakening(*god, god->m_awaken_lv + 1);
      break;
    case Step::reincarnate: gain.after = ofRebirth(id);
  }
  return gain;
}

int64_t battleValue(int64_t id) {
  const auto god = owned(id);
  return god ? BattleValueManager::battleValue(attributes(*god)) : 0;
}

// The god made here carries only its id, which is enough to tell its type and find its rows.
// Rebirth counts only if the player's own god has it.
PropertyList fullyGrownAttributes(int64_t id) {
  const God god{{.m_id = id}};
  PropertyList sum = ofItself(id);
  if (isHero(god)) {
    if (owned(id).orEmpty().m_is_rein) sum.add(ofRebirth(id));
    PropertyList highest;  // of the highest level; the setup tells them from its second row on
    const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2("DragonTipsShow");
    for (int64_t i = 1; i < rows.size(); ++i) highest.addRows({rows[i]});
    sum.add(highest);
    // The row of star 0 tells the highest star. The awakening below does the same with its level
    // 0.
    if (auto row = DragonStarNewData.Get(key(id, 0))) sum.add(ofStar(id, row->StarMax, highest));
  } else {
    sum.add(ofAwakening(god, awakenRow(god, 0).orEmpty().LvMax));
  }
  return sum;
}
int64_t highestBattleValue(int64_t id) {
  return typeOf(id) ? BattleValueManager::battleValue(fullyGrownAttributes(id)) : 0;
}

// Either condition is enough: with limits of 3 and 50, a player of vip 3 or of level 50 may.
// Without a setup row there is no limit.
bool mayLevelAutomatically() {
  const auto& limits = ScriptCallHost::GetGlobalSetupTextParam2("ZDYC_lssj");
  return limits.empty() || PlayerInfo::me().vip >= limits[0][0] || PlayerInfo::me().level >= limits[0][1];
}

namespace {

template <class Each>
void forEachOwned(int64_t type, Each each) {
  // The list also holds gods that the player doesn't own; they are skipped here.
  for (int64_t id : allOf(type))
    if (auto god = owned(id)) each(*god);
}
// Takes a plain function, so each amount below needs only the god to work on.
int64_t sumOf(int64_t type, int64_t (*amountOf)(const God&)) {
  int64_t sum = 0;
  forEachOwned(type, [&](const God& god) { sum = math::sum(sum, amountOf(god)); });
  return sum;
}
int64_t score(const God& god) { return DragonBaseNewData.Get(god.m_id).orEmpty().Evaluate; }
int64_t level(const God& god) { return god.m_level; }
int64_t starScore(const God& god) {
  return DragonStarNewData.Get(key(god.m_id, god.m_star)).orEmpty().Evaluate;
}
int64_t awakenScore(const God& god) { return awakenRow(god, god.m_awaken_lv).orEmpty().Evaluate; }
int64_t awakening(const God& god) { return god.m_awaken_lv; }
// Stars are counted from 0 in the god's data, so a god at star 0 counts as 1.
int64_t stars(const God& god) { return god.m_star + 1; }

}  // namespace

int64_t mainGodScore() { return sumOf(mainGod, score); }
int64_t mainGodLevels() { return sumOf(mainGod, level); }
int64_t mainGodStarScore() { return sumOf(mainGod, starScore); }
int64_t secondGodScore() { return sumOf(secondGod, score); }
int64_t secondGodLevels() { return sumOf(secondGod, level); }
int64_t secondGodStarScore() { return sumOf(secondGod, starScore); }
int64_t scrollScore() { return sumOf(godScroll, score); }
int64_t equipmentScore() { return sumOf(godEquipment, score); }
int64_t equipmentAwakenScore() { return sumOf(godEquipment, awakenScore); }
int64_t equipmentAwakenings() { return sumOf(godEquipment, awakening); }
int64_t mainGodStars() { return sumOf(mainGod, stars); }
int64_t secondGodStars() { return sumOf(secondGod, stars); }

// Each id other than 510 gets the main gods. Only the base and level rows count here, not stars,
// rebirth or a god's extra attributes.
PropertyList attributesBehind(int64_t attributeId) {
  constexpr int64_t ofSecondGods = 510;
  PropertyList sum;
  forEachOwned(attributeId == ofSecondGods ? secondGod : mainGod, [&](const God& god) {
    sum.addRows(DragonBaseNewData.Get(god.m_id).orEmpty().Attribute2);
    sum.addRows(DragonLevelNewData.Get(god.m_level).orEmpty().AttrAdd);
  });
  return sum;
}

// The rate is in ten-thousandths: 2500 gives a quarter of the attributes. A god that isn't owned
// gives none.
PropertyList attributeShare(int64_t id, int64_t rate) {
  PropertyList sum;
  if (owned(id)) sum.addRows(DragonBaseNewData.Get(id).orEmpty().Attribute2, rate);
  return sum;
}
PropertyList attributeShares(const List<int64_t>& ids, int64_t rate) {
  PropertyList sum;
  for (int64_t id : ids) sum.add(attributeShare(id, rate));
  return sum;
}

}  // namespace DragonGodManager
}  // namespace layer
