/*
 * Draws a page about the next auction, with its state, goods, hours and a cycle of hints, and a
 * small page that shows a given text beside the time left until an auction opens. The texts and
 * conditions are functions that ask nextAuction() again whenever they are drawn, so the page keeps
 * just the day and open state it last showed. followAuction() compares these with the present
 * ones: a change redraws the whole page, no change redraws the hints alone, which move on with the
 * clock.
 */
#include "features/ladder/LadderAuctionPage.h"

#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/ladder/LadderRewardManager.h"
#include "features/ladder/WorldAuctionManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;
using WorldAuctionManager::Auction, WorldAuctionManager::goodsOf, WorldAuctionManager::nextAuction;

namespace {

int64_t hour(double time) { return timer::localDate(time).hour; }

std::string untilAuction() {
  // The first auction in the list that has yet to open counts, so this gives the soonest one as
  // long as auctions() lists them by time. With none ahead the text is empty.
  for (const Auction& auction : WorldAuctionManager::auctions())
    if (const double left = auction.opens - timer::time(); left > 0)
      return phrase("ShiJieShangHang_Text50", durationText("H:m:S", left));
  return "";
}

}  // namespace

int64_t fightsForShare() { return ScriptCallHost::GetGlobalSetupParam("WorldBusy_condition"); }

Controls LadderAuctionPage::controls() {
  return {
      {"Title", says([] {
         const Auction now = nextAuction();
         if (!now.day) return phrase("WorldBusinessPanel_None");
         return now.isOpen()
                    ? Markup::inGreen(phrase("ShiJieShangHang_Text40"))
                    : timer::monthAndDay(now.day) + phrase("ShiJieShangHang_Text39", hour(now.opens));
       })},
      {"Goods", itemCells([] {
         List<ItemCellData> cells;
         for (const auto& [item, count, isBound] : rowsOf<3>(goodsOf(nextAuction()).DealItemShow))
           cells.push_back({.m_itemId = item, .m_itemNum = count, .m_bind = isBound});
         return cells;
       })},
      {"Deadline", showsWhile([] { return nextAuction().day != 0; }), says([] {
         const Auction next = nextAuction();
         const int64_t end = hour(next.closes);  // midnight ends the day
         return phrase("ShiJieShangHang_Text41", hour(next.opens), end ? end : 24, fightsForShare());
       })},
      {"Btn_Auction", label("ShiJieShangHang_Text38"), redPoint(LadderRewardManager::auctionIsRed),
       showsWhile([] { return nextAuction().day != 0; }),
       press([] { WorldAuctionManager::WorldAuctionPanel.Open(); })},
  };
}
void LadderAuctionPage::followAuction() {
  const Auction next = nextAuction();
  const std::pair now(next.day, next.isOpen());
  // The exchange stores the new state before the comparison, so one change leads to one full
  // redraw. shown_ starts as day 0 and not open.
  if (std::exchange(shown_, now) != now) redraw();
  else hints_.redraw();
}

Controls LadderAuctionPage::Hints::controls() {
  return {{"", showsWhile([this] { return !hint().empty(); }), says(&Hints::hint)}};
}
// Showing the hints again restarts their cycle at the first one.
void LadderAuctionPage::Hints::enable() { since_ = timer::time(); }
std::string LadderAuctionPage::Hints::hint() const {
  constexpr std::string_view hints[]{
      "ShiJieShangHang_Text43", "ShiJieShangHang_Text44", "ShiJieShangHang_Text45", "ShiJieShangHang_Text46"};
  // One turn takes 5 + 6 = 11 seconds and the cycle 4 * 11 - 4 = 40, so the fourth hint shows from
  // 33 to 37 and pauses for just 2 seconds.
  constexpr int64_t shows = 5, hides = 6, all = 4 * (shows + hides) - 4;  // the last pause is shorter
  // The floor at 0 keeps the index from going negative if the clock is set back. After 24 seconds,
  // 24 % 11 = 2 is within the 5 shown ones, and 24 / 11 = 2 picks the third hint.
  const int64_t second = math::floor(std::max(timer::time() - since_, 0.0)) % all;
  return second % (shows + hides) < shows ? phrase(hints[second / (shows + hides)]) : "";
}

void AuctionSharePage::showText(std::string text) {
  // Stored first, since the redraw below reads it through the "Text" control.
  text_ = std::move(text);
  turnOn(true);
  redraw();
}
Controls AuctionSharePage::controls() {
  return {
      {"Title", label("ShiJieShangHang_Text47")},
      {"Text", saysInLine([this] { return text_; })},
      {"Time", says(untilAuction)},
      {"Btn_Quit", label("ShiJieShangHang_Text51"), quits(end_)},
  };
}

}  // namespace layer
