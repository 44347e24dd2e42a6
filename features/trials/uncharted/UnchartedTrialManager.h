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

// The kinds and the first tabs of the hub have the same numbers and come in one list. Their dungeons tell
// them apart; a group without any counts where nothing else has its number.
std::map<int64_t, msg::ExtendDungeonGroup> groupsOf(
    const msg::GS2U_ActiveExtendDungeonInfo& info, bool ofTrial);

// What the server tells of the kinds: those that the player may enter, those of higher levels, the others.
struct Group : msg::ExtendDungeonGroup {
  int64_t m_sortId = 0, m_fbId = 0;
};
void setGroups(const msg::GS2U_ActiveExtendDungeonInfo& info);
const List<Group>& groups();
LookupResult<Group> groupOf(int64_t kind);

// One that is open and not fought yet shows red until the player has looked at it.
bool isRed(int64_t kind);
bool isAnyKindRed();
void markLookedAt(int64_t kind);

// Takes what follows once it is quit.
inline const Screen<Callback<>> UnchartedTrialPanel{
    .path = "ui/UnchartedTrialPanel/UnchartedTrialPanel", .chain = Chains::unchartedTrialScreens};
// Takes the kind.
inline const Screen<int64_t> UnchartedTrialChallengePanel{
    .path = "ui/UnchartedTrialPanel/UnchartedTrialChallengePanel", .chain = Chains::unchartedTrialScreens};

}  // namespace UnchartedTrialManager
}  // namespace layer
