/*
 * Works out when the ladder's auctions take place, keeps the goods the server sends for them and
 * runs the screen for bidding and buying. The days come from the ladder's calendar and the hours
 * from the setup, so the next auction is known without a message of its own. Once it is open the
 * panel asks for the goods; the answer is sorted into `sale`, and the replies to bids and
 * purchases patch that same list. These changes are announced by the `changed` event, on which the
 * panel redraws. Until the opening the panel shows goods from the table instead of `sale`.
 */
#include "features/ladder/WorldAuctionManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/timeText.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/guild/auction/SalePage.h"
#include "features/guild/auction/SeenGoods.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/WorldAuctionManager.h"
#include "screens/PanelScript.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace WorldAuctionManager {
namespace {

// Marks the requests as the ladder's; goods that arrive for another function are dropped by
// comparing with it.
constexpr int64_t ladderFunctionId = LadderManager::gate.functionId;

// Counts in calendar days and drops the time of day, so the result is a midnight whatever hour
// `day` has. It relies on timeOf() carrying days over the month's end: 31 January and 1 day is
// asked for as 32 January.
double laterDay(double day, int64_t days) {
  const auto date = timer::localDate(day);
  return timer::timeOf({.year = date.year, .month = date.month, .day = date.day + days});
}
// The second day of a season, then every other one but Sundays and Mondays, up to the first one after its
// regular stage. The last in the list is the second day of the next season.
List<double> auctionDays() {
  const auto calendar = LadderManager::calendar();
  constexpr int64_t friday = 5, most = 31;
  List<double> days;
  if (!calendar.start) return days;
  // From a Tuesday the steps lead to Thursday, Saturday and, 3 days on, Tuesday again, as Monday
  // is 1 and Sunday 7.
  days.push_back(laterDay(calendar.start, 1));
  // The test looks at the last day already added, so the list runs on to the first midnight at or
  // after the regular end. `most` bounds the loop should the setup give an end that is far away.
  while (days.back() < calendar.regularEnd && days.size() < most)
    days.push_back(laterDay(days.back(), timer::dayOfWeek(days.back()) <= friday ? 2 : 3));
  days.push_back(laterDay(calendar.nextStart, 1));
  return days;
}

OpenWindow::Hours hours() {
  // Only the first row counts: its two numbers are the seconds of the day at which an auction
  // opens and closes.
  const auto& all = ScriptCallHost::GetGlobalSetupTextParam2("LMatch1v1_AuctionTime");
  return all.empty() || all[0].size() < 2 ? OpenWindow::Hours() : OpenWindow::Hours{all[0][0], all[0][1]};
}

}  // namespace

// The closing second is already outside. An empty Auction, with both times 0, is never open.
bool Auction::isOpen() const { return opens <= timer::time() && timer::time() < closes; }

List<Auction> auctions() {
  List<Auction> all;
  const auto [start, end] = hours();
  // A window that ends no later than it starts means that there are no auctions at all.
  if (end <= start) return all;
  for (const double day : auctionDays()) {
    auto at = [date = timer::localDate(day)](int64_t second) {
      return timer::timeOf({.year = date.year, .month = date.month, .day = date.day, .sec = second});
    };
    // An auction stays in the list while it runs and drops out the moment it closes, which is what
    // moves nextAuction() on to the following one.
    if (at(end) > timer::time()) all.push_back({day, at(start), at(end)});
  }
  return all;
}
Auction nextAuction() {
  // Takes the first entry, so it depends on auctionDays() giving the days in order of time.
  const auto all = auctions();
  return all.empty() ? Auction() : all[0];
}
// The table lists the goods of a day by its month, and by the weekday of the day before.
const LMatch1v1DealRow& goodsOf(const Auction& auction) {
  // Steps one weekday back within 1 to 7: Tuesday gives (2 + 5) % 7 + 1 = 1, Monday gives (1 + 5)
  // % 7 + 1 = 7. The month isn't stepped back, so an auction on the 1st uses the new month with
  // the weekday of the old month's last day.
  const int64_t before = (timer::dayOfWeek(auction.day) + 5) % 7 + 1;
  return LMatch1v1DealData.Get(key(timer::localDate(auction.day).month, before)).orEmpty();
}
int64_t functionOfAuction() {
  const auto [start, end] = hours();
  const int64_t now = timer::timeOfDay();
  // The time of day is compared first, so outside the hours the season's days needn't be worked
  // out. The hours alone aren't enough, as most days of a week may have no auction.
  return start <= now && now < end && nextAuction().isOpen() ? ladderFunctionId : 0;
}

