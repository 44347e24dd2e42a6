#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "host/Callback.h"

// Where the player is, and the ways from one map to another.
namespace layer::DungeonManager {

// Events
inline constexpr std::string_view fightEnded = "BattleStarNoticeAnim_BattleIsEnd";  // the fight is over
inline constexpr std::string_view dungeonStateChanged = "DungeonsStateChange";  // it has begun, or is over
inline constexpr std::string_view stageChanged = "RefeshStageAward";            // Map::stage has changed

// Forgets all that belongs to the player, as another account or another character logs in.
void forgetAccount();

// The map that the server has let the player into last. Its scene may still load.
struct Map {
  int64_t id = 0, ai = 0, type = 0;  // ids of the map and of its rules (MapAi); type 0: a city
  enum State : int64_t { unknown = -1, preparing = 1, fighting, ended };
  // Of the fight on the map. The time is that at which it starts; once it has ended, that
  // at which the player is sent out.
  int64_t state = unknown, stateTime = 0;
  int64_t stage = 0;  // some activities have stages: the one that is reached, or 0
};
const Map& map();  // its id is 0 until the player has entered a map

bool isMainCity();
bool isCity();  // the main city or the guild's camp
bool isInGuildCamp();
bool isInWeddingHall();
bool isInFestivalBattle();

// Whether the player may go from their map to the target: a map's id, or its AI code (these go up to 1000).
// What a dungeon itself asks for, such as a level, is told by entryLevel.h.
bool canEnterMap(int64_t target);
bool canEnterMapOrSays(int64_t target);
void enterOrLeaveMap(int64_t mapId = 0);  // 0: leaves the player's map
// Players who visit the border of another server leave it only through its gate: this sends them there.
// False: the player is elsewhere, and nothing happens.
bool leaveThroughGate();
inline constexpr std::string_view enterRefused = "EnterMapRefused";  // event, with the server's answer
// Calls `where` to lead the player on from a screen that has closed. If it asks for another map and the
// server refuses, `back` is called, which shows the screen again.
void goOn(const Callback<>& where, Callback<> back);
std::string errorText(int64_t code);

void liftStarLimit();  // for testers: features that aren't in this tree then ask for three stars no more

void takeStageReward(int64_t stage);  // see Map::stage

// Where the player has been last. Several features write and read it.
struct Marks {
  int64_t borderServer = 0;     // the server whose border the player stands on, or 0
  int64_t lastChapter = 0;      // the chapter of the story that was opened last
  int64_t lastTeamDungeon = 0;  // the team dungeon that was chosen last
  bool showsGameFirst = false;  // a new player logs in, and sees the introduction of the game first
};
Marks& marks();

// In the story, the player earns boxes with the stars of a chapter, and by conquering a dungeon.
void openChapterBox(int64_t chapter, int64_t index);
void takeConquestReward(int64_t dungeonId, int64_t index);
bool hasChapterBox();   // a chapter's box waits to be opened
bool hasConquestBox();  // the box of a conquered dungeon does

// Buy further runs of a dungeon, sweeps in the story, and fights, for diamonds.
void buyRuns(int64_t dungeonId, int64_t count);
void buySweeps(int64_t count);
void buyFights(int64_t count);

}  // namespace layer::DungeonManager
