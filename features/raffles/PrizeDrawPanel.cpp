/*
 * Draws the main screen of prizeRaffle on top of what RafflePanel offers to both raffles. The
 * controls read the raffle's state through callbacks, and the buttons hand the number of draws to
 * the base class. Time decides much of the text: limits count only until m_limit_before, the
 * winner shows only once the raffle is over, and the clock counts first to the start and then to
 * the end.
 */
#include "core/timeText.h"
#include "features/raffles/PrizeDrawManager.h"
#include "features/raffles/RafflePanel.h"
#include "host/Texts.h"

namespace layer {

using namespace PrizeDrawManager;
using ScriptCallHost::phrase;

namespace {

class Panel final : public RafflePanel {
 public:
  Panel()
      : RafflePanel(
            prizeRaffle,
            {.title = "YunGouText6",
             .rules = "YunGouRule1",
             .store = "YunGouText7",
             .skip = "YunGouText5",
             .winners = "YunGouText3"},
            {.times = "YunGouText1", .spins = "Prefabs/VFX/UI/Fx_ui_yungou_kuai", .lockedWhenSkipped = 2.5}) {
  }

 private:
  Controls controls() override {
    Controls all = commonControls();
    // Adds this screen's own controls after the common ones.
    for (const Control& control : Controls{
             {"BigPrize/Title", label("YunGouText34")},
             {"Ring/Title", label("YunGouText2")},
             {"Btn_Buys", label("YunGouText4"), enabledUnlessLocked(),
              press([] { PrizeDrawBuyersPanel.Open(); })},
             {"Btn_One", says([] { return phrase("YunGouText8", "", 1); }), enabledUnlessLocked(),
              press([this] { buyDraws(1); })},
             {"Btn_Many", says([this] { return phrase("YunGouText8", "", keepShownCount()); }),
              enabledUnlessLocked(), press([this] { drawMany(); })},
             {"Period", says([this] { return periodText("YunGouText9"); })},
             {"OfAll", says([] {
                return phrase(
                    "YunGouText10", prizeRaffle.info().m_server_buy, prizeRaffle.shop().m_server_limit);
              })},
             {"Own", says(ownText)},
             {"Chance", says([this] { return phrase("YunGouText13", chanceText()); })},
             {"Winner", says(winner)},
             {"News", rows([] { return prizeRaffle.buys().m_all_buy_list.size(); }, drawNews)},
         })
      all.push_back(control);
    return all;
  }

  // While purchases are limited the big button offers what is left, so 4 remaining draws give 4
  // instead of 10. With none left it falls back to 10, and Raffle::draw then turns the player
  // away.
  int64_t drawsAtOnce() const override {
    constexpr int64_t usual = 10;
    return prizeRaffle.isLimited() && prizeRaffle.drawsLeft() > 0 ? prizeRaffle.drawsLeft() : usual;
  }
  static std::string ownText() {
    const int64_t bought = prizeRaffle.info().m_personal_buy;
    // Without a limit only the number bought shows. With one it reads like "3/50", followed by the
    // hour at which the limit ends.
    if (!prizeRaffle.isLimited()) return phrase("YunGouText11", bought);
    return phrase("YunGouText11", str(bought, "/", prizeRaffle.shop().m_personal_limit)) +
           phrase("YunGouText12", timer::localDate(double(prizeRaffle.shop().m_limit_before)).hour);
  }
  static std::string winner() {
    if (!prizeRaffle.isOver()) return {};
    // A raffle can end without a winner; the empty name then gives a phrase that says so.
    return prizeRaffle.info().m_lucky_name.empty() ? phrase("本期大奖轮空")
                                                   : phrase("YunGouText16", prizeRaffle.info().m_lucky_name);
  }
  static void drawNews(Node row, int64_t index) {
    const auto& buy = prizeRaffle.buys().m_all_buy_list[index];
    row.setText(phrase("YunGouText14", timer::dashedDateToSecond(double(buy.m_time)), buy.m_name, buy.m_num));
  }

  void drawTime(Node node) override {
    // Seconds added to the countdown to the start, so that the redraw at its end finds phase()
    // past ahead and goes on to the second countdown.
    constexpr double late = 3;
    const double now = timer::time();
    const std::string hint = str("\n", phrase("YunGouText21"));
    // A countdown from an earlier call may still be running and would overwrite the fixed texts
    // set below.
    node.stopCountDown();
    // Comes before the phases because a settled raffle is over even if its end time has not come.
    if (prizeRaffle.isOver()) return node.setText(phrase("YunGouText15"));
    if (prizeRaffle.phase() == Raffle::none) return node.setText("");
    if (prizeRaffle.phase() == Raffle::ahead)
      return node.countDown(
          phrase("活动开始倒计时: {0}:{1}:{2}") + hint, double(prizeRaffle.shop().m_start_time) - now + late,
          Node::Timer::hours, whileHere([this] { redraw(); }));
    node.countDown(
        phrase("开奖倒计时: {0}:{1}:{2}") + hint, double(prizeRaffle.shop().m_end_time) - now,
        Node::Timer::hours,
        [node] { node.setText(str(phrase("开奖中..."), "\n", phrase("（长时间未刷新请重新打开界面）"))); });
  }
};

}  // namespace

SCREEN(PrizeDrawPanel, Panel)

}  // namespace layer
