#pragma once
#include <map>

#include "host/BattleManager.h"

namespace layer::headless {

// What the fight would count; tests and plays say what it is.
struct Fight {
  int64_t state = -1, mergeTimes = 0, kills = 0, gainExp = 0, boss = 0;
  double since = 0, ends = 0, playerLife = 1;
  bool forcesPushes = false, playerIsDead = false;
  std::string killer;                                   // of the player
  std::map<int64_t, BattleManager::Inspired> inspired;  // by player
  List<BattleManager::Fighter> fighters;
  std::map<int64_t, int64_t>
      life;  // of monsters, by their id in the scene, out of 10000; others are unharmed
};
Fight& fight();
void startFight();  // on another map: the player stands again, and everything counts from 0
void setFighter(
    const BattleManager::Fighter& fighter);  // joins, or has other hit points now, which the layer hears
void killPlayer(std::string_view killer);    // the player, struck down by that one
void revivePlayer();
void killMonster(int64_t experience);  // a monster has fallen, which gives so much

}  // namespace layer::headless
