#pragma once
#include "core/ModuleState.h"
#include "core/message.h"
#include "features/guild/contest/GuildContestManager.h"

// Shared by the sources of the contest.
namespace layer::GuildContestManager {

struct ContestState {
  std::array<List<msg::ContestGuild>, zones> guilds;
  Status status = Unpaired;
  int64_t begin = 0;      // of today's contest, a second of the day; 0: the schedule tells it
  int64_t nextStart = 0;  // of the next contest, in the server's seconds
  bool isOpen = false;    // a battle is on

  // Why the main menu calls the player: the first or the second battle is on, or the contest is over.
  enum Call : int64_t { none, first, second, over } call = none;
  bool wasCalled = false;  // they have answered that call

  msg::GS2U_RequestGCResultRet temple;
  msg::GS2U_GetManorResultRet dragonCity;
};
extern AccountState<ContestState> contest;

bool isForServer(int64_t isUnif);  // tables have other rewards (IsUnif 1) for servers that have united

extern const Handlers battleHandlers;
void lowerBridge();    // lets both guilds onto the battlefield, as the fight begins
void layDownBridge();  // the same without a sound

}  // namespace layer::GuildContestManager
