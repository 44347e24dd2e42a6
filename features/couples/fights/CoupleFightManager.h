#pragma once
#include "config/Table.h"
#include "features/rooms/FightRoom.h"
#include "schema/CoupleFightManager.h"
#include "screens/Screen.h"
#include "shared/screens/gates.h"

// The fights between couples: on some evenings, in seasons of four weeks.
namespace layer::CoupleFightManager {

inline constexpr Gate gate{.functionId = 122, .switchId = 43};

// What the server tells of the season to whoever looks at the fights: a partner who was called in may not
// know it.
LookupResult<msg::GS2U_GetCoupleFightRet> season();
std::optional<int64_t> fightsLeft();  // today, as far as the server has told
bool isOutOfFights();                 // for today, as far as the player knows
double nextWeekStart();               // when this week's results are reset
std::string ownRank();                // the player's rank
void openScreen(Callback<> back = {});
void openResult(const msg::CoupleFight& fight, bool isSettle);
msg::CoupleFighter ownPart(const msg::CoupleFight& fight);
inline constexpr int64_t hasFled = 3;  // a fighter's state
enum Outcome { won, lost, fled };
Outcome outcome(const msg::CoupleFight& fight);  // for the player

bool tasksAreRed();
void openTasks();

extern const FightRoom room;
bool careersMatch();  // of the two in it
inline constexpr std::string_view changed = "LoverFight_Changed", closed = "LoverFight_Closed";

struct CoupleFightResult {
  msg::CoupleFight fight = {};
  bool hasJustEnded = false;  // it has just ended
};
inline const Screen<Callback<>> CoupleFightPanel{.path = "ui/LoverFightPanel/LoverFightPanel", .chain = 140};
inline const Screen<CoupleFightResult> CoupleFightResultPanel{
    .path = "ui/LoverFightPanel/LoverFightResultPanel", .chain = 140, .layer = 1};
inline const Screen<> CoupleFightCareerPanel{
    .path = "ui/LoverFightPanel/LoverFBSwitchCareer", .chain = 141, .layer = 1};
inline const Screen<> CoupleFightRankPanel{
    .path = "ui/LoverFightPanel/LoverFightRankPanel", .chain = 141, .layer = 1};
inline const Screen<> CoupleFightRewardPanel{
    .path = "ui/LoverFightPanel/LoverFightRewardPanel", .chain = 142, .layer = 1};
inline const Screen<> CoupleFightTaskPanel{
    .path = "ui/LoverFightPanel/LoverFightTaskPanel", .chain = 142, .layer = 1};
inline const Screen<PastFights> CoupleFightHistoryPanel{
    .path = "ui/CrossServerPanel/CrossServerHistoryPanel", .chain = 130, .layer = 1};

}  // namespace layer::CoupleFightManager
