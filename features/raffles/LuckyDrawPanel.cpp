/*
 * Draws the main screen of luckyRaffle: the common raffle controls, the controls particular to
 * this raffle, and two StageBar pages for the player's and the server's draws. Texts and
 * visibility are computed from luckyRaffle at drawing time, so the panel itself stores little more
 * than the chance text and the wheel it last asked about. Raffle::changed leads to askChances(),
 * and the reply stores the text and redraws, which brings up the button for it. The draw counts
 * follow the purchase limit, and the clock follows the phase.
 */
#include "core/timeText.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/raffles/LuckyDrawManager.h"
#include "features/raffles/RafflePanel.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "screens/RowCells.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace LuckyDrawManager;
using ScriptCallHost::phrase;

namespace {

// Rewards for certain numbers of draws, along a bar: the player's own draws, or the whole server's.
class StageBar final : public Page {
 public:
  StageBar(Page& owner, std::string_view path, StageLine line) : Page(owner, path), line_(line) {
    turnOn(true);
  }

 private:
  // The page hides while its line has no stages. The node "Stage" stays hidden as the pattern;
  // "Stages" holds a copy of it for each stage, filled in by draw().
  Controls controls() override {
    return {
        {"", showsWhile([this] { return !stages(line_).empty(); })},
        {"Bar", Trait{.draw = [this](Node bar) { drawBar(bar); }}},
        {"Stage", hidden()},
        {"Stages", copies(
                       "Stage", [this] { return stages(line_); }, &StageBar::draw)},
    };
  }
  // Ends the effects that draw() has kept on the marks.
  void disable() override { effects_.end(); }

  void drawBar(Node bar) const {
    std::vector<int64_t> draws;
    for (const Stage& stage : stages(line_)) draws.push_back(stage.draws);
    const auto& info = luckyRaffle.info();
    const int64_t drawn = line_ == own ? info.m_personal_buy : info.m_server_buy;
    // A single stage has no stretch to fill, so the bar is either empty or full: with a stage at
    // 50, 49 draws give 0 and 50 give 1.
    if (draws.size() == 1) bar.setValue(drawn >= draws[0]);
    else CommonUI::fillStageBar(bar, draws, drawn, 0);
  }
  void draw(Node mark, const Stage& stage) {
    const int64_t all = stages(line_).size();
    const bool waits = stage.isReached && !stage.isTaken;
    // A lone mark stays where the layout has it; several are spread over the width of "Stages".
    if (all > 1) CommonUI::placeStageMark(mark, child("Stages").size().width, all, stage.number, 0);
    const Node items = mark.child("Items");
    // The same mark can be drawn again, so cells from the last time are removed before a new one
    // is added.
    clearCells(items);
    // The greatest reward is the last of the player's own line, if its cell names no quality. It
    // gets a larger cell here and a larger "Got" mark below.
    const bool isLast = line_ == own && stage.number == all, isGreatest = isLast && !stage.reward.quality;
    const Node cell = ItemDisplay::showItem(items, stage.reward, {.size = isGreatest ? 70.0 : 0}).frame;
    // A press either shows the tip or claims. Line and number are copied into the callback, as
    // `stage` refers to a list made just for this drawing.
    if (!waits) Tips::reg(cell, stage.reward);
    else
      cell.onPress([line = line_, number = stage.number] {
        // A reached server stage can be pressed even by players who haven't drawn enough; they get
        // a text that takes the place of the claim.
        if (canClaim(line)) claim(line, number);
        else say("NewYunGouText34");
      });
    // Stricter than the effect below: a reached server stage glows for everyone who hasn't taken
    // it, but the red point needs canClaim() as well.
    cell.setRedPoint(waits && canClaim(line_));
    mark.child("Number").setText((stage.isReached ? Markup::inGreen : Markup::inRed)(stage.draws));
    mark.child("Got").setActive(stage.isTaken);
    if (isGreatest) mark.child("Got").setSize({80, 80});
    // Passing a prefab or none on each drawing lets the effect go once the reward is taken.
    effects_.keep(
        mark.child("Effect"), waits ? "Prefabs/VFX/UI/Fx_ui_qichongyi_jiangli" : "", 0, isLast ? 1.25 : 1);
  }

