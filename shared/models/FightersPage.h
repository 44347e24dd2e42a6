#pragma once
#include <array>
#include <optional>

#include "host/Pattern.h"
#include "screens/PanelScript.h"

// The two who fought, as a part of any screen: the own side first. Whoever won cheers, and who lost hangs their
// head.
//
//   FightersPage fighters{*this, "Fighters", [this] { return sides_; }};
class FightersPage final : public Page {
 public:
  struct Side {
    std::optional<Pattern> look = {};
    std::string name = {};
    bool lost = false;  // both lose a draw
  };
  FightersPage(PanelScript& owner, std::string_view path, Function<std::array<Side, 2>()> sides);

 private:
  struct Figure {
    std::optional<Pattern> look = {};
    List<Node> nodes = {};  // the model and what it stands on
  };

  Controls controls() override;
  void disable() override;
  void draw(Node node, const Side& side, Figure& figure);
  void release(Figure& figure);

  const PanelScript& screen_;
  const Function<std::array<Side, 2>()> sides_;
  std::array<Figure, 2> figures_;
};
