/*
 * Puts the border's screen into the world server's panel as a tab and fills it with four pages.
 * Opening runs from the tab's show function to Show(), which hands the page number unchanged to
 * the tab strip, so awake() has to add the tabs in the order of MainPage. Whenever the screen is
 * enabled it asks the server for fresh data, and the answers reach the pages through the event
 * `changed`.
 */
#include "features/wars/border/BorderInvasionMainPanel.h"
#include "core/timeText.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/border/BorderTrackPage.h"
#include "features/wars/border/BorderWarPage.h"
#include "features/wars/border/TreasureSnatchPage.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "schema/StormCityManager.h"
#include "screens/PanelScript.h"
#include "shared/player/Me.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace BorderInvasionManager;
using ScriptCallHost::phrase;

namespace {

const FeatureTab tab{
    WorldServerManager::panel,
    WorldServerManager::border,
    {.name = "BorderInvasionMainPanel_Tab",
     .show =
         [](int64_t page, int64_t) {  // 0: if the screen is open, it stays on its page
           // Page 3 opens honor in either case, while 0 opens the war page only if the screen is
           // closed.
           if (page || !BorderInvasionMainPanel.isOpen()) BorderInvasionMainPanel.Open(page ? page : warPage);
         },
     .hide = [] { BorderInvasionMainPanel.Close(); },
     .shows = isUnlocked,
     .redPoint = isAnyRed}};

class Panel final : public PanelScript {
  void awake() override {
    tabs_.addTab({.name = phrase("BJRQText14"), .page = &war_, .redPoint = [] {
                    return dailyRewardWaits() || hasInvitations();
                  }});
    tabs_.addTab(
        {.name = phrase("BJRQText102"), .page = &conquest_, .redPoint = [] { return hasReward(conquest); }});
    tabs_.addTab(
        {.name = phrase("BJRQText125"), .page = &honor_, .redPoint = [] { return hasReward(honor); }});
    tabs_.addTab(
        {.name = phrase("BJRQText135"), .page = &treasure_, .shows = isSnatchOpen, .redPoint = isSnatchRed});
  }
  void start() override {
    // PlayerPrefs belong to the device, so the key carries the player's id. A missing entry reads
    // as 0, which opens the news.
    if (isUnlocked() && !PlayerPrefs::GetInt(str("BorderInvasion", PlayerInfo::me().id)))
      WorldServerManager::WorldServerNewsPanel.Open(WorldServerManager::borderInvasion);
  }
  void enable() override {
    redrawsOn(changed);
    askWar();
    askTracks();
    askTreasure();
    send(msg::U2GS_dragon_city_info{}, quietly);
  }
  void secondUpdate() override {  // activities begin and end on the minute
    const int64_t minute = timer::timeOfDay() / 60;
    // The exchange stores the new minute and returns the old one, so redraw() runs once a minute:
    // 43830 seconds is minute 730, and the next redraw comes at 43860.
    if (std::exchange(minute_, minute) != minute) redraw();
  }

  int64_t minute_ = 0;
  TabStrip tabs_{*this, "Tabs"};
  BorderWarPage war_{*this, "War"};
  BorderTrackPage conquest_{*this, "Conquest", conquestTrack}, honor_{*this, "Honor", honorTrack};
  TreasureSnatchPage treasure_{*this, "Treasure"};

 public:
  void Show(int64_t page) { tabs_.switchTo(page); }
};

}  // namespace

std::string BorderInvasionManager::seasonDates() {
  // The dash between the dates is part of the second format.
  return dateText("Y.MM.DD", double(season().start)) + dateText("-Y.MM.DD", double(season().end));
}

SCREEN(BorderInvasionMainPanel, Panel)

}  // namespace layer
