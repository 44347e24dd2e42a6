/*
 * Keeps the guild's wishes for card pieces and decides how much each may receive and who may give.
 * Handlers update guild->wishes from the server's messages and emit wishesChanged, and the queries
 * further down read that list. A wish's limit depends on the card's rarity, the VIP level and the
 * subscription. Accepted wishes are also announced in the chat, and the red dots follow from
 * today's wishes and the time gifts were last looked at.
 */
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/collection/AlbumManager.h"
#include "features/guild/GuildManagerPrivate.h"
#include "features/vip/VipScreenManager.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/AlbumManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"

// Members wish for pieces of a card, and others give them some of theirs.
namespace layer::GuildManager {
namespace {

int64_t rarity(int64_t card) { return IllustrationsBaseData.Get(card).orEmpty().RareType; }
// Each rarity has its own VIP function: 0 leads to 2002, 2 to 2004.
int64_t vipFunction(int64_t card) { return 2002 + rarity(card); }
int64_t wishesBySubscription(int64_t card) { return VipScreenManager::furtherWishes(rarity(card) + 1); }

// Points into guild->wishes, so it mustn't be kept while that list is replaced or extended. Null
// if the player has no wish.
msg::GuildWish* ownWish() { return lookUp(guild->wishes, PlayerInfo::me().id, &msg::GuildWish::m_playerID); }
bool gaveTo(const msg::GuildWish& wish) {
  return std::ranges::any_of(
      wish.m_give_List, [](const auto& gift) { return gift.m_playerID == PlayerInfo::me().id; });
}

void tellScreens() { eventHub::emit(wishesChanged); }

void GS2U_GetMyGuildWishDataRet(const msg::GS2U_GetMyGuildWishDataRet& news) {
  guild->wishes = news.m_wish_list;
  tellScreens();
}
void GS2U_releaseNewWish(const msg::GS2U_releaseNewWish& news) {
  auto& wishes = guild->wishes;
  for (const auto& wish : news.m_wish_list) {
    // A player has one wish in the list: a new one takes the place of the old.
    auto same = lookUp(wishes, wish.m_playerID, &msg::GuildWish::m_playerID);
    if (same) *same = wish;
    else wishes.push_back(wish);
  }
  tellScreens();
}
void GS2U_releaseWishResult(const msg::GS2U_releaseWishResult& reply) {
  if (!succeeded(reply.m_result, "GuildWish5")) return;
  sendWish(reply.m_pieceID);
  tellScreens();
}
void GS2U_sendPieceMsgResult(const msg::GS2U_sendPieceMsgResult& reply) {
  // The wish may be gone by the time the reply comes; then there is nothing to announce again.
  if (refused(reply.m_result) || !ownWish()) return;
  ownWish()->m_msgTime = reply.m_sendTime;
  sendWish(ownWish()->m_pieceID);
  tellScreens();
}
void GS2U_giveNewPiece(const msg::GS2U_giveNewPiece& news) {
  if (auto wish = ownWish()) {
    for (const auto& gift : news.m_give_list) wish->m_give_List.push_back(gift);
    // Counted afresh from all gifts instead of added to, so the count always matches the list:
    // gifts of 2 and 1 and a new one of 3 make 6.
    wish->m_reciveCount = 0;
    for (const auto& gift : wish->m_give_List) wish->m_reciveCount += gift.m_num;
  }
  tellScreens();
}
void GS2U_givePieceResult(const msg::GS2U_givePieceResult& reply) {
  succeeded(reply.m_result, "Guild_Given");
}

}  // namespace

const Handlers wishing{GS2U_GetMyGuildWishDataRet, GS2U_releaseNewWish, GS2U_releaseWishResult,
                       GS2U_sendPieceMsgResult,    GS2U_giveNewPiece,   GS2U_givePieceResult};

int64_t ownWishLimit(int64_t card) {
  return VipManager::valueOf(vipFunction(card)) +
         (VipScreenManager::isSubscribed() ? wishesBySubscription(card) : 0);
}
// Unlike ownWishLimit(), this goes by the VIP level and the end of the subscription that came with
// the wish, as the wisher may be someone else.
int64_t wishLimit(const msg::GuildWish& wish) {
  const int64_t card = wish.m_pieceID;
  return VipManager::valueOf(vipFunction(card), wish.m_vip) +
         (timer::time() < double(wish.m_subscribe_time) ? wishesBySubscription(card) : 0);
}

List<msg::GuildWish> wishesInOrder() {
  // A copy is sorted, so the stored list keeps its order.
  auto wishes = guild->wishes;
  std::ranges::stable_sort(wishes, {}, [](const msg::GuildWish& wish) {
    enum Group { own, toGive, given, full };
    // The order of the enum is the order on screen. Being full is tested before having given, so a
    // full wish goes last even if the player gave to it.
    const Group group = wish.m_playerID == PlayerInfo::me().id  ? own
                        : wish.m_reciveCount >= wishLimit(wish) ? full
                        : gaveTo(wish)                          ? given
                                                                : toGive;
    // Within a group the higher m_nRank comes first, hence the minus, and then the earlier wish.
    return std::tuple(group, -wish.m_nRank, wish.m_wishTime);
  });
  return wishes;
}
LookupResult<msg::GuildWish> wishOf(int64_t playerId) {
  return lookUp(guild->wishes, playerId, &msg::GuildWish::m_playerID);
}
List<int64_t> wishableCards() {
  List<int64_t> cards;
  for (const auto& row : GuildMakeWishData.rows())
    if (auto card = IllustrationsBaseData.Get(row.ID); card && card->RareType >= 0 && card->RareType <= 3)
      cards.push_back(row.ID);
  // The sort is stable, so cards of equal rarity stay in the order of the table.
  std::ranges::stable_sort(cards, {}, rarity);
  return cards;
}

void sendWish(int64_t card) {
  const auto& me = PlayerInfo::me();
  const int64_t piece = GuildMakeWishData.Get(card).orEmpty().PieceID;
  ChatManager::sendWish(
      ScriptCallHost::phrase(
          "AutoExport1449", Markup::inSexColour(me.sex, me.name), ItemDisplay::itemName(piece), 0,
          ownWishLimit(card)),
      me.id);
}

int64_t wishGiftsLeft() {
  // Used when the setup has no value of its own.
  constexpr int64_t usual = 10;
  return ScriptCallHost::GetGlobalSetupParam("HeroBaseGiveTimes", usual) - givenToday();
}
// The player must own the card itself with enough stars, and hold at least as many pieces as one
// gift takes.
static bool canGive(int64_t card) {
  auto row = GuildMakeWishData.Get(card);
  auto owned = AlbumManager::cardOf(card);
  return row && owned && owned->star >= row->GivenNeedStar &&
         AlbumManager::piecesHeld(row->PieceID) >= row->GivenNum;
}
std::string whyNoGift(const msg::GuildWish& wish) {
  using ScriptCallHost::phrase;
  // The first reason that applies is the one shown. The card's own needs come last, so they are
  // named only when the wish and the day's gifts leave room.
  if (wish.m_playerID == PlayerInfo::me().id) return phrase("Guild_OwnWish");
  if (wish.m_reciveCount >= wishLimit(wish)) return phrase("Guild_WishIsFull");
  if (wishGiftsLeft() <= 0) return phrase("Guild_NoGivesLeft");
  if (canGive(wish.m_pieceID)) return "";
  const auto& needs = GuildMakeWishData.Get(wish.m_pieceID).orEmpty();
  return phrase("Guild_CantGive", needs.GivenNeedStar, needs.GivenNum);
}
void openGiftFor(int64_t playerId) {
  const auto wish = wishOf(playerId);
  if (!wish) {
    // Fetches the list and looks once more. openGiftFor() is called again only if the wish is now
    // there, so it doesn't keep asking for one that is over.
    auto openOrSayOver = [playerId] {
      if (wishOf(playerId)) openGiftFor(playerId);
      else say("Guild_WishOver");  // they may also have left the guild
    };
    return void(send(msg::U2GS_GetMyGuildWishData{}, {.then = openOrSayOver}));
  }
  const std::string why = whyNoGift(*wish);
  if (why.empty()) GuildGivePiecePanel.Open(playerId);
  else CommonNotice::floatText(why);
}

void lookAtGifts() {
  membership().giftsSeen = timer::time();
  // Rounded down, so the saved time is never later than the real one. The key holds the player's
  // id, which keeps several characters on one device apart.
  PlayerPrefs::SetString(str("OpenGivenTime", PlayerInfo::me().id), str(math::floor(membership().giftsSeen)));
  eventHub::emit(redPoints);
}
bool hasNewGifts() {
  // A time in the future would hide new gifts until the clock caught up. Seen at 5000 with the
  // clock at 4000 therefore counts as 0.
  const double seen =
      membership().giftsSeen > timer::time() ? 0 : membership().giftsSeen;  // noted by a wrong clock
  return membership().info && double(membership().info->m_last_give_time) > seen &&
         !GuideManager::isLocked(ofWishes);
}
// Goes out once the player has looked, even without wishing; wishingWellIsRed() stays on until a
// wish is made that day.
bool wishesAreRed() {
  return !hasLookedAt(theWishes) && wishesToday() == 0 && PlayerInfo::isInGuild() &&
         !GuideManager::isLocked(ofWishes);
}
bool wishingWellIsRed() { return wishesToday() == 0 || hasNewGifts(); }

}  // namespace layer::GuildManager
