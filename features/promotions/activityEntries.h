#pragma once
#include <set>
#include <string>

#include "features/promotions/ActivityKind.h"

// The rules of activities that list rewards: how far the player is with each, and which wait to be claimed.
namespace layer::PromotionCenterManager {

using Entry = msg::ActivityEntry;
using Row = ActivityKind::Row;

// What the player has done of the first thing that an entry asks for.
struct Progress {
  int64_t count = 0, most = 0;  // and what the server lets anybody do
};
Progress progressOf(const Entry& entry, const ActivityKind::Player& player);
int64_t usedProgress(
    const Entry& entry, const ActivityKind::Player& player);  // of it, by claims of a dragon task
int64_t targetOf(const Entry& entry);

// How often something may be had: no limit, or one of a kind, for the player and for all of them together.
struct Limit {
  int64_t kind = 0, count = 0, shared = 0;
};
Limit limitOf(const List<int64_t>& told);
std::string limitText(const List<int64_t>& told);  // nothing where there is nothing to say

// Each single recharge pays for the highest reward that it reaches, of those that can still be claimed.
class SingleRecharges {
 public:
  SingleRecharges(const List<Entry>& entries, const ActivityKind::Player& player);

  static bool payFor(const Entry& entry);  // and nothing else does
  Row::State stateOf(const Entry& entry, int64_t claims) const;

 private:
  std::set<int64_t> paid_;  // what the rewards take that one pays for
};

// A ticket lets the player claim what an activity gives. It is sold for a while; another while later those who
// have none don't see the activity any more.
struct TicketSale {
  bool isOn = false, isBought = false, isOver = false;
  double end = 0;
};
TicketSale ticketSale(const ActivityKind::Activity& activity, const ActivityKind::Player& player);

// A day of the holiday's pay.
struct PayDay {
  enum State : int64_t { waiting, ready, taken } state = waiting;
  bool isToday = false;
  int64_t resets = 0;  // so often it can be had once more
};
PayDay payDay(int64_t order, const ActivityKind::Player& player);

}  // namespace layer::PromotionCenterManager
