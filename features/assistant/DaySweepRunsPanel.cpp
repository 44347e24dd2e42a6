/*
 * Lets the player choose how many runs of one activity to sweep, shows what the choice costs, and
 * carries it through to the sweep. A confirmed choice is frozen as a SweepPlan and handed along:
 * fresh shop prices first, then the number of bosses where some can be called, then the payment,
 * then sweep(). The offer on screen goes on being refreshed meanwhile, so the later steps compare
 * it with what the player agreed to. When sweepAll() opens the screen, it merely shows the runs
 * under way and can stop them.
 */
#include "features/assistant/AssistantWindow.h"
#include "features/assistant/DaySweep.h"
#include "features/trials/boneyard/BoneYardManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/restingButtons.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/AmountPicker.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace AssistantManager;
using ScriptCallHost::phrase;

namespace {

const Screen<Callback<int64_t>> BoneYardBossesPanel{
    .path = "ui/AiFriday/AiFridayLogicBBashBone", .chain = 2000, .layer = 1};

// How many runs to sweep, and what that costs.
class RunsPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", says([this] { return offer_.activity.name; })},
        {"Runs", says([this] { return runsText(offer_.activity, usesCards_); })},
        {"Sweeps", showsWhile([this] { return offer_.runs > 0; }),
         says([this] { return phrase("DaySweep_Sweeps", offer_.runs); })},
        {"Cards", showsWhile([this] { return offer_.activity.cards > 0 && !offer_.runs; }),
         toggles(&RunsPanel::useCards), onWhile([this] { return usesCards_; })},
        {"Cards/Text", label("AssistantPlay_Text058")},
        {"CountText", label("AssistantPlay_Text057"), showsWhile([this] { return !offer_.runs; })},
        {"CostText", label("AssistantPlay_Text063")},
        {"Price", saysInLine(&RunsPanel::prices)},
        {"Cost", saysInLine([this] {
           const std::string costs = costText(plan().neededPurchases().price());
           return costs.empty() ? phrase("ManorDraw_Desc8") : costs;
         })},
        {"Items", itemCells([this] { return givenBy(offer_.activity, offer_.isPaid); })},
        {"Btn_Sure", label("AssistantPlay_Text045"), press(&RunsPanel::confirm),
         restsOnceChanged([this] { return costText(plan().neededPurchases().price()); }),
         showsWhile([this] { return !offer_.runs; })},
        {"Btn_Quit", label("LHSDText33"), quits([this] {
           if (offer_.runs) stopSweepingAll();
           else Close();
         })},
    };
  }
  void awake() override { on(&RunsPanel::GS2U_HelperMopUpRet); }
  void enable() override {
    if (hasEnded()) return Close();
    redrawsOn(ShopManager::pricesTold);
    on(sweepablesChanged, &RunsPanel::refreshOffer);
    on(BoneYardManager::countsChanged, &RunsPanel::refreshOffer);
    refreshOffer();
  }
  // sweepAll() has stopped, as it does when the player goes elsewhere.
  bool hasEnded() const { return offer_.runs && !assistantActivity().sweeps; }
  // Runs come and go: on a new day, and while the player is away.
  void refreshOffer() {
    const auto all = sweepables();
    // The row ID finds the same activity in the fresh list. If it is gone, the old offer stays on
    // screen; otherwise the chosen number is fitted to the new limits.
    const auto now = std::ranges::find(
        all, offer_.activity.row.ID, [](const Sweepable& activity) { return activity.row.ID; });
    if (now == all.end()) return;
    offer_.activity = *now;
    choose(count_.value());
    redraw();
  }

  // Cards stand in for runs beyond the free ones, before any are bought. With 2 free runs, 3 cards
  // and 6 wanted, clamp(4, 0, 3) uses 3 cards and missingRuns() is 1. Bosses stay 0 until
  // askForBosses() fills them in.
  SweepPlan plan() const {
    const int64_t cards = usesCards_ ? offer_.activity.cards : 0;
    return {
        offer_.activity, offer_.isPaid, count_.value(),
        std::clamp<int64_t>(count_.value() - offer_.activity.free, 0, cards)};
  }
  int64_t mostRuns() const { return offer_.activity.runs() + (usesCards_ ? offer_.activity.cards : 0); }

  // With nothing left the range is 0 to 0, so the count becomes 0 and confirm() turns it down.
  void choose(int64_t runs) {
    count_.init(std::min(runs, mostRuns()), std::min<int64_t>(1, mostRuns()), mostRuns());
  }

  // What one run, ticket and potion cost.
  std::string prices() const {
    const SweepPlan wanted = plan();
    std::string all;
    auto add = [&](std::string_view text, const Cost& price) {
      if (price.count > 0) all += (all.empty() ? "" : phrase(",")) + phrase(text, price.item, price.count);
    };
    if (offer_.isPaid && !offer_.activity.row.BindingNeed.empty())
      add("AssistantPlay_Text059", flatCost(offer_.activity.row.BindingNeed));
    // Quotes the next run at the number bought so far, not the sum for all missing runs.
    if (wanted.missingRuns())
      for (auto [item, amount] : PriceLadder::price(offer_.activity.priceLadder, offer_.activity.bought))
        add("AssistantPlay_Text060", {item, amount});
    for (auto [item, count] : wanted.neededPurchases().goods)
      add(item == commonPotion ? "AssistantPlay_Text062" : "AssistantPlay_Text061",
          ShopManager::priceOfOne(item));
    return all;
  }

  void useCards(bool on) {
    usesCards_ = on;
    // The limit moves with the cards, so the count is set to the new maximum instead of keeping
    // the player's number.
    choose(mostRuns());
    redraw();
  }

  void confirm() {
    if (isUnderWay_) return;
    const SweepPlan wanted = plan();
    if (wanted.runs <= 0) return say("NewMiaoShuDesc22");
    // Ties the go-ahead to the count and the total price as they are at the press, because both
    // can change before the shop has answered.
    auto agreed = unlessChanged(
        [this] { return std::pair(count_.value(), plan().neededPurchases().price()); },
        [this, wanted] { askForBosses(wanted); });
    isUnderWay_ = true;  // until the shop has told today's prices
    wanted.askAnew(whileHere([this, wanted, agreed] {
      isUnderWay_ = false;
      if (!wanted.lacksTickets()) return void(agreed());
      say("AiHelperText005");
      const WayBack way = wayBack();
      ItemWayManager::show(wanted.activity.ticket.item, way);
    }));
  }
  void askForBosses(const SweepPlan& wanted) {
    // Elsewhere, or with no waves to call, the plan goes on with 0 bosses.
    if (wanted.activity.dungeonId != BoneYardManager::mapID || !BoneYardManager::waves()) return pay(wanted);
    BoneYardBossesPanel.Open(whileHere([this, wanted](int64_t bosses) {
      SweepPlan withBosses = wanted;
      withBosses.bosses = bosses;
      pay(withBosses);
    }));
  }
  void pay(const SweepPlan& wanted) {
    auto about = [this, wanted] {
      // The plan is a frozen copy, so the counts are read from the offer, which refreshOffer()
      // keeps up to date while the player decides about the payment.
      return std::tuple(offer_.activity.bought, offer_.activity.free, wanted.neededPurchases().price());
    };
    auto goOn = whileHere(unlessChanged(about, [this, wanted] {
      // Set before sweep() is called, so that an end reported at once can still clear it.
      isUnderWay_ = true;
      sweep_ = sweep(wanted, whileHere([this] { isUnderWay_ = false; }));
    }));
    PriceLadder::pay(wanted.neededPurchases().price(), goOn, wayBack());
  }
  // After a refusal the screen stays: the player may want another number of runs.
  void GS2U_HelperMopUpRet(const msg::GS2U_HelperMopUpRet& reply) {
    if (!answersMine(&msg::U2GS_HelperMopUp::m_dungeonID, offer_.activity.dungeonId)) return;
    isUnderWay_ = false;
    if (!reply.m_err_code) Close();
  }

  SweepOffer offer_;
  bool usesCards_ = false;
  bool isUnderWay_ = false;  // a sweep of this screen; it ends with the screen
  Subscription sweep_;
  AmountPicker count_{*this, "Count", [this] { redraw(); }};

 public:
  void Show(const SweepOffer& offer) {
    offer_ = offer;
    if (hasEnded()) return Close();
    // Cleared before choose(), since mostRuns() counts the cards while they are in use.
    isUnderWay_ = usesCards_ = false;
    choose(offer.runs ? offer.runs : mostRuns());
    count_.turnOn(!offer.runs);
  }
};

