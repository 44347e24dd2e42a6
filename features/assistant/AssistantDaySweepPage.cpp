/*
 * Lists what can be swept today with its runs, price and items, in a free or a paid way, and
 * starts the sweep of one activity or of all. The page works on all_, a copy of sweepables() that
 * enable() and refreshList() renew; planOf() turns each activity into a plan, from which both the
 * shown costs and the purchases for sweeping everything follow. The settings panel saves what may
 * be bought and then emits sweepablesChanged, the event on which the page rebuilds its list.
 */
#include "core/eventHub.h"
#include "features/assistant/AssistantWindow.h"
#include "features/assistant/DaySweep.h"
#include "features/trials/boneyard/BoneYardManager.h"
#include "features/vip/VipScreenManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/VipManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace AssistantManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> AssistantDaySweepPage{.path = "ui/AiFriday/AiFridayLogicB", .chain = 1001, .later = true};
const Screen<> DaySweepSettingsPanel{.path = "ui/AiFriday/AiFridayLogicBSetting", .chain = 1002, .layer = 1};
const FeatureTab tab{
    window,
    daySweepPage,
    {.name = "AssistantPlay_Text007",
     .show = [] { AssistantDaySweepPage.Open(); },
     .hide = [] { AssistantDaySweepPage.Close(); },
     .redPoint = daySweepIsRed}};

bool mayPay() { return VipScreenManager::isSubscribed() && timeRuns(); }

// What can be swept today, one by one or all at once.
class Page final : public PanelScript {
  Controls controls() override {
    return {
        {"Free", toggles([this](bool on) { choose(on, false); }), onWhile([this] { return !isPaid_; })},
        {"Free/Text", label("AssistantPlay_Text049")},
        {"Paid", toggles([this](bool on) { choose(on, true); }), onWhile([this] { return isPaid_; })},
        {"Paid/Text", label("AssistantPlay_Text047")},
        {"Paid/About", label("AssistantPlay_Text048")},
        {"Btn_Setting", label("AssistantPlay_Text050"), press([] { DaySweepSettingsPanel.Open(); })},
        {"Btn_All", label("AssistantPlay_Text107"), press(&Page::askToSweepAll)},
        {"None", label("AssistantPlay_Text026"), showsWhile([this] { return isTold_ && all_.empty(); })},
        {"Entry", hidden()},
        {"Entries", copies(
                        "Entry", [this] { return all_; }, &Page::drawEntry)},
    };
  }
  void start() override { isPaid_ = mayPay(); }
  void enable() override {
    stopSweepingAll();  // this also runs on a new day, which has other runs
    // This can only take the paid way back, when the subscription or the time has ended. A player
    // who chose the free way keeps it when the page is enabled again.
    isPaid_ = isPaid_ && mayPay();
    all_ = sweepables();
    on(sweepablesChanged, &Page::hearDungeons);
    on(BoneYardManager::countsChanged, &Page::refreshList);
    on(ItemBags::itemsChanged, &Page::refreshList);
    redrawsOn(ShopManager::pricesTold);
    on(ServerValueManager::settled, askForSweepables);
    on(ServerValueManager::settled, &Page::refreshList);
    askForSweepables();
  }
  void disable() override { stopSweepingAll(); }

  void refreshList() {
    all_ = sweepables();
    redraw();
  }
  void hearDungeons() {  // before this news an empty list doesn't mean that nothing is left
    isTold_ = true;
    refreshList();
    // With nothing left to sweep, the dot would go on pointing at an empty list.
    if (all_.empty() && daySweepIsRed()) markDaySweepSeen();
  }

  // A plan takes all runs and all cards together. With runs() at 2 and 3 cards it has 5 runs, and
  // 3 cards to use for them.
  SweepPlan planOf(const Sweepable& activity) const {
    return {activity, isPaid_, activity.runs() + activity.cards, activity.cards};
  }
  void drawEntry(Node row, const Sweepable& activity) {
    const SweepPlan plan = planOf(activity);
    row.child("Title").setText(activity.name);
    row.child("Runs").setText(runsText(activity));
    PriceLadder::Costs costs = plan.neededPurchases().price();
    constexpr int64_t usual = 10;  // bound diamonds for each paid run where no price is told
    // This comes on top of any bound diamonds that the purchases cost: with 30 for those and 3
    // runs, 30 + 10 * 3 = 60 are shown.
    if (isPaid_ && activity.row.BindingNeed.empty()) costs[CurrencyItem::boundDiamonds] += usual * plan.runs;
    row.child("Cost").setInLineText(costText(costs));
    showItemCells(row.child("Items"), givenBy(activity, isPaid_), wayBack());
    row.child("Btn_Sweep").setText(phrase("Chongwu_NewDesc22"));
    // Both values are copied at the time of drawing, so the tap opens what the row showed. A
    // change of isPaid_ has to redraw the rows, as choose() does.
    row.child("Btn_Sweep").onPress([activity, isPaid = isPaid_] {
      if (timeRuns()) DaySweepRunsPanel.Open({activity, isPaid});
      else say("AssistantPlay_Text027");
    });
  }

