/*
 * Shows two screens of tasks, one for duels and one for the ring. Both turn their manager's
 * records into TaskShown entries, put those ready to claim first, and pass them through a
 * KeptOrder, which matches them by id, to a TaskList. Claims go back to the manager, and its
 * changed event redraws the screen. The duels' screen also has a tab for the daily reward; the
 * ring's splits its tasks over two tabs and asks the server for them whenever it is enabled.
 */
#include "core/lookUp.h"
#include "features/duels/RingFightManager.h"
#include "features/duels/duels.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptOrder.h"
#include "shared/screens/TaskList.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// Further rewards of duels: one for each day, by the player's division, and those of tasks.
class DuelTasks final : public PanelScript {
  Controls controls() override {
    auto now = []() -> const auto& { return DuelManager::season().orEmpty(); };
    auto division = [=] { return DuelManager::division(now().m_office); };
    // Whether the player has a division shows in its name. Without one, Office and None are
    // visible, and the claim button is disabled and has no red point.
    auto has = [=] { return !division().name.empty(); };
    auto isClaimed = [=] { return now().m_isGetDayAward; };
    return {
        {"Title", label("YiWeiYi_Desc14")},
        {"Btn_Quit", press(&DuelTasks::Close)},
        {"Btn_Daily", label("YiWeiYi_Desc15"), onWhile([this] { return !showsTasks_; }),
         press([this] { turn(false); })},
        {"Btn_Tasks", label("YiWeiYi_Desc16"), onWhile([this] { return showsTasks_; }),
         press([this] { turn(true); }), redPoint([] {
           return std::ranges::any_of(
               tasks(), [](const TaskShown& task) { return task.state == TaskShown::ready; });
         })},
        {"Note", label("YiWeiYi_Desc20")},

        {"Daily", showsWhile([this] { return !showsTasks_; })},
        {"Daily/Heading", label("YiWeiYi_Desc17")},
        {"Daily/Emblem", Trait{.draw = [=](Node node) { duels::showEmblem(node, division()); }}},
        {"Daily/Office", label("no"), showsWhile([=] { return !has(); })},
        {"Daily/Awards", itemCells([=] { return dailyRewards(now().m_office); })},
        {"Daily/None", label("没有可领取奖励"), showsWhile([=] { return !has(); })},
        {"Daily/Btn_Claim", label("Hook_Desc24"), showsWhile([=] { return !isClaimed(); }), enabledWhile(has),
         redPoint(has), press(DuelManager::claimDaily)},
        {"Daily/Claimed", label("AutoExport219"), showsWhile(isClaimed)},
    };
  }
  // The daily tab comes first, and list_ is switched off along with it.
  void awake() override { turn(false); }
  void enable() override { redrawsOn(DuelManager::changed); }
  // The flag shows or hides the daily part, while the list is a page of its own and has to be
  // switched separately.
  void turn(bool tasks) {
    showsTasks_ = tasks;
    list_.turnOn(tasks);
    redraw();
  }

  // The cells are taken by value, so clearing m_bind here doesn't touch a list that someone else
  // holds.
  static List<ItemCellData> withoutMarks(List<ItemCellData> cells) {
    for (auto& cell : cells) cell.m_bind = 0;
    return cells;
  }
  // A division without a row gives an empty Award.
  static List<ItemCellData> dailyRewards(int64_t division) {
    const auto& row = Fight1V1BaseData.Get(division).orEmpty();
    return withoutMarks(CommonUI::rewards(row.Award, DuelManager::rewardTier(row.OrderReward)));
  }

  static List<TaskShown> tasks() {
    List<TaskShown> all;
    for (const DuelManager::Task& task : DuelManager::tasks()) {
      // Boxes are among the manager's tasks but aren't listed here, so they don't count for the
      // red point of the tab either.
      if (task.isBox()) continue;
      const auto& [progress, target] = task;
      const bool isDone = task.isDone();
      all.push_back(
          {.state = TaskShown::stateOf(progress.m_isAward, isDone),
           .id = progress.m_attainmentDataID,
           .text = phrase("YiWeiYi_Desc13", target),
           .progress = taskProgress(progress.m_value, target, isDone),
           .rewards = withoutMarks(DuelManager::rewardsOf(progress.m_attainmentDataID))});
    }
    sortReadyFirst(all);
    // Turns round everything from the first claimed task to the end. With ready 5, doing 6 and
    // claimed 1, 2, 3 the list becomes 5, 6, 3, 2, 1. This relies on the sort having put the
    // claimed ones last; if none is claimed, the range is empty and nothing moves.
    std::ranges::reverse(std::ranges::find(all, TaskShown::claimed, &TaskShown::state), all.end());
    return all;
  }

  bool showsTasks_ = false;
  KeptOrder order_;
  TaskList list_{
      *this,
      "Tasks",
      [this] { return order_.of(tasks(), &TaskShown::id); },
      DuelManager::claim,
      {.claim = "Hook_Desc24", .claimed = "AutoExport219"}};
};

