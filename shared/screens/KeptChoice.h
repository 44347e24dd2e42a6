#pragma once
#include <ranges>

#include "core/Function.h"
#include "core/List.h"
#include "screens/AnyChoice.h"
#include "screens/Page.h"

namespace layer {

// Keeps what the player has chosen in a list, for a press that pays for it or uses it up. A screen may have
// to open anew when they come back to it from elsewhere: then the same is chosen again.
//
//   int64_t id_ = 0;
//   KeptChoice kept_{*this, "List", id_, [this](int64_t id) { choose(id); }};
//
// Declare it after the screen's tabs, and before any KeptChoice that depends on this one. `choose` has to
// ignore ids that are gone by then. `settings` returns the settings that choose for the player, if there are
// any: a choice that was made under other settings isn't brought back.
class KeptChoice final : AnyChoice {
 public:
  using Ids = List<int64_t>;

  // `list`: its path from the screen, or any name that tells it from the screen's other choices.
  template <std::integral Id>
  KeptChoice(Page& page, std::string_view list, Id& chosen)  // of entries that never go; or a toggle
      : KeptChoice(
            page, list, [&chosen] { return Ids{int64_t{chosen}}; },
            [&chosen](const Ids& ids) { chosen = Id(ids[0]); }) {}
  KeptChoice(Page& page, std::string_view list, const int64_t& chosen, Function<void(int64_t)> choose)
      : KeptChoice(page, list, [&chosen] { return Ids{chosen}; }, [=](const Ids& ids) { choose(ids[0]); }) {}
  template <std::ranges::range Set>
  KeptChoice(
      Page& page, std::string_view list,
      Set& chosen,  // of several entries; the screen has to ignore those that are gone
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
