/*
 * Shows one wheel and lets the player turn it. Show() picks the wheel by its id, and the controls
 * read the rest from the wheel and the player's standing, so news from the server only has to
 * cause a redraw. A turn button calls spin(); the reply sets a target place, and update() runs the
 * light towards it. Meanwhile lookAgain() catches what changes as time passes or the player's
 * means change. The slot machine and the promotion pages are the same panel in another setting.
 */
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/wheels/TurnPrice.h"
#include "features/wheels/WheelManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/tabs.h"
#include "shared/cells/Safe.h"
#include "shared/screens/Backdrop.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace WheelManager;
using ScriptCallHost::phrase;

namespace {

// A wheel, whatever it looks like: its prizes, what a turn costs, and what was drawn.
class Panel : public PanelScript {
  const Wheel& wheel() const { return WheelManager::wheel(id_); }
  const Standing& standing() const { return WheelManager::standing(id_); }

  Controls controls() override {
    return {
        {"Btn_Quit", showsWhile([this] { return !tabs::hostOf(scene()); }), press(&Panel::Back)},
        {"Name", says([this] { return wheel().m_title; })},
        {"Time", showsWhile([this] { return wheel().m_endTime > 0; }), says([this] {
           return phrase("PromotionPage_Until", timer::shortDateAndTime(double(wheel().m_endTime)));
         })},
        {"Over", label("PromotionPage_Over"), showsWhile([this] { return isOver_; })},
        {"Wealth", showsWhile([this] { return wealthLeft() > 0; }),
         countsDown("RotaryPanel_Wealth", [this] { return wealthLeft(); })},
        {"Prizes", copies(
                       "Prize", [this] { return prizesOf(wheel()); },
                       [this](Node node, const Prize& prize, int64_t place) {
                         showItemCells(node.child("Item"), {prize.item}, wayBack());
                         node.child("Special").setActive(prize.isSpecial);
                         // A redraw in the middle of a run must put the light back where update()
                         // left it. At -1 no place matches and every light is off.
                         node.child("Light").setActive(place == lit_);
                       })},
        {"Cost", saysInLine([this] { return cost_ = TurnPrice::of(wheel()).text(); })},
        {"Turns", copies(
                      "Btn_Turn", [this] { return turnCounts(); },
                      [this](Node button, int64_t turns) {
                        button.setText(phrase("RotaryPanel_Turn", turns));
                        button.setEnabled(!isOver_);
                        button.onPress(whileHere([this, turns] { spin(id_, turns, wayBack()); }));
                      })},
        {"SkipsAnimation", label("RotaryPanel_Skip"), onWhile(skipsAnimation), toggles(skipAnimation)},
        {"Btn_Chances", label("PromotionPage_Chances"),
         press([this] { PromotionCenterManager::askForChances(id_); })},
        {"Btn_Shop", label("RotaryPanel_Shop"),
         showsWhile([this] { return !wheel().m_changeInfo_list.empty(); }),
         press([this] { above(WheelShopPanel).Open(id_); })},
        {"Btn_Store", says([this] { return phrase("RotaryPanel_Store", standing().m_itemCount); }),
         redPoint([this] { return standing().m_itemCount > 0; }),
         press([this] { WheelStorePanel.Open(id_); })},
        {"Btn_Ranking", label("RotaryPanel_Ranking"), press([this] { above(WheelRankingPanel).Open(id_); })},
        {"InBowl", showsWhile([this] { return standing().m_salIntegral > 0; }),
         says([this] { return phrase("RotaryPanel_InBowl", standing().m_salIntegral); })},
        {"Luck", showsWhile([this] { return standing().m_luckyIntegral > 0; }),
         says([this] { return phrase("RotaryPanel_Luck", standing().m_luckyIntegral); })},
        {"Own", showsWhile([this] { return !ownHistory(id_).empty(); }),
         says([this] { return lines(ownHistory(id_)); })},
        {"Everybody", showsWhile([this] { return !serverHistory(id_).empty(); }),
         says([this] { return lines(serverHistory(id_)); })},
        {"Bowl", showsWhile([this] { return !bowlRecords(id_).empty(); }),
         says([this] { return lines(bowl()); })},
    };
  }

