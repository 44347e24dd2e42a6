/*
 * Shows when the feast and the boss come, what they bring, and the way into the camp. Opening it
 * asks the server for the times; until the answer arrives, the panel shows what is already known,
 * and the answer redraws it through `newInfo`. The countdowns redraw it too when they run out, so
 * lines that depend on the phase appear or vanish without being opened anew.
 */
#include "core/timeText.h"
#include "features/guild/bonfire/GuildBonfire.h"
#include "features/guild/camp/GuildStationManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/GameBattleManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace GuildStationManager;
using ScriptCallHost::phrase;

namespace {

// What happens in the camp, and the way there.
class StationPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&StationPanel::Close)},
        {"Title", label("GuildStationPanel_Title")},
        {"Rules", label("GuildStationPanel_Rules")},
        {"Hours", says(hours)},
        {"Starts", showsWhile([] { return ServerNextTime() > 0; }),
         countsDown("GuildStationPanel_Starts", ServerNextTime, Node::Timer::hours, &StationPanel::redraw)},
        {"Rewards", itemCells(GetRewardPreview)},
        {"Most", says([] { return phrase("GuildStationPanel_Most", mostBoundDiamonds()); })},
        {"Fire", says([] { return phrase("GuildStationPanel_Fire", GuildBonfire::GetStartTime()); })},
        {"Btn_Enter", label("GuildStationPanel_Enter"), redPoint(RedPoint), press(enter),
         showsWhile([] { return !IsInCameMap(); })},
        {"Boss", showsWhile(BossFuncIsOpen)},
        {"Boss/Name", says([] { return GameBattleManager::nameOfMonster(GetBossId()); })},
        {"Boss/Comes", showsWhile([] { return BossNextOpenTime() > 0; }),
         countsDown("GuildStationPanel_Comes", BossNextOpenTime, Node::Timer::hours, &StationPanel::redraw)},
        {"Boss/Btn_Rewards", label("GuildStationPanel_Rewards"),
         press([] { GuildBossRank_Preview.onLayer(GuildStationPanel.layer).Open({}); })},
        {"Boss/Btn_Ranks", label("GuildStationPanel_Ranks"),
         press([] { GuildBossRank.onLayer(GuildStationPanel.layer).Open({}); })},
    };
  }
  void enable() override {
    // Listening comes before asking, so the answer can't be missed.
    redrawsOn(newInfo);
    ReqBossInfo();
  }

  static std::string hours() {
    const auto window = NextOpenTime();
    // Dividing seconds by 60 lets a format for minutes and seconds show hours and minutes: 72000
    // becomes 1200, which reads as 20:00. Without known hours the line stays empty.
    return window ? str(timer::timeS_MS(double(window->start) / 60), "-",
                        timer::timeS_MS(double(window->end) / 60))
                  : "";
  }
  static void enter() {
    // The choice is made at the press, not when the panel was drawn, as the feast may have begun
    // in between.
    if (InActivity()) RequestEnterMap();
    else GuildBonfire::EnterMap();
  }
};

}  // namespace

SCREEN(GuildStationManager::GuildStationPanel, StationPanel)

}  // namespace layer
