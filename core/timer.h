#pragma once
#include <cstdint>
#include <string_view>

#include "core/Function.h"

// The server's time, and calls that run later. Times are seconds since 1970, UTC. Days, weekdays and times of
// day are those of the device's time zone.
namespace layer::timer {

double time();  // now
// False: the server hasn't told its time yet, and time() is that of the device.
bool isServerTimeKnown();
void set_cur_ser_time(double now);  // the host tells the server's time; the same one again changes nothing
void seclocal();                    // the host: the device may have changed its time zone
void update(double frameTime);      // once a frame

// Runs the call once after `seconds`. What comes due while the app is suspended runs right afterwards. A call
// that is due while a map loads runs once the map is there. A tag serves to cancel it; as long as one waits,
// another with the same tag is refused. When the player logs out, waiting calls are dropped.
void delay(double seconds, Function<void()> call, std::string_view tag = {});
void cancelDelay(std::string_view tag);

// Runs the call once today at that second of the day. If that has passed already, it never runs.
void callAt(int64_t secondOfDay, Function<void()> call, std::string_view tag = {});
void cancelCallAt(std::string_view tag);
bool hasCallAt(std::string_view tag);
void forget();  // drops all calls of callAt

// The calendar, in the device's time zone.
struct Date {
  int64_t year = 0, month = 0, day = 0, hour = 0, min = 0, sec = 0;
  bool operator==(const Date&) const = default;
};
Date localDate(double time = timer::time());
double timeOf(const Date& local);  // numbers may run over: day 0 is the last of the month before
int64_t timeOfDay(double time = timer::time());  // the second of the day
int64_t dayOfWeek(double time = timer::time());  // 1 Monday to 7 Sunday
bool isSameDate(double a, double b);
int64_t daysBetween(double from, double to);  // how many midnights lie between them
int64_t secondsToMidnight();
int64_t daysInMonth(int64_t year, int64_t month);  // 0: there is no such month

// The day since the server opened, or since servers were merged into this one; the first is day 1. The next
// one begins at the same time of day as that event, not at midnight. 0: they weren't merged.
int64_t daysSinceOpening();
int64_t daysSinceMerger();
double secondsSinceOpening();  // one day more, as days count from 1

// Modules above core/ give these as they load.
struct ServerTimes {
  int64_t opened = 0, merged = 0;
};
void setServerTimes(ServerTimes (*source)());
void setTick(void (*tick)(double frameTime));

}  // namespace layer::timer
