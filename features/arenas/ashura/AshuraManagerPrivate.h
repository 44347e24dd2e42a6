#pragma once
#include <optional>
#include <string_view>

#include "config/Chains.h"
#include "features/arenas/ashura/AshuraManager.h"
#include "screens/Screen.h"
#include "shared/gains/Gains.h"
#include "shared/screens/TaskList.h"
#include "shared/screens/gates.h"

namespace layer::AshuraManager {

inline constexpr Gate gate{.functionId = 101};
inline constexpr int64_t firstMap = 2110001;
inline constexpr std::string_view changed = "AshuraChanged";  // event: something that this header tells

const AshuraBaseRow& base();
int64_t tier();  // the tier of rewards that holds for now
void showWinnersTitle(Node image);

// ---- tasks ----

struct Task {
  int64_t id = 0, kind = 0, target = 0, progress = 0;
  TaskShown::State state = TaskShown::doing;
};
List<Task> tasks();                                  // in the order of the table
bool rewardWaits(std::optional<int64_t> kind = {});  // can be claimed, for a task of that kind or of any
void claim(int64_t taskId);
Gains rewardOf(int64_t taskId);

// ---- in the fight ----

enum class Phase : int64_t { unopened, ready, open };
struct Fight {
  msg::GS2U_AshuraMapTime times = {};
  int64_t buffTime = 0, score = 0, kills = 0;
  // Players alive, times that the player may still fall, players in the main field. No value: not told yet.
  std::optional<int64_t> alive = {}, lives = {}, inMainField = {};
  List<msg::AshuraLeader> leaders = {};
  double closesAlone = 0;  // when the fight ends because nobody else has come; 0: others are there
  double rises = 0;        // when the fallen player rises by themselves; 0: they stand
  bool askedToRise = false;
  Phase phase() const { return Phase(times.m_state); }
};
const Fight& fight();
void rise();

// ---- screens ----

constexpr int64_t chain = Chains::duelScreens;
inline const Screen<Callback<>> AshuraPanel{.path = "ui/AshuraPanel/AshuraPanel", .chain = chain, .layer = 1};
inline const Screen<> AshuraRankPanel{
    .path = "ui/AshuraPanel/AshuraRankPanel", .chain = chain + 1, .layer = 1, .later = true};
inline const Screen<> AshuraRewardPanel{
    .path = "ui/AshuraPanel/AshuraRewardPanel", .chain = chain + 2, .layer = 1, .later = true};
inline const Screen<> AshuraTaskPanel{
    .path = "ui/AshuraPanel/AshuraTaskPanel", .chain = chain + 2, .layer = 1, .later = true};
inline const Screen<> AshuraFightPanel{
    .path = "ui/AshuraPanel/BloodyPanel", .chain = Chains::aboveMainMenu + 1};
inline const Screen<msg::GS2U_AshuraKillInfo> AshuraKillsPanel{
    .path = "ui/AshuraPanel/KOPanel", .chain = 100};

}  // namespace layer::AshuraManager
