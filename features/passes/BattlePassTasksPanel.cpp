/*
 * Shows the daily gift and the tasks that bring experience. The chosen tab picks a list of ids
 * from badge(), tasksOf() joins them with the season's entries and the player's counts, and draw()
 * fills one copied node for each task. Nothing is kept between redraws except the tab, so a change
 * of the records only needs a redraw.
 */
#include "core/message.h"
#include "features/passes/BattlePassManagerPrivate.h"
#include "features/promotions/ActivityConditions.h"
#include "features/promotions/PromotionCenterManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace BattlePassManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> card{.path = "ui/BattlePassPanel/BattlePassTskPanel", .chain = Chains::promotionScreens + 1};
const FeatureTab tab{
    panel,
    tasks,
    {.name = "YYHD_bp41",
     .show = [] { card.Open(); },
     .hide = [] { card.Close(); },
     .redPoint = dailyRewardWaits}};

// The values come from the server and also index `limits` in draw(), so their order has to stay.
enum Limit : int64_t { unlimited, ofDay, ofSeason };

struct Task {
  // Points into the season's record, so a Task is meant for drawing at once and not for keeping.
  const msg::ActivityEntry* entry;
  int64_t times = 0;  // how often it was done
  // m_limit holds the kind of limit and then the number. {1, 3} means three times a day, and an
  // empty list means no limit.
  int64_t limit() const { return entry->m_limit.empty() ? unlimited : entry->m_limit[0]; }
  int64_t most() const { return entry->m_limit.size() > 1 ? entry->m_limit[1] : 0; }
  // After 3 of 3 times the task is done. An unlimited task never is, however often it was carried
  // out.
  bool isDone() const { return limit() != unlimited && most() <= times; }
};

// The tasks with these ids. Those that can still be done come first.
List<Task> tasksOf(const List<int64_t>& ids) {
  // These have to be references: the tasks point at entries of the activity, and a local copy
  // would be gone on return.
  const auto& activity = season().orEmpty();
  const auto& player = PromotionCenterManager::playerIn(activity.m_id).orEmpty();
  List<Task> all;
  // The result follows the ids, and an id without an entry in the season is left out.
  for (const int64_t id : ids)
    for (const auto& entry : activity.m_activityList)
      if (entry.m_id == id) all.push_back({&entry, PromotionCenterManager::timesClaimed(player, id)});
  // false sorts before true, which puts open tasks first; within both groups the id decides.
  std::ranges::stable_sort(
      all, {}, [](const Task& task) { return std::pair(task.isDone(), task.entry->m_id); });
  return all;
}

// The tasks that bring experience for the pass, and the daily gift for players who have bought a tier.
class Panel final : public PanelScript {
  Controls controls() override {
    // Rank 0 covers the gift with mask and hint. The claim button needs a paid rank and a waiting
    // gift at once.
    auto hasPaid = [] { return progress().m_rank_lv != 0; };
    auto hasNotPaid = [] { return progress().m_rank_lv == 0; };
    return {
        {"Daily/Level", says([] { return str(phrase("YYHD_bp1"), progress().m_battle_lv); })},
        {"Daily/Text", label("YYHD_bp30")},
        {"Daily/Amount", says([] {
           const auto& daily = badge().m_dailyReward;
           return phrase("YYHD_bp54", daily.empty() ? 0 : daily[0].m_number);
         })},
        {"Daily/Hint", label("YYHD_bp31"), showsWhile(hasNotPaid)},
        {"Daily/Mask", showsWhile(hasNotPaid)},
        {"Daily/Btn_Claim", label("YYHD_bp49"), showsWhile([=] { return hasPaid() && dailyRewardWaits(); }),
         redPoint(dailyRewardWaits), press(claimDaily)},
        {"Daily/Claimed", label("JiJin23"), showsWhile([] { return dailyReward() == Claim::taken; })},
        {"Task", hidden()},
        {"Tasks", copies("Task", &Panel::shown, &Panel::draw), arrows()},
    };
  }
  void awake() override {
    // The order matters: shown() takes tab 2 for the weekly tasks and any other for the daily
    // ones.
    for (std::string_view name : {"YYHD_bp47", "YYHD_bp48"})
      tabs_.addTab({.name = phrase(name), .turned = [this](bool) { redraw(); }});
  }
  void enable() override {
    redrawsOn(PromotionCenterManager::changed);
    // Only the first time is a tab chosen here; later the player finds the one that was open
    // before.
    if (!tabs_.currentTab()) tabs_.switchTo(1);
  }

  List<Task> shown() const {
    return tasksOf(tabs_.currentTab() == 2 ? badge().m_weeklytask : badge().m_dailytask);
  }
  void draw(Node row, const Task& task) {
    constexpr std::string_view limits[] = {"", "YYHD_bp27", "YYHD_bp28"};
    const auto& [entry, times] = task;
    const ConditionWay way = wayOfTask(*entry, wayBack());
    // Other kinds than these two show no text, which also keeps the index into `limits` within its
    // three entries. With {1, 3} and two times done, the text ends in 2/3.
    const bool isLimited = task.limit() == ofDay || task.limit() == ofSeason;
    row.child("ExpText").setText("EXP");
    row.child("Exp").setText(entry->m_coin_List.empty() ? 0 : entry->m_coin_List[0].m_amount);
    row.child("Text").setText(way.tip);
    row.child("Limit").setText(isLimited ? str(phrase(limits[task.limit()]), times, "/", task.most()) : "");
    row.child("Done").setText(phrase("Zhuanzhi_Text1"));
    row.child("Done").setActive(task.isDone());
    row.child("Btn_Go").setText(phrase("YuyanNewDesc12"));
    row.child("Btn_Go").setActive(!task.isDone());
    row.child("Btn_Go").onPress(way.go);
  }

  TabStrip tabs_{*this, "Tabs", "Tasks"};
};

}  // namespace

SCREEN(card, Panel)

}  // namespace layer
