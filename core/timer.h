#pragma once
#include <cstdint>
#include <string_view>

#include "core/Function.h"

// What time it is on the server, and what runs later. Times are seconds since 1970, UTC. Days, weekdays and
// times of day are those of the device's time zone.
namespace layer::timer {

double time();
bool isOfServer();  // else nobody has told the server's time yet, and the device's own has to do
void set_cur_ser_time(double now);  // the host tells the server's time; the same value again changes nothing
void seclocal();                    // the device may have changed its time zone
void update(double frameTime);      // once a frame

// Runs it once after so many seconds of play; they don't pass while the app is suspended. With a tag it can
// be cancelled, and no other of that tag is taken while it waits. When the player leaves, so does what waits.
void delay(double seconds, Function<void()> call, std::string_view tag = {});
void cancelDelay(std::string_view tag);

// Runs it once today at that second of the day, unless that has passed.
void callAt(int64_t secondOfDay, Function<void()> call, std::string_view tag = {});
void cancelCallAt(std::string_view tag);
bool hasCallAt(std::string_view tag);
void forget();  // of all these

// The calendar, now or at another time.
struct Date {
  int64_t year = 0, month = 0, day = 0, hour = 0, min = 0, sec = 0;
  bool operator==(const Date&) const = default;
};
Date localDate(double time = timer::time());
double timeOf(const Date& local);  // months, days and times may run over: day 0 ends the month before
int64_t timeOfDay(double time = timer::time());  // the second of the day
int64_t dayOfWeek(double time = timer::time());  // 1 Monday to 7 Sunday
bool isSameDate(double a, double b);
int64_t daysBetween(double from, double to);  // the midnights between them
int64_t secondsToMidnight();
int64_t daysInMonth(int64_t year, int64_t month);  // 0 when there is no such month

// Days since the server opened, and since servers merged; the first is 1. They change at the hour of the
// event.
int64_t daysSinceOpening();
int64_t daysSinceMerger();
double secondsSinceOpening();  // a day more than the seconds since the server opened

// What modules above this one give it when they load.
struct ServerTimes {
  int64_t opened = 0, merged = 0;
};
void setServerTimes(ServerTimes (*source)());
void setTick(void (*tick)(double frameTime));

}  // namespace layer::timer
