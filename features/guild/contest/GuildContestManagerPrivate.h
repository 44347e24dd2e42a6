#pragma once
#include "core/ModuleState.h"
#include "core/message.h"
#include "features/guild/contest/GuildContestManager.h"

// What the contest's day and its temple share.
namespace layer::GuildContestManager {

struct ContestState {
  std::array<List<msg::ContestGuild>, zones> guilds;
  Status status = Unpaired;
  int64_t begin = 0;      // second of the day; 0 as long as the schedule holds
  int64_t nextStart = 0;  // the server's time
  bool isOpen = false;    // a battle is on

  enum Call : int64_t { none, first, second, over } call = none;  // what the main menu tells of
  bool wasCalled = false;

  msg::GS2U_RequestGCResultRet temple;
  msg::GS2U_GetManorResultRet dragonCity;
};
extern AccountState<ContestState> contest;

bool isForServer(int64_t isUnif);  // awards differ once the world's servers have united

extern const Handlers battleHandlers;
void lowerBridge();  // the fight begins

}  // namespace layer::GuildContestManager
