/*
 * Draws the points of a bloodline's present step with their effects, and the same points in grey
 * as the next step that a glide brings in. A new level enters through update(), which looks it up,
 * puts both groups back and redraws; show() and enable() end there too. moveOn() plays the glide
 * first and leaves level_ alone until it is over, so the old step stays on screen while it moves.
 * Effects are made when first needed and kept by point and kind until disable().
 */
#include "features/bloodlines/BloodlineDiagram.h"

#include "core/textAndNumbers.h"
#include "features/bloodlines/BloodlineManager.h"
#include "shared/screens/Effect.h"

namespace layer {

using namespace BloodlineManager;

Controls BloodlineDiagram::controls() {
  return {
      {"Now", Trait{.draw = [this](Node group) { draw(group, true); }}},
      {"Next", Trait{.draw = [this](Node group) { draw(group, false); }}},
  };
}

void BloodlineDiagram::enable() {
  if (id_) update();  // it may have been hidden while it moved, or the bloodline has risen since
}
void BloodlineDiagram::disable() {
  for (const auto& [place, effect] : std::exchange(effects_, {})) effect.destroy();
  hasRisen_ = false;
}

void BloodlineDiagram::show(int64_t id) {
  // The kept effects were made from the old bloodline's row, so they have to go before id_
  // changes.
  if (id != id_) disable();
  id_ = id;
  update();
}
void BloodlineDiagram::update(bool hasRisen) {
  // A glide that is still under way must not call update(true) at its end and overwrite what is
  // set here.
  moves_ = false;
  const auto bloodline = find(id_);
  level_ = bloodline ? bloodline->m_level : 0;
  hasRisen_ = hasRisen;
  putBack();
  redraw();
}
void BloodlineDiagram::putBack() {
  root().setActive(false);  // this stops an animation that still moves the steps
  root().setActive(true);
  child("Now").setPosition({});
  child("Next").setPosition({417, 0, 0});
  child("Next").setRotation({});
}

void BloodlineDiagram::moveOn() {
  moves_ = true;
  root().play("BloodSourceMainPanel_MoveV", whileHere([this] {
                if (moves_) update(true);
              }));
}

void BloodlineDiagram::draw(Node group, bool isNow) {
  const int64_t level = std::max<int64_t>(level_, 1), step = levelRow(id_, level).Step;
  std::array<int64_t, points> levels;
  levels.fill(-1);  // -1: this step has no such point
  // With consecutive levels in a step, five to either side cover it from any of its points. If
  // levels 5 to 9 have Star 0 to 4, level 7 lights points 1 to 3 and gives point 4 the effect for
  // the next one.
  for (int64_t away = -points; away <= points; ++away)
    if (const auto& row = levelRow(id_, level + away);
        row.BloodID && row.Step == step && row.Star >= 0 && row.Star < points)
      levels[static_cast<size_t>(row.Star)] = level + away;

  for (int64_t number = 1; number <= points; ++number) {
    const int64_t pointLevel = levels[static_cast<size_t>(number - 1)];
    const bool counts = isNow && level_ && pointLevel >= 0;
    const bool isLit = counts && pointLevel <= level;
    Node point = group.child(str("Point", number));
    point.child("Line").setActive(number > 1);
    point.child("Line").setSprite(row().LineIcon);
    point.child("Spot").setSprite(number == 3 ? row().SpotIcon2 : row().SpotIcon1);
    point.child("Spot").setGrey(!isLit);
    if (!isNow) continue;
    showEffect(point, number, line, isLit && number > 1);
    showEffect(point, number, lit, isLit);
    showEffect(point, number, next, counts && pointLevel == level + 1);
    showEffect(point, number, reached, isLit && pointLevel == level && hasRisen_);
  }
}

void BloodlineDiagram::showEffect(Node point, int64_t number, Effect kind, bool shows) {
  // This leaves an empty entry if nothing is made, so a later call that wants the effect tries
  // again.
  Node& effect = effects_[{number, kind}];
  if (!effect) {
    if (!shows) return;
    const auto& row = this->row();
    const std::string& name = kind == line   ? row.LineSpecial
                              : kind == lit  ? row.AfterSpecial
                              : kind == next ? row.BeforeSpecial
                                             : row.InSpecial;
    effect = playOn(point, "Prefabs/VFX/UI/" + name);
    if (!effect) return;
    constexpr std::array<double, points> lengths = {0, 427, 320, 378, 405};
    if (kind == line) {
      effect.setRotation({});
      effect.setScale({lengths[static_cast<size_t>(number - 1)], 360, 360});
    }
  }
  effect.setActive(shows);
}

}  // namespace layer
