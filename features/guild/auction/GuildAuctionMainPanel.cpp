/*
 * Shows the guild's auctions behind one row of tabs: the lots of its activities, and the dragon
 * city's auction with its rounds. Panel owns the tabs and two pages, and openActivity turns one
 * page on and the other off. Replies from the server are taken into the SeenGoods list of the page
 * concerned, and the rows are drawn from there. Bids and purchases start from the buttons of a
 * row, which carry copies of that row's ids.
 */
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/guild/GuildManager.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/guild/auction/SalePage.h"
#include "features/guild/auction/SeenGoods.h"
#include "features/wars/city/DragonCityManager.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/cells/Safe.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace GuildAuctionManager;
using ScriptCallHost::phrase;

namespace {

// The lots that an activity of the guild has brought.
struct LotsPage final : SalePage {
  using SalePage::SalePage;

  Controls controls() override {
    return {
        {"None", label("GuildAuctionMainPanel_None"),
         showsWhile([this] { return lots_.of(lotsOf(activity_)).empty(); })},
        {"Lots", rows([this] { return lots_.seen().size(); }, &LotsPage::draw)},
        {"Pot",
         says([this] { return phrase("GuildAuctionMainPanel_Pot", amountPaid(activity_).value_or(0)); })},
        {"Share", says([this] { return phrase("GuildAuctionMainPanel_Share", ownDividend(activity_)); })},
        {"Btn_Tax", label("GuildAuctionMainPanel_Tax"), press([] {
           std::string lines;
           for (const auto& [section, tax] : taxBrackets())
             lines += phrase(
                          "GuildAuctionMainPanel_Bracket", CommonUI::shortAmount(section),
                          CommonUI::shortAmount(tax * 100)) +
                      "\n";
           CommonNotice::showHelpText(lines, phrase("GuildAuctionMainPanel_Tax"));
         })},
    };
  }
  // index counts in lots_.seen(), the list that also gives the number of rows, so both must keep
  // the same source.
  void draw(Node row, int64_t index) {
    const auto& lot = lots_.seen()[index];
    // A lot sold in pieces with 10 to buy and 3 bought has 7 left; other lots count as 1.
    const int64_t left = lot.m_ac_type == inPieces ? math::difference(lot.m_max_buy, lot.m_cur_buy) : 1,
                  id = lot.m_ga_id;
    const bool sold = isGone(lot), isSingle = lot.m_ac_type == whole;
    showItemCells(row.child("Icon"), {{.m_itemId = lot.m_item_id, .m_itemNum = lot.m_item_num}});
    row.child("Name").setText(nameOf(lot.m_item_id));
    // The first case that fits wins: sold, then the pieces left, then no bid yet, and last the
    // bidder's name, made safe because it is text from a player.
    row.child("State").setText(
        sold                        ? phrase("GuildAuctionMainPanel_Sold")
        : !isSingle                 ? phrase("GuildAuctionMainPanel_Left", left)
        : lot.m_player_name.empty() ? phrase("GuildAuctionMainPanel_NoBid")
                                    : Markup::safe(lot.m_player_name));
    Node bid = row.child("Btn_Bid"), buyNow = row.child("Btn_Buy");
    // Bids are for whole lots. A player whose own name stands on the lot gets no button, so they
    // do not outbid themselves.
    bid.setActive(!sold && isSingle && lot.m_player_name != PlayerInfo::me().name);
    const int64_t price = nextBid(lot);  // kept for the press, as others may raise it meanwhile
    bid.setText(phrase("GuildAuctionMainPanel_Bid", priceText(price, money)));
    // The key holds the price too: lot 17 at 500 gives "17 500", and a raise to 550 makes another
    // key, so the new price counts as something still to be read.
    onPressOnceRead(bid, str(id, ' ', price), [id, times = lot.m_times, price] {
      pay(money, price, [id, times](int64_t) { bidForLot(id, times); });
    });
    buyNow.setActive(!sold);
    drawBuy(
        buyNow,
        {id, lot.m_item_id, lot.m_item_num, left, money, lot.m_max_cost,
         unlessChanged(GuildManager::ownGuildId, [id](int64_t count, int64_t) { buyLot(id, count); })});
  }

  static constexpr int64_t money = CurrencyType::diamonds;
  int64_t activity_ = defence;
  SeenGoods<msg::AuctionLot, &msg::AuctionLot::m_ga_id> lots_;
};

// The dragon city's auction, one of whose rounds is shown.
struct CityPage final : SalePage {
  using SalePage::SalePage;

