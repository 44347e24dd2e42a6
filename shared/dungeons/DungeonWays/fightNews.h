#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "config/Chains.h"
#include "screens/Screen.h"

// What the host tells of the fight, and what VIP levels add to the experience that it gives.
namespace layer::DungeonWays {

// The host calls these (host/calls.md); each raises an event of DungeonWays.h.
void tellInspired();
void tellInspireBought(int64_t playerId, int64_t errorCode);
void tellAllInspired(int64_t errorCode);
void tellExpPotionUsed();
void tellKills(int64_t count);
void tellExpOfKills(int64_t exp);
void tellTotalExp(int64_t exp);

void openInspire();  // stays closed while inspiration is bought by itself (InspireManager::startAutoInspire)
void openGuidedInspire();
void openAssistInspire();

// A line on the screen of a story dungeon: the experience that the player's VIP level adds, or that the next
// one would. Pressing it leads to where they can change that, if `press` is set.
struct VipLine {
  std::string text;
  Callback<> press = {};
};
std::optional<VipLine> vipLine();
// The experience that a VIP function adds, or would add on a higher level, as a dungeon's screen tells it, or
// with `isSettle` the screen of its result.
std::string vipExpText(int64_t vipFunction, bool isSettle);
inline const Screen<> StoryInfoPanel{
    .path = "ui/FBPanel/MainLinePanel/MainLineInfoAndStarPanel",
    .chain = Chains::behindMainMenu,
    .later = true};
void openStoryInfo();

}  // namespace layer::DungeonWays
