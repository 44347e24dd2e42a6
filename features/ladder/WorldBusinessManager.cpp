/*
 * Works out from the ladder's season whether one of its auctions is running, and shows an auction
 * with its goods on a panel. GetCurAuctionId() goes from the setup's hours through days() to
 * auctions(), afresh on each call that falls within the hours. The panel does no such work: it
 * draws from the Sale that Show() has copied into sale_.
 */
#include "features/ladder/WorldBusinessManager.h"

#include "core/Module.h"
#include "core/timeText.h"
#include "features/ladder/King1V1AwardManager.h"
#include "features/ladder/mine.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/ItemCells.h"
#include "screens/PanelScript.h"

using ScriptCallHost::String;

namespace WorldBusinessManager {
namespace {

// The month's end needs no care here as long as timeOf() carries: 30 April and 2 days is passed on
// as 32 April, meaning 2 May.
double laterDay(double day, int64_t days) {
  const auto date = timer::date_table(day);
  return timer::timeOf({.year = date.year, .month = date.month, .day = date.day + days});
}
// The second day of a season, then every other one but Sundays and Mondays, until its regular stage is over.
List<double> days() {
  const auto calendar = King1V1Manager::calendar();
  constexpr int64_t friday = 5, most = 31;
  List<double> days;
  // Without a season there is no start to count from, and the list stays empty.
  if (!calendar.start) return days;
  days.push_back(laterDay(calendar.start, 1));
  // Saturday is 6, so it takes the step of 3 that leads past Sunday and Monday to Tuesday.
  while (days.back() < calendar.regularEnd && days.size() < most)
    days.push_back(laterDay(days.back(), timer::WeekNow(days.back()) <= friday ? 2 : 3));
  days.push_back(laterDay(calendar.nextStart, 1));
  return days;
}

OpenWindow::Hours hours() {
  const auto& all = ScriptCallHost::GetGlobalSetupTextParam2("LMatch1v1_AuctionTime");
  return all.empty() || all[0].size() < 2 ? OpenWindow::Hours() : OpenWindow::Hours{all[0][0], all[0][1]};
}

}  // namespace

bool Auction::isOpen() const { return opens <= timer::time() && timer::time() < closes; }

List<Auction> auctions() {
  List<Auction> all;
  const auto [start, end] = hours();
  if (end <= start) return all;
  for (const double day : days()) {
    auto at = [date = timer::date_table(day)](int64_t second) {
      // `second` counts from the midnight of `date`, so 43200 would be noon of that day.
      return timer::timeOf({.year = date.year, .month = date.month, .day = date.day, .sec = second});
    };
    // Compared with the end and not the start, so that a running auction is still listed, as
    // GetCurAuctionId() needs.
    if (at(end) > timer::time()) all.push_back({day, at(start), at(end)});
  }
  return all;
}
int64_t GetCurAuctionId() {
  const auto [start, end] = hours();
  const int64_t now = timer::getDayTime();
  // A cheap way out before the whole season is worked out; the end itself no longer counts.
  if (now < start || now >= end) return 0;
  const auto next = auctions();
  return !next.empty() && next[0].isOpen() ? ofLadder : 0;
}

namespace {

// The server alone knows who bids.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("ShiJieShangHang_Text38")},
        {"Hours", says([this] {
           // Bound by position: the names here have to follow the order of the auction's fields.
           const auto& [day, opens, closes] = sale_.auction;
           return String(
               "WorldBusinessPanel_Hours", timer::time_MD(day), timer::time_HM(opens),
               timer::time_HM(closes));
         })},
        {"Runs", label("ShiJieShangHang_Text40"), showsWhile([this] { return sale_.auction.isOpen(); })},
        {"None", label("WorldBusinessPanel_None"), showsWhile([this] { return sale_.goods.empty(); })},
        {"Goods", itemCells([this] {
           List<ItemCellData> cells;
           for (const Cost& good : sale_.goods)
             cells.push_back({.m_itemId = good.item, .m_itemNum = good.count});
           return cells;
         })},
    };
  }

  Sale sale_;

 public:
  void Show(const Sale& sale) { sale_ = sale; }
};

}  // namespace

SCREEN(WorldBusinessPanel, Panel)

}  // namespace WorldBusinessManager

MODULE("ui/WorldBusinessPanel/WorldBusinessManager", WorldBusinessManager)
