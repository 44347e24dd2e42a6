#pragma once
#include <array>
#include <optional>

#include "screens/PanelScript.h"
#include "shared/models/ShownFigures.h"
#include "shared/screens/Effect.h"

namespace layer {

// The two who fought, as a part of any screen; the player's side comes first. The winner cheers, and the
// loser hangs their head. The effects show whether the player's side has won.
//
//   FightersPage fighters{*this, "Fighters", [this] { return sides_; }};
class FightersPage final : public Page {
 public:
  struct Side {
    std::optional<Pattern> look = {};
    std::string name = {};
    bool lost = false;    // true for both after a draw
    double turned = 180;  // degrees; 180: the figure faces the player
  };
  struct Lights {
    std::string_view ofDefeat = "myPlayer/Light";  // the node for the light of a defeat
    bool hasOutcome = true;                        // false: the screen shows the outcome effect itself
  };
  FightersPage(
      PanelScript& owner, std::string_view path, Function<std::array<Side, 2>()> sides, Lights lights);
  FightersPage(PanelScript& owner, std::string_view path, Function<std::array<Side, 2>()> sides)
      : FightersPage(owner, path, std::move(sides), {}) {}

  static std::string_view outcomeEffect(bool lost);  // the path of the effect that says "won" or "lost"

 private:
  Controls controls() override;
  void disable() override;
  void draw(Node node, const Side& side);
  void light();

  const Function<std::array<Side, 2>()> sides_;
  const Lights lights_;
  const PanelScript& screen_;
  ShownFigures figures_;
  Effects effects_;
  std::optional<bool> lit_;  // whether the light that shows is that of a defeat
};

}  // namespace layer
