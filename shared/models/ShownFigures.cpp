/*
 * Keeps one figure for each place in shown_, under the key of the place's node. show() compares
 * the wanted look with the kept one and rebuilds only if they differ, showPlaced() also sets the
 * pose, and releaseAll() gives everything back.
 */
#include "shared/models/ShownFigures.h"

#include "core/lookUp.h"
#include "screens/PanelScript.h"

namespace layer {

Node ShownFigures::show(Node place, const std::optional<Pattern>& look, int64_t platform) {
  const auto before = shown_.find(place.key());
  if (before != shown_.end()) {
    // An empty `look` never equals a kept one, so it goes on to the release below.
    if (look == before->second.look) return {};  // its animation goes on
    release(before->second);
    shown_.erase(before);
  }
  if (!look) return {};
  const UIScene screen = scene();
  const Node model = screen.createPattern(*look, place);
  if (!model) return {};
  if (look->kind == Pattern::player || look->kind == Pattern::localPlayer) model.setRotation({0, 180, 0});
  Figure& figure = shown_[place.key()] = {*look, model};
  if (platform) figure.platform = screen.createFootPlatform(platform, place);
  return model;
}
void ShownFigures::showPlaced(Node place, const std::optional<PlacedModel>& model) {
  show(place, model ? std::optional(model->what) : std::nullopt);
  // show() returns nothing for a figure that stays, so the model is looked up: a new pose applies
  // even if the look is the same.
  const auto shown = lookUp(shown_, place.key());
  if (model && shown) putInPlace(shown->model, *model);
}
void ShownFigures::releaseAll() {
  for (const auto& [place, figure] : std::exchange(shown_, {})) release(figure);
}

void ShownFigures::release(const Figure& figure) const {
  if (figure.model) scene().releasePattern(figure.model);
  if (figure.platform) figure.platform.destroy();
}
UIScene ShownFigures::scene() const {
  return backdrop_.empty() ? screen_.scene() : ScriptCallHost::FindUISceneByName(backdrop_);
}

}  // namespace layer
