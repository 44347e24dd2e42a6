#include "core/timer.h"

#include <chrono>
#include <unordered_map>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "core/Trail.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Clock.h"
#include "host/GameSceneManager.h"
#include "host/Memory.h"

namespace layer {
namespace timer {
namespace {

// Calls that wait, sorted by when they run: after a pause many may be due at once.
class Waiting {
 public:
  explicit Waiting(const char* kind) : kind_(kind) {}

  bool empty() const { return calls_.empty(); }
  void clear() {
    for (Call& call : calls_) call = {};
  }
  bool holds(std::string_view tag) { return find(tag); }
  void add(double at, Function<void()> run, std::string_view tag) {
    calls_.push_back({at, std::move(run), std::string(tag)});
    if (running_) return;
    const auto last = calls_.end() - 1;
    std::rotate(std::ranges::upper_bound(calls_.begin(), last, at, {}, &Call::at), last, calls_.end());
  }
  void cancel(std::string_view tag) {
    Call* call = find(tag);
    if (!call) return;
    if (running_) *call = {};
    else calls_.erase(calls_.begin() + (call - calls_.data()));
  }

  // Runs the calls that are due. They may add and cancel calls; what they add runs in the next frame at the
  // earliest.
  template <class IsDue>
  void run(IsDue isDue) {
    running_ = true;
    const size_t count = calls_.size();
    for (size_t i = 0; i < std::min(count, calls_.size()); ++i) {
      if (!calls_[i].run || !isDue(calls_[i].at)) continue;
      Call call = std::exchange(calls_[i], {});
      Trail trail(kind_, call.tag);
      try {
        call.run();
      } catch (...) {
        printError(currentFailure());
      }
    }
    const bool hasMore = calls_.size() > count;
    std::erase_if(calls_, [](const Call& call) { return !call.run; });
    if (hasMore) std::ranges::stable_sort(calls_, {}, &Call::at);
    running_ = false;
  }

 private:
  struct Call {
    double at = 0;         // of a delay the seconds that are left, of callAt the second of the day
    Function<void()> run;  // empty once it has run or was cancelled
    std::string tag;
  };
  Call* find(std::string_view tag) {
    if (tag.empty()) return nullptr;
    auto found =
        std::find_if(calls_.begin(), calls_.end(), [&](const Call& call) { return call.tag == tag; });
    return found == calls_.end() ? nullptr : &*found;
  }

