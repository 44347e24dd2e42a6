#pragma once
#include <string>

#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "host/Callback.h"
#include "schema/Fight1V1Manager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

// Duels: each evening one player is matched against another, and the score of the season leads to offices.
namespace layer::Fight1V1Manager {

void openPanel(Callback<> back = {}, bool again = false);  // again: matching goes on by itself
void askStanding();                                        // opens nothing
Found<msg::GS2U_GetOneFightRet> duel();                    // none until it was asked for
void forget();                                             // until the next answer there is none again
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

struct Office {
  std::string name = {}, photo = {}, photo1 = {};
};
Office office(int64_t id);  // without a row it has no name
struct OfficeChange {
  Office before = {}, now = {};  // without a name before it is the first one
};
inline const Screen<OfficeChange> FightOneOfficeChangePanel{
    .path = "ui/1V1Panel/FightOneOfficeChangePanel", .chain = UISceneChainDef::DuelChain, .layer = 2};

inline const Screen<> Fight1V1TaskPanel{
    .path = "ui/1V1Panel/Fight1V1TaskPanel", .chain = UISceneChainDef::DuelChain + 1, .layer = 1};
inline const Screen<> Fight1V1wardPanel{
    .path = "ui/1V1Panel/Fight1V1wardPanel", .chain = UISceneChainDef::DuelChain + 1, .layer = 1};
inline const Screen<> Fight1v1History{
    .path = "ui/1V1Panel/Fight1v1History", .chain = UISceneChainDef::DuelChain + 1, .layer = 1};

}  // namespace layer::Fight1V1Manager
