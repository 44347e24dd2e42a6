#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "core/eventHub.h"
#include "screens/Screen.h"

// The daily screens: what there is to do each day, and what was missed. They are tabs of one frame.
namespace layer::DailyScreenManager {

enum DailyTab : int64_t { asLeft, DailyTask, RetrieveResources };
void openScreen(Callback<> back = {}, int64_t tab = asLeft);  // back runs once the player quits
void dismiss();                                               // all of them
WayBack wayBackHere();  // for sending the player elsewhere from any of them
bool isRed();

inline const Screen<> DailyMainPanel{
    .path = "ui/DailyTaskPanel/DailyTaskMainPanel", .chain = Chains::dailyScreens - 2, .later = true};
inline const Screen<> DailyTaskPanel{
    .path = "ui/DailyTaskPanel/DailyTaskPanel", .chain = Chains::dailyScreens - 1, .later = true};
inline const Screen<> DailyTaskCalendarPanel{
    .path = "ui/DailyTaskPanel/DailyTaskCalendarPanel", .chain = Chains::dailyScreens + 2, .later = true};
// With an activity.
inline const Screen<int64_t> DailyTaskTipsPanel{
    .path = "ui/DailyTaskPanel/DailyTaskTipsPanel", .chain = Chains::dailyScreens + 5};

struct Tab {
  std::string_view name, help;  // keys of texts
  std::string_view screen;
  int64_t functionId = 0, switchId = 0;
  bool (*redPoint)() = nullptr;
  void (*open)() = nullptr;
  void (*close)() = nullptr;

  bool isOpen() const;  // to the player
};
const Tab& tab(int64_t number);
int64_t shownTab();
void setShownTab(int64_t tab);  // the player chose it
void goBack();                  // the player quits

}  // namespace layer::DailyScreenManager
