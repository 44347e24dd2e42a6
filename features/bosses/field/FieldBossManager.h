#pragma once
#include "features/promotions/PromotionCenterManager.h"
#include "schema/FieldBossManager.h"
#include "screens/Screen.h"
#include "shared/activities/OpenWindow.h"

// For some days a boss comes to the fields, each day at the same times.
namespace layer::FieldBossManager {

bool isRunning();
double endsIn();
void openOnceTold(Callback<> back = {});  // its screen opens once the server has told of the awards

// When it comes today, or else tomorrow: the seconds until its next birth, and the hours in which it does.
std::optional<int64_t> untilBirth();
std::optional<OpenWindow::Turn> hours();
struct BossBirth {
  int64_t bossId = 0, mapId = 0;  // 0: nobody told
};
BossBirth bornIn(int64_t number);  // of the hours

inline constexpr std::string_view changed = "WildBossActivityChanged";
enum RewardState : int64_t { notReached, claimable, claimed };
const List<msg::FieldBossAward>& awards();
void claim(int64_t index);

void setBossState(
    int64_t bossState);  // as the server counts: in the first two the main menu calls the player
inline constexpr int64_t bossIsGone = 3;

inline const Screen<Callback<>> FieldBossPanel{
    .path = "ui/WildBossActivityPanel/WildBossActivityTopPanel", .chain = 100};

}  // namespace layer::FieldBossManager
