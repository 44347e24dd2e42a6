#pragma once
#include "core/ModuleState.h"
#include "features/guild/camp/GuildCampManager.h"

// Shared by the sources of the feast and of the boss.
namespace layer::GuildCampManager {

struct Times {
  int64_t start = 0, boss = 0, end = 0;
};
struct CampState {
  std::optional<Times> times;
  msg::GuildCampInfo info;
  bool knowsBonus = false;  // the bonus for all members was told before: a new one shows by how much it grew
  int64_t guildBonusGrowth = 0;
  bool justCame = false;    // to the camp, and hasn't gone to the fire yet
  bool feastWasOn = false;  // the feast was on when applyPhase() last looked
  bool bossGone = false;
  int64_t entered = 0;  // the day on which the player last went to the feast, since the server opened

  msg::CampRanks ranks[2], rankings[2];  // of players and of guilds: the first few, and all

  void forgetInfo() {
    info = {};
    knowsBonus = false;
    guildBonusGrowth = 0;
  }
};
extern AccountState<CampState> camp;

void countDownToExp();    // shows when the fire next gives experience
void scheduleBossFilm();  // plays it just before the boss appears
void goOnFightingBoss();  // unless it hasn't come to the player's camp, or is gone
void watchPhases();       // has applyPhase() called whenever the feast or the fight begins or ends today
void applyPhase();        // does what the change from one to the next brings

extern const Handlers bossHandlers;

}  // namespace layer::GuildCampManager
