/*
 * Draws the task screen with its four tabs: story, bounties, guild and others. The current tab
 * decides which tasks are listed and which extra block shows beside them. Nothing is stored here
 * except the tab; tasks, prices and rewards are read again at each redraw, which the events of
 * TaskManager set off. Presses send messages or call TaskManager, and the screen changes when such
 * an event comes back.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TabStrip.h"
#include "shared/tasks/drawTask.h"

namespace layer {
namespace {

// The current bounty isn't done yet, so number 6 means 5 done. The lower bound keeps a number of 0
// from giving -1.
int64_t bountiesDone() { return std::max<int64_t>(TaskManager::currentBounty() - 1, 0); }

using Task = HostTaskManager::Task;

class Panel final : public PanelScript {
  using enum TaskManager::ChapterPage;

  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("TaskPanel_Title")},
        {"Tasks/Task", hidden()},
        {"Tasks", copies("Tasks/Task", &Panel::tasks, &Panel::draw)},
        {"None", label("TaskPanel_None"),
         showsWhile([this] { return tasks().empty() && tabs_.currentTab() != guildPage; })},
        {"Bounties", showsWhile([this] { return tabs_.currentTab() == bountyPage; })},
        {"Bounties/Done", says([] { return bountiesDone(); })},
        {"Bounties/Awards", itemCells(bountyRewards)},
        {"Bounties/Btn_Draw", label("TaskLottery_Title"), showsWhile(TaskManager::hasBountyDraw),
         redPoint(TaskManager::hasBountyDraw), press([] { TaskManager::BountyDrawPanel.Open(); })},
        {"Bounties/Btn_FinishAll",
         showsWhile([] { return TaskManager::costOfRemainingBounties().count > 0; }), says([] {
           return ScriptCallHost::phrase(
               "TaskPanel_FinishBounties", TaskManager::costOfRemainingBounties().count);
         }),
         press([this] {
           using namespace TaskManager;
           // The cost is read anew at the press, not taken from the text drawn earlier.
           pay(costOfRemainingBounties(), "AutoExport1248",
               unlessChanged(costOfRemainingBounties, finishBounties), wayBack());
         })},
        {"Guild", showsWhile([this] { return tabs_.currentTab() == guildPage; })},
        {"Guild/Btn_Accept", label("TaskPanel_Accept"), showsWhile([] {
           // Three things must hold together: the player is in a guild, the schedule is still at
           // 0, and no guild task is in hand.
           return PlayerInfo::isInGuild() && !HostTaskManager::GetCurrentGuildTaskSchedule() &&
                  !HostTaskManager::GetGuildTask();
         }),
         press([] { send(msg::U2GS_AcceptGuildTask{}); })},
        {"Guild/Btn_Finish", says([] { return ScriptCallHost::phrase("TaskPanel_Finish", price()); }),
         showsWhile(&Panel::hasGuildTask), restsOnceChanged(price),
         press([this] { TaskManager::completeGuildTasks(1, price(), wayBack()); })},
        {"Guild/Btn_FinishAll", says([] {
           // The price of what is left of the present stage, not of the whole table.
           return ScriptCallHost::phrase("TaskPanel_FinishAll", TaskManager::guildTaskStage().price);
         }),
         showsWhile(&Panel::hasGuildTask),
         restsOnceChanged([] { return TaskManager::guildTaskStage().price; }), press([this] {
           // One snapshot supplies both values, so the count and the price belong to the same
           // moment.
           auto now = TaskManager::guildTaskStage();
           TaskManager::completeGuildTasks(now.left, now.price, wayBack());
         })},
        {"Guild/Parts/Part", hidden()},
        {"Guild/Parts", copies(
                            "Guild/Parts/Part", [] { return GuildTaskPartData.rows(); }, &Panel::drawPart)},
    };
  }
  void awake() override {
    struct Tab {
      std::string_view name;
      int64_t functionId = 0;
      bool (*redPoint)() = nullptr;
    };
    // The order matters: tasks() takes tabs 1 to 3 as the main, bounty and guild task, so a tab
    // moved here would list another's tasks.
    for (const Tab& tab :
         {Tab{"TaskPanel_Story"},
          Tab{"TaskPanel_Bounties", TaskManager::bounties.functionId, TaskManager::hasBountyDraw},
          Tab{"TaskPanel_Guild", TaskManager::guildTasks.functionId, guildPageIsRed},
          Tab{"TaskPanel_Others"}})
      tabs_.addTab(
          {.name = ScriptCallHost::phrase(tab.name),
           .turned =
               [this](bool on) {
                 // Reacts to the tab being turned on; the one being left needs no work.
                 if (on) showTab();
               },
           .functionId = tab.functionId,
           .redPoint = tab.redPoint});
  }
  void enable() override {
    for (auto event :
         {TaskManager::changed, TaskManager::bountyFinished, TaskManager::guildTaskFinished,
          TaskManager::drawsChanged})
      redrawsOn(event);
    markGuildPageSeen();  // also on a new day
  }

  // Two separate reasons: the daily reminder, which goes once the page has been seen, and a part's
  // reward that waits, which stays until it is taken.
  static bool guildPageIsRed() { return TaskManager::guildTasksAreRed() || TaskManager::hasPartReward(); }

  void showTab() {
    markGuildPageSeen();
    // On other tabs the call above returns early and sends no event, so the redraw has to be asked
    // for here.
    redraw();
  }
  void markGuildPageSeen() {
    if (tabs_.currentTab() != guildPage) return;
    // The same key is read by guildTasksAreRed, so both must change together.
    ServerValueManager::markToday("FirstOpenGuideTask");
    TaskManager::refreshTasks();  // the dot shows on other screens as well
  }

  List<Task> tasks() const {
    auto branches = HostTaskManager::GetBranchTasks();
    const std::optional<Task> single[] = {
        HostTaskManager::GetMainTask(), HostTaskManager::GetBountyTask(), HostTaskManager::GetGuildTask()};
    const int64_t kind = tabs_.currentTab();
    // Has to be settled before the lookup below, because `single` has just three entries.
    if (kind == othersPage) return {branches.begin(), branches.end()};
    // Tab numbers count from 1: tab 2 reads single[1], the bounty. Tab 0, or a task that the
    // player doesn't have, gives an empty list.
    return kind && single[kind - 1] ? List<Task>{*single[kind - 1]} : List<Task>();
  }
  void draw(Node line, const Task& task) {
    drawTask(line, task);
    line.child("Desc").setText(ScriptCallHost::phrase(TaskData.Get(task.id).orEmpty().Desc));
    showItemCells(line.child("Awards"), TaskManager::rewards(TaskData.Get(task.id).orEmpty()));
  }

  static List<ItemCellData> bountyRewards() {  // for the bounties that earn the next draw
    // Parts count from 1. If a draw took 5 bounties, 0 to 4 done would give part 1, and 5 done
    // part 2. Past the last part there is no row, and the list stays empty.
    auto part = BountyTaskPartData.Get(bountiesDone() / TaskManager::bountiesOfDraw + 1);
    return part ? TaskManager::rewards(*part, true) : List<ItemCellData>();
  }

  // `row` counts from 1 while the table counts from 0. Once the schedule has passed the end,
  // guildTaskStage gives row 1, which keeps this index inside the table.
  static int64_t price() { return GuildTaskNewData.rows()[TaskManager::guildTaskStage().row - 1].NeedYB; }
  bool hasGuildTask() const { return bool(HostTaskManager::GetGuildTask()); }

  void drawPart(Node line, const PartAwardRow& part) {
    bool done = TaskManager::isPartDone(part.ID);
    bool taken = contains(HostTaskManager::GetGuildTaskStageReward(), part.ID);
    line.child("Number").setText(part.ID);
    showItemCells(line.child("Awards"), TaskManager::rewards(part));
    Node take = line.child("Btn_Take");
    take.child("Text").setText(ScriptCallHost::phrase(taken ? "TaskPanel_Taken" : "TaskPanel_Take"));
    // The button works, and is red, just between finishing the part and taking its reward;
    // afterwards its text says that it was taken.
    take.setEnabled(done && !taken);
    take.setRedPoint(done && !taken);
    // The id is copied, since the press comes after drawPart has returned and `part` is only a
    // reference.
    take.onPress([id = part.ID] { send(msg::U2GS_GetGuildTaskPartReward{.m_part_id = id}); });
  }

  TabStrip tabs_{*this, "Tabs"};

 public:
  void Show(const TaskManager::ChapterVisit& visit) {
    // The way back is set before the tab is switched.
    comesBackTo(visit.closed);
    tabs_.switchTo(visit.page);
  }
};

}  // namespace

SCREEN(TaskManager::TaskChapterPanel, Panel)

}  // namespace layer
