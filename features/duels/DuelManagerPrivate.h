#pragma once
#include "features/duels/DuelManager.h"
#include "screens/Once.h"
#include "screens/ViewSlot.h"
#include "screens/detours.h"

// What only the sources of DuelManager and its screens share.
namespace layer::DuelManager {

int64_t ownDivision();  // the id of the player's division; 0: none
bool rewardsWait();  // the daily reward of the division or that of a task can be claimed; boxes don't count
void buyFight(const WayBack& around);

inline constexpr std::string_view autoMatch = "1V1IsAutoMatch";  // an AutoMatchSwitch

// What the manager asks of the main screen while that is open.
struct Matching {
  virtual void findMatches() = 0;

 protected:
  ~Matching() = default;
};
inline ViewSlot<Matching> matching;

struct DuelVisit {
  Callback<> back = {};
  Once<bool> again = {};  // the player comes from a fight: the screen looks for the next rival, if isAuto()
};
inline const Screen<DuelVisit> DuelMainPanel{
    .path = "ui/1V1Panel/Fight1V1MainPanel", .name = "1V1MainPanel", .chain = Chains::duelScreens};
struct DuelEnded {
  msg::GS2U_OneFightSettleResult end = {};
  int64_t score = 0;  // the player's points of the season, including this fight
};
inline const Screen<DuelEnded> DuelResultPanel{
    .path = "ui/1V1Panel/Fight1V1ResultPanel", .chain = Chains::duelScreens, .layer = 1};

}  // namespace layer::DuelManager
