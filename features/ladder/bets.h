#pragma once
#include "features/ladder/LadderManager.h"
#include "shared/cells/ItemCellData.h"

// Bets on the fights of the knockout.
namespace layer::LadderManager {

enum Side : int64_t { attacker = 1, defender };
inline constexpr int64_t betRewardTaken = 1;  // the m_state of a bet whose reward the player has taken

Round roundOf(int64_t round);   // an empty one if there is no such round
double startOf(int64_t round);  // in the server's seconds; 0 if it isn't known

// open: the player can still bet; missed: they haven't, and it is too late; waits: the fight isn't over;
// right: the reward waits; paid: they have taken it.
enum class BetState { open, missed, waits, wrong, right, paid };
BetState betStateOf(const msg::KingFight& fight);
int64_t betsLeft(int64_t round);
List<ItemCellData> rewardsOf(int64_t round);  // for a right bet

struct Support {  // how many percent of the bets are on each fighter
  int64_t attacker = 0, defender = 0;
};
Support support(const msg::KingFight& fight);

void betOnFight(int64_t fightId, Side side);
void takeReward(int64_t fightId);

}  // namespace layer::LadderManager
