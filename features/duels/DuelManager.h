#pragma once
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "host/Callback.h"
#include "schema/DuelManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

// Duels: each evening one player is matched against another, and the score of the season leads to offices.
namespace layer::DuelManager {

void openScreen(Callback<> back = {}, bool again = false);  // again: matching goes on by itself
void askStanding();                                         // opens nothing
LookupResult<msg::GS2U_GetOneFightRet> duel();              // none until it was asked for
void forgetRecord();                                        // until the next answer there is none again
void findMatches();  // on the open screen: looks for a match, now and after each fight
bool isAuto();       // whether it does the latter, which the player chooses
void setAuto(bool on);

struct Task {
  msg::DuelAttainmentInfo told = {};
  int64_t target = 0;
  bool isBox() const { return told.m_attainmentDataID < 10; }  // of the day, on the main screen
  bool isDone() const { return told.m_value >= target; }
  bool waits() const { return isDone() && !told.m_isAward; }  // to be claimed
};
const List<Task>& tasks();  // as the server told them
void claim(int64_t taskId);
void claimDaily();  // the award of the player's office
List<ItemCellData> awardsOf(int64_t taskId);
inline constexpr std::string_view changed = "DuelChanged";  // any of what is above

// Which awards the world's level gives, also in the ring. Without any it is 0.
int64_t awardTier(const List<List<int64_t>>& tiers);

struct Division {
  std::string name = {}, emblemPicture = {}, gradePicture = {};
};
Division division(int64_t id);  // without a row it has no name
struct OfficeChange {
  Division before = {}, now = {};  // without a name before it is the first one
};
inline const Screen<OfficeChange> DuelOfficeChangePanel{
    .path = "ui/1V1Panel/FightOneOfficeChangePanel", .chain = Chains::duelScreens, .layer = 2};

inline const Screen<> DuelTaskPanel{
    .path = "ui/1V1Panel/Fight1V1TaskPanel", .chain = Chains::duelScreens + 1, .layer = 1};
inline const Screen<> DuelRewardPanel{
    .path = "ui/1V1Panel/Fight1V1wardPanel", .chain = Chains::duelScreens + 1, .layer = 1};
inline const Screen<> DuelHistoryPanel{
    .path = "ui/1V1Panel/Fight1v1History", .chain = Chains::duelScreens + 1, .layer = 1};

}  // namespace layer::DuelManager
