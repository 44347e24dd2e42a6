#pragma once
#include <algorithm>
#include <limits>
#include <optional>
#include <utility>

#include "core/List.h"
#include "core/timer.h"
#include "host/Callback.h"

// What waits for the player's answer, such as invitations, each until its time has passed. It lies in the
// state of its feature, whose entry of the main menu shows while there are any:
//
//   state->invitations.add(record, timer::time() + 30);
//   if (auto record = state->invitations.take()) open(*record);
template <class Record>
class Offers {
 public:
  static constexpr double forever = std::numeric_limits<double>::infinity();

  // The list changes by itself at its end: ended runs then. Of far too many the last ones stay.
  void add(Record record, double end = forever, Callback<> ended = {}) {
    constexpr int64_t most = 100;
    if (offers_.size() >= most) offers_.erase(offers_.begin());
    offers_.push_back({std::move(record), end});
    if (ended && end < forever) timer::Delay(end - timer::time(), ended);
  }
  bool empty() const { return !first(); }
  const Record* first() const {
    auto found = std::ranges::find_if(offers_, waits);
    return found == offers_.end() ? nullptr : &found->record;
  }

  // The first of them, or the first that fits; it is gone then.
  std::optional<Record> take() {
    return take([](const Record&) { return true; });
  }
  template <class Is>
  std::optional<Record> take(Is is) {
    std::optional<Record> taken;
    List<Offer> left;
    for (Offer& offer : offers_) {
      if (!waits(offer)) continue;
      if (!taken && is(offer.record)) taken = std::move(offer.record);
      else left.push_back(std::move(offer));
    }
    offers_ = std::move(left);
    return taken;
  }

  void clear() { offers_.clear(); }
  template <class Is>
  void drop(Is is) {
    erase_if(offers_, [&](const Offer& offer) { return is(offer.record); });
  }

  // By whatever makes one of them come first.
  template <class Before>
  void sort(Before before) {
    std::ranges::stable_sort(
        offers_, [&](const Offer& a, const Offer& b) { return before(a.record, b.record); });
  }

 private:
  struct Offer {
    Record record;
    double end;
  };
  static bool waits(const Offer& offer) { return timer::time() < offer.end; }

  List<Offer> offers_;
};
