/*
 * Shows the week's activities in seven columns, filled from calendar(weekday) whenever the panel
 * is enabled or calendarChanged arrives. Each cell gets a name, hours, a marker for today and a
 * frame effect, and a press leads to the activity or its tips. Every fill is followed a frame
 * later by a fit of the common height.
 */
#include "core/timeText.h"
#include "features/daily/DailyScreenManager.h"
#include "features/daily/DailyTaskManager/DailyTaskManager.h"
#include "features/ladder/LadderManager.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"
#include "shared/screens/Effect.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace DailyTaskManager;
using ScriptCallHost::phrase;

namespace {

// A row without ID gets a fixed text. Only the ladder's row without a jump of its own gets a
// second line, which tells knockout days from the others.
std::string nameOf(const FunctionForeRow& row, int64_t weekday) {
  if (!row.ID) return phrase("AutoExport959");
  const std::string name = OpenactionData.Get(row.ID).orEmpty().Name;
  if (row.ID != LadderManager::gate.functionId || row.JumpId) return name;
  return str(
      name, "\n(", phrase(LadderManager::isKnockoutDay(weekday) ? "NEW_1v1_Des2" : "NEW_1v1_Des1"), ')');
}
std::string timeOf(const CalendarEntry& entry) {
  constexpr int64_t hour = 3600;
  // Times are in seconds. If both lie within the first hour, a fixed text replaces them; otherwise
  // 36000 and 43200 give "10:00~12:00".
  if (entry.start < hour && entry.end < hour) return phrase("AutoExport742");
  return durationText("HH:mm", double(entry.start)) + "~" + durationText("HH:mm", double(entry.end));
}

// Sends the player to the activity, or shows its tips if no jump leads there.
void choose(const FunctionForeRow& row) {
  // A row without ID goes this way too: activityOfFunction(0) finds nothing, so it would otherwise
  // end at the message below.
  if (!row.ID || row.JumpId) return UIJumpManager::jumpTo(row.JumpId, DailyScreenManager::wayBackHere());
  if (const int64_t id = activityOfFunction(row.ID)) return DailyScreenManager::DailyTaskTipsPanel.Open(id);
  say("日常任务中未找到该任务配置");
}

// The activities of this week, with a column for each day.
class Panel final : public PanelScript {
  Controls controls() override {
    Controls all{
        {"Title", label("AutoExport734")},
        {"Btn_Quit", press(&Panel::Close)},
        {"Entry", hidden()},
        {"Week", arrows()}};
    // Weekday 1 takes its title from AutoExport735, weekday 7 from AutoExport741.
    for (int64_t weekday = 1; weekday <= 7; ++weekday) {
      const std::string column = str("Week/Day", weekday);
      all.push_back({column + "/Title", label(str("AutoExport", 734 + weekday))});
      all.push_back(
          {column + "/Entries",
           copies(
               "Entry", [weekday] { return calendar(weekday); },
               [this, weekday](Node cell, const CalendarEntry& entry) { draw(cell, entry, weekday); })});
    }
    return all;
  }
  void enable() override {
    on(calendarChanged, &Panel::fill);
    fill();
  }
  void disable() override { effects_.end(); }

  void fill() {
    redraw();
    // The heights are measured a frame later, when the new cells have had time to be laid out.
    nextFrame(&Panel::fit);
  }
  void draw(Node cell, const CalendarEntry& entry, int64_t weekday) {
    // entry.mark is the index, so the order of these paths must follow the values of that enum,
    // and a new mark needs a path here.
    constexpr std::string_view frames[] = {
        "", "Prefabs/VFX/UI/Fx_ui_zhouli_biankuang_low", "Prefabs/VFX/UI/Fx_ui_zhouli_biankuang"};
    cell.child("Name").setText(nameOf(*entry.row, weekday));
    cell.child("Time").setText(timeOf(entry));
    cell.child("Today").setActive(weekday == timer::dayOfWeek());
    effects_.keep(cell, frames[entry.mark], Chains::dailyScreens + 4);
    // The press comes long after draw has returned, so the lambda keeps its own copy of the row
    // handle instead of a reference to entry.
    cell.onPress([row = entry.row] { choose(*row); });
  }

  void fit() {  // all days scroll together, so the week is as high as the longest day
    double longest = 0;
    for (Node day : child("Week").children()) longest = std::max(longest, day.child("Entries").size().height);
    child("Week").setSize({child("Week").size().width, longest});
  }

  Effects effects_;
};

}  // namespace

SCREEN(DailyScreenManager::DailyTaskCalendarPanel, Panel)

}  // namespace layer