  void choose(bool isOn, bool isPaid) {  // one of the two is always on
    if (isOn && isPaid && !mayPay()) offerSubscription();
    else if (isOn) isPaid_ = isPaid;
    // Also needed where nothing has changed: a tap that switches the chosen toggle off leaves
    // isPaid_ as it was, and the redraw switches the toggle on again.
    redraw();
  }
  void offerSubscription() {
    auto subscribe = [] {
      window.Close();
      VipScreenManager::openVipPage(VipScreenManager::VipPage::Subscribe, [] { openScreen(daySweepPage); });
    };
    CommonNotice::confirm(
        {.content = phrase("AssistantPlay_Text104"),
         .buttons = {
             {phrase("AssistantPlay_Text106"), subscribe, "Atlas00/H00_btn_da01"},
             {phrase("AssistantPlay_Text105")}}});
  }

  void askToSweepAll() {
    if (!timeRuns()) return say("AssistantPlay_Text027");
    const auto& levels = ScriptCallHost::GetGlobalSetupTextParam2("Xiaozhushou_OneKeySweep");
    // Without a setup value no VIP level is asked for.
    if (!levels.empty() && VipManager::levelInForce() < levels[0][0]) return say("AssistantPlay_Text108");
    if (!anythingToSweep()) return say("AssistantPlay_Text114");
    refreshList();  // some news doesn't do it, and the prices below are those of the list
    // One entry for each activity, not a sum, so that a rise in one and an equal fall in another
    // still make a difference.
    auto prices = [this] {
      List<PriceLadder::Costs> all;
      for (const Sweepable& activity : all_) all.push_back(planOf(activity).neededPurchases().price());
      return all;
    };
    const auto agreed = unlessChanged(prices, [this] { sweepAll(isPaid_); });
    // The sweep hangs on askAnew(): agreed is handed on only there, after the goods of all plans
    // have been gathered into one request.
    const auto askShop = [this, agreed] {
      ShopManager::Counts goods;
      for (const Sweepable& activity : all_) {
        const auto neededGoods = planOf(activity).neededPurchases().goods;
        goods.insert(neededGoods.begin(), neededGoods.end());
      }
      ShopManager::askAnew(goods, whileHere(agreed));
    };
    CommonNotice::confirm(
        {.content = phrase("AssistantPlay_Text109"),
         .buttons = {
             {phrase("AssistantPlay_Text110"), {}, "Atlas00/H00_btn_da01"},
             {phrase("AssistantPlay_Text105"), whileHere(askShop)}}});
  }

  bool isPaid_ = false, isTold_ = false;
  List<Sweepable> all_;
};

// What may be bought and used for a sweep. The choice is kept only when the player presses "save".
class SettingsPanel final : public PanelScript {
  Controls controls() override {
    Controls all{
        {"Title", label("AssistantPlay_Text051")},
        {"Btn_Default", label("AssistantPlay_Text022"), press([this] {
           isOn_.fill(true);
           redraw();
         })},
        {"Btn_Save", label("AssistantPlay_Text056"), press(&SettingsPanel::save)},
        {"Btn_Quit", press(&SettingsPanel::Close)},
    };
    // Options count from 1 and isOn_ from 0: option 2 is isOn_[1]. The array ends with buysPotion,
    // so an option with a higher number would be neither shown nor saved.
    for (int64_t option = 1; option <= std::ssize(isOn_); ++option) {
      // The callbacks keep a reference to the element itself, which holds because isOn_ has a
      // fixed size and lives as long as the panel.
      bool& isOn = isOn_[option - 1];
      const std::string name = str("Option", option);
      all.push_back({name, toggles([&isOn](bool on) { isOn = on; }), onWhile([&isOn] { return isOn; })});
      all.push_back({name + "/Text", label(str("HelperSweep1Set", option))});
    }
    return all;
  }
  void start() override {
    for (int64_t option = 1; option <= std::ssize(isOn_); ++option)
      isOn_[option - 1] = daySweep(option).isOn();
  }
  void save() {
    for (int64_t option = 1; option <= std::ssize(isOn_); ++option) daySweep(option).set(isOn_[option - 1]);
    Close();
    say("SHJDText58");
    // Comes after the settings are written, so that the page builds its list and prices from the
    // new ones.
    eventHub::emit(sweepablesChanged);
  }

  std::array<bool, buysPotion> isOn_ = {};
};

}  // namespace

SCREEN(AssistantDaySweepPage, Page)
SCREEN(DaySweepSettingsPanel, SettingsPanel)

}  // namespace layer