// Tasks of the ring. One tab lists those that begin anew with each season, the other those that stay.
class RingTasks final : public PanelScript {
  Controls controls() override {
    // Each tab's red point looks through that tab's own tasks, so it also appears on the tab that
    // isn't open.
    auto waits = [](bool endless) {
      return [=] {
        return std::ranges::any_of(
            tasks(endless), [](const TaskShown& task) { return task.state == TaskShown::ready; });
      };
    };
    return {
        {"Title", label("CrossServerTaskPanel_Title")},
        {"Btn_Quit", press(&RingTasks::Close)},
        {"Btn_Limited", onWhile([this] { return !endless_; }), Trait{.draw = Prefabs::colourArenaTab},
         redPoint(waits(false)), press([this] { turn(false); })},
        {"Btn_Limited/Text", label("CrossServerTaskPanel_Limited")},
        {"Btn_Endless", onWhile([this] { return endless_; }), Trait{.draw = Prefabs::colourArenaTab},
         redPoint(waits(true)), press([this] { turn(true); })},
        {"Btn_Endless/Text", label("CrossServerTaskPanel_Endless")},
    };
  }
  void enable() override {
    redrawsOn(RingFightManager::changed);
    on(&RingTasks::GS2U_CroFightRingAttainmentRet);
    send(msg::U2GS_GetCroFightRingAttainment{});
  }
  // The content of the reply isn't read here, as the entries are built from
  // RingFightManager::tasks(). Forgetting both orders lets the new states be sorted afresh,
  // whereas a redraw after changed keeps them.
  void GS2U_CroFightRingAttainmentRet(const msg::GS2U_CroFightRingAttainmentRet&) {
    orders_ = {};
    redraw();
  }
  void turn(bool endless) {
    // The exchange returns the tab that was open before. Pressing the open tab again therefore
    // redraws it but leaves the scroll position alone.
    const bool isOther = std::exchange(endless_, endless) != endless;
    redraw();
    if (isOther) child("Tasks/List").scrollTo(0);
  }

  static TaskShown shown(const FightTaskRow& row) {
    // The configured rows decide what is listed, and the server's record only adds to them. Where
    // it has none, one with just the id is used, so that the steps below need no special case.
    const auto known =
        lookUp(RingFightManager::tasks(), row.ID, &msg::RingAttainmentInfo::m_attainmentDataID);
    const auto task = known ? *known : msg::RingAttainmentInfo{.m_attainmentDataID = row.ID};
    const bool isDone = RingFightManager::isDone(task);
    const auto& condition = row.CondPara[0];
    // The kind picks the text as well as the layout of the numbers: kind 5 reads KFCJ_Text05.
    const std::string key = str("KFCJ_Text0", condition[0]);
    TaskShown shown{
        .state = TaskShown::stateOf(task.m_isAward, isDone),
        .id = row.ID,
        .rewards = RingFightManager::rewardsOf(row.ID)};
    // A task for a division names it from the third number and returns early, without a progress.
    if (condition[0] == RingFightManager::ofOffice) {
      shown.text = phrase(key, RingFightManager::division(condition[2]).name);
      return shown;
    }
    // The target sits at a different index for each layout. (5, 2, 10) puts 2 and 10 into the text
    // and measures against 10, at index 2; (1, 20) puts in 20 and measures against it, at index 1.
    const bool hasTwo = condition[0] == RingFightManager::ofFights;
    shown.text = hasTwo ? phrase(key, condition[1], condition[2]) : phrase(key, condition[1]);
    // The state is used here and not isDone, so a claimed task counts as finished as well.
    shown.progress = taskProgress(task.m_value, condition[hasTwo ? 2 : 1], shown.state != TaskShown::doing);
    return shown;
  }
  static List<TaskShown> tasks(bool endless) {
    constexpr int64_t never = 3;
    List<TaskShown> all;
    // Rows with reset type 3 go to the endless tab and all others to the limited one, so each row
    // is on exactly one tab. Each is built in a guarded() call of its own, not the loop as a
    // whole.
    for (const auto& row : FightTaskData.rows())
      if ((row.ResetType == never) == endless) guarded([&] { all.push_back(shown(row)); });
    sortReadyFirst(all);
    return all;
  }

  bool endless_ = false;
  // Indexed by endless_: 0 is the limited tab, 1 the endless one.
  std::array<KeptOrder, 2> orders_;  // for each tab
  TaskList list_{
      *this, "Tasks", [this] { return orders_[endless_].of(tasks(endless_), &TaskShown::id); },
      RingFightManager::claim};
};

}  // namespace

SCREEN(DuelManager::DuelTaskPanel, DuelTasks)
SCREEN(RingFightManager::RingFightTaskPanel, RingTasks)

}  // namespace layer
