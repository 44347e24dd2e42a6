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

struct NextDay {        // of the war
  int64_t weekday = 0;  // 1 Monday to 7 Sunday
  bool isFar = false;   // more than seven days ahead
};
NextDay nextDay();
// The weekdays with a war, 1 to 7, in the week of the given day. Days are counted since servers
// merged; without one it is this week.
List<int64_t> warWeekdays(std::optional<int64_t> mergedDay = {});
// The weekdays of another activity. Once servers are joined, it doesn't run on days with a war.
List<int64_t> weekdaysBeside(int64_t functionId, int64_t mergedDay);

// The battle for the city that the player's guild holds or attacks.
void askWar();
bool isFought();  // it is the hour of battles, and the guild takes part in one
void enterCity();
int64_t nextTarget();  // the monster id of a gate that still stands, else of a pillar; 0: there is none

void askUnlessKnown();  // asks how the war stands, unless that is known for the player's present guild

// What a city yields is auctioned among the members of the guild that holds it. Cities of one level are a
// group, whose auction opens at the same time.
void announceBids(double seconds, int64_t group);  // that auction opens in `seconds`
bool bidsAreRed();                                 // it is open, and the player hasn't looked at it yet
void markBidsSeen();

inline const Screen<> DragonCityCountdownPanel{
    .path = "ui/KingOfDragonCity/KingOfDragonCityBattleCountdownPanel", .chain = 320, .layer = 2};

}  // namespace layer::DragonCityManager
