#pragma once
#include "features/raffles/Raffle.h"
#include "screens/Page.h"
#include "screens/VisitListener.h"
#include "shared/screens/Effect.h"

namespace layer {

// The ring of prizes and the frame that runs along it, until it stops on what was drawn.
class RaffleRing final : public Page, public VisitListener {
 public:
  static constexpr int64_t places = Raffle::places;
  // How many steps the frame takes to each of these prizes in turn. It starts at the place `from`.
  static List<int64_t> legs(int64_t from, const List<int64_t>& prizes);
  // How many seconds the next step takes, once `done` of a leg's `steps` are done. `leg` counts from 0.
  static double stepSeconds(int64_t leg, int64_t legs, int64_t steps, int64_t done);

  struct Look {
    std::string_view times;        // the key of the text that tells how often a prize was drawn
    std::string_view spins;        // the effect that shows while the frame runs
    double lockedWhenSkipped = 0;  // how long buttons rest if the run is skipped
  };
  // Drawn prizes fly to the control `target`. `turned` runs whenever isLocked() has changed.
  RaffleRing(Page& owner, const Raffle& raffle, Look look, std::string_view target, Callback<> turned)
      : Page(owner, "Ring"), raffle_(raffle), look_(look), target_(target), turned_(std::move(turned)) {
    turnOn(true);
  }

  void show(const List<msg::DrawnReward>& prizes);
  void update(double dt);
  bool isLocked() const { return run_ || locked_ > 0; }  // buttons rest meanwhile

 private:
  struct Run {
    List<msg::DrawnReward> prizes;
    List<int64_t> legs;
    int64_t leg = 0, done = 0;
    double time = 0;
  };
  struct Flying {
    Node copy;
    double age = 0;
  };

  Controls controls() override;
  void awake() override { frame_ = child("SelectImg"); }
  void enable() override;
  void disable() override;
  void gone() override;

  Node at(int64_t place) const { return child(str("Places/Award", place)); }
  int64_t placeOf(const msg::DrawnReward& prize) const;  // 0: it isn't in the ring
  void drawPrizes();
  void moveTo(int64_t place);
  void setCovered(bool covered);
  void step(double dt);
  void arrive();
  void mark(const msg::DrawnReward& prize, bool counts);
  void flyPrizeFrom(int64_t place);
  void moveFlying(double dt);
  void loopSound();
  void endSound();

  const Raffle& raffle_;
  const Look look_;
  const std::string target_;
  const Callback<> turned_;
  std::optional<Run> run_;
  Node frame_;
  int64_t place_ = 1;
  double pause_ = 0, idle_ = 0, locked_ = 0;
  bool sounds_ = false;  // the frame is heard as it runs, while the ring shows
  std::vector<Flying> flying_;
  Effect spin_;
  Effects hits_, special_;
};

}  // namespace layer
