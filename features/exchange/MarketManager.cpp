/*
 * Keeps what the market's screens share and speaks with the server for them. Small functions such
 * as buy() and takeBack() send the requests; the handlers take the replies and, where something
 * has changed, emit an event on which the open screen loads its lists again. The own listings are
 * replaced only by the server's answer, so a withdrawal shows once that has come. Wrong passwords
 * are counted when the reply to a purchase arrives, while minutesLocked() both reports the lock
 * and ends it.
 */
#include "features/exchange/MarketManager.h"

#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/exchange/MarketManagerPrivate.h"
#include "host/PlatformInterface.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/RedPoint.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace MarketManager {
namespace {

constexpr Gate gate{.functionId = 124};

struct State {
  List<msg::MarketGoods> own;
  bool calls = false;  // the server has news for the player: a button on the main menu calls them here
};
AccountState<State> state;

// After too many wrong passwords in a row nobody can enter one for a while. It isn't kept by account: logging
// in with another one doesn't lift the lock.
struct Lock {
  // Goes back to 0 when a guarded purchase succeeds or when minutesLocked() finds the lock over.
  int64_t wrongTries = 0;
  double since = 0;  // when the lock began; 0: there is none
};
ModuleState<Lock> lock;
constexpr int64_t triesBeforeLock = 6, minutesOfLock = 10;

}  // namespace

// A refusal runs `back` at once and leaves `calls` set, so the server's news isn't lost before the
// market opens.
void openScreen(Callback<> back, int64_t itemId, int64_t uid, int64_t findId, bool collectsMoney) {
  if (GuideManager::showWhyLocked(gate.functionId) || !gate.isOpenOrSays()) return back();
  state->calls = false;
  MarketPanel.Open({std::move(back), itemId, uid, findId, collectsMoney});
}

// Own listings

const List<msg::MarketGoods>& ownListings() { return state->own; }

// The rows must ascend by level: the loop keeps the count of the last row that the player has
// reached and stops at the first one above them. With rows of level 50 for 5 seats and level 80
// for 6, a player of level 60 gets 5, and one of level 40 keeps the initial 4.
int64_t unlockedSeats() {
  int64_t seats = 4;
  for (const auto& [level, count] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2("Bank_SeatLevel"))) {
    if (PlayerInfo::myLevel() < level) break;
    seats = count;
  }
  return seats;
}
// Takes the first row with at least that many seats, so the counts must ascend too. With the rows
// above, seat 6 needs level 80, and seat 7, which no row grants, falls back to 60.
int64_t levelForSeat(int64_t seat) {
  constexpr int64_t usualLevel = 60;
  for (const auto& [level, seats] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2("Bank_SeatLevel")))
    if (seats >= seat) return level;
  return usualLevel;
}
bool hasFreeSeatOrSays() {
  if (unlockedSeats() > state->own.size()) return true;
  say("Bank_Desc16");
  return false;
}

// Passwords

bool mayUsePasswordsOrSays() {
  const int64_t level = ScriptCallHost::GetGlobalSetupParam("Bank_CodeVIP");
  if (VipManager::levelInForce() >= level) return true;
  say("TradeBase_Desc39", level);
  return false;
}

// Rounds up, so that a running lock doesn't read as 0: 90 seconds left give 2 minutes. Once the
// time is over the whole lock is reset, tries included, or the next wrong password would lock
// again at once.
int64_t minutesLocked() {
  if (!lock->since) return 0;
  const double left = lock->since + minutesOfLock * 60 - timer::time();
  if (left <= 0) *lock = {};
  return math::ceil(std::max(left, 0.0) / 60);
}
// Tries 1 to 5 only bring a message; the sixth starts the lock.
static void countWrongPassword() {
  if (++lock->wrongTries < triesBeforeLock) return say("TradeBase_Desc38");
  say("TradeBase_Desc48", minutesOfLock);
  lock->since = timer::time();
}

static std::string passwordKey() { return str("BoursePassword", PlayerInfo::me().id); }
std::string ownPassword() { return PlatformInterface::GetProtectedText(passwordKey()); }
void keepPassword(std::string_view password) { PlatformInterface::SetProtectedText(passwordKey(), password); }

// Requests

bool buy(int64_t id, int64_t count, const std::string& password) {
  return send(msg::U2GS_ConsignmentBankBuy{.m_index = id, .m_num = count, .m_pw = password});
}
// Sent as m_type, so the values 0 and 1 must stay as the server knows them.
enum Withdrawal : int64_t { listing, request };
void takeBack(const msg::MarketGoods& own) {
  send(msg::U2GS_ConsignmentBankOffShelf{.m_index = own.m_index, .m_type = listing});
}
void takeBackRequest(int64_t id) {
  send(msg::U2GS_ConsignmentBankOffShelf{.m_index = id, .m_type = request}, quietly);
}

