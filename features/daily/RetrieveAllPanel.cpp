/*
 * Lets the player buy back everything missed in one go, for coins or for diamonds. Show sets the
 * currency, the controls read the total prices from the manager, and a press on the button turns
 * the contents of the purse into a Plan. The panel closes before that plan is carried out, so the
 * requests go on without it; if nothing can be paid, the ways to get the lacking currency open
 * instead.
 */
#include "core/lookUp.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManagerPrivate.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"

namespace layer {

using namespace RetrieveResourcesManager;

namespace {

// Takes back everything that was missed, as far as the player can pay.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    auto total = [this](int64_t item) { return says([=, this] { return totalPrice(item); }); };
    auto byDiamonds = [this] { return kind_ == diamonds; };
    return {
        {"Title", says([this] {
           return ScriptCallHost::phrase(kind_ == diamonds ? "AutoExport1345" : "AutoExport1346");
         })},
        {"Tips", label("YJZHText001")},
        {"Desc", label("YJZHText003")},
        {"Gold", showsWhile(byDiamonds)},
        {"Gold/NotBind", label("YJZHText004")},
        {"Gold/NotBind/Cost", total(CurrencyItem::diamonds)},
        {"Gold/NotBind/ToggleText", toggles([this](bool on) { paysDiamonds_ = on; }),
         onWhile([this] { return paysDiamonds_; })},
        {"Gold/Bind", label("YJZHText005")},
        {"Gold/Bind/Cost", total(CurrencyItem::boundDiamonds)},
        {"Coin", label("YJZHText006"), showsWhile([this] { return kind_ == coins; })},
        {"Coin/Cost", total(CurrencyItem::coins)},
        {"Btn_Get", label("YJZHText002"), press(&Panel::takeAll)},
        {"Btn_Quit", press(&Panel::Close)},
    };
  }
  void enable() override {
    on(changed, [this] { redraw(); });
  }

  int64_t totalPrice(int64_t item) const {
    const Price price = priceOfAll(kind_);
    return valueAt(price, item);
  }

  void takeAll() {
    // Comes first, as another plan would replace the one that is running.
    if (isBusy()) return say("YJZHText010");
    if (forSale(kind_).empty()) return say("YJZHText007");
    if (kind_ == coins) return goThrough(planCoins(), CurrencyItem::coins);
    if (!paysDiamonds_) {
      const Plan plan = planDiamonds(Paid::byBound);
      // An empty plan without a missing currency means that whatever is left needs unbound
      // diamonds, so more bound ones wouldn't help. With a missing one, goThrough shows the ways
      // to get it.
      if (plan.requests.empty() && !plan.missing) return say("YJZHText008");
      return goThrough(plan, CurrencyItem::boundDiamonds);
    }
    const int64_t bound = totalPrice(CurrencyItem::boundDiamonds), held = PlayerInfo::purse().boundDiamonds;
    // Nothing can stand in for unbound diamonds: if they don't cover their own total, not even a
    // part is bought.
    if (PlayerInfo::purse().diamonds < totalPrice(CurrencyItem::diamonds))
      return showItemWays(CurrencyItem::diamonds);
    // Planned before the question, so that a yes buys just what the player was asked about.
    const Plan toppedUp = planDiamonds(Paid::byBoth);
    if (bound <= held) return goThrough(toppedUp, CurrencyItem::diamonds);
    // With a bound price of 100 and 60 held, the question is about 100 and the 40 that are short.
    // One callback pays each price only in its own currency, the other lets unbound diamonds fill
    // the gap.
    CommonNotice::askToUseDiamonds(
        bound, bound - held, whileHere([this, plan = planDiamonds(Paid::eachByItsOwn)] {
          goThrough(plan, CurrencyItem::boundDiamonds);
        }),
        whileHere([=, this] { goThrough(toppedUp, CurrencyItem::diamonds); }));
  }
  void goThrough(const Plan& plan, int64_t needed) {
    if (plan.requests.empty()) return showItemWays(needed);
    Close();
    carryOut(plan);
  }
  void showItemWays(int64_t item) {
    const WayBack way = wayBack();
    ItemWayManager::show(item, way);
  }

  RetrievalCurrency kind_ = diamonds;
  bool paysDiamonds_ = false;

 public:
  void Show(RetrievalCurrency kind) { kind_ = kind; }
};

}  // namespace

SCREEN(RetrieveAllPanel, Panel)

}  // namespace layer
