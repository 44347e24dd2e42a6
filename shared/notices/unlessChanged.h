#pragma once
#include <concepts>
#include <type_traits>
#include <utility>

#include "shared/notices/say.h"

namespace layer {

// Wraps a request that goes out once the player agrees to a question, in a window or to a payment. It doesn't
// go out if what they agreed to is another thing by then:
//
//   pay(cost, "LimitPanel_Short", unlessChanged([gift] { return contains(gifts(), gift); }, [gift] { buy(gift); }), way);
//   return unlessChanged([] { return team().teamID; }, leaveTeam);
//
// `about` returns what the player agrees to, and no more: a price, not the whole list. It is called now, and
// again before `then`. If the two values differ, `otherwise` runs in place of `then`; without one the player
// reads that something has changed. Wrap the call that sends, and no question that comes before it.
// `whileHere`, and what fetches prices, go around all this.
template <class About, class Then, class Otherwise>
requires std::invocable<const Otherwise&>
auto unlessChanged(About about, Then then, Otherwise otherwise) {
  using Asked = std::decay_t<std::invoke_result_t<const About&>>;
  static_assert(!std::is_pointer_v<Asked>, "what it points to changes with it");
  // True after `otherwise`, too: a window that waits until something was sent may close.
  return [about, then, otherwise, before = Asked(about())](auto&&... given) -> bool {
    if (!(Asked(about()) == before)) {
      otherwise();
      return true;
    }
    auto run = [&]<class... A>(A&&... arguments) {
      if constexpr (std::convertible_to<std::invoke_result_t<const Then&, A...>, bool>)
        return bool(then(std::forward<A>(arguments)...));
      else return then(std::forward<A>(arguments)...), true;
    };
    if constexpr (std::invocable<const Then&, decltype(given)...>)
      return run(std::forward<decltype(given)>(given)...);
    else return run();
  };
}
template <class About, class Then>
auto unlessChanged(About about, Then then) {
  return unlessChanged(std::move(about), std::move(then), [] { say("Notice_Changed"); });
}

}  // namespace layer
