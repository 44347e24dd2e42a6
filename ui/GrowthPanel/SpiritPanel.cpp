/*
 * Draws the spirit screen for mounts, pets and wings: a level page and three pill pages, each run
 * by a Way whose callbacks reach into the same Growth. A page gets the raise at hand from next and
 * sends a request through ask; the kind's changed event and ItemChange redraw the screen. The
 * final structs only choose the Growth and its tab host.
 */
#include "CommonClass/PanelScript.h"
#include "CommonClass/RaisePage.h"
#include "manager/MountManagerNew.h"
#include "manager/PetManager.h"
#include "manager/WingManager.h"

namespace {

// The companion spirit: its level, and the pills that it eats.
class SpiritPanel : public PanelScript {
 protected:
  SpiritPanel(Growth& growth, const TabHost& host) : growth_(growth), host_(host) {}

 private:
  Controls controls() override {
    return {{"BattleValue", says([this] { return growth_.spirit.battleValue(); })}};
  }
  void awake() override {
    // No tabs switch these pages, so all four are turned on here.
    for (RaisePage* page : {&level_, &pill1_, &pill2_, &pill3_}) page->turn(true);
  }
  void enable() override {
    on(growth_.kind.changed, &SpiritPanel::redraw);
    on("ItemChange", &SpiritPanel::redraw);
  }

  // Fills in what the four pages share. Whatever else a Way holds keeps its default unless it is
  // set afterwards, as levelWay() does with brings.
  RaisePage::Way way(std::string button, std::function<Raise()> next, Callback<const Raise&> ask) {
    return {.button = std::move(button),
            .next = std::move(next),
            .ask = std::move(ask),
            .leave = [this] { host_.Close(); },
            .back = [this] { host_.Open(2); }};
  }
  RaisePage::Way levelWay() {
    // growth_.spirit isn't looked up by an id, so the request goes out with 0 for it.
    auto all = way(
        "GrowthPanel_LevelUp", [this] { return growth_.spirit.next(); },
        [this] { growth_.raise(GrowthStep::spirit, 0); });
    // Pairs the attributes at the level that next() gives with those one level above: level 4
    // gives the pair for 4 and 5.
    all.brings = [this] {
      int64_t level = growth_.spirit.next().level;
      return RaisePage::Gain{growth_.spirit.attributes(level), growth_.spirit.attributes(level + 1)};
    };
    return all;
  }
  RaisePage::Way pillWay(int64_t type) {  // one press eats all that it may
    return way(
        "SpiritPanel_Eat", [this, type] { return growth_.spirit.nextPill(type); },
        [this, type](const Raise& next) {
          // The room up to the most or the pills held, whichever is less: at 3 of 10, holding 5
          // eats 5 and holding 12 eats 7. Only the first cost counts, so next must have one.
          int64_t count = std::min(next.most - next.level, next.costs[0].held());
          growth_.ask(GrowthStep::pill, {.m_index = type, .m_num = count});
        });
  }

  Growth& growth_;
  const TabHost& host_;
  RaisePage level_{*this, "LevelPage", levelWay()};
  RaisePage pill1_{*this, "Pill1", pillWay(1)}, pill2_{*this, "Pill2", pillWay(2)},
      pill3_{*this, "Pill3", pillWay(3)};
};

struct MountSpirit final : SpiritPanel {
  MountSpirit() : SpiritPanel(MountManagerNew::mounts, MountManagerNew::panel) {}
};
struct PetSpirit final : SpiritPanel {
  PetSpirit() : SpiritPanel(PetManager::pets, PetManager::panel) {}
};
struct WingSpirit final : SpiritPanel {
  WingSpirit() : SpiritPanel(WingManager::wings, WingManager::panel) {}
};

}  // namespace

SCREEN(MountManagerNew::MountSoulPanel, MountSpirit)
SCREEN(PetManager::PetSoulPanel, PetSpirit)
SCREEN(WingManager::WingSoulPanel, WingSpirit)
