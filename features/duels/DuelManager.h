#pragma once
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "host/Callback.h"
#include "schema/DuelManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

// Duels: in the evening the server finds a rival for the player, and they fight
// one against one. Fights bring points, and with enough points of a season the
// player rises to a higher division. Messages call a division an office.
namespace layer::DuelManager {

// again: the screen looks for the next rival at once, if isAuto().
void openScreen(Callback<> back = {}, bool again = false);
void askStanding();                               // asks for the player's season, and opens nothing
LookupResult<msg::GS2U_GetOneFightRet> season();  // the player's season; nothing: it isn't known today
void forgetSeason();                              // the season is unknown until the server tells it again
void findMatches();                               // the main screen, if open, turns isAuto() on and searches
bool isAuto();                                    // after each fight the screen looks for the next rival
void setAuto(bool on);

// A number of fights, for a reward. Boxes stand on the main screen, and count the fights of one day.
struct Task {
  msg::DuelAttainmentInfo progress = {};
  int64_t target = 0;
  bool isBox() const { return progress.m_attainmentDataID < 10; }
  bool isDone() const { return progress.m_value >= target; }
  bool waits() const { return isDone() && !progress.m_isAward; }  // its reward can be claimed
};
const List<Task>& tasks();  // in the server's order
void claim(int64_t taskId);
void claimDaily();  // the daily reward of the player's division
List<ItemCellData> rewardsOf(int64_t taskId);
inline constexpr std::string_view changed = "DuelChanged";  // event: anything above may differ now

// Rewards come in tiers, which grow with the world's level. Finds the present tier in a table's column
// OrderReward; 0: the level is below the first one. The ring uses it as well.
int64_t rewardTier(const List<List<int64_t>>& tiers);

struct Division {
  std::string name = {}, emblemPicture = {}, gradePicture = {};
};
Division division(int64_t id);  // without a name: there is none with this id
struct DivisionChange {
  Division before = {}, now = {};  // before has no name: it is the player's first division
};
inline const Screen<DivisionChange> DuelDivisionChangePanel{
    .path = "ui/1V1Panel/FightOneOfficeChangePanel", .chain = Chains::duelScreens, .layer = 2};

inline const Screen<> DuelTaskPanel{
    .path = "ui/1V1Panel/Fight1V1TaskPanel", .chain = Chains::duelScreens + 1, .layer = 1};
inline const Screen<> DuelRewardPanel{
    .path = "ui/1V1Panel/Fight1V1wardPanel", .chain = Chains::duelScreens + 1, .layer = 1};
inline const Screen<> DuelHistoryPanel{
    .path = "ui/1V1Panel/Fight1v1History", .chain = Chains::duelScreens + 1, .layer = 1, .later = true};

}  // namespace layer::DuelManager
