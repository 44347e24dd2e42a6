/*
 * Announces the camp's feast and boss with their times and rewards, and takes the player there.
 * Opening the screen asks for the times, and the news that follows redraws it. The way in depends
 * on whether the feast or fight is running, and the button for it is hidden from a player who is
 * in the camp already.
 */
#include "core/timeText.h"
#include "features/guild/bonfire/GuildBonfire.h"
#include "features/guild/camp/GuildCampManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace GuildCampManager;
using ScriptCallHost::phrase;

namespace {

// Tells when the feast and the boss are in the camp and what they bring, and leads there.
class MainPanel final : public PanelScript {
  // The boss's rewards and ranks are opened on this screen's own layer instead of their usual one.
  // The whole boss group stays hidden until bossIsUnlocked().
  Controls controls() override {
    return {
        {"Btn_Quit", press(&MainPanel::Close)},
        {"Title", label("GuildStationPanel_Title")},
        {"Rules", label("GuildStationPanel_Rules")},
        {"Hours", says(campHoursText)},
        {"Starts", showsWhile([] { return untilFeast() > 0; }),
         countsDown("GuildStationPanel_Starts", untilFeast, Node::Timer::hours, &MainPanel::redraw)},
        {"Rewards", itemCells(rewardPreview)},
        {"Most", says([] { return phrase("GuildStationPanel_Most", mostBoundDiamonds()); })},
        {"Fire", says([] { return phrase("GuildStationPanel_Fire", GuildBonfire::hoursText()); })},
        {"Btn_Enter", label("GuildStationPanel_Enter"), redPoint(isRed), press(enter),
         showsWhile([] { return !isInCamp(); })},
        {"Boss", showsWhile(bossIsUnlocked)},
        {"Boss/Name", says([] { return MonsterInfo::nameOf(todaysBoss()); })},
        {"Boss/Comes", showsWhile([] { return untilBoss() > 0; }),
         countsDown("GuildStationPanel_Comes", untilBoss, Node::Timer::hours, &MainPanel::redraw)},
        {"Boss/Btn_Rewards", label("GuildStationPanel_Rewards"),
         press([] { GuildBossRewardPanel.onLayer(GuildCampMainPanel.layer).Open({}); })},
        {"Boss/Btn_Ranks", label("GuildStationPanel_Ranks"),
         press([] { GuildBossRankPanel.onLayer(GuildCampMainPanel.layer).Open({}); })},
    };
  }
  // Listens before it asks, so that an answer can't slip by unseen.
  void enable() override {
    redrawsOn(newInfo);
    askForTimes();
  }

  static std::string campHoursText() {  // minutesSeconds() is handed minutes, so it writes hours and minutes
    const auto window = openingTime();
    // The window is in seconds of the day: a start of 75600 divided by 60 is 1260, written as
    // 21:00. Without a known window the text is empty.
    return window ? str(timer::minutesSeconds(double(window->start) / 60), "-",
                        timer::minutesSeconds(double(window->end) / 60))
                  : "";
  }
  // enterMap() serves the camp outside of feast and fight only, so while these run the way leads
  // through enterCamp().
  static void enter() {
    if (isRunning()) enterCamp();
    else GuildBonfire::enterMap();
  }
};

}  // namespace

SCREEN(GuildCampManager::GuildCampMainPanel, MainPanel)

}  // namespace layer
