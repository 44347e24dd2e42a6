/*
 * Draws the daily screen: a tab for each type that has activities, the list of the chosen type,
 * the calendar button and the points bar. Data is fetched anew from DailyTaskManager at each
 * redraw, which its events or a press on a tab bring about. activityCount() stores the ids that
 * draw() then reads by index, so it has to run first. The ids of drawn activities gather in seen_,
 * and their dots are taken away when the player leaves.
 */
#include "core/timeText.h"
#include "features/daily/ActivityTexts.h"
#include "features/daily/DailyScreenManager.h"
#include "features/daily/PointsBar.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/detours.h"
#include "shared/activities/Schedule.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/Effect.h"

namespace layer {

using namespace DailyTaskManager;
using ActivityTexts::offlinePlay;
using ScriptCallHost::phrase;

namespace {

// What an activity's button looks like and does in some of its states. A state that no entry names
// has no button.
struct Button {
  List<int64_t> states;
  std::string_view text, image;
  void (*press)(const Activity&);
  std::string_view effect = {};
};
// No state may stand in two entries, since drawButton takes the first that fits. NotOpenYet,
// NotTimeYet and DoneForToday are left out on purpose of the lookup: for them the cell shows a
// condition or the finished mark instead.
const Button buttons[] = {
    {{Goto, Continue},
     "map_transfer_to",
     "Atlas00/H00_btn_xiaoneih",
     [](const Activity& activity) { goToActivity(*activity.row); }},
    {{RewardWaits},
     "AwardItem_Get",
     "Atlas00/H00_btn_xiaoneil",
     [](const Activity& activity) { claim(activity.row->ID); },
     "Prefabs/VFX/UI/Fx_UI_lingqu"},
    {{Purchase},
     "AutoExport1282",
     "Atlas00/H00_btn_danei_02",
     [](const Activity& activity) { buyAttempts(activity.row->ID); }},
};

// Tells when an activity opens that the player can't do yet.
std::string condition(const Activity& activity) {
  const auto& row = *activity.row;
  if (activity.state == NotTimeYet) return hoursText(row.ID) + phrase("AutoExport1010");
  return activity.state == NotOpenYet ? CommonUI::openingOf(row.Openaction).text : std::string();
}

// The day's activities of the chosen type, and the bar with the points that all of them have given.
class Panel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Activities", rows(&Panel::activityCount, &Panel::draw), arrows()},
        {"Type", hidden()},
        {"Types", copies("Type", &Panel::types, &Panel::drawType), arrows("TypesUp", "TypesDown")},
        {"Btn_Calendar", press([] { DailyScreenManager::DailyTaskCalendarPanel.Open(); }),
         Trait{.draw = [this](Node button) { drawRunning(button); }}},
        {"Btn_Calendar/Text", label("AutoExport594")},
    };
  }
  void enable() override {
    // Sorts once per visit. Later redraws don't, so an activity doesn't jump away under the
    // player's finger when its state changes.
    sortActivities();
    markTiersSeen();
    redrawsOn(activitiesChanged, calendarChanged);
    // Coming back from a pause keeps the place in the list.
    if (!isPause()) child("Activities").scrollTo(0);
  }
  void disable() override {
    effects_.end();
    running_.end();
  }
  void gone() override {
    // The set is emptied before the loop, so the next visit starts with none. Each activity is
    // looked up again by its id, as the set holds no rows.
    for (int64_t id : std::exchange(seen_, {})) markSeen(*DailyTaskManager::activity(id).row);
  }

  // ---- types ----

  static List<int64_t> types() {
    List<int64_t> all;
    for (int64_t type = 1; type <= lastType; ++type)
      if (!shownActivities(type).empty()) all.push_back(type);
    return all;
  }
  // Types count from 1, so type 4 takes names[3]. A higher lastType needs another name here.
  void drawType(Node tab, int64_t type) {
    constexpr std::string_view names[] = {"AutoExport588", "AutoExport589", "AutoExport590", "AutoExport591"};
    tab.child("Back").setSprite(str("Atlas45/45_bb_RiChangDi0", type));
    tab.child("Text").setText(phrase(names[type - 1]));
    tab.child("Selected").setActive(type == DailyTaskManager::shownType());
    tab.setRedPoint(isTypeRed(type));
    tab.onPress(whileHere([this, type] {
      // A press on the chosen tab must not throw the list back to its top.
      if (type == DailyTaskManager::shownType()) return;
      showType(type);
      // Redrawn first, so that the list already holds the new type's activities when it is
      // scrolled.
      redraw();
      child("Activities").scrollTo(0);
    }));
  }

  // ---- activities ----

  int64_t activityCount() {
    // Kept for draw(), so that the count and the indexes belong to the same list.
    ids_ = shownActivities(shownType());
    return ids_.size();
  }
  void draw(Node cell, int64_t index) {
    const Activity activity = DailyTaskManager::activity(ids_[index]);
    const auto& row = *activity.row;
    // This activity is measured in time left rather than in attempts, so its cell shows a
    // countdown and a text in place of the count.
    const bool isTime = row.ID == offlinePlay;
    cell.onPress([id = row.ID] { DailyScreenManager::DailyTaskTipsPanel.Open(id); });
    cell.child("Icon").setTexture(ActivityTexts::picture(row));
    cell.child("Name").setText(row.Name);
    cell.child("Recommended").setActive(row.Recommend == 1);
    cell.child("Recommended/Text").setText(phrase("FB_describe8"));
    cell.child("Count").setText(isTime ? phrase("AutoExport1190") : ActivityTexts::count(activity));
    cell.child("Time").setActive(isTime);
    cell.child("Time").setText(timer::countdownText(double(ServerValueManager::info().offlineSecondsLeft)));
    cell.child("Points").setText(ActivityTexts::points(activity));
    cell.child("Condition").setText(condition(activity));
    // The mark for experience goes away once the reward is claimed.
    cell.child("Experience").setActive(!row.AwardEXP.empty() && !activity.taken);
    cell.child("Finished").setActive(activity.state == DoneForToday);
    cell.child("Finished/Text").setText(phrase("AutoExport597"));
    cell.setRedPoint(activity.red);
    drawButton(cell.child("Btn"), activity);
    // Only activities that were drawn count as seen. Those of a tab the player didn't open keep
    // their dots.
    seen_.insert(row.ID);
  }
  void drawButton(Node node, const Activity& activity) {
    auto button = std::ranges::find_if(
        buttons, [&](const Button& each) { return contains(each.states, activity.state); });
    const bool shows = button != std::end(buttons);
    node.setActive(shows);
    // Runs before the return below, so a button that goes away also gives up its effect.
    effects_.keep(node, shows ? button->effect : "");
    if (!shows) return;
    node.child("Text").setText(phrase(activity.row->ID == offlinePlay ? "Xianmeng_team21" : button->text));
    node.setSprite(button->image);
    // Holds a copy of the activity, because the one in draw() is gone by the time of the press.
    node.onPress([press = button->press, activity] { press(activity); });
  }

  void drawRunning(Node button) {
    const auto today = calendar(timer::dayOfWeek());
    // Only the entries of today's weekday carry marks, so another day would give no running one.
    const bool runs = std::ranges::count(today, CalendarEntry::running, &CalendarEntry::mark);
    if (runs) running_.keep("Prefabs/VFX/UI/Fx_ui_zhouli", button);
    else running_.end();
  }

  List<int64_t> ids_;
  // Ids of the activities drawn since the last gone().
  std::set<int64_t> seen_;  // until the player leaves, their dots stay
  Effects effects_;
  Effect running_;
  PointsBar points_{*this, "Points"};
};

}  // namespace

SCREEN(DailyScreenManager::DailyTaskPanel, Panel)

}  // namespace layer
