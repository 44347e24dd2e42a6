#include "shared/gains/CardEffect.h"

#include "core/helper.h"
#include "features/deepholies/HolyManager.h"
#include "features/gods/DragonGodPanelManager.h"
#include "features/growth/Growth/growthOf.h"
#include "host/Texts.h"
#include "schema/DragonGodPanelManager.h"
#include "schema/HolyManager.h"

using CommonUI::GrownByCard;

namespace {

// The first costs of some steps, which are all of one item.
struct Sum {
  int64_t item = 0, count = 0;
  void add(const Rows& costs) {
    if (costs.empty()) return;
    item = costs[0][0];
    count = math::sum(count, costs[0][1]);
  }
};

struct Band {  // between two breaks
  int64_t breakLevel = 0, maxLevel = 0;
  const Rows& costs;
};

// What the card is for, as far as it has come.
struct Target {
  int64_t level = 1, exp = 0, breakLevel = 0, stars = 0;
  std::function<int64_t(int64_t level)> expOf;  // 0 past the last level
  std::function<int64_t(int64_t itemId)> expIn;
  std::vector<Band> bands = {};
  std::function<const Rows&(int64_t star)> costOf;
};

Target targetOf(const Growth& growth, int64_t id) {
  const GrowthRecord& record = growth.find(id).orEmpty();
  const GrowthKind& kind = growth.kind;
  Target target{
      .level = record.m_level,
      .exp = record.m_exp,
      .breakLevel = record.m_breakLv,
      .stars = record.m_starLv,
      .expOf = [&](int64_t level) { return kind.levels.Get(level).orEmpty().Exp; },
      .expIn = [&](int64_t item) { return kind.expItems.Get(item).orEmpty().Exp; },
      .costOf = [&, id](int64_t star) -> const Rows& {
        return kind.stars.Get(key(id, star)).orEmpty().NeedItem;
      }};
  for (const auto& row : kind.breaks.rows()) target.bands.push_back({row.ID, row.MaxLv, row.NeedItem});
  return target;
}

Target targetOfHoly(int64_t id) {
  auto relic = HolyManager::GetHolyDataById(id);
  int64_t element = HallowsBaseNewData.Get(id).orEmpty().Element;
  Target target{
      .expOf = [=](int64_t level) { return HallowsLevelNewData.Get(key(level, element)).orEmpty().Exp; },
      .expIn = [](int64_t item) { return HallowsExpItemNewData.Get(item).orEmpty().Exp; },
      .costOf = [id](int64_t star) -> const Rows& {
        return HallowsStarNewData.Get(key(id, star)).orEmpty().NeedItem;
      }};
  if (relic) {
    target.level = relic->m_holy_lv;
    target.exp = relic->m_holy_exp;
    target.breakLevel = relic->m_break_lv;
    target.stars = relic->m_star;
  }
  for (const auto& row : HallowsBreakNewData.rows())
    if (row.Element == element) target.bands.push_back({row.Lv, row.MaxLv, row.NeedItem});
  return target;
}

struct Teller {
  CardEffect effect = {};

  template <class... A>
  void say(std::string_view key, const A&... arguments) {
    if (!effect.text.empty()) effect.text += '\n';
    effect.text += ScriptCallHost::String(key, arguments...);
  }
  bool give(Sum sum) {
    if (sum.item <= 0 || sum.count <= 0) return false;
    effect.returned.push_back({.m_itemId = sum.item, .m_itemNum = sum.count, .m_bind = 1});
    return true;
  }
};

void tellLevel(Teller& teller, const Target& target, const ItemRow& card) {
  const int64_t level = card.UseParam2;
  if (level <= 0) return;
  const bool raises = teller.effect.raisesLevel = target.level < level;

  int64_t exp = raises ? target.exp : 0;
  for (int64_t past = 1; past < std::min(level, target.level); ++past) {
    int64_t one = target.expOf(past);
    if (one <= 0) break;
    exp = math::sum(exp, one);
  }
  Sum food;
  if (!card.UseParam4.empty()) food.item = card.UseParam4[0][0];
  if (int64_t one = target.expIn(food.item); one > 0) food.count = exp / one + (exp % one != 0);

  Sum breaks;
  for (size_t i = 0; i < target.bands.size(); ++i) {
    const Band& band = target.bands[i];
    if (raises ? band.breakLevel > target.breakLevel : band.maxLevel >= level) break;
    if (raises) breaks.add(band.costs);
    else if (i + 1 < target.bands.size()) breaks.add(target.bands[i + 1].costs);
  }

  bool returnsExp = teller.give(food);
  teller.give(breaks);
  if (!raises) teller.say("Sjsx_text2");
  else teller.say(returnsExp ? "Sjsx_text3" : "Sjsx_text4", level);
}

void tellStar(Teller& teller, bool raises, int64_t star, Sum stars) {
  teller.effect.raisesStar = raises;
  if (raises) teller.say("Sjsx_text6", star);
  else teller.say("Sjsx_text5");
  teller.effect.returnsStars = teller.give(stars) && raises;
}

void tellStar(Teller& teller, const Target& target, int64_t star) {
  Sum stars;
  if (star > 0) {
    for (int64_t past = 1; past <= std::min(star, target.stars); ++past) stars.add(target.costOf(past));
    return tellStar(teller, target.stars < star, star, stars);
  }
  stars.add(target.costOf(1));
  if (teller.give(stars)) teller.say("Sjsx_text7");
}

// A god's stars count from 0, and its activation has its worth as well.
void tellGod(Teller& teller, int64_t id, int64_t star) {
  if (star <= 0) return;
  auto god = DragonGodPanelManager::owned(id);
  int64_t has = god ? god->m_star : 0;
  Sum stars;
  for (int64_t past = 0; past < std::min(star, has); ++past)
    stars.add(DragonStarNewData.Get(key(id, past)).orEmpty().NeedItem);
  stars.add(DragonBaseNewData.Get(id).orEmpty().Recount);
  tellStar(teller, has < star, star, stars);
}

}  // namespace

CardEffect effectOf(GrownByCard kind, const ItemRow& card) {
  Teller teller;
  if (kind == GrownByCard::dragonGod) {
    tellGod(teller, card.UseParam1, card.UseParam3);
  } else {
    Target target = kind == GrownByCard::holy ? targetOfHoly(card.UseParam1)
                                              : targetOf(growthOf(CommonUI::Grown(kind)), card.UseParam1);
    tellLevel(teller, target, card);
    tellStar(teller, target, card.UseParam3);
  }
  return teller.effect;
}