  const char* kind_;
  std::vector<Call> calls_;
  bool running_ = false;
};

struct State {
  double clock = 0;     // 0: not known yet
  double hostTime = 0;  // the latest time that the host has told
  Waiting delays{"delay"}, ofDay{"call of the day"};
  double sincePush = 0;
  void (*tick)(double) = nullptr;
  ServerTimes (*serverTimes)() = [] { return ServerTimes(); };
  // How far local time is ahead of UTC, in seconds, for each quarter of an hour since 1970 that was asked
  // for.
  std::unordered_map<int64_t, int64_t> offsets;
};
ModuleState<State> state;

// Calls that wait were meant for the player who leaves.
struct Player {
  Subscription leaves{[] {
    state->delays.clear();
    state->ofDay.clear();
  }};
};
AccountState<Player> player;

constexpr int64_t day = 86400, latestTime = 253'402'000'000;  // in the year 9999
using Seconds = std::chrono::sys_seconds;

// Local times are handled as if they were UTC. Where clocks change, they do so at a full quarter of an hour.
int64_t offsetAt(int64_t time) {
  constexpr size_t most = 1000;
  if (state->offsets.size() > most) state->offsets.clear();
  auto known = state->offsets.find(time / 900);
  if (known == state->offsets.end()) known = state->offsets.emplace(time / 900, Clock::UtcOffset(time)).first;
  return known->second;
}
Seconds localTime(double time) {
  int64_t whole = std::clamp<int64_t>(math::floor(time), 0, latestTime);
  return Seconds(std::chrono::seconds(whole + offsetAt(whole)));
}
auto dayOf(double time) { return std::chrono::floor<std::chrono::days>(localTime(time)); }

int64_t daysSince(int64_t event) { return math::floor((time() - static_cast<double>(event)) / day) + 1; }

}  // namespace

double time() { return state->clock; }
bool isServerTimeKnown() { return state->hostTime != 0; }

void set_cur_ser_time(double now) {
  if (now != state->hostTime) state->clock = std::min<double>(std::max(0.0, now), latestTime);
  state->hostTime = now;
}

void seclocal() { state->offsets.clear(); }

void update(double frameTime) {
  // After a frame time of NaN the clock would stand still for good.
  if (!(frameTime >= 0 && frameTime < latestTime)) return;
  if (state->clock == 0) state->clock = std::floor(Clock::Now());
  state->clock += frameTime;
  message::update(frameTime);
  const bool mapIsThere = !GameSceneManager::IsLoading();  // until then no call runs, but time goes on
  if (!state->delays.empty())
    state->delays.run([=](double& left) {
      if (left <= 0 && mapIsThere) return true;
      left -= frameTime;
      return false;
    });
  if (mapIsThere && !state->ofDay.empty())
    state->ofDay.run([now = timeOfDay()](double at) { return at <= now; });
  state->sincePush += frameTime;
  if (state->sincePush > 1) {
    state->sincePush = 0;
    callFeature("PopupManager.CheckPush");
  }
  if (state->tick) state->tick(frameTime);
}

void delay(double seconds, Function<void()> call, std::string_view tag) {
  if (!call) return;
  if (state->delays.holds(tag)) return printError("error:add Delay func failed, funcTag is aready Exits.");
  state->delays.add(seconds, std::move(call), tag);
}
void cancelDelay(std::string_view tag) { state->delays.cancel(tag); }

void callAt(int64_t secondOfDay, Function<void()> call, std::string_view tag) {
  if (!call || secondOfDay < timeOfDay()) return;
  if (state->ofDay.holds(tag)) return printError(str("error:add timefunc failed, is aready Exits: ", tag));
  state->ofDay.add(static_cast<double>(secondOfDay), std::move(call), tag);
}
void cancelCallAt(std::string_view tag) { state->ofDay.cancel(tag); }
bool hasCallAt(std::string_view tag) { return state->ofDay.holds(tag); }
void forget() { state->ofDay.clear(); }

Date localDate(double time) {
  if (time < 0) return {};
  std::chrono::year_month_day date(dayOf(time));
  int64_t second = timeOfDay(time);
  return {
      .year = int(date.year()),
      .month = unsigned(date.month()),
      .day = unsigned(date.day()),
      .hour = second / 3600,
      .min = second / 60 % 60,
      .sec = second % 60};
}
double timeOf(const Date& local) {
  using namespace std::chrono;
  const sys_days month = (year(int(local.year)) / January + months(local.month - 1)) / 1;
  const int64_t asUtc = month.time_since_epoch().count() * timer::day + (local.day - 1) * timer::day +
                        local.hour * 3600 + local.min * 60 + local.sec;
  return double(asUtc - offsetAt(asUtc - offsetAt(asUtc)));
}
int64_t timeOfDay(double time) { return (localTime(time) - dayOf(time)).count(); }
int64_t dayOfWeek(double time) { return std::chrono::weekday(dayOf(time)).iso_encoding(); }
bool isSameDate(double a, double b) { return dayOf(a) == dayOf(b); }
int64_t daysBetween(double from, double to) { return (dayOf(to) - dayOf(from)).count(); }

int64_t secondsToMidnight() {
  int64_t now = math::floor(time());
  int64_t midnight = now + day - timeOfDay();
  return midnight + offsetAt(now) - offsetAt(midnight) - now;  // summer time may begin or end today
}

int64_t daysInMonth(int64_t year, int64_t month) {
  if (month < 1 || month > 12) return 0;
  using namespace std::chrono;
  return unsigned((std::chrono::year(int(year)) / int(month) / last).day());
}

int64_t daysSinceOpening() { return daysSince(state->serverTimes().opened); }
int64_t daysSinceMerger() {
  int64_t merged = state->serverTimes().merged;
  return merged ? daysSince(merged) : 0;
}
double secondsSinceOpening() { return time() - static_cast<double>(state->serverTimes().opened) + day; }

void setServerTimes(ServerTimes (*source)()) { state->serverTimes = source; }
void setTick(void (*tick)(double)) { state->tick = tick; }

namespace {
std::string call_collect() { return str(host::ReleaseMemory()); }
}  // namespace

}  // namespace timer

MODULE("core/timer", timer, update, set_cur_ser_time, seclocal, call_collect)

}  // namespace layer
