/*
 * Keeps the groups of the uncharted trial, decides which kinds are open and which deserve a red
 * dot, and shows the result of a fight. A kind's dungeon ids are computed from its number, and the
 * same rule tells the trial's dungeons from others. setGroups turns the server's list into the
 * sorted list that groups and groupOf read. The set of kinds looked at is kept per account and
 * cleared when the weekday changes.
 */
#include "features/trials/uncharted/UnchartedTrialManager.h"

#include <numeric>

#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "host/GameSceneManager.h"
#include "host/ScriptHostManager.h"
#include "host/Setup.h"
#include "schema/DungeonManager.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/guides/FeatureWays.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace UnchartedTrialManager {
namespace {

struct State {
  List<Group> groups;
  std::set<int64_t> seen;          // the kinds that the player has looked at today
  std::optional<int64_t> weekday;  // the day to which `seen` belongs
};
AccountState<State> state;

// The menu entry is hidden altogether when the setup lists no opening days.
bool opensEver() { return !ScriptCallHost::GetGlobalSetupTextParam2("Dun21OpenWeek").empty(); }
const MainMenuEntry entry{
    {.name = "UnchartedTrialBtn",
     .gate = StoryDungeonManager::gate,
     .area = MainMenuEntry::dungeons,
     .shows = opensEver,
     .red = isAnyKindRed,
     .press = [] { UnchartedTrialPanel.Open({}); },
     .textKey = "UnchartedTrialPanel_Title"}};

}  // namespace

// The ids of a kind are consecutive, and kinds lie 1000 apart: kind 1 starts at 2101101, kind 2 at
// 2102101. Kinds count from 1.
std::array<int64_t, dungeonsOfKind> dungeonsOf(int64_t kind) {
  constexpr int64_t first = 2101101, apart = 1000;
  std::array<int64_t, dungeonsOfKind> dungeons;
  std::iota(dungeons.begin(), dungeons.end(), first + apart * (kind - 1));
  return dungeons;
}
bool isUncharted(int64_t dungeonId) {
  for (int64_t kind = 1; kind <= kinds; ++kind)
    if (contains(dungeonsOf(kind), dungeonId)) return true;
  return false;
}
const DungeonHubManager::NotOfHub dungeons{isUncharted};
int64_t entryLevel(int64_t kind) {
  // The first dungeon of a kind stands for the whole kind.
  return layer::entryLevel(DungeonBaseNewData.Get(dungeonsOf(kind)[0]).orEmpty());
}
// The setup holds pairs of kind and weekday, so a kind open on several days has several pairs.
bool isOpenToday(int64_t kind) {
  return contains(
      ScriptCallHost::GetGlobalSetupTextParam2("Dun21OpenWeek"),
      List<int64_t>{kind, ScriptHostManager::DayOfWeek()});
}

// Picks the groups that belong to the trial, or those that don't, judging by a group's first
// dungeon. A group without dungeons can't be judged and is kept either way.
std::map<int64_t, msg::ExtendDungeonGroup> groupsOf(
    const msg::GS2U_ActiveExtendDungeonInfo& info, bool ofTrial) {
  std::map<int64_t, msg::ExtendDungeonGroup> groups;
  for (const auto& record : info.m_groupList) {
    const auto& dungeons = record.m_dungeonList;
    if (!dungeons.empty() && isUncharted(dungeons[0].m_dungeonID) != ofTrial) continue;
    auto& group = groups[record.m_type];
    // For a repeated kind the first record with dungeons wins, while an empty one gives way to a
    // later record.
    if (group.m_dungeonList.empty()) group = record;
  }
  return groups;
}

void setGroups(const msg::GS2U_ActiveExtendDungeonInfo& info) {
  state->groups.clear();
  for (const auto& [kind, record] : groupsOf(info, true)) {
    Group group{record};
    // Finds the kind's place in the display order. A kind that isn't listed keeps the sort id and
    // dungeon id that its group began with.
    for (const auto& [ofKind, place] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2("Fam_Turn")))
      if (ofKind == kind) {
        group.m_sortId = place;
        group.m_fbId = dungeonsOf(kind)[0];
      }
    state->groups.push_back(std::move(group));
  }
  // Kinds that can be entered come first, then those open today but above the player's level, then
  // closed ones. Within these, the sort id decides, and equal ones stay in order of kind, as the
  // map delivered them.
  std::ranges::stable_sort(state->groups, {}, [](const Group& group) {
    enum { canEnter, asksMore, closed };
    const bool isReached = PlayerInfo::myLevel() >= entryLevel(group.m_type);
    const auto state = !isOpenToday(group.m_type) ? closed : isReached ? canEnter : asksMore;
    return std::pair(state, group.m_sortId);
  });
}
const List<Group>& groups() { return state->groups; }
LookupResult<Group> groupOf(int64_t kind) { return lookUp(state->groups, kind, &Group::m_type); }

bool isRed(int64_t kind) {
  // The search is for a record that has the kind and otherwise default fields, so a kind whose
  // record already counts fights today doesn't match.
  return !state->seen.contains(kind) && isOpenToday(kind) &&
         contains(ServerValueManager::info().unchartedFightsToday, msg::UnchartedFbCount{.m_type = kind});
}
bool isAnyKindRed() {
  // The kinds are taken from today's fight records, so a kind without a record brings no red dot.
  return std::ranges::any_of(
      ServerValueManager::info().unchartedFightsToday, [](const auto& count) { return isRed(count.m_type); });
}
void markLookedAt(int64_t kind) { state->seen.insert(kind); }

namespace {

void leaveMap() {
  FeatureWays::leaveFor([] { UnchartedTrialPanel.Open({}); });
}
void GS2U_ActiveExtendDungeonFightResult(const msg::GS2U_ActiveExtendDungeonFightResult& result) {
  // Other results are dropped here, before the battle is closed.
  if (!isUncharted(result.m_dungeonID) || !DungeonEnd::concernsDungeon(result.m_dungeonID)) return;
  DungeonEnd::closeBattle();
  if (!DungeonManager::isMainCity()) GameSceneManager::ReleaseLocalState();  // the result may come late
  CommonNotice::openBattleResult(
      {.isWon = result.m_cur_star >= 1,
       .starCount = result.m_cur_star,
       .gains = gains(result),
       .dungeonId = result.m_dungeonID,
       .leave = leaveMap,
       .hidesBattleScreens = true});
}

void GS2U_CopyMapFightCount(const msg::GS2U_CopyMapFightCount&) {
  const int64_t today = ScriptHostManager::DayOfWeek();
  // The message serves just as an occasion to compare days. On the first one no day is stored, so
  // value_or yields today and nothing is cleared. Later, a stored 2 against today's 3 clears the
  // set, and the dots can show again.
  if (std::exchange(state->weekday, today).value_or(today) != today) state->seen.clear();
}

const Handlers handlers{GS2U_ActiveExtendDungeonFightResult, GS2U_CopyMapFightCount};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace
static void openScreen(Callback<> back) { UnchartedTrialPanel.Open(std::move(back)); }  // by name

}  // namespace UnchartedTrialManager

MODULE(
    "manager/UnchartedTrialManager", UnchartedTrialManager, reg, unreg,
    knownAs("isShowRedpoint", isAnyKindRed), knownAs("OpenMainPanel", openScreen))

}  // namespace layer