  const StageLine line_;
  Effects effects_;
};

class Panel final : public RafflePanel {
 public:
  Panel()
      : RafflePanel(
            luckyRaffle,
            {.title = "NewYunGouText5",
             .rules = "YunGouRule2",
             .store = "NewYunGouText6",
             .skip = "NewYunGouText4",
             .winners = "NewYunGouText21"},
            {.times = "NewYunGouText1", .spins = "Prefabs/VFX/UI/Fx_ui_yungou_kuai_2"}) {}

 private:
  Controls controls() override {
    // Starts from the common controls and appends this raffle's own to them.
    Controls all = commonControls();
    for (const Control& control : Controls{
             // Covers the screen until the server has told what can be won.
             {"BG", showsWhile([] { return !luckyRaffle.bigPrize().m_itemId; })},
             {"BigPrize/Title", label("NewYunGouText30")},
             {"Ring/Title", label("NewYunGouText2")},
             {"Own/Title", label("NewYunGouText31")},
             {"OfServer/Title", says([] {
                return phrase(
                    "NewYunGouText33", Markup::inYellow(luckyRaffle.info().m_shop_info_ex.m_total_limit));
              })},
             {"Btn_Numbers", label("YunGouText39"),
              showsWhile([] { return luckyRaffle.info().m_is_lucky == 1; }), press(askLuckyNumbers)},
             {"Btn_Chances", label("AutoExport2455"), showsWhile([this] { return !chances_.empty(); }),
              press([this] { CommonNotice::showChances(chances_); })},
             {"Btn_One", saysInLine([] { return phrase("NewYunGouText36", 30, 1, ""); }),
              enabledUnlessLocked(), press([this] { buyDraws(1); })},
             {"Btn_Many", showsWhile([this] { return drawsAtOnce() > 0; }),
              saysInLine([this] { return phrase("NewYunGouText36", 30, keepShownCount(), ""); }),
              enabledUnlessLocked(), press([this] { drawMany(); })},
             {"Period", says([this] { return periodText("NewYunGouText7"); })},
             {"OfAllText", label("NewYunGouText8")},
             {"OfAll", says([] {
                return phrase(
                    "NewYunGouText9", Markup::inGreen(luckyRaffle.info().m_server_buy),
                    luckyRaffle.shop().m_server_limit);
              })},
             {"LeftText", label("NewYunGouText10")},
             {"Left", says([] {
                // Draws left on the whole server: with a limit of 500 and 120 bought, 380.
                return phrase(
                    "NewYunGouText11",
                    Markup::inBrightRed(luckyRaffle.shop().m_server_limit - luckyRaffle.info().m_server_buy));
              })},
             {"Drawn", says([] {
                const int64_t bought = luckyRaffle.info().m_personal_buy;
                // While purchases are limited this reads like "3/10", afterwards just "3".
                return phrase(
                    "NewYunGouText12",
                    Markup::inOrange(
                        luckyRaffle.isLimited() ? str(bought, "/", luckyRaffle.shop().m_personal_limit)
                                                : str(bought)));
              })},
             {"LimitEnds", says([] {
                // Shows just the hour at which the limit ends, in local time.
                return phrase(
                    "NewYunGouText13", timer::localDate(double(luckyRaffle.shop().m_limit_before)).hour);
              })},
             {"Chance", says([this] { return phrase("NewYunGouText14", Markup::inOrange(chanceText())); })},
             {"Draws", showsWhile([] { return isRunning(); }), label("NewYunGouText19")},
             {"Winner", says([] {
                // Stays blank until the raffle is over. After that an empty name means that nobody
                // won the big prize, and a text says so.
                if (!luckyRaffle.isOver()) return std::string();
                const auto& name = luckyRaffle.info().m_lucky_name;
                return name.empty() ? phrase("本期大奖轮空") : phrase("NewYunGouText17", name);
              })},
             {"News", rows(
                          [] { return luckyRaffle.buys().m_all_buy_list.size(); },
                          [](Node row, int64_t index) {
                            const auto& buy = luckyRaffle.buys().m_all_buy_list[index];
                            row.setText(phrase("NewYunGouText15", buy.m_name, buy.m_num));
                          })},
         })
      all.push_back(control);
    return all;
  }
  void enable() override {
    // Forgets the text and the wheel of the last visit, so that chances are asked for afresh and
    // the button stays hidden until they come.
    chances_.clear();
    asked_ = 0;
    // Both listeners are in place before RafflePanel::enable() runs, so a change or a reply that
    // follows from it is heard.
    on(&Panel::GS2U_getBrobabilityTextRet);
    on(Raffle::changed, &Panel::askChances);
    RafflePanel::enable();
    greatest_.show(child("Own/Frame"), "Prefabs/VFX/UI/Fx_ui_shouchongbiankuang", 0, 0.9);
  }
  void disable() override {
    greatest_.end();
    ScriptCallHost::ClearFloatText();  // they tell what was drawn
  }
  void askChances() {
    const int64_t wheel = luckyRaffle.wheel().m_id;
    // Asks once for each new wheel: with wheel 7 the first change sends the request and later ones
    // don't. While the id is 0, asked_ isn't touched, so the request waits until the wheel is
    // known.
    if (wheel && std::exchange(asked_, wheel) != wheel) PromotionCenterManager::askForChances(wheel);
  }
  void GS2U_getBrobabilityTextRet(const msg::GS2U_getBrobabilityTextRet& reply) {
    // The same message can bring the chances of another activity, so the id must match this
    // raffle's wheel. An empty text is passed over, which leaves any earlier one in place.
    if (reply.m_id != luckyRaffle.shop().m_roulette_id || reply.m_bro_text.empty()) return;
    chances_ = reply.m_bro_text;
    redraw();
  }

