/*
 * Turns an activity's config row and its progress into the icon path, the count and the points
 * that the daily screens show. Count and points share one "done/all" format, and both stop
 * counting once the player plays on without a limit.
 */
#include "features/daily/ActivityTexts.h"

#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;
using namespace DailyTaskManager;

namespace ActivityTexts {
namespace {

// The player has done enough for today, and may go on without a limit: nothing is counted any more.
bool isPlayedOn(const Activity& activity) {
  // Activity 36 keeps its count even in state Continue.
  constexpr int64_t counted = 36;
  return activity.state == Continue && activity.row->ID != counted;
}
// Green depends on progress against ActiveMAX, not on done against all: with ActiveMAX 3, two
// bought attempts and progress 3, the count is a green 3/5.
std::string progressText(const Activity& activity, int64_t done, int64_t all) {
  const std::string text = str(done, '/', all);
  return activity.progress >= activity.row->ActiveMAX ? Markup::inGreen(text) : text;
}

}  // namespace

std::string picture(const DailyActivityNewRow& row) { return "Textures/png/itemicon/" + row.Icon; }

std::string count(const Activity& activity) {
  const int64_t most = activity.row->ActiveMAX;
  if (!most) return {};
  if (isPlayedOn(activity)) return phrase("NewDailyTasks1");
  return phrase("AutoExport724") +
         progressText(activity, activity.progress, math::sum(most, activity.bought));
}
std::string points(const Activity& activity) {
  const auto& row = *activity.row;
  if (!row.ActiveVal || isPlayedOn(activity)) return {};
  // Below this VIP level the text names the level needed instead of any points.
  if (PlayerInfo::me().vip < row.VIPActiveVal) return phrase("AutoExport1294", row.VIPActiveVal);
  // Bought attempts add no points, so progress is capped: with ActiveMAX 3, ActiveVal 10 and
  // progress 5 this reads 30/30.
  return phrase("AutoExport725") +
         progressText(
             activity, math::product(std::min(activity.progress, row.ActiveMAX), row.ActiveVal),
             math::product(row.ActiveMAX, row.ActiveVal));
}

}  // namespace ActivityTexts
}  // namespace layer
