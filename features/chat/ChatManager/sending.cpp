/*
 * Sends the player's chat lines and decides when one may go out. sendLine takes a line for the
 * cross-server channel through sendAcross, which tests the level and may ask for payment, and
 * gives every other line straight to sendNow. sendNow builds the request and, once it is sent,
 * stamps the channel with the time from which secondsToWait counts. sendLine tests neither the
 * wait nor the wedding silence nor the limits of other channels, so a caller has to ask for these
 * beforehand. A repeated loudspeaker line waits in the account's state until repeatIfDue, which
 * must be called regularly, finds it due.
 */
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/chat/ChatManager/ChatManagerPrivate.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/VipManager.h"

namespace layer {

using ScriptCallHost::phrase, ScriptCallHost::GetGlobalSetupParam;

namespace ChatManager {
namespace {

constexpr ServerValue crossServerLevel{valueOfWorld, 23};
constexpr ServerValue crossServerVip{valueOfWorld, 24};
constexpr ServerValue worldLevel{valueOfWorld, 14};
constexpr ServerValue worldVip{valueOfWorld, 15};
constexpr ServerValue guildLevel{valueOfWorld, 21};
constexpr ServerValue guildVip{valueOfWorld, 22};
constexpr ServerValue privateLevel{valueOfWorld, 29};
constexpr ServerValue privateVip{valueOfWorld, 30};

struct State {
  std::map<int64_t, double> sent;  // when the player last wrote or spoke, by channel
  RepeatedLine repeated;
  double repeatedAt = 0;    // when it last went out
  // sendNow clears this on every success and repeatIfDue sets it again afterwards, so
  // stopAfterRefusal can tell a refused repeat from a line that the player sent in between.
  bool isRepeated = false;  // the line sent last was the repeated one
};
AccountState<State> state;
struct Run {
  std::optional<bool> isUnfiltered;  // empty: not yet read from the device
  bool isWedding = false;            // only the couple speaks in the wedding hall
};
ModuleState<Run> run;

// The setting is read from the device at the first need and then kept. Only a stored 1 turns the
// filter off. turnOffWordFilter replaces the kept value but doesn't write to the device.
bool isFiltered() {
  if (!run->isUnfiltered) run->isUnfiltered = PlayerPrefs::GetInt("UnCheckChatInfo") == 1;
  return !*run->isUnfiltered;
}

// Returns false if the request didn't go out. Then the channel's wait doesn't start and isRepeated
// stays as it was.
bool sendNow(int64_t channel, std::string_view text, const ChatLink& link, int64_t receiver) {
  msg::U2GS_ChatInfo request{.m_channelID = channel, .m_receiverID = receiver, .m_p1_list = link.values};
  // The player's setting decides only about BlockKeywords; maskBadWords goes over the text in both
  // cases.
  request.m_content = maskBadWords(isFiltered() ? ScriptCallHost::BlockKeywords(text) : std::string(text));
  // The record is filed under the link's first value, so a link with an itemRecord must have at
  // least one value.
  if (!link.itemRecord.empty()) request.m_ins_list = {{link.values[0], link.itemRecord}};
  const bool costs = channel == Channel_Trumpet || channel == Channel_CrossServer;
  if (!send(request, costs ? Awaited() : forFree)) return false;
  markSent(channel);
  state->isRepeated = false;
  return true;
}

// A channel is open to players of this level or of this VIP level: one of them is enough.
struct Floor {
  // With level 30 and VIP 2, a player of level 12 with VIP 2 gets through. Zeros let everybody
  // through, which is how floorOf expresses a channel without a limit.
  int64_t level = 0, vip = 0;
  std::string_view refusal = {};
  bool lets() const { return PlayerInfo::me().level >= level || VipManager::levelInForce() >= vip; }
};
Floor floorOf(int64_t channel) {
  switch (channel) {
    case Channel_CrossServer:
      return {crossServerLevel(), crossServerVip(), "{0}级或者VIP{1}才能在此频道发言"};
    case Channel_World: return {worldLevel(), worldVip(), "AutoExport756"};
    case Channel_Guild: return {guildLevel(), guildVip(), "GuildChannelLimitText"};
    case Channel_Trumpet: {
      // The first row holds the level and then the VIP level. Without a row there is no limit.
      const auto& limit = ScriptCallHost::GetGlobalSetupTextParam2("TrumpetLimit");
      return limit.empty() ? Floor{} : Floor{limit[0][0], limit[0][1], "AutoExport714"};
    }
    default: return {};
  }
}

// A few lines a day are free. The others cost something: the player is asked before each one, until they want
// no more questions that day.
void sendAcross(std::string text, const ChatLink& link, int64_t receiver, const Callback<>& sent) {
  if (!mayWriteOrSays(Channel_CrossServer)) return;
  // Everything is captured by copy, because this may run long after sendAcross has returned, when
  // the player has answered the question.
  auto send = [text, link, receiver, sent] {
    if (sendNow(Channel_CrossServer, text, link, receiver)) sent();
  };
  const auto& price = ScriptCallHost::GetGlobalSetupTextParam2("SeverChannelCost");
  // An empty price table makes the line free, and also keeps price[0] below from being read when
  // there is no row.
  if (ServerValueManager::freeCrossMessages() > 0 || price.empty()) return send();
  const Cost cost = flatCost(price[0]);
  auto paid = [send] {
    send();
    eventHub::emit(restBegins);
  };
  CommonNotice::confirmOnceADay(
      "SendCrossConfirm",
      {.content =
           phrase("本次发言将消耗<Item size=40 style=1 cfgid={0}>{1}，是否继续？", cost.item, cost.count),
       .toggleText = phrase("今日不再提示"),
       .buttons = {{phrase("取消")}, {phrase("确定")}}},
      [cost, paid] { pay(cost, "消耗不足", paid, leavingAll({[] {}, [] {}})); });
}

}  // namespace

// The callback runs only if the line went out. For the cross-server channel that may be much
// later, or never if the player declines. The text is copied there because the view needn't
// outlive the question.
void sendLine(
    int64_t channel, std::string_view text, const ChatLink& link, int64_t receiver, const Callback<>& sent) {
  if (channel == Channel_CrossServer) return sendAcross(std::string(text), link, receiver, sent);
  if (sendNow(channel, text, link, receiver)) sent();
}

void sendWish(std::string_view text, int64_t playerId) {
  sendLine(Channel_Guild, text, {.values = otherLink(wish, playerId)});
}

void turnOffWordFilter(bool off) { run->isUnfiltered = off; }

bool takesText(int64_t channel) {
  auto look = lookOf(channel);
  return look && look->cooldown != nobodyWrites;
}

// Also 0 for a channel in which nobody writes, so 0 doesn't mean that the channel takes text: ask
// takesText for that.
int64_t secondsToWait(int64_t channel) {
  auto look = lookOf(channel);
  auto last = lookUp(state->sent, channel);
  if (!last || !look || look->cooldown.empty() || !takesText(channel)) return 0;
  // With a cooldown of 10 seconds and a line sent 3.4 seconds ago, 6.6 are left and 7 is returned.
  // Rounding up keeps the result above 0 until the wait is really over.
  double left = double(GetGlobalSetupParam(look->cooldown)) - (timer::time() - *last);
  return std::max<int64_t>(math::ceil(left), 0);
}
void markSent(int64_t channel) { state->sent[channel] = timer::time(); }

bool mustWaitAndSays(int64_t channel) {
  const int64_t left = secondsToWait(channel);
  if (left > 0) say("AutoExport718", left);
  return left > 0;
}

static bool letsOrSays(const Floor& floor) {
  if (floor.lets()) return true;
  say(floor.refusal, floor.level, floor.vip);
  return false;
}
bool mayWriteOrSays(int64_t channel) { return letsOrSays(floorOf(channel)); }
bool mayWriteToFriendsOrSays() { return letsOrSays({privateLevel(), privateVip(), "Social_Limit"}); }

void letOnlyCoupleSpeak(bool on) { run->isWedding = on; }
bool isSilencedAndSays() {
  if (run->isWedding) say("naodongfang_text10");
  return run->isWedding;
}

// ---- the same line again and again ----

namespace {
constexpr double secondsBetweenRepeats = 30;
}

void startRepeating(int64_t times, std::string text, ChatLink link) {
  state->repeated = {.left = times, .total = times, .text = std::move(text), .link = std::move(link)};
  // repeatIfDue wants strictly more than 30 seconds to have passed. This puts the last time 31
  // seconds back, so the next call sends.
  state->repeatedAt = timer::time() - secondsBetweenRepeats - 1;  // the first one comes at once
}
const RepeatedLine& repeatedLine() { return state->repeated; }
// stopRepeating leaves repeatedAt alone, so this can be above 0 with nothing left to repeat.
// Whether an order is running shows in repeatedLine().left.
int64_t secondsToRepeat() {
  return std::max<int64_t>(math::ceil(secondsBetweenRepeats - (timer::time() - state->repeatedAt)), 0);
}
void stopRepeating() { state->repeated = {}; }

void repeatIfDue() {
  RepeatedLine& order = state->repeated;
  if (order.left <= 0 || timer::time() - state->repeatedAt <= secondsBetweenRepeats) return;
  // Set before sending, so that a failed attempt is tried again after another 30 seconds and not
  // at the very next call. A failure doesn't use up one of the times.
  state->repeatedAt = timer::time();
  if (!sendNow(Channel_Trumpet, order.text, order.link, 0)) return;
  // Must follow sendNow, which has just cleared it.
  state->isRepeated = true;
  if (--order.left > 0) return;
  CommonNotice::confirm(
      {.title = phrase("Elitist_copy5"),
       .content = phrase("AutoExport942", order.total),
       .buttons = {{phrase("SURE")}},
       .news = {{"all lines said"}}});
  // order refers to this same state, so the notice above has to read order.total before it is
  // emptied here.
  stopRepeating();
  eventHub::emit(repeatingEnded);
}

// Does nothing if the last line sent was an ordinary one, or if the order has run out, since
// repeatingEnded has then been emitted already.
void stopAfterRefusal() {  // the server would refuse the others as well
  if (!state->isRepeated || state->repeated.left <= 0) return;
  stopRepeating();
  eventHub::emit(repeatingEnded);
}

}  // namespace ChatManager
}  // namespace layer
