/*
 * Reads a model and its pose from a table row or a global setting, and runs the screen that
 * celebrates with it. start() plays the effects and the sound of the screen itself, while
 * present() brings in the model and can run again for another one, since it releases the one
 * before. model_ holds the node until release(), which gone() calls too.
 */
#include "shared/models/Showcase.h"

#include "host/SFXManager.h"
#include "host/Setup.h"
#include "host/UITouchRotate.h"
#include "shared/guides/GuideManager.h"
#include "shared/screens/Effect.h"

namespace layer {

static Vector3 vectorAt(const List<int64_t>& row, int64_t first) {
  return {double(row[first]), double(row[first + 1]), double(row[first + 2])};
}
std::optional<PlacedModel> placedModel(const List<int64_t>& row) {
  if (row.empty()) return {};
  PlacedModel model{.what = {.configId = row[0]}};
  if (row.size() > 1) model.scale = double(row[1]);
  // Index 4 is the last one read here, so a row of four numbers gives a size but no position.
  if (row.size() > 4) model.position = vectorAt(row, 2);
  if (row.size() > 7) model.rotation = vectorAt(row, 5);
  return model;
}
std::optional<PlacedModel> placedModel(int64_t modelId, std::string_view setup) {
  const auto& places = ScriptCallHost::GetGlobalSetupTextParam2(setup);
  if (places.empty()) return {};
  // A size of 150 becomes a scale of 1.5, whereas the size in a table row is taken as it is. It
  // goes into the pattern, so putInPlace() sets no scale afterwards. Only the first row counts,
  // and it must hold seven numbers.
  return PlacedModel{
      .what = {.configId = modelId, .scale = double(places[0][0]) / 100},
      .position = vectorAt(places[0], 1),
      .rotation = vectorAt(places[0], 4)};
}

void putInPlace(Node model, const PlacedModel& shown) {
  if (shown.position) model.setPosition(*shown.position);
  if (shown.rotation) model.setRotation(*shown.rotation);
  if (shown.scale) model.setScale(*shown.scale);
}

Controls Showcase::controls() {
  Controls all{{"CloseBtn", press(&Showcase::Close)}};
  for (Control& control : changes()) all.push_back(std::move(control));
  return all;
}

void Showcase::start() {
  playOn(child("titleVfxTrans"), "Prefabs/VFX/UI/Fx_UI_xingjitisheng");
  if (look_.rises) playOn(child("UpVfxTrans"), "Prefabs/VFX/UI/Fx_UI_juexingchenggong");
  if (!look_.sound.empty()) SFXManager::Play2DSound(look_.sound);
}
void Showcase::gone() { release(); }

void Showcase::release() {
  // The exchange empties model_ first, so a second call finds nothing to release.
  if (Node model = std::exchange(model_, {})) scene().releasePattern(model);
}

void Showcase::present(const std::optional<PlacedModel>& model) {
  root().play("PWMStarUpShow");
  release();
  if (model) model_ = scene().createPattern(model->what, child("ModelNode"));
  // Past this line `model` surely has a value, as model_ was emptied above and is only filled from
  // it.
  if (!model_) return;
  putInPlace(model_, *model);
  turnByDragging(child("RotateNode"), model_);
  if (!model->clip.empty()) model_.play(model->clip);
  if (!model->sound.empty()) SFXManager::Play2DSound(model->sound);
  if (model->speaks && !GuideManager::isSpeaking()) SFXManager::PlayShowSound(model_);
}

}  // namespace layer