  // The second entry of m_times is the count for drawing many at once. Without it the result is 0,
  // and "Btn_Many" doesn't show.
  static int64_t usualDraws() {
    return luckyRaffle.wheel().m_times.size() > 1 ? luckyRaffle.wheel().m_times[1] : 0;
  }
  // While purchases are limited, the count shrinks to what the player may still buy: with 4 left
  // and a usual 10, it is 4. With none left it stays at 10, so the button doesn't vanish.
  int64_t drawsAtOnce() const override {
    const bool isShort = luckyRaffle.isLimited() && luckyRaffle.drawsLeft() > 0;
    return isShort ? std::min(luckyRaffle.drawsLeft(), usualDraws()) : usualDraws();
  }
  // Relies on the order of the phases in Raffle: those after `ahead` count as running until the
  // raffle is over.
  static bool isRunning() { return !luckyRaffle.isOver() && luckyRaffle.phase() > Raffle::ahead; }

  void drawTime(Node node) override {
    // Must come first, as a countdown from an earlier drawing would go on writing over the texts
    // set below.
    node.stopCountDown();
    // Counts down to m_end_time and then switches to the text that the draw is taking place, which
    // stays until the next drawing.
    if (isRunning())
      return node.countDown(
          "{0}:{1}:{2}", double(luckyRaffle.shop().m_end_time) - timer::time(), Node::Timer::hours,
          [node] { node.setText(phrase("开奖中...")); });
    if (luckyRaffle.phase() == Raffle::none) return node.setText("");
    // Two cases are left here: the raffle is over, or it hasn't begun.
    node.setText(phrase(luckyRaffle.isOver() ? "NewYunGouText16" : "NewYunGouText18"));
  }

  int64_t asked_ = 0;
  std::string chances_;
  Effects greatest_;  // around the last of the player's rewards
  StageBar own_{*this, "Own", own}, ofServer_{*this, "OfServer", ofServer};
};

}  // namespace

SCREEN(LuckyDrawPanel, Panel)

}  // namespace layer
