#pragma once
#include <cstdint>
#include <optional>

#include "core/List.h"
#include "screens/Screen.h"
#include "shared/screens/gates.h"

// The war for the dragon cities, which guilds of all servers fight: by day they declare war on a city, in the
// evening those who hold and those who attack one meet there.
namespace layer::DragonCityManager {

inline constexpr Gate gate{.functionId = 283, .switchId = 227};

struct NextDay {
  int64_t week = 0;    // 1 Monday to 7 Sunday
  bool isFar = false;  // more than seven days ahead
};
NextDay nextDay();
// The weekdays of the war in the week of a day, which is counted since servers merged; without one in this
// week.
List<int64_t> warWeekdays(std::optional<int64_t> mergedDay = {});
// Those of another activity, which leaves the days of this war to it once servers are joined.
List<int64_t> weekdaysBeside(int64_t functionId, int64_t mergedDay);

// The battle for the city of the player's guild.
void askWar();
bool isFought();
void enterCity();
int64_t nextTarget();  // a gate that still stands, else a pillar; 0 without any

void askUnlessKnown();  // asks for the war, unless that of the player's guild is known

// What a city yields is auctioned to the guild that holds it, in a round of its own.
void announceBids(double seconds, int64_t group);  // it opens so many seconds from now
bool bidsAreRed();                                 // it is open, until the player has looked
void markBidsSeen();

inline const Screen<> DragonCityCountdownPanel{
    .path = "ui/KingOfDragonCity/KingOfDragonCityBattleCountdownPanel", .chain = 320, .layer = 2};

}  // namespace layer::DragonCityManager
