#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "core/eventHub.h"
#include "screens/Screen.h"

// The frame with the daily screens as tabs: the day's activities, and what the player missed on earlier days.
namespace layer::DailyScreenManager {

// asLeft: the tab that showed last; once the player has quit, DailyTask.
enum DailyTab : int64_t { asLeft, DailyTask, RetrieveResources };
void openScreen(Callback<> back = {}, int64_t tab = asLeft);  // back runs once the player quits
void dismiss();                                               // closes the frame and all its screens
WayBack wayBackHere();                                        // for jumps from any of these screens
bool isRed();

inline const Screen<> DailyMainPanel{
    .path = "ui/DailyTaskPanel/DailyTaskMainPanel", .chain = Chains::dailyScreens - 2, .later = true};
inline const Screen<> DailyTaskPanel{
    .path = "ui/DailyTaskPanel/DailyTaskPanel", .chain = Chains::dailyScreens - 1, .later = true};
inline const Screen<> DailyTaskCalendarPanel{
    .path = "ui/DailyTaskPanel/DailyTaskCalendarPanel", .chain = Chains::dailyScreens + 2, .later = true};
// Takes the id of an activity.
inline const Screen<int64_t> DailyTaskTipsPanel{
    .path = "ui/DailyTaskPanel/DailyTaskTipsPanel", .chain = Chains::dailyScreens + 5};

struct Tab {
  std::string_view name, help;  // keys of texts
  std::string_view screen;      // its name
  int64_t functionId = 0, switchId = 0;
  bool (*redPoint)() = nullptr;
  void (*open)() = nullptr;
  void (*close)() = nullptr;

  bool isOpen() const;
};
const Tab& tab(int64_t number);
int64_t shownTab();
void setShownTab(int64_t tab);
void goBack();  // closes the screens, and leads back to where the player came from

}  // namespace layer::DailyScreenManager
