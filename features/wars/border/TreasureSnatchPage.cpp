/*
 * Describes the treasure snatch page as a table of named controls, whose texts, visibility and
 * actions read the manager's state when they are needed. One value steers most of it:
 * untilSnatch() is empty when no run is left in the season, 0 while the map is open, and otherwise
 * the seconds to wait. Zero shows the button, whose press runs goIn(); anything else shows the
 * waiting part.
 */
#include "features/wars/border/TreasureSnatchPage.h"

#include "core/timeText.h"
#include "features/wars/border/BorderInvasionMainPanel.h"
#include "features/wars/border/BorderInvasionManagerPrivate.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BorderInvasionManager;
using ScriptCallHost::phrase;

namespace {

constexpr int64_t aDay = 24 * 60 * 60;

// Takes the first span of the day. Without one it gives a default span, so dates() can still
// unpack a start and an end.
OpenWindow::Hours hoursToday() {
  const auto all = hours(treasureSnatch);
  return all.empty() ? OpenWindow::Hours() : all[0];
}
// An empty optional doesn't equal 0, so this is false out of season and the waiting part stays
// visible.
bool isOpenNow() { return untilSnatch() == 0; }
// Here "no run" also becomes 0, which is why the countdown asks for more than 0 before it shows.
int64_t secondsToStart() { return untilSnatch().value_or(0); }

int64_t entriesUsed() { return treasureEntries(); }
int64_t mostEntries() { return BorderTreasuryBaseData.Get(treasureMapId).orEmpty().Frequency; }

// Each refusal gives its own reason, and the request goes out only after all three checks.
void goIn() {
  if (!isOpenNow()) return say("AutoExport650");
  if (entriesUsed() >= mostEntries()) return say("BJRQText211");
  if (DungeonManager::canEnterMapOrSays(treasureMapId)) send(msg::U2GS_EnterDemonsBorder{});
}

std::string dates() {
  const auto [start, end] = hoursToday();
  return str(seasonDates(), ' ', timer::clockText(double(start)), '~', timer::clockText(double(end)));
}
List<ItemCellData> rewards() { return shownRewards(season().ofRewards(), &BorderRewardShowRow::OutShow); }

}  // namespace

Controls TreasureSnatchPage::controls() {
  return {
      {"Picture", sprite("bg_BianJingBaoKu/bg_BianJingBaoKu")},
      {"Title", label("BJRQText136")},
      {"Season", says([] { return phrase("BJRQText137", seasonNumber()); })},
      {"Text_Dates", label("BJRQText138")},
      {"Dates", says(dates)},
      {"Entries", says([] { return phrase("Chongwu_NewDesc2", str(entriesUsed(), '/', mostEntries())); })},
      {"Text_Rules", label("BJRQText139")},
      {"Rules", label("BJRQText140")},
      {"Text_Awards", label("BJRQText141")},
      {"Awards", itemCells(rewards)},

      {"Wait", showsWhile(std::not_fn(isOpenNow))},
      {"Wait/Text", says([] {
         // An optional that holds 0 still counts as true, so only an empty one gets the text about
         // the season.
         return untilSnatch() ? str(phrase("AutoExport641"), ':')
                              : phrase("BorderInvasionMainPanel_NoSeason");
       })},
      {"Wait/Time", showsWhile([] { return 0 < secondsToStart() && secondsToStart() <= aDay; }),
       countsDown(
           "BorderInvasionMainPanel_Wait", secondsToStart, Node::Timer::hours, &TreasureSnatchPage::redraw)},
      {"Wait/Days", showsWhile([] { return secondsToStart() > aDay; }),
       says([] { return str(secondsToStart() / aDay, phrase("arti_day")); })},
      {"Btn_Enter", showsWhile(isOpenNow), press(goIn),
       redPoint([] { return entriesUsed() < mostEntries(); })},
      {"Btn_Enter/Text", label("BJRQText142")},
  };
}

}  // namespace layer
