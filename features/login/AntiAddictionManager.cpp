/*
 * Decides whether a minor may log in, go on playing or pay, and sends them back to the login when
 * they may not. The server's messages fill the limits in the account's state; between them,
 * countMinute(), countPayment() and the new day keep the counters current. A check first stores
 * the action in the state, then either runs it through letThrough() or shows a dialog that leaves
 * it held. Forced departures go through returnToLoginIn(), whose timer and buttons all end in
 * leave().
 */
#include "features/login/AntiAddictionManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "host/GameConfigManager.h"
#include "host/GameStates.h"
#include "host/PlatformInterface.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/AntiAddictionManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/onceLoaded.h"
#include "shared/notices/say.h"
#include "shared/start/TimeManager.h"

namespace layer {
namespace AntiAddictionManager {
namespace {

using ScriptCallHost::phrase;
using ServerSwitchManager::activityIsOpen;

constexpr std::string_view ageKey = "AnitiAddictionSys_Age";
constexpr int64_t adultAge = 18;

struct State {
  std::optional<int64_t> age;
  Limits limits;
  std::set<int64_t> loginSwitches;
  Callback<> waiting;    // the action about which loginUnlessBarred() or payUnlessBarred() decides
  Subscription leaving;  // counts down until the player is sent back to the login
};
AccountState<State> state;

// Empties the held action before running it, so an action that starts another check can store its
// own without losing it afterwards. The result false means "not barred" to the callers.
bool letThrough() {
  std::exchange(state->waiting, {})();
  return false;
}

const MainMenuEntry entry{
    {.name = "Btn_AntiAddiction",
     .gate = {.switchId = showsEntry},
     .press = openScreen,
     .textKey = "Fcm_text20"}};

// Reminders

void leave() {
  state->leaving.end();
  forgetHeldAction();
  returnToLogin();
}

// The button has no action here because returnToLoginIn() gives it one. The result true lets the
// login check return it directly as "barred".
bool forceOut(std::string content) {
  returnToLoginIn(
      ScriptCallHost::GetGlobalSetupParam("Fcm_time", 10),
      {.title = phrase("Fcm_text1"),
       .content = std::move(content),
       .buttons = {{phrase("Fcm_text29"), {}, "Atlas00/H00_btn_da02"}}});
  return true;
}

// The payment is not run by either answer: one button drops it, the other drops it and returns to
// the login.
bool refusePayment(std::string content) {
  CommonNotice::confirm(
      {.title = phrase("Fcm_text1"),
       .content = std::move(content),
       .buttons = noOrYes("Fcm_text2", "Fcm_text3", leave, forgetHeldAction)});
  return true;
}

// The server

void GS2U_game_fcm_info(const msg::GS2U_game_fcm_info& info) {
  Limits& limits = state->limits;
  // Replaces everything at once, including minutes and payments counted here since the last
  // message, so the server's figures win. The age groups start empty and are filled below.
  limits = {
      info.m_monthly_recharge,
      info.m_useTime,
      info.m_maxTime,
      info.m_dailyLoginLimit.m_key,
      info.m_dailyLoginLimit.m_value,
      info.m_timeLimit.m_key,
      info.m_timeLimit.m_value,
      {}};
  for (const auto& age : info.m_rechargeList) limits.ages.push_back({age.m_key, age.m_value1, age.m_value2});
  // ownAgeGroup() takes the first group that fits and payUnlessBarred() compares with groups 0 to
  // 2, so both need ascending ages.
  std::ranges::stable_sort(limits.ages, {}, &Limits::AgeGroup::m_age);
  state->loginSwitches.clear();
  for (const auto& entry : info.m_funcswitch)
    if (entry.m_value == 1) state->loginSwitches.insert(entry.m_key);
}

// Being sent out comes before being told. If the time is used up but the switch endsByTime is off,
// the player still gets the reminder, provided tellsTime is on; the curfew works alike.
void GS2U_game_fcm_notice(const msg::GS2U_game_fcm_notice& notice) {
  enum About : int64_t { playingTime = 1, curfew };
  if (isGrownUp()) return;
  Limits& limits = state->limits;
  limits.useTime = notice.m_useTime;
  limits.maxTime = notice.m_maxTime;
  if (notice.m_type == playingTime) {
    if (isTimeUsedUp() && activityIsOpen(endsByTime))
      forceOut(phrase("Fcm_text14", minutesText(limits.useTime), minutesText(limits.maxTime)));
    else if (activityIsOpen(tellsTime))
      say(knowsAge() ? "Fcm_text12" : "Fcm_text11", limits.useTime, minutesText(limits.maxTime));
  } else if (notice.m_type == curfew) {
    if (isCurfew() && activityIsOpen(endsByCurfew)) forceOut(phrase("Fcm_text15", curfewText()));
    else if (activityIsOpen(tellsCurfew)) say("Fcm_text13", curfewText());
  }
}

const Handlers handlers{GS2U_game_fcm_info, GS2U_game_fcm_notice};

const EventHandler newDay{TimeManager::serverDayBegins, [] {
                            state->limits.useTime = 0;
                            // The server's day may begin some hours before or after midnight here.
                            constexpr double halfADay = 43200;
                            // Twelve hours more lands within the day that begins, on either side
                            // of midnight. If it begins at 20:00 on the 31st, the sum is 08:00 on
                            // the 1st and the month starts anew; without the shift, the date would
                            // still be the 31st.
                            if (timer::localDate(timer::time() + halfADay).day == 1)
                              state->limits.monthRecharge = 0;
                          }};

void reg() { handlers.reg(); }
void countMinute() { ++state->limits.useTime; }  // TimeManager calls it once a minute

}  // namespace

// The action has to be stored before the checks, since letThrough() runs whatever is held. These
// checks use the switches from the server's limits message instead of activityIsOpen().
bool loginUnlessBarred(Callback<> login) {
  constexpr int64_t listedAs = 80;  // m_funcswitch has these switches with numbers that are 80 higher
  state->waiting = std::move(login);
  if (isGrownUp()) return letThrough();
  // For example, limitsLoginByTime is 428, so the set is searched for 508.
  if (state->loginSwitches.contains(limitsLoginByTime + listedAs) && isTimeUsedUp())
    return forceOut(phrase("Fcm_text4", minutesText(state->limits.maxTime)));
  if (state->loginSwitches.contains(limitsLoginByCurfew + listedAs) && isCurfew())
    return forceOut(phrase("Fcm_text5", curfewText()));
  return letThrough();
}

// Suppose the groups end at 8, 16 and 18. A player of 7 is refused outright, one of 12 is held to
// the second group's amounts and reads the younger text, and one of 17 is held to the third
// group's and reads the older text.
bool payUnlessBarred(int64_t amount, Callback<> pay) {
  state->waiting = std::move(pay);
  if (!activityIsOpen(limitsPayment) || isGrownUp()) return letThrough();
  const auto& ages = state->limits.ages;
  int64_t age = playersAge();
  // Fewer than three groups, as before the server has told the limits, also means refusal. So does
  // an unknown age, which is 0 and lies below a first group of 8.
  if (ages.size() < 3 || age < ages[0].m_age) return refusePayment(phrase("Fcm_text6"));

  auto own = ownAgeGroup();
  auto refuse = [&](std::string_view younger, std::string_view older, int64_t most) {
    return refusePayment(phrase(age < ages[1].m_age ? younger : older, most));
  };
  if (age < ages[2].m_age) {
    // The month is checked first, so a payment that breaks both limits is explained by the monthly
    // one.
    if (isTooMuchThisMonth(amount)) return refuse("Fcm_text7", "Fcm_text8", own.m_maxMonthNum);
    if (isTooMuchAtOnce(amount)) return refuse("Fcm_text9", "Fcm_text10", own.m_maxOnceNum);
  }
  return letThrough();
}

void countPayment(int64_t amount) {
  state->limits.monthRecharge = math::sum(state->limits.monthRecharge, amount);
}

void forgetHeldAction() { state->waiting = nullptr; }

void returnToLogin() {
  eventHub::emit("SetReloginInitTAG", true);
  if (GameConfigManager::loginType() == LOGIN_TYPE::SDK) PlatformInterface::GameToPlatformLogout();
  else GameStates::BackToLogin();
}

// Whatever actions the caller gave the buttons are replaced by leave(), so pressing one only
// shortens the wait.
void returnToLoginIn(int64_t seconds, ConfirmQuestion why) {
  why.countdown = seconds;
  why.countdownIsOnButton = true;
  for (auto& button : why.buttons) button.press = leave;
  onceLoaded([seconds, why = std::move(why)] {
    constexpr std::string_view tag = "AntiAddiction_Leave";
    // leave() ends this subscription, which cancels the timer. A button pressed early therefore
    // doesn't lead to a second return when the time is up.
    state->leaving = Subscription([=] { timer::cancelDelay(tag); });
    timer::delay(static_cast<double>(seconds), leave, tag);
    CommonNotice::confirm(why);
  });
}

void openScreen() { AntiAddictionPanel.Open(); }

// The stored age is read once and then kept in the account's state until forgetPlayer() clears it.
int64_t playersAge() {
  if (!state->age) state->age = PlayerPrefs::GetInt(ageKey, adultAge);
  return *state->age;
}

// Does nothing for players who log in through the SDK. The state has to change before tellAge(),
// which sends what playersAge() returns.
void setAge(int64_t age) {
  if (GameConfigManager::loginType() == LOGIN_TYPE::SDK) return;
  state->age = age;
  PlayerPrefs::SetInt(ageKey, age);
  PlayerPrefs::Save();
  eventHub::emit("RefreshAntiAddictionBtn");
  tellAge();
  say("设置年龄成功！当前年龄：{0}", age);
}

bool knowsAge() { return playersAge() > 0; }
bool isGrownUp() { return playersAge() >= adultAge; }
void tellAge() { send(msg::U2GS_game_fcm_state{.m_flag = playersAge()}); }
void forgetPlayer() { *state = {}; }

const Limits& limits() { return state->limits; }

// A group's age is its upper bound and doesn't belong to it: with groups 8, 16 and 18, a player of
// 16 gets the group of 18. Anyone older than all bounds gets the last group.
Limits::AgeGroup ownAgeGroup() {
  for (const auto& group : state->limits.ages)
    if (playersAge() < group.m_age) return group;
  return state->limits.ages.empty() ? Limits::AgeGroup() : state->limits.ages.back();
}

bool isCurfew() {
  auto [begin, end] = std::pair(state->limits.curfewBegin, state->limits.curfewEnd);
  int64_t now = timer::timeOfDay();
  // A curfew that ends no later than it begins runs over midnight. From 22:00 to 8:00 that is
  // 79200 to 28800: 23:00 (82800) and 7:00 (25200) are inside, 12:00 (43200) is outside. The end
  // itself is free again, and equal times mean the whole day.
  return end <= begin ? now >= begin || now < end : begin <= now && now < end;
}

// Both values are 0 until the server tells them; the first condition keeps that from counting as
// used up.
bool isTimeUsedUp() { return state->limits.useTime > 0 && state->limits.useTime >= state->limits.maxTime; }
// Reaching the limit exactly is allowed: with 150 paid and a limit of 200, a payment of 50 passes
// and 51 doesn't.
bool isTooMuchThisMonth(int64_t amount) {
  return state->limits.monthRecharge + amount > ownAgeGroup().m_maxMonthNum;
}
bool isTooMuchAtOnce(int64_t amount) { return amount > ownAgeGroup().m_maxOnceNum; }

// Chooses the wording by the same comparison as isCurfew(), so a curfew over midnight gets a text
// of its own.
std::string curfewText() {
  auto [begin, end] = std::pair(state->limits.curfewBegin, state->limits.curfewEnd);
  return phrase(
      end <= begin ? "Fcm_text17" : "Fcm_text16", timer::hoursMinutes(begin), timer::hoursMinutes(end));
}

std::string minutesText(int64_t minutes) { return phrase("VipMain_Desc36", minutes); }

namespace byName {
// Takes plain strings in place of a ConfirmQuestion, for callers that come through the module's
// table below.
static void ReturnLoginAfter(int64_t seconds, std::string title, std::string content, std::string button) {
  returnToLoginIn(
      seconds, {.title = std::move(title),
                .content = std::move(content),
                .buttons = {{std::move(button), {}, "Atlas00/H00_btn_da03"}}});
}
}  // namespace byName
}  // namespace AntiAddictionManager

namespace AntiAddictionSysManager = AntiAddictionManager;  // its name outside the layer
MODULE(
    "ui/AntiAddictionSysPanel/AntiAddictionSysManager", AntiAddictionSysManager, reg,
    knownAs("Update", countMinute), knownAs("LoginRemind", loginUnlessBarred),
    knownAs("RechargeRemind", payUnlessBarred), setAge, knownAs("ClearData", forgetPlayer),
    knownAs("OpenMainPanel", openScreen), byName::ReturnLoginAfter)

}  // namespace layer
