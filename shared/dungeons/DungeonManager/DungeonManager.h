#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "host/Callback.h"

// Where the player is, and the ways from one map to another.
namespace layer::DungeonManager {

// Events
inline constexpr std::string_view starsEnded = "BattleStarNoticeAnim_BattleIsEnd";
inline constexpr std::string_view dungeonStateChanged = "DungeonsStateChange";
inline constexpr std::string_view stageChanged = "RefeshStageAward";

// Another account, or another character of this one, comes: what belongs to the last one goes.
void forgetAccount();

struct Map {                         // as the last accepted entry says, also while its scene still loads
  int64_t id = 0, ai = 0, type = 0;  // type 0: a city
  enum State : int64_t { unknown = -1, preparing = 1, fighting, ended };
  int64_t state = unknown, stateTime = 0;  // of the fight in it
  int64_t stage = 0;                       // that a staged activity has reached
};
const Map& map();  // its number is 0 before the first

bool isMainCity();
bool isCity();  // or the guild's camp
bool isInGuildCamp();
bool isInWeddingHall();
bool isInFestivalBattle();

// Whether the player may go there from where they are: a map, or up to 1000 a map's AI code.
bool canEnterMap(int64_t target, bool showNotice = true);
void enterOrLeaveMap(int64_t mapId = 0);  // 0: out of the map
bool leaveThroughGate();  // whoever is on the border of another server: they are on the way there now
inline constexpr std::string_view enterRefused = "EnterMapRefused";  // with the server's answer
// Leads the player on from a screen that has closed. If that asks for another map and the server refuses,
// `back` shows again what they had.
void goOn(const Callback<>& where, Callback<> back);
std::string errorText(int64_t code);

void liftStarLimit();  // for testers: dungeons don't ask for three stars any more

void U2GS_GetStageAward(int64_t stage);  // of a staged activity

// What one feature leaves for others to read.
struct Marks {
  int64_t borderServer = 0;     // the server whose border the player stands on
  int64_t lastChapter = 0;      // the chapter of the story that was opened last
  int64_t lastTeamDungeon = 0;  // the team dungeon that was chosen last
  bool showsGameFirst = false;  // a new player comes, who is shown the game first
};
Marks& marks();

// The boxes of the story's chapters and conquests; the grade in duels, which some goods ask for.
void U2GS_OpenChapterBox(int64_t chapter, int64_t index);
void U2GS_GainConqAward(int64_t dungeonId, int64_t index);
bool hasChapterBox();
bool hasConquestBox();
int64_t duelGrade();
void U2GS_GetShopBuyCondition();

// Further entries, main-line sweeps and fights for diamonds.
void U2GS_BuyDungeonCount(int64_t dungeonId, int64_t count);
void U2GS_BuyMainMopUpValue(int64_t count);
void U2GS_BuyFightValue(int64_t count);

}  // namespace layer::DungeonManager
