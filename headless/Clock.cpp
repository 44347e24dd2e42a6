#include "headless/Clock.h"

#include <chrono>
#include <cstdlib>
#include <ctime>

namespace headless::clock {
namespace {
std::optional<double> fixed;
const char* const given = std::getenv("TZ");
const std::string machineZone = given ? given : "";
}  // namespace

void set(double now) { fixed = now; }
void setZone(std::string_view zone) {
  setenv("TZ", std::string(zone).c_str(), 1);
  tzset();
}
void reset() {
  fixed.reset();
  given ? setZone(machineZone) : (unsetenv("TZ"), tzset());
}

}  // namespace headless::clock

namespace Clock {

double Now() {
  if (headless::clock::fixed) return *headless::clock::fixed;
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

int64_t UtcOffset(int64_t time) {
  std::time_t then = time;
  std::tm local{};
  return localtime_r(&then, &local) ? local.tm_gmtoff : 0;
}

}  // namespace Clock
