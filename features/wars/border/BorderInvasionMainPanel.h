#pragma once
#include "features/wars/border/BorderInvasionManager.h"
#include "screens/Screen.h"

// The border's screen, which is a tab of the world server's screen, and the screens that open from it.
namespace layer::BorderInvasionManager {

enum MainPage : int64_t { warPage = 1, conquestPage, honorPage, treasurePage };
inline const Screen<int64_t> BorderInvasionMainPanel{
    .path = "ui/BorderInvasionScript/BorderInvasionMainPanel", .chain = 128, .layer = 1};
std::string seasonDates();  // "2024.05.01-2024.05.28"

inline const Screen<Points> BorderBuyPointsPanel{
    .path = "ui/BorderInvasionScript/BorderBPRewardBuyPanel", .chain = 299, .layer = 2};

// The bosses that guard the borders, with a tab for each server. The given one is open; 0: the player's own.
inline const Screen<int64_t> BorderGuardMapPanel{
    .path = "ui/BorderInvasionScript/BorderGuardMapPanel", .chain = 350, .layer = 2, .later = true};
struct ChosenGuard {
  int64_t server = 0, boss = 0;
};
inline const Screen<ChosenGuard> BorderGuardDetailPanel{
    .path = "ui/BorderInvasionScript/BorderGuardDetailPanel", .chain = 97, .layer = 2, .later = true};
// Shows the model of the boss that BorderGuardDetailPanel describes, behind that screen.
inline const Screen<> BorderGuardModelPanel{
    .path = "ui/BorderInvasionScript/BorderGuardDetailBgPanel", .chain = 350, .layer = 1};

}  // namespace layer::BorderInvasionManager
