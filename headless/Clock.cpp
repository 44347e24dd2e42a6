/*
 * Tells the program the time, in seconds since the epoch: a fixed time once one is set, otherwise
 * the system clock. The zone is set for the whole process, through its environment.
 */
#include "headless/Clock.h"

#include <chrono>
#include <cstdlib>
#include <ctime>

#include "host/Clock.h"

namespace layer {
namespace headless::clock {
namespace {
std::optional<double> fixedTime;
const char* const givenZone = std::getenv("TZ");
// A copy, since changing TZ later may overwrite what getenv pointed to.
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

}  // namespace Clock

}  // namespace layer
