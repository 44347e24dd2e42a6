#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "host/Models.h"
#include "host/UIScene.h"

// Places models and effects on screens. `depth` is the z coordinate of something under its parent. Functions
// that show something return its node, which is empty if the engine has no such model or effect.
//
// A parameter `layer` of type int64_t is a short code for one of the engine's layers. 0 to 3, 6 and 7 are
// UI3D, UI, UI3D_2, UI_2, UI3D_3 and UI3D_4. For models 4 and 5 are UI_3 and UI_4; for effects 8 and 9 are
// these, and 4 is LocalVFX. Any other code leaves the node on its layer.
namespace layer::ModelManager {

// How a model stands under its parent: from its row in the table Model, or from the row of a feature that has
// the same columns.
struct Place {
  double scale = 1;
  Vector3 position = {}, rotation = {};
  bool operator==(const Place&) const = default;
};
template <class Row>
Place placeOf(const Row& row) {
  return {
      row.ModelUIScale,
      {row.ModelUIPositionX, row.ModelUIPositionY, row.ModelUIPositionZ},
      {row.ModelUIRotationX, row.ModelUIRotationY, row.ModelUIRotationZ}};
}
Place scaledPlace(const Place& base, double factor, double canvasScale);
Place modelPlace(int64_t modelId, double factor, double canvasScale);

void setLayer(Node node, int64_t layer = 0);
// The codes of the layers for models and for pictures on a screen that lies on the engine's layer `uiLayer`.
int64_t codeOf3DLayer(int64_t uiLayer);
int64_t codeOf2DLayer(int64_t uiLayer);

// Effects

double effectScale();
Node loadVFXModel(std::string_view path, int64_t layer = 0, bool isFullPath = true, bool fitsCanvas = true);
Node showVFXModel(
    std::string_view path, double depth = 0, Node parent = {}, int64_t layer = 0, bool isFullPath = true,
    bool fitsCanvas = true);
// Like showVFXModel, but sets the effect's scale to 1 and its rotation to 0, and takes it out of its old
// parent if none is given.
Node showUprightVFXModel(
    std::string_view path, double depth = 0, Node parent = {}, int64_t layer = 0, bool isFullPath = true,
    bool fitsCanvas = true);
void moveVFXModel(Node effect, double depth, Node parent);
void destroyVFXModel(Node effect);
Node showQualityHalo(int64_t quality, double depth, double scale, Node parent, int64_t layer = 0);
Node showPlayerQualityHalo(int64_t quality, double depth, double scale, Node parent, int64_t layer = 0);
inline void addDirectionalLight() {}  // screens are lit by their own layers
inline void delDirectionalLight() {}

// Figures that move: monsters, pets, mounts, dragons. `what` tells which one; its scale multiplies the size
// that the model's row has.

struct Figure {
  Pattern what = {};
  Node parent = {};
  std::optional<int64_t> layer = {};  // a number of LayerUtils; without it the kind of figure decides
  std::optional<Place> base = {};     // replaces the place in the model's row
};
struct FigureShower {
  Pattern::Kind kind;
  std::string_view layer;
  int64_t (*modelOf)(int64_t configId);
  Node operator()(Figure figure) const;
};
int64_t modelOfMonster(int64_t monsterId);
int64_t modelOfPet(int64_t petId);
int64_t modelOfMount(int64_t mountId);
inline constexpr FigureShower showMonsterModel{Pattern::monster, "UI3D", modelOfMonster},
    showHeroModel{Pattern::pet, "UI3D", modelOfPet}, showMountModel{Pattern::mount, "UI3D", modelOfMount};

struct Dragon {
  Node dragon = {}, rider = {};
};
// The rider is the player, in the fashions and equipment that stand in `what`.
Dragon loadDragonModel(Figure figure, bool hasRider = false);
Node showPatternModel(UIScene screen, const Figure& figure);

inline void destroyMonsterModel(Node figure) { GameSceneManager::DestoryPattern(figure); }
inline void destroyHeroModel(Node figure) { GameSceneManager::DestoryPattern(figure); }
inline void destroyMountModel(Node figure) { GameSceneManager::DestoryPattern(figure); }
inline void destroyDragonModel(Node figure) { GameSceneManager::DestoryPattern(figure); }
inline void destroyPlayerModel(Node figure) { GameSceneManager::DestoryPattern(figure); }

// Plain models: they play an animation, but don't move by themselves as figures do. showModel adds the
// effects on their bodies; loadPrefabModel adds weapons, and the effects if asked for.

Node showModel(int64_t modelId, std::optional<double> scale, Node parent, std::string_view animation = {});
Node showTempModel(
    std::string_view path, std::optional<double> scale, Node parent, std::string_view animation = {},
    std::optional<int64_t> layer = {});
struct Prefab {
  int64_t modelId = 0;
  double scale = 1;
  Node parent = {};
  std::string_view animation = {};
  int64_t layer = 0;
  bool hasEffects = false;
  std::optional<double> effectSize = {};
};
Node loadPrefabModel(const Prefab& prefab);
void unloadPrefabModel(Node model);
List<Node> loadWeapon(Node model, int64_t modelId);  // one for each hand that holds something, the left first
List<Node> loadBodyVFX(Node model, int64_t modelId, std::optional<double> size = {}, int64_t layer = 0);

// Figures for screens on which a role is chosen. Each is made once for its roleId and stays under its first
// parent until it is destroyed.

struct Role {
  int64_t roleId = 0, dataId = 0, quality = 0, fateLevel = 0;
};
Node loadSelectPlayerModel(const Role& role, Node parent);
Node showSelectPlayerModel(const Role& role, double scale, Node parent, std::string_view animation);
void hideSelectPlayerModel(int64_t roleId);
void hideSelectPlayerModels();
void destroySelectPlayerModel(int64_t roleId);
void destroySelectPlayerModels();
Node loadSelectMonsterModel(const Role& role, Node parent);
Node showSelectMonsterModel(
    const Role& role, double scale, Node parent, std::string_view animation, bool plays = true);
void destroySelectMonsterModel(int64_t roleId);
void destroySelectMonsterModels();

// Players and couples

void showPlayerModelWithEquip();  // only logs an error: screens create and dress players themselves
Node showOwnModel(double scale, Node parent);  // the player as they look now; replaces the one shown before
void destroyOwnModel();

// Bride, groom and engaged players look as they do because a buff gives them another shape.
int64_t usualSex(int64_t career);                  // 0: a man, 1: a woman
int64_t weddingBuff(int64_t career, int64_t sex);  // the id of the buff
int64_t shapeOfBuff(int64_t buffId);               // 0: it gives none
int64_t engagementBuff();
// A bride or groom. Without a sex it is the usual one of the career.
Node createCoupleModel(
    UIScene screen, Node parent, int64_t career, double scale = 1, bool turned = false,
    std::optional<int64_t> sex = {});
Node createEngagedModel(UIScene screen, Node parent, int64_t career, double scale = 1);

}  // namespace layer::ModelManager
