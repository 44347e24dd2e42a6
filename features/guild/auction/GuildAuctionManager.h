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
  activities = feast
};

inline constexpr std::string_view changed = "GuildAuction_Refresh";
bool isAvailable();

// ---- the lots of an activity; the dragon city has goods in groups instead ----

enum LotKind : int64_t { whole, inPieces };             // how a lot is, by the server's number
const List<msg::AuctionLot>& lotsOf(int64_t activity);  // those still on sale first
bool isGone(const msg::AuctionLot& lot);
void setGone(msg::AuctionLot& lot);
int64_t nextBid(const msg::AuctionLot& lot);

// Once they are paid, the pot is taxed and goes to all who took part.
std::optional<int64_t> expectedDividend(int64_t activity);  // the pot; nothing for the dragon city
int64_t ownDividend(int64_t activity);
struct Bracket {
  double section = 0, tax = 0;
  bool operator==(const Bracket&) const = default;
};
List<Bracket> taxBrackets();

void askForAuctions();
void askForDividend(int64_t activity);
void bidForLot(int64_t lot, int64_t times);  // how many bids the player has seen
void buyLot(int64_t lot, int64_t count);
void leaveAuctions();

// ---- the dragon city's groups, by their number ----

struct AuctionRound {
  int64_t auctionGroup = 0, roundState = 0;
  int64_t roundOpens = 0, roundCloses = 0;  // the server's seconds
};
const List<AuctionRound>& auctionRounds();
void askForRounds();  // asks for them
const msg::GS2U_auction_group& group(int64_t id);
bool isGone(const msg::AuctionGoods& goods);
void setGone(msg::AuctionGoods& goods);
void sort(List<msg::AuctionGoods>& goods);  // what is on sale first, and of that what the player leads
void update(List<msg::AuctionGoods>& goods, const msg::AuctionGoodsChange& change);
inline constexpr std::string_view bidText = "AutoExport1480", boughtText = "AutoExport1481";  // texts

// The diamonds on top make up for other money that is short.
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
