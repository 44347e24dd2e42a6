/*
 * Sells further runs at prices that rise or fall by a ladder's steps. Show takes the offer and
 * starts at one run; the buttons change count_ through chooseCount, and costs and check work out
 * the price and whether the player can pay it. buy then calls the offer's own `buy` or the
 * Purchase registered for its kind. While the window is open, recount follows purchases that the
 * server counts late, and a new day cancels the offer. Each of these ends clears offer_, so its
 * callbacks can't run again.
 */
#include "shared/buying/MoreRuns.h"

#include "core/Module.h"
#include "core/lastThatFits.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/VisitListener.h"
#include "screens/restingButtons.h"
#include "shared/buying/PriceLadder.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer {
namespace {

using MoreRuns::Kind, MoreRuns::Purchase;

// These register themselves when they are constructed, and purchase() finds them by kind. The two
// story kinds drop the dungeon's ID, as their requests take just the count.
const Purchase purchases[]{
    {Kind::dungeonCount, "today_number", DungeonManager::buyRuns},
    {Kind::storySweeps, "one_number", [](int64_t, int64_t count) { DungeonManager::buySweeps(count); }},
    {Kind::storyFights, "one_number", [](int64_t, int64_t count) { DungeonManager::buyFights(count); }},
};

class Panel final : public PanelScript, public VisitListener, public QuickTapGuard {
  Controls controls() override {
    const std::string site = "bgBox/PanelSite/", info = site + "ShowInfo/", cost = info + "CostGold",
                      value = info + "AddValue/";
    return {
        {"bgBox/title/Text", says([this] { return offer_.title; })},
        {site + "BuyBtn", press(&Panel::buy), greyWhile([this] { return count_ <= 0 || !check().enough; }),
         pressableWhile([this] { return count_ > 0; })},  // whoever can't pay presses it and reads why
        {site + "BuyBtn/Text", label("SHOP_BUY")},
        {site + "CancelBtn", quits(&Panel::cancel)},
        {site + "CancelBtn/Text", label("CANCEL")},
        {value + "ReduceButton", press([this] { chooseCount(count_ - 1); }), onlyCounts()},
        {value + "ReduceTenButton", label("BuyNumber_Least"), press([this] { chooseCount(1); }),
         onlyCounts()},
        {value + "AddTenButton", label("BuyNumber_Most"), press(&Panel::chooseMost), onlyCounts()},
        {value + "AddButton", press([this] { chooseCount(count_ + 1); }), onlyCounts()},
        {value + "Image/Text", says([this] { return count_; })},
        {cost, label("costGold")},
        {cost + "/Image/Text", saysInLine(&Panel::priceText)},
        {cost + "/Gold", itemIcon(&Panel::currencyItem),
         showsWhile([this] { return costs(count_).size() <= 1; })},
        {cost + "/Tips", says([this] { return ScriptCallHost::phrase(purchase().limitKey, offer_.left); })},
        {info + "m_ExCost", showsWhile([this] { return check().extra != 0; }), label("BuyNumber_Diamonds")},
        {info + "m_ExCost/CostText", says([this] { return check().extra; })},
        {info + "Text", says([this] { return offer_.tip; })},
    };
  }
  void awake() override {
    on("NewDay", &Panel::cancel);  // a new day gives new runs
    on(message::recordHandled, &Panel::recount);
  }
  void gone() override { eventHub::emit("ioc_buynumberfinish"); }

  const Purchase& purchase() const {
    for (const Purchase* candidate : Purchase::all())
      if (candidate->kind == offer_.kind) return *candidate;
    // An offer with its own `buy` needs a registered Purchase too, because the Tips text takes its
    // limitKey from there.
    throw std::out_of_range("nobody sells that kind");
  }

  // An offer with a `buy` of its own is paid in the currencies of the ladder's steps, any other one with
  // bound diamonds, whatever the ladder says.
  PriceLadder::Costs costs(int64_t count) const {
    // If the steps come to 10 diamonds and 20 bound ones, an offer without `buy` costs 30 bound
    // diamonds.
    const auto costs = PriceLadder::price(offer_.priceLadder, offer_.bought, count);
    return offer_.buy ? costs : PriceLadder::Costs{{CurrencyItem::boundDiamonds, sum(costs)}};
  }
  static int64_t sum(const PriceLadder::Costs& costs) {
    int64_t sum = 0;
    for (auto [item, amount] : costs) sum = math::sum(sum, amount);
    return sum;
  }
  std::string priceText() const {
    const auto each = costs(count_);
    return Markup::withColour(
        check().enough ? "'green'" : "'red'", each.size() > 1 ? PriceLadder::text(each) : str(sum(each)));
  }
  PlayerInfo::CostCheck check(int64_t count) const {
    auto each = costs(count);
    // Adds an entry of 0 if the price has no diamonds, which changes just this copy. The check of
    // the bound diamonds is told this amount, because the same purchase already takes it.
    const int64_t ofDiamonds = each[CurrencyItem::diamonds];
    PlayerInfo::CostCheck all{.enough = true};
    for (auto [item, amount] : each) {
      const bool isBound = item == CurrencyItem::boundDiamonds;
      const auto one = PlayerInfo::checkCurrencyEnough(item, amount, {}, false, isBound ? ofDiamonds : 0);
      all.enough = all.enough && one.enough;
      all.extra += one.extra;
    }
    return all;
  }
  PlayerInfo::CostCheck check() const { return check(count_); }

