#pragma once
#include <set>
#include <string>

#include "features/promotions/ActivityKind.h"

// The rules of activities that list rewards: how far the player is with each, and which wait to be claimed.
namespace layer::PromotionCenterManager {

using Entry = msg::ActivityEntry;
using Row = ActivityKind::Row;

// How often the player has done what an entry asks for. `most` is a second count of the server: once it has
// reached the target, a player who hasn't comes too late.
struct Progress {
  int64_t count = 0, most = 0;
};
Progress progressOf(const Entry& entry, const ActivityKind::Player& player);
// How much of that count earlier claims of a dragon task have used up.
int64_t usedProgress(const Entry& entry, const ActivityKind::Player& player);
int64_t targetOf(const Entry& entry);

// How often something can be claimed or exchanged: `count` times by the player, `shared` times by all players
// together. `kind` is an ActivityCondition::Limit.
struct Limit {
  int64_t kind = 0, count = 0, shared = 0;
};
Limit limitOf(const List<int64_t>& limit);
std::string limitText(const List<int64_t>& limit);  // empty without a limit

// Each single recharge pays for the highest reward that it reaches, of those that can still be claimed.
class SingleRecharges {
 public:
  SingleRecharges(const List<Entry>& entries, const ActivityKind::Player& player);

  static bool payFor(const Entry& entry);  // the entry asks for a single recharge
  Row::State stateOf(const Entry& entry, int64_t claims) const;

 private:
  std::set<int64_t> paid_;  // the targets of the rewards that a recharge pays for
};

// Only players with a ticket can claim what some activities give. It is on sale until `end`. Some hours later
// the activity is over for players who haven't bought it: they no longer see it.
struct TicketSale {
  bool isOn = false, isBought = false, isOver = false;
  double end = 0;
};
TicketSale ticketSale(const ActivityKind::Activity& activity, const ActivityKind::Player& player);

// A day of a holiday, each of which has a reward (m_pay_list).
struct PayDay {
  enum State : int64_t { waiting, ready, taken } state = waiting;
  bool isToday = false;
  int64_t resets = 0;  // how often the player can still get today's reward again
};
PayDay payDay(int64_t order, const ActivityKind::Player& player);

}  // namespace layer::PromotionCenterManager
