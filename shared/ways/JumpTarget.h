#pragma once
#include "core/List.h"
#include "core/Registered.h"
#include "host/Callback.h"

namespace layer {

// What a jump hands to its target: the parameters of its row in the table Jump, and what the caller adds.
struct JumpRequest {
  int64_t functionId = 0;
  int64_t p1 = 0, p2 = 0, p3 = 0, p4 = 0;
  int64_t extra1 = 0, extra2 = 0;
  Callback<> back = {};  // opens the caller's screen again, which has closed
  int64_t itemId = 0;    // the item that the player is looking for; 0: none

  void refuse() const;  // for a page that doesn't exist: the player reads so, and `back` runs
};

// Where jumps to certain functions lead. Each feature has its own:
//
//   const JumpTarget jumps[]{
//       {{137}, [](const JumpRequest& to) { openScreen(to.p1, to.back); }},
//       {{291}, [](const JumpRequest& to) { openStars(to.back); }}};
//
// As long as isThere() says no, the jump does nothing but tell the player so: the caller's screen stays.
class JumpTarget : public Registered<JumpTarget> {
 public:
  JumpTarget(
      List<int64_t> functions, Function<void(const JumpRequest&)> open, Function<bool()> isThere = {},
      std::source_location at = std::source_location::current())
      : Registered(at), functions(std::move(functions)), open(std::move(open)), isThere(std::move(isThere)) {}

  static const JumpTarget* of(int64_t functionId) {
    for (const JumpTarget* target : all())
      if (contains(target->functions, functionId) && (!target->isThere || target->isThere())) return target;
    return nullptr;
  }

  const List<int64_t> functions;
  const Function<void(const JumpRequest&)> open;
  const Function<bool()> isThere;
};

}  // namespace layer
