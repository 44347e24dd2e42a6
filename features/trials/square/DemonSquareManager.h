#pragma once
#include "config/Chains.h"
#include "config/MapAi.h"
#include "screens/Screen.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/screens/gates.h"

// The demon square: waves of monsters that give experience, the more the larger the team is.
namespace layer::DemonSquareManager {

inline constexpr Gate gate{.functionId = 165, .switchId = 154};
inline constexpr int64_t mapID = 2370001, mapAI = MapAi::demonSquare;

struct Settings {
  int64_t passId = 0, passesPerEntry = 0;
  int64_t runCounterId = 0, vipFunctionId = 0;
  int64_t mergePrice = 0;                                          // gold for each further run that is merged
  int64_t lockSeconds = 0, levelWithoutLock = 0, unlockPrice = 0;  // the entry lock, below
};
Settings currentSettings();

DungeonRuns& runs();  // today's
inline RunCounts& counts() { return runs().told; }
inline bool canMerge(bool showTips) { return runs().canMerge(showTips); }
int64_t passesHeld();
void askRuns();
void buyMoreRuns(int64_t times = 1);
void enterAlone();  // without a team
void formTeam();    // to the screen where one is formed

// Below a level the entry stays locked for a while after each visit, unless bound diamonds are paid.
int64_t secondsLocked();  // or 0
void payToUnlock();
inline constexpr std::string_view unlocked = "DemonSquareUnlocked";

// In the square.
inline constexpr std::string_view wavesChanged = "DemonSquareRefreshWave";
struct SquareRun {
  int64_t waveCount = 0, currentWave = 0, killCount = 0;
  bool alone = false;  // without what a team adds
  bool exits = false;  // its end was shown, and the player asks to leave
};
SquareRun& currentRun();
int64_t teamAddition();               // percent of experience for the size of the team
int64_t expAddition(int64_t buffId);  // percent of experience that it adds
int64_t percentOf(double share);      // what such a share adds: 0.29, which no double is, counts as 29
int64_t inspireAddition();            // percent of attack that all inspires add

// After it.
bool isWon();
void setOffersRuns(bool checks);  // the entry screen offers more runs once none is left
bool offersRuns();

enum Offer : int64_t { moreRuns = 1, morePasses };  // what the hub's argument asks it for
// Takes the argument of the hub.
inline const Screen<int64_t> DemonSquarePanel{
    .path = "ui/DemonSquarePanel/DemonSquarePanel", .chain = Chains::resourceDungeonScreens, .later = true};
inline const Screen<> DemonSquareBattleInfoPanel{
    .path = "ui/DemonSquarePanel/DemonSquareBattleInfoPanel", .chain = Chains::battleInfoScreens};

}  // namespace layer::DemonSquareManager
