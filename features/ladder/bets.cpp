#include "features/ladder/King1V1Manager.h"

// Guesses on the fights of the knockout.
namespace King1V1Manager {

Found<msg::KingBet> betOn(int64_t fightId) {
  const auto& bets = season().orEmpty().m_bet_info;
  const auto bet = std::ranges::find(bets, fightId, &msg::KingBet::m_fight_id);
  return bet == bets.end() ? nullptr : &*bet;
}

// Only fights that the bracket still has count.
bool wonBetWaits(int64_t round) {
  return std::ranges::any_of(season().orEmpty().m_rounds, [=](const msg::KingFight& fight) {
    const auto bet = betOn(fight.m_fight_id);
    return (!round || fight.m_round == round) && bet && !bet->m_state && fight.m_result &&
           bet->m_result == fight.m_result;
  });
}

}  // namespace King1V1Manager
