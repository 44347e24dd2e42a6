#pragma once
#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "core/Delegate.h"
#include "core/Function.h"
#include "core/guarded.h"

namespace layer {

// Handlers, called in the order in which they were added. A run calls exactly those that were in the list
// when it began, whatever handlers add or remove meanwhile. If one fails, that is logged and the next one
// runs.
template <class Argument>
class HandlerList {
 public:
  using Handler = Delegate<void(Argument)>;
  static Handler calling(Function<void(Argument)>& function) {  // which may be destroyed while it runs
    return {&function, [](void* target, Argument argument) {
              auto alive = *static_cast<Function<void(Argument)>*>(target);
              alive(argument);
            }};
  }

  void add(Handler handler) { edit().push_back(handler); }
  void remove(Handler handler) { std::erase(edit(), handler); }
  void clear() { edit().clear(); }
  bool empty() const { return now_->empty(); }
  int64_t size() const { return static_cast<int64_t>(now_->size()); }
  bool holds(Handler handler) const { return std::find(now_->begin(), now_->end(), handler) != now_->end(); }

  // Removes a handler whose target is being destroyed: runs that have already begun skip it, too.
  void forget(Handler handler) {
    remove(handler);
    for (auto& seen : retired_) std::replace(seen->begin(), seen->end(), handler, Handler());
  }

  void run(Argument argument) {
    const Handler* handler = now_->data();
    const Handler* end = handler + now_->size();
    ++running_;
    for (; handler != end; ++handler) {
      try {
        if (*handler) (*handler)(argument);
      } catch (...) {
        logHandlerFailure();
      }
    }
    if (--running_ == 0 && !retired_.empty()) retired_.clear();
  }

 private:
  using Entries = std::vector<Handler>;
  Entries& edit() {
    if (running_) {
      auto copy = std::make_unique<Entries>(*now_);
      retired_.push_back(std::exchange(now_, std::move(copy)));
    }
    return *now_;
  }

  std::unique_ptr<Entries> now_ = std::make_unique<Entries>();
  std::vector<std::unique_ptr<Entries>> retired_;  // earlier lists, still read by runs in progress
  int running_ = 0;
};

}  // namespace layer
