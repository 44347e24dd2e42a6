#pragma once
#include "features/ladder/LadderManager.h"
#include "shared/cells/ItemCellData.h"

// Guesses on the fights of the knockout: what its screens ask.
namespace layer::LadderManager {

enum Side : int64_t { attacker = 1, defender };
inline constexpr int64_t betRewardTaken = 1;  // the state of a guess whose reward the player has

Round roundOf(int64_t round);   // an empty one where there is none
double startOf(int64_t round);  // on the server's clock; 0 where nothing tells it

enum class BetState { open, missed, waits, wrong, right, paid };
BetState betStateOf(const msg::KingFight& fight);
int64_t betsLeft(int64_t round);
List<ItemCellData> rewardsOf(int64_t round);  // for a right one

struct Support {  // in whole percent
  int64_t attacker = 0, defender = 0;
};
Support support(const msg::KingFight& fight);

void betOnFight(int64_t fightId, Side side);
void takeReward(int64_t fightId);

}  // namespace layer::LadderManager
