/*
 * Shows the market as three tabs over two pages: a list page that serves both buying and asking,
 * in different views, and a page for selling. Show() turns a visit into a category and a tab; the
 * tab's `turned` callback leads to turnTo(), which shows and hides the pages. If the visit names a
 * stack or money, a further screen opens on top, the first time only.
 */
#include "config/ItemType.h"
#include "features/exchange/MarketListPage.h"
#include "features/exchange/SellPage.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/notices/say.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace MarketManager;
using ScriptCallHost::phrase;

namespace {

class Panel final : public PanelScript {
  // These are positions in tabs_, counted from 1, so awake() must add the tabs in the same order.
  enum Tab : int64_t { buying = 1, selling, asking };
  static constexpr int64_t switchOfRequests = 55;

  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("TradeBase_Desc42")},
        {"Btn_Help", press([] { CommonNotice::showHelpText(phrase("Bank_RuleDesc")); })},
    };
  }
  void awake() override {
    auto turns = [this](Tab tab) {
      return [this, tab](bool on) {
        if (on) turnTo(tab);
      };
    };
    tabs_.addTab({.name = phrase("TradeBase_Desc8"), .turned = turns(buying)});
    tabs_.addTab({.name = phrase("TradeBase_Desc12"), .turned = turns(selling), .redPoint = [] {
                    return RedPoint::waits(RedPoint::proceeds);
                  }});
    tabs_.addTab({.name = phrase("TradeBase_Desc17"), .turned = turns(asking), .shows = [] {
                    return ServerSwitchManager::activityIsOpen(switchOfRequests);
                  }});
    auto lists = [this](MarketListPage::View view) {
      return [this, view](bool on) {
        if (on) list_.open(view);
      };
    };
    requests_.addTab({.name = phrase("TradeBase_Desc3"), .turned = lists(MarketListPage::requests)});
    requests_.addTab({.name = phrase("TradeBase_Desc4"), .turned = lists(MarketListPage::requestable)});
    requests_.turnOn(false);
  }
  void enable() override { redrawsOn(ServerSwitchManager::changed); }
  // The exchange stores the new state and yields the old one, so the panel redraws only when the
  // red point has changed.
  void lookAgain() override {
    const bool waits = RedPoint::waits(RedPoint::proceeds);
    if (std::exchange(proceedsWait_, waits) != waits) redraw();
  }

  void turnTo(Tab tab) {
    sell_.turnOn(tab == selling);
    requests_.turnOn(tab == asking);
    list_.turnOn(tab != selling);
    if (tab != selling) list_.renewFilters();
    if (tab == buying) list_.open(MarketListPage::offers);
    // The list isn't opened here: the first tab of requests_ does that through its own `turned`.
    if (tab == asking) requests_.switchTo(1);
  }

  bool proceedsWait_ = false;
  TabStrip tabs_{*this, "Tabs"}, requests_{*this, "Requests"};
  MarketListPage list_{*this, "Market"};
  SellPage sell_{*this, "Sell"};
  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};

 public:
  void Show(const MarketVisit& opened) {
    comesBackTo(opened.back);
    const bool sells = opened.itemId || opened.collectsMoney;
    const bool isPiece = opened.itemId && !opened.uid && isEquipment(opened.itemId);
    // A piece of equipment without a uid sets the category of the list although the selling tab
    // shows, so it is there once the player turns to buying. Other sales and visits for money set
    // none, and findId counts only without either.
    const int64_t sought = isPiece ? opened.itemId : sells ? 0 : opened.findId;
    // Must come before switchTo(): a category counts only from the next open() on, and switching
    // to the buying tab opens the list.
    list_.lookAt(sought ? categoryOrSays(sought) : Category{});
    tabs_.switchTo(sells ? selling : buying);
    if (!opened.asks.take()) return;
    if (opened.itemId && opened.uid) openSale(opened.itemId, opened.uid);
    else if (opened.collectsMoney) MarketProceedsPanel.Open();
  }

 private:
  // The player has chosen a stack elsewhere, such as in their bag, and comes to sell it.
  static void openSale(int64_t itemId, int64_t uid) {
    const int64_t type = ScriptCallHost::GetItemType(itemId);
    if (type == ItemType::equipment) {
      const auto piece = EquipManager::pieceOf(uid);
      if (!piece) return;
      const auto& trade = EquipTradeData.Get(itemId).orEmpty();
      // A price of 0 refuses the piece only if it has a place in the trade row; with a negative
      // place the panel opens without a look at the price.
      const bool isWorthless = placeInTrade(trade, piece->m_character, piece->m_star) >= 0 &&
                               !priceOf(itemId, piece->m_character, piece->m_star);
      if (isWorthless) say("TradeBase_Desc40");
      else MarketSellPanel.Open({itemId, uid});
    } else if (!priceOf(itemId)) {
      say("TradeBase_Desc40");
    } else if (type == ItemType::oldEquipment) {
      if (ItemBags::findStack(uid)) MarketSellPanel.Open({itemId, uid, 1, BagType::SacredLoose});
    } else {
      // The count goes by item, not by this uid, and takes in only unbound ones.
      MarketSellPanel.Open(
          {itemId, uid, ItemBags::countUnbound(itemId), ScriptCallHost::GetItemBagType(itemId)});
    }
  }
};

}  // namespace

SCREEN(MarketManager::MarketPanel, Panel)

}  // namespace layer
