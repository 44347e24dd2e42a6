/*
 * Shows queued texts one after another as lines that rise into place, push the earlier ones up and
 * fade. update() takes at most one text from risingTexts per frame, and only when the newest line
 * has arrived, so just the last of lines_ can still be on its way. The panel hides itself once no
 * line and no waiting text is left.
 */
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/notices/Fade.h"
#include "shared/notices/NoticeQueue.h"
#include "shared/notices/NoticeScreens.h"

namespace layer {
namespace {

// A text that rises to its place, and further up when the next one pushes it.
class RisingLine {
 public:
  RisingLine(Node line, std::string_view text) : line_(line) {
    line_.child("Text").setText(text);
    lift(0);
  }

  bool move(double dt, double rise) {  // whether it is still on its way
    if (fade_.step(dt) && y_ <= 100) line_.setAlpha(fade_.alpha);
    else end();
    return !isOver_ && !hasArrived() && lift(rise);
  }
  bool lift(double rise) {
    y_ += rise;
    if (!isOver_) line_.setPosition({0, y_, 0});
    return !hasArrived();
  }
  void end() {
    if (!std::exchange(isOver_, true)) line_.destroy();
  }
  bool hasArrived() const { return y_ >= 0; }
  bool isOver() const { return isOver_; }

 private:
  Node line_;
  Fade fade_{.holds = 3};
  double y_ = -40;
  bool isOver_ = false;
};

class Panel final : public PanelScript {
  Controls controls() override { return {{"Line", hidden()}}; }
  void awake() override { Visits::keepOnAllMaps(scene()); }
  void enable() override {
    // clear() alone calls no destroy(), so the clones left from an earlier showing are ended
    // first.
    for (auto& line : lines_) line.end();
    lines_.clear();
  }

  void update(double dt) override {
    if (dt > 0.2) return;  // the lines would jump
    if (lines_.empty() || lines_.back().hasArrived())
      if (auto text = risingTexts.take()) lines_.emplace_back(child("Line").clone(root()), *text);
    if (lines_.empty()) return Hide();

    double rise = 160 * dt;
    auto newest = lines_.end() - 1;
    // The newest moves first, as its answer decides whether the others are lifted. At dt 0.05 the
    // rise is 8: from -40 it pushes for four frames, and in the fifth it arrives at 0.
    bool pushes = newest->move(dt, rise);
    for (auto line = lines_.begin(); line != newest; ++line) {
      line->move(dt, rise);
      if (pushes) line->lift(rise);
    }
    std::erase_if(lines_, std::mem_fn(&RisingLine::isOver));
  }

  std::vector<RisingLine> lines_;  // the newest last
};

}  // namespace

SCREEN(CommonNotice::RisingTextPanel, Panel)

}  // namespace layer
