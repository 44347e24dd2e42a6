/*
 * Books a wedding, moves it to another time and starts it. For booking, openWeddingTimes() fetches
 * the taken hours, slotsOf() turns them into a day's choice, and orderSlot() sends the chosen one.
 * News of the booking stays in the state, behind a button on the main menu, until the player has
 * read it. For the start, offerStart() sends a request, and the preparation states from the server
 * then lead through the question to both partners, the waiting and the ceremony.
 */
#include "features/couples/wedding/WeddingBookingManager.h"

#include <cmath>
#include <optional>

#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "host/Notices.h"
#include "host/PlayerPrefs.h"
#include "host/SFXManager.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Weddings.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/models/ModelManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/NoticeScreens.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/onceOnMap.h"

namespace layer {

using CommonNotice::showRedBox;
using ScriptCallHost::GetGlobalSetupTextParam2, ScriptCallHost::phrase;

using CoupleManager::couple;

namespace WeddingBookingManager {
namespace {

// openWeddingTimes() sets purpose and kind; slotsOf() and orderSlot() rely on them, so it has to
// run first.
struct State {
  BookingPurpose purpose = booking;
  int64_t kind = 1;
  List<msg::WeddingSlot> taken;
  bool ordered = false;  // the server has accepted the player's booking, and its news of it is still to come
  // News of the couple's wedding that the player hasn't read yet: it is booked, or its time has changed.
  std::optional<msg::GS2U_WeddingOrderApplyNotify> booked;
  std::optional<int64_t> changedTo;
};
AccountState<State> state;
MapState<Subscription> ceremonyEffect;
MapState<Subscription> question;  // hides screens while the player is asked whether the wedding may begin

void showNotice(List<std::string> lines, Callback<> then = {}) {
  showRedBox(phrase("提醒"), std::move(lines), phrase("确定"), "", std::move(then));
}
bool isToday(int64_t time) {
  const timer::Date day = timer::localDate(double(time)), today = timer::localDate();
  // A time of 0 means that no wedding is set, which is never today.
  return time && day.month == today.month && day.day == today.day;
}
// A wedding counts as booked until some time after it should have begun.
int64_t graceTime(int64_t kind) {
  // Kind 0 is no booking and has no grace time. Otherwise the second column of the first row
  // counts, so kind 2 reads "Yinqin_time2". A missing row or column gives 0.
  if (!kind) return 0;
  const auto& rows = GetGlobalSetupTextParam2(str("Yinqin_time", kind));
  return rows.empty() || rows[0].size() < 2 ? 0 : rows[0][1];
}
// A wedding at 10000 with a grace time of 1800 is booked until 11800. Without a booking both parts
// are 0, which is long past.
int64_t endOfBooking() { return couple().m_ceremonyBeginTime + graceTime(couple().m_ceremonyType); }
List<std::string> bookedText() {
  return {
      kindText(couple().m_ceremonyType),
      str(phrase("Yingqin_text39"), timeText(couple().m_ceremonyBeginTime))};
}

// ---- buttons on the main menu ----

// This device remembers whether a wedding is booked that hasn't begun yet, and for which time it knew that.
std::string markKey() { return str("celebration", PlayerInfo::me().id); }
// Player 7 has the keys "celebration7" and "celebration7Time".
std::string markedTimeKey() { return markKey() + "Time"; }
// Stores the wedding's time along with the mark, even when the mark is taken away:
// isMarkedAsBooked() needs it to tell a new booking from the one already dealt with.
void markAsBooked(bool on) {
  PlayerPrefs::SetInt(markKey(), on);
  PlayerPrefs::SetInt(markedTimeKey(), couple().m_ceremonyBeginTime);
}
// Also brings the stored mark up to date. A time unlike the stored one is a new or moved wedding
// and sets the mark again. With the same time the mark stays as it is, so one that beginCeremony()
// has cleared isn't set again.
bool isMarkedAsBooked() {
  const bool isMarried = couple().m_state == CoupleManager::married;
  const bool isNews = PlayerPrefs::GetInt(markedTimeKey()) != couple().m_ceremonyBeginTime;
  if (!isMarried || isNews) markAsBooked(isMarried);  // the news of the booking came to another device
  return PlayerPrefs::GetInt(markKey()) == 1;
}

void showNews();
const MainMenuEntry newsEntry{
    {.name = "WeddingOrderBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return state->booked || state->changedTo; },
     .press = showNews,
     .textKey = "MainMenu_WeddingOrder"}};

constexpr int64_t remindBefore = 600;  // seconds
// The first button just closes the box, and the second takes the player to the palace.
void remindOfWedding() {
  const timer::Date begin = timer::localDate(double(couple().m_ceremonyBeginTime));
  showRedBox(
      phrase("提醒"), {phrase("Yingqin_text98", begin.hour, twoDigits(begin.min))}, phrase("Yingqin_text101"),
      phrase("Yingqin_text102"), {}, [] { CoupleManager::goToPalace(CoupleManager::Wedding); });
}
// For a wedding at 20:00 with half an hour of grace, the button is there from 19:50 to 20:30. It
// goes earlier if the ceremony begins, because that clears the mark.
const MainMenuEntry nowEntry{
    {.name = "WeddingNowBtn",
     .area = MainMenuEntry::strip,
     .shows =
         [] {
           return isBooked() && double(couple().m_ceremonyBeginTime - remindBefore) <= timer::time() &&
                  isMarkedAsBooked();
         },
     .press =
         [] {
           remindOfWedding();
           send(msg::U2GS_GetWeddingPrepareInfo{});  // the partner may have begun the wedding already
         },
     .textKey = "MainMenu_WeddingNow"}};

// ---- booking ----

void GS2U_WeddingOrderList(const msg::GS2U_WeddingOrderList& reply) { state->taken = reply.m_orderList; }
// Forgets the news on this side only. The server learns that it has been read from
// U2GS_WeddingOrderReceive, which callers send themselves where it is due.
void forgetNews() {
  state->booked.reset();
  state->changedTo.reset();
}
// Needs state->booked to be set, and empties it, so the menu button no longer counts this news as
// unread.
void showBooking() {
  send(msg::U2GS_WeddingOrderReceive{});
  WeddingBookedPanel.Open(*std::exchange(state->booked, {}));
}
void GS2U_WeddingOrderApply(const msg::GS2U_WeddingOrderApply& reply) {
  // An error without a request of the player's own is none of their business.
  if (reply.m_errorCode && !asked<msg::U2GS_WeddingOrderApply>()) return;
  // After the box the choice of times opens again. No kind is passed, so a booking keeps the kind
  // chosen before.
  if (reply.m_errorCode)
    return showNotice({phrase("Yingqin_text64")}, [] { openWeddingTimes(state->purpose); });
  say("预约成功!");
  constexpr int64_t intimacy = 3;
  // Tells the intimacy that this kind of wedding brings: for kind 2, a row of 2, 3, 50 announces
  // 50, while rows with another kind or reward are passed over.
  for (const auto& [kind, reward, count] : rowsOf<3>(GetGlobalSetupTextParam2("LoveCereAward")))
    if (kind == state->kind && reward == intimacy) say("Yingqin_text44", count);
  // This reply and the notice of the booking can come in either order. If the notice is here
  // already, it is shown now; otherwise the flag makes receiveNews() show it on arrival.
  if (state->booked) showBooking();
  else state->ordered = true;
}

// Needs state->changedTo to be set, and empties it.
void showChangedTime() {
  send(msg::U2GS_WeddingOrderReceive{});
  showRedBox(
      phrase("婚礼改期"), {str(phrase("Yingqin_text97"), timeText(*std::exchange(state->changedTo, {})))},
      phrase("确定"));
}
void showNews() {
  // A booking goes first. A changed time that is also unread keeps the menu button there for
  // another press.
  if (state->booked) showBooking();
  else if (state->changedTo) showChangedTime();
}
void receiveNews(const msg::GS2U_WeddingOrderApplyNotify& news) {
  enum : int64_t { isNew, isChange };
  if (news.m_orderType == isNew) {
    // The way back is looked up while the screen is still there, and taken once both screens have
    // closed.
    const Callback<> back = wayBackFrom(WeddingKindPanel.name);
    WeddingTimePanel.Close();
    WeddingKindPanel.Close();
    back();
    forgetNews();  // it was about an earlier wedding
    state->booked = news;
    // Opens at once for the player who has just ordered. For the partner the news waits behind the
    // menu button. The flag is cleared, so later news doesn't open by itself.
    if (std::exchange(state->ordered, false)) showBooking();
    SFXManager::Play2DSound("Sounds/speech/yd_wedding3");
  } else if (news.m_orderType == isChange) {
    state->changedTo = news.m_ceremonyTime;
  }
  // A moved wedding needs its mark as much as a new one, or the reminder button wouldn't show for
  // it.
  markAsBooked(true);
  if (news.m_orderType == isNew) eventHub::emit("main_prepareWeddingWait");
}
void GS2U_WeddingOrderApplyNotify(const msg::GS2U_WeddingOrderApplyNotify& news) {
  // The news closes and opens screens, so it waits until the player is on a map.
  onceOnMap("GS2UWeddingOrderApplyNotify", [news] { receiveNews(news); });
}
void GS2U_WeddingOrderModify(const msg::GS2U_WeddingOrderModify& reply) {
  // Tells the player's own change from one made elsewhere, which is kept as news to read.
  const bool isOwn = bool(asked<msg::U2GS_WeddingOrderModify>());
  if (reply.m_errorCode) {
    refused(reply.m_errorCode);
    return openWeddingTimes(change);
  }
  if (isOwn) {
    say("改期成功!");
    forgetNews();  // the player knows the new time, as they have just chosen it
    send(msg::U2GS_WeddingOrderReceive{});
  } else {
    state->changedTo = reply.m_ceremonyTime;
  }
  markAsBooked(true);
  eventHub::emit("main_prepareWeddingWait");
}

// ---- the start ----

bool isNearMatchmakerOrSays() {
  constexpr double wide = 8, deep = 6;
  const auto npc = GameSceneManager::FindNpc(ScriptCallHost::GetGlobalSetupParam("Jiehun_03"));
  const LocalPlayer::Place me = LocalPlayer::place();
  // The player may be up to 8 away along x and 6 along z, both included: 8 and 6 will do, 7 along
  // z won't. A matchmaker who isn't found counts as too far away.
  if (!npc || std::abs(npc->x - me.x) > wide || std::abs(npc->z - me.z) > deep) {
    say("未在月老身边,无法开启婚礼!");
    return false;
  }
  // The partner has to be found in the scene as well.
  if (GameSceneManager::FindPlayer(couple().m_otherPlayerID)) return true;
  say("伴侣没在附近哦..");
  return false;
}
void GS2U_WeddingPrepareRequest(const msg::GS2U_WeddingPrepareRequest& reply) {
  WeddingManager::setGuestsRed(false);
  succeeded(reply.m_errorCode, "请求开始婚礼发送成功!");
}
void GS2U_WeddingPrepareRejectNotify(const msg::GS2U_WeddingPrepareRejectNotify&) { say("Yingqin_text78"); }

// Event: whether the wedding begins is decided, so the question closes.
constexpr std::string_view startSettled = "WeddingStartSettled";
void askToAgree(std::string_view partner) {
  // Makes the action for either button: the covered screens come back first, then the answer goes
  // to the server.
  auto answer = [](bool agrees) {
    return [=] {
      question->end();
      send(msg::U2GS_WeddingPrepareResponse{agrees});
    };
  };
  LocalPlayer::Stop();
  CommonNotice::TwoButtonPanel.Open(
      {.title = phrase("Yingqin_text73"),
       .lines = {phrase("Yingqin_text74", ChatManager::safe(partner))},
       .leftText = phrase("拒绝"),
       .rightText = phrase("同意"),
       .left = answer(false),
       .right = answer(true),
       .until = startSettled});
  *question = covering(ScriptCallHost::OnlyFindActiveUIScene(CommonNotice::TwoButtonPanel.name), fromChain);
}
// Clears away whatever the start has put on the screen: the event closes the question to this
// player, and the waiting panel closes too. It can be called when neither is open, as happens when
// a couple parts.
void endStartQuestion() {
  eventHub::emit(startSettled);
  question->end();
  WeddingStartPanel.Close();
}
void waitForStart(const WeddingStart& start) {
  LocalPlayer::Stop();
  // Has to come before Open(), since it also closes the panel that opens next.
  endStartQuestion();
  // An end that is already reached leaves nothing to wait for, so the player gets a message
  // instead.
  if (double(start.end) > timer::time()) WeddingStartPanel.Open(start);
  else say("婚礼已过期,无法开始!");
}
void beginCeremony() {
  endStartQuestion();
  forgetNews();
  send(msg::U2GS_WeddingOrderReceive{});
  // The booking itself lasts until its grace time is over, so without this the reminder button
  // would stay during the ceremony.
  markAsBooked(false);
  constexpr int64_t layer = 6;
  // The subscription in ceremonyEffect owns the effect, and destroys the model when it ends.
  ScriptCallHost::PostCallScriptFunction([] {
    const Node effect = ModelManager::showVFXModel("Prefabs/VFX/UI/Fx_UI_wedding_kaishiyishi", 0, {}, layer);
    *ceremonyEffect = Subscription([effect] { ModelManager::destroyVFXModel(effect); });
  });
}
void showPreparation(const msg::GS2U_WeddingPrepareInfo& info) {
  // The numbers are those of the server: failed is 0, confirming 1, ended 4, begins 5 and agreed
  // 6. States 2 and 3 change nothing here.
  enum : int64_t { failed, confirming, ended = 4, begins, agreed };
  const int64_t me = PlayerInfo::me().id;
  if (info.m_state == failed) {
    say("未能开始婚礼");
    endStartQuestion();
  } else if (info.m_state == confirming && (me == info.m_playerID1 || me == info.m_playerID2)) {
    // The message lists the partners in a fixed order, so the player first finds their own place
    // in it. If player 1 has confirmed and player 2 hasn't, player 1 waits, and player 2 is asked
    // with the name of player 1.
    const bool isFirst = me == info.m_playerID1;
    if (isFirst ? info.m_isConfirm1 : info.m_isConfirm2) waitForStart({.end = info.m_confirmEndTime});
    else askToAgree(isFirst ? info.m_playerName2 : info.m_playerName1);
  } else if (info.m_state == ended) {
    endStartQuestion();
  } else if (info.m_state == begins) {
    beginCeremony();
  } else if (info.m_state == agreed) {
    waitForStart({.end = info.m_confirmEndTime, .agreed = true});
  }
}
// Neither the news nor a question about the start means anything once the couple has parted.
const EventHandler parted{CoupleManager::parted, [] {
                            forgetNews();
                            endStartQuestion();
                          }};
void GS2U_WeddingPrepareInfo(const msg::GS2U_WeddingPrepareInfo& info) {
  onceOnMap("GS2U_WeddingPrepareInfo", [info] { showPreparation(info); });
}

const Handlers handlers{GS2U_WeddingOrderList,          GS2U_WeddingOrderApply,  GS2U_WeddingOrderApplyNotify,
                        GS2U_WeddingOrderModify,        GS2U_WeddingPrepareInfo, GS2U_WeddingPrepareRequest,
                        GS2U_WeddingPrepareRejectNotify};

}  // namespace

std::string kindText(int64_t kind) {
  return phrase(kind == CoupleManager::quiet ? "Yingqin_text38" : "Yingqin_text37");
}
// Just the minutes are padded, so five past eight comes out as 8 and 05.
std::string timeText(int64_t time) {
  const timer::Date date = timer::localDate(double(time));
  return phrase("Yingqin_text105", date.month, date.day, date.hour, twoDigits(date.min));
}
// Stays true through the grace time after the beginning, so a late couple can still start their
// wedding.
bool isBooked() { return double(endOfBooking()) >= timer::time(); }

void openWeddingKinds(Callback<> back) {
  // An existing booking is shown instead of a new choice. Here, and when love tasks are missing,
  // the way back is taken after the box is confirmed.
  if (isBooked() && couple().m_ceremonyType) return showNotice(bookedText(), back);
  if (!LoveTaskManager::isStepDone(LoveTaskManager::steps))
    return showNotice({phrase("Yingqin_text36")}, back);
  WeddingKindPanel.Open(std::move(back));
}

// A change uses the kind of the booked wedding, whatever is passed. For a booking, kind 0 keeps
// the one chosen last.
void openWeddingTimes(BookingPurpose purpose, int64_t kind, Callback<> back) {
  state->purpose = purpose;
  if (purpose == change) {
    if (!couple().m_ceremonyType) {
      say("您还未预约过婚礼,无法改期!");
      return back();
    }
    state->kind = couple().m_ceremonyType;
  } else if (kind) {
    state->kind = kind;
  }
  // Runs when the list of taken hours is here. The booking may have changed during the wait, so it
  // is checked again, and a wedding that is due today can't be moved any more. Unless the screen
  // opens or is open already, the player goes back.
  auto shows = [purpose, back, opens = WeddingTimePanel.onceAnswered(back).then] {
    if (WeddingTimePanel.isOpen()) return;
    if (purpose == change && !couple().m_ceremonyType) say("您还未预约过婚礼,无法改期!");
    else if (isToday(couple().m_ceremonyBeginTime)) say("Yingqin_text89");
    else return opens();
    back();
  };
  send(msg::U2GS_WeddingOrderList{state->kind}, {shows, back});
}
List<Slot> slotsOf(double time) {
  // A row tells its start in seconds after midnight, so 72000 becomes 20:00 of the given day.
  const int64_t now = int64_t(timer::time()), midnight = int64_t(time) - timer::timeOfDay(time);
  List<Slot> slots;
  int64_t number = 0;
  for (const auto& row : GetGlobalSetupTextParam2("Yuyue_dianli")) {
    // Counts the rows that are skipped below too: the number is the row's position in the setup,
    // by which the server's list of taken hours is matched.
    ++number;
    if (row.size() < 3) continue;
    const auto [other, kind, start] = columns<3>(row);
    const Slot slot{number, midnight + start};
    // Leaves out hours of the other kinds and those that have passed. For today the list therefore
    // shrinks as the day goes on, and may be empty.
    if (kind == state->kind && slot.begin > now) slots.push_back(slot);
  }
  for (const msg::WeddingSlot& taken : state->taken)
    for (Slot& slot : slots)
      if (slot.number == taken.m_number && timer::isSameDate(double(slot.begin), double(taken.m_beginTime)))
        slot.isTaken = true;
  return slots;
}
void orderSlot(const Slot& slot) {
  // A change sends no kind, because it stays that of the booked wedding.
  if (state->purpose == booking) {
    state->booked.reset();  // the next notice is about this booking
    send(msg::U2GS_WeddingOrderApply{
        .m_type = state->kind, .m_beginTime = slot.begin, .m_number = slot.number});
  } else {
    send(msg::U2GS_WeddingOrderModify{slot.begin, slot.number});
  }
}

void offerStart() {
  if (!isBooked()) return say("LOVEMain_DESC161");
  // Being early brings a message but doesn't end the method: the box with the booking still
  // follows.
  if (double(couple().m_ceremonyBeginTime) > timer::time()) say("doudizhu_text");
  // The distance is checked on confirming and not before, as the player or the partner may move
  // while the box is open.
  showNotice(bookedText(), [] {
    if (isNearMatchmakerOrSays()) send(msg::U2GS_WeddingPrepareRequest{});
  });
}

}  // namespace WeddingBookingManager

namespace MarryCelebrationManager = WeddingBookingManager;  // its name outside the layer
MODULE(
    "manager/MarryCelebrationManager", MarryCelebrationManager,
    knownAs("openMarryOrderCelebrationPanel", openWeddingKinds))

}  // namespace layer
