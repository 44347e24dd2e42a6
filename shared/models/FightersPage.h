#pragma once
#include <array>
#include <optional>

#include "screens/PanelScript.h"
#include "shared/models/ShownFigures.h"
#include "shared/screens/Effect.h"

namespace layer {

// The two who fought, as a part of any screen: the own side first. Whoever won cheers, and who lost hangs their
// head; the effects are those of the own side.
//
//   FightersPage fighters{*this, "Fighters", [this] { return sides_; }};
class FightersPage final : public Page {
 public:
  struct Side {
    std::optional<Pattern> look = {};
    std::string name = {};
    bool lost = false;    // both lose a draw
    double turned = 180;  // towards whoever looks
  };
  struct Lights {
    std::string_view ofDefeat = "Own/Light";  // where it stands
    bool hasOutcome = true;                   // else it shows elsewhere
  };
  FightersPage(
      PanelScript& owner, std::string_view path, Function<std::array<Side, 2>()> sides, Lights lights);
  FightersPage(PanelScript& owner, std::string_view path, Function<std::array<Side, 2>()> sides)
      : FightersPage(owner, path, std::move(sides), {}) {}

  static std::string_view outcomeEffect(bool lost);  // the effect that tells it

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
  std::optional<bool> lit_;  // for a defeat
};

}  // namespace layer
