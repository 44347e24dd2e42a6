/*
 * Lets the player turn the fireworks wheel and claim rewards for the number of turns made. The
 * activity's steps and the player's record give the state of each reward, through the one function
 * stateOf, so the page, its rows and its dot agree. The wheel itself is separate data, found by
 * its type and asked for once its id is known. A spin's results arrive as a message, which fills
 * the text on the page and has the player's record fetched again for the new count of turns.
 */
#include "core/message.h"
#include "features/promotions/ActivityKind.h"
#include "features/promotions/ActivityPage.h"
#include "features/wheels/TurnPrice.h"
#include "features/wheels/WheelManagerPrivate.h"
#include "host/Texts.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace WheelManager;
using ScriptCallHost::phrase;

// Fireworks: an activity that rewards turns of a wheel. The wheel has no screen
// of its own, and turns on this page.
namespace {

using Row = ActivityKind::Row;

using Step = msg::ActivityBaseRecord::Fireworks::CondPara;

// A claimed step stays done whatever the count says. A step for 10 turns is open at 9 and
// claimable at 10; without a single turn nothing can be claimed, not even a step with the value 0.
Row::State stateOf(const Step& step, const ActivityKind::Player& player) {
  const auto& [turns, taken] = player.m_playerFireworks;
  if (contains(taken, step.m_key)) return Row::done;
  return turns > 0 && step.m_value <= turns ? Row::claimable : Row::open;
}

List<Row> rows(const ActivityKind::Activity& activity, const ActivityKind::Player& player) {
  const auto& steps = activity.m_fireworks.m_condPara;
  List<Row> rows;
  // The row carries the step's index in the list, not the m_key by which rewards are claimed.
  for (int64_t i = 0; i < steps.size(); ++i) rows.push_back({stateOf(steps[i], player), i});
  return rows;
}
ActivityKind::Dot dot(const ActivityKind::Activity& activity, const ActivityKind::Player& player) {
  // Prizes left in the wheel's store turn the dot red even when no step can be claimed.
  if (leftInStore(fireworks) > 0) return {.red = true};
  for (const Row& row : rows(activity, player))
    if (row.state == Row::claimable) return {.red = true};
  const bool hasBegun =
      player.m_playerFireworks.m_total_times > 0 && !activity.m_fireworks.m_condPara.empty();
  // Reached only when nothing is red. An m_id of 0 means that there is no record of the player
  // yet.
  return {.orNew = !player.m_id || hasBegun};
}

class Panel final : public ActivityPage {
  // Looked up anew on each call. While the wheel isn't known its id is 0, which `buttons` and the
  // cost check for.
  const Wheel& wheel() const { return WheelManager::wheel(firstOfType(fireworks).orEmpty().m_id); }

  List<Line> lines() override {
    List<Line> lines;
    const int64_t turns = player().m_playerFireworks.m_total_times;
    // The claim names the step by its m_key, and `gives` below finds the step's items by the same
    // key.
    for (const auto& step : activity().m_fireworks.m_condPara) {
      const Row::State state = stateOf(step, player());
      lines.push_back(
          {.text = phrase("PromotionPage_Draws", step.m_value),
           .progress = partText(turns, step.m_value),
           .items = cellsOf(step.m_itemList),
           .button = takeButton(
               state == Row::claimable, state == Row::done, actionCallback(Action::claim, step.m_key))});
    }
    return lines;
  }
  List<Button> buttons() override {
    const int64_t id = wheel().m_id;
    if (!id) return {};
    List<Button> buttons;
    // A wheel that lists no numbers of turns still gets one button, for a single turn.
    for (const int64_t turns : wheel().m_times.empty() ? List<int64_t>{1} : wheel().m_times)
      buttons.push_back(
          {phrase("RotaryPanel_Turn", turns), [id, turns, way = wayBack()] { spin(id, turns, way); }});
    const int64_t stored = standing(id).m_itemCount;
    buttons.push_back({phrase("RotaryPanel_Store", stored), [id] { WheelStorePanel.Open(id); }, stored > 0});
    return buttons;
  }
  Controls others() override {
    return {
        {"Prizes", itemCells([this] {
           List<ItemCellData> cells;
           for (const Prize& prize : prizesOf(wheel())) cells.push_back(prize.item);
           return cells;
         })},
        {"Cost", saysInLine([this] { return wheel().m_id ? TurnPrice::of(wheel()).text() : ""; })},
        {"Results", showsWhile([this] { return !results_.empty(); }), says([this] { return results_; })},
    };
  }

  // The server may tell of the wheel later than of the activity.
  void follow() {
    const int64_t now = firstOfType(fireworks).orEmpty().m_id;
    // `follow` runs on each change, but asks only when the id differs from the last one. Going
    // from 0 to 7 asks once, 7 again doesn't, and 0 has no wheel to ask for.
    if (std::exchange(wheel_, now) != now && now) askForWheel(now);
    redraw();
  }
  void subscribeToEvents() override {
    on(changed, &Panel::follow);
    on(&Panel::GS2U_rouletteItemMsg);
  }
  // What the player drew, the latest first. While this page shows, wheelResults.cpp leaves that to it.
  void GS2U_rouletteItemMsg(const msg::GS2U_rouletteItemMsg& news) {
    if (news.m_isServer == 1 || news.m_id != wheel().m_id) return;
    constexpr int64_t most = 50;
    // The text is replaced, not added to. Reading from the end puts the latest first: of 60
    // results, those at 59 down to 10 are kept.
    results_.clear();
    const int64_t count = news.m_mix_list.size();
    for (int64_t i = count - 1; i >= std::max<int64_t>(0, count - most); --i)
      results_ += (results_.empty() ? "" : "\n") + news.m_mix_list[i];
    PromotionCenterManager::askForPlayer(id(), quietly);
    redraw();
  }

  std::string results_;
  int64_t wheel_ = 0;

 public:
  void Show(int64_t id) {
    results_.clear();
    // Forgetting the id makes `follow` ask for the wheel again even if the page showed the same
    // one before.
    wheel_ = 0;
    follow();
    ActivityPage::Show(id);
  }
};

constexpr Screen<int64_t> FireworksWheelPanel{
    .path = "ui/PromotionNew/PromotionNew_LotteryNew", .chain = Chains::promotionScreens + 1, .layer = 1};
const ActivityKind kind{
    {.type = 115,
     .rows = rows,
     .dot = dot,
     .page = &FireworksWheelPanel,
     .gives = [](const ActivityKind::Activity& activity, const msg::ActivityAction& claim) {
       return cellsOf(activity.m_fireworks.m_condPara, &Step::m_key, claim.m_index);
     }}};

}  // namespace

SCREEN(FireworksWheelPanel, Panel)

}  // namespace layer
