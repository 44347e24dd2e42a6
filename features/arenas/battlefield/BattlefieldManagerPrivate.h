#pragma once
#include <optional>
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "features/arenas/battlefield/BattlefieldManager.h"
#include "schema/BattlefieldManager.h"
#include "screens/MapViewSlot.h"
#include "screens/Screen.h"
#include "shared/screens/TaskList.h"

namespace layer::BattlefieldManager {

inline constexpr std::string_view changed = "BattleFieldChanged";  // event: the state, the maps or the tasks

enum State : int64_t { closed, withoutBoss, withBoss };
std::optional<int64_t> state();                              // nothing before the server has told it
inline bool isClosed() { return state() == State::closed; }  // false also before the server has told
int64_t openTime();                                          // when it opens next; 0: not known
double secondsToGo();                                        // until then, while it is closed

const msg::GS2U_BattlefieldPanelInfo& maps();  // its list is sorted by id

// ---- the tasks of the day ----

enum class Whose { player, guild };
struct Task {
  int64_t id = 0, kind = 0, target = 0, progress = 0;
  TaskShown::State state = TaskShown::doing;
};
List<Task> tasks(Whose whose);  // in the order of the table
bool rewardWaits(Whose whose);  // the player can claim a reward
inline bool rewardWaits() { return rewardWaits(Whose::player) || rewardWaits(Whose::guild); }
void claim(int64_t taskId, Whose whose);
const RealmsBattlefieldRow& rewards();  // the table's row with the rewards of all tasks

// ---- in the map ----

struct BattleView {  // the panel beside the fight, which hears the server's news here
  virtual void mapChanged(const msg::GS2U_BattlefieldMapObject& there) = 0;
  virtual void showRanks(const msg::GS2U_BFScoreRankSample& ranking) = 0;

 protected:
  ~BattleView() = default;
};
inline MapViewSlot<BattleView> battle;

int64_t score();  // the player's own
void setScore(int64_t score);
bool lookedAtChests();  // since the battlefield opened, the player has looked at what chests gave
void lookAtChests();

struct LessonBattle {  // the battle that teaches the battlefield, as the host tells it
  int64_t bosses = 0, chests = 0;
  bool sawBoss = false;
  List<msg::BattlefieldRanked> ranks = {};
};
LessonBattle& lessonBattle();

// ---- screens ----

void goTo(int64_t mapId);

struct BattlefieldVisit {
  Callback<> back = {};
  int64_t mapId = 0;  // the map to choose; 0: the best one
};
constexpr int64_t chain = Chains::battlefieldScreens + 1;
inline const Screen<BattlefieldVisit> BattlefieldMainPanel{
    .path = "ui/BattleFieldPanel/BattlefieldMainPanel", .chain = chain, .later = true};
inline const Screen<Callback<>> BattlefieldNoticePanel{
    .path = "ui/BattleFieldPanel/BattleFieldNotice", .name = "BattlefieldNotice", .chain = chain + 1};
inline const Screen<> BattlefieldRankPanel{
    .path = "ui/BattleFieldPanel/BattlefieldRankPanel", .chain = chain, .layer = 1, .later = true};
inline const Screen<> BattlefieldTaskPanel{
    .path = "ui/BattleFieldPanel/BattlefieldTaskPanel", .chain = chain, .layer = 1};
inline const Screen<msg::GS2U_BattlefieldMapResult> BattlefieldResultPanel{
    .path = "ui/BattleFieldPanel/BattleFieldResultPanel", .chain = chain, .layer = 1};
inline const Screen<int64_t> MapQueuePanel{
    .path = "ui/Common/LineUpEnterMap",
    .name = "lineUpEnterMap",
    .chain = Chains::messageBoxScreens,
    .layer = 1};
inline const Screen<> BattlefieldFightPanel{.path = "ui/BattleFieldPanel/BattleFieldPanel", .chain = 90};
inline const Screen<> BattlefieldLessonPanel{
    .path = "ui/BattleFieldPanel/BattleFieldGuidPanel", .name = BattlefieldFightPanel.name, .chain = 90};
inline const Screen<> BattlefieldChestPanel{
    .path = "ui/BattleFieldPanel/BattleFieldChestReward", .chain = chain, .layer = 1, .later = true};

}  // namespace layer::BattlefieldManager
