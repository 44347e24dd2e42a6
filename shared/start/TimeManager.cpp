#include "shared/start/TimeManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/TemporaryValue.h"
#include "core/arrival.h"
#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "host/Texts.h"
#include "screens/RedrawEvent.h"
#include "shared/player/ServerValueManager.h"

namespace layer {
namespace TimeManager {
namespace {

constexpr std::string_view everyFifth[] = {"GuideManager.UpdataOpenFunShow"};
constexpr std::string_view everySecond[] = {
    "GeniusSkillManager.CheckSkillPanelExceptionShow",
    "GeniusSkillManager.CheckSkillRotate",
    "VipManager.SecondUpdate",
    "AccomplishmentManager.ShowAccomplishAchieve",
    "TreasureHuntManager.TimeUpdate",
    "HolyArmorManager.RequestAAAA",
};
// FindWayManager counts how long the player stands still, without the time that the phone sleeps.
constexpr std::string_view everySecondOfPlay[] = {"FindWayManager.secondUpdate"};
constexpr std::string_view everyMinute[] = {"AntiAddictionSysManager.Update"};

// A tick runs at most once a frame. If a frame took longer than a period, the rest is dropped or, with
// `catchesUp`, counts for the next frames.
struct Tick {
  double period;
  std::span<const std::string_view> receivers;
  bool catchesUp;
  double gathered = 0;
};
struct Day {
  int64_t ofCalendar = 0, ofServer = 0;
  // If one of these two changes, ofServer may change without a new day: a login tells when the server opened,
  // and the server's time replaces that of the device.
  int64_t opened = 0;
  bool isOfServer = false;
  int64_t minute = 0;  // since 1970
};
struct State {
  std::optional<Day> today;
  Tick ticks[3] = {{0.2, everyFifth, false}, {1, everySecond, true}, {1, everySecondOfPlay, false}};
};
const RedrawEvent day{newDay, RedrawEvent::asOpened};
// Activities begin and end on a minute, and "5 minutes ago" lasts for one.
constexpr std::string_view newMinute = "NewMinute";
const RedrawEvent minutes{newMinute, RedrawEvent::nextFrame};
ModuleState<State> state;
struct Minute {  // of the player: it counts how long they play
  Tick tick{60, everyMinute, true};
};
AccountState<Minute> minute;

void advanceTick(Tick& tick, double frameTime) {
  tick.gathered += frameTime;
  if (tick.gathered < tick.period) return;
  tick.gathered = tick.catchesUp ? tick.gathered - tick.period : 0;
  for (auto receiver : tick.receivers) callFeature(receiver);
}
void update(double frameTime) {
  const Day today{
      timer::daysBetween(0, timer::time()), timer::daysSinceOpening(),
      ServerValueManager::info().serverOpenedAt, timer::isServerTimeKnown(), math::floor(timer::time() / 60)};
  Day before = std::exchange(state->today, today).value_or(today);
  if (before.isOfServer != today.isOfServer) before = today;
  const bool isMidnight = before.ofCalendar != today.ofCalendar;
  if (isMidnight) message::handleKeptArrivals(), AnyModuleState::renewDay();
  if (isMidnight || (before.ofServer != today.ofServer && before.opened == today.opened))
    eventHub::emit(newDay);
  if (before.minute != today.minute) eventHub::emit(newMinute);
  for (Tick& tick : state->ticks) advanceTick(tick, frameTime);
  advanceTick(minute->tick, frameTime);
}

constexpr int64_t serverLag = 10;  // seconds after midnight that the server is given to begin its day
AccountState<std::map<std::string, Callback<>, std::less<>>> waitingCalls;  // for the next day, by their tags
void runIn(int64_t seconds, std::string_view tag, Callback<> call) {
  waitingCalls->insert_or_assign(std::string(tag), std::move(call));
  const auto run = [tag = std::string(tag)] {
    if (const auto call = waitingCalls->extract(tag)) call.mapped()();
  };
  timer::cancelDelay(tag);
  timer::delay(static_cast<double>(seconds), run, tag);
}

// The server's day may begin later than that of the device's calendar, or at another hour.
AccountState<bool> dayHasBegun;
bool isTellingNewDay = false;  // while newDay runs as the server has told its new day
const EventHandler begins{serverDayBegins, [] { *dayHasBegun = true; }};
const EventHandler settled{ServerValueManager::settled, [] {
                             if (!std::exchange(*dayHasBegun, false)) return;
                             for (const auto& [tag, call] : std::map(*waitingCalls)) runIn(0, tag, call);
                             const TemporaryValue now(isTellingNewDay, true);
                             eventHub::emit(newDay);
                           }};

void onLoad() { timer::setTick(update); }

}  // namespace

void atMidnight(std::string_view tag, Callback<> call) {
  runIn(timer::secondsToMidnight() + serverLag, tag, std::move(call));
}
void askEachDay(std::string_view tag, Callback<> call) {
  const int64_t now = timer::timeOfDay();
  if (isTellingNewDay) runIn(0, tag, std::move(call));
  else if (now < serverLag) runIn(serverLag - now, tag, std::move(call));
  else atMidnight(tag, std::move(call));
}

using ScriptCallHost::phrase;

namespace {
struct Parts {  // hours, and the minutes of what is left of one
  explicit Parts(double seconds)
      : hours(math::floor(seconds / 3600)),
        rest(seconds - static_cast<double>(hours) * 3600),
        minutes(math::ceil(rest / 60)) {}
  bool showsMinutes() const { return minutes > 0 && minutes < 60; }

  int64_t hours;
  double rest;
  int64_t minutes;
};
}  // namespace

std::string timeInWords(double seconds, bool showMinutes, bool mmssBelowAnHour) {
  Parts time(std::max(seconds, 0.0));
  if (time.hours >= 1 && time.hours < 48) {
    if (showMinutes && time.showsMinutes()) return phrase("VipMain_Desc9", time.hours, time.minutes);
    int64_t hours = math::ceil(seconds / 3600);
    if (hours < 48) return phrase("VipMain_Desc27", hours);
  }
  if (time.hours >= 1) return phrase("VipMain_Desc8", math::ceil(seconds / 86400));
  if (mmssBelowAnHour) return durationText("mm:SS", seconds);
  if (time.rest < 60) return phrase("VipMain_Desc36", "<1");
  return phrase("VipMain_Desc36", time.minutes);
}

std::string waitingTimeText(double seconds) {
  seconds = std::ceil(std::max(seconds, 0.0));
  Parts time(seconds);
  if (time.hours >= 48) return phrase("VipMain_Desc8", math::ceil(seconds / 86400));
  if (time.hours >= 1)
    return time.showsMinutes() ? phrase("VipMain_Desc9", time.hours, time.minutes)
                               : phrase("VipMain_Desc27", time.hours);
  auto left = splitDuration(seconds);
  return left.minutes > 0 ? phrase("SHJDText126", left.minutes, left.seconds)
                          : phrase("SHJDText127", left.seconds);
}

}  // namespace TimeManager

MODULE("manager/TimeManager", TimeManager, onLoad)

}  // namespace layer
