#pragma once
#include "features/duels/DuelManager.h"
#include "screens/Once.h"
#include "screens/ViewSlot.h"
#include "screens/detours.h"

// Shared by the duel's sources.
namespace layer::DuelManager {

int64_t ownOffice();  // 0: none
bool rewardsWait();   // of the office or of a task; boxes stand by themselves
void buyFight(const WayBack& around);

inline constexpr std::string_view autoMatch = "1V1IsAutoMatch";  // an AutoMatchSwitch

// The open screen, as the manager talks to it.
struct Matching {
  virtual void findMatches() = 0;

 protected:
  ~Matching() = default;
};
inline ViewSlot<Matching> matching;

struct DuelVisit {
  Callback<> back = {};
  Once<bool> again = {};  // the next rival is looked for
};
inline const Screen<DuelVisit> DuelMainPanel{
    .path = "ui/1V1Panel/Fight1V1MainPanel", .name = "1V1MainPanel", .chain = Chains::duelScreens};
struct DuelEnded {
  msg::GS2U_OneFightSettleResult end = {};
  int64_t score = 0;  // of the season, with this fight
};
inline const Screen<DuelEnded> DuelResultPanel{
    .path = "ui/1V1Panel/Fight1V1ResultPanel", .chain = Chains::duelScreens, .layer = 1};

}  // namespace layer::DuelManager