// How many bosses to call in each run of the bone yard.
class BossesPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", label("AssistantPlay_Text098")},
        {"Name", label("AssistantPlay_Text100")},
        {"Tips", label("AssistantPlay_Text103")},
        {"Price", saysInLine([this] {
           // The price for a single run, whatever number of runs was chosen before; the full plan
           // is priced in pay().
           const Cost price = SweepPlan{.runs = 1, .bosses = count_.value()}.priceOfBosses();
           return phrase("AssistantPlay_Text099", price.item, price.count);
         })},
        {"Btn_None", label("AssistantPlay_Text101"), press([this] { answer(0); })},
        {"Btn_Sure", label("AssistantPlay_Text102"), press([this] { answer(count_.value()); })},
        {"Btn_Quit", press(&BossesPanel::Close)},
    };
  }
  void answer(int64_t bosses) {
    // The callback is copied first, so that closing the panel can't take it away before the call.
    // Btn_Quit closes without an answer, which drops the purchase; RunsPanel can then be pressed
    // again, as its isUnderWay_ is already false.
    const auto then = then_;
    Close();
    then(bosses);
  }

  Callback<int64_t> then_;
  AmountPicker count_{*this, "Count", [this] { redraw(); }};

 public:
  void Show(const Callback<int64_t>& then) {
    then_ = then;
    // Starts at the maximum. The lower limit of 1 holds because RunsPanel opens this panel only
    // when waves() isn't 0.
    count_.init(BoneYardManager::waves(), 1, BoneYardManager::waves());
  }
};

}  // namespace

SCREEN(DaySweepRunsPanel, RunsPanel)
SCREEN(BoneYardBossesPanel, BossesPanel)

}  // namespace layer
