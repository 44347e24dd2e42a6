/*
 * Works out what a trophy needs for its next level, grade or stamp, and sends the player's choice
 * to the server. nextRaise() joins the owned record with the tables into one Raise, on which the
 * red dots and feed() rest. feed() turns it into a meal and sends that; the answer and the new
 * record may arrive in either order, so `growing` remembers the trophy as it was and
 * showNewGrade() waits for both. Activating a stamp works alike, with the count paid for noted
 * when the request goes out.
 */
#include "config/columns.h"
#include "features/ladder/trophies/LadderTrophyManagerPrivate.h"

#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "shared/buying/Buying.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using ScriptCallHost::phrase;

// How a trophy grows: by levels, grades and stamps.
namespace LadderTrophyManager {
namespace {

struct Growth {
  Trophy fed;              // the trophy that was fed last, as it was before that
  int64_t stampsPaid = 0;  // how many stamps the trophy has with the one that the player has paid for last
  // 0 if there is none. showNewGrade() sets it back to 0, so that a rise isn't shown twice.
  int64_t risen = 0;       // the trophy whose new grade the player hasn't been shown yet
};
AccountState<Growth> growing;

// The level table isn't keyed by trophy, and its row 1 holds the limit for them all.
int64_t topLevel() { return LMatch1v1CupLevelData.Get(1).orEmpty().MaxLv; }

const LMatch1v1ExpItemRow& foodRow(int64_t cup, int64_t kind, int64_t order) {
  return LMatch1v1ExpItemData.Get(key(cup, kind, order)).orEmpty();
}
int64_t foodCount(int64_t cup, int64_t kind) {
  return std::min(foodRow(cup, kind, 1).MaxNum, LMatch1v1ExpItemData.rows().size());
}
List<Food> foodOf(int64_t cup, Growing kind, int64_t first) {
  List<Food> food;
  for (int64_t order = 1; order <= foodCount(cup, kind); ++order) {
    const auto& row = foodRow(cup, kind, order);
    if (row.ItemID) food.push_back({row.ItemID, row.Exp});
  }
  // Moves the chosen food to the front and keeps the others in order: A, B, C with C chosen
  // becomes C, A, B. An item that isn't in the list, such as 0, changes nothing.
  if (const auto chosen = std::ranges::find(food, first, &Food::item); chosen != food.end())
    std::rotate(food.begin(), chosen, chosen + 1);
  return food;
}

Raise nextStamp(const msg::CupRecord& has) {
  const int64_t number = has.m_stamp + 1;
  Raise next{.level = has.m_stamp, .most = stamps};
  const auto row = LMatch1v1CupMarkData.Get(key(has.m_cup_id, number));
  // Returns early for a stamp that can't be had. `costs` then stays empty, which canRaise() takes
  // as no red dot.
  if (!row || row->Conditions.empty() || next.isFull()) return next;
  next.allowed = std::ranges::all_of(conditionsOf(has.m_cup_id, number), &Condition::isMet);
  next.costs = allCosts(row->Consume);
  return next;
}

}  // namespace

Raise nextRaise(int64_t cup, Growing kind, int64_t first) {
  const auto has = owned(cup);
  if (!has) return {.why = phrase("1v1Cup_Doc51")};
  if (kind == byStamp) return nextStamp(*has);
  Raise next;
  if (kind == byLevel) {
    next = {.level = has->m_lv, .most = topLevel(), .exp = has->m_exp};
    next.fullExp = LMatch1v1CupLevelData.Get(has->m_lv).orEmpty().Exp;
  } else {
    next = {.level = has->m_chara, .most = gradeRow(cup, 1).RareTypeLimit, .exp = has->m_char_exp};
    next.fullExp = gradeRow(cup, has->m_chara).Consume;
  }
  if (!next.isFull()) next.food = foodOf(cup, kind, first);
  next.eatsInTurn = true;  // in the order of `food`, as the player has chosen which goes first
  next.allowed = next.fullExp > 0 && !next.food.empty();
  return next;
}

bool canRaise(int64_t cup, Growing kind) {
  const Raise next = LadderTrophyManager::nextRaise(cup, kind);
  return next.can() && (kind != byStamp || !next.costs.empty());
}
bool canRaise(int64_t cup) {
  return canRaise(cup, byLevel) || canRaise(cup, byGrade) || canRaise(cup, byStamp);
}

Gain levelGain(int64_t cup) {
  const Trophy now = trophy(cup);
  PropertyList base, before, after;
  base.addRows(LMatch1v1CupData.Get(key(cup, now.stage)).orEmpty().AttrBase);
  base.addRows(gradeRow(cup, now.grade).AttrAdd);
  before.addRows(LMatch1v1CupLevelData.Get(now.level).orEmpty().AttrAdd);
  const auto& next = LMatch1v1CupLevelData.Get(std::min(now.level + 1, topLevel())).orEmpty().AttrAdd;
  after.addRows(next);
  Gain gain;
  for (const auto& row : next)
    if (!row.empty()) gain.order.push_back(row[0]);
  // Only attributes that the next level's row names are told. With 100 from stage and grade, 20
  // from this level and 30 from the next, `now` is 120 and `after` is 130: a level's row replaces
  // the one before and isn't added to it.
  for (const auto& [id, value] : after) {
    gain.now.set(id, base[id] + before[id]);
    gain.after.set(id, base[id] + value);
  }
  return gain;
}

// What the player does

namespace {

// Adds to the next level's meal as many of its last item as the player has, or as all further levels take.
void fillToTheTop(Meal& meal, const Raise& next) {
  if (meal.items.empty()) return;
  double missing = double(next.fullExp) - double(next.exp);
  if (next.level + 1 < next.most)
    for (const auto& row : LMatch1v1CupLevelData.rows())
      if (row.ID > next.level && row.ID <= next.most) missing += double(row.Exp);
  Cost& last = meal.items.back();
  const int64_t each = std::ranges::find(next.food, last.item, &Food::item)->exp;
  // Leaves out what the other items of the meal give. With 270 missing and a meal of 70 whose last
  // item is 1 of 50, 250 remain, so 5 are wanted; if only 3 are held, 3 are fed.
  missing -= double(meal.exp) - double(last.count) * double(each);
  last.count = std::max(last.count, std::min(last.held(), math::ceil(missing / double(each))));
}
Meal mealOf(Raise next, Portion portion) {
  // A goal one point above what is gathered makes a single item enough: with 40 gathered it
  // becomes 41.
  if (portion == Portion::item) next.fullExp = math::sum(next.exp, 1);
  Meal meal = next.meal();
  if (portion == Portion::all) fillToTheTop(meal, next);
  return meal;
}

// Sends foods by their order in the table, not by item id. The trophy as it was before the meal is
// noted only if the request went out, for showNewGrade() to compare with.
void sendMeal(int64_t cup, Growing kind, const Meal& meal) {
  msg::U2GS_cup_level_up_req request{.m_cup_id = cup, .m_type = kind};
  for (int64_t order = 1; order <= foodCount(cup, kind); ++order) {
    const auto fed = lookUp(meal.items, Cost{foodRow(cup, kind, order).ItemID}.item, &Cost::item);
    if (fed) request.m_costs.push_back({order, fed->count});
  }
  if (!request.m_costs.empty() && send(request)) growing->fed = trophy(cup);
}

}  // namespace

void feed(int64_t cup, Growing kind, int64_t first, Portion portion) {
  const Raise now = nextRaise(cup, kind, first);
  if (!now.allowed || now.isFull()) return say("RaisePage_NotNow");
  using enum CommonUI::RaiseAttempt::Materials;
  const bool isFed = !mealOf(now, portion).items.empty();
  // The meal is worked out again when `upgrade` runs, so that it fits what the player has by then.
  CommonUI::raiseOrBuy(
      {.materials = !isFed                                  ? none
                    : portion == Portion::item || now.can() ? enough
                                                            : some,
       .missingItem = now.food[0].item,
       .upgrade = [cup, kind, first,
                   portion] { sendMeal(cup, kind, mealOf(nextRaise(cup, kind, first), portion)); },
       .way = {PlayerTabs::leave, PlayerTabs::back(tabOfTrophies)},
       .neverBuys = true});
}
void activateStamp(int64_t cup) {
  if (send(msg::U2GS_cup_active_stamp_req{cup})) growing->stampsPaid = trophy(cup).stamps + 1;
}

// Its stamps

List<Condition> conditionsOf(int64_t cup, int64_t number) {
  enum : int64_t { level = 1, grade, stage, stampBefore };
  const Trophy now = trophy(cup);
  List<Condition> conditions;
  for (const auto& row : LMatch1v1CupMarkData.Get(key(cup, number)).orEmpty().Conditions) {
    const auto [kind, needed] = columns<2>(row);
    switch (kind) {
      case level:
        conditions.push_back({needed, now.level, "1v1Cup_Doc24", "1v1Cup_Doc18", "1v1Cup_Doc47"});
        break;
      case grade:
        conditions.push_back({needed, now.grade, "1v1Cup_Doc25", "1v1Cup_Doc29", "1v1Cup_Doc52"});
        break;
      case stage:
        conditions.push_back({needed, now.stage, "1v1Cup_Doc26", "1v1Cup_Doc30", "1v1Cup_Doc53"});
        break;
      case stampBefore: {
        // Told as 0 or 1 of 1: stamp 3 needs 2 stamps before it, and with only 1 of them `has` is
        // 0.
        const bool isMet = now.stamps >= number - 1;
        conditions.push_back({1, isMet, "1v1Cup_Doc27", "1v1Cup_Doc19", "1v1Cup_Doc48", true});
      }
    }
  }
  return conditions;
}

// What the server tells

// Called after both the server's answer and the trophy's new record, as either may come first.
void showNewGrade() {
  const auto has = owned(growing->risen);
  const Trophy& fed = growing->fed;
  // The same trophy with no higher grade than when it was fed means that the new record isn't here
  // yet, so `risen` is kept for the next call. Fed at grade 2, it waits until the record says 3.
  if (!has || (fed.cup == has->m_cup_id && has->m_chara <= fed.grade)) return;
  LadderTrophySkillPanel.Open(trophy(std::exchange(growing->risen, 0)));
}

namespace {

void GS2U_cup_level_up_ret(const msg::GS2U_cup_level_up_ret& reply) {
  if (!succeeded(reply.m_err_code)) return;
  if (reply.m_type == byGrade && reply.m_is_stage_up) growing->risen = reply.m_cup_id;
  showNewGrade();
}
// The trophy's new record may come later than this answer. The stamp is noted here, so that the player can't
// pay for the next one by mistake.
void GS2U_cup_active_stamp_ret(const msg::GS2U_cup_active_stamp_ret& reply) {
  const auto request = asked<msg::U2GS_cup_active_stamp_req>();
  if (refused(reply.m_err_code) || !request) return;
  const auto has = record(request->m_cup_id);
  if (!has) return;
  // The larger count wins, so a newer record that came first isn't set back.
  has->m_stamp = std::max(has->m_stamp, growing->stampsPaid);
  eventHub::emit(changed);
}

const Handlers handlers{GS2U_cup_level_up_ret, GS2U_cup_active_stamp_ret};

}  // namespace
}  // namespace LadderTrophyManager
}  // namespace layer
