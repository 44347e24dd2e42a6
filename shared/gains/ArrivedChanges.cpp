/*
 * Puts one step of growth into words: each value before it, after it and the gain between them.
 * changesOf picks a builder by the kind of thing that has grown. A builder gets the earlier state
 * either from a copy with one star less or ready-made from its source, and hands the numbers to
 * the small formatters at the top. Nothing is kept between calls, but the builders for holies and
 * the shield read their managers' current state, so those must already hold the new step.
 */
#include "shared/gains/ArrivedChanges.h"

#include "core/helper.h"
#include "features/attributes/BattleValueManager.h"
#include "features/deepholies/HolyManager.h"
#include "features/growth/Growth/growthOf.h"
#include "features/shield/HolyShieldManager.h"
#include "host/Texts.h"
#include "schema/DragonGodPanelManager.h"
#include "schema/HolyManager.h"
#include "schema/HolyShieldManager.h"
#include "shared/cells/GetIconSprite.h"
#include "shared/cells/Prefabs/Attributes.h"

using BattleValueManager::GetBattleValue;
using CommonArrivedManager::Arrived;
using GetIconSprite::GetPropNameStr;
using Line = ArrivedChanges::Line;
using ScriptCallHost::String;

namespace {

// A value without a fraction is written as an integer, so 5.0 gives "5", while 5.25 goes to str as
// it is.
std::string number(double value) {
  int64_t whole = math::floor(value);
  return double(whole) == value ? str(whole) : str(value);
}
std::string gained(std::string_view gain) { return str("(+", gain, ")"); }

Line plain(std::string_view label, double before, double now) {
  return {str(label, ' ', number(before)), number(now), gained(number(now - before))};
}
// 1250 becomes 12.5 and reads "12.5%".
Line share(std::string_view label, double before, double now) {  // in 1/10000
  auto percent = [](double value) { return number(GetPreciseDecimal(value / 100, 2)) + "%"; };
  return {str(label, ' ', percent(before)), percent(now), gained(percent(now - before))};
}
// The three numbers are floored separately: going from 10.5 to 12.2 passes on 10, 12 and, for the
// gain of 1.7, 1.
Line attribute(int64_t id, double before, double now) {  // as players read it
  auto value = [id](double value) { return Prefabs::getAttrStr(id, math::floor(value)); };
  return {str(GetPropNameStr(id), ' ', value(before)), value(now), gained(value(now - before))};
}
Line worth(int64_t before, int64_t now) {
  using ScriptCallHost::GetNumberString;
  return {
      str(String("Sevenday_Title16"), ' ', GetNumberString(before)), GetNumberString(now),
      gained(GetNumberString(math::difference(now, before)))};
}
std::string rank(int64_t rank) { return ScriptCallHost::GetStringWithParams("{0}阶", rank); }

// What sets apart the kinds that share starOf. Each name in skills gets a line of its own, but all
// of them show the same SkillLv.
struct Grows {
  CommonUI::Grown kind;
  std::initializer_list<std::string_view> skills;
  bool hasSpeed = false;
};

// The record already has its new star, so the earlier state is a copy with one star less. The
// lines come in a fixed order: the share, the skills, then the attributes.
ArrivedChanges starOf(const Grows& grows, const GrowthRecord& record) {
  constexpr int64_t speedAttribute = 20, speedLine = 3;
  const Growth& growth = growthOf(grows.kind);
  GrowthRecord before = record;
  --before.m_starLv;
  const auto& was = growth.kind.stars.Get(key(record.m_cfgId, before.m_starLv)).orEmpty();
  const auto& is = growth.kind.stars.Get(key(record.m_cfgId, record.m_starLv)).orEmpty();

  ArrivedChanges changes{.lines = {share("基础属性", double(was.AttrIncrease), double(is.AttrIncrease))}};
  for (auto skill : grows.skills)
    changes.lines.push_back(
        {str(skill, " Lv.", was.SkillLv), str("Lv.", is.SkillLv),
         gained(str(math::difference(is.SkillLv, was.SkillLv)))});
  // Old and new attributes are paired by position, not by id, so both rows must list them in the
  // same order. One beyond the end of the old row counts as 0 before.
  for (int64_t i = 0; i < is.AttrAdd.size(); ++i) {
    int64_t id = is.AttrAdd[i][0];
    bool isSpeed = grows.hasSpeed && id == speedAttribute && was.AttrAdd.empty();
    changes.lines.push_back(plain(
        isSpeed ? String("Mount_text36") : GetPropNameStr(id),
        i < was.AttrAdd.size() ? double(was.AttrAdd[i][1]) : 0, double(is.AttrAdd[i][1])));
  }
  // Speed belongs at index 3. If there are only two lines so far, blank ones fill the list up to
  // four so that the index exists; a line that already stands there is replaced.
  if (grows.hasSpeed) {
    while (changes.lines.size() <= speedLine) changes.lines.push_back({});
    changes.lines[speedLine] = plain(String("Mount_text36"), was.Speed, is.Speed);
  }
  // Only the attributes of the star step are compared, not the whole worth of the thing.
  changes.battleValue = worth(
      GetBattleValue(growth.attributes(GrowthStep::star, before)),
      GetBattleValue(growth.attributes(GrowthStep::star, record)));
  return changes;
}

// The share comes first, then at most three attributes: the loop stops once four lines are there.
// isLong goes by the number of attributes before the step.
ArrivedChanges starOfHoly(int64_t holyId) {
  constexpr int64_t most = 3;
  HolyRelic now = HolyManager::GetHolyDataById(holyId).orEmpty(), before = now;
  --before.m_star;
  auto increase = [&](const HolyRelic& relic) {
    return double(HallowsStarNewData.Get(key(holyId, relic.m_star)).orEmpty().AttrIncrease);
  };
  PropertyList had = HolyManager::GetCurrHolyStarUpAttrList(before),
               has = HolyManager::GetCurrHolyStarUpAttrList(now);
  ArrivedChanges changes{
      .lines = {share("基础属性", increase(before), increase(now))},
      .battleValue = worth(GetBattleValue(had), GetBattleValue(has)),
      .isLong = had.size() > most};
  for (auto [id, value] : has) {
    if (changes.lines.size() > most) break;
    Line line = plain(GetPropNameStr(id), had[id], value);
    // Replaces the gain from plain with one rounded up, so a rise of 2.3 reads "(+3)".
    line.gain = gained(str(math::ceil(value - had[id])));
    changes.lines.push_back(line);
  }
  return changes;
}

// Both states come with the argument. A battle value of 0 means that none was given, and it is
// then worked out from the attributes.
ArrivedChanges ofDragon(const Arrived& arrived) {
  const Arrived::God &before = arrived.before, &now = arrived.now;
  if (now.attributes.empty()) return {};
  bool isStar = arrived.change == ArrivedFuncEnum::Star_Up;
  auto value = [](const Arrived::God& god) {
    return god.battleValue ? god.battleValue : GetBattleValue(god.attributes);
  };
  ArrivedChanges changes{.battleValue = worth(value(before), value(now))};
  for (auto [id, value] : now.attributes) {
    double had = before.attributes[id];
    changes.lines.push_back(isStar ? plain(GetPropNameStr(id), had, value) : attribute(id, had, value));
  }
  if (isStar) {
    auto increase = [&](int64_t star) {
      return double(DragonStarNewData.Get(key(arrived.record.m_cfgId, star)).orEmpty().AttrIncrease);
    };
    // Cuts a share down to whole percents before the gain is taken: 1250 and 1380 become 1200 and
    // 1300, which read 12%, 13% and a gain of 1%.
    auto whole = [](double share) { return std::floor(share / 100) * 100; };
    double had = increase(arrived.record.m_starLv - 1), has = increase(arrived.record.m_starLv);
    changes.lines.push_back(share(String("Hallows_Desc75"), whole(had), whole(has)));
    return changes;
  }
  // A rank of 0 means not given: the current one then comes from the level's row, and the earlier
  // one is taken to be one below it.
  int64_t shown = now.rank;
  if (!shown) shown = DragonLevelNewData.Get(arrived.record.m_level).orEmpty().ShowStairs;
  changes.rankBefore = rank(before.rank ? before.rank : shown - 1);
  changes.rankNow = rank(shown);
  return changes;
}

ArrivedChanges rankOfShield() {
  constexpr int64_t untold = 157;
  auto stage = ShengdunStarNewData.Get(HolyShieldManager::AllShieldData().m_stage);
  if (!stage) return {};
  const auto& [before, now] = HolyShieldManager::CommonArrivedPanelShowAtt();
  ArrivedChanges changes{
      .battleValue = worth(GetBattleValue(before), GetBattleValue(now)),
      .rankBefore = rank(stage->ShowStairs - 1),
      .rankNow = rank(stage->ShowStairs)};
  // Attribute 157 gets a line without words instead of being left out, so the lines after it keep
  // their index.
  for (auto [id, value] : now)
    changes.lines.push_back(id == untold ? Line() : attribute(id, before[id], value));
  return changes;
}

}  // namespace

// A kind without a case here gives empty changes, with no lines and no battle value.
ArrivedChanges changesOf(const Arrived& arrived) {
  using enum ArrivedPanelEnum;
  using CommonUI::Grown;
  switch (arrived.kind) {
    case Pet: return starOf({Grown::pet, {"必杀技", "自动技"}}, arrived.record);
    case Wing: return starOf({Grown::wing, {"被动技"}}, arrived.record);
    case Mount: return starOf({Grown::mount, {"被动技"}, true}, arrived.record);
    case Dragon: return ofDragon(arrived);
    case Holy: return starOfHoly(arrived.holyId);
    case HolyShield: return rankOfShield();
    default: return {};
  }
}
