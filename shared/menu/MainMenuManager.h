#pragma once
#include "config/Chains.h"
#include "schema/Host.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"

// The main screen, and what stands beside it.
namespace layer::MainMenuManager {

inline const Screen<> MainScreenPanel{
    .path = "ui/MainMenuPanel/NewMainMenuPanel", .chain = Chains::mainMenuScreens};
inline const Screen<> OldMainMenuPanel{
    .path = "ui/MainMenuPanel/MainMenuPanel",  // in the older game states
    .chain = Chains::teamBarScreens};
inline const Screen<> MenuStripPanel{
    .path = "ui/MainMenuPanel/MainMenuPanelDy", .chain = Chains::mainMenuScreens};
inline const Screen<> PlayerHeadPanel{
    .path = "ui/MainMenuPanel/PlayerHeadPanel", .chain = Chains::mainMenuScreens};
// Takes whether it is folded.
inline const Screen<bool> BattleTeamPanel{
    .path = "ui/BaseTeamPanel/BattleScenceTeamPanel", .chain = Chains::mainMenuScreens};
inline const Screen<> TeamsBar{.path = "ui/TeamsPanel/TeamsBar", .chain = Chains::teamBarScreens};

// Buttons that show in a way of their own: among those of the top, and among those that come and go.
inline constexpr std::string_view specialTopButtons[] =
    {"SignBtn", "SevenRewardBtn1", "SevenRewardBtn2", "OpenSYearBtn", "BourseBtn"},
                                  specialStripButtons[] = {"Promotion", "TimeBattleBtn"};

inline constexpr std::string_view shown = "OnMainMenuInit";
void showPanel();
LookupResult<MapAISettingRow> mapRules();  // what holds for the map of now

Node bagButton();  // gains fly there, if it shows
void setBagButton(Node button);

// What others tell the main screen beyond its buttons.
struct Panel {
  virtual void sceneChanged() = 0;                      // it stays, on another map
  virtual void hideLocked() = 0;                        // the list of open functions came
  virtual void functionOpened(int64_t functionId) = 0;  // it has just opened
  virtual void uncoverSkills() = 0;
  virtual void unfoldAll() = 0;                      // unfolds all groups of buttons
  virtual void unfoldDungeons(Callback<> back) = 0;  // as if the player had pressed the dungeons

 protected:
  ~Panel() = default;
};
inline ViewSlot<Panel> panel;
inline bool isUp() { return panel.taken(); }  // though something may cover it

inline constexpr std::string_view pkModeChanged = "PkModeChanged";
std::optional<int64_t> pkMode();  // nothing: nobody has told it

bool hasWebNotice();  // of an activity, on the web
void noteWebNotice();

}  // namespace layer::MainMenuManager
