#pragma once
#include "core/timer.h"
#include "features/duels/DuelManager.h"
#include "screens/Page.h"

// What the screens of duels (one against one) and of the ring (three against three) share.
namespace layer::duels {

using DuelManager::Division;

inline constexpr int64_t penaltyError = 161001;  // the player or a teammate has left a fight, and has to wait
enum Outcome : int64_t { won, lost };            // of a duel; all other numbers are a draw

void showEmblem(Node node, const Division& division);

// A part of both main screens: the player's division and score in this season.
struct Standing {
  Division division = {};  // without a name: the player has none
  int64_t score = 0, seasonStart = 0, seasonEnd = 0;
};
class StandingPage final : public Page {
 public:
  StandingPage(Page& owner, std::string_view path, Function<Standing()> standing)
      : Page(owner, path), standing_(std::move(standing)) {}

 private:
  Controls controls() override;
  double left() const { return double(standing_().seasonEnd) - timer::time(); }

  const Function<Standing()> standing_;
};

// The player buys a further fight for today. They are asked first; once they have ticked not to be asked
// again today, `buy` runs at once if they have enough money.
struct FurtherFight {
  std::string_view dayMark = {};  // remembers that they don't want to be asked today
  int64_t prices = 0;             // the id of a PriceLadder: its first step is the price of every fight
  int64_t usualPrice = 0;         // in diamonds, if there is no such ladder
  std::string_view tooPoor = {};  // the key of the text if the money isn't enough
};
void offerFight(const FurtherFight& fight, Callback<> buy);

}  // namespace layer::duels
