/*
 * Shows a 3D model on a layer that several screens may share. `views` holds the views that are
 * enabled: each enters at the end, takes the layer's panel and draws, and leaves when it is
 * disabled or destroyed. When a panel is freed, the last view left on that layer takes it back.
 */
#include "shared/screens/ModelView.h"

#include <algorithm>

#include "host/UITouchRotate.h"
#include "shared/models/PlacedModel.h"

namespace layer {

// All that show, the topmost last. A layer holds one model: that of the screen on top.
static std::vector<ModelView*> views;

ModelView::~ModelView() { std::erase(views, this); }

// A model that is chosen while the view is hidden is only kept; enable() then draws it through
// takePanel().
void ModelView::show(const List<int64_t>& model) {
  if (model.empty() || model == model_) return;
  model_ = model;
  if (isShown()) draw();
}

// Opening the panel anew without drawing into it leaves it with no model.
void ModelView::clear() {
  if (std::exchange(model_, {}).empty() || !isShown()) return;
  CommonUI::openModelPanel(layer_, showType_);
}

void ModelView::enable() {
  std::erase(views, this);
  views.push_back(this);
  on(CommonUI::modelPanelFree, [this](const Value& freed) {  // a screen above has closed its model
    // With views A and B on layer 1 and B freed, only A takes the panel; a view on layer 0 ignores
    // the event.
    const int64_t layer = freed.whole();
    auto isOn = [=](const ModelView* view) { return view->layer_ == layer; };
    if (layer == layer_ && *std::find_if(views.rbegin(), views.rend(), isOn) == this) takePanel();
  });
  takePanel();
}
void ModelView::takePanel() {
  CommonUI::openModelPanel(layer_, showType_);
  if (!model_.empty()) draw();
}

void ModelView::disable() {
  std::erase(views, this);
  CommonUI::closeModelPanel(layer_);
}

void ModelView::draw() {
  PlacedModel shown = *placedModel(model_);
  shown.what.isActive = true;
  auto place = [shown, area = area_](Node node, Node platform) {
    putInPlace(node, shown);
    if (area) turnByDragging(area, node, platform);
  };
  (*shower_)(layer_, {.what = shown.what, .origin = root(), .showType = showType_, .shown = place});
}

}  // namespace layer
