#pragma once
#include "config/Chains.h"
#include "schema/Host.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"

// The main screen, which shows in cities and battles, and the small screens beside it.
namespace layer::MainMenuManager {

inline const Screen<> MainScreenPanel{
    .path = "ui/MainMenuPanel/NewMainMenuPanel", .chain = Chains::mainMenuScreens};
inline const Screen<> OldMainMenuPanel{
    .path = "ui/MainMenuPanel/MainMenuPanel",  // in the game state WorldState
    .chain = Chains::teamBarScreens};
inline const Screen<> MenuStripPanel{
    .path = "ui/MainMenuPanel/MainMenuPanelDy", .chain = Chains::mainMenuScreens};
inline const Screen<> PlayerHeadPanel{
    .path = "ui/MainMenuPanel/PlayerHeadPanel", .chain = Chains::mainMenuScreens};
// Opened with true it is folded.
inline const Screen<bool> BattleTeamPanel{
    .path = "ui/BaseTeamPanel/BattleScenceTeamPanel", .chain = Chains::mainMenuScreens};
inline const Screen<> TeamsBar{.path = "ui/TeamsPanel/TeamsBar", .chain = Chains::teamBarScreens};

inline constexpr std::string_view shown = "OnMainMenuInit";  // event: showPanel has opened the screens
void showPanel();                                            // as the rules of the player's map want it
// The rules of the player's map. Above 0 they show: AreaShow4 the latest lines of the chat, AreaShow9 the
// player's head, AreaShow14 items to use (PushItemManager), AreaShow16 the button to the guild's boss.
// AreaShow7: whether tasks or the team stand beside the main screen, see showPanel.
LookupResult<MapAISettingRow> mapRules();

Node bagButton();  // new items fly to it; empty: it doesn't show
void setBagButton(Node button);

// What others can tell the main screen, apart from its buttons.
struct Panel {
  virtual void sceneChanged() = 0;  // the player is on another map, and the main screen stays open
  virtual void hideLocked() = 0;    // the list of open functions has come
  virtual void functionOpened(int64_t functionId) = 0;
  virtual void uncoverSkills() = 0;  // folds the buttons that cover the skills
  virtual void unfoldAll() = 0;      // unfolds all groups of buttons
  // Shows the buttons of the dungeons. `back` runs when the player folds them again, or at once if
  // there are none.
  virtual void unfoldDungeons(Callback<> back) = 0;

 protected:
  ~Panel() = default;
};
inline ViewSlot<Panel> panel;
inline bool isUp() { return panel.taken(); }  // the main screen is there, though something may cover it

inline constexpr std::string_view pkModeChanged = "PkModeChanged";
std::optional<int64_t> pkMode();  // tells which players one can attack; empty: not known yet

void noteWebNotice();  // the login has found a notice about an activity on the web
bool hasWebNotice();   // for features that others bring along

}  // namespace layer::MainMenuManager
