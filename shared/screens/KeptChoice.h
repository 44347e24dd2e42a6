#pragma once
#include <ranges>

#include "core/Function.h"
#include "core/List.h"
#include "screens/AnyChoice.h"
#include "screens/Page.h"

namespace layer {

// What the player has chosen in a list, for a press that then pays for it or uses it up. Where their way leads through the
// same screen once more, that opens anew as they come back: the same is chosen again.
//
//   int64_t id_ = 0;
//   KeptChoice kept_{*this, "List", id_, [this](int64_t id) { choose(id); }};
//
// It stands behind the tabs that choose as well, and ahead of what is chosen for that one in turn. `choose` passes over what
// may be gone by then. Where settings choose for the player, `settings` tells them: once those are others, they
// have chosen anew, and that stands.
class KeptChoice final : AnyChoice {
 public:
  using Ids = List<int64_t>;

  // The list's path from the screen tells it from the others there.
  template <std::integral Id>
  KeptChoice(Page& page, std::string_view list, Id& chosen)  // what is always there; or a toggle
      : KeptChoice(
            page, list, [&chosen] { return Ids{int64_t{chosen}}; },
            [&chosen](const Ids& ids) { chosen = Id(ids[0]); }) {}
  KeptChoice(Page& page, std::string_view list, const int64_t& chosen, Function<void(int64_t)> choose)
      : KeptChoice(page, list, [&chosen] { return Ids{chosen}; }, [=](const Ids& ids) { choose(ids[0]); }) {}
  template <std::ranges::range Set>
  KeptChoice(
      Page& page, std::string_view list,
      Set& chosen,  // any number; the screen passes over those that are gone
      Function<Ids()> settings = {})
      : KeptChoice(
            page, list, [&chosen] { return Ids(chosen.begin(), chosen.end()); },
            [&chosen](const Ids& ids) { chosen = Set(ids.begin(), ids.end()); }, std::move(settings)) {}
  KeptChoice(
      Page& page, std::string_view list, Function<Ids()> chosen, Function<void(const Ids&)> choose,
      Function<Ids()> settings = {});

 private:
  Node place() const override { return page_.root(); }
  ChosenEntry chosenNow() const override;
  void chooseAgain(const ChosenEntry& left) override;
  std::string name() const;

  Page& page_;
  const std::string_view list_;
  const Function<Ids()> chosen_;
  const Function<void(const Ids&)> choose_;
  const Function<Ids()> settings_;
};

}  // namespace layer
