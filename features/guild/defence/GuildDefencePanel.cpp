/*
 * Tells the player when the guild's defence takes place and lets them in from there. Each opening
 * asks the server for the current state, and the changed event redraws the controls, which read
 * everything afresh from GuildDefenceManager.
 */
#include "core/timer.h"
#include "features/guild/defence/GuildDefenceManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"

namespace layer {

using namespace GuildDefenceManager;

namespace {

// Tells when the guild's defence is, and leads there.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("GuardGuildPanel_Title")},
        {"Time", says(openingHours)},
        {"Next", showsWhile([this] { return untilNext() > 0; }),
         countsDown("GuardGuildPanel_Next", &Panel::untilNext, Node::Timer::hours, &Panel::redraw)},
        {"Btn_Enter", label("GuardGuildPanel_Enter"), redPoint(isRed), press(&Panel::enter),
         showsWhile([] { return DungeonManager::map().id != mapID; })},
    };
  }
  void enable() override {
    redrawsOn(changed);
    askForDefence();
  }

  // Seconds until the next one begins. While openingTime() is still 0 the result is far below
  // zero, which keeps Next hidden.
  double untilNext() { return double(openingTime()) - timer::time(); }
  void enter() {
    if (!isRunning()) return say("GuardGuildPanel_NotNow", openingHours());
    if (DungeonManager::canEnterMapOrSays(mapID)) enterDefence();
  }
};

}  // namespace

SCREEN(GuildDefencePanel, Panel)

}  // namespace layer
