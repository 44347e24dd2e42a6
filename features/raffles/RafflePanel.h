#pragma once
#include "features/raffles/RaffleRing.h"
#include "screens/PanelScript.h"
#include "shared/screens/CurrencyBarGroup.h"

namespace layer {

// The big prize: what it is, and how it looks.
class BigPrizePage final : public Page {
 public:
  BigPrizePage(Page& owner, const Raffle& raffle) : Page(owner, "BigPrize"), raffle_(raffle) { turnOn(true); }
  void keepModel();  // shows the model again if another screen has closed the panel that holds it

 private:
  Controls controls() override;
  void enable() override;
  void disable() override;
  void showModel();

  const Raffle& raffle_;
  msg::CloudShopInfo shown_;  // the raffle whose model shows
  Effects frame_;
};

// What the screens of both raffles have in common.
class RafflePanel : public PanelScript, Raffle::View {
 protected:
  struct Texts {
    std::string_view title, rules, store, skip, winners;
  };
  RafflePanel(Raffle& raffle, Texts texts, RaffleRing::Look look)
      : raffle_(raffle),
        texts_(texts),
        ring_(*this, raffle, look, "Btn_Store", [this] { redraw(); }),
        prize_(*this, raffle) {}

  Controls commonControls();
  Trait enabledUnlessLocked();  // for buttons that rest while the frame runs along the ring
  void awake() override;
  void enable() override;
  void update(double dt) override {
    ring_.update(dt);
    rollNews(dt);
  }
  void lookAgain() override { prize_.keepModel(); }
  bool onEscKeyDown() override { return ring_.isLocked(); }
  virtual int64_t drawsAtOnce() const = 0;  // how many draws the button for several buys at once
  virtual void drawTime(Node node) = 0;

  void buyDraws(int64_t times) { raffle_.draw(times, wayBack()); }
  int64_t keepShownCount() { return said_ = drawsAtOnce(); }  // for the text of that button
  void drawMany() { buyDraws(said_); }  // buys what it says, even if drawsAtOnce() has changed since
  std::string chanceText() const;       // in percent, rounded up
  std::string periodText(std::string_view key) const;  // empty until the server has told the period

  Raffle& raffle_;

 private:
  void drawn(const List<msg::DrawnReward>& prizes) override { ring_.show(prizes); }
  void scheduleRequests();
  void rollNews(double dt);
  void quit();

  int64_t said_ = 0;
  double rolled_ = 0;  // how many lines of the news have rolled by
  const Texts texts_;
  RaffleRing ring_;
  BigPrizePage prize_;
  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
};

}  // namespace layer