// The server

namespace {

// Only the purchase that was sent tells whether a password was given, so the reply is read
// together with it. A wrong password is counted and ends the handler before succeeded() sees the
// error. Only a guarded success clears the count: buying an unguarded offer between two guesses
// gives no new tries.
void GS2U_ConsignmentBankBuyRet(const msg::GS2U_ConsignmentBankBuyRet& reply) {
  const auto purchase = asked<msg::U2GS_ConsignmentBankBuy>();
  const bool isGuarded = purchase && !purchase->m_pw.empty();
  if (isGuarded && reply.m_errorCode == wrongPassword) return countWrongPassword();
  if (!succeeded(reply.m_errorCode, "Elitist_copy47")) return;
  if (isGuarded) lock->wrongTries = 0;
  eventHub::emit(marketListChanged);
}
void GS2U_SellRequestRet(const msg::GS2U_SellRequestRet& reply) {
  if (succeeded(reply.m_errorCode, "TradeBase_Desc30")) eventHub::emit(marketListChanged);
}
void GS2U_RequestInSellRet(const msg::GS2U_RequestInSellRet& reply) {
  succeeded(reply.m_errorCode, "TradeBase_Desc45");
}

// The list is stored before the event, so that whoever hears it reads the new one through
// ownListings().
void GS2U_ConsignmentBankSelfRet(const msg::GS2U_ConsignmentBankSelfRet& all) {
  state->own = all.m_info;
  eventHub::emit(ownListingsCame);
}
void GS2U_ConsignmentBankSellRet(const msg::GS2U_ConsignmentBankSellRet& reply) {
  if (succeeded(reply.m_errorCode, "Bank_Desc31")) eventHub::emit(ownListingsChanged);
}
void GS2U_ConsignmentBankOffShelfRet(const msg::GS2U_ConsignmentBankOffShelfRet& reply) {
  constexpr int64_t alreadyMet = 2101;
  const auto withdrawal = asked<msg::U2GS_ConsignmentBankOffShelf>();
  // If the request is no longer known, the reply is treated as one for a listing.
  if (withdrawal && withdrawal->m_type == request) {
    if (reply.m_errorCode == alreadyMet) say("TradeBase_Desc41");
    else if (succeeded(reply.m_errorCode, "取消求购成功！")) eventHub::emit(marketListChanged);
  } else if (!refused(reply.m_errorCode)) {
    timer::delay(0.3, [] {
      say("下架成功！");
      eventHub::emit(ownListingsChanged);
    });
  }
}

void GS2U_ConsignmentBankGainRet(const msg::GS2U_ConsignmentBankGainRet& reply) {
  constexpr int64_t nothingThere = 2105, enoughForToday = 2115;
  if (reply.m_errorCode == nothingThere) return say("当前未有收益可提取");
  if (reply.m_errorCode == enoughForToday) say("已达今日提取上限，VIP等级越高，可提取收益越高");
  if (succeeded(reply.m_errorCode, "Bank_Desc21")) RedPoint::markLookedAt(RedPoint::proceeds);
}

void GS2U_genRedDotPush(const msg::GS2U_genRedDotPush& news) {
  constexpr int64_t ofMarket[] = {4, 5};
  if (contains(ofMarket, news.m_type)) state->calls = true;
}

const Handlers handlers{GS2U_ConsignmentBankBuyRet,  GS2U_SellRequestRet,
                        GS2U_RequestInSellRet,       GS2U_ConsignmentBankSelfRet,
                        GS2U_ConsignmentBankSellRet, GS2U_ConsignmentBankOffShelfRet,
                        GS2U_ConsignmentBankGainRet, GS2U_genRedDotPush};

// The way here

const MainMenuEntry entry{
    {.name = "BourseBtn", .gate = gate, .red = [] { return RedPoint::waits(RedPoint::proceeds); }}};
const MainMenuEntry call{
    {.name = "BourseCallBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return state->calls; },
     .press = [] { openScreen(); }}};

// The item of a jump is one to look for and becomes findId; a stack to sell comes in extra1 (item)
// and extra2 (uid).
const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) {
                        const bool wantsDiamonds =
                            to.itemId == CurrencyItem::diamonds || to.itemId == CurrencyItem::boundDiamonds;
                        if (wantsDiamonds) openScreen(to.back);  // the player can sell something for diamonds
                        else openScreen(to.back, to.extra1, to.extra2, to.itemId);
                      }};

}  // namespace
}  // namespace MarketManager

namespace BourseManager = MarketManager;  // its name outside the layer
MODULE("manager/BourseManager", BourseManager, knownAs("openPanel", openScreen))

}  // namespace layer
