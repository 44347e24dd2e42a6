#pragma once
#include "CommonClass/Screen.h"
#include "CommonClass/Seat.h"
#include "Config/UISceneChainDef.h"
#include "core/notBuilt.h"
#include "schema/Host.h"

// The main screen, and what stands beside it.
namespace MainMenuManager {

inline const Screen<> MainMenuPanel{.path = "ui/MainMenuPanel/MainMenuPanel",
                                    .chain = UISceneChainDef::TeamsSceneChain};
inline const Screen<> TeamsBar{.path = "ui/TeamsPanel/TeamsBar", .chain = UISceneChainDef::TeamsSceneChain};

// Buttons that show in a way of their own: among those of the top, and among those that come and go.
inline constexpr std::string_view MainMenuTopSpecialShowIconName[] = {"SignBtn", "SevenRewardBtn1",
                                                                      "SevenRewardBtn2", "OpenSYearBtn",
                                                                      "BourseBtn"},
                                  MainMenuDynamicSpecialShowIconName[] = {"Promotion", "TimeBattleBtn"};

void ShowPanel();
Found<MapAISettingRow> setData();               // what holds for the map of now
inline void SetTweenposition() { notBuilt(); }  // lays out the timed entries anew while they show

inline Node bagBtn() { return {}; }  // gains fly there, if it shows

// What others tell the main screen beyond its buttons. It is up while the seat is taken.
struct Panel {
  virtual void ChangeScene() = 0;                   // it stays, on another map
  virtual void HideLocked() = 0;                    // the list of open functions came
  virtual void ShowLocked(int64_t functionId) = 0;  // it has just opened
  virtual void SwitchSkillPanel() = 0;
  virtual void OpenAllNode() = 0;                      // unfolds all groups of buttons
  virtual void CheckChangeFunOpenAdvanceNotice() = 0;  // another function opens next
  virtual void showUITrigger(bool shows) = 0;          // the button of a place on the map
  virtual void StrengthenBtnShow(bool shows) = 0;
  virtual void FBClicked(Callback<> back) = 0;  // as if the player had pressed the dungeons

 protected:
  ~Panel() = default;
};
inline Seat<Panel> panel;

bool haveNotice();  // of an activity, on the web
void SetHaveNotice();

}  // namespace MainMenuManager
