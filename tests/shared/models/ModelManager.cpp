/*
 * Checks how models and effects get their scale, position, layer and parent, and when they are
 * destroyed. The fixture fills small tables, sets the canvas scale and opens an empty screen whose
 * Model node is the parent in nearly all cases. Tests then call the functions directly or by name
 * through callFeature, and read the results from the headless widgets. Most expected numbers
 * follow from one table row, a caller's scale of 2 and a canvas scale of 0.8.
 */
#include "shared/models/ModelManager.h"

#include "core/Module.h"
#include "headless/HostAnnouncements.h"
#include "headless/Models.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "host/LayerUtils.h"
#include "host/Screens.h"
#include "tests/Game.h"

using namespace ModelManager;

namespace {

struct Models : Game {
  // The row shown at scale 2 on a 0.8 canvas: the size becomes 1.5 * 2 * 0.8 = 2.4, while the
  // position is only doubled, from 10, -20, 5 to 20, -40, 10. The rotation stays as it is.
  static constexpr Place row{1.5, {10, -20, 5}, {0, 180, 0}}, placed{2.4, {20, -40, 10}, {0, 180, 0}};
  UIScene screen;
  Node parent;
  Value under;  // `parent` for calls by name

  Models() {
    table(
        "Model",
        "ID ModelUIScale ModelUIPositionX ModelUIPositionY ModelUIPositionZ ModelUIRotationY Weaponr "
        "slot_w_t\n3 1.5 10 -20 5 180 sword UI/fire\n");
    // Row 7 leads to model 3, which the Model table knows; row 8 leads to model 4, which has no
    // row there.
    for (auto name : {"MonsterBase", "PetBase", "MountBaseNew"}) table(name, "ID Model\n7 3\n8 4\n");
    canvas(0.8);
    screen = ScriptCallHost::TryOpenUIScene("NullPanel", 100);
    parent = screen.child("Model");
    under = Value::object(parent);
  }
  // OnLoad has to follow the new scale, so that the module works with it; tests call this again to
  // change the canvas midway.
  static void canvas(double scale) {
    headless::setCanvasScale(scale);
    callFeature("ModelManager.OnLoad");
  }
  static Place placeOf(Node model) {
    return {model.scale().x, model.position(), headless::widget(model).rotation};
  }
  static int64_t layerOf(Node node) { return headless::widget(node).renderLayer; }
};
bool near(const Place& a, const Place& b) {
  // The scale is a product of fractions and needs a tolerance; position and rotation are compared
  // directly.
  return std::abs(a.scale - b.scale) < 1e-9 && a.position == b.position && a.rotation == b.rotation;
}

TEST_F(Models, EveryFamilyTakesItsPlaceFromItsRow) {
  const Figure figure{.what = {.configId = 7, .scale = 2}, .parent = parent};
  for (const auto& show : {showMonsterModel, showHeroModel, showMountModel}) {
    Node model = show(figure);
    EXPECT_TRUE(near(placeOf(model), placed)) << headless::widget(model).model;
    EXPECT_EQ(model.parent(), parent);
    EXPECT_EQ(layerOf(model), LayerUtils::Named("UI3D"));
    destroyHeroModel(model);
    EXPECT_FALSE(model);
  }
  const Value piece = Value::Values{5}, equipment = Value::Values{piece};
  // The result lists the dragon first and its rider second, and each is destroyed by its own call.
  const Value riding =
      callFeature("ModelManager.loadDragonModel", {3, 2, under, {}, {}, false, true, equipment});
  const Node dragon = riding.list()[0].as<Node>(), rider = riding.list()[1].as<Node>();
  EXPECT_TRUE(near(placeOf(dragon), placed));
  EXPECT_EQ(headless::widget(rider).model, "you with 5");
  destroyDragonModel(dragon);
  destroyPlayerModel(rider);
  Figure byModel{.what = {.configId = 3, .scale = 2}, .parent = parent};
  EXPECT_TRUE(near(placeOf(showPatternModel(screen, byModel)), placed));
  // No Model row has the ID 99, so the place comes from base. Base equals the row of model 3,
  // hence the same expected numbers.
  byModel.what.configId = 99;
  byModel.base = row;
  EXPECT_TRUE(near(placeOf(showPatternModel(screen, byModel)), placed)) << "a feature's own place";
}

TEST_F(Models, AModelBringsItsWeaponsAndEffectsAndTakesThemAlong) {
  const Node model = callFeature("ModelManager.loadPrefabModel", {3, 2, under, "idle", 4}).as<Node>();
  EXPECT_TRUE(near(placeOf(model), placed));
  EXPECT_EQ(layerOf(model), LayerUtils::Named("UI_3"));
  EXPECT_TRUE(headless::find(model, "slot_origin/Bip001/slot_handR01/sword(Clone)"));
  // Gives the effect a node to hang on: the column slot_w_t matches left_slot_w_top by a part of
  // its name.
  model.child("body/left_slot_w_top");
  auto effects = loadBodyVFX(model, 3, 0.5);
  ASSERT_EQ(effects.size(), 1);
  EXPECT_EQ(effects[0].parent().name(), "left_slot_w_top");
  // 0.5 from the caller * 0.8 from the canvas.
  EXPECT_EQ(headless::effectSize(effects[0]), 0.4);
  unloadPrefabModel(model);
  EXPECT_FALSE(model || effects[0]);

  // A given scale replaces that of the row: 0.5 * 0.8 = 0.4. Without one the row's 1.5 counts: 1.5
  // * 0.8 = 1.2.
  for (auto [scale, size] : {std::pair(std::optional<double>(0.5), 0.4), {std::nullopt, 1.2}}) {
    Node shown = showModel(3, scale, parent);
    EXPECT_DOUBLE_EQ(shown.scale().x, size);
    ScriptCallHost::UnloadModel(shown);
  }
}

TEST_F(Models, EffectsFitTheCanvasAndTheirLayer) {
  // A canvas scale close to 1 is taken as 1: 1.049 leaves the effect at size 1, while 1.06 and
  // 0.94 are applied in full.
  const std::tuple<double, int64_t, double, std::string_view> cases[] = {
      {1.049, 4, 1, "LocalVFX"}, {1.06, 8, 1.06, "UI_3"}, {0.94, 0, 0.94, "UI3D"}};
  for (auto [scale, code, size, layer] : cases) {
    canvas(scale);
    Node effect = showVFXModel("Prefabs/VFX/UI/Fx_UI_zuanshi", 5, parent, code);
    EXPECT_EQ(headless::effectSize(effect), size);
    EXPECT_EQ(layerOf(effect), LayerUtils::Named(layer));
    EXPECT_EQ(effect.position(), Vector3(0, 0, 5));
    destroyVFXModel(effect);
    EXPECT_FALSE(effect);
  }
  for (const Value& none : {Value(), Value(false)}) callFeature("ModelManager.destroyVFXModel", {none});
  // A node that is no effect must survive the call, which only logs a message.
  destroyVFXModel(parent);
  EXPECT_TRUE(parent && logged("传入参数不是VFXBase实例"));
  EXPECT_TRUE(callFeature("ModelManager.showVFXModel", {""}).empty());
  EXPECT_TRUE(logged("模型路径不存在"));
  EXPECT_EQ(callFeature("ModelManager.showPlayerHaloByCharacter", {3}).as<Node>().name(), "UI_guanghuan_l3");
  Node loose = showUprightVFXModel("Fx");
  moveVFXModel(loose, 1, parent);
  EXPECT_EQ(loose.parent(), parent);
}

TEST_F(Models, ARolesFigureIsMadeOnceAndKeepsItsSize) {
  Node other = screen.child("Other");
  const Node player =
      callFeature("ModelManager.showSelectPlayerModel__", {1, 3, 0, 0, {}, 2, under, "idle"}).as<Node>();
  // The same role and data give back the existing node. It stays under its first parent although
  // another is passed, and its scale is not multiplied a second time.
  EXPECT_EQ(showSelectPlayerModel({.roleId = 1, .dataId = 3}, 2, other, "idle"), player);
  EXPECT_EQ(player.parent(), parent);
  EXPECT_TRUE(near(placeOf(player), placed));
  showSelectPlayerModel({.roleId = 1, .dataId = 3}, 2, parent, "run");
  // The run animation turns the figure from 180 to 135 degrees.
  EXPECT_EQ(placeOf(player).rotation, Vector3(0, 135, 0));
  hideSelectPlayerModels();
  EXPECT_FALSE(player.isActiveSelf());
  // Row 8 names model 4, for which no place is known, so the figure is made but stays hidden.
  const Node monster =
      callFeature("ModelManager.showSelectMonsterModel__", {1, 8, 2, under, "idle"}).as<Node>();
  EXPECT_FALSE(monster.isActiveSelf()) << "its model has no row";
  destroySelectPlayerModels();
  destroySelectMonsterModel(1);
  EXPECT_FALSE(player || monster);
}

TEST_F(Models, BrideAndGroomWearWhatTheirCareerAndSexSay) {
  table("LoveCruise", "ID WeddingBuffID\n1 [[1004,0,50],[1008,1,51],[1008,1,52]]");
  table("BuffBase", "ID EffectType\n50 [5,900]\n51 [5,901]\n52 [4,902]");
  // Two entries fit 1008 and 1, and the first one wins.
  EXPECT_EQ(weddingBuff(1008, 1), 51);
  // No entry has 1008 together with 0, so the answer is 50 from the entry 1004, 0.
  EXPECT_EQ(weddingBuff(1008, 0), 50);
  // The effect of 52 starts with 4 instead of 5, so it gives no shape.
  EXPECT_EQ(shapeOfBuff(52), 0);
  // 1008 with true leads to buff 51, whose effect [5,901] gives shape 901.
  EXPECT_EQ(
      headless::widget(createCoupleModel(screen, parent, 1008, 0.4, true)).model,
      "player 1008 in shape 901 plays show_1 plays show_LoopIdle");
}

}  // namespace
