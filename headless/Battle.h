#pragma once
#include <map>

#include "host/BattleManager.h"

namespace layer::headless {

// A fight as an engine would count it. Tests and plays set the values.
struct Fight {
  int64_t state = -1, mergeTimes = 0, kills = 0, gainExp = 0, boss = 0;
  double since = 0, ends = 0, playerLife = 1;
  bool forcesPushes = false, playerIsDead = false;
  std::string killer;                                   // who struck the player down last
  std::map<int64_t, BattleManager::Inspired> inspired;  // by the player's id
  List<BattleManager::Fighter> fighters;
  // Hit points of monsters in 1/10000, by their id in the scene. Others are unharmed.
  std::map<int64_t, int64_t> life;
};
Fight& fight();
// On another map: the player is alive again, and time, kills and experience count from 0.
void startFight();
// Somebody joins the fight or has other hit points now. The layer is told.
void setFighter(const BattleManager::Fighter& fighter);
void killPlayer(std::string_view killer);  // `killer` strikes the player down
void revivePlayer();
void killMonster(int64_t experience);  // the player kills a monster, and gains that much

}  // namespace layer::headless
