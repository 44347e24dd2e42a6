#include "shared/models/Showcase.h"

#include "features/growth/Growth/growthOf.h"
#include "features/guides/GuideManager.h"
#include "features/shield/HolyShieldManager.h"
#include "host/SFXManager.h"
#include "host/UITouchRotate.h"
#include "host/VFXManager.h"
#include "schema/DragonGodPanelManager.h"
#include "schema/HolyManager.h"
#include "schema/HolyShieldManager.h"
#include "schema/PetManager.h"

namespace {

template <class Row>
Vector3 position(const Row& row) {
  return {row.StarUIPositionX, row.StarUIPositionY, row.StarUIPositionZ};
}
template <class Row>
Vector3 rotation(const Row& row) {
  return {row.StarUIRotationX, row.StarUIRotationY, row.StarUIRotationZ};
}

std::optional<ShownModel> grown(CommonUI::Grown kind, Pattern::Kind pattern, int64_t id) {
  auto row = growthOf(kind).kind.base.Get(id);
  if (!row) return {};
  return ShownModel{
      .what = {.kind = pattern, .configId = id, .scale = row->StarUIScale}, .position = position(*row)};
}

std::optional<ShownModel> shield() {
  auto stage = ShengdunStarNewData.Get(HolyShieldManager::AllShieldData().m_stage);
  auto row = stage ? ShengdunShowNewData.Get(stage->ShowID) : nullptr;
  if (!row) return {};
  const auto& at = row->GradeUpUI;
  return ShownModel{
      .what = {.configId = row->Model, .scale = at[0]},
      .position = Vector3(at[1], at[2], at[3]),
      .rotation = Vector3(at[4], at[5], at[6]),
      .speaks = true};
}

}  // namespace

std::optional<ShownModel> shownModel(ArrivedPanelEnum kind, int64_t id) {
  using enum ArrivedPanelEnum;
  switch (kind) {
    case Pet: {
      auto record = PetManager::pets.find(id);
      const int64_t looks = record ? PetManager::pets.looksLike(*record) : id;
      auto pet = grown(CommonUI::Grown::pet, Pattern::pet, looks);
      if (pet) pet->speaks = true;
      return pet;
    }
    case Wing: {
      auto wings = grown(CommonUI::Grown::wing, Pattern::wing, id);
      if (wings) wings->clip = {};
      return wings;
    }
    case Mount: return grown(CommonUI::Grown::mount, Pattern::mount, id);
    case Dragon:
      if (auto row = DragonBaseNewData.Get(id))
        return ShownModel{
            .what = {.kind = Pattern::dragon, .configId = id, .scale = row->StarUIScale},
            .position = position(*row),
            .rotation = rotation(*row),
            .sound = row->ShowSound};
      return {};
    case Holy: {
      ShownModel holy{.what = {.kind = Pattern::holy, .configId = id}};
      if (auto row = HallowsBaseNewData.Get(id)) {
        holy.position = position(*row);
        holy.rotation = rotation(*row);
        holy.scale = row->StarModelScale;
      }
      return holy;
    }
    case HolyShield: return shield();
    default: return {};
  }
}

ShownModel placed(int64_t modelId, const List<int64_t>& place) {
  auto vector = [&](int64_t first) {
    return Vector3(double(place[first]), double(place[first + 1]), double(place[first + 2]));
  };
  return {
      .what = {.configId = modelId, .scale = double(place[0]) / 100},
      .position = vector(1),
      .rotation = vector(4)};
}

Controls Showcase::controls() {
  Controls all{{"CloseBtn", press(&Showcase::Close)}};
  for (Control& control : changes()) all.push_back(std::move(control));
  return all;
}

void Showcase::start() {
  VFXManager::Load("Prefabs/VFX/UI/Fx_UI_xingjitisheng", child("titleVfxTrans"));
  if (look_.rises) VFXManager::Load("Prefabs/VFX/UI/Fx_UI_juexingchenggong", child("UpVfxTrans"));
}

void Showcase::enable() {
  if (!look_.sound.empty()) SFXManager::Play2DSound(look_.sound);
}
void Showcase::disable() { release(); }

void Showcase::release() {
  if (Node model = std::exchange(model_, {})) scene().releasePattern(model);
}

void Showcase::present(const std::optional<ShownModel>& model) {
  root().play("PWMStarUpShow");
  release();
  if (model) model_ = scene().createPattern(model->what, child("ModelNode"));
  if (!model_) return;
  if (model->position) model_.setPosition(*model->position);
  if (model->rotation) model_.setRotation(*model->rotation);
  if (model->scale) model_.setScale(*model->scale);
  turnByDragging(child("RotateNode"), model_);
  if (!model->clip.empty()) model_.play(model->clip);
  if (!model->sound.empty()) SFXManager::Play2DSound(model->sound);
  if (model->speaks && !GuideManager::IsSpeaking()) SFXManager::PlayShowSound(model_);
}
