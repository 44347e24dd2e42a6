/*
 * Lists a couple's tasks on a daily and a once-only tab, with their progress and rewards, and
 * leads the player to where a task is done. Opening the panel asks the server for the task news;
 * until the first news comes the list stays empty. The news fills claimed_, today_ and ever_, from
 * which statusOf() judges a task, and that status decides its place in the list, the tab's red dot
 * and what the row's button does. Asking for a reward changes nothing here until the server's
 * reply arrives.
 */
#include "schema/CoupleTaskPanel.h"
#include "core/timeText.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/fights/CoupleFightManager.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/people/SocialManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/gains/GotItems.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"
#include "shared/start/TimeManager.h"

namespace layer {

using namespace CoupleManager;
using ScriptCallHost::phrase;

namespace {

enum Reset : int64_t { once, daily };

// wayHome() is taken now, while leaving; on return the main panel opens first and the tasks after
// it.
Callback<> wayBackToTasks() {
  return [home = wayHome()] {
    home();
    openCoupleTasks();
  };
}
// Something that a couple has to do, and how the player gets to where it is done.
struct Condition {
  int64_t kind;  // as LoveTask.CondPara1 has it
  std::string_view text;
  void (*go)();
};
constexpr Condition conditions[] = {
    {1, "LOVEMain_DESC173", [] { CoupleTrialManager::openTrial(wayBackToTasks()); }},
    {2, "LOVEMain_DESC166", [] { SocialManager::Open(1, wayBackToTasks()); }},
    {3, "LOVEMain_DESC167", [] { goToPalace(Dating); }},
    {4, "LOVEMain_DESC168", [] { CoupleFightManager::openScreen(wayBackToTasks()); }},
    {5, "LOVEMain_DESC180", [] { goToPalace(Dating); }},
};
// Null for a kind that the table doesn't know; the row then shows a fixed text and its button
// leads nowhere.
const Condition* conditionOf(const LoveTaskRow& task) {
  auto found = std::ranges::find(conditions, task.CondPara1, &Condition::kind);
  return found == std::end(conditions) ? nullptr : found;
}

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Btn_Help",
         press([] { CommonNotice::showRedHelp(phrase("Couple_AttDesc1"), phrase("LOVEMain_DESC163")); })},
        {"AttainmentItem", hidden()},
        {"List", copies("AttainmentItem", &Panel::tasks, &Panel::draw)},
    };
  }
  void awake() override {
    // Daily comes first, which makes it page 1 of a visit's index and matches the initial tab_.
    for (Reset reset : {daily, once})
      tabs_.addTab(
          {.name = phrase(reset == daily ? "Couple_DailyTasks" : "Couple_LifeTasks"),
           .turned =
               [=, this](bool on) {
                 if (!on) return;
                 tab_ = reset;
                 showTab();
               },
           .redPoint =
               [=, this] {
                 return std::ranges::any_of(
                     tasksOf(reset), [this](auto* task) { return statusOf(*task) == claimable; });
               }});
    on(&Panel::GS2U_getWeddingTaskRewardResult);
  }
  void enable() override {
    // Listening starts before asking, so that the answer finds its handler.
    on(&Panel::GS2U_sendWeddingTaskInfo);
    auto ask = [] { send(msg::U2GS_getWeddingTaskInfo{}); };
    ask();
    TimeManager::askEachDay("LoveTaskPanel", whileHere(ask));
  }
  void disable() override { eventHub::emit(CoupleManager::redDotsChanged); }

  void secondUpdate() override {
    if (tab_ != daily) return;
    for (Node row : child("List").children()) row.child("Left").setText(untilTomorrow());
  }
  static std::string untilTomorrow() {
    constexpr double day = 24 * 3600;
    // A time of 90000 is 3600 seconds into its day, which leaves 82800; the day turns where
    // timer::time() is a multiple of 86400.
    return phrase("LOVEMain_DESC171", timer::countdownText(day - std::fmod(timer::time(), day)));
  }

  void showTab() {
    redraw();
    child("List").scrollTo(0);
  }

  // The order here is also the order of the list: rewards to claim on top, claimed ones at the
  // end.
  enum Status { claimable, going, claimed };
  int64_t progressOf(const LoveTaskRow& task) const {
    // Tasks of one tab with the same kind of condition share one count, and a kind that the server
    // didn't mention counts as 0.
    for (const auto& [kind, count] : task.ResetType == daily ? today_ : ever_)
      if (kind == task.CondPara1) return count;
    return 0;
  }
  Status statusOf(const LoveTaskRow& task) const {
    // Claimed has to be checked first, since a claimed task can still have its full progress and
    // would look claimable again.
    if (contains(claimed_, task.ID)) return claimed;
    return progressOf(task) >= task.CondPara2 ? claimable : going;
  }
  static List<const LoveTaskRow*> tasksOf(Reset reset) {
    constexpr int64_t retired[] = {6, 7};  // tasks with these kinds of conditions are never listed
    List<const LoveTaskRow*> tasks;
    for (const auto& task : LoveTaskData.rows())
      if (task.ResetType == reset && !contains(retired, task.CondPara1)) tasks.push_back(&task);
    return tasks;
  }
  List<const LoveTaskRow*> tasks() {
    auto tasks = isTold_ ? tasksOf(tab_) : List<const LoveTaskRow*>();
    // The ID breaks ties, so tasks of equal status keep a fixed order between redraws.
    std::ranges::sort(tasks, {}, [this](auto* task) { return std::pair(statusOf(*task), task->ID); });
    return tasks;
  }

  void draw(Node row, const LoveTaskRow* task) {
    const Condition* condition = conditionOf(*task);
    const Status status = statusOf(*task);
    // Progress is capped for display: 7 where 5 are needed shows as (5/5), with the second 5 in
    // green.
    const int64_t needs = task->CondPara2, done = std::min(progressOf(*task), needs);
    const std::string need = str(needs);
    row.child("Name").setText(phrase(condition ? condition->text : "和好友约会1次 (1/1)", needs));
    row.child("Progress")
        .setText(
            done < needs ? str("(", done, "/", Markup::inRed(need), ")")
                         : str("(", need, "/", Markup::inGreen(need), ")"));
    row.child("Left").setText(task->ResetType == daily ? untilTomorrow() : "");
    const auto rewards = CommonUI::rewards(task->Award);
    showItemCells(row.child("Awards"), rewards);
    // A title shows only when the task gives no items.
    const bool hasTitle = rewards.empty() && task->AwardTitle > 0;
    PlayerTitleManager::showTitle(row.child("Title"), hasTitle ? task->AwardTitle : 0);
    row.child("Claimed").setActive(status == claimed);
    row.child("Btn_Go").setActive(status != claimed);
    row.child("Btn_Go").setRedPoint(status == claimable);
    row.child("Btn_Go").setText(phrase(status == claimable ? "AwardItem_Get" : "map_transfer_to"));
    // The press acts on the status as it was drawn; a change reaches it through the redraw that
    // follows news or a reply.
    row.child("Btn_Go").onPress(whileHere([=, this, id = task->ID] {
      if (status == claimable) send(msg::U2GS_getWeddingTaskReward{id});
      else if (condition) goTo(*condition);
    }));
  }
  void goTo(const Condition& condition) {
    // The condition lies in the constant table, so it outlives the closing of both panels.
    eventHub::emit(CoupleManager::closeMainPanel);
    Close();
    condition.go();
  }

  void GS2U_sendWeddingTaskInfo(const msg::GS2U_sendWeddingTaskInfo& news) {
    isTold_ = true;
    claimed_ = news.m_task_list;
    // Clearing first makes kinds missing from the news fall back to 0 instead of keeping an old
    // count.
    today_.clear();
    ever_.clear();
    for (const auto& progress : news.m_dayPro_list) today_[progress.m_type] = progress.m_num;
    for (const auto& progress : news.m_pro_list) ever_[progress.m_type] = progress.m_num;
    showTab();
  }
  void GS2U_getWeddingTaskRewardResult(const msg::GS2U_getWeddingTaskRewardResult& reply) {
    if (refused(reply.m_result)) return;
    auto gained = CommonUI::rewards(LoveTaskData.Get(reply.m_id).orEmpty().Award);
    for (auto& item : gained) item.m_multiple = 1;
    CommonNotice::showGained(gained);
    // Noted here so that the row turns to claimed without waiting for the next task news.
    claimed_.push_back(reply.m_id);
    showTab();
  }

  TabStrip tabs_{*this, "Tabs"};
  Reset tab_ = daily;
  bool isTold_ = false;
  List<int64_t> claimed_;
  std::map<int64_t, int64_t> today_, ever_;  // by the kind of their condition

 public:
  void Show(const CoupleVisit& page) {
    comesBackTo(page.back);
    tabs_.switchTo(page.index);
  }
};

}  // namespace

SCREEN(CoupleManager::CoupleTaskPanel, Panel)

}  // namespace layer
