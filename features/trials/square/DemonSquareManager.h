#pragma once
#include "config/Chains.h"
#include "config/MapAi.h"
#include "screens/Screen.h"
#include "shared/dungeons/DungeonRuns.h"
#include "shared/screens/gates.h"

// The demon square: waves of monsters that give experience. The larger the team is, the more they give.
namespace layer::DemonSquareManager {

inline constexpr Gate gate{.functionId = 165, .switchId = 154};
inline constexpr int64_t mapID = 2370001, mapAI = MapAi::demonSquare;

struct Settings {
  int64_t passId = 0, passesPerEntry = 0;  // a pass is an item that entering costs
  // The counter that items for more runs name, and the VIP function that limits how many can be bought.
  int64_t runCounterId = 0, vipFunctionId = 0;
  int64_t mergePrice = 0;                                          // bound diamonds for each run beyond one
  int64_t lockSeconds = 0, levelWithoutLock = 0, unlockPrice = 0;  // see secondsLocked()
};
Settings currentSettings();

DungeonRuns& runs();  // today's
inline RunCounts& counts() { return runs().today; }
inline bool canMerge() { return runs().canMerge(); }
int64_t passesHeld();
void askRuns();
void buyMoreRuns(int64_t times = 1);
void enterAlone();  // without a team
void formTeam();    // leads to the team screen

// From each entry on the player has to wait lockSeconds before they can enter again. They can pay bound
// diamonds for it, and from some level on they needn't wait.
int64_t secondsLocked();  // the seconds left to wait
void payToUnlock();
inline constexpr std::string_view unlocked = "DemonSquareUnlocked";

// In the square.
inline constexpr std::string_view wavesChanged = "DemonSquareRefreshWave";
struct SquareRun {
  int64_t waveCount = 0, currentWave = 0, killCount = 0;
  bool alone = false;      // the player has entered without a team, which would give more experience
  bool isLeaving = false;  // the player has seen the result, and has asked to leave
  int64_t task = 0;        // the main task for which the player is on the map that teaches the square
};
SquareRun& currentRun();
int64_t teamAddition();               // percent of experience for the size of the team
int64_t expAddition(int64_t buffId);  // percent of experience that a buff adds
int64_t percentOf(double share);      // 0.29 gives 29, though as a double it is a little less
int64_t inspireAddition();            // percent of attack that all inspires add together

// After the square.
bool isWon();                     // the last fight was won
void setOffersRuns(bool checks);  // after a victory the entry screen then offers more runs if none is left
bool offersRuns();

// What the entry screen offers at once as it opens, if the last fight was won.
enum Offer : int64_t { moreRuns = 1, morePasses };
// Is handed an Offer, or 0. It comes as the argument with which the dungeon hub opens this tab.
inline const Screen<int64_t> DemonSquarePanel{
    .path = "ui/DemonSquarePanel/DemonSquarePanel", .chain = Chains::resourceDungeonScreens, .later = true};
inline const Screen<> DemonSquareBattleInfoPanel{
    .path = "ui/DemonSquarePanel/DemonSquareBattleInfoPanel", .chain = Chains::battleInfoScreens};

}  // namespace layer::DemonSquareManager
