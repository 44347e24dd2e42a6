#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "core/List.h"
#include "schema/StoryDungeonManager.h"
#include "screens/Once.h"
#include "screens/Screen.h"

// The ways into the dungeons; back follows when the player closes their screens.
namespace layer::DungeonWays {

// Events
inline constexpr std::string_view expOfKills = "ExpOfKillMonster";
inline constexpr std::string_view monstersKilled = "KillMonsterBack";
inline constexpr std::string_view inspired = "InspireBack";
inline constexpr std::string_view expPotionUsed = "RecvUseExpWater";
inline constexpr std::string_view inspireBought = "InspireBuyBack";
inline constexpr std::string_view allInspired = "OneKeyInspireBack";

// The main story. Small numbers are chapters, larger ones dungeons, and 0 shows all chapters.
void openMainStory(int64_t chapterOrDungeon, Callback<> back = {});
void openMainStoryAnywhere(int64_t chapterOrDungeon, Callback<> back = {});
void openStoryDungeon(int64_t dungeonId, Callback<> back = {});  // once the player has reached it
void openBestDungeon();                                          // on the dungeon that is best fought now
int64_t bestDungeon();
void openStoryBox();       // the last box of the first chapter that has it to take
int64_t chapterWithBox();  // that chapter, or 0
void continueStory();      // goes on with the story

// What their screens point at: the dungeon that was asked for, and the one that the current task leads to, as
// far as the player has come.
struct PointedDungeons {
  int64_t askedDungeon = 0, dungeonOfTask = 0;
};
const PointedDungeons& pointedDungeons();
int64_t chosenChapter();  // that shows
void showChapter(int64_t number);

// Other dungeons and fights; a function that is locked tells the player why. The fights against bosses and in
// the arena have no page but 0.
void openTeamDungeons(int64_t dungeonId, Callback<> back = {});  // 0: asks for the team dungeons
void callTeamByChat(int64_t dungeonId, const WayBack& way);      // calls others there by the chat
void openWorldBosses(int64_t id, Callback<> back = {});
void openArena(int64_t id, Callback<> back = {});
void openGuild(int64_t id, Callback<> back = {});
void openElite(int64_t id = 0, Callback<> back = {});
void openArtifacts(int64_t id, Callback<> back = {});
void openHavoc(int64_t id, Callback<> back = {});

enum PotionKind : int64_t { energy = 1, stamina };
void openPotions(PotionKind purchase, Callback<> toVip = {});

// The screens tell when the player has left them.
void leadBack();
void runChallengeBack();

void openExperience();

// How far the player has come.
bool hasReached(int64_t dungeonId);
bool isEliteOpen(int64_t dungeonId);
int64_t storyRunsLeft(int64_t dungeonId);  // runs left today, below 0 if there were too many
int64_t lastWithAllStars();                // or 0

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
  Once<bool> openedByTrigger = {};  // at the gate of the dungeon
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
