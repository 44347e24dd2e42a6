#include "core/Module.h"
#include "shared/models/ModelManager.h"

namespace layer {
namespace ModelManager {
namespace byName {  // what is handed over as a Value may be left out

static Node node(const Value& value) { return value.empty() ? Node() : value.as<Node>(); }
static bool truth(const Value& value) { return value.empty() || value.truth(); }
static std::optional<double> real(const Value& value) {
  return value.empty() ? std::nullopt : std::optional(value.real());
}
static std::optional<int64_t> whole(const Value& value) {
  return value.empty() ? std::nullopt : std::optional(value.whole());
}
static std::optional<Place> place(const Value& value) {
  return value.empty() ? std::nullopt : std::optional(value.as<Place>());
}

static Node showVFXModel(
    std::string_view path, double depth, const Value& parent, int64_t layer, const Value& isFullPath,
    const Value& fitsCanvas) {
  return ModelManager::showVFXModel(path, depth, node(parent), layer, truth(isFullPath), truth(fitsCanvas));
}
static Node MainshowVFXModel(
    std::string_view path, double depth, const Value& parent, int64_t layer, const Value& isFullPath,
    const Value& fitsCanvas) {
  return ModelManager::MainshowVFXModel(
      path, depth, node(parent), layer, truth(isFullPath), truth(fitsCanvas));
}

static Node showMonsterModel(
    int64_t monsterId, const Value& scale, const Value& parent, const Value& layer, bool isControlled,
    const Value& mask, bool loadsLater) {
  const Pattern monster{
      .configId = monsterId,
      .scale = real(scale).value_or(1),
      .isControlled = isControlled,
      .mask = node(mask),
      .loadsLater = loadsLater};
  return ModelManager::showMonsterModel({monster, node(parent), whole(layer)});
}
static Node showHeroModel(
    int64_t petId, int64_t star, const Value& scale, const Value& parent, const Value& layer,
    const Value& base) {
  const Pattern pet{.configId = petId, .scale = real(scale).value_or(1), .star = star};
  return ModelManager::showHeroModel({pet, node(parent), whole(layer), place(base)});
}
static Node showMountModel(
    int64_t mountId, int64_t star, const Value& scale, const Value& parent, const Value& layer,
    const Value& base) {
  const Pattern mount{.configId = mountId, .scale = real(scale).value_or(1), .star = star};
  return ModelManager::showMountModel({mount, node(parent), whole(layer), place(base)});
}

static Value::Values loadDragonModel(  // the dragon and its rider, whose equipment is told as (item, quality)
    int64_t modelId, const Value& scale, const Value& parent, const Value& layer, const Value& base,
    bool isActive, bool hasRider, const Value& equipment, const Value& fashions) {
  Pattern what{.configId = modelId, .scale = real(scale).value_or(1), .isActive = isActive};
  for (const Value& piece : equipment.list())
    what.equipment.push_back({.itemId = piece.list()[0].whole(), .quality = piece.list()[1].whole()});
  for (const Value& fashion : fashions.list()) what.fashions.push_back(fashion.whole());
  const auto [dragon, rider] =
      ModelManager::loadDragonModel({what, node(parent), whole(layer), place(base)}, hasRider);
  return {Value::object(dragon), Value::object(rider)};
}

static Node showPatternModel(
    UIScene screen, int64_t modelId, const Value& parent, const Value& scale, const Value& autoRelease,
    const Value& base) {
  const Pattern model{
      .configId = modelId, .scale = real(scale).value_or(1), .autoRelease = truth(autoRelease)};
  return ModelManager::showPatternModel(screen, {model, node(parent), {}, place(base)});
}
static Node showModel(int64_t modelId, const Value& scale, const Value& parent, std::string_view animation) {
  return ModelManager::showModel(modelId, real(scale), node(parent), animation);
}
static Node showTempModel(
    std::string_view path, const Value& scale, const Value& parent, const Value& animation,
    const Value& layer) {
  return ModelManager::showTempModel(
      path, real(scale), node(parent), animation.isText() ? animation.text() : "", whole(layer));
}
static Node loadPrefabModel(
    int64_t modelId, const Value& scale, const Value& parent, std::string_view animation, int64_t layer,
    bool hasEffects, const Value& effectSize) {
  return ModelManager::loadPrefabModel(
      {modelId, real(scale).value_or(1), node(parent), animation, layer, hasEffects, real(effectSize)});
}

static Node showSelectPlayerModel__(
    int64_t roleId, int64_t dataId, int64_t quality, int64_t fateLevel, const Value& /*fashions*/,
    const Value& scale, const Value& parent, std::string_view animation) {
  return showSelectPlayerModel(
      {roleId, dataId, quality, fateLevel}, real(scale).value_or(1), node(parent), animation);
}
static Node showSelectMonsterModel__(
    int64_t roleId, int64_t dataId, const Value& scale, const Value& parent, std::string_view animation,
    const Value& /*depth*/, const Value& plays) {
  return showSelectMonsterModel(
      {roleId, dataId}, real(scale).value_or(1), node(parent), animation, truth(plays));
}
static void destroySelectMonsterModel__(int64_t roleId) { destroySelectMonsterModel(roleId); }
static void destroySelectMonsterModels__() { destroySelectMonsterModels(); }

}  // namespace byName
}  // namespace ModelManager

MODULE(
    "manager/ModelManager", ModelManager, byName::showVFXModel, byName::MainshowVFXModel, showHaloByCharacter,
    byName::showMonsterModel, byName::showHeroModel, byName::showMountModel, byName::loadDragonModel,
    byName::showPatternModel, byName::showModel, byName::showTempModel, byName::loadPrefabModel,
    byName::showSelectPlayerModel__, hideSelectPlayerModel, byName::showSelectMonsterModel__,
    byName::destroySelectMonsterModel__, byName::destroySelectMonsterModels__, destroyMonsterModel,
    destroyHeroModel, destroyMountModel, destroyDragonModel, destroyPlayerModel, DefSex, GetBuffEffectType,
    GetQDSSModelBuff)

}  // namespace layer
