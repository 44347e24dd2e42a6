#pragma once
#include "features/duels/Fight1V1Manager.h"
#include "screens/Once.h"
#include "screens/Seat.h"
#include "screens/detours.h"

// Shared by the duel's sources.
namespace layer::Fight1V1Manager {

int64_t ownOffice();  // 0: none
bool awardsWait();    // of the office or of a task; boxes stand by themselves
void buyFight(const WayBack& around);

inline constexpr std::string_view autoMatch = "1V1IsAutoMatch";  // an AutoMatchSwitch

// The open screen, as the manager talks to it.
struct Matching {
  virtual void findMatches() = 0;

 protected:
  ~Matching() = default;
};
inline Seat<Matching> matching;

struct Opened {
  Callback<> back = {};
  Once<bool> again = {};  // the next rival is looked for
};
inline const Screen<Opened> Fight1V1MainPanel{
    .path = "ui/1V1Panel/Fight1V1MainPanel", .name = "1V1MainPanel", .chain = UISceneChainDef::DuelChain};
struct DuelEnded {
  msg::GS2U_OneFightSettleResult end = {};
  int64_t score = 0;  // of the season, with this fight
};
inline const Screen<DuelEnded> Fight1V1ResultPanel{
    .path = "ui/1V1Panel/Fight1V1ResultPanel", .chain = UISceneChainDef::DuelChain, .layer = 1};

}  // namespace layer::Fight1V1Manager
