#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <utility>

#include "config/Chains.h"
#include "config/Table.h"
#include "core/Function.h"
#include "core/Registered.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/gates.h"

namespace layer {

class SoulsOrRunes;

// The synthesis: recipes that turn items, currencies and pieces of equipment into something else.
namespace SynthesisManager {

inline constexpr Gate gate{.functionId = 131};

// A recipe's place, from its page down to its number there.
using RecipePath = std::array<int64_t, 5>;
enum PathLevel : size_t { pageLevel, kindLevel, groupLevel, careerLevel, recipeLevel };

// What a recipe asks of a piece: the numbers 4 to 8 of a material in the tables. On some pages they mean
// something else, see Materials.
struct Traits {
  int64_t occupation = 0, kind = 0, order = 0, quality = 0, star = 0;
};

// What a recipe takes of one thing.
struct Material {
  enum Kind : int64_t { item = 1, soul = 3, rune = 5, card = 10, otherItem = 14 };  // all others are pieces
  int64_t kind = 0, id = 0, count = 0;
  Traits traits = {};
  bool isPiece() const;
  // The player's souls or runes of this kind: loose ones before worn ones, and the lowest first.
  List<int64_t> seals() const;
  int64_t held() const;  // how many the player has, if it isn't a piece
};

// Materials that lie in no bag. The feature that keeps them offers them here, as seals or as counts of items:
//
//   const SynthesisManager::MaterialStock stock{{.kind = SynthesisManager::Material::soul, .seals = &souls}};
class MaterialStock : public Registered<MaterialStock> {
 public:
  struct Definition {
    int64_t kind = 0;  // of the material
    const SoulsOrRunes* seals = nullptr;
    int64_t (*held)(int64_t itemId) = nullptr;
  };
  explicit MaterialStock(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(definition) {}
  const Definition definition;
};

struct Recipe {
  enum Table { main, holyWings, dragonFire };
  RecipePath path = {};         // levels without a choice are 1
  RecipePath pathInTable = {};  // the same as the tables and the server have it: there they may be 0
  Table table = main;
  int64_t product = 0, made = 1;  // the item, and how many of it
  List<Material> materials = {};  // the pieces first
  List<Cost> coins = {};
  Rows conditions = {};  // (1, the player's level) or (2, floor of the dragon tower)
  Cost blessing = {};    // for this price the pieces aren't lost if it fails
  int64_t group = 0;     // red dots are worked out for a whole group at once
  bool showsRed = false;
};
const List<Recipe>& recipes();
LookupResult<Recipe> findRecipe(const RecipePath& path);
LookupResult<Recipe> recipeOf(int64_t itemId);           // the main recipe that makes the item
List<int64_t> choices(std::span<const int64_t> levels);  // the numbers that can follow these in a path

// The quality and the stars of equipment that a recipe makes, where its item alone doesn't tell them.
struct Grade {
  int64_t quality = 0, star = 0;
};
std::optional<Grade> gradeOf(const RecipePath& path);

std::optional<int64_t> careerPlace();  // the player's career as paths of recipes number it, from 1

// The screen. It opens on the recipe that makes `itemId`, or else at `path`, where levels that aren't given
// are 0; without either on a recipe with a red dot. openAt() without a path opens it where the player left
// it.
struct Visit {
  int64_t itemId = 0;
  RecipePath path = {};
  Callback<> back = {};
};
inline const Screen<Visit> SynthesisPanel{
    .path = "ui/SyntheticPanel/SyntheticMainPanel", .chain = 110, .layer = 1, .later = true};
inline void openScreen(int64_t itemId = 0, RecipePath path = {}, Callback<> back = {}) {
  SynthesisPanel.Open({itemId, path, std::move(back)});
}
void openAt(RecipePath path = {}, Callback<> back = {});

struct Batch {
  RecipePath path = {};
  int64_t most = 1;
};
inline const Screen<Batch> SynthesisCountPanel{
    .path = "ui/SyntheticPanel/BatchComposePanel",
    .name = "BatchUseItemPanel",
    .chain = Chains::itemUseScreens,
    .layer = 2,
    .later = true};

// A piece that the synthesis may take.
struct Piece {
  int64_t id = 0, cfgId = 0, score = 0;
  bool bound = false;
  Traits traits = {};
  int64_t level = 0;  // if set, pieces with a higher level are used first
};
// A piece without its traits.
template <class Held>
Piece pieceOf(const Held& held) {
  return {.id = held.m_uid, .cfgId = held.m_cfg_id, .score = held.m_score, .bound = held.m_bind == 1};
}

// The pieces that a feature offers to the synthesis, in its own source:
//
//   const SynthesisManager::Materials materials{{.pages = {8}, .all = looseRings}};
//
// The recipes of a page ask for these traits. On the pages 6, 7, 13 to 15 and 19 a piece also has to be the
// item that the recipe names:
//
// clang-format off
//   2 3 7   4 occupation, 5 attack or defence, 6 order, 7 quality, 8 star   player's equipment
//   4 8     7 quality, 8 detailed type 3                                    astrolabe equipment, ornaments
//   5       7 quality                                                       gear of mounts, pets and wings
//   6 19    none                                                            lord's rings, deep-holy equipment
//   9       5 attack (1) or defence (2), 6 order, 7 quality                 star souls
//   10      4 detailed type 3, 5 order                                      sacred equipment
//   11      4 detailed type 2                                               holy wings
//   13 14   5 detailed type, 6 order, 7 quality                             holy veins
//   15      5 detailed type 2, 6 order, 7 quality                           dark-flame equipment
//   16      4 group of places, 5 quality, 6 star                            dragon-fire equipment, whose score is
//                                                                           the type of its soul
// clang-format on
class Materials : public Registered<Materials> {
 public:
  struct Definition {
    List<int64_t> pages = {};          // whose recipes take them
    int64_t kindOnPage = 0;            // the path's second number, if only these recipes there take them
    Function<List<Piece>()> all = {};  // those that the player can spare
    // Whether what a recipe makes beats what is worn in its place.
    Function<bool(const Recipe&)> isBetter = {};
  };
  explicit Materials(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  const Definition definition;
};

// The piece that each slot of the recipe takes first; one without an id if the player has none that fits.
List<Piece> piecesFor(const Recipe& recipe);
List<Piece> fittingPieces(const Recipe& recipe, int64_t slot);  // all that fit this slot

bool canCompose(const Recipe& recipe);     // the player has all that it asks for
std::string whyNot(const Recipe& recipe);  // the condition that isn't met, in words
int64_t mostTimes(const Recipe& recipe);   // how often its items and currencies are enough; not more than 999
bool needsBound(int64_t itemId, int64_t count);  // the unbound ones aren't enough, but all together are

// Red dots stand on recipes that can be made now and are worth it. Once the bags have come to rest, they are
// worked out anew for the groups of recipes whose materials have changed.
inline constexpr std::string_view dotsChanged = "CheckComposeRedPoint";
bool isRed(const Recipe& recipe);
class RecipeAccess {  // whether a recipe's function is open; one object for a loop over many recipes
 public:
  bool operator()(const Recipe& recipe);

