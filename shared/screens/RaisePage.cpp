/*
 * Draws a page on which the player raises something, and carries out its presses. The controls ask
 * definition_.next() for the current step whenever they are drawn, so the page keeps no copy of
 * the level or the costs that could grow old. lines() and costs() turn that step into rows, which
 * drawLine() and drawCost() fill. A press goes through grow(), which checks the step, or lets the
 * player pay with diamonds, before it calls `ask`. An optional second button turns `repeats` on
 * and off.
 */
#include "shared/screens/RaisePage.h"

#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/growth/Growth/AutoRaise.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/tips/Tips.h"

namespace layer {

Controls RaisePage::controls() {
  // Wraps a question about a step into a function that fetches the step anew at each call.
  auto asked = [this](auto question) { return [this, question] { return question(definition_.next()); }; };
  auto isFull = asked([](const Raise& next) { return next.isFull(); });
  // Both buttons use this: a rule of the definition's own goes first, else the dot shows when the
  // step is possible.
  auto red = definition_.red ? definition_.red : asked([](const Raise& next) { return next.can(); });
  Controls all{
      {"Level", says(asked([](const Raise& next) {
         return next.most ? str(next.level, "/", next.most) : std::string();  // there is nothing to raise
       }))},
      {"Full", label("RaisePage_Full"),
       showsWhile(asked([](const Raise& next) { return next.most && next.isFull(); }))},
      {"Exp", showsWhile(asked([](const Raise& next) { return next.fullExp > 0 && !next.isFull(); })),
       filled(asked([](const Raise& next) {
         // 30 of 120 fills a quarter, and 150 of 120 fills the bar but no more. The lower limit of
         // 1 keeps a step without experience from dividing by zero.
         return std::clamp(double(next.exp) / double(std::max<int64_t>(next.fullExp, 1)), 0., 1.);
       }))},
      {"Exp/Text", says(asked([](const Raise& next) { return str(next.exp, "/", next.fullExp); }))},
      {"Why", says(asked([](const Raise& next) { return next.isFull() ? std::string() : next.why; }))},
      {"Attributes", copies("Attribute", &RaisePage::lines, &RaisePage::drawLine)},
      {"Costs", copies("Cost", &RaisePage::costs, &RaisePage::drawCost)},
      {"Btn_Up", press(&RaisePage::grow), showsWhile([=, this] { return !isBarred(definition_.next()); }),
       redPoint(red)},
      {"Btn_Up/Text", label(definition_.button)},
      {"Btn_Auto", press([this] {
         if (!definition_.repeats) return;  // it shows only where damaged data kept the page from being drawn
         // Turning it off is possible at all times. Turning it on needs a first step that can
         // start, unless `repeats` picks its own; if the step can't start, canStartOrSays() has
         // told the player why.
         if (definition_.repeats->isOn() || definition_.repeatsAnywhere ||
             canStartOrSays(definition_.begins ? definition_.begins() : definition_.next()))
           definition_.repeats->turn(!definition_.repeats->isOn());
       }),
       showsWhile([=, this] { return definition_.repeats && (definition_.repeatsAnywhere || !isFull()); }),
       restsOnceChanged([this] { return definition_.repeats && definition_.repeats->isOn(); }),
       redPoint([=, this] { return definition_.repeats && !definition_.repeats->isOn() && red(); })},
      {"Btn_Auto/Text", says([this] {
         return ScriptCallHost::phrase(
             definition_.repeats && definition_.repeats->isOn() ? definition_.stop : definition_.automatic);
       })},
  };
  // The entries exist only with `buys`, so their functions can dereference it without a check.
  if (definition_.buys) {
    all.push_back(
        {"Toggle_Buy", showsWhile([=] { return !isFull(); }), onWhile([this] { return **definition_.buys; }),
         toggles([this](bool on) { **definition_.buys = on; })});
    all.push_back({"Toggle_Buy/Text", label("GrowthPanel_Buy")});
  }
  return all;
}

// The second button's text, look and red dot depend on whether `repeats` is on, which can change
// without a press here.
void RaisePage::enable() {
  if (definition_.repeats) redrawsOn(AutoRaise::turned);
}

// Otherwise it would go on raising things while the player can't see the page.
void RaisePage::disable() {
  if (definition_.repeats) definition_.repeats->turn(false);
}

List<RaisePage::Line> RaisePage::lines() const {
  List<Line> lines;
  if (!definition_.adds && !definition_.brings) return lines;
  const Raise next = definition_.next();
  Gain gain;
  // `brings` wins if both are set. With `adds`, the gain is the difference between the totals at
  // this level and the next.
  if (definition_.brings) gain = definition_.brings();
  else gain = {definition_.adds(next.level), definition_.adds(next.level + 1)};
  // At the last level there is no next step: equal values make drawLine() hide the new value and
  // the gain.
  if (next.isFull()) gain.after = gain.now;
  // `all` only decides which attributes get a line; the numbers in the lines come from `gain`.
  PropertyList all = gain.now;
  for (auto [id, value] : gain.after) all.add(id, value);  // the next step may bring new ones
  for (auto [id, value] : all)
    if (value != 0) lines.push_back({id, gain.now[id], gain.after[id]});
  // Attributes that `order` doesn't name come last and keep their order among themselves: with an
  // order of 5, 2 the attributes 2, 3, 5 stand as 5, 2, 3. Without an order nothing moves.
  std::ranges::stable_sort(
      lines, {}, [&](const Line& line) { return std::ranges::find(gain.order, line.attribute); });
  return lines;
}

// `next` is a copy of its own, so adding the food to its costs changes nothing elsewhere.
List<Cost> RaisePage::costs() const {  // and the food that a press uses up
  Raise next = definition_.next();
  if (isBarred(next)) return {};
  const Meal meal = next.meal();
  for (const Cost& item : meal.items) next.costs.push_back(item);
  // Food is still needed but there is none to eat: one of the first kind is listed, so that the
  // player sees what to get.
  if (meal.items.empty() && !next.food.empty() && next.exp < next.fullExp)
    next.costs.push_back({next.food[0].item, 1});  // the player has none
  return next.costs;
}

void RaisePage::drawLine(Node row, Line line) {
  row.child("Name").setText(ItemDisplay::attributeName(line.attribute));
  row.child("Now").setText(Prefabs::attributeValueText(line.attribute, math::floor(line.now)));
  row.child("After").setText(Prefabs::attributeValueText(line.attribute, math::floor(line.after)));
  row.child("After").setActive(line.after != line.now);
  row.child("Gain").setActive(line.after != line.now);
  const std::string gain = Prefabs::attributeValueText(line.attribute, math::floor(line.after - line.now));
  row.child("Gain").setText(
      definition_.gain.empty() ? str("(+", gain, ")") : ScriptCallHost::phrase(definition_.gain, gain));
}

void RaisePage::drawCost(Node cell, const Cost& cost) {
  cell.child("Icon").setItemIcon(cost.item);
  cell.child("Count").setText(Markup::costText(cost.count, cost.held()));
  // The item is captured through a copy of the cost, as the press comes long after this call.
  cell.onPress(whileHere([=, this] { Tips::showTips({.m_itemId = cost.item}, wayBack()); }));
}

// Gives one reason at a time: first that the step isn't allowed, with its own text if it has one,
// then costs that are short, and food only once the costs are covered.
bool RaisePage::canStartOrSays(const Raise& next) {
  if (next.canStart()) return true;
  if (!next.allowed && next.why.empty()) say("RaisePage_NotNow");
  else if (!next.allowed) CommonNotice::floatText(next.why);
  else if (hasAllOrShows(next.costs, definition_.lacks, wayBack()) && !next.food.empty())
    hasAllOrShows({{next.food[0].item, 1}}, definition_.lacks, wayBack());
  return false;
}

void RaisePage::grow() {
  // When buysFood() returns true the press ends here, as the player has an offer to answer first.
  if (definition_.buys && **definition_.buys && definition_.buysFood(wayBack())) return;
  const Raise next = definition_.next();
  // An answer may come late, after `repeats` or the server has raised the level. `ask` holds the
  // step as it was at the press, so a step priced for level 4 must not be asked for at level 5.
  auto level = [this] { return definition_.next().level; };  // each has its price
  auto ask = whileHere(unlessChanged(level, [this, next] { definition_.ask(next); }));
  // Costs may be short here, so pay() takes the place of canStartOrSays(). A step that is full or
  // not allowed goes to the other branch, so that diamonds are never offered for it.
  if (definition_.diamondsStandIn && next.allowed && !next.isFull())
    pay(next.costs, definition_.lacks, ask, wayBack());
  else if (canStartOrSays(next)) ask();
}

}  // namespace layer
