/*
 * Shows gained attributes one after another as short-lived lines. Show only adds to a queue;
 * update takes one entry at a time from it, a little over 0.25 seconds apart, and clones a line
 * that destroys itself when its animation ends. Once nothing waits and no line is left, the panel
 * hides.
 */
#include <deque>

#include "core/textAndNumbers.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// A line for each attribute that has grown rises and fades.
class Panel final : public PanelScript {
  Controls controls() override { return {{"Image", hidden()}}; }

  void update(double dt) override {
    // A destroyed line's handle tests as false. Without dropping these, lines_ would never become
    // empty and the panel would stay.
    std::erase_if(lines_, [](Node line) { return !line; });
    if (waiting_.empty()) {
      if (lines_.empty()) Hide();
      return;
    }
    sinceLast_ += dt;
    if (sinceLast_ <= 0.25) return;
    sinceLast_ = 0;
    auto [id, value] = waiting_.front();
    waiting_.pop_front();
    Node line = child("Image").clone(child("bg"), "attr");
    line.child("Text").setText(
        str(ItemDisplay::attributeName(id), "  +", Prefabs::attributeValueText(id, math::floor(value))));
    line.play({}, [line] { line.destroy(); });
    lines_.push_back(line);
  }
  void disable() override {
    for (Node line : std::exchange(lines_, {})) line.destroy();
    waiting_.clear();
    sinceLast_ = 0;
  }

  std::deque<PropertyList::Property> waiting_;
  std::vector<Node> lines_;  // those that still fade
  double sinceLast_ = 0;

 public:
  void Show(const PropertyList& gains) { waiting_.insert(waiting_.end(), gains.begin(), gains.end()); }
};

}  // namespace

SCREEN(CommonNotice::AttributeGainsPanel, Panel)

}  // namespace layer
