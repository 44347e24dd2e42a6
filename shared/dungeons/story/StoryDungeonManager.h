#pragma once
#include <optional>
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "schema/StoryDungeonManager.h"
#include "screens/Screen.h"
#include "shared/buying/PriceLadder.h"
#include "shared/cells/ItemCellData.h"
#include "shared/screens/gates.h"

namespace layer {

struct DungeonChapterRow;

// The dungeons of the main story, and the elite ones: how far the player has come in them.
namespace StoryDungeonManager {

inline constexpr Gate gate{.functionId = 56};  // of the story

void U2GS_GetMainCopyMapInfo();
void U2GS_GetSpecMainCopyMapInfo(List<int64_t> chapters);
void enterDungeon(int64_t dungeonId);  // unless the player can't go there from here
void U2GS_EnterExceCopyMap(int64_t dungeonId);
void U2GS_MopUpCopyMap(int64_t dungeonId);
int64_t sweptDungeon(const msg::GS2U_MopUpCopyMapResult& reply);  // a refusal may leave it out
void U2GS_ResetMainFightCount(int64_t dungeonId);
void U2GS_GetChapterConqInfo(int64_t chapter);
void U2GS_GetChapterRankInfo(int64_t chapter);
void U2GS_GetExcellenceDungeonInfo();  // of the elite dungeons
void askForElites(After after);        // the same
void U2GS_RefreshRecoverValue(int64_t kind);
void U2GS_TeamCopyMapStartAgain(int64_t teamDungeonId);
void askForElitesQuietly();  // the same, and holds nobody up

// What the server told last. An event tells when it has changed.
inline constexpr std::string_view changed = "MainCopyMapChanged";
const DungeonChapterRow& chapterRow(int64_t number);  // of the tables
const List<msg::Chapter>& allChapters();              // in their order
LookupResult<msg::Chapter> chapter(int64_t number);
LookupResult<msg::DungeonProgress> progress(int64_t dungeonId);  // of either kind
const List<msg::DungeonProgress>& teamDungeons();
bool knowsTeamDungeons();  // the server has told of them, even if there are none yet

// The boxes for the stars of a chapter, from 1; without a number it is the last one.
enum Box { closed = -1, ready, taken };
Box boxState(int64_t chapter, int64_t box = 0);
bool isConquered(int64_t dungeonId);
Box conquestReward(int64_t dungeonId);  // of the dungeon itself, once it has been conquered

// Of a dungeon, which the player may not have reached yet.
bool isReached(int64_t dungeonId);
bool canChallenge(int64_t dungeonId);  // and the story is open
int64_t starsOf(int64_t dungeonId);
int64_t runsLeftToday(int64_t dungeonId);
int64_t resetsLeftToday(int64_t dungeonId);
int64_t resetsMade(int64_t dungeonId);
PriceLadder::Costs resetPrice(int64_t dungeonId);         // of the next one
std::optional<std::string> whyLocked(int64_t dungeonId);  // what must be done first
std::string missingLevels(int64_t dungeonId);             // or ""

// An elite dungeon was swept, or reset, which the server doesn't tell of.
void countEliteRuns(int64_t dungeonId, int64_t runs);

// The chapters with a box to take: for their stars, and for themselves.
const List<int64_t>& chaptersWithStarBox();
const List<int64_t>& chaptersWithOwnBox();

int64_t& chosenElite();  // the elite dungeon that its screen is about

inline const Screen<msg::GS2U_GetChapterRankInfoResult> StoryRankingPanel{
    .path = "ui/FBPanel/MainLinePanel/MainLineRanking", .chain = 142};  // over the chapter

// How a couple's date went.
struct DateResult {
  int64_t mapId = 0, points = 0;
  List<ItemCellData> items = {};
};
inline const Screen<> DateResultBackdrop{
    .path = "Couple/DatingResultBG", .chain = Chains::dungeonResultScreens};
inline const Screen<DateResult> DateResultPanel{
    .path = "Couple/DatingResult", .chain = Chains::dungeonResultScreens};
void openDateResult(const DateResult& dating);

}  // namespace StoryDungeonManager
}  // namespace layer
