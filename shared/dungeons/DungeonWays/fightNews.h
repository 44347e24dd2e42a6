#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "config/Chains.h"
#include "screens/Screen.h"

// What the host tells of the fight, and what VIP levels add to its experience.
namespace layer::DungeonWays {

void tellInspired();
void tellInspireBought(int64_t playerId, int64_t errorCode);
void tellAllInspired(int64_t errorCode);
void tellExpPotionUsed();
void tellKills(int64_t count);
void tellExpOfKills(int64_t exp);
void tellTotalExp(int64_t exp);

void openInspire();  // not while the same is bought by itself
void openGuidedInspire();
void openAssistInspire();

// In the main story: what the player's VIP gives, or would give. Without a press there is nothing to do about
// it.
struct VipLine {
  std::string text;
  Callback<> press = {};
};
std::optional<VipLine> vipLine();
// What a VIP function adds, or would add on a higher level, as a dungeon says it, or its end.
std::string vipExpText(int64_t vipFunction, bool isSettle);
inline const Screen<> StoryInfoPanel{
    .path = "ui/FBPanel/MainLinePanel/MainLineInfoAndStarPanel",
    .chain = Chains::behindMainMenu,
    .later = true};
void openStoryInfo();

}  // namespace layer::DungeonWays
