#pragma once
#include "core/timer.h"
#include "features/duels/DuelManager.h"
#include "screens/Page.h"

// Shared by the duel and the ring.
namespace layer::duels {

using DuelManager::Division;

inline constexpr int64_t penaltyError = 161001;  // refuses a match to whoever has left too many
enum Outcome : int64_t { won, lost };            // of a duel; anything else is a draw

void showEmblem(Node node, const Division& office);

// Where the player stands in the season, as a part of either main screen.
struct Standing {
  Division office = {};  // without a name there is none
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

// A further fight for today. The first time the player is asked; later that day only their purse is.
struct FurtherFight {
  std::string_view dayMark = {};
  int64_t prices = 0;      // a ladder, whose first step is the price of each
  int64_t usualPrice = 0;  // in diamonds, without a ladder
  std::string_view tooPoor = {};
};
void offerFight(const FurtherFight& fight, Callback<> buy);

}  // namespace layer::duels
