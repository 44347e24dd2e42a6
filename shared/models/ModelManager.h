#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "host/Models.h"
#include "host/UIScene.h"

// Models and effects in screens. Depth is how far they stand ahead of their parent. Each operation that shows
// something gives it, or nothing when the host has no such thing.
//
// Layers are told by short codes. 0 to 3, 6 and 7 are UI3D, UI, UI3D_2, UI_2, UI3D_3 and UI3D_4. A model
// takes 4 and 5 for UI_3 and UI_4; an effect takes 8 and 9 for these, and 4 for LocalVFX. Others leave it
// where it is.
namespace layer::ModelManager {

// Where a model stands under its parent. The row of the model tells it, or that of a feature.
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
int64_t codeOf3DLayer(int64_t uiLayer);  // the code of the 3D layer that belongs to a layer of screens
int64_t codeOf2DLayer(int64_t uiLayer);

// Effects

double effectScale();
Node loadVFXModel(std::string_view path, int64_t layer = 0, bool isFullPath = true, bool fitsCanvas = true);
Node showVFXModel(
    std::string_view path, double depth = 0, Node parent = {}, int64_t layer = 0, bool isFullPath = true,
    bool fitsCanvas = true);
// In its own size and upright, and without a parent free of any.
Node showUprightVFXModel(
    std::string_view path, double depth = 0, Node parent = {}, int64_t layer = 0, bool isFullPath = true,
    bool fitsCanvas = true);
void moveVFXModel(Node effect, double depth, Node parent);
void destroyVFXModel(Node effect);
Node showQualityHalo(int64_t quality, double depth, double scale, Node parent, int64_t layer = 0);
Node showPlayerQualityHalo(int64_t quality, double depth, double scale, Node parent, int64_t layer = 0);
inline void addDirectionalLight() {}  // screens are lit by their own layers
inline void delDirectionalLight() {}

// Figures. What they are is a Pattern, whose scale is the caller's factor.

struct Figure {
  Pattern what = {};
  Node parent = {};
  std::optional<int64_t> layer = {};  // of LayerUtils; else that of its family
  std::optional<Place> base = {};     // in place of the model's own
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
Dragon loadDragonModel(Figure figure, bool hasRider = false);  // who wears what the pattern tells
Node showPatternModel(UIScene screen, const Figure& figure);

inline void destroyMonsterModel(Node figure) { GameSceneManager::DestoryPattern(figure); }
inline void destroyHeroModel(Node figure) { GameSceneManager::DestoryPattern(figure); }
inline void destroyMountModel(Node figure) { GameSceneManager::DestoryPattern(figure); }
inline void destroyDragonModel(Node figure) { GameSceneManager::DestoryPattern(figure); }
inline void destroyPlayerModel(Node figure) { GameSceneManager::DestoryPattern(figure); }

// Models without a figure's life. The effects on their bodies come with them.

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
Node loadPrefabModel(const Prefab& prefab);  // with its weapons
void unloadPrefabModel(Node model);
List<Node> loadWeapon(Node model, int64_t modelId);  // the left one first
List<Node> loadBodyVFX(Node model, int64_t modelId, std::optional<double> size = {}, int64_t layer = 0);

// Figures to choose a role from. Each is made once and stays under its first parent until it is destroyed.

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

void showPlayerModelWithEquip();               // screens dress players themselves
Node showOwnModel(double scale, Node parent);  // the player as they look now; one at a time
void destroyOwnModel();

int64_t usualSex(int64_t career);
int64_t weddingBuff(int64_t career, int64_t sex);  // what bride and groom wear is a buff
int64_t shapeOfBuff(int64_t buffId);               // the shape that it gives, or 0
int64_t engagementBuff();
// A bride or groom; the sex follows from the career unless the call tells it.
Node createCoupleModel(
    UIScene screen, Node parent, int64_t career, double scale = 1, bool turned = false,
    std::optional<int64_t> sex = {});
Node createEngagedModel(UIScene screen, Node parent, int64_t career, double scale = 1);

}  // namespace layer::ModelManager