 private:
  std::optional<int64_t> highestOrder_;  // of the constellations' souls
};
bool pageIsRed(std::span<const int64_t> levels);
bool isAnyRed();
void updateDotsNow();  // without waiting for the bags to rest
void refreshDots();    // of all recipes
void refreshDotsOf(const List<int64_t>& groups);
void markRecipesSeen(int64_t page, int64_t type2);  // the player knows what they can make there today
void rememberLeft(const RecipePath& path);          // the player leaves the screen with this recipe chosen

// The first recipe with a red dot: of a page, of a kind there, or (0) of all.
std::optional<RecipePath> redRecipe(int64_t page = 0, int64_t type2 = 0);
inline std::optional<RecipePath> redOrnamentRecipe() { return redRecipe(8); }

// Makes the recipe. If that uses up bound items, or seals that are worn or raised, the player is asked first.
struct SynthesisRequest {
  List<int64_t> pieces = {};
  int64_t times = 1;
  bool blessed = false;
};
void compose(const Recipe& recipe, const SynthesisRequest& order);
int64_t wingSuccessesOf(int64_t type5);

// What has come of it, for the screen.
struct Outcome {
  enum Kind { failed, succeeded, resolved } kind = failed;
  List<int64_t> spent = {};  // pieces
};
struct View {
  virtual void composes() = 0;  // the request is on its way
  virtual void composed(const Outcome& outcome) = 0;

 protected:
  ~View() = default;
};
inline ViewSlot<View> view;

RecipePath& lastPath();  // where the player left the screen

}  // namespace SynthesisManager
}  // namespace layer