  int64_t currencyItem() const {  // the currency of the last of these purchases
    // With 2 bought and a count of 3, this asks for the price of one more after 4, the fifth. It
    // isn't empty: Show has made sure that the next run has a price, and a ladder's last step goes
    // on without end. With a count of 0 there is no last run to ask about.
    return count_
               ? PriceLadder::price(offer_.priceLadder, math::sum(offer_.bought, count_ - 1)).begin()->first
               : CurrencyItem::boundDiamonds;
  }

  // The server may count the last purchase only now. From here on the window shows
  // the price that follows from it.
  void recount() {
    if (!offer_.boughtByNow) return;
    // Stores the new number and keeps the difference: from 2 bought to 3, `more` is 1, and 5 left
    // become 4. `bought` must change before setCount redraws, since the price follows from it.
    const int64_t more = offer_.boughtByNow() - std::exchange(offer_.bought, offer_.boughtByNow());
    if (!more) return;
    offer_.left = std::max<int64_t>(0, offer_.left - more);
    // The player was asked at the old price, so that moment no longer stands for their agreement.
    offer_.asked = {};
    // Sets the count without chooseCount's money check, so the window may now show a price that
    // the player can't pay.
    if (offer_.left) return setCount(std::min(count_, offer_.left));
    say("超过每日最大限购次数");
    cancel();
  }

  void cancel() {
    offer_.cancel();
    closeOffer();
  }
  void closeOffer() {
    offer_ = {};  // so that a new day doesn't call its `cancel` any more
    Hide();
  }
  void chooseCount(int64_t count) {
    // The lower bound is 0 if nothing is left, which keeps it from exceeding the upper one, as
    // std::clamp requires. With 5 left, 7 becomes 5 and 0 becomes 1.
    count = std::clamp(count, std::min<int64_t>(1, offer_.left), offer_.left);
    // A higher count that the player can't pay is refused and the old one stays. One run is
    // accepted regardless, so that its price can be seen.
    if (count <= 1 || check(count)) setCount(count);
  }
  void setCount(int64_t count) {
    count_ = count;
    redraw();
  }
  void chooseMost() {  // as many as the player can pay
    // If not even one run can be paid, chooseCount still raises the result to 1 while any are
    // left.
    chooseCount(lastThatFits(offer_.left, [this](int64_t count) { return check(count).enough; }));
  }

  void buy() {
    // Lives until the end of the function, so the request is sent under the moment at which the
    // player was asked. The window closes afterwards even if they couldn't pay.
    const message::Agreeing agreeing(offer_.asked);
    if (check() && offer_.buy) offer_.buy(count_);
    else if (check()) purchase().request(offer_.dungeonId, count_);
    else say("钻石不足！");
    closeOffer();
  }

  MoreRuns::Offer offer_;
  int64_t count_ = 0;

 public:
  void Show(const MoreRuns::Offer& offer) {
    offer_ = offer;
    offer_.left = std::clamp<int64_t>(offer.left, 0, 1'000'000);
    // The price of the next run is empty if the ladder has no rows or begins at a later step.
    // Nothing could be shown or paid then, so the window closes.
    if (!PriceLadder::price(offer.priceLadder, offer.bought).empty()) return chooseCount(1);
    printError(str("there is no price ladder ", offer.priceLadder));
    Close();
  }
};

}  // namespace

SCREEN(MoreRuns::MoreRunsPanel, Panel)

namespace MoreRuns::byName {
// The arguments come by position. The offer gets no `buy` and no `boughtByNow`, so it is paid in
// bound diamonds through the Purchase of its kind, and recount leaves it alone.
static void init(
    int64_t costId, std::string title, int64_t bought, int64_t left, int64_t kind, int64_t dungeonId,
    const Value& /*most*/, std::string tip) {
  MoreRunsPanel.Open(
      {.priceLadder = costId,
       .title = std::move(title),
       .bought = bought,
       .left = left,
       .kind = Kind(kind),
       .dungeonId = dungeonId,
       .tip = std::move(tip)});
}
}  // namespace MoreRuns::byName

namespace BuyNumber = MoreRuns;  // its name outside the layer
MODULE("ui/Common/BuyNumber", BuyNumber, byName::init)

}  // namespace layer
