#pragma once
#include <array>
#include <map>

#include "config/Chains.h"
#include "config/Table.h"
#include "schema/DungeonHubManager.h"
#include "screens/Screen.h"

namespace layer {

struct DungeonBaseNewRow;

// Eight kinds of dungeons, each open on some weekdays. Each kind has six; the first one stands for it.
namespace UnchartedTrialManager {

inline constexpr int64_t kinds = 8, dungeonsOfKind = 6;
std::array<int64_t, dungeonsOfKind> dungeonsOf(int64_t kind);
bool isUncharted(int64_t dungeonId);
int64_t entryLevel(int64_t kind);
bool isOpenToday(int64_t kind);

// The server sends the groups of this trial (ofTrial) and those of the dungeon hub in one list, and numbers
// both from 1. The first dungeon of a group tells to which of the two it belongs. A group without dungeons
// counts for both, unless another one has its number.
std::map<int64_t, msg::ExtendDungeonGroup> groupsOf(
    const msg::GS2U_ActiveExtendDungeonInfo& info, bool ofTrial);

// What the server tells of a kind, with its place in the list and its first dungeon.
struct Group : msg::ExtendDungeonGroup {
  int64_t m_sortId = 0, m_fbId = 0;
};
// Sorted: the kinds that the player can enter today, then those that need a higher level, then closed ones.
void setGroups(const msg::GS2U_ActiveExtendDungeonInfo& info);
const List<Group>& groups();
LookupResult<Group> groupOf(int64_t kind);

// A kind that is open today and wasn't fought yet has a red dot until the player has looked at it.
bool isRed(int64_t kind);
bool isAnyKindRed();
void markLookedAt(int64_t kind);

// Is handed what runs once the player quits it.
inline const Screen<Callback<>> UnchartedTrialPanel{
    .path = "ui/UnchartedTrialPanel/UnchartedTrialPanel", .chain = Chains::unchartedTrialScreens};
// Is handed the kind.
inline const Screen<int64_t> UnchartedTrialChallengePanel{
    .path = "ui/UnchartedTrialPanel/UnchartedTrialChallengePanel", .chain = Chains::unchartedTrialScreens};

}  // namespace UnchartedTrialManager
}  // namespace layer