  // When the countdown to the opening ends, the shown round is chosen again, which asks the server
  // for its goods anew. At the closing a redraw is enough.
  Controls controls() override {
    return {
        {"Rounds", copies("Rounds/Round", auctionRounds, &CityPage::drawRound)},
        {"Opens", showsWhile([this] { return untilOpen() > 0; }),
         countsDown(
             "GuildAuctionMainPanel_Opens", &CityPage::untilOpen, Node::Timer::hours,
             [this] { choose(group_); })},
        {"Closes", showsWhile(&CityPage::isOpen),
         countsDown(
             "GuildAuctionMainPanel_Closes", &CityPage::untilClose, Node::Timer::hours, &CityPage::redraw)},
        {"Goods", rows([this] { return goods_.of(shownGroup().m_goods_list).size(); }, &CityPage::drawRow)},
        {"Share", showsWhile([this] { return shownGroup().m_has_bonus; }),
         says([this] { return phrase("GuildAuctionMainPanel_Share", shownGroup().m_player_bonus); })},
    };
  }
  // group_ is 0 until a round is known, and then there is none to ask for. On a later showing the
  // same round is asked for again.
  void enable() override {
    DragonCityManager::markBidsSeen();
    askForRounds();
    if (group_) askForGroup(group_);
    on(&CityPage::GS2U_auction_group_notify);
    on(&CityPage::GS2U_auction_group);
  }
  void GS2U_auction_group(const msg::GS2U_auction_group& reply) {
    // The player may have moved to another round before this answer came; taking it would count
    // the wrong list as answered.
    if (reply.m_group_id != group_) return;
    goods_.takeAnswer();
    redraw();
  }
  // The first round that the server sends is shown, until it sends the one that is open now.
  void GS2U_auction_group_notify(const msg::GS2U_auction_group_notify& round) {
    const double now = timer::time();
    // Both ends count as open. With a closed round 1 on show, news that round 2 is open now
    // switches to 2, unless the player has picked a round.
    const bool isNow = double(round.m_open_time) <= now && now <= double(round.m_close_time);
    if (!group_ || (isNow && !chosen_)) choose(round.m_group_id);
  }
  // Also refreshes the round on show: its goods are asked for and redrawn, while the list keeps
  // its place. For another round the old goods are forgotten before the redraw, and the scrolling
  // comes after it, so that it acts on the new list.
  void choose(int64_t group) {
    const bool isOther = std::exchange(group_, group) != group;
    if (isOther) {
      goods_.forget();
      goods_.markOld();
    }
    askForGroup(group);
    redraw();
    if (isOther) child("Goods").scrollTo(0);
  }
  const msg::GS2U_auction_group& shownGroup() const { return group(group_); }
  // Positive before the opening and 0 or below from that moment on. Opens needs the first and
  // isOpen the second, so the two countdowns never show together.
  double untilOpen() const { return double(shownGroup().m_open_time) - timer::time(); }
  double untilClose() const { return double(shownGroup().m_close_time) - timer::time(); }
  bool isOpen() const { return untilOpen() <= 0 && untilClose() >= 0; }

  void drawRound(Node row, const AuctionRound& round) {
    row.setText(phrase("GuildAuctionMainPanel_Round", round.auctionGroup));
    row.child("Chosen").setActive(round.auctionGroup == group_);
    row.onPress(whileHere([this, id = round.auctionGroup] {
      chosen_ = true;
      choose(id);
    }));
  }
  void drawRow(Node row, int64_t index) {
    const auto& goods = goods_.seen()[index];
    // Copied for the presses, as group_ may name another round by then.
    const int64_t group = group_, id = goods.m_goods_id;
    drawGoods(
        row, goods,
        {.isOpen = isOpen() && shownGroup().m_player_bid,
         .bid = unlessChanged(
             GuildManager::ownGuildId,
             [group, id](int64_t price, int64_t extra) { bidForAuctionGoods(group, id, price, extra); }),
         .buy = unlessChanged(GuildManager::ownGuildId, [group, id](int64_t count, int64_t extra) {
           buyAuctionGoods(group, id, count, extra);
         })});
  }

  int64_t group_ = 0;
  bool chosen_ = false;  // the player has chosen the round themselves
  SeenGoods<msg::AuctionGoods, &msg::AuctionGoods::m_goods_id> goods_;
};

class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&Panel::Back)}, {"Title", label("GuildAuctionMainPanel_Title")}};
  }
  void awake() override {
    // Tab numbers and activity numbers are used as one: switchTo is given an activity, and
    // markSeen the current tab. The loop must therefore add the tabs in the order of the
    // activities, without gaps.
    for (int64_t activity = defence; activity <= lastActivity; ++activity)
      tabs_.addTab(
          {.name = phrase(str("GuildAuctionMainPanel_Tab", activity)),
           .turned =
               [=, this](bool on) {
                 if (on) openActivity(activity);
               },
           .redPoint =
               [=] { return activity == dragonCity ? DragonCityManager::bidsAreRed() : isRed(activity); }});
  }
  void enable() override {
    redrawsOn(changed);
    on(&Panel::GS2U_GARedDotShow);
    on(&Panel::GS2U_RequestGAInfoRet);
    askForAuctions();
  }
  void disable() override { leaveAuctions(); }
  void GS2U_GARedDotShow(const msg::GS2U_GARedDotShow&) {  // there are new lots
    // The player is looking at this tab, so its news is marked as seen before the lots are asked
    // for again.
    markSeen(tabs_.currentTab());
    askForAuctions();
    redraw();
  }

  void GS2U_RequestGAInfoRet(const msg::GS2U_RequestGAInfoRet& reply) {
    // A code other than 0 means that there is no answer to take, and the lots shown before stay.
    if (reply.m_err_code) return;
    lots_.lots_.takeAnswer();
    redraw();
  }

  void openActivity(int64_t activity) {
    markSeen(activity);
    // Opening the same activity again keeps its lots. A change drops them, so that the lots of one
    // activity are not shown under the tab of another.
    if (std::exchange(lots_.activity_, activity) != activity) {
      lots_.lots_.forget();
      city_.goods_.markOld();
    }
    lots_.turnOn(activity != dragonCity);
    city_.turnOn(activity == dragonCity);
    if (activity != dragonCity) askForAmountPaid(activity);
    redraw();
  }

  TabStrip tabs_{*this, "Tabs", "Lots/Lots"};
  LotsPage lots_{*this, "Lots"};
  CityPage city_{*this, "City"};

 public:
  void Show(const GuildAuctionVisit& opened) {
    comesBackTo(opened.back);
    // Both lists are marked old before the tab is switched, since switching can open an activity
    // and redraw.
    lots_.lots_.markOld();
    city_.goods_.markOld();
    tabs_.switchTo(opened.activity);
  }
};

}  // namespace

SCREEN(GuildAuctionMainPanel, Panel)

}  // namespace layer
