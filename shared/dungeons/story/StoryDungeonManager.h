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

void askForStory();
void askForChapters(List<int64_t> chapters);
void enterDungeon(int64_t dungeonId);  // a player who can't go there from their map reads that
void enterElite(int64_t dungeonId);
void sweepDungeon(int64_t dungeonId);
int64_t sweptDungeon(const msg::GS2U_MopUpCopyMapResult& reply);  // also if a refusal doesn't name it
void resetRuns(int64_t dungeonId);
void askForConquests(int64_t chapter);
void askForChapterRanking(int64_t chapter);
void refreshElites();            // asks how far the player has come in the elite dungeons
void askForElites(After after);  // the same, and runs `after` with the answer
void refreshRecovery(int64_t kind);
void startTeamDungeonAgain(int64_t teamDungeonId);
void askForElitesQuietly();  // the same as askForElites, without holding the player up

// What the server has told last; the event says that something of it has changed.
inline constexpr std::string_view changed = "MainCopyMapChanged";
const DungeonChapterRow& chapterRow(int64_t number);  // the chapter's row in the tables
const List<msg::Chapter>& allChapters();              // those that the player has reached, in their order
LookupResult<msg::Chapter> chapter(int64_t number);
LookupResult<msg::DungeonProgress> progress(int64_t dungeonId);  // in a dungeon of the story or an elite one
const List<msg::DungeonProgress>& teamDungeons();
bool knowsTeamDungeons();  // the server has told of them, even if there are none yet

// The player opens a chapter's boxes with the stars that they have won in it. Boxes are
// numbered from 1; 0 is the last.
enum Box { closed = -1, ready, taken };
Box boxState(int64_t chapter, int64_t box = 0);
bool isConquered(int64_t dungeonId);
Box conquestReward(int64_t dungeonId);  // the reward that a dungeon gives once for being conquered

// How far the player has come in a dungeon. For one that they haven't reached, all numbers are 0.
bool isReached(int64_t dungeonId);
bool canChallenge(int64_t dungeonId);  // it is reached, and the function of the story is open
int64_t starsOf(int64_t dungeonId);
int64_t runsLeftToday(int64_t dungeonId);
int64_t resetsLeftToday(int64_t dungeonId);
int64_t resetsMade(int64_t dungeonId);
PriceLadder::Costs resetPrice(int64_t dungeonId);         // what the next reset costs
std::optional<std::string> whyLocked(int64_t dungeonId);  // what has to be done first; nothing: it is open
std::string missingLevels(int64_t dungeonId);             // the levels that the player lacks to enter, or ""

// Counts runs of an elite dungeon that were swept: the server doesn't tell its new number of runs.
void countEliteRuns(int64_t dungeonId, int64_t runs);

// The chapters in which a reward waits: that of a conquered dungeon, or a box of the chapter itself.
const List<int64_t>& chaptersWithConquestReward();
const List<int64_t>& chaptersWithBox();

int64_t& chosenElite();  // the dungeon that the screen of the elite dungeons shows

inline const Screen<msg::GS2U_GetChapterRankInfoResult> StoryRankingPanel{
    .path = "ui/FBPanel/MainLinePanel/MainLineRanking", .chain = 142};  // in front of the chapter

// The result of a couple's date.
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
