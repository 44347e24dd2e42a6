/*
 * Offers the functions of ModelManager to callers that find them by name and may leave arguments
 * out. Wrappers in byName turn optional or loosely typed arguments into the structs and plain
 * values that ModelManager takes, then forward the call and return its nodes. No state is kept
 * here. Functions whose own parameters need no such conversion go into the module's table
 * directly, beside the wrappers.
 */
#include "core/Module.h"
#include "shared/models/ModelManager.h"

namespace layer {
namespace ModelManager {
namespace byName {

// A place is listed as its scale, its position (x, y, z) and its rotation (x, y, z).
static std::optional<Place> placeOf(const List<double>& row) {
  // An empty row gives no place, so the figure keeps the one in its model's row. Any other row
  // needs all seven numbers: {2, 0, 1, 0, 0, 180, 0} becomes scale 2, position (0, 1, 0) and
  // rotation (0, 180, 0).
  if (row.empty()) return {};
  return Place{row[0], {row[1], row[2], row[3]}, {row[4], row[5], row[6]}};
}

static Node showVFXModel(
    std::string_view path, double depth, Node parent, int64_t layer, std::optional<bool> isFullPath,
    std::optional<bool> fitsCanvas) {
  // The namespace must be named: inside byName the plain name finds this wrapper, which would call
  // itself. Flags left out count as true, like the header's defaults.
  return ModelManager::showVFXModel(
      path, depth, parent, layer, isFullPath.value_or(true), fitsCanvas.value_or(true));
}
static Node MainshowVFXModel(
    std::string_view path, double depth, Node parent, int64_t layer, std::optional<bool> isFullPath,
    std::optional<bool> fitsCanvas) {
  return ModelManager::showUprightVFXModel(
      path, depth, parent, layer, isFullPath.value_or(true), fitsCanvas.value_or(true));
}
static void destroyVFXModel(const Value& effect) {  // ignores all that is no node
  if (effect.is<Node>()) ModelManager::destroyVFXModel(effect.as<Node>());
}

static Node showMonsterModel(
    int64_t monsterId, std::optional<double> scale, Node parent, std::optional<int64_t> layer,
    bool isControlled, Node mask, bool loadsLater) {
  // The kind isn't set here because the shower brings its own. An absent scale becomes 1, which
  // leaves the size from the model's row unchanged, while an absent layer is passed on as absent
  // so that the kind of figure decides.
  const Pattern monster{
      .configId = monsterId,
      .scale = scale.value_or(1),
      .isControlled = isControlled,
      .mask = mask,
      .loadsLater = loadsLater};
  return ModelManager::showMonsterModel({monster, parent, layer});
}
static Node showHeroModel(
    int64_t petId, int64_t star, std::optional<double> scale, Node parent, std::optional<int64_t> layer,
    const List<double>& base) {
  const Pattern pet{.configId = petId, .scale = scale.value_or(1), .star = star};
  return ModelManager::showHeroModel({pet, parent, layer, placeOf(base)});
}
static Node showMountModel(
    int64_t mountId, int64_t star, std::optional<double> scale, Node parent, std::optional<int64_t> layer,
    const List<double>& base) {
  const Pattern mount{.configId = mountId, .scale = scale.value_or(1), .star = star};
  return ModelManager::showMountModel({mount, parent, layer, placeOf(base)});
}

// Returns the dragon and its rider. `equipment` holds pairs of an item's id and its quality.
static std::pair<Node, Node> loadDragonModel(
    int64_t modelId, std::optional<double> scale, Node parent, std::optional<int64_t> layer,
    const List<double>& base, bool isActive, bool hasRider, const Value& equipment, const Value& fashions) {
  Pattern pattern{.configId = modelId, .scale = scale.value_or(1), .isActive = isActive};
  // Each piece needs at least an item id; a missing quality counts as 0. So [[501, 4], [502]]
  // gives item 501 with quality 4 and item 502 with quality 0.
  for (const Value& piece : equipment.list()) {
    const auto& pair = piece.list();
    pattern.equipment.push_back(
        {.itemId = pair[0].whole(), .quality = pair.size() > 1 ? pair[1].whole() : 0});
  }
  for (const Value& fashion : fashions.list()) pattern.fashions.push_back(fashion.whole());
  const auto [dragon, rider] =
      ModelManager::loadDragonModel({pattern, parent, layer, placeOf(base)}, hasRider);
  return {dragon, rider};
}

static Node showPatternModel(
    UIScene screen, int64_t modelId, Node parent, std::optional<double> scale,
    std::optional<bool> autoRelease, const List<double>& base) {
  const Pattern model{
      .configId = modelId, .scale = scale.value_or(1), .autoRelease = autoRelease.value_or(true)};
  // The empty braces stand for the layer, which callers of this function can't choose.
  return ModelManager::showPatternModel(screen, {model, parent, {}, placeOf(base)});
}
static Node showTempModel(
    std::string_view path, std::optional<double> scale, Node parent, const Value& animation,
    std::optional<int64_t> layer) {
  // An animation that isn't text is replaced, not converted; text() is read only once isText() has
  // held.
  return ModelManager::showTempModel(path, scale, parent, animation.isText() ? animation.text() : "", layer);
}
static Node loadPrefabModel(
    int64_t modelId, std::optional<double> scale, Node parent, std::string_view animation, int64_t layer,
    bool hasEffects, std::optional<double> effectSize) {
  return ModelManager::loadPrefabModel(
      {modelId, scale.value_or(1), parent, animation, layer, hasEffects, effectSize});
}

// The fashions are ignored, but the unnamed parameter holds the fifth position, so scale, parent
// and animation stay where callers put them.
static Node showSelectPlayerModel__(
    int64_t roleId, int64_t dataId, int64_t quality, int64_t fateLevel, const Value& /*fashions*/,
    std::optional<double> scale, Node parent, std::string_view animation) {
  return showSelectPlayerModel({roleId, dataId, quality, fateLevel}, scale.value_or(1), parent, animation);
}
static Node showSelectMonsterModel__(
    int64_t roleId, int64_t dataId, std::optional<double> scale, Node parent, std::string_view animation,
    const Value& /*depth*/, std::optional<bool> plays) {
  // Quality and fateLevel aren't given, so they stay 0 from Role's defaults.
  return showSelectMonsterModel({roleId, dataId}, scale.value_or(1), parent, animation, plays.value_or(true));
}
static void destroySelectMonsterModel__(int64_t roleId) { destroySelectMonsterModel(roleId); }
static void destroySelectMonsterModels__() { destroySelectMonsterModels(); }

static Node ShowFashionModel(std::optional<double> scale, Node parent) {
  return ModelManager::showOwnModel(scale.value_or(1), parent);
}

}  // namespace byName
}  // namespace ModelManager

// Entries with byName are the wrappers above; the others are ModelManager's own functions. knownAs
// lists a function under a name other than its C++ one, as DefSex for usualSex.
MODULE(
    "manager/ModelManager", ModelManager, byName::showVFXModel, byName::MainshowVFXModel,
    byName::destroyVFXModel, knownAs("showHaloByCharacter", showQualityHalo),
    knownAs("showPlayerHaloByCharacter", showPlayerQualityHalo), byName::showMonsterModel,
    byName::showHeroModel, byName::showMountModel, byName::loadDragonModel, byName::showPatternModel,
    showModel, byName::showTempModel, byName::loadPrefabModel, byName::showSelectPlayerModel__,
    hideSelectPlayerModel, byName::showSelectMonsterModel__, byName::destroySelectMonsterModel__,
    byName::destroySelectMonsterModels__, byName::ShowFashionModel, destroyMonsterModel, destroyHeroModel,
    destroyMountModel, destroyDragonModel, destroyPlayerModel, knownAs("DefSex", usualSex),
    knownAs("GetBuffEffectType", shapeOfBuff), knownAs("GetQDSSModelBuff", engagementBuff))

}  // namespace layer
