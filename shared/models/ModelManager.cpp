/*
 * Creates, places and removes the models, figures and effects that screens show. Most loaders take
 * the same path: the engine makes a node, which then gets its parent, its size and place, and its
 * animation or effects. Sizes are multiplied by canvasScale, which counts as 1 until onLoad() has
 * read it. The shared state remembers role figures by roleId, the player's own model, and whatever
 * hangs on prefab models, so that the matching destroy and unload functions can find them; other
 * nodes are simply returned to the caller.
 */
#include "shared/models/ModelManager.h"

#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "host/LayerUtils.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/VFXManager.h"
#include "schema/BuffShowManager.h"
#include "schema/ModelManager.h"
#include "schema/MonsterInfo.h"
#include "shared/growth/Growable.h"
#include "shared/player/Sex.h"

namespace layer {
namespace ModelManager {
namespace {

// What was hung on a prefab model. The two lists are kept apart because they end differently:
// weapons are destroyed as nodes, effects go through destroyVFXModel().
struct Attached {
  List<Node> weapons = {}, effects = {};
};
struct State {
  double canvasScale = 1;
  std::map<int64_t, Node> players, monsters;  // by roleId
  std::map<uint64_t, Attached> prefabs;       // by the key of the model's node
  Node ownModel;
};
ModuleState<State> state;

void onLoad() { state->canvasScale = UIManager::GetCanvasScaleFactor(); }

// The position in the list is the code that callers pass, so the order must not change. The two
// lists differ: code 4 is UI_3 for a model but LocalVFX for an effect.
constexpr std::string_view modelLayers[] = {"UI3D", "UI",   "UI3D_2", "UI_2",
                                            "UI_3", "UI_4", "UI3D_3", "UI3D_4"},
                           effectLayers[] = {"UI3D", "UI",     "UI3D_2", "UI_2", "LocalVFX",
                                             "",     "UI3D_3", "UI3D_4", "UI_3", "UI_4"};
void setLayer(Node node, std::span<const std::string_view> layers, int64_t code) {
  // A code out of range leaves the layer of the node as it is, and so does code 5 for effects,
  // whose name is empty.
  if (!node || code < 0 || code >= std::ssize(layers) || layers[code].empty()) return;
  LayerUtils::Set(node, LayerUtils::Named(layers[code]));
}

void enlarge(Node model, double factor) {
  auto [x, y, z] = model.scale();
  model.setScale({x * factor, y * factor, z * factor});
}
// The scale is multiplied onto the one that the node has, while position and rotation are
// replaced. So this is for freshly made nodes: calling it twice with a scale of 2 enlarges by 4.
void putInPlace(Node model, const Place& place) {
  enlarge(model, place.scale);
  model.setPosition(place.position);
  model.setRotation(place.rotation);
}
Place placeOfFigure(const Figure& figure, int64_t modelId) {
  // A base given by the caller takes the place of the model's row in the table; factor and canvas
  // scale apply to both.
  double factor = figure.what.scale;
  return figure.base ? scaledPlace(*figure.base, factor, state->canvasScale)
                     : modelPlace(modelId, factor, state->canvasScale);
}
Node createFigure(Figure figure, int64_t layer) {
  figure.what.scale = 1;  // the scale is applied when it is placed
  Node model = GameSceneManager::CreatePattern(figure.what, layer);
  if (model && figure.parent) model.setParent(figure.parent);
  return model;
}
// An empty animation becomes an empty list, not a list with an empty name in it.
void repeatAnimation(Node model, std::string_view animation, bool plays = true) {
  ScriptCallHost::PlayClips(
      model, animation.empty() ? List<std::string>{} : List<std::string>{std::string(animation)}, plays);
}

}  // namespace

// The canvas scale changes the size but not the position. A base scale of 100 at x = 10, with
// factor 2 and canvas scale 1.5, gives scale 300 at x = 20.
Place scaledPlace(const Place& base, double factor, double canvasScale) {
  auto [x, y, z] = base.position;
  return {factor * canvasScale * base.scale, {x * factor, y * factor, z * factor}, base.rotation};
}
Place modelPlace(int64_t modelId, double factor, double canvasScale) {
  auto row = ModelData.Get(modelId);
  return scaledPlace(row ? placeOf(*row) : Place(), factor, canvasScale);
}

void setLayer(Node node, int64_t layer) { setLayer(node, modelLayers, layer); }

// Finds the 3D layer that goes with a 2D one, as a code for modelLayers: UI_2 gives 2, which is
// UI3D_2. Any other layer gives 0, which is UI3D.
int64_t codeOf3DLayer(int64_t uiLayer) {
  for (auto [name, code] : {std::pair("UI_2", 2), {"UI_3", 6}, {"UI_4", 7}})
    if (uiLayer == LayerUtils::Named(name)) return code;
  return 0;
}
// The codes are again positions in modelLayers, so UI_2 gives 3. Here 0 says that none of the
// three layers matched.
int64_t codeOf2DLayer(int64_t uiLayer) {
  for (auto [name, code] : {std::pair("UI", 1), {"UI_2", 3}, {"UI_3", 4}})
    if (uiLayer == LayerUtils::Named(name)) return code;
  return 0;
}

// Effects

double effectScale() { return std::abs(state->canvasScale - 1) > 0.05 ? state->canvasScale : 1; }

Node loadVFXModel(std::string_view path, int64_t layer, bool isFullPath, bool fitsCanvas) {
  Node effect = VFXManager::LoadUIVFX(path, !isFullPath);
  if (!effect) {
    printError(str("模型路径不存在！！ ", path));
    return effect;
  }
  setLayer(effect, effectLayers, layer);
  // effectScale() takes a canvas scale within 0.05 of 1 for 1, so 1.04 leaves the effect alone and
  // 1.1 adapts it.
  if (double factor = effectScale(); fitsCanvas && factor != 1) VFXManager::AdaptCanvasScale(effect, factor);
  return effect;
}
Node showVFXModel(
    std::string_view path, double depth, Node parent, int64_t layer, bool isFullPath, bool fitsCanvas) {
  Node effect = loadVFXModel(path, layer, isFullPath, fitsCanvas);
  if (!effect) return effect;
  if (parent) effect.setParent(parent);
  effect.setPosition({0, 0, depth});
  VFXManager::Play(effect);
  return effect;
}
// Differs from showVFXModel() in that the effect loses the scale and rotation it was loaded with,
// and that an empty parent is passed on as well.
Node showUprightVFXModel(
    std::string_view path, double depth, Node parent, int64_t layer, bool isFullPath, bool fitsCanvas) {
  Node effect = loadVFXModel(path, layer, isFullPath, fitsCanvas);
  if (!effect) return effect;
  effect.setScale(1);
  effect.setRotation({});
  moveVFXModel(effect, depth, parent);
  VFXManager::Play(effect);
  return effect;
}
// The parent is set before the position, so that the change of parent can't shift the place
// afterwards. Scale and rotation aren't set here.
void moveVFXModel(Node effect, double depth, Node parent) {
  if (!effect) return;
  effect.setParent(parent);
  effect.setPosition({0, 0, depth});
}
void destroyVFXModel(Node effect) {
  if (!effect) return;
  // Only what VFXManager knows as an effect is removed. Any other node stays, and an error with
  // its name is printed.
  if (VFXManager::IsEffect(effect)) return VFXManager::RemoveImmediate(effect);
  printError(str("ModelManager.destroyVFXModel 传入参数不是VFXBase实例，Error：", effect.name()));
}

namespace {
// The quality is part of the path: 3 loads UI_guanghuan_l3. A scale of 0 and a tilt of zero both
// mean that the halo keeps its own.
Node showHalo(int64_t quality, double depth, double scale, Node parent, int64_t layer, Vector3 tilt) {
  Node halo = loadVFXModel(str("Prefabs/VFX/UI/UI_guanghuan_l", quality), layer);
  if (!halo) return halo;
  moveVFXModel(halo, depth, parent);
  if (tilt != Vector3()) halo.setRotation(tilt);
  if (scale) VFXManager::SetScaleSizeInScript(halo, scale);
  VFXManager::Play(halo);
  return halo;
}
}  // namespace
Node showQualityHalo(int64_t quality, double depth, double scale, Node parent, int64_t layer) {
  return showHalo(quality, depth, scale, parent, layer, {});
}
// 346.88 degrees about x is the same as -13.12, a slight tilt.
Node showPlayerQualityHalo(int64_t quality, double depth, double scale, Node parent, int64_t layer) {
  return showHalo(quality, depth, scale, parent, layer, {346.88, 0, 0});
}

// Figures

int64_t modelOfMonster(int64_t monsterId) { return MonsterBaseData.Get(monsterId).orEmpty().Model; }
int64_t modelOfPet(int64_t petId) { return Growable::of(WhatGrows::Pet).modelId(petId); }
int64_t modelOfMount(int64_t mountId) { return Growable::of(WhatGrows::Mount).modelId(mountId); }

// The shower brings the kind, the usual layer and the way from configId to a model. A kind set in
// the figure is overwritten, whereas a layer set there wins.
Node FigureShower::operator()(Figure figure) const {
  figure.what.kind = kind;
  Node model = createFigure(figure, figure.layer.value_or(LayerUtils::Named(layer)));
  int64_t modelId = modelOf(figure.what.configId);
  // A monster without a row in the table keeps its own size.
  bool isPlaced = kind != Pattern::monster || ModelData.Get(modelId);
  if (model && isPlaced) putInPlace(model, placeOfFigure(figure, modelId));
  return model;
}

// Fashions and equipment in the figure are meant for the rider. They are moved out of the dragon's
// pattern even if there is no rider, so the dragon is never created with them.
Dragon loadDragonModel(Figure figure, bool hasRider) {
  Dragon made;
  int64_t layer = figure.layer.value_or(LayerUtils::Named("UI3D_2"));
  Pattern& dragon = figure.what;
  Pattern rider{
      .kind = Pattern::localPlayer,
      .fashions = std::exchange(dragon.fashions, {}),
      .equipment = std::exchange(dragon.equipment, {})};
  // The rider has to exist before the dragon is created, because the dragon's pattern refers to
  // it.
  if (hasRider) made.rider = dragon.rider = GameSceneManager::CreatePattern(rider, layer);
  dragon.kind = Pattern::dragon;
  made.dragon = createFigure(figure, layer);
  if (made.dragon) putInPlace(made.dragon, placeOfFigure(figure, dragon.configId));
  return made;
}

// The screen creates this figure, not GameSceneManager. The pattern's scale is set to 1 as in
// createFigure(), since putInPlace() applies the scale of the figure, and configId serves directly
// as the model's id.
Node showPatternModel(UIScene screen, const Figure& figure) {
  Pattern pattern = figure.what;
  pattern.kind = Pattern::model;
  pattern.scale = 1;
  Node model = screen.createPattern(pattern, figure.parent);
  if (model) putInPlace(model, placeOfFigure(figure, pattern.configId));
  return model;
}

// Models

Node showModel(int64_t modelId, std::optional<double> scale, Node parent, std::string_view animation) {
  constexpr double effectsPerScale = 384;  // at this scale the body's effects have their own size
  Node model = ScriptCallHost::LoadModelFromFile(modelId);
  if (!model) return model;
  // A given scale is multiplied by the canvas scale only; without one, the table's scale counts.
  // The effects follow the result: a size of 384 shows them at 1, and 192 at 0.5.
  double size = scale ? *scale * state->canvasScale : modelPlace(modelId, 1, state->canvasScale).scale;
  if (parent) model.setParent(parent);
  model.setPosition({});
  model.setScale(size);
  loadBodyVFX(model, modelId, size / effectsPerScale);
  model.setActive(true);
  repeatAnimation(model, animation);
  return model;
}
// Takes the model from the pool by its path. With no model id there is no row to read, so the size
// is the given scale, or 1, times the canvas scale, and no body effects are loaded.
Node showTempModel(
    std::string_view path, std::optional<double> scale, Node parent, std::string_view animation,
    std::optional<int64_t> layer) {
  Node model = ScriptCallHost::LoadModelFromPool(path);
  if (!model) return model;
  if (parent) model.setParent(parent);
  LayerUtils::Set(model, layer.value_or(LayerUtils::Named("UI3D_3")));
  model.setPosition({});
  model.setScale(scale.value_or(1) * state->canvasScale);
  model.setActive(true);
  repeatAnimation(model, animation);
  return model;
}

Node loadPrefabModel(const Prefab& prefab) {
  Node model = ScriptCallHost::LoadModelFromFile(prefab.modelId);
  // Without a row in ModelData the bare model is returned: it gets no parent, place or animation
  // from here, and nothing is remembered for it.
  if (!model || !ModelData.Get(prefab.modelId)) return model;
  Attached attached{.weapons = loadWeapon(model, prefab.modelId)};
  if (prefab.parent) model.setParent(prefab.parent);
  putInPlace(model, modelPlace(prefab.modelId, prefab.scale, state->canvasScale));
  setLayer(model, prefab.layer);
  model.setActive(true);
  repeatAnimation(model, prefab.animation);
  if (prefab.hasEffects)
    attached.effects = loadBodyVFX(model, prefab.modelId, prefab.effectSize, prefab.layer);
  // Models with nothing attached get no entry; unloadPrefabModel() copes with that and just
  // unloads them.
  if (!attached.weapons.empty() || !attached.effects.empty())
    state->prefabs[model.key()] = std::move(attached);
  return model;
}
void unloadPrefabModel(Node model) {
  // extract() takes the entry out of the map while handing it over, so the same attachments can't
  // be removed twice. They go before the model that they hang on.
  if (auto attached = state->prefabs.extract(model.key())) {
    for (Node weapon : attached.mapped().weapons) weapon.destroy();
    for (Node effect : attached.mapped().effects) destroyVFXModel(effect);
  }
  ScriptCallHost::UnloadModel(model);
}

// The row names one weapon for each hand, and an empty name means an empty hand. With no row both
// names are empty, so the list is too. The caller has to destroy the weapons that are returned.
List<Node> loadWeapon(Node model, int64_t modelId) {
  List<Node> weapons;
  const ModelRow& row = ModelData.Get(modelId).orEmpty();
  for (auto [name, hand] : {std::pair(&row.Weaponl, "slot_handL01"), {&row.Weaponr, "slot_handR01"}}) {
    if (name->empty()) continue;
    Node weapon = ScriptCallHost::SyncLoadUIPrefab(
        str("Prefabs/Characters/Weapons/", *name), model.child(str("slot_origin/Bip001/", hand)));
    if (!weapon) continue;
    weapon.setScale(1);
    weapon.setPosition({});
    weapon.setRotation({});
    weapons.push_back(weapon);
  }
  return weapons;
}

namespace {
// Builds the name of the node and the column of ModelRow from the same word, so the two can't
// drift apart.
#define SLOT(name) {#name, &ModelRow::name}
// clang-format off
constexpr std::pair<std::string_view, std::string ModelRow::*> effectSlots[] = {
    SLOT(slot_head01), SLOT(slot_head02), SLOT(slot_headtop01), SLOT(slot_eyeL01),
    SLOT(slot_eyeR01), SLOT(slot_shoulderL01), SLOT(slot_shoulderR01), SLOT(slot_elbowL01),
    SLOT(slot_elbowR01), SLOT(slot_wristL01), SLOT(slot_wristR01), SLOT(slot_hit),
    SLOT(slot_body01), SLOT(slot_abdomen01), SLOT(slot_wing01), SLOT(slot_back01),
    SLOT(slot_kneeL01), SLOT(slot_kneeR01), SLOT(slot_footL01), SLOT(slot_footR01),
    SLOT(slot_wristLD01), SLOT(slot_handL01), SLOT(slot_handR01), SLOT(slot_effect01),
    SLOT(slot_effect02), SLOT(slot_effect03), SLOT(slot_w_t), SLOT(slot_w_m),
    SLOT(slot_w_b), SLOT(slot_w_h), SLOT(slot_w_e), 
};
// clang-format on
#undef SLOT

// Searches depth first and returns the first node whose name contains the part, so a longer name
// matches as well. A child is checked before what lies below it, and its whole branch before the
// next child.
Node findBelow(Node node, std::string_view namePart) {
  for (Node child : node.children()) {
    if (child.name().find(namePart) != std::string::npos) return child;
    if (Node found = findBelow(child, namePart)) return found;
  }
  return {};
}
}  // namespace

List<Node> loadBodyVFX(Node model, int64_t modelId, std::optional<double> size, int64_t layer) {
  List<Node> effects;
  auto row = ModelData.Get(modelId);
  if (!row || !model) return effects;
  for (auto [name, column] : effectSlots) {
    const std::string& path = (*row).*column;
    // Columns that are empty and slots that this model doesn't have are passed over, and no effect
    // is loaded for them.
    Node slot = path.empty() ? Node() : findBelow(model, name);
    Node effect = slot ? loadVFXModel(str("Prefabs/VFX/", path)) : Node();
    if (!effect) continue;
    // This layer is a code of modelLayers, not of effectLayers, and it is set after loadVFXModel()
    // has applied its own default.
    setLayer(effect, layer);
    moveVFXModel(effect, 0, slot);
    effect.setRotation({});
    if (size) VFXManager::SetScaleSizeInScript(effect, *size);
    effect.setScale(1);
    VFXManager::Play(effect, false);
    effects.push_back(effect);
  }
  return effects;
}

// Figures to choose a role from

namespace {
// Each role is created once and then reused by its roleId. While that figure is alive, a changed
// dataId, quality or parent has no effect; destroy the role first to have it made anew. New
// figures start hidden until showRole() places them.
Node loadRole(std::map<int64_t, Node>& figures, const Role& role, Pattern::Kind kind, Node parent) {
  if (auto there = lookUp(figures, role.roleId); there && *there) return *there;
  Node figure = createFigure(
      {.what = {.kind = kind, .configId = role.dataId, .fateLevel = role.fateLevel, .quality = role.quality},
       .parent = parent},
      LayerUtils::Named("UI3D"));
  if (!figure) return figure;
  figure.setActive(false);
  LayerUtils::Set(figure, LayerUtils::Named("UI3D"));
  return figures[role.roleId] = figure;
}
void showRole(
    Node figure, int64_t modelId, double scale, std::string_view animation, bool plays, bool runsAside) {
  if (!figure) return;
  // The scale is set here and not multiplied as in putInPlace(), because the same figure is shown
  // again and again. A model without a row is hidden.
  if (bool(ModelData.Get(modelId))) {
    Place place = modelPlace(modelId, scale, state->canvasScale);
    figure.setScale(place.scale);
    if (runsAside) {
      // A figure that runs aside is turned by world angles and keeps the position it has, so the
      // table's place doesn't pull it back.
      ScriptCallHost::TurnInWorld(figure, {0, 135, 0});
    } else {
      figure.setPosition(place.position);
      figure.setRotation(place.rotation);
    }
    figure.setActive(true);
  } else {
    figure.setActive(false);
  }
  repeatAnimation(figure, animation, plays);
}
void destroyRole(std::map<int64_t, Node>& figures, int64_t roleId) {
  if (auto role = figures.extract(roleId)) GameSceneManager::DestoryPattern(role.mapped());
}
// Each call takes its entry out of the map, so the loop starts from begin() again instead of
// holding an iterator to a removed entry.
void destroyRoles(std::map<int64_t, Node>& figures) {
  while (!figures.empty()) destroyRole(figures, figures.begin()->first);
}
}  // namespace

Node loadSelectPlayerModel(const Role& role, Node parent) {
  return loadRole(state->players, role, Pattern::player, parent);
}
Node showSelectPlayerModel(const Role& role, double scale, Node parent, std::string_view animation) {
  Node figure = loadSelectPlayerModel(role, parent);
  // The model's id is asked of the figure itself, and 0 stands in when none was made. The
  // animation "run" also decides that the figure runs aside.
  showRole(
      figure, figure ? ScriptCallHost::GetModelId(figure) : 0, scale, animation, true, animation == "run");
  return figure;
}
void hideSelectPlayerModel(int64_t roleId) {
  if (auto role = lookUp(state->players, roleId); role && *role) role->setActive(false);
}
// The figures are only hidden and stay in the map, so showing one again doesn't load it anew.
void hideSelectPlayerModels() {
  for (auto& [roleId, figure] : state->players) hideSelectPlayerModel(roleId);
}
void destroySelectPlayerModel(int64_t roleId) { destroyRole(state->players, roleId); }
void destroySelectPlayerModels() { destroyRoles(state->players); }

Node loadSelectMonsterModel(const Role& role, Node parent) {
  return loadRole(state->monsters, role, Pattern::monster, parent);
}
Node showSelectMonsterModel(
    const Role& role, double scale, Node parent, std::string_view animation, bool plays) {
  Node figure = loadSelectMonsterModel(role, parent);
  // Unlike for players, the model's id comes from the monster table by way of dataId.
  showRole(figure, modelOfMonster(role.dataId), scale, animation, plays, false);
  return figure;
}
void destroySelectMonsterModel(int64_t roleId) { destroyRole(state->monsters, roleId); }
void destroySelectMonsterModels() { destroyRoles(state->monsters); }

// Players and couples

void showPlayerModelWithEquip() { printError("使用UIscene CreatePatternPlayer创建角色，手动穿戴装备"); }

// There is at most one own model: the previous one is destroyed even if creating the new one
// fails.
Node showOwnModel(double scale, Node parent) {
  destroyOwnModel();
  Node figure =
      createFigure({.what = {.kind = Pattern::localPlayer}, .parent = parent}, LayerUtils::Named("UI3D"));
  if (!figure) return figure;
  putInPlace(figure, modelPlace(ScriptCallHost::GetModelId(figure), scale, state->canvasScale));
  LayerUtils::Set(figure, LayerUtils::Named("UI3D"));
  repeatAnimation(figure, {});
  return state->ownModel = figure;
}
void destroyOwnModel() {
  if (Node figure = std::exchange(state->ownModel, {})) GameSceneManager::DestoryPattern(figure);
}

// Careers up to and including 1005 count as men, those from 1006 on as women.
int64_t usualSex(int64_t career) { return career > 1005 ? Sex::woman : Sex::man; }
// The column holds rows of career, sex and buff. If no row fits, the buff of the first row is
// used, and 0 if there are no rows at all.
int64_t weddingBuff(int64_t career, int64_t sex) {
  const auto& worn = LoveCruiseData.Get(1).orEmpty().WeddingBuffID;
  for (const auto& [itsCareer, itsSex, buff] : rowsOf<3>(worn))
    if (itsCareer == career && itsSex == sex) return buff;
  return worn.empty() ? 0 : worn[0][2];
}
// The first number of EffectType is the kind of effect and the second its value: {5, 31} gives the
// shape 31, while any other kind, or an empty list, gives 0.
int64_t shapeOfBuff(int64_t buffId) {
  constexpr int64_t transforms = 5;
  const auto& effect = BuffBaseData.Get(buffId).orEmpty().EffectType;
  return !effect.empty() && effect[0] == transforms ? effect[1] : 0;
}
int64_t engagementBuff() { return ScriptCallHost::GetGlobalSetupParam("qdzs_buff1"); }

namespace {
// The kind is always player, so the career goes into configId. A buff that doesn't transform
// leaves transform at 0.
Node createShapedPlayer(UIScene screen, Node parent, Pattern pattern, int64_t buffId, bool turned) {
  pattern.kind = Pattern::player;
  pattern.transform = shapeOfBuff(buffId);
  Node figure = screen.createPattern(pattern, parent);
  if (figure && turned) figure.setRotation({0, 180, 0});
  return figure;
}
}  // namespace
// The sex only chooses the wedding buff. If it isn't given, the career decides: 1006 is looked up
// as a woman.
Node createCoupleModel(
    UIScene screen, Node parent, int64_t career, double scale, bool turned, std::optional<int64_t> sex) {
  return createShapedPlayer(
      screen, parent, {.configId = career, .scale = scale, .clips = {"show_1", "show_LoopIdle"}},
      weddingBuff(career, sex.value_or(usualSex(career))), turned);
}
// Here one buff from the global setup serves every career, and the figure is always turned by 180
// degrees.
Node createEngagedModel(UIScene screen, Node parent, int64_t career, double scale) {
  return createShapedPlayer(screen, parent, {.configId = career, .scale = scale}, engagementBuff(), true);
}

}  // namespace ModelManager

// The strings in knownAs are the names used outside, such as DestroyFashionModel for
// destroyOwnModel, and must stay when a function is renamed.
MODULE(
    "manager/ModelManager", ModelManager, onLoad, knownAs("GetCPBuffID", weddingBuff),
    knownAs("getScript3DLayerUtils", orNothing<codeOf3DLayer>),
    knownAs("getScript2DLayerUtils", orNothing<codeOf2DLayer>), addDirectionalLight, delDirectionalLight,
    unloadPrefabModel, hideSelectPlayerModels, destroySelectPlayerModel, destroySelectPlayerModels,
    destroySelectMonsterModel, destroySelectMonsterModels, knownAs("DestroyFashionModel", destroyOwnModel),
    showPlayerModelWithEquip)

}  // namespace layer
