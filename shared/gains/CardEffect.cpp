#include "shared/gains/CardEffect.h"

#include "core/textAndNumbers.h"
#include "host/Texts.h"

namespace layer {
namespace {

// Adds up what several steps cost. Only the first item of each step counts; it is the same for all.
struct Sum {
  int64_t item = 0, count = 0;
  void add(const Rows& costs) {
    if (costs.empty()) return;
    item = costs[0][0];
    count = math::sum(count, costs[0][1]);
  }
};

struct Teller {
  CardEffect effect = {};

  template <class... A>
  void say(std::string_view key, const A&... arguments) {
    if (!effect.text.empty()) effect.text += '\n';
    effect.text += ScriptCallHost::phrase(key, arguments...);
  }
  bool give(Sum sum) {
    if (sum.item <= 0 || sum.count <= 0) return false;
    effect.returned.push_back({.m_itemId = sum.item, .m_itemNum = sum.count, .m_bind = 1});
    return true;
  }
};

// The food that gives all experience up to the card's level, or up to the target's own if that is lower.
Sum foodFor(const CardTarget& target, int64_t level, int64_t item) {
  int64_t exp = target.level < level ? target.exp : 0;
  for (int64_t past = 1; past < std::min(level, target.level); ++past) {
    int64_t ofLevel = target.expOf(past);
    if (ofLevel <= 0) break;
    exp = math::sum(exp, ofLevel);
  }
  Sum food{.item = item};
  if (int64_t ofEach = target.expIn(item); ofEach > 0) food.count = math::howMany(exp, ofEach);
  return food;
}

// What the target's breakthroughs have cost, or, if it is above the card's level, those up to that level.
Sum breaksFor(const CardTarget& target, int64_t level) {
  Sum breaks;
  if (target.level < level) {
    for (const CardTarget::Band& band : target.bands) {
      if (band.breakLevel > target.breakLevel) break;
      breaks.add(band.costs);
    }
    return breaks;
  }
  for (size_t next = 1; next < target.bands.size() && target.bands[next - 1].maxLevel < level; ++next)
    breaks.add(target.bands[next].costs);
  return breaks;
}

void tellLevel(Teller& teller, const CardTarget& target, const ItemRow& card) {
  const int64_t level = card.UseParam2;
  if (level <= 0 || !target.expOf) return;
  const bool raises = teller.effect.raisesLevel = target.level < level;
  const bool returnsExp =
      teller.give(foodFor(target, level, card.UseParam4.empty() ? 0 : card.UseParam4[0][0]));
  teller.give(breaksFor(target, level));
  if (!raises) teller.say("Sjsx_text2");
  else teller.say(returnsExp ? "Sjsx_text3" : "Sjsx_text4", level);
}

void tellStar(Teller& teller, const CardTarget& target, int64_t star) {
  Sum stars;
  if (star <= 0) {
    if (target.expOf) stars.add(target.costOf(1));
    if (teller.give(stars)) teller.say("Sjsx_text7");
    return;
  }
  constexpr int64_t most = 1000;  // no table has more stars
  for (int64_t past = 1; past <= std::min({star, target.stars, most}); ++past) stars.add(target.costOf(past));
  stars.add(target.worth);
  const bool raises = teller.effect.raisesStar = target.stars < star;
  if (raises) teller.say("Sjsx_text6", star);
  else teller.say("Sjsx_text5");
  teller.effect.returnsStars = teller.give(stars) && raises;
}

}  // namespace

CardEffect effectOf(const CardTarget& target, const ItemRow& card) {
  Teller teller;
  tellLevel(teller, target, card);
  tellStar(teller, target, card.UseParam3);
  return teller.effect;
}

}  // namespace layer
