#pragma once
#include "host/HostTaskManager.h"
#include "schema/ItemBags.h"
#include "schema/TaskManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/gates.h"

// The player's tasks. The host keeps them, and tells here when one changes or is done.
namespace layer::TaskManager {

inline constexpr Gate bounties{.functionId = 178}, guildTasks{.functionId = 168, .switchId = 65};

inline constexpr std::string_view changed = "TasksChanged";
inline constexpr std::string_view bountyFinished = "RefreshBountyPanel";
inline constexpr std::string_view guildTaskFinished = "RefreshGuildPanel";

List<HostTaskManager::Task> heldTasks();                  // the story's first
std::string progress(const HostTaskManager::Task& task);  // "2/3"

// The rewards for this player: of a task, and of a part of the guild's tasks or of the bounties.
List<ItemCellData> rewards(const TaskRow& task);
List<ItemCellData> rewards(const PartAwardRow& part, bool ofBounties = false);

void openTarget(int64_t taskId);      // leads to where the player can do the task
bool asksFirst(int64_t taskId);       // openTarget() asks the player whether they want to go there
bool isActiveOpen(int64_t activeId);  // whether an activity (table Active) is open to the player
void refreshTasks();
void advanceMainTask();  // tells the server that the player is one step further

// Call it before the host flies the player to a task. `then` runs on arrival, if that is on the same map.
void setFlight(int64_t taskId, bool changesMap, Callback<> then = {});

// Equipment in the bag of at least that order, quality and number of stars, the least precious first.
List<msg::BagItemRecord> piecesToTurnIn(int64_t quality, int64_t order, int64_t star);

// The guild's tasks of a day come in stages.
struct GuildTasks {
  int64_t left = 0, price = 0;            // tasks left in this stage, and what finishing them at once costs
  int64_t stageStart = 0, stageSize = 0;  // the number of its first task, and how many it has
  int64_t stage = 0, stages = 0;          // the number of this stage, and how many there are
  // The row of the current task in GuildTaskNew, from 1. Once all are done it is 1, and `stage` is above
  // `stages`.
  int64_t row = 0;
  bool operator==(const GuildTasks&) const = default;
};
GuildTasks guildTaskStage();
// Finishes the current task at once, for diamonds, or with a `count` above 1 all that are left in this stage.
// True: the request has gone out.
bool completeGuildTasks(int64_t count, int64_t price, const WayBack& way);
bool guildTasksAreRed();
bool isPartDone(int64_t part);
bool hasPartReward();  // a part is done, and its reward still to be claimed

enum ChapterPage : int64_t { storyPage = 1, bountyPage, guildPage, othersPage };
void openChapters(int64_t page = storyPage, Callback<> closed = {});

struct ChapterVisit {
  int64_t page = storyPage;
  Callback<> closed = {};
};
struct TurnIn {
  int64_t taskId = 0;
  int64_t price = 0;                          // for finishing the task without a piece; 0: not possible
  int64_t quality = 0, order = 0, stars = 0;  // what the piece needs at least
};
inline const Screen<> TaskPanel{.path = "ui/TaskPanel/TaskPanel", .chain = 200};
// The tasks beside the main menu. True: folded at first, unless the player has left them unfolded.
inline const Screen<bool> TaskStripPanel{.path = "ui/TaskPanel/MainMenutaskPanel", .chain = 98};
int64_t currentBounty();         // its number today, from 1; 0: none was given yet, 21: all are done
int64_t bountiesLeft();          // today, the current one included
Cost costOfRemainingBounties();  // what finishing them all at once costs
void finishBounties();

// The draws that bounties have earned: one for every five. Their screen opens by itself after each fifth one
// if the chapters' screen is open, and after finishBounties().
inline constexpr int64_t bountiesOfDraw = 5;
inline const Screen<> BountyDrawPanel{
    .path = "ui/TaskLotteryPanel/TaskLotteryPanel", .chain = 105, .layer = 1};
inline constexpr std::string_view drawsChanged = "SetTaskLotteryBtnAble";
int64_t bountyDraws();  // how many are left
inline bool hasBountyDraw() { return bountyDraws() > 0; }
void offerBountyDraw();
inline const Screen<ChapterVisit> TaskChapterPanel{.path = "ui/TaskPanel/TaskChapterPanel", .chain = 204};
inline const Screen<TurnIn> TurnInEquipmentPanel{
    .path = "ui/TaskPanel/TurnInEquipmentPanel/TurnInEquipmentPanel", .chain = 103, .later = true};
inline const Screen<> PlayerLevelUpPanel{.path = "ui/TaskPanel/PlayerLevelUpPanel", .chain = 1895};
// Is handed the chapter that begins.
inline const Screen<int64_t> ChapterTitlePanel{
    .path = "ui/Common/TaskChapterAnim", .chain = 3200, .layer = 3, .later = true};

}  // namespace layer::TaskManager
