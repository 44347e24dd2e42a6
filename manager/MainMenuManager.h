#pragma once
#include "CommonClass/Screen.h"
#include "Config/UISceneChainDef.h"
#include "core/notBuilt.h"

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
inline void SetTweenposition() { notBuilt(); }  // lays out the timed entries anew while they show

bool haveNotice();  // of an activity, on the web
void SetHaveNotice();

}  // namespace MainMenuManager
