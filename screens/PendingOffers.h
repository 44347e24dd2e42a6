#pragma once
#include <algorithm>
#include <limits>
#include <memory>
#include <optional>
#include <utility>

#include "core/List.h"
#include "core/ifItComesLate.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/Callback.h"

namespace layer {

// Things that wait for the player's answer, such as invitations, each until its time is up. They belong in
// the state of their feature, whose button on the main menu shows as long as there are any:
//
//   state->invitations.add(record, timer::time() + 30);
//   state->invitations.answer(invitationFrom, msg::U2GS_Answer{id, accepts}, accepts);
//   if (auto record = state->news.take()) open(*record);  // news that needs no answer
template <class Record>
class PendingOffers {
 public:
  static constexpr double forever = std::numeric_limits<double>::infinity();

  // At the time `end` the offer goes away by itself, and `ended` runs, also if it was answered before. If
  // there are more than 100, the first goes.
  void add(Record record, double end = forever, Callback<> ended = {}) {
    constexpr int64_t most = 100;
    erase_if(offers_, isOver);
    if (offers_.size() >= most) offers_.erase(offers_.begin());
    offers_.push_back({std::move(record), end});
    if (ended && end < forever) awaitEnd(end, ended);
  }
  bool empty() const { return !first(); }
  const Record* first() const {
    return first([](const Record&) { return true; });
  }
  template <class Is>
  const Record* first(Is isIt) const {
    const Offer* offer = find(isIt);
    return offer ? &offer->record : nullptr;
  }

  template <class Is>
  double endOf(Is isIt) const {  // of the first one that fits; 0: none does
    const Offer* offer = find(isIt);
    return offer ? offer->end : 0;
  }

  // The player answers all offers that fit. After a no they are gone. After a yes they no longer show. If the
  // server refuses or is silent, they wait again, unless they were dropped meanwhile or the good answer still
  // comes. The reply is sent in any case, also if the offer's time has passed while the player paid for it.
  template <class Is, class Reply>
  void answer(
      Is isIt, const Reply& reply, bool accepts, Awaited awaited = {}, const Callback<>& waitAgain = {}) {
    if (!accepts) {
      drop(isIt);
      send(reply, awaited);
      return;
    }
    const auto yes = std::make_shared<Yes>();
    for (Offer& offer : offers_) {
      if (!isIt(offer.record) || offer.answer->isHeard) continue;
      *offer.answer = {.yes = yes.get(), .isOnItsWay = true};
      yes->answers.push_back(offer.answer);
    }
    send(reply, awaited, {.otherwise = [yes, reply, waitAgain] {
           yes->ends(false);
           message::ifItComesLate(reply, [yes] { yes->ends(true); });
           waitAgain();
         }});
  }
  bool awaitsAnswer() const {  // a yes is still on its way to the server
    return std::ranges::any_of(offers_, [](const Offer& offer) { return offer.answer->isOnItsWay; });
  }

  // Takes the first one out.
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

  // `before` tells which of two comes first.
  template <class Before>
  void sort(Before before) {
    std::ranges::stable_sort(
        offers_, [&](const Offer& a, const Offer& b) { return before(a.record, b.record); });
  }

 private:
  // Asks the clock each second, as delays stand still while a phone sleeps.
  static void awaitEnd(double end, const Callback<>& ended) {
    timer::delay(std::clamp(end - timer::time(), 0., 1.), [end, ended] {
      if (end <= timer::time()) ended();
      else awaitEnd(end, ended);
    });
  }

  struct Answer {
    const void* yes = nullptr;  // the latest one
    bool isOnItsWay = false, isHeard = false;
  };
  // A yes that is on its way. It counts as heard unless `otherwise` says that it failed: that may never run,
  // as the player may be on another map by then.
  struct Yes {
    List<std::weak_ptr<Answer>> answers = {};
    bool hasEnded = false;

    Yes() = default;
    Yes(const Yes&) = delete;
    ~Yes() {
      if (!hasEnded) ends(true);
    }
    void ends(bool isHeard) {
      hasEnded = true;
      for (const auto& weak : answers)
        if (const auto answer = weak.lock(); answer && answer->yes == this)
          *answer = {.yes = this, .isHeard = isHeard};
    }
  };
  struct Offer {
    Record record;
    double end;
    std::shared_ptr<Answer> answer = std::make_shared<Answer>();
  };
  static bool isOver(const Offer& offer) { return offer.end <= timer::time() || offer.answer->isHeard; }
  static bool waits(const Offer& offer) { return !isOver(offer) && !offer.answer->isOnItsWay; }
  template <class Is>
  const Offer* find(Is isIt) const {
    const auto found =
        std::ranges::find_if(offers_, [&](const Offer& offer) { return waits(offer) && isIt(offer.record); });
    return found == offers_.end() ? nullptr : &*found;
  }

  List<Offer> offers_;
};

}  // namespace layer
