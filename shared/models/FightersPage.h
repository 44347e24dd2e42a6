#pragma once
#include <array>
#include <optional>

#include "screens/PanelScript.h"
#include "shared/models/ShownFigures.h"
#include "shared/screens/Effect.h"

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
  FightersPage(
      PanelScript& owner, std::string_view path, Function<std::array<Side, 2>()> sides,
      std::string_view lightOfDefeat = "Own/Light");

 private:
  Controls controls() override;
  void disable() override;
  void draw(Node node, const Side& side);
  void light();

  const Function<std::array<Side, 2>()> sides_;
  const std::string_view lightOfDefeat_;  // where it stands
  ShownFigures figures_;
  Effects effects_;
  std::optional<bool> lit_;  // for a defeat
};
