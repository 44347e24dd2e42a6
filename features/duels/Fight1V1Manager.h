#pragma once
#include <string>

#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/Fight1V1Manager.h"
#include "screens/Screen.h"
#include "shared/cells/GetIconSprite.h"

// Duels: each evening one player is matched against another, and the score of the season leads to offices.
namespace Fight1V1Manager {

inline void OpenPanel(Callback<> /*back*/ = {}, bool /*again: matching goes on by itself*/ = false) {
  notBuilt();
}
inline void RequestFightInfo() { notBuilt(); }                        // opens nothing
inline Found<msg::GS2U_GetOneFightRet> duel() { return notBuilt(); }  // none until it was asked for
inline void forget() { notBuilt(); }                                  // what it was

// Ids below 10 are the boxes of the day.
struct Task {
  msg::DuelAttainmentInfo told = {};
  int64_t target = 0;
  bool waits() const { return !told.m_isAward && told.m_value >= target; }  // to be claimed
};
inline const List<Task>& tasks() { return notBuilt(); }
inline void claim(int64_t /*taskId*/) { notBuilt(); }
inline void claimDaily() { notBuilt(); }  // the award of the player's office
inline List<ItemCellData> awardsOf(int64_t /*taskId*/) { return notBuilt(); }

// Which awards the world's level gives, also in the ring. Without any it is 0.
inline int64_t GetRewardIndexByWorldLevel(const List<List<int64_t>>& /*tiers*/) { return notBuilt(); }

struct Office {
  std::string name = {}, photo = {}, photo1 = {};
};
inline Office office(int64_t /*id*/) { return notBuilt(); }  // without a row it has no name
struct OfficeChange {
  Office before = {}, now = {};  // without a name before it is the first one
};
inline const Screen<OfficeChange> FightOneOfficeChangePanel{
    .path = "ui/1V1Panel/FightOneOfficeChangePanel", .chain = UISceneChainDef::QilingChain, .layer = 2};

inline const Screen<> Fight1V1TaskPanel{
    .path = "ui/1V1Panel/Fight1V1TaskPanel", .chain = UISceneChainDef::QilingChain + 1, .layer = 1};
inline const Screen<> Fight1V1wardPanel{
    .path = "ui/1V1Panel/Fight1V1wardPanel", .chain = UISceneChainDef::QilingChain + 1, .layer = 1};
inline const Screen<> Fight1v1History{
    .path = "ui/1V1Panel/Fight1v1History", .chain = UISceneChainDef::QilingChain + 1, .layer = 1};

}  // namespace Fight1V1Manager