namespace {

DayState<msg::GS2U_cluster_auction_goods> sale;  // the goods of the ladder's auction
constexpr std::string_view changed = "WorldBusinessChanged";

void GS2U_cluster_auction_goods(const msg::GS2U_cluster_auction_goods& all) {
  if (all.m_open_action != ladderFunctionId) return;
  *sale = all;
  // Sorted before the event goes out, so that listeners find the list in its final order.
  GuildAuctionManager::sort(sale->m_goods_list);
  eventHub::emit(changed);
}
// Both a yes and a refusal bring the changed goods.
void applyReply(const auto& reply, std::string_view textKey) {
  for (const auto& change : reply.m_goods_update_list)
    GuildAuctionManager::update(sale->m_goods_list, change);
  // The goods above are updated before the error is looked at, because a refused bid can also mean
  // that the price has moved on.
  if (!refused(reply.m_error)) say(textKey);
  eventHub::emit(changed);
}
void GS2U_cluster_auction_bid(const msg::GS2U_cluster_auction_bid& reply) {
  applyReply(reply, GuildAuctionManager::bidText);
}
void GS2U_cluster_auction_buy(const msg::GS2U_cluster_auction_buy& reply) {
  applyReply(reply, GuildAuctionManager::boughtText);
}
const Handlers handlers{GS2U_cluster_auction_goods, GS2U_cluster_auction_bid, GS2U_cluster_auction_buy};

// Shows the goods and the highest bids while the auction is open.
class LotsPage final : public SalePage {
 public:
  using SalePage::SalePage;
  void markGoodsOld() { goods_.markOld(); }

 private:
  Controls controls() override {
    return {{"Goods", rows([this] { return goods_.of(sale->m_goods_list).size(); }, &LotsPage::draw)}};
  }
  void enable() override { on(&LotsPage::GS2U_cluster_auction_goods); }
  void GS2U_cluster_auction_goods(const msg::GS2U_cluster_auction_goods& all) {
    if (all.m_open_action != ladderFunctionId) return;
    goods_.takeAnswer();
    redraw();
  }
  void draw(Node row, int64_t index) {
    // The index belongs to the list that goods_ keeps, the one whose size was given to rows(), and
    // not directly to `sale`.
    const auto& goods = goods_.seen()[index];
    // The buttons capture this copy of the id. A reference to `goods` could dangle by the time of
    // a press, as the list may have been replaced.
    const int64_t id = goods.m_goods_id;
    drawGoods(
        row, goods,
        {.isOpen = sale->m_player_bid,
         .bid =
             [id](int64_t price, int64_t extra) {
               send(msg::U2GS_cluster_auction_bid{
                   .m_open_action = ladderFunctionId,
                   .m_goods_id = id,
                   .m_new_bid_num = price,
                   .m_extra_gold = extra});
             },
         .buy =
             [id](int64_t count, int64_t extra) {
               send(msg::U2GS_cluster_auction_buy{
                   .m_open_action = ladderFunctionId,
                   .m_goods_id = id,
                   .m_item_amount = count,
                   .m_extra_gold = extra});
             }});
  }

  SeenGoods<msg::AuctionGoods, &msg::AuctionGoods::m_goods_id> goods_;
};

class Panel final : public PanelScript {
  Controls controls() override {
    // The closures below that use `waits` hold a copy of it, since they are called after
    // controls() has returned.
    auto waits = [this] { return !next_.isOpen(); };
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("ShiJieShangHang_Text38")},
        {"Hours", says([this] {
           return phrase(
               "WorldBusinessPanel_Hours", timer::monthAndDay(next_.day), timer::timeToMinute(next_.opens),
               timer::timeToMinute(next_.closes));
         })},
        {"Runs", label("ShiJieShangHang_Text40"), showsWhile([=] { return !waits(); })},
        {"None", label("WorldBusinessPanel_None"),
         showsWhile([=, this] { return waits() ? goods().empty() : sale->m_goods_list.empty(); })},
        {"Goods", showsWhile(waits), itemCells([this] {
           List<ItemCellData> cells;
           for (const Cost& good : goods()) cells.push_back({.m_itemId = good.item, .m_itemNum = good.count});
           return cells;
         })},
    };
  }
  void enable() override {
    redrawsOn(changed);
    // Forgetting the last auction makes lookAgain() see a new day, so an auction that is already
    // open has its goods requested again each time the panel is enabled.
    next_ = {};
    lookAgain();
  }
  void lookAgain() override {  // nobody tells when the auction begins and ends
    const Auction next = nextAuction();
    // Nothing has changed if the day is the same and the page of lots is shown just when it should
    // be. At the opening the day stays but isOpen() turns true; at the close nextAuction() already
    // gives another day. Both get past this line.
    if (next.day == next_.day && next.isOpen() == lots_.isShown()) return;
    next_ = next;
    if (next.isOpen()) send(msg::U2GS_cluster_auction_goods{ladderFunctionId});
    if (!next.isOpen()) lots_.markGoodsOld();
    lots_.turnOn(next.isOpen());
    redraw();
  }
  List<Cost> goods() const { return allCosts(goodsOf(next_).DealItem); }

  Auction next_;
  LotsPage lots_{*this, "Lots"};
};

}  // namespace

SCREEN(WorldAuctionPanel, Panel)

static void openAuctions() { WorldAuctionPanel.Open(); }

}  // namespace WorldAuctionManager

namespace WorldBusinessManager = WorldAuctionManager;  // its name outside the layer
MODULE(
    "ui/WorldBusinessPanel/WorldBusinessManager", WorldBusinessManager,
    knownAs("OpenWorldBusinessPanel", openAuctions))

}  // namespace layer
