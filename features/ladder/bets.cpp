/*
 * Keeps the player's bets on knockout fights in step with the server and answers what the screens
 * ask about them. Bets and fights live in the season's record, which the two reply handlers change
 * in place before they have the screens redrawn. A request that is still under way counts as well:
 * it blocks a second one, and a claimed reward already shows as paid.
 */
#include "features/ladder/bets.h"

#include "config/columns.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"

// Bets on the fights of the knockout.
namespace layer::LadderManager {
namespace {

// What the server tells

// The new bet is added here, as the season's next record, which holds it too, comes only later.
void GS2U_King1v1BetRet(const msg::GS2U_King1v1BetRet& reply) {
  auto now = seasonToChange();
  // A second reply for the same fight must not count again, neither in m_bet_times nor in the
  // fight's numbers.
  if (refused(reply.m_err_code) || !now || betOn(reply.m_fight_id)) return;
  ++now->m_bet_times;
  now->m_bet_info.push_back({.m_fight_id = reply.m_fight_id, .m_result = reply.m_result});
  for (auto& fight : now->m_rounds)
    if (fight.m_fight_id == reply.m_fight_id) ++(reply.m_result == attacker ? fight.m_num1 : fight.m_num2);
  tellScreens();
}

void GS2U_King1v1BetAwardRet(const msg::GS2U_King1v1BetAwardRet& reply) {
  // refused() is called before `now` is tested, so an error is handled even without a season.
  if (auto now = seasonToChange(); !refused(reply.m_err_code) && now)
    for (auto& bet : now->m_bet_info)
      if (bet.m_fight_id == reply.m_fight_id) bet.m_state = betRewardTaken;
  // Redraws after a refusal too, because takeReward() has already redrawn the screens with the
  // claim under way.
  tellScreens();
}

const Handlers handlers{GS2U_King1v1BetRet, GS2U_King1v1BetAwardRet};

}  // namespace

// What others ask

LookupResult<msg::KingBet> betOn(int64_t fightId) {
  const auto& bets = season().orEmpty().m_bet_info;
  return lookUp(bets, fightId, &msg::KingBet::m_fight_id);
}

BetState betStateOf(const msg::KingFight& fight) {
  const auto bet = betOn(fight.m_fight_id);
  const bool isOver = seasonStage() >= roundOf(fight.m_round).over;
  // Without a bet only the round's stage matters, not the fight's result.
  if (!bet) return isOver ? BetState::missed : BetState::open;
  // A result of 0 isn't known yet. Otherwise it names the winning side, so a bet of 1 on a fight
  // with result 2 is wrong.
  if (!fight.m_result || !bet->m_result) return BetState::waits;
  if (bet->m_result != fight.m_result) return BetState::wrong;
  const bool isAsked = isUnderWay(msg::U2GS_King1v1BetAward{fight.m_fight_id});
  return isAsked || bet->m_state == betRewardTaken ? BetState::paid : BetState::right;
}

// Until the first round is known the player can't reach the screen of bets, so nothing waits there.
bool wonBetWaits(int64_t round) {
  // Round 0 stands for any round.
  return knownRounds() && std::ranges::any_of(season().orEmpty().m_rounds, [=](const msg::KingFight& fight) {
           return (!round || fight.m_round == round) && betStateOf(fight) == BetState::right;
         });
}

Round roundOf(int64_t round) {
  return round >= 1 && round <= std::ssize(rounds) ? rounds[round - 1] : Round();
}
double startOf(int64_t round) {
  // The bounds are those of `rounds`, so the calendar's array must be at least as long.
  return round >= 1 && round <= std::ssize(rounds) ? calendar().rounds[round - 1] : 0;
}
int64_t betsLeft(int64_t round) {
  // A missing row or a 0 allows one bet. If 2 are allowed and 3 are made, the result is 0, not -1.
  const int64_t most = LMatch1v1QuizData.Get(round).orEmpty().Num;
  return std::max<int64_t>(0, (most ? most : 1) - season().orEmpty().m_bet_times);
}

List<ItemCellData> rewardsOf(int64_t round) {
  constexpr int64_t currency = 2;
  List<ItemCellData> cells;
  // A currency is named by its own id, which has to be turned into that of an item before a cell
  // can show it.
  for (const auto& [kind, id, count] : rowsOf<3>(LMatch1v1QuizData.Get(round).orEmpty().Reward))
    cells.push_back({.m_itemId = kind == currency ? CurrencyType::asItem(id) : id, .m_itemNum = count});
  return cells;
}

Support support(const msg::KingFight& fight) {
  const double attackers = double(fight.m_num1), all = attackers + double(fight.m_num2);
  if (all <= 0) return {};
  // Only one share is rounded and the other is the rest, so they add up to 100: 1 bet against 2
  // gives 34 and 66.
  const int64_t part = math::ceil(100 * attackers / all);
  return {part, 100 - part};
}

void betOnFight(int64_t fightId, Side side) {
  // Checks both sides, as a fight takes one bet and a request for either side may be under way.
  for (Side any : {attacker, defender})
    if (isUnderWay(msg::U2GS_King1v1Bet{fightId, any})) return;
  send(msg::U2GS_King1v1Bet{fightId, side}, each);
}
void takeReward(int64_t fightId) {
  const msg::U2GS_King1v1BetAward claim{fightId};
  if (isUnderWay(claim)) return;
  send(claim, each);
  // Redraws at once, as betStateOf() now gives paid for this fight.
  tellScreens();
}

}  // namespace layer::LadderManager
