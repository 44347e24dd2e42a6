/*
 * Holds what the client knows of the guild's auctions, sends the player's bids and purchases, and
 * decides what the red dots and the main menu button tell them. Requests leave through the small
 * ask, bid and buy functions. The answers arrive in the handlers near the end, which change the
 * shared `state` and then emit `changed` or the red point events. Listeners read the state back
 * through the getters, which give an empty object for an activity or group that isn't known. Lots
 * are kept by activity and dragon city goods by group, so there are two sets of sorting and
 * updating functions. Leaving the guild empties the whole state.
 */
#include "features/guild/auction/GuildAuctionManager.h"

#include <set>
#include <unordered_map>

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/guild/GuildManager.h"
#include "features/guild/contest/GuildContestManager.h"
#include "features/wars/city/DragonCityManager.h"
#include "host/Texts.h"
#include "shared/cells/Safe.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"

namespace layer {

using ScriptCallHost::phrase;

namespace GuildAuctionManager {
namespace {

// Serves two purposes: only these activities can get a red dot, and their paid sums are asked for
// again after every change of lots. The dragon city and the feast are left out of both.
constexpr int64_t withRedPoints[] = {defence, contest, worldBoss, flameDemon};

struct Hall {
  List<msg::AuctionLot> lots = {};
  int64_t players = 0, tax = 0;
  bool canProfit = false;
  int64_t total = 0;  // what members have paid so far
};
// Why the main menu calls the player: there are new lots, or somebody has bid more than they did (outbid), or
// has bought what they had bid for (sold).
struct Call {
  enum Kind { none, newLots, outbid, sold } kind = none;
  int64_t activity = defence, lot = 0;
  std::string name = {};  // who did that; nothing if the lot hasn't been sent since the login
};
// Halls are keyed by activity and groups by group id. `toldOfLots` goes back to false only when
// the whole state is replaced, so the call about new lots is made once per state.
struct State {
  std::map<int64_t, Hall> halls;
  std::map<int64_t, msg::GS2U_auction_group> groups;
  List<AuctionRound> rounds;
  std::set<int64_t> red;
  Call call;
  bool toldOfLots = false;
};
AccountState<State> state;

// Expects a call that isn't `none`: whatever is neither `newLots` nor `sold` is worded as outbid.
// An empty name picks the wording that names nobody.
std::string textOf(const Call& call) {
  if (call.kind == Call::newLots) return phrase("GuildAuction_New");
  const bool isSold = call.kind == Call::sold;
  if (call.name.empty()) return phrase(isSold ? "GuildAuction_SoldUnseen" : "GuildAuction_OutbidUnseen");
  return phrase(isSold ? "GuildAuction_SoldTo" : "GuildAuction_Outbid", Markup::safe(call.name));
}
const MainMenuEntry entry{
    {.name = "GuildAuctionBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = PlayerInfo::isInGuild,
     .buttons = [] {
       List<MainMenuEntry::Button> buttons;
       const Call& call = state->call;
       if (call.kind != Call::none)
         buttons.push_back({.text = textOf(call), .press = [activity = call.activity] {
                              // `activity` was copied into the press handler, because this line
                              // wipes the call it came from.
                              state->call = {};
                              openScreen(activity);
                            }});
       return buttons;
     }}};
void setCall(Call call) { state->call = std::move(call); }
// A call about another lot stays, since it still has something to tell.
void clearCallAbout(int64_t lot) {  // the player has bid for that lot again, or has bought it
  if (state->call.lot == lot) setCall({});
}

void redraw() { eventHub::emit(changed); }
void refreshRedPoints() {
  eventHub::emit(GuildContestManager::templeRedPoint);
  eventHub::emit(GuildManager::redPoints);
}

// An unknown activity gets the shared empty hall, so a mere look adds no entry to the map.
const Hall& hall(int64_t activity) {
  static const Hall none{};
  auto found = lookUp(state->halls, activity);
  return found ? *found : none;
}

// Lots on sale come first, and of these the ones sold in pieces. Of each kind, those with the player's bid
// come first. A "~" puts the higher number first.
void sort(List<msg::AuctionLot>& lots) {
  // The tuple compares from left to right, and false comes before true. `~x` is -x - 1, so kinds 0
  // and 1 become -1 and -2, which puts lots in pieces first while they are on sale. Gone lots use
  // the plain kind and so have the order reversed. The sort is stable: lots with equal tuples stay
  // in the order they had.
  std::ranges::stable_sort(lots, {}, [&own = PlayerInfo::me().name](const msg::AuctionLot& lot) {
    const bool gone = isGone(lot);
    return std::tuple(
        gone, gone ? lot.m_ac_type : ~lot.m_ac_type, !gone && lot.m_player_name != own, ~lot.m_max_cost);
  });
}

}  // namespace

static const EventHandler onLeavingGuild{GuildManager::hasLeft, [] {
                                           GuildAuctionMainPanel.Close();
                                           *state = {};  // all of it was about the old guild
                                           // Must follow the reset: whoever answers the event by
                                           // calling isRed has to find the emptied set.
                                           refreshRedPoints();
                                         }};

bool isAvailable() { return gate.isOpen(); }

// The lots

const List<msg::AuctionLot>& lotsOf(int64_t activity) { return hall(activity).lots; }
// Each kind has its own sign of being gone: a lot in pieces counts the pieces bought, and a whole
// lot has a flag. A lot of any other kind is never gone.
bool isGone(const msg::AuctionLot& lot) {
  return lot.m_ac_type == inPieces ? lot.m_cur_buy >= lot.m_max_buy : lot.m_ac_type == whole && lot.m_bought;
}
// Sets the signs of both kinds, so that isGone holds for a lot of either.
void setGone(msg::AuctionLot& lot) {
  lot.m_bought = true;
  lot.m_cur_buy = lot.m_max_buy;
}
// Each earlier bid raises the price by one step, up to the price for buying at once. With a start
// of 100, steps of 10 and 3 bids it is 130, but with a highest price of 120 it is 120.
int64_t nextBid(const msg::AuctionLot& lot) {
  return std::min(math::sum(lot.m_min_cost, math::product(lot.m_times, lot.m_add_cost)), lot.m_max_cost);
}

std::optional<int64_t> amountPaid(int64_t activity) {
  if (activity == dragonCity) return {};
  // Without lots the answer is 0 even if the hall has a total: that number outlives the lots when
  // a new list arrives.
  return lotsOf(activity).empty() ? 0 : hall(activity).total;
}
// The tax is in ten-thousandths. If 1000 was paid and the tax is 1000, then 900 remains, and 7
// players get 128 each, as the fraction is dropped. The check of `players` also prevents a
// division by zero before the server has sent the terms.
int64_t ownDividend(int64_t activity) {
  const Hall& auction = hall(activity);
  if (!auction.canProfit || auction.players <= 0) return 0;
  const double afterTax = math::share(amountPaid(activity).value_or(0), 10000 - auction.tax);
  return math::floor(afterTax / double(auction.players));
}
// The table has both numbers in ten-thousandths: a tax of 2500 becomes 0.25.
List<Bracket> taxBrackets() {
  List<Bracket> brackets;
  for (const auto& row : GuildBonusData.rows())
    brackets.push_back({double(row.Section) / 10000, double(row.Tax) / 10000});
  return brackets;
}

void askForAuctions() { send(msg::U2GS_RequestGAInfo{}); }
void askForAmountPaid(int64_t activity) { send(msg::U2GS_GetGaTotalCurr{.m_ac_id = activity}); }
void bidForLot(int64_t lot, int64_t times) { send(msg::U2GS_GABid{.m_ga_id = lot, .m_times = times}); }
void buyLot(int64_t lot, int64_t count) { send(msg::U2GS_GABuyImmediate{.m_ga_id = lot, .m_amount = count}); }
void leaveAuctions() { send(msg::U2GS_CloseGAUI{}); }

// The groups

const List<AuctionRound>& auctionRounds() { return state->rounds; }
void askForRounds() { send(msg::U2GS_auction_group_notify{}); }
// For a group that hasn't arrived yet this is an empty one, whose goods list can be read like any
// other.
const msg::GS2U_auction_group& group(int64_t id) {
  static const msg::GS2U_auction_group none;
  auto found = lookUp(state->groups, id);
  return found ? *found : none;
}
bool isGone(const msg::AuctionGoods& goods) {
  return goods.m_limit == inPieces ? goods.m_limit_amount >= goods.m_item_amount
                                   : goods.m_limit == whole && goods.m_sold;
}
void setGone(msg::AuctionGoods& goods) {
  goods.m_sold = true;
  goods.m_limit_amount = goods.m_item_amount;
}

// Works like the sort of lots, with the currency put in before the kind: a higher currency key
// comes first. Whether the player's bid leads counts only for goods still on sale, so gone goods
// aren't split by it.
void sort(List<msg::AuctionGoods>& list) {
  std::ranges::stable_sort(list, {}, [&own = PlayerInfo::me().name](const msg::AuctionGoods& goods) {
    const bool gone = isGone(goods);
    return std::tuple(
        gone, ~goods.m_currency_key, gone ? goods.m_limit : ~goods.m_limit,
        !gone && goods.m_bid_player_name != own, ~goods.m_currency_buy);
  });
}
// Copies just what bids and purchases change. Item, currency and prices stay as the group's answer
// gave them, and goods that aren't in the list are passed over.
void update(List<msg::AuctionGoods>& list, const msg::AuctionGoodsChange& change) {
  const auto goods = lookUp(list, change.m_goods_id, &msg::AuctionGoods::m_goods_id);
  if (!goods) return;
  goods->m_sold = change.m_sold;
  goods->m_bid_player_name = change.m_bid_player_name;
  goods->m_bid_player_id = change.m_bid_player_id;
  goods->m_bid_server_name = change.m_bid_server_name;
  goods->m_bid_num = change.m_bid_num;
  goods->m_limit_amount = change.m_limit_amount;
}

void askForGroup(int64_t group) { send(msg::U2GS_auction_group{.m_group_id = group}); }
void bidForAuctionGoods(int64_t group, int64_t goods, int64_t bid, int64_t extraGold) {
  send(msg::U2GS_auction_goods_bid{
      .m_group_id = group, .m_goods_id = goods, .m_new_bid_num = bid, .m_extra_gold = extraGold});
}
void buyAuctionGoods(int64_t group, int64_t goods, int64_t amount, int64_t extraGold) {
  send(msg::U2GS_auction_goods_buy{
      .m_group_id = group, .m_goods_id = goods, .m_item_amount = amount, .m_extra_gold = extraGold});
}

// Red dots

bool isRed(int64_t activity) { return isAvailable() && state->red.contains(activity); }
bool isRed() { return isAvailable() && !state->red.empty(); }
// Looking at an activity also withdraws the menu's call about it, whatever its kind. The event
// goes out only if there was a dot to remove.
void markSeen(int64_t activity) {
  if (state->call.activity == activity) setCall({});
  if (state->red.erase(activity)) refreshRedPoints();
}

// The server

namespace {

void GS2U_RequestGAInfoRet(const msg::GS2U_RequestGAInfoRet& reply) {
  // A refusal leaves the old lots in place.
  if (refused(reply.m_err_code)) return;
  auto known = [](int64_t activity) { return defence <= activity && activity <= lastActivity; };
  // Empties the halls before the new lots go in, or each answer would add the same lots again. The
  // paid total is kept, because it comes in a message of its own and this one doesn't carry it.
  for (auto& [activity, hall] : state->halls) hall = {.total = hall.total};
  for (const auto& lot : reply.m_info)
    if (known(lot.m_ac_id)) state->halls[lot.m_ac_id].lots.push_back(lot);
  // Terms may come for an activity without lots. Its hall is then created here, with an empty
  // list.
  for (const auto& terms : reply.m_ac_info) {
    if (!known(terms.m_ac_id)) continue;
    Hall& hall = state->halls[terms.m_ac_id];
    hall.players = terms.m_player_num;
    hall.tax = terms.m_tax;
    hall.canProfit = terms.m_self_can_profit;
  }
  for (auto& [activity, hall] : state->halls) sort(hall.lots);
  redraw();
}

// `lot` points into a hall's list, so it must be used before that list is sorted or filled again.
// It is null if no hall has the lot.
struct FoundLot {
  int64_t activity = 0;
  msg::AuctionLot* lot = nullptr;
};
FoundLot findLot(int64_t id) {
  for (auto& [activity, hall] : state->halls)
    if (auto lot = std::ranges::find(hall.lots, id, &msg::AuctionLot::m_ga_id); lot != hall.lots.end())
      return {activity, lot};
  return {};
}
// Leaves out the count of pieces bought, which GS2U_GAItemRefresh sets itself.
void applyBid(msg::AuctionLot& lot, const msg::AuctionLotChange& change) {
  lot.m_bought = change.m_bought;
  lot.m_player_name = change.m_player_name;
  lot.m_times = change.m_times;
}

void GS2U_GAItemRefresh(const msg::GS2U_GAItemRefresh& news) {
  std::unordered_map<int64_t, const msg::AuctionLotChange*> changes;
  // The map points into `news` and so is good only within this handler. If a lot is listed twice,
  // the last change counts.
  for (const auto& change : news.m_list) changes[change.m_ga_id] = &change;
  if (auto change = lookUp(changes, state->call.lot)) {
    const std::string& name = (*change)->m_player_name;
    // The player leads or has bought the lot, so there is nothing left to call them for. If
    // somebody else has bought it, an outbid call turns into a sold one with the buyer's name. A
    // mere higher bid leaves the call as it was.
    if (name == PlayerInfo::me().name) setCall({});
    else if ((*change)->m_bought) state->call.kind = Call::sold, state->call.name = name;
  }
  for (auto& [activity, hall] : state->halls) {
    bool isTouched = false;
    for (msg::AuctionLot& lot : hall.lots)
      if (auto change = lookUp(changes, lot.m_ga_id)) {
        applyBid(lot, **change);
        lot.m_cur_buy = (*change)->m_cur_buy;
        isTouched = true;
      }
    // Sorting waits until the loop over this hall is done, as it would move lots under the running
    // loop.
    if (isTouched) sort(hall.lots);
  }
  redraw();
  for (int64_t activity : withRedPoints) askForAmountPaid(activity);
}

void GS2U_GetGaTotalCurrRet(const msg::GS2U_GetGaTotalCurrRet& reply) {
  state->halls[reply.m_ac_id].total = reply.m_total_curr;
  redraw();
}

void GS2U_GABidBeyondMe(const msg::GS2U_GABidBeyondMe& news) {
  Call call{.kind = news.m_info.m_bought ? Call::sold : Call::outbid, .lot = news.m_info.m_ga_id};
  // An unknown lot still makes a call, but it keeps the default activity and no name, which leads
  // textOf to the wording for unseen lots.
  if (auto found = findLot(news.m_info.m_ga_id); found.lot) {
    applyBid(*found.lot, news.m_info);
    call.activity = found.activity;
    call.name = news.m_info.m_player_name;
  }
  setCall(std::move(call));
  redraw();
}

void GS2U_GARedDotShow(const msg::GS2U_GARedDotShow& news) {
  int64_t last = 0;
  for (int64_t activity : news.m_ac_ids)
    if (contains(withRedPoints, activity)) state->red.insert(last = activity);
  // `last` is tested first, so news without any of the red point activities doesn't use up the one
  // call about new lots. With several such activities, the button leads to the last one listed.
  if (last && !std::exchange(state->toldOfLots, true)) setCall({.kind = Call::newLots, .activity = last});
  refreshRedPoints();
}

void sayResult(int64_t code, std::string_view key) {
  if (!refused(code)) say(key);
}
// The changed lot comes a little later. Until then it is marked as the player's, so that they don't outbid
// themselves.
void GS2U_GABidRet(const msg::GS2U_GABidRet& reply) {
  sayResult(reply.m_err_code, bidText);
  const auto bid = asked<msg::U2GS_GABid>();
  if (!bid || reply.m_err_code) return;
  // The number of bids must still be the one the player bid on. If they bid at 3 and the lot now
  // stands at 4, a newer change has already come in, and its name must not be overwritten.
  if (auto lot = findLot(bid->m_ga_id).lot; lot && lot->m_times == bid->m_times) {
    lot->m_player_name = PlayerInfo::me().name;
    clearCallAbout(lot->m_ga_id);
  }
  redraw();
}
void GS2U_GABuyImmediateRet(const msg::GS2U_GABuyImmediateRet& reply) {
  sayResult(reply.m_err_code, boughtText);
  const auto purchase = asked<msg::U2GS_GABuyImmediate>();
  if (!purchase || reply.m_err_code) return;
  // Stands outside the search below, so the call goes away even if the lot is no longer listed.
  clearCallAbout(purchase->m_ga_id);
  // Has no effect on lots that are sold piece by piece.
  if (auto lot = findLot(purchase->m_ga_id).lot) lot->m_bought = true;
  redraw();
}

void GS2U_auction_group(const msg::GS2U_auction_group& reply) {
  auto& kept = state->groups[reply.m_group_id] = reply;
  // The namespace must be spelled out: the `sort` for lots in the unnamed namespace hides the one
  // for goods. The same holds for `update` further down.
  GuildAuctionManager::sort(kept.m_goods_list);
  redraw();
}

// Both a yes and a refusal bring the changed goods.
void update(const List<msg::AuctionGoodsChange>& changes) {
  if (changes.empty()) return printError("龙城争霸拍卖刷新数据异常");
  for (const auto& change : changes) {
    auto group = lookUp(state->groups, change.m_group_id);
    // A group that was never asked for has nothing to change; its goods come complete with the
    // first answer.
    if (!group) continue;
    GuildAuctionManager::update(group->m_goods_list, change);
    group->m_player_bonus = change.m_player_bonus;
  }
  redraw();
}
void GS2U_auction_goods_bid(const msg::GS2U_auction_goods_bid& reply) {
  // Runs before the result is told, and on a refusal too, so the goods are up to date by the time
  // the player reads the message.
  update(reply.m_goods_update_list);
  sayResult(reply.m_error, bidText);
}
void GS2U_auction_goods_buy(const msg::GS2U_auction_goods_buy& reply) {
  update(reply.m_goods_update_list);
  sayResult(reply.m_error, boughtText);
}

void GS2U_auction_group_notify(const msg::GS2U_auction_group_notify& news) {
  const AuctionRound round{news.m_group_id, news.m_state, news.m_open_time, news.m_close_time};
  // A round is known by its group: later news replaces it in its place, and new groups go to the
  // end in order of arrival.
  auto kept = lookUp(state->rounds, round.auctionGroup, &AuctionRound::auctionGroup);
  if (!kept) state->rounds.push_back(round);
  else *kept = round;
  // Only a round that is still to open is announced. `wait` is in seconds, the difference between
  // two server times.
  if (const double wait = double(round.roundOpens) - timer::time(); wait > 0)
    DragonCityManager::announceBids(wait, round.auctionGroup);
  redraw();
}

const Handlers handlers{GS2U_RequestGAInfoRet,     GS2U_GAItemRefresh,     GS2U_GABidRet,
                        GS2U_GABidBeyondMe,        GS2U_GABuyImmediateRet, GS2U_GARedDotShow,
                        GS2U_auction_group,        GS2U_auction_goods_bid, GS2U_auction_goods_buy,
                        GS2U_auction_group_notify, GS2U_GetGaTotalCurrRet};

}  // namespace
}  // namespace GuildAuctionManager

MODULE("manager/GuildAuctionManager", GuildAuctionManager, knownAs("OpenMainPanel", openScreen))

}  // namespace layer
