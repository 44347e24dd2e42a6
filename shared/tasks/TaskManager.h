#pragma once
#include "host/HostTaskManager.h"
#include "schema/ItemBags.h"
#include "schema/TaskManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/gates.h"

// The player's tasks: what happens when the host tells that one changed or is done, and the screens that show
// them.
namespace layer::TaskManager {

inline constexpr Gate bounties{.functionId = 178}, guildTasks{.functionId = 168, .switchId = 65};

inline constexpr std::string_view changed = "TasksChanged";
inline constexpr std::string_view bountyFinished = "RefreshBountyPanel";
inline constexpr std::string_view guildTaskFinished = "RefreshGuildPanel";

List<HostTaskManager::Task> heldTasks();                  // the story's first
std::string progress(const HostTaskManager::Task& task);  // "2/3"

// What a task gives to this player, and what a part of the guild's tasks or of the bounties does.
List<ItemCellData> awards(const TaskRow& task);
List<ItemCellData> awards(const PartAwardRow& part, bool ofBounties = false);

void openTarget(int64_t taskId);  // where the player does it
bool asksFirst(int64_t taskId);   // whether they want to go there
bool isActiveOpen(int64_t activeId);
void refreshTasks();
void advanceMainTask();  // the main task has come one further

// Whoever has the host fly the player to a task says so first: then runs on arrival on the same map.
void setFlight(int64_t taskId, bool changesMap, Callback<> then = {});

// Equipment in the bag of at least that order, quality and number of stars, the least precious first.
List<msg::BagItemRecord> piecesToTurnIn(int64_t quality, int64_t order, int64_t star);

// The guild's tasks of today come in stages.
struct GuildTasks {
  int64_t left = 0, price = 0;  // what finishing all that are left costs
  int64_t stageStart = 0, stageSize = 0;
  int64_t stage = 0, stages = 0;
  int64_t row = 0;  // the current one's
  bool operator==(const GuildTasks&) const = default;
};
GuildTasks guildTaskStage();
bool completeGuildTasks(
    int64_t count, int64_t price, const WayBack& way);  // at once, for diamonds; true: it is asked
bool guildTasksAreRed();
bool isPartDone(int64_t part);
bool hasPartReward();  // of a part that is done

enum ChapterPage : int64_t { storyPage = 1, bountyPage, guildPage, othersPage };
void openChapters(int64_t page = storyPage, Callback<> closed = {});

struct ChapterVisit {
  int64_t page = storyPage;
  Callback<> closed = {};
};
struct TurnIn {
  int64_t taskId = 0;
  int64_t price = 0;                          // of doing without; 0: there is no way around it
  int64_t quality = 0, order = 0, stars = 0;  // the least that will do
};
inline const Screen<> TaskPanel{.path = "ui/TaskPanel/TaskPanel", .chain = 200};
inline const Screen<bool> TaskStripPanel{.path = "ui/TaskPanel/MainMenutaskPanel", .chain = 98};  // folded?
int64_t currentBounty();         // of today, counted from 1
int64_t bountiesLeft();          // today, the current one included
Cost costOfRemainingBounties();  // what finishing them all at once costs
void finishBounties();

// What bounties have earned: one draw for every five of them. It comes by itself after the fifth.
inline constexpr int64_t bountiesOfDraw = 5;
inline const Screen<> BountyDrawPanel{
    .path = "ui/TaskLotteryPanel/TaskLotteryPanel", .chain = 105, .layer = 1};
inline constexpr std::string_view drawsChanged = "SetTaskLotteryBtnAble";
int64_t bountyDraws();  // that are left
inline bool hasBountyDraw() { return bountyDraws() > 0; }
void offerBountyDraw();
inline const Screen<ChapterVisit> TaskChapterPanel{.path = "ui/TaskPanel/TaskChapterPanel", .chain = 204};
inline const Screen<TurnIn> TurnInEquipmentPanel{
    .path = "ui/TaskPanel/TurnInEquipmentPanel/TurnInEquipmentPanel", .chain = 103, .later = true};
inline const Screen<> PlayerLevelUpPanel{.path = "ui/TaskPanel/PlayerLevelUpPanel", .chain = 1895};
// Takes the chapter that begins.
inline const Screen<int64_t> ChapterTitlePanel{
    .path = "ui/Common/TaskChapterAnim", .chain = 3200, .layer = 3, .later = true};

}  // namespace layer::TaskManager
