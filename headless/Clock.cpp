#include "headless/Clock.h"

#include <chrono>
#include <cstdlib>
#include <ctime>

#include "host/Clock.h"
#include "host/ScriptHostManager.h"

namespace layer {
namespace headless::clock {
namespace {
std::optional<double> fixedTime;
const char* const givenZone = std::getenv("TZ");
const std::string machineZone = givenZone ? givenZone : "";
}  // namespace

void set(double now) { fixedTime = now; }
void setZone(std::string_view zone) {
  setenv("TZ", std::string(zone).c_str(), 1);
  tzset();
}
void reset() {
  fixedTime.reset();
  givenZone ? setZone(machineZone) : (unsetenv("TZ"), tzset());
}

}  // namespace headless::clock

namespace Clock {

double Now() {
  if (headless::clock::fixedTime) return *headless::clock::fixedTime;
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

int64_t UtcOffset(int64_t time) {
  std::time_t then = time;
  std::tm local{};
  return localtime_r(&then, &local) ? local.tm_gmtoff : 0;
}

}  // namespace Clock

int64_t ScriptCallHost::GetScriptTime(std::string_view text) {
  std::tm local{};
  if (!strptime(std::string(text).c_str(), "%Y-%m-%d %H:%M:%S", &local)) return -1;
  local.tm_isdst = -1;
  return std::mktime(&local);
}

int64_t ScriptHostManager::DayOfWeek() {
  constexpr int64_t day = 86400, thursday = 4;  // 1 January 1970 was a Thursday
  auto now = static_cast<int64_t>(std::floor(Clock::Now()));
  return ((now + Clock::UtcOffset(now)) / day + thursday) % 7;
}

}  // namespace layer
