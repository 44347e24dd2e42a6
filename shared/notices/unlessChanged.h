#pragma once
#include <concepts>
#include <type_traits>
#include <utility>

#include "shared/notices/say.h"

namespace layer {

// What is sent once the player agrees to a question, in a window or to a payment, if what it was about is still so by then:
//
//   pay(cost, "LimitPanel_Short", unlessChanged([gift] { return contains(gifts(), gift); }, [gift] { buy(gift); }), way);
//   return unlessChanged([] { return team().teamID; }, leaveTeam);
//
// `about` is asked now, and again before `then` runs; it returns a value, and no more than what the player agreed to: a
// price, not the whole list. If it says something else, the player reads so, or `otherwise` asks them anew. Wrap the last
// thing that is sent, since more questions may stand before it; `whileHere` and what fetches prices stand around it.
template <class About, class Then, class Otherwise>
requires std::invocable<const Otherwise&>
auto unlessChanged(About about, Then then, Otherwise otherwise) {
  using Asked = std::decay_t<std::invoke_result_t<const About&>>;
  static_assert(!std::is_pointer_v<Asked>, "what it points to changes with it");
  // True: a window that asks whether it went out has nothing more to wait for.
  return [about, then, otherwise, before = Asked(about())](auto&&... told) -> bool {
    if (!(Asked(about()) == before)) {
      otherwise();
      return true;
    }
    auto run = [&]<class... A>(A&&... arguments) {
      if constexpr (std::convertible_to<std::invoke_result_t<const Then&, A...>, bool>)
        return bool(then(std::forward<A>(arguments)...));
      else return then(std::forward<A>(arguments)...), true;
    };
    if constexpr (std::invocable<const Then&, decltype(told)...>)
      return run(std::forward<decltype(told)>(told)...);
    else return run();
  };
}
template <class About, class Then>
auto unlessChanged(About about, Then then) {
  return unlessChanged(std::move(about), std::move(then), [] { say("Notice_Changed"); });
}

}  // namespace layer
