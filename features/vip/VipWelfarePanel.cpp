/*
 * The page of the VIP screen that shows the player's own level and lets them leaf through what
 * each level gives. Two things are kept apart here: shown_ is the level being looked at and moves
 * with the buttons, while experience and the bar follow the stored level and stay put. The page
 * redraws when experience is gained, and the time left keeps itself up to date.
 */
#include "core/timer.h"
#include "features/vip/VipScreenManager.h"
#include "host/Texts.h"
#include "host/Titles.h"
#include "schema/VipManager.h"
#include "screens/PanelScript.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/VipManager.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/start/TimeManager.h"

namespace layer {

using namespace VipScreenManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> card{.path = "ui/VipPanel/VipWelfarePanel", .chain = Chains::vipScreens};
const FeatureTab tab{
    panel,
    VipPage::VipWelfare,
    {.name = "VipWelfarePanel_Tab",
     .show = [] { card.Open(); },
     .hide = [] { card.Close(); },
     .functionId = gate.functionId}};

// The player's VIP level, and what each level gives.
class Panel final : public PanelScript {
  // Both parts of "Left" are live because time passes without an event: the text counts down, and
  // the line goes away at 0. Btn_Before and Btn_Next hide at either end, which is what keeps
  // shown_ in range, as turnTo doesn't check it.
  Controls controls() override {
    return {
        {"Mine", says([] { return phrase("VipWelfarePanel_Mine", VipManager::levelInForce()); })},
        {"Left", live(showsWhile([] { return secondsLeft() > 0; })),
         live(says([] { return phrase("VipWelfarePanel_Left", TimeManager::timeInWords(secondsLeft())); }))},
        {"Exp", showsWhile([] { return expForNextLevel() > 0; }),
         says([] { return phrase("VipWelfarePanel_Exp", exp(), expForNextLevel()); })},
        {"ExpBar", filled(wayToNextLevel)},
        {"Btn_Before", label("VipWelfarePanel_Before"), showsWhile([this] { return shown_ > 1; }),
         press([this] { turnTo(shown_ - 1); })},
        {"Btn_Next", label("VipWelfarePanel_Next"),
         showsWhile([this] { return shown_ < VipManager::highestLevel(); }),
         press([this] { turnTo(shown_ + 1); })},
        {"Level", says([this] { return phrase("VipWelfarePanel_Level", shown_); })},
        {"Gives", says([this] { return phrase(row().DoceLeft); })},
        {"GivesToo", says([this] { return phrase(row().DoceRight); })},
        {"Gifts", itemCells([this] { return CommonUI::rewards(row().ShowItem); })},
        {"Btn_Recharge", label("VipWelfarePanel_Recharge"),
         press([] { panel.wayBackTo(VipPage::Recharge).back(); })},
    };
  }
  void start() override {
    // Level 0 has no page of its own and starts at 1. The inner max keeps the upper bound at 1 or
    // more, because std::clamp is undefined when the upper bound is below the lower one.
    shown_ =
        std::clamp<int64_t>(VipManager::levelInForce(), 1, std::max<int64_t>(VipManager::highestLevel(), 1));
  }
  void enable() override { redrawsOn(ServerValueManager::vipExpGained); }
  void turnTo(int64_t level) {
    shown_ = level;
    redraw();
  }
  const vipLevelNewRow& row() const { return vipLevelNewData.Get(shown_).orEmpty(); }

  // The server counts in hundredths of a point, and the rest is dropped: 1250 shows as 12.
  static int64_t exp() { return ServerValueManager::info().vipExp / 100; }
  static bool isHighest() { return VipManager::storedLevel() >= VipManager::highestLevel(); }
  static int64_t expForNextLevel() {
    // At the highest level there is nothing left to reach; the 0 also hides "Exp".
    return isHighest() ? 0 : ScriptCallHost::GetVipNeedExp(VipManager::storedLevel());
  }
  static double wayToNextLevel() {
    // 30 of 120 fills a quarter of the bar. Experience beyond the need, say 150 of 120, is capped
    // at 1.
    if (int64_t needed = expForNextLevel(); needed > 0) return std::min(double(exp()) / double(needed), 1.0);
    // Nothing is needed, so there is nothing to divide by: the bar is full at the highest level
    // and empty below it.
    return isHighest() ? 1 : 0;
  }
  // Negative once the time is past, and also for the end time 1 of a level that doesn't expire, so
  // "Left" is hidden in both cases.
  static double secondsLeft() { return double(ServerValueManager::info().vipExpireTime) - timer::time(); }

  int64_t shown_ = 1;
};

}  // namespace

SCREEN(card, Panel)

}  // namespace layer