 protected:
  void enable() override {
    // The id is 0 until Show() has run, and then there is no wheel to mark.
    if (id_) markSeen();
    redrawsOn(changed);
    on(&Panel::GS2U_rouletteDrawResult);
    on(PromotionCenterManager::chancesTold, [this](const Value& chances) {
      // The event isn't bound to one wheel, so the id in the reply decides whether this panel
      // shows it.
      const auto& reply = chances.as<msg::GS2U_getBrobabilityTextRet>();
      if (reply.m_id == id_) CommonNotice::showChances(reply.m_bro_text);
    });
  }

 private:
  // The price is red while the player has less, the god of wealth comes and goes, and the wheel may end.
  void lookAgain() override {
    // exchange() stores the new value and hands back the old one, so both are compared with the
    // last look.
    const bool wasOver = std::exchange(isOver_, !runningWheel(id_));
    // An end that has passed counts as 0. With an end at 5000, the first look after 5000 finds 0
    // instead and redraws; later looks find 0 again and don't.
    const int64_t until = wealthLeft() > 0 ? wealthEnd(id_) : 0;
    const bool isSame = std::exchange(wealthUntil_, until) == until;
    if (isOver_ != wasOver || !isSame || TurnPrice::of(wheel()).text() != cost_) redraw();
  }

  // A light runs along the prizes, ever slower, and stops at the last one that was drawn.
  void GS2U_rouletteDrawResult(const msg::GS2U_rouletteDrawResult& reply) {
    // A result other than 0 starts no run, nor does a reply that doesn't answer a draw on this
    // wheel.
    if (reply.m_result || !answersMine(&msg::U2GS_rouletteDraw::m_id, id_)) return;
    const auto prizes = prizesOf(wheel());
    std::optional<int64_t> drawn;
    // Later matches overwrite earlier ones, so a reward in m_itemSp_list wins over those in
    // m_itemCom_list.
    for (const auto* rewards : {&reply.m_itemCom_list, &reply.m_itemSp_list})
      for (const auto& reward : *rewards)
        for (int64_t place = 0; place < prizes.size(); ++place)
          if (prizes[place].index == reward.m_index) drawn = place;
    // Going on only with a match also means that there is at least one prize, so update() never
    // divides by zero places.
    if (!drawn) return;
    constexpr int64_t rounds = 3;
    places_ = prizes.size();
    // Whole rounds don't change where the light ends. With 12 prizes and place 5 drawn it runs 3 *
    // 12 + 5 = 41 steps, and 41 % 12 is 5 again.
    steps_ = rounds * places_ + *drawn;
    // This starts the run: update() does nothing while left_ is 0.
    left_ = 1;
    constexpr double rests = 0.3;  // before the results are told
    seconds_ = secondsToResults(asked<msg::U2GS_rouletteDraw>()->m_times) - rests;
  }
  void update(double dt) override {
    if (left_ <= 0) return;
    // Skipping ends the run in a single step, even halfway through. Testing seconds_ first keeps
    // the division away from zero and negative times.
    left_ = skipsAnimation() || seconds_ <= 0 ? 0 : std::max(left_ - dt / seconds_, 0.0);
    // The square makes the light slow down. Of 41 steps along 12 places, 30 are done at half time
    // (41 * 0.75, rounded down), which is place 6; at the end all 41 are done, which is place 5.
    lit_ = math::floor(double(steps_) * (1 - left_ * left_)) % places_;
    // Switches the lights directly instead of redrawing the panel at each step. It relies on the
    // children standing in the order of prizesOf().
    for (int64_t place = 0; const Node prize : child("Prizes").children())
      prize.child("Light").setActive(place++ == lit_);
  }

