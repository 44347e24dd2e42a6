#pragma once
#include <optional>

#include "core/timer.h"
#include "features/duels/Fight1V1Manager.h"
#include "screens/Page.h"

// Shared by the duel and the ring.
namespace duels {

using Fight1V1Manager::Office;

inline constexpr int64_t isPunished = 161001;  // refuses a match to whoever has left too many
enum Outcome : int64_t { won, lost };          // of a duel; anything else is a draw

void showEmblem(Node node, const Office& office);

// Where the player stands in the season, as a part of either main screen.
struct Standing {
  Office office = {};  // without a name there is none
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

// The wait for a match. How long it may take is a guess, which grows each time it turns out to be too low.
class MatchWait {
 public:
  explicit MatchWait(int64_t usual) : usual_(usual) {}
  void start() { since_ = timer::time(); }
  void end() { since_.reset(); }
  explicit operator bool() const { return since_.has_value(); }

  // For the screen's enable() and disable(). The wait goes on beneath what covers it, but nobody is matched who looks
  // at something else: true if that has ended it. A match that is granted while the player is away has to be refused.
  void shows() { isAway_ = false; }
  bool hides(bool isElsewhere) {
    isAway_ = isElsewhere;
    return isAway_ && std::exchange(since_, {});
  }
  bool isAway() const { return isAway_; }

  int64_t seconds() const { return passed() + 1; }  // with the one that runs
  int64_t guess() const { return usual_ * (1 + passed() / (usual_ + 1)); }

 private:
  int64_t passed() const { return since_ ? int64_t(timer::time() - *since_) : 0; }

  const int64_t usual_;
  std::optional<double> since_;
  bool isAway_ = false;
};

// A further fight for today. The first time the player is asked; later that day only their purse is.
struct FurtherFight {
  std::string_view dayMark = {};
  int64_t prices = 0;      // a ladder, whose first step is the price of each
  int64_t usualPrice = 0;  // in diamonds, without a ladder
  std::string_view tooPoor = {};
};
void offer(const FurtherFight& fight, Callback<> buy);

}  // namespace duels
