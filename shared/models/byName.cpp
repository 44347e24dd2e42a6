/*
 * Registers the functions of ModelManager as the module "manager/ModelManager", with wrappers for
 * those whose arguments come as Values. The wrappers that show a model go one way: the small
 * converters at the top turn each Value into a typed argument, a default or an empty optional, the
 * typed function does the work, and made() wraps the node that comes back. Nothing is kept here
 * between calls.
 */
#include "core/Module.h"
#include "shared/models/ModelManager.h"

namespace layer {
namespace ModelManager {
namespace byName {  // what is handed over as a Value may be left out

static Node node(const Value& value) { return value.empty() ? Node() : value.as<Node>(); }
// A flag that is left out counts as true, so a caller has to pass false to turn something off.
static bool truth(const Value& value) { return value.empty() || value.truth(); }
// Keeps "left out" apart from 0. The wrapper then chooses: value_or(1) for most scales, or the
// empty optional is handed on.
static std::optional<double> real(const Value& value) {
  return value.empty() ? std::nullopt : std::optional(value.real());
}
static std::optional<int64_t> whole(const Value& value) {
  return value.empty() ? std::nullopt : std::optional(value.whole());
}
static std::optional<Place> place(const Value& value) {
  return value.empty() ? std::nullopt : std::optional(value.as<Place>());
}
// A model that wasn't built comes back as an empty Value, not as a Value around an empty node.
static Value made(Node model) { return model ? Value::object(model) : Value(); }

static Value showVFXModel(
    std::string_view path, double depth, const Value& parent, int64_t layer, const Value& isFullPath,
    const Value& fitsCanvas) {
  return made(
      ModelManager::showVFXModel(path, depth, node(parent), layer, truth(isFullPath), truth(fitsCanvas)));
}
static Value MainshowVFXModel(
    std::string_view path, double depth, const Value& parent, int64_t layer, const Value& isFullPath,
    const Value& fitsCanvas) {
  return made(
      ModelManager::MainshowVFXModel(path, depth, node(parent), layer, truth(isFullPath), truth(fitsCanvas)));
}
// The type is checked before as<Node>(), so a Value that holds something else is passed over
// without an error here.
static void destroyVFXModel(const Value& effect) {
  if (effect.is<Node>()) ModelManager::destroyVFXModel(effect.as<Node>());
}
static Value showHaloByCharacter(
    int64_t quality, double depth, double scale, const Value& parent, int64_t layer) {
  return made(ModelManager::showHaloByCharacter(quality, depth, scale, node(parent), layer));
}
static Value showPlayerHaloByCharacter(
    int64_t quality, double depth, double scale, const Value& parent, int64_t layer) {
  return made(ModelManager::showPlayerHaloByCharacter(quality, depth, scale, node(parent), layer));
}

static Value showMonsterModel(
    int64_t monsterId, const Value& scale, const Value& parent, const Value& layer, bool isControlled,
    const Value& mask, bool loadsLater) {
  // Without a scale the monster gets 1. The layer stays optional instead, so that layer 0 and no
  // layer remain two different things.
  const Pattern monster{
      .configId = monsterId,
      .scale = real(scale).value_or(1),
      .isControlled = isControlled,
      .mask = node(mask),
      .loadsLater = loadsLater};
  return made(ModelManager::showMonsterModel({monster, node(parent), whole(layer)}));
}
static Value showHeroModel(
    int64_t petId, int64_t star, const Value& scale, const Value& parent, const Value& layer,
    const Value& base) {
  // The star is part of the pattern, while `base` travels beside it as an optional Place.
  // showMountModel() is built the same way.
  const Pattern pet{.configId = petId, .scale = real(scale).value_or(1), .star = star};
  return made(ModelManager::showHeroModel({pet, node(parent), whole(layer), place(base)}));
}
static Value showMountModel(
    int64_t mountId, int64_t star, const Value& scale, const Value& parent, const Value& layer,
    const Value& base) {
  const Pattern mount{.configId = mountId, .scale = real(scale).value_or(1), .star = star};
  return made(ModelManager::showMountModel({mount, node(parent), whole(layer), place(base)}));
}

static Value::Values loadDragonModel(  // the dragon and its rider, whose equipment is told as (item, quality)
    int64_t modelId, const Value& scale, const Value& parent, const Value& layer, const Value& base,
    bool isActive, bool hasRider, const Value& equipment, const Value& fashions) {
  // Scale and activity are set at once; equipment and fashions are lists of any length and are
  // added one by one below.
  Pattern what{.configId = modelId, .scale = real(scale).value_or(1), .isActive = isActive};
  for (const Value& piece : equipment.list()) {
    // A piece must hold its item, and the quality may be missing: (7) gives item 7 with quality 0,
    // (7, 3) gives item 7 with quality 3.
    const auto& told = piece.list();
    what.equipment.push_back({.itemId = told[0].whole(), .quality = told.size() > 1 ? told[1].whole() : 0});
  }
  for (const Value& fashion : fashions.list()) what.fashions.push_back(fashion.whole());
  const auto [dragon, rider] =
      ModelManager::loadDragonModel({what, node(parent), whole(layer), place(base)}, hasRider);
  // The dragon comes first and the rider second. A missing one leaves an empty Value in its
  // position, so the order holds.
  return {made(dragon), made(rider)};
}

static Value showPatternModel(
    UIScene screen, int64_t modelId, const Value& parent, const Value& scale, const Value& autoRelease,
    const Value& base) {
  // autoRelease goes through truth(), so a model is released automatically unless the caller
  // passes false. The `{}` in the call below stands where the other wrappers pass the layer: this
  // one takes none.
  const Pattern model{
      .configId = modelId, .scale = real(scale).value_or(1), .autoRelease = truth(autoRelease)};
  return made(ModelManager::showPatternModel(screen, {model, node(parent), {}, place(base)}));
}
static Value showModel(int64_t modelId, const Value& scale, const Value& parent, std::string_view animation) {
  // The scale is handed on as an optional, not replaced by 1, so ModelManager can tell that none
  // was given. showTempModel() does the same.
  return made(ModelManager::showModel(modelId, real(scale), node(parent), animation));
}
static Value showTempModel(
    std::string_view path, const Value& scale, const Value& parent, const Value& animation,
    const Value& layer) {
  // An animation that isn't text becomes "", so text() is only asked of a Value that holds text.
  return made(ModelManager::showTempModel(
      path, real(scale), node(parent), animation.isText() ? animation.text() : "", whole(layer)));
}
static Value loadPrefabModel(
    int64_t modelId, const Value& scale, const Value& parent, std::string_view animation, int64_t layer,
    bool hasEffects, const Value& effectSize) {
  // Here the scale falls back to 1, but the size of the effects stays empty if it is left out.
  return made(ModelManager::loadPrefabModel(
      {modelId, real(scale).value_or(1), node(parent), animation, layer, hasEffects, real(effectSize)}));
}

// The fashions aren't used, but the parameter has to stay: arguments are matched by position, and
// without it the scale would be read from the fifth instead of the sixth.
static Value showSelectPlayerModel__(
    int64_t roleId, int64_t dataId, int64_t quality, int64_t fateLevel, const Value& /*fashions*/,
    const Value& scale, const Value& parent, std::string_view animation) {
  // The plain name reaches the function outside byName, because this wrapper has a name of its
  // own. Wrappers that share the name need ModelManager:: in front, or they would find themselves
  // first.
  return made(showSelectPlayerModel(
      {roleId, dataId, quality, fateLevel}, real(scale).value_or(1), node(parent), animation));
}
// The depth only holds its position among the arguments. `plays` left out counts as true.
static Value showSelectMonsterModel__(
    int64_t roleId, int64_t dataId, const Value& scale, const Value& parent, std::string_view animation,
    const Value& /*depth*/, const Value& plays) {
  return made(showSelectMonsterModel(
      {roleId, dataId}, real(scale).value_or(1), node(parent), animation, truth(plays)));
}
static void destroySelectMonsterModel__(int64_t roleId) { destroySelectMonsterModel(roleId); }
static void destroySelectMonsterModels__() { destroySelectMonsterModels(); }

static Value ShowFashionModel(const Value& scale, const Value& parent) {
  return made(ModelManager::ShowFashionModel(real(scale).value_or(1), node(parent)));
}

}  // namespace byName
}  // namespace ModelManager

// Entries without byName:: are registered directly and skip the converters above. A function with
// arguments that may be left out needs a wrapper there.
MODULE(
    "manager/ModelManager", ModelManager, byName::showVFXModel, byName::MainshowVFXModel,
    byName::destroyVFXModel, byName::showHaloByCharacter, byName::showPlayerHaloByCharacter,
    byName::showMonsterModel, byName::showHeroModel, byName::showMountModel, byName::loadDragonModel,
    byName::showPatternModel, byName::showModel, byName::showTempModel, byName::loadPrefabModel,
    byName::showSelectPlayerModel__, hideSelectPlayerModel, byName::showSelectMonsterModel__,
    byName::destroySelectMonsterModel__, byName::destroySelectMonsterModels__, byName::ShowFashionModel,
    destroyMonsterModel, destroyHeroModel, destroyMountModel, destroyDragonModel, destroyPlayerModel, DefSex,
    GetBuffEffectType, GetQDSSModelBuff)

}  // namespace layer
