/*
 * Defines two wheel activities, types 128 and 129, whose turns are earned by recharging. Each kind
 * has one function that works out the turns left from the recharge total and the turns already
 * used. That function feeds both the red dot and the draw button, so the two agree. The pages
 * differ otherwise just in the lines they list.
 */
#include "features/promotions/ActivityPage.h"
#include "features/promotions/mine.h"
#include "host/Texts.h"

using namespace PromotionCenterManager;
using ScriptCallHost::String;

// Wheels that turn for what the player has recharged while they run: one for each step of a ladder, the other
// for each time that an amount is full.
namespace {

// Gives the place of the last step that is met, not a tally of met steps, so it relies on the
// ladder rising. With conditions 100, 300 and 500, a recharge of 350 gives 2.
int64_t stepsReached(const Activity& wheel, const Player& player) {
  int64_t reached = 0, place = 0;
  for (const auto& step : wheel.m_wheel_luck_one) {
    ++place;
    if (step.m_condition <= player.m_recharge) reached = place;
  }
  return reached;
}
int64_t turnsOnLadder(const Activity& wheel, const Player& player) {
  // Steps reached less turns used, held at 0 so that a shorter ladder can't give a negative count.
  return std::max<int64_t>(0, stepsReached(wheel, player) - player.m_player_wheel_luck_one);
}
int64_t turnsByAmount(const Activity& wheel, const Player& player) {
  const auto& terms = wheel.m_wheel_luck_two;
  const int64_t used = player.m_player_wheel_luck_two.m_key;
  // Must come before the division below; terms without a condition give no turns.
  if (terms.m_condition <= 0) return 0;
  // The cap applies before used turns are taken off: recharge 950, condition 200, cap 3 and 1 used
  // give min(4, 3) - 1 = 2.
  return std::max<int64_t>(0, std::min(player.m_recharge / terms.m_condition, terms.m_max_chance) - used);
}

template <int64_t (*turns)(const Activity&, const Player&)>
ActivityKind::Dot dot(const Activity& wheel, const Player& player) {
  return {.red = turns(wheel, player) > 0, .orNew = false};
}

class Wheel : public ActivityPage {
  virtual int64_t turns() const = 0;
  List<Button> buttons() override {
    const int64_t left = turns();
    return {{String("PromotionLuck_Turn", left), left ? does(Action::draw, 0) : Callback<>(), left > 0}};
  }
  bool tellsChances() const override { return true; }
};

class Ladder final : public Wheel {
  int64_t turns() const override { return turnsOnLadder(activity(), player()); }
  List<Line> lines() override {
    List<Line> lines;
    for (const auto& step : activity().m_wheel_luck_one)
      lines.push_back(
          {.text = String("PromotionPage_Recharge", step.m_condition),
           .progress = part(player().m_recharge, step.m_condition)});
    return lines;
  }
};
class Amount final : public Wheel {
  int64_t turns() const override { return turnsByAmount(activity(), player()); }
  List<Line> lines() override {
    const auto& terms = activity().m_wheel_luck_two;
    return {
        {.text = String("PromotionLuck_Each", terms.m_condition, terms.m_max_chance),
         .progress = part(player().m_recharge, terms.m_condition)}};
  }
};

constexpr Screen<int64_t> PromotionNew_LuckRotary = pageCard("ui/PromotionNew/PromotionNew_LuckRotary"),
                          PromotionNew_GoodLuckRotary =
                              pageCard("ui/PromotionNew/PromotionNew_GoodLuckRotary");
const ActivityKind ladder{{.type = 128, .dot = dot<turnsOnLadder>, .page = &PromotionNew_LuckRotary}},
    amount{{.type = 129, .dot = dot<turnsByAmount>, .page = &PromotionNew_GoodLuckRotary}};

}  // namespace

SCREEN(PromotionNew_LuckRotary, Ladder)
SCREEN(PromotionNew_GoodLuckRotary, Amount)
