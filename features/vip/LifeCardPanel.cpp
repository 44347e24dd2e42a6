/*
 * One panel class serves both life cards, each with a screen and a tab of its own in the VIP
 * screen. The tab hands over the card's id, which Show stores; the table row, the product and the
 * state of the buttons all follow from it. Buying goes through RechargeManager and claiming
 * through LifeCardManager, whose event `changed` makes the panel draw itself again.
 */
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/vip/LifeCardManager.h"
#include "features/vip/VipScreenManager.h"
#include "schema/LifeCardManager.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/gates.h"

namespace layer {

using namespace LifeCardManager;
using VipScreenManager::panel, VipScreenManager::VipPage::BigLifeCard, VipScreenManager::VipPage::LifeCard;

namespace {

const Screen<int64_t> card{.path = "ui/VipPanel/LifeCardPanel", .chain = Chains::vipScreens};
// Takes all but the name from `card`, so that each tab can open and close a screen without
// touching the other's.
const Screen<int64_t> bigCard = card.named("BigLifeCardPanel");

// Asks for the switch alone. The function is handed to the tabs separately, as functionId.
bool isThere() { return Gate{.switchId = LifeCardManager::gate.switchId}.isOpen(); }
const FeatureTab tabs[]{
    {panel,
     LifeCard,
     {.name = "LifeCardPanel_Tab1",
      .show = [] { card.Open(lifeCard); },
      .hide = [] { card.Close(); },
      .functionId = LifeCardManager::gate.functionId,
      .shows = isThere,
      .redPoint = [] { return hasReward(lifeCard); }}},
    {panel,
     BigLifeCard,
     {.name = "LifeCardPanel_Tab2",
      .show = [] { bigCard.Open(bigLifeCard); },
      .hide = [] { bigCard.Close(); },
      .functionId = LifeCardManager::gate.functionId,
      .shows = isThere,
      .redPoint = [] { return hasReward(bigLifeCard); }}}};

class Panel final : public PanelScript {
  // Btn_Buy, Btn_Claim and Claimed exclude each other: the first needs a card that isn't owned,
  // the second an owned one with a reward left, the third an owned one without. For the big card
  // "First" takes the place of Btn_Buy until the life card is owned.
  Controls controls() override {
    return {
        {"AtOnce", label("LifeCardPanel_AtOnce")},
        {"Award", itemCells([this] { return CommonUI::rewards(row().Award); })},
        {"EachDay", label("LifeCardPanel_EachDay")},
        {"DailyAward", itemCells([this] { return CommonUI::rewards(row().DailyAward); })},
        {"First", label("LifeCardPanel_First"),
         showsWhile([this] { return id_ == bigLifeCard && !isOwned(lifeCard); })},
        {"Btn_Buy", showsWhile([this] { return canBuy(id_) && product(); }),
         says([this] { return RechargeManager::priceText(product()->discount_price); }),
         press([this] { RechargeManager::buyLifeCard(id_); })},
        {"Btn_Claim", label("AwardItem_Get"), showsWhile([this] { return hasReward(id_); }), redPoint(true),
         press([this] { claim(id_, dailyReward); })},
        {"Claimed", label("AwardItem_Geted"), showsWhile([this] { return isOwned(id_) && !hasReward(id_); })},
    };
  }
  void enable() override { redrawsOn(changed); }
  const LifeCardRow& row() const { return LifeCardData.Get(id_).orEmpty(); }
  // Empty when the product isn't on offer, which keeps Btn_Buy hidden even if canBuy holds.
  LookupResult<RechargeManager::PayItem> product() const {
    return RechargeManager::offeredProduct(id_ == bigLifeCard ? "FOREVER_CARD2" : "FOREVER_CARD1");
  }

  int64_t id_ = lifeCard;

 public:
  void Show(int64_t id) { id_ = id; }
};

}  // namespace

SCREEN(card, Panel)

}  // namespace layer
