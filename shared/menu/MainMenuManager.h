#pragma once
#include "config/UISceneChainDef.h"
#include "schema/Host.h"
#include "screens/Screen.h"
#include "screens/Seat.h"

// The main screen, and what stands beside it.
namespace layer::MainMenuManager {

inline const Screen<> NewMainMenuPanel{
    .path = "ui/MainMenuPanel/NewMainMenuPanel", .chain = UISceneChainDef::MainInterfaceChain};
inline const Screen<> MainMenuPanel{
    .path = "ui/MainMenuPanel/MainMenuPanel",  // in the older game states
    .chain = UISceneChainDef::TeamsSceneChain};
inline const Screen<> MainMenuPanelDy{
    .path = "ui/MainMenuPanel/MainMenuPanelDy", .chain = UISceneChainDef::MainInterfaceChain};
inline const Screen<> PlayerHeadPanel{
    .path = "ui/MainMenuPanel/PlayerHeadPanel", .chain = UISceneChainDef::MainInterfaceChain};
// Takes whether it is folded.
inline const Screen<bool> BattleScenceTeamPanel{
    .path = "ui/BaseTeamPanel/BattleScenceTeamPanel", .chain = UISceneChainDef::MainInterfaceChain};
inline const Screen<> TeamsBar{.path = "ui/TeamsPanel/TeamsBar", .chain = UISceneChainDef::TeamsSceneChain};

// Buttons that show in a way of their own: among those of the top, and among those that come and go.
inline constexpr std::string_view MainMenuTopSpecialShowIconName[] =
    {"SignBtn", "SevenRewardBtn1", "SevenRewardBtn2", "OpenSYearBtn", "BourseBtn"},
                                  MainMenuDynamicSpecialShowIconName[] = {"Promotion", "TimeBattleBtn"};

inline constexpr std::string_view shown = "OnMainMenuInit";
void showPanel();
Found<MapAISettingRow> mapRules();  // what holds for the map of now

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
inline Seat<Panel> panel;
inline bool isUp() { return panel.taken(); }  // though something may cover it

inline constexpr std::string_view pkModeChanged = "PkModeChanged";
std::optional<int64_t> pkMode();  // nothing: nobody has told it

bool haveNotice();  // of an activity, on the web
void setHaveNotice();

}  // namespace layer::MainMenuManager
