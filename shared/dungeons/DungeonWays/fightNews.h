#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "config/Chains.h"
#include "screens/Screen.h"

// What the host tells of the fight, and what VIP levels add to the experience that it gives.
namespace layer::DungeonWays {

// The host calls these (host/calls.md). Each raises an event; DungeonWays.h names all but that of
// tellTotalExp().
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

// A line on the screen of a story dungeon that tells how to gain more experience: by renewing a VIP level
// that has run out, by a higher one, or else by a privilege. Pressing it leads there, if `press` is set.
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
