/*
 * Opens the screens that belong to the player's map and keeps a few facts that the main screen and
 * others ask for. showPanel reads the map's row of settings, opens or hides each screen
 * accordingly, and then announces that they are up. Messages from the server either set the flag
 * behind the energy button or are handed on to the carnival's screen. The attack mode is stored
 * first and announced afterwards, so listeners that ask for it get the new one.
 */
#include "shared/menu/MainMenuManager.h"

#include <cmath>

#include "config/MapAiSetting.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/GameSceneManager.h"
#include "schema/MainMenuManager.h"
#include "shared/activities/OpenWindow.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/tasks/TaskManager.h"

namespace layer {
namespace MainMenuManager {
namespace {

struct State {
  bool webNotice = false;
  Node bagButton;
};
ModuleState<State> state;

// False on maps where everybody fights alone.
bool showsTeam() {
  // Either test is enough: map 2910003 is excluded by its id whatever its ai, and a map with ai 6
  // whatever its id.
  constexpr int64_t arena = 2910003, alone[] = {117, 6, 3};
  return DungeonManager::map().id != arena && !contains(alone, DungeonManager::map().ai);
}

// Once the server has told that the player has more energy than they can hold, a button leads to dungeons
// that use it up. It shows until it is pressed.
struct Energy {
  bool overflows = false;
};
AccountState<Energy> energy;
void spendEnergy() {
  // Once this is false, the entry's `shows` fails and the button goes when the strip next looks at
  // its entries.
  energy->overflows = false;
  DungeonWays::openMainStory(0);
}
const MainMenuEntry energyEntry{
    {.name = "EnegyOverflow",
     .area = MainMenuEntry::strip,
     .shows = [] { return energy->overflows; },
     .press = spendEnergy,
     .textKey = "MainMenu_Energy"}};
// The message's content isn't read; its arrival alone raises the flag.
void GS2U_EnergyUISync(const msg::GS2U_EnergyUISync&) { energy->overflows = true; }

// The carnival's screen is one that others bring along: it only gets its records here.
void GS2U_CarnivalValidList(const msg::GS2U_CarnivalValidList& news) {
  callFeature("ServerOpenYearPanel.SetOpenData", {Value::object(news)});
}
void GS2U_CarnivalCfgRank(const msg::GS2U_CarnivalCfgRank& news) {
  callFeature("ServerOpenYearPanel.SetCfgData", {Value::object(news)});
}
void GS2U_CarnivalCfgRankGift(const msg::GS2U_CarnivalCfgRankGift& news) {
  callFeature("ServerOpenYearPanel.SetCfgRankData", {Value::object(news)});
}
void GS2U_CarnivalCfgSpecial(const msg::GS2U_CarnivalCfgSpecial& news) {
  callFeature("ServerOpenYearPanel.SetCfgSpecialData", {Value::object(news)});
}

const Handlers handlers{
    GS2U_EnergyUISync, GS2U_CarnivalValidList, GS2U_CarnivalCfgRank, GS2U_CarnivalCfgRankGift,
    GS2U_CarnivalCfgSpecial};

// Empty until setPkMode is first called, which pkMode() passes on as not known yet.
AccountState<std::optional<int64_t>> toldPkMode;
void setPkMode(double mode) {
  *toldPkMode = math::floor(mode);
  eventHub::emit(pkModeChanged);
}
void unfoldMenu() { panel.tell(&Panel::unfoldAll); }

}  // namespace

void showPanel() {
  const MapAISettingRow& setting = mapRules().orEmpty();
  const bool guide = GameSceneManager::IsGuideScene();
  if (!guide) {
    panel.tell(&Panel::sceneChanged);
    if (!MainScreenPanel.isOpen()) MainScreenPanel.Open();  // what covers it on the old map is over
  }
  // A map without a row still shows the player's head; a row with AreaShow9 at 0 hides it.
  if (!mapRules() || setting.AreaShow9 > 0) PlayerHeadPanel.Open();
  else PlayerHeadPanel.Hide();
  if (setting.AreaShow4 > 0 && !guide)
    for (auto chat : {"NewChatManager.ClearChatHistory", "NewChatManager.OpenMiniPanel"}) callFeature(chat);

  // The numbers are those of AreaShow7. With 1 the tasks open folded, with 2 unfolded. With 3 the
  // team opens unfolded if showsTeam() agrees, and with 4 it opens folded without that question.
  // Any other number, such as 0, opens neither.
  enum Beside { tasksFolded = 1, tasks, team, teamFolded };
  switch (setting.AreaShow7) {
    case tasksFolded:
    case tasks: TaskManager::TaskStripPanel.Open(setting.AreaShow7 == tasksFolded); break;
    case team:
      if (!showsTeam()) break;
      [[fallthrough]];
    case teamFolded: BattleTeamPanel.Open(setting.AreaShow7 == teamFolded); break;
  }
  if (!guide) MenuStripPanel.Open();
  // Comes after the opening above, as listeners take it to mean that the screens have been opened.
  eventHub::emit(shown);
  OpenWindow::armAll();
}
LookupResult<MapAISettingRow> mapRules() { return mapAiSetting(DungeonManager::map().id); }

std::optional<int64_t> pkMode() { return *toldPkMode; }

Node bagButton() { return state->bagButton; }
// The main screen sets an empty node when it is disabled.
void setBagButton(Node button) { state->bagButton = button; }

bool hasWebNotice() { return state->webNotice; }
void noteWebNotice() { state->webNotice = true; }

}  // namespace MainMenuManager

MODULE(
    "manager/MainMenuManager", MainMenuManager, showPanel, knownAs("ChangePlayerPKMMode", setPkMode),
    knownAs("OnResetMainmenuPanel", unfoldMenu))

}  // namespace layer
