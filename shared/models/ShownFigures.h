#pragma once
#include <map>
#include <optional>

#include "core/List.h"
#include "host/Pattern.h"
#include "shared/models/PlacedModel.h"

namespace layer {

class PanelScript;

// The figures on a screen, one for each place. Screens may call show() at every redraw: a figure is only
// built anew if its look has changed.
class ShownFigures {
 public:
  explicit ShownFigures(const PanelScript& screen) : screen_(screen) {}
  // The figures stand on another screen, behind this one.
  ShownFigures(const PanelScript& screen, std::string_view backdrop) : screen_(screen), backdrop_(backdrop) {}

  // Returns the figure if it was built now, so that it can be turned or moved once. Without a look the place
  // becomes empty. `platform`: a ModelPurpose, by which the engine chooses what the figure stands on; 0: nothing.
  Node show(Node place, const std::optional<Pattern>& look, int64_t platform = 0);
  void showPlaced(Node place, const std::optional<PlacedModel>& model);
  void releaseAll();

 private:
  struct Figure {
    Pattern look = {};
    Node model = {}, platform = {};  // `platform`: what it stands on
  };
  void release(const Figure& figure) const;
  UIScene scene() const;

  const PanelScript& screen_;
  const std::string_view backdrop_;
  std::map<uint64_t, Figure> shown_;
};

}  // namespace layer
