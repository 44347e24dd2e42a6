/*
 * Shows a 3D model on a panel that exists while this view shows. show() remembers the model, and
 * enable() draws it if it was set while hidden.
 */
#include "CommonClass/ModelView.h"

#include "host/UITouchRotate.h"

void ModelView::show(const List<int64_t>& model) {
  // An empty list keeps the former model, and an equal one isn't drawn again.
  if (model.empty() || model == model_) return;
  model_ = model;
  if (isShown()) draw();
}

void ModelView::enable() {
  CommonUI::CreateCommon3DModelPanel(layer_, showType_);
  if (!model_.empty()) draw();
}

void ModelView::disable() { CommonUI::CloseCommon3DModelPanel(layer_); }

// The list holds the id, the scale, three numbers of position and three of rotation, and may end
// early: with five entries the model is scaled and placed but not rotated.
void ModelView::draw() {
  auto place = [model = model_, area = area_](Node node, Node) {
    auto vector = [&](size_t first) {
      return Vector3(double(model[first]), double(model[first + 1]), double(model[first + 2]));
    };
    if (model.size() > 1) node.setScale(double(model[1]));
    if (model.size() > 4) node.setPosition(vector(2));
    if (model.size() > 7) node.setRotation(vector(5));
    if (area) turnByDragging(area, node);
  };
  shower_(layer_, {.what = {.configId = model_[0]}, .origin = root(), .showType = showType_, .shown = place});
}
