/*
 * Shows when the contest is, which guilds fight in the five zones, and the buttons to the battle
 * and the temple. On opening it asks the server for the guilds and the temple, and on a new day
 * also for the next start. The answers change the state in GuildContestManager, whose events make
 * the panel redraw from it. The button to the battle doesn't depend on the conditions for
 * entering; enter() checks them on the press and tells what is wrong.
 */
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/guild/GuildManager.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/guild/contest/GuildContestManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/newDay.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"

namespace layer {

using namespace GuildContestManager;
using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace {

// When the contest is, who fights whom, and the ways to the battle and to the temple.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("GuildContendHegemonyPanel_Title")},
        {"Time", says([] { return scheduleText(true); })},
        {"Listed", says([] {
           return phrase(
               "GuildContendHegemonyPanel_Listed",
               durationText("HH:mm", double(GetGlobalSetupParam("GuildCraftListTime"))));
         })},
        {"Prepare", says([] {
           return phrase("GuildContendHegemonyPanel_Prepare", GetGlobalSetupParam("GuildCraft_PreTime"));
         })},
        {"Battles", showsWhile([] { return today().begin > 0; }), says(&Panel::battleHoursText)},
        {"Next", showsWhile([this] { return untilNext() > 0; }),
         countsDown("GuildContendHegemonyPanel_Next", &Panel::untilNext, Node::Timer::hours, &Panel::redraw)},
        {"Zones", copies("Zones/Zone", &Panel::zoneNumbers, &Panel::drawZone)},
        {"Btn_Enter", label("GuildContendHegemonyPanel_Enter"), redPoint(canJoinBattle), press(&Panel::enter),
         showsWhile([] { return DungeonManager::map().id != battlefield; })},
        {"Btn_Temple", label("GuildContendHegemonyPanel_Temple"),
         redPoint([] { return canTakeTempleReward() || GuildAuctionManager::isContestRed(); }),
         press([] { openTemple(); })},
    };
  }
  void enable() override {
    redrawsOn(contestChanged, templeRedPoint, GuildManager::redPoints);
    if (isNewDay()) askForNextContest();
    askForContest();
    askForTemple();
  }

  static constexpr int64_t battlefield = 3300001;
  // Below 0 once the start has passed, and also before the server has told it, when nextContest()
  // is 0; the Next control is hidden in both cases.
  double untilNext() { return double(nextContest()) - timer::time(); }
  std::string battleHoursText() {
    // The first battle is counted on from the begin, the second back from the end. With begin
    // 72000, end 74400 and battles of 900 and 1200 seconds, the spans are 72000 to 72900 and 73200
    // to 74400.
    const Today day = today();
    return phrase(
        "GuildContendHegemonyPanel_Battles", spanText(day.begin, math::sum(day.begin, day.firstBattle)),
        spanText(math::difference(day.end, day.secondBattle), day.end));
  }

  // Keep these within 1 to 5, because guildsOf() throws for a zone that has no list.
  List<int64_t> zoneNumbers() { return {1, 2, 3, 4, 5}; }
  void drawZone(Node row, int64_t zone) {
    constexpr std::string_view names = "SABCD";
    row.child("Name").setText(phrase("GuildContendHegemonyPanel_Zone", names.substr(size_t(zone - 1), 1)));
    const auto& guilds = guildsOf(zone);
    // Once matched, places 0 and 1 are one fight and 2 and 3 the next, so the loop goes in twos;
    // before that each guild stands alone.
    const int64_t together = today().status == Matched ? 2 : 1;
    std::string text;
    for (int64_t i = 0; i < guilds.size(); i += together) {
      const std::string guild = Markup::safe(guilds[i].m_name);
      const std::string rival =
          together > 1 && i + 1 < guilds.size() ? Markup::safe(guilds[i + 1].m_name) : "";
      // Free places have empty names. A pair without any guild is skipped, and a guild without a
      // rival stands without the VS: A against B, then C alone, gives "A VS B, C".
      if (guild.empty() && rival.empty()) continue;
      text +=
          str(text.empty() ? "" : ", ",
              guild.empty() || rival.empty() ? guild + rival : phrase("{0} VS {1}", guild, rival));
    }
    row.child("Guilds").setText(text.empty() ? phrase("GuildContendHegemonyPanel_Nobody") : text);
    row.child("Own").setActive(ownZone() == zone);
    row.child("Own").setText(phrase("GuildContendHegemonyPanel_Own"));
  }

  void enter() {
    // The first check that fails tells its reason and ends the attempt. The second also accepts
    // the clock, so a player can ask to enter during battle hours even if isOpen hasn't been set
    // yet.
    if (!takesPart()) return say("GuildContendHegemonyPanel_NotInvited");
    if (!canJoinBattle() && !inBattleTime()) return say("GuildContendHegemonyPanel_NotNow");
    // Says itself why the map can't be entered, so no message is needed here.
    if (DungeonManager::canEnterMapOrSays(battlefield)) enterContest();
  }
};

}  // namespace

SCREEN(GuildContestPanel, Panel)

}  // namespace layer
