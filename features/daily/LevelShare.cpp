/*
 * Turns a kind and a value from a table into an amount for the player's present level. Both
 * functions give 0 for an unknown kind, and the tables are read at each call, so a new level
 * counts at once.
 */
#include "features/daily/LevelShare.h"

#include "core/textAndNumbers.h"
#include "schema/PlayerInfo.h"
#include "schema/RetrieveResourcesManager.h"
#include "shared/player/Me.h"

namespace layer::levelShare {
namespace {

enum Kind : int64_t { fixed = 1, byLevel };

// The parameter matters only for monsters, where 1 to 4 choose Exp1 to Exp4. Other numbers give 0,
// as does an unknown `of`.
int64_t experienceOf(int64_t of, int64_t parameter) {
  const int64_t level = PlayerInfo::me().level;
  const auto& row = ExpDistributionData.Get(level).orEmpty();
  if (of == standard) return row.StandardEXP;
  if (of == arena) {
    int64_t sum = 0;
    for (const auto& entry : row.Arena) sum = math::sum(sum, entry[0]);
    return sum;
  }
  const auto& monsters = MonsterExpData.Get(level).orEmpty();
  const int64_t byParameter[] = {monsters.Exp1, monsters.Exp2, monsters.Exp3, monsters.Exp4};
  return of == monster && parameter >= 1 && parameter <= std::ssize(byParameter) ? byParameter[parameter - 1]
                                                                                 : 0;
}

}  // namespace

int64_t money(int64_t kind, int64_t value) {
  if (kind == fixed) return value;
  if (kind != byLevel) return 0;
  // With value 3 and a StandardMoney of 200 the reward is 600.
  return math::product(value, ExpDistributionData.Get(PlayerInfo::me().level).orEmpty().StandardMoney);
}

int64_t experience(int64_t kind, int64_t of, int64_t parameter, int64_t value) {
  if (kind == fixed) return value;
  return kind == byLevel ? math::product(value, experienceOf(of, parameter)) : 0;
}

}  // namespace layer::levelShare
