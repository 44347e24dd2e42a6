#pragma once
#include "core/ModuleState.h"
#include "features/guild/camp/GuildCampManager.h"

// What the feast and its boss share.
namespace layer::GuildCampManager {

struct Times {
  int64_t start = 0, boss = 0, end = 0;
};
struct CampState {
  std::optional<Times> times;
  msg::GuildCampInfo info;
  bool knowsBonus = false;  // of the guild: from where it rises
  int64_t lastGuildBonus = 0;
  bool justCame = false;
  bool feasts = false;  // when the player was last told of a phase
  bool bossGone = false;
  int64_t entered = 0;  // the day on which the player last went to the feast

  msg::CampRanks ranks[2], rankings[2];

  void forgetInfo() {
    info = {};
    knowsBonus = false;
    lastGuildBonus = 0;
  }
};
extern AccountState<CampState> camp;

void countDownToExp();
void scheduleBossFilm();
void watchPhases();  // their times changed
void applyPhase();   // another one has begun

extern const Handlers bossHandlers;

}  // namespace layer::GuildCampManager
