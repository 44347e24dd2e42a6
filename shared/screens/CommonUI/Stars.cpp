/*
 * Draws stars as children named by their numbers, and greys those above the level. The arc first
 * draws the same row, then gives each star its size and place.
 */
#include "shared/screens/CommonUI/Stars.h"

#include "core/Module.h"
#include "shared/cells/Prefabs/loadOnce.h"

namespace layer {
namespace CommonUI {

constexpr int64_t mostStars = 100;  // damaged data could ask for far more

void drawStarRow(int64_t level, Node parent, int64_t count) {
  count = std::min(count, mostStars);
  for (int64_t number = 1; number <= count; ++number) {
    const Node star = Prefabs::loadOnce(parent, str(number), "UI/Prefabs/CommonUI/Star_Prefabs");
    star.setActive(true);
    star.setGrey(number > level);
  }
  // If five stars stood here and three are needed, 4 and 5 are hidden. The search ends at the
  // first missing number.
  for (int64_t more = count + 1; parent.hasChild(str(more)); ++more) parent.child(str(more)).setActive(false);
}

void lightStarRow(Node parent, int64_t count, bool lit) { drawStarRow(lit ? count : 0, parent, count); }

void drawStarArc(int64_t level, Node parent, int64_t count) {
  constexpr Vector3 places[][3] = {{{44, -6}}, {{20, -6}, {75, -6}}, {{16.9, -6}, {50.5, -15.5}, {82.9, -6}}};
  count = std::min(count, mostStars);
  drawStarRow(level, parent, count);
  for (int64_t number = 1; number <= count; ++number) {
    const Node star = parent.child(str(number));
    star.setSize({32, 30});
    // Two stars take `places[1]`, at x 20 and 75. From four on, all stars get the same default
    // position.
    star.setPosition(count <= std::ssize(places) ? places[count - 1][number - 1] : Vector3());
  }
}

}  // namespace CommonUI

MODULE("manager/CommonUI", CommonUI, knownAs("Map_Stars_Icon", drawStarArc))

}  // namespace layer
