#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/GuildAuctionManager.h"
#include "screens/Screen.h"
#include "shared/screens/gates.h"

// The guild auctions what its activities have won, and its members share what is paid.
namespace layer::GuildAuctionManager {

inline constexpr Gate gate{.functionId = 188, .switchId = 66};

enum Activity : int64_t {
  defence = 1,
  contest,
  dragonCity,
  worldBoss,
  flameDemon,
  feast,
  lastActivity = feast
};

inline constexpr std::string_view changed = "GuildAuction_Refresh";
bool isAvailable();

// ---- the lots of an activity; the dragon city has goods in groups instead ----

enum LotKind : int64_t { whole, inPieces };  // whether one buyer gets all of it, or several get some each
const List<msg::AuctionLot>& lotsOf(int64_t activity);  // those still on sale first
bool isGone(const msg::AuctionLot& lot);
void setGone(msg::AuctionLot& lot);
int64_t nextBid(const msg::AuctionLot& lot);  // its price

// What members pay for the lots of an activity is taxed, then shared by all who took part in that activity.
std::optional<int64_t> amountPaid(int64_t activity);  // paid so far; nothing for the dragon city
int64_t ownDividend(int64_t activity);                // the player's share after the tax
struct Bracket {
  double section = 0, tax = 0;  // from the sum `section` on, this part is taken: 0.1 is a tenth
  bool operator==(const Bracket&) const = default;
};
List<Bracket> taxBrackets();

void askForAuctions();
void askForAmountPaid(int64_t activity);
// `times` is how many bids there were when the player read the price: the server refuses if there are more.
void bidForLot(int64_t lot, int64_t times);
void buyLot(int64_t lot, int64_t count);
void leaveAuctions();

// ---- the dragon city's goods: groups of them open one after the other ----

struct AuctionRound {
  int64_t auctionGroup = 0, roundState = 0;  // the group's id; 0 before, 1 while and 2 after it is open
  int64_t roundOpens = 0, roundCloses = 0;   // the server's seconds
};
const List<AuctionRound>& auctionRounds();
void askForRounds();
const msg::GS2U_auction_group& group(int64_t id);
bool isGone(const msg::AuctionGoods& goods);
void setGone(msg::AuctionGoods& goods);
void sort(List<msg::AuctionGoods>& goods);  // those on sale first, by currency, kind and the player's own bid
void update(List<msg::AuctionGoods>& goods, const msg::AuctionGoodsChange& change);
inline constexpr std::string_view bidText = "AutoExport1480", boughtText = "AutoExport1481";

// `extraGold`: how many diamonds stand in for bound ones that the player lacks.
void askForGroup(int64_t group);
void bidForAuctionGoods(int64_t group, int64_t goods, int64_t bid, int64_t extraGold);
void buyAuctionGoods(int64_t group, int64_t goods, int64_t amount, int64_t extraGold);

// ---- red dots: there are new lots, until the player looks at them ----

bool isRed(int64_t activity);
bool isRed();
inline bool isContestRed() { return isRed(contest); }
void markSeen(int64_t activity);

struct GuildAuctionVisit {
  int64_t activity = defence;
  Callback<> back = {};
};
inline const Screen<GuildAuctionVisit> GuildAuctionMainPanel{
    .path = "ui/GuildAuctionPanelScript/GuildAuctionMainPanel", .chain = 215, .layer = 1};
inline void openScreen(int64_t activity = defence, Callback<> back = {}) {
  GuildAuctionMainPanel.Open({std::max<int64_t>(activity, defence), std::move(back)});
}

}  // namespace layer::GuildAuctionManager
