/*
 * Shows one locked box, the crowbars that the player has for it and the time until their store is
 * full. The host calls Open, which hands a Box to the panel through Show, and the controls compute
 * what they show from that copy. Opening is a request to the server, whose reply closes the screen
 * if it still shows the same box and then tells what was gained.
 */
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/welfare/HomeBoxManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/HomeBoxManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/cells/Markup.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"

namespace layer {

using namespace HomeBoxManager;

namespace {

// Days are folded into the hours, and hours are left out when there are none: 125 seconds give
// 02:05, 3725 give 01:02:05 and 90000 give 25:00:00. Times before zero count as zero.
std::string timeSince(double seconds) {
  const DurationParts time = splitDuration(std::max(seconds, 0.));
  const int64_t hours = time.days * 24 + time.hours;
  const std::string rest = twoDigits(time.minutes) + ":" + twoDigits(time.seconds);
  return hours ? twoDigits(hours) + ":" + rest : rest;
}

class Panel final : public PanelScript, public QuickTapGuard {
  // Privileges that grow with the VIP level: how many crowbars a player can
  // have, and the seconds until one is back.
  static constexpr int64_t mostCrowbars = 13, recovery = 14;

  Controls controls() override {
    return {
        {"Background", press(&Panel::Close)},
        {"Picture",
         Trait{
             .draw =
                 [this](Node picture) {
                   const std::string sprite =
                       ScriptCallHost::GetGlobalSetupTextParam(str("Home_dig_baoxiang", step()));
                   if (!sprite.empty()) picture.setSprite(sprite);
                 }}},
        {"Info", label("宝箱锁住了")},
        {"Count", says(0)},  // of the boxes opened today, which no server tells
        {"Crowbars", says(&Panel::crowbarsText)},
        {"FoundAgo", live(says([this] { return timeSince(timer::time() - box_.time); }))},
        {"FullIn", live(showsWhile([this] { return secondsUntilFull() > 0; })),
         live(says([this] { return timeSince(secondsUntilFull()); }))},
        {"Btn_Open", press(&Panel::openBox), enabledWhile(&Panel::canOpen)},
        {"Btn_Open/Text",
         says([this] { return canOpen() ? ScriptCallHost::phrase("打开宝箱") : missingText(); })},
    };
  }
  void awake() override { on(&Panel::GS2U_feedBackOpenBox); }

  // Qualities count from 0 but the setup's keys from 1, and they end at 3: qualities 0, 1 and 2
  // give 1, 2 and 3, and higher ones stay at 3.
  int64_t step() const { return std::min<int64_t>(box_.quality + 1, 3); }
  int64_t crowbarsNeeded() const {
    return ScriptCallHost::GetGlobalSetupParam(str("Home_dig_qiaogun", step()));
  }
  static int64_t vipGives(int64_t function) { return VipManager::valueOf(function, PlayerInfo::me().vip); }
  static int64_t mostHeld() { return vipGives(mostCrowbars); }
  // Decides the button, its text and the colour of the count together, so that they can't
  // contradict each other.
  bool canOpen() const { return box_.crowbars >= crowbarsNeeded(); }
  static std::string missingText() { return ScriptCallHost::GetStringByName("Home_BaoXiang_YaoShiBuZu"); }
  double secondsUntilFull() const {  // until the crowbars are full
    const auto lacks = double(std::max<int64_t>(mostHeld() - box_.crowbars, 0));
    // The time since crowbarTime counts towards the missing crowbars. With 3 missing, 600 seconds
    // each and 100 seconds gone, 1700 are left. With none missing the result isn't above 0, which
    // hides the control.
    return lacks * double(vipGives(recovery)) - (timer::time() - box_.crowbarTime);
  }
  std::string crowbarsText() const {
    const std::string text = str(box_.crowbars, "/", mostHeld());
    // A full store has no colour, nor has a box without a time.
    if (box_.crowbars == mostHeld() || !box_.time) return text;
    return canOpen() ? Markup::inGreen(text) : Markup::inRed(text);
  }

  // The time is what identifies the box, rounded down here just as in the comparison with the
  // reply.
  void openBox() { send(msg::U2GS_OpenBox{PlayerInfo::me().id, math::floor(box_.time)}); }
  void GS2U_feedBackOpenBox(const msg::GS2U_feedBackOpenBox& reply) {
    // By now the screen may show another box, and stays.
    if (answersMine(&msg::U2GS_OpenBox::m_time, math::floor(box_.time))) Close();
    // Checked after the closing, so a refusal for the box on show closes the screen as well.
    if (refused(reply.m_isSuc)) return;
    const auto all = gains(reply);
    if (all.empty()) say("恭喜你打开了宝箱，但是并没有获得奖励！");
    else CommonNotice::showGained(all);
  }

  Box box_;

 public:
  void Show(const Box& box) { box_ = box; }
};

}  // namespace

SCREEN(HomeBoxPanel, Panel)

// The host opens it with a box of the home.
namespace HomeBoxManager {
static void Open(int64_t quality, int64_t crowbars, int64_t time, int64_t crowbarTime) {
  // The host gives whole seconds, while the box holds doubles to be reckoned with the timer's
  // time.
  HomeBoxPanel.Open({quality, crowbars, double(time), double(crowbarTime)});
}
}  // namespace HomeBoxManager

MODULE("manager/HomeBoxManager", HomeBoxManager, Open)

}  // namespace layer
