/*
 * Computes how many turns a player has left on either wheel and draws the pages on which they are
 * used. Turns are not stored: each count is worked out from the recharged amount, less the turns
 * already used, and both the red dot and the page's buttons rest on the same function. The shared
 * base page builds the buttons and prizes, while the two pages supply their count and their lines
 * of progress. Several prizes drawn at once are shown on a panel of their own, which uses the same
 * drawing of a prize.
 */
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/Texts.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace PromotionCenterManager;
using ScriptCallHost::phrase;

// Two wheels of luck that players can turn for what they recharge while the wheel runs. One gives a turn for
// each step of a ladder of amounts, the other a turn for each time that they recharge a certain amount.
namespace {

// Returns the place, counted from 1, of the last step whose amount is reached. With steps of 100,
// 300 and 500 and 350 recharged it is 2, and below 100 it is 0.
int64_t stepsReached(const Activity& wheel, const Player& player) {
  int64_t reached = 0, place = 0;
  for (const auto& step : wheel.m_wheel_luck_one) {
    ++place;
    if (step.m_condition <= player.m_recharge) reached = place;
  }
  return reached;
}
int64_t turnsOnLadder(const Activity& wheel, const Player& player) {
  // Each step reached is worth one turn: 2 steps reached and 1 turn used leave 1. The count never
  // falls below 0.
  return std::max<int64_t>(0, stepsReached(wheel, player) - player.m_player_wheel_luck_one);
}
int64_t turnsByAmount(const Activity& wheel, const Player& player) {
  const auto& terms = wheel.m_wheel_luck_two;
  const int64_t used = player.m_player_wheel_luck_two.m_key;
  // Must come before the division below, which would otherwise divide by 0 when the activity has
  // no terms.
  if (terms.m_condition <= 0) return 0;
  // With 100 for a turn, at most 5 turns, 250 recharged and 1 used, this is min(2, 5) - 1 = 1. The
  // limit applies to the turns earned in all, before the used ones are taken off.
  return std::max<int64_t>(0, std::min(player.m_recharge / terms.m_condition, terms.m_max_chance) - used);
}

void drawPrize(Node row, const msg::LuckPrize& prize, const WayBack& way) {
  constexpr std::string_view grades[] = {"SSS", "SS", "S", "A"};
  // Grades count from 1, so grade 2 gives "SS". A grade outside 1 to 4 is drawn as 1, which keeps
  // the index within the array.
  const int64_t grade = prize.m_grade >= 1 && prize.m_grade <= std::ssize(grades) ? prize.m_grade : 1;
  row.child("Grade").setSprite(str("Atlas72/72_ic_", grades[grade - 1]));
  showItemCells(row.child("Item"), {cellOf(prize.m_item)}, way);
}

// The count is a template argument, so each wheel gets a plain function of its own for its dot.
template <int64_t (*turns)(const Activity&, const Player&)>
ActivityKind::Dot dot(const Activity& wheel, const Player& player) {
  return {.red = turns(wheel, player) > 0, .orNew = false};
}

class Wheel : public ActivityPage {
  virtual int64_t turns() const = 0;
  List<Button> buttons() override {
    const int64_t left = turns();
    // The first button stays on the page without turns too, but is disabled and has no callback.
    List<Button> all{
        {phrase("PromotionLuck_Turn", left), left ? actionCallback(Action::draw, 0) : Callback<>(),
         left > 0}};
    // Only offered from two turns on, as it would do the same as the first button with one. It
    // passes the number of turns left as the count.
    if (left > 1) all.push_back({phrase("PromotionLuck_TurnAll"), actionCallback(Action::draw, 0, left)});
    return all;
  }
  Controls others() override {
    return {
        {"Prizes", rows(
                       [this] { return activity().m_luck_prizes.size(); },
                       [this](Node row, int64_t index) {
                         drawPrize(row, activity().m_luck_prizes[index], wayBack());
                       })}};
  }
  bool tellsChances() const override { return true; }
};

class StepsPanel final : public Wheel {
  int64_t turns() const override { return turnsOnLadder(activity(), player()); }
  List<Line> lines() override {
    List<Line> lines;
    for (const auto& step : activity().m_wheel_luck_one)
      lines.push_back(
          {.text = phrase("PromotionPage_Recharge", step.m_condition),
           .progress = partText(player().m_recharge, step.m_condition)});
    return lines;
  }
};
class AmountPanel final : public Wheel {
  int64_t turns() const override { return turnsByAmount(activity(), player()); }
  List<Line> lines() override {
    const auto& terms = activity().m_wheel_luck_two;
    return {
        {.text = phrase("PromotionLuck_Each", terms.m_condition, terms.m_max_chance),
         .progress = partText(player().m_recharge, terms.m_condition)}};
  }
};

class PrizesPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&PrizesPanel::Close)},
        {"Title", label("PromotionLuck_Drawn")},
        {"Prizes", rows(
                       [this] { return prizes_.size(); },
                       [this](Node row, int64_t index) { drawPrize(row, prizes_[index], wayBack()); })}};
  }
  // A copy, since the rows are drawn from it after the reply that brought the prizes has been
  // handled.
  List<msg::LuckPrize> prizes_;

 public:
  void Show(const List<msg::LuckPrize>& prizes) { prizes_ = prizes; }
};

constexpr Screen<int64_t> LuckWheelStepsPanel = pageCard("ui/PromotionNew/PromotionNew_LuckRotary"),
                          LuckWheelAmountPanel = pageCard("ui/PromotionNew/PromotionNew_GoodLuckRotary");
const ActivityKind ladder{{.type = 128, .dot = dot<turnsOnLadder>, .page = &LuckWheelStepsPanel}},
    amount{{.type = 129, .dot = dot<turnsByAmount>, .page = &LuckWheelAmountPanel}};

}  // namespace

SCREEN(LuckWheelStepsPanel, StepsPanel)
SCREEN(LuckWheelAmountPanel, AmountPanel)
SCREEN(LuckWheelPrizesPanel, PrizesPanel)

}  // namespace layer
