#pragma once
#include <algorithm>
#include <limits>
#include <memory>
#include <optional>
#include <utility>

#include "core/List.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/Callback.h"

// What waits for the player's answer, such as invitations, each until its time has passed. It lies in the
// state of its feature, whose entry of the main menu shows while there are any:
//
//   state->invitations.add(record, timer::time() + 30);
//   state->invitations.answer(isIt, msg::U2GS_Answer{id, accepts}, accepts);
//   if (auto record = state->news.take()) open(*record);  // what needs no answer
template <class Record>
class Offers {
 public:
  static constexpr double forever = std::numeric_limits<double>::infinity();

  // The list changes by itself at its end: ended runs then. Of far too many the last ones stay.
  void add(Record record, double end = forever, Callback<> ended = {}) {
    constexpr int64_t most = 100;
    erase_if(offers_, isOver);
    if (offers_.size() >= most) offers_.erase(offers_.begin());
    offers_.push_back({std::move(record), end});
    if (ended && end < forever) timer::Delay(end - timer::time(), ended);
  }
  bool empty() const { return !first(); }
  const Record* first() const {
    return first([](const Record&) { return true; });
  }
  template <class Is>
  const Record* first(Is isIt) const {
    const auto found =
        std::ranges::find_if(offers_, [&](const Offer& offer) { return waits(offer) && isIt(offer.record); });
    return found == offers_.end() ? nullptr : &found->record;
  }

  // The player answers all that fit. A no is final. A yes takes them away until it has been heard: should the server
  // refuse it or be silent, they wait again, unless they were dropped meanwhile. The answer goes out in any case, also
  // where the time has passed while the player paid for it.
  template <class Is, class Reply>
  void answer(
      Is isIt, const Reply& reply, bool accepts, Awaited awaited = {}, const Callback<>& waitAgain = {}) {
    if (!accepts) {
      drop(isIt);
      send(reply, awaited);
      return;
    }
    List<std::weak_ptr<Stage>> answered;
    for (Offer& offer : offers_) {
      if (!isIt(offer.record)) continue;
      *offer.stage = Stage::answered;
      answered.push_back(offer.stage);
    }
    auto become = [answered](Stage next) {
      for (const auto& one : answered)
        if (const auto stage = one.lock()) *stage = next;
    };
    send(
        reply, awaited,
        {[=] { become(Stage::over); },
         [=] {
           become(Stage::waits);
           waitAgain();
         }});
  }
  bool awaitsAnswer() const {  // the server has yet to hear a yes
    return std::ranges::any_of(offers_, [](const Offer& offer) { return *offer.stage == Stage::answered; });
  }

  // The first of them; it is gone then.
  std::optional<Record> take() {
    const auto found = std::ranges::find_if(offers_, waits);
    if (found == offers_.end()) return {};
    std::optional<Record> taken = std::move(found->record);
    offers_.erase(found);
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
  enum class Stage { waits, answered, over };
  struct Offer {
    Record record;
    double end;
    std::shared_ptr<Stage> stage = std::make_shared<Stage>(Stage::waits);
  };
  static bool isOver(const Offer& offer) { return offer.end <= timer::time() || *offer.stage == Stage::over; }
  static bool waits(const Offer& offer) { return !isOver(offer) && *offer.stage == Stage::waits; }

  List<Offer> offers_;
};
