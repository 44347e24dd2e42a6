#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "core/List.h"
#include "schema/StoryDungeonManager.h"
#include "screens/Once.h"
#include "screens/Screen.h"

// Opens the screens of dungeons and fights. Each `back` is called once the player has closed them.
namespace layer::DungeonWays {

// Events of the fight, as the host tells them
inline constexpr std::string_view expOfKills = "ExpOfKillMonster";
inline constexpr std::string_view monstersKilled = "KillMonsterBack";
inline constexpr std::string_view inspired = "InspireBack";
inline constexpr std::string_view expPotionUsed = "RecvUseExpWater";
inline constexpr std::string_view inspireBought = "InspireBuyBack";
inline constexpr std::string_view allInspired = "OneKeyInspireBack";

// The main story: the chapter of this number, the chapter of this dungeon, or for 0 all chapters. At the gate
// of a dungeon, openMainStory() also opens that dungeon.
void openMainStory(int64_t chapterOrDungeon, Callback<> back = {});
void openMainStoryAnywhere(int64_t chapterOrDungeon, Callback<> back = {});
void openStoryDungeon(int64_t dungeonId, Callback<> back = {});  // only if the player has reached it
void openBestDungeon();
// The dungeon that the player best fights now. Of those that they have passed, it is the last one that
// shows a model and has had fewer than three runs today, else the last one with runs left; else it is
// the one that they have reached.
int64_t bestDungeon();
void openStoryBox();       // the last box of chapterWithBox(), or of the chapter that the player has reached
int64_t chapterWithBox();  // the first chapter whose last box can be opened, or 0
void continueStory();      // works on the task of the story; whoever is on another map only leaves it

// The dungeons that the story's screens highlight: the one that was asked for, and the one that the current
// task is about. The second is never beyond what the player has reached.
struct PointedDungeons {
  int64_t askedDungeon = 0, dungeonOfTask = 0;
};
const PointedDungeons& pointedDungeons();
int64_t chosenChapter();  // the chapter on the screen
void showChapter(int64_t number);

// Other dungeons and fights. If the function is locked, the player reads why; only openArtifacts() and
// openHavoc() open in any case. `openWorldBosses` and `openArena` take 0 only.
void openTeamDungeons(int64_t dungeonId, Callback<> back = {});  // 0: asks the server for their list first
void callTeamByChat(int64_t dungeonId, const WayBack& way);  // invites whoever reads the chat to this dungeon
void openWorldBosses(int64_t id, Callback<> back = {});
void openArena(int64_t id, Callback<> back = {});
void openElite();  // a tab of the hub: the player leaves it as they leave any other tab
void openArtifacts(Callback<> back = {});
void openHavoc(Callback<> back = {});

enum PotionKind : int64_t { energy = 1, stamina };
void openPotions(PotionKind purchase, Callback<> leave = {});

// Called by the story's screens once the player has left them: lead back to where they came from, from the
// chapters and from a dungeon.
void leadBack();
void leadBackFromDungeon();

void openExperience();

// How far the player has come.
bool countsAsDone(int64_t dungeonId);  // for other dungeons that ask for it first
bool isEliteOpen(int64_t dungeonId);
int64_t storyRunsLeft(int64_t dungeonId);  // today; below 0 if the player has had more than the row allows
int64_t lastWithAllStars();                // the last dungeon of the story won with all stars, or 0

// Cells for the lists of dungeons.
Node addEliteDungeon(int64_t dungeonId, Node grid);
void showTeamDungeon(int64_t dungeonId, Node cell);

// The player's own screens.
void openPlayer();
void openEquipment();
void openSkills(Callback<> back = {});
void openCareers(Callback<> back = {});
void openFashions(Callback<> back = {});
void openCloaks(Callback<> back = {}, int64_t career = 0);
inline const Screen<> SoulLinkPanel{.path = "ui/PlayerEquip/SoulLinkPanel", .chain = Chains::bagScreens};

// The screens of the story: all chapters, one of them, a dungeon, and a box for a chapter's stars.
inline const Screen<> StoryPanel{
    .path = "ui/FBPanel/MainLinePanel/PlotMainPanel", .chain = 140, .later = true};
struct StoryChapterVisit {
  Once<bool> openedByTrigger = {};  // the player stands at a dungeon's gate: that dungeon opens as well
};
inline const Screen<StoryChapterVisit> StoryChapterPanel{
    .path = "ui/FBPanel/MainLinePanel/MainLineMainPanel", .chain = 141, .later = true};
inline const Screen<int64_t> StoryDungeonPanel{
    .path = "ui/FBPanel/MainLinePanel/MainLineChallagePanel", .chain = 142, .later = true};
struct ChapterBox {
  int64_t chapter = 0, box = 0;  // from 1
};
inline const Screen<ChapterBox> StoryBoxPanel{
    .path = "ui/FBPanel/MainLinePanel/FBRewardPanel", .chain = 142};  // over the chapter

inline const Screen<Callback<>> TeamDungeonsPanel{
    .path = "ui/FBPanel/Team/TeamChallPanel", .chain = Chains::roomScreens};
inline const Screen<> ExperiencePanel{.path = "ui/MainMenuPanel/ExperiencePanel", .chain = 101};

}  // namespace layer::DungeonWays
