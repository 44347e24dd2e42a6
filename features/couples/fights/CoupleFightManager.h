#pragma once
#include "config/Table.h"
#include "features/rooms/FightRoom.h"
#include "schema/CoupleFightManager.h"
#include "screens/Screen.h"
#include "shared/screens/gates.h"

// Fights of couple against couple, open on some days of the week. A
// season lasts four weeks, and brings rewards by rank.
namespace layer::CoupleFightManager {

inline constexpr Gate gate{.functionId = 122, .switchId = 43};

// The season, and the player's rank in it. Nothing: the server tells them only to players who have opened the
// screen, and not to a partner who was invited into the room.
LookupResult<msg::GS2U_GetCoupleFightRet> season();
std::optional<int64_t> fightsLeft();  // today; nothing: the server hasn't told it yet
bool isOutOfFights();                 // false as well while it isn't known
double nextWeekStart();               // when this week's results are reset
std::string ownRank();
// The player is in their partner's room, and so is the partner. Whoever asks for the season is given a room
// of their own, so guests don't ask.
bool isGuest();
void openScreen(Callback<> back = {});
void openResult(const msg::CoupleFight& fight, bool hasJustEnded);
msg::CoupleFighter ownPart(const msg::CoupleFight& fight);
inline constexpr int64_t hasFled = 3;  // the m_state of a fighter who has left the fight
enum Outcome { won, lost, fled };
Outcome outcome(const msg::CoupleFight& fight);  // for the player

bool tasksAreRed();  // a task's reward waits
void openTasks();

extern const FightRoom room;
bool careersMatch();  // the two in the room fight as a man and a woman
// Events: the season, the room or a red dot has changed; the player has no room any more.
inline constexpr std::string_view changed = "LoverFight_Changed", closed = "LoverFight_Closed";

struct CoupleFightResult {
  msg::CoupleFight fight = {};
  bool hasJustEnded = false;  // the screen then leads out of the fight's map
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
