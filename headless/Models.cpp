/*
 * Gives the layer its figures and models, made by UIScene or, for a path, as plain widgets. What
 * show() makes here has autoRelease off, so whoever asked gives it back with DestoryPattern or
 * UnloadModel.
 */
#include "headless/Models.h"

#include "core/ModuleState.h"
#include "headless/DrawingFaults.h"
#include "host/Models.h"
#include "host/UIScene.h"

namespace layer {
namespace {
struct State {
  double canvasScale = 1;
};
ModuleState<State> state;

Node show(const Pattern& pattern) { return UIScene().createPattern(pattern, {}); }
}  // namespace

void headless::setCanvasScale(double scale) { state->canvasScale = scale; }

double UIManager::GetCanvasScaleFactor() { return state->canvasScale; }

namespace GameSceneManager {

Node CreatePattern(const Pattern& pattern, int64_t layer) {
  // A copy, because the caller's pattern is const and autoRelease must be off for a figure that is
  // to last until DestoryPattern.
  Pattern held = pattern;
  held.autoRelease = false;
  Node figure = show(held);
  if (figure) headless::putOnLayer(headless::widget(figure), layer);
  return figure;
}
void DestoryPattern(Node figure) { UIScene().releasePattern(figure); }

}  // namespace GameSceneManager

namespace ScriptCallHost {

int64_t GetModelId(Node figure) {  // for a player it is the career
  const std::string& model = headless::widget(figure).model;
  int64_t id = 0;
  // The first run of digits is the id: "hero_1203_b" gives 1203. A name without digits, or a
  // number too large for 64 bits, leaves 0.
  if (auto digits = model.find_first_of("0123456789"); digits != model.npos)
    std::from_chars(model.data() + digits, model.data() + model.size(), id);
  return id;
}
Node LoadModelFromFile(int64_t modelId) { return show({.configId = modelId, .autoRelease = false}); }
Node LoadModelFromPool(std::string_view path) {
  return path.empty() ? Node() : headless::make(path.substr(path.rfind('/') + 1));
}
void UnloadModel(Node model) { UIScene().releasePattern(model); }

// Plays nothing; it only looks up the model's widget.
void PlayClips(Node model, const List<std::string>&, bool) { headless::widget(model); }
void TurnInWorld(Node model, Vector3 degrees) { model.setRotation(degrees); }

}  // namespace ScriptCallHost
}  // namespace layer
