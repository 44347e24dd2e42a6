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

// What a recipe asks of a piece, in its places 4 to 8. On some pages it asks for something else there, see Materials.
struct Traits {
  int64_t occupation = 0, kind = 0, order = 0, quality = 0, star = 0;
};

// What a recipe takes of one thing.
struct Material {
  enum Kind : int64_t { item = 1, soul = 3, rune = 5, card = 10, otherItem = 14 };  // all others are pieces
  int64_t kind = 0, id = 0, count = 0;
  Traits traits = {};
  bool isPiece() const;
  // Souls or runes that can be used for it: loose ones first, and of these the lowest.
  List<int64_t> seals() const;
  int64_t held() const;  // how many the player has, if it isn't a piece
};

// Materials that lie in no bag, told by the feature that has them: seals, or a count by the item.
//
//   const SynthesisManager::Stock stock{{.kind = SynthesisManager::Material::soul, .seals = &souls}};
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
  RecipePath path = {};  // levels of the tree without a choice count as 1
  RecipePath told = {};  // as its table and the server name it
  Table table = main;
  int64_t product = 0, made = 1;  // the item, and how many of it
  List<Material> materials = {};  // the pieces first
  List<Cost> coins = {};
  Rows conditions = {};  // (1, level) or (2, floor of the dragon tower)
  Cost blessing = {};    // what keeps the pieces when it fails
  int64_t group = 0;     // red dots are worked out for a whole group at once
  bool showsRed = false;
};
const List<Recipe>& recipes();
LookupResult<Recipe> findRecipe(const RecipePath& path);
LookupResult<Recipe> recipeOf(int64_t itemId);           // that makes it; the main recipes alone are asked
List<int64_t> choices(std::span<const int64_t> levels);  // what there is below some levels of the tree

// What equipment is like that a page makes, which its item doesn't say.
struct Grade {
  int64_t quality = 0, star = 0;
};
std::optional<Grade> gradeOf(const RecipePath& path);

std::optional<int64_t> careerPlace();  // the player's career as recipes have it, from 1

// The screen. It opens on the recipe that makes an item, on a place, or where the player left it; levels that
// aren't given are 0.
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
// Without its traits.
template <class Held>
Piece pieceOf(const Held& held) {
  return {.id = held.m_uid, .cfgId = held.m_cfg_id, .score = held.m_score, .bound = held.m_bind == 1};
}

// What a feature offers to the synthesis, told in its own source:
//
//   const SynthesisManager::Materials materials{{.pages = {8}, .all = looseRings}};
//
// The recipes of a page ask for these traits, besides the item itself:
//
// clang-format off
//   2 3 7   4 occupation, 5 attack or defence, 6 order, 7 quality, 8 star   player's equipment
//   4 8     7 quality, 8 detailed type 3                                    astrolabe equipment, ornaments
//   5       7 quality                                                       gear of mounts, pets and wings
//   6 19    none                                                            lord's rings, deep-holy equipment
//   9       5 attack (1) or defence (2), 6 order, 7 quality                 star souls
//   10      4 detailed type 3, 5 order                                      sacred equipment
//   11      4 detailed type 2                                               holy wings
//   13 14   5 type, 6 order, 7 quality                                      holy veins
//   15      5 detailed type 2, 6 order, 7 quality                           dark-flame equipment
//   16      4 group of places, 5 quality, 6 star                            dragon-fire equipment, whose score is
//                                                                           the type of its soul
// clang-format on
class Materials : public Registered<Materials> {
 public:
  struct Definition {
    List<int64_t> pages = {};          // on which the recipes stand that take them
    int64_t kindOnPage = 0;            // the second level of the path, if only that one takes them
    Function<List<Piece>()> all = {};  // those that the player can spare
    // Whether what a recipe makes beats what is worn in its place.
    Function<bool(const Recipe&)> isBetter = {};
  };
  explicit Materials(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  const Definition definition;
};

// Pieces by the recipe's materials, from the first: what its slots take, the one to be spent first of each.
// An empty one has no id.
List<Piece> piecesFor(const Recipe& recipe);
List<Piece> fittingPieces(const Recipe& recipe, int64_t slot);  // all that it takes

bool canCompose(const Recipe& recipe);     // the player has all that it asks for
std::string whyNot(const Recipe& recipe);  // the condition that isn't met, in words
int64_t mostTimes(const Recipe& recipe);   // how often its items and currencies are enough; not more than 999
bool needsBound(int64_t itemId, int64_t count);  // unbound ones alone aren't enough

// Red dots: of recipes that can be made now and are worth it. They are worked out anew for the groups whose
// materials have changed, once the bags have come to rest.
inline constexpr std::string_view dotsChanged = "CheckComposeRedPoint";
bool isRed(const Recipe& recipe);
class RecipeAccess {  // tells whether a recipe's function is open; remembers what many recipes share
 public:
  bool operator()(const Recipe& recipe);

 private:
  std::optional<int64_t> highestOrder_;  // of the constellations' souls
};
bool pageIsRed(std::span<const int64_t> levels);
bool isAnyRed();
void updateDotsNow();  // works out the red dots of all that has changed so far
void refreshDots();    // of all recipes
void refreshDotsOf(const List<int64_t>& groups);
void markRecipesSeen(int64_t page, int64_t type2);  // for today the player knows what they can make there
void rememberLeft(const RecipePath& path);          // the screen, from that place

// The first recipe with a red dot, on any page or one, or of one kind there.
std::optional<RecipePath> redRecipe(int64_t page = 0, int64_t type2 = 0);
inline std::optional<RecipePath> redOrnamentRecipe() { return redRecipe(8); }  // for an ornament

// Asks the server, once the player has agreed if it takes bound items to make it.
struct SynthesisRequest {
  List<int64_t> pieces = {};
  int64_t times = 1;
  bool blessed = false;
};
void compose(const Recipe& recipe, const SynthesisRequest& order);
int64_t wingSuccessesOf(int64_t type5);

// What came of it, for the screen.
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
