#pragma once
#include <map>
#include <optional>

#include "core/List.h"
#include "host/Pattern.h"
#include "shared/models/PlacedModel.h"

namespace layer {

class PanelScript;

// Figures that a screen shows, one in each of many places, for drawing again and again: each is built anew
// only when it looks otherwise.
class ShownFigures {
 public:
  explicit ShownFigures(const PanelScript& screen) : screen_(screen) {}

  // Without a look nobody. A figure may stand on a platform, by what that is shown for.
  void show(Node place, const std::optional<Pattern>& look, int64_t platform = 0);
  void showPlaced(Node place, const std::optional<PlacedModel>& model);  // where and as large as that tells
  void releaseAll();

 private:
  struct Figure {
    Pattern look = {};
    List<Node> nodes = {};  // the model and what it stands on
  };
  void release(const Figure& figure) const;

  const PanelScript& screen_;
  std::map<uint64_t, Figure> shown_;
};

}  // namespace layer