  void markSeen() {  // no news for the rest of the day
    markLookedAt(id_);
    // Raises the seen time to the present end, so unseenWealthEnd() gives 0 until a later end is
    // told.
    markWealthSeen(id_);
  }
  // Falls below zero once he has left, so callers test for more than 0.
  double wealthLeft() const { return double(wealthEnd(id_)) - timer::time(); }
  List<int64_t> turnCounts() const {
    if (!wheel().m_id) return {};  // the server hasn't told its price
    return wheel().m_times.empty() ? List<int64_t>{1} : wheel().m_times;
  }

  List<std::string> bowl() const {
    List<std::string> texts;
    // The records come newest first and at most ten per wheel, as they were sorted and cut on
    // arrival.
    for (const msg::BowlRecord& record : bowlRecords(id_))
      texts.push_back(phrase(
          "RotaryPanel_Bowl", timer::shortDateAndTime(double(record.m_time)), Markup::safe(record.m_name),
          record.m_gold));
    return texts;
  }
  static std::string lines(const List<std::string>& texts) {
    std::string all;
    // The break goes before each text but the first, so no empty line is left at the end.
    for (const std::string& text : texts) all += (all.empty() ? "" : "\n") + text;
    return all;
  }

  // wealthUntil_ is the end that lookAgain() last reckoned with, or 0 once he has gone.
  int64_t id_ = 0, wealthUntil_ = 0;
  bool isOver_ = false;
  // The price as last drawn. The Cost control sets it, and lookAgain() redraws when the text would
  // now differ.
  std::string cost_;
  int64_t lit_ = -1;                // the place of the prize on which the light is
  int64_t places_ = 0, steps_ = 0;  // how many the light runs along, and how far
  double seconds_ = 0;              // how long that takes
  double left_ = 0;                 // how much of this time is left, from 1 to 0

 public:
  void Show(const WheelVisit& visit) {
    // Only another wheel resets the light. Opening the same one again leaves a run going, while
    // for a new one the old target and number of places would be wrong.
    if (std::exchange(id_, visit.id) != visit.id) {
      lit_ = -1;
      left_ = 0;
    }
    comesBackTo(visit.back);
    // Needed here as well as in enable(), which marks nothing as long as there is no id.
    markSeen();
    // Remembers the end now, so that lookAgain() doesn't take one that is still ahead for a
    // change.
    wealthUntil_ = wealthEnd(id_);
  }
  void Show(int64_t id) {  // as a page among the promotions: nobody has asked for the wheel yet
    // The wheel is set before it is asked for. Until its data has come, turnCounts() is empty and
    // no turn can be pressed.
    Show(WheelVisit{.id = id});
    askForWheel(id);
  }
};

const Screen<> SlotMachineBackdrop{
    .path = "ui/RotaryPanel/SlotMachinePanelBG", .chain = Chains::wheelScreens};
class SlotMachine final : public Panel {
  void enable() override {
    keep(opened(SlotMachineBackdrop));
    // This override replaces the one of Panel, so it has to call it; otherwise the slot machine
    // would hear neither changes nor draw results.
    Panel::enable();
  }
};

using HubPage = Panel;

// The promotion pages share one path and differ only by name.
constexpr Screen<int64_t> page(std::string_view name) {
  return {
      .path = "ui/PromotionNew/PromotionNew_Lottery",
      .name = name,
      .chain = Chains::promotionScreens + 1,
      .layer = 1};
}
constexpr Screen<int64_t> LotteryWheelPanel = page("PromotionNew_Lottery"),
                          PointsWheelPanel = page("PromotionNew_UseScore"),
                          MatrixWheelPanel = page("PromotionNew_Matrix_1");

}  // namespace

// Any type other than the first two gets the matrix page, so an unknown one still yields a valid
// reference.
const Screen<int64_t>& WheelManager::pageOf(int64_t type) {
  return type == lottery ? LotteryWheelPanel : type == pointsWheel ? PointsWheelPanel : MatrixWheelPanel;
}

SCREEN(SlotMachineBackdrop, Backdrop)
SCREEN(WheelPanel, Panel)
SCREEN(SlotMachinePanel, SlotMachine)
SCREEN(LotteryWheelPanel, HubPage)

}  // namespace layer
