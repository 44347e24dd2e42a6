/*
 * Shows the player's own listings as seats, next to a grid of the bag items that can be offered.
 * Showing the page asks the server for the listings and the bag for its items; the bag's answer is
 * filtered by the chosen category into forSale_, from which the grid is drawn. Seats are read
 * straight from ownListings(), so news of these redraws the page. When a listing runs out, its
 * countdown leads back to the same refresh.
 */
#include "features/exchange/SellPage.h"

#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace MarketManager {

Controls SellPage::controls() {
  auto proceedsWait = [] { return RedPoint::waits(RedPoint::proceeds); };
  return {
      {"Seats/Title", label("TradeBase_Desc14")},
      {"Seats/List", rows([] { return std::max<int64_t>(ownListings().size(), 10); }, &SellPage::drawSeat)},
      {"Bag/Title", label("TradeBase_Desc13")},
      {"Bag/Category", chooses([this](int64_t top) {
         top_ = top;
         askForBags();
       })},
      {"Bag/List", rows(
                       [this] {
                         // Rounds up to whole rows of four cells: 21 items give 6 rows and so 24
                         // cells, while 20 or fewer give the least of 20.
                         const int64_t rows = (forSale_.size() + 3) / 4;
                         return std::max<int64_t>(rows * 4, 20);
                       },
                       &SellPage::drawForSale)},
      {"Tax", says([] {
         return phrase("Bank_Desc32", percentText(ScriptCallHost::GetGlobalSetupParam("Bank_Tax1")));
       })},
      {"Btn_History", press([] { MarketHistoryPanel.Open(); })},
      {"Btn_History/Text", label("TradeBase_Desc1")},
      {"Btn_Collect", press([] { MarketProceedsPanel.Open(); }), redPoint(proceedsWait)},
      {"Btn_Collect/Text", label("TradeBase_Desc2")},
  };
}
void SellPage::awake() {
  std::vector<std::string> names{phrase("TradeSaleChoose_BagType0")};
  // The first option stands for top_ 0; after it comes one option for each category without a sub,
  // in the order of categories().
  for (const Category category : categories())
    if (!category.sub) names.push_back(phrase(rowOf(category).LabelName));
  child("Bag/Category").setOptions(names);
}
void SellPage::enable() {
  redrawsOn(ownListingsCame);
  on(ownListingsChanged, &SellPage::refresh);
  refresh();
}

void SellPage::refresh() {
  refreshedAt_ = timer::time();
  send(msg::U2GS_ConsignmentBankSelf{});
  askForBags();
}
void SellPage::askForBags() {
  const auto& bags = ScriptCallHost::GetGlobalSetupTextParam2("TradeSaleChoose");
  if (!bags.empty()) ItemBags::askForBagItems(bags[0], whileHere(&SellPage::showBags));
}
void SellPage::showBags(const msg::GS2U_item_bag_list& bags) {
  forSale_ = sellable(bags, top_);
  redraw();
  child("Bag/List").scrollTo(0);
}

// The time of a listing is over. The server may still tell it for a
// while: it is asked again, but only every few seconds.
void SellPage::refreshSoon() {
  constexpr double pause = 5;
  constexpr std::string_view tag = "BourseManager_Ended";
  // With the last refresh at 100 and a listing that ends at 102, the wait is 3 seconds. Cancelling
  // by the tag leaves one request pending when several listings end close together.
  const double wait = refreshedAt_ + pause - timer::time();
  if (wait <= 0) return refresh();
  timer::cancelDelay(tag);
  timer::delay(
      wait, whileHere([this] {
        if (isShown()) refresh();
      }),
      tag);
}

void SellPage::drawSeat(Node row, int64_t index) {
  const bool isTaken = index < ownListings().size(), isOpen = index < unlockedSeats();
  row.child("Icon").setActive(isTaken);
  row.child("Price").setActive(isTaken);
  row.child("Time").setActive(isTaken);
  // The row may have shown a listing before. Its countdown must stop before the early return
  // below, or it would run on in an empty seat.
  row.child("Time").stopCountDown();
  row.setPressable(isTaken);
  if (!isTaken) {
    row.child("Name").setText(
        isOpen ? phrase("Bank_Desc11") : phrase("Bank_Desc22", levelForSeat(index + 1)));
    return;
  }
  const msg::MarketGoods& goods = ownListings()[index];
  clearCells(row.child("Icon"));
  ItemDisplay::showItem(row.child("Icon"), cellOf(goods));
  row.child("Name").setText(nameOf(goods.m_id, goods.m_equipCharacter));
  row.child("Price").setInLineText(
      priceText(math::product(goods.m_price, goods.m_num), goods.m_currency_type));
  // m_time is the moment at which the listing ends. A listing already past it counts down from 0
  // rather than from a negative time.
  const double left = double(goods.m_time) - timer::time();
  row.child("Time").countDown(
      phrase("Bank_Desc14"), std::max(left, 0.0), Node::Timer::hours, whileHere(&SellPage::refreshSoon));
  // Captures a copy of the listing, because ownListings() may change before the row is pressed.
  row.onPress([goods] { MarketOwnListingPanel.Open(goods); });
}

void SellPage::drawForSale(Node row, int64_t index) {
  const Node icon = row.child("Icon");
  clearCells(icon);
  // Cells that only pad the grid stay empty; they were cleared first, as they may have held an
  // item before.
  if (index >= forSale_.size()) return;
  const auto& [stack, bag] = forSale_[index];
  ItemCellData item = ItemDisplay::cell(stack);
  item.m_itemNum = cellOf(stack.m_cfg_id, stack.m_amount, 0, 0).m_itemNum;
  ItemDisplay::showItem(icon, item)
      .frame.onPress([sold = StackToSell{stack.m_cfg_id, stack.m_id, stack.m_amount, bag}] {
        MarketSellPanel.Open(sold);
      });
}

}  // namespace MarketManager
}  // namespace layer
