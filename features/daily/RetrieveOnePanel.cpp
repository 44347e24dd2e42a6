/*
 * Sells a chosen number of retrievals of one resource. Show stores what is wanted, looks the
 * resource up and sets the picker; from then on the rewards and the cost follow from count(). A
 * press on the button pays and sends the request. The changed event brings the new counts, and the
 * panel closes once its own request succeeds or nothing is left.
 */
#include "core/lastThatFits.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManagerPrivate.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/buying/PurchaseBundle.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/AmountPicker.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace RetrieveResourcesManager;

namespace {

// Counts for diamonds, because that takes in the extra retrievals too: 2 normal and 1 extra make
// 3, and the sum falls whichever of them is bought.
int64_t allThatIsLeft() {
  int64_t sum = 0;
  for (const auto& resource : allMissed()) sum = math::sum(sum, retrievableCount(resource, diamonds));
  return sum;
}

// The player chooses how often they take back one of the missed rewards.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", says([this] { return RetrieveResourcesManager::name(resource_); })},
        {"Left", says([this] { return countText("AutoExport1337", resource_, wanted_.kind, ")"); })},
        {"Price", saysInLine(&Panel::unitPrices)},
        {"CountText", label("TradeBase_Desc21")},
        {"CostText", label("TradeBase_Desc23")},
        {"Cost", saysInLine([this] { return priceText(cost(), "  "); })},
        {"Tips", label("AutoExport814")},
        {"Awards",
         itemCells(
             [this] { return rewards(resource_, wanted_.kind, count()); }, [this] { return wayBack(); })},
        {"Btn_Get", label("AwardItem_Get"), press(&Panel::buy)},
        {"Btn_Quit", label("CANCEL"), press(&Panel::Close)},
    };
  }
  void awake() override {
    on(&Panel::GS2U_ResourseFindBackResult);
    on(changed, [this] {
      refreshResource();
      count_.setBounds(1, retrievableCount(resource_, wanted_.kind));
      redraw();
    });
  }

  // The upper limit stays at 1 or more even when nothing is left, as std::clamp needs a lower
  // bound that isn't above the upper one.
  int64_t count() const {
    return std::clamp<int64_t>(
        count_.value(), 1, std::max<int64_t>(1, retrievableCount(resource_, wanted_.kind)));
  }
  Price cost() const { return price(resource_, wanted_.kind, count()); }
  std::string unitPrices() const {
    const Prices each(resource_, wanted_.kind);
    std::string text = ScriptCallHost::phrase("AutoExport1342") + priceText(each.normal, "  ");
    if (wanted_.kind == diamonds && resource_.m_count_ex)
      text += ScriptCallHost::phrase("AutoExport1341") + priceText(each.extra, "  ");
    return text;
  }
  int64_t affordable() const {
    return lastThatFits(retrievableCount(resource_, wanted_.kind), [this](int64_t count) {
      return PurchaseBundle{.costs = price(resource_, wanted_.kind, count)}.canBeHad();
    });
  }

  void refreshResource() {
    // An id that has left the list yields an empty resource, so that the texts still have
    // something to read.
    auto now = find(wanted_.id);
    resource_ = now.value_or(msg::Retrievable());
    if (!retrievableCount(resource_, wanted_.kind)) Close();  // nothing of it is left
  }

  void buy() {
    if (isBusy()) return say("YJZHText010");
    // The lambda lets unlessChanged work out the cost anew. The count is captured at the tap
    // instead, so the request asks for the amount that was chosen then.
    auto costs = [this] { return cost(); };
    auto paid = unlessChanged(costs, [this, count = count()] { retrieve(count); });
    payOrElse(allCosts(cost()), whileHere(paid), whileHere(&Panel::showItemWays));
  }
  void showItemWays(int64_t item) {
    const WayBack way = wayBack();
    ItemWayManager::show(item, way);
  }
  void retrieve(int64_t count) {
    request_ = {wanted_.id, wanted_.kind, count};
    send(request_, until(allThatIsLeft));
  }
  void GS2U_ResourseFindBackResult(const msg::GS2U_ResourseFindBackResult& reply) {
    // A result of 0 is success. The comparison leaves the panel open for answers to other
    // requests, such as those of a plan.
    if (!reply.m_result && asked<msg::U2GS_ResourseFindBack>() == request_) Close();
  }

  OneRetrieval wanted_;
  msg::Retrievable resource_;
  msg::U2GS_ResourseFindBack request_;
  AmountPicker count_{*this, "Count", [this] { redraw(); }};

 public:
  void Show(const OneRetrieval& wanted) {
    wanted_ = wanted;
    refreshResource();
    // A count of 0 asks for the most that the player can pay. affordable() reads resource_, hence
    // the refresh before it.
    count_.init(wanted.count ? wanted.count : affordable(), 1, retrievableCount(resource_, wanted.kind));
  }
};

}  // namespace

SCREEN(RetrieveOnePanel, Panel)

}  // namespace layer
