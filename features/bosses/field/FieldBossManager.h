#pragma once
#include "features/promotions/PromotionCenterManager.h"
#include "schema/FieldBossManager.h"
#include "screens/Screen.h"
#include "shared/activities/OpenWindow.h"

// An activity of some days during which a boss comes to the fields, each day at the same times.
namespace layer::FieldBossManager {

bool isRunning();
double endsIn();
void openOnceTold(Callback<> back = {});  // opens the screen once the server has sent the rewards

// Seconds until a boss comes next, today or tomorrow. Missing if the activity ends before.
std::optional<int64_t> untilBirth();
// The hours in which a boss is there: those that run now, or else the next ones.
std::optional<OpenWindow::Turn> hours();
struct BossBirth {
  int64_t bossId = 0, mapId = 0;  // 0: unknown
};
BossBirth bornIn(int64_t number);  // the boss of these hours, which are numbered from 1

inline constexpr std::string_view changed = "WildBossActivityChanged";
enum RewardState : int64_t { notReached, claimable, claimed };
const List<msg::FieldBossAward>& rewards();
void claim(int64_t index);

// 1 and 2: the boss is there, and the main menu calls the player; 3: it is gone.
void setBossState(int64_t bossState);
inline constexpr int64_t bossIsGone = 3;

inline const Screen<Callback<>> FieldBossPanel{
    .path = "ui/WildBossActivityPanel/WildBossActivityTopPanel", .chain = 100};

}  // namespace layer::FieldBossManager
