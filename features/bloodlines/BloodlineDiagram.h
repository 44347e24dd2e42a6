#pragma once
#include <array>
#include <map>

#include "schema/BloodlineManager.h"
#include "screens/Page.h"

namespace layer {

// The five points of a bloodline's present step, and beside them those of the next step. Points that are
// reached shine; the next one has an effect of its own. The diagram changes only when one of these
// functions is called.
class BloodlineDiagram final : public Page {
 public:
  using Page::Page;

  void show(int64_t id);
  void update(bool hasRisen = false);  // a point that was reached just now shines once
  void moveOn();                       // glides to the next step

 private:
  static constexpr int64_t points = 5;
  enum Effect { line, lit, next, reached };

  Controls controls() override;
  void enable() override;
  void disable() override;
  void putBack();  // both steps, after the animation has moved them
  void draw(Node group, bool isNow);
  void showEffect(Node point, int64_t number, Effect effect, bool shows);
  const BloodLlineageBaseRow& row() const { return BloodLlineageBaseData.Get(id_).orEmpty(); }

  int64_t id_ = 0;
  int64_t level_ = 0;  // 0 until it is active
  bool hasRisen_ = false, moves_ = false;
  std::map<std::pair<int64_t, Effect>, Node> effects_;
};

}  // namespace layer
