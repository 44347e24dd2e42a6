/*
 * Decides which pieces of equipment go into a recipe and whether the player has all that it takes.
 * The recipe's page selects a Family, which says what numbers of a piece must match and in which
 * order the fitting pieces are spent. PiecesAtHand asks the Materials behind a page for their
 * pieces once, sorts them by that family and keeps them, so one object can serve a loop over many
 * recipes. The free functions make a new one for each call and so see the present bags. The
 * objects at the end register offers of pieces for pages 6, 10, 13 and 14.
 */
#include "config/columns.h"
#include "core/Module.h"
#include "core/lookUp.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/LordRingManager.h"
#include "shared/equipment/SacredEquipManager.h"
#include "shared/player/Me.h"
#include "shared/synthesis/SynthesisManager/PiecesAtHand.h"

namespace layer::SynthesisManager {
namespace {

// Which numbers of a material the recipes of some pages compare (`places`; 2 is the item), and in which order
// the pieces that fit are spent: bound ones first or last, and by their score and id.
struct Family {
  enum Bound { either, last, first };
  enum By { nothing, lowest, highest };
  // Places 4 to 8 stand for the fields of Traits in their order, so 4 is `occupation` and 7 is
  // `quality`. What a page doesn't list here is ignored when pieces are compared.
  List<int64_t> pages, places;
  Bound bound = either;
  By score = nothing, id = nothing;
};
// clang-format off
const Family families[] = {
    {{2, 3},   {4, 5, 6, 7, 8},    Family::last,   Family::lowest,  Family::lowest},
    {{7},      {2, 4, 5, 6, 7, 8}, Family::last,   Family::lowest,  Family::lowest},
    {{4},      {7, 8},             Family::either, Family::lowest,  Family::lowest},
    {{5},      {7},                Family::last,   Family::lowest,  Family::lowest},
    {{6},      {2},                Family::last,   Family::highest, Family::highest},
    {{8},      {7, 8},             Family::last,   Family::lowest,  Family::lowest},
    {{9},      {5, 6, 7},          Family::first,  Family::lowest,  Family::lowest},
    {{10},     {4, 5},             Family::first,  Family::lowest,  Family::lowest},
    {{11},     {4},                Family::either},
    {{13, 14}, {2, 5, 6, 7},       Family::first,  Family::nothing, Family::highest},
    {{15},     {2, 5, 6, 7},       Family::first,  Family::nothing, Family::highest},
    {{16},     {4, 5, 6},          Family::first,  Family::lowest},
    {{19},     {2},                Family::last},
};
// clang-format on

const Family* familyOf(int64_t page) {
  // A page without an entry, such as 1 or 12, gives null. Then fits() is false for any piece and
  // offer() returns an empty list.
  auto found = std::ranges::find_if(families, [page](auto& family) { return contains(family.pages, page); });
  return found == std::end(families) ? nullptr : found;
}

// A factor for ascending sort keys: 1 puts the smallest value first, -1 the largest, and 0 makes
// all values equal so that the next key decides.
int64_t sign(Family::By by) { return by == Family::nothing ? 0 : by == Family::lowest ? 1 : -1; }

void sortPieces(List<Piece>& pieces, const Family& family) {
  int64_t bound = family.bound == Family::either ? 0 : family.bound == Family::last ? 1 : -1;
  // The keys count from left to right: bound or not, level, score, id. On page 2 `bound` is 1, so
  // an unbound piece with score 500 (key 0) is spent before a bound one with score 100 (key 1).
  // Level is negated to put higher levels first. The sort is stable, so full ties keep the order
  // in which the feature offered them.
  std::ranges::stable_sort(pieces, {}, [&](const Piece& piece) {
    return std::tuple(
        bound * piece.bound, -piece.level, sign(family.score) * piece.score, sign(family.id) * piece.id);
  });
}

enum Condition { level = 1, floor };

// A row holds the kind and the least value, which itself is enough: (1, 80) is met at level 80.
// Kinds other than level and floor count as met.
bool isMet(const List<int64_t>& condition) {
  const auto [kind, least] = columns<2>(condition);
  if (kind == level) return PlayerInfo::myLevel() >= least;
  return kind != floor || callFeature("DragonTowerManager.floorsPassed").whole() >= least;
}

}  // namespace

// All places of the page's family have to match. Traits are compared for equality, so a 0 in the
// recipe asks for a 0 in the piece; only an item id of 0 accepts anything. On page 4, for example,
// just quality and star are looked at.
bool fits(const Piece& piece, const Material& material, int64_t page) {
  auto family = familyOf(page);
  return family && std::ranges::all_of(family->places, [&](int64_t place) {
           constexpr int64_t item = 2, firstTrait = 4;
           constexpr int64_t Traits::* traits[] = {
               &Traits::occupation, &Traits::kind, &Traits::order, &Traits::quality, &Traits::star};
           if (place == item) return material.id == 0 || piece.cfgId == material.id;
           const auto trait = traits[place - firstTrait];
           return piece.traits.*trait == material.traits.*trait;
         });
}

// The pieces are fetched and sorted at the first call for a Materials object and reused after
// that, even if the bags change meanwhile. Pages 13 and 14 share one list this way. The order is
// that of the first page asked for, so pages that share a Materials object need the same order in
// their family.
const PiecesAtHand::Offer& PiecesAtHand::offer(const Recipe& recipe) {
  static const Offer none;
  auto [page, type2, type3, type4, type5] = recipe.path;
  const auto from = lookUpIf(Materials::all(), [&](const Materials* materials) {
    return contains(materials->definition.pages, page) &&
           (!materials->definition.kindOnPage || materials->definition.kindOnPage == type2);
  });
  auto family = familyOf(page);
  if (!from || !family) return none;
  for (const auto& known : offers_)
    if (known->from == *from) return *known;
  // Each offer is allocated on its own, so references handed out before stay valid when `offers_`
  // grows.
  auto& offer = *offers_.emplace_back(std::make_unique<Offer>(*from));
  guarded([&] { offer.pieces = (*from)->definition.all(); });
  sortPieces(offer.pieces, *family);
  return offer;
}

// Goes through the piece materials in order and gives each the first piece of the sorted offer
// that fits and isn't in an earlier slot. Two slots with the same wishes and pieces with scores 10
// and 20 on page 2, both unbound, get 10 and then 20.
List<Piece> PiecesAtHand::piecesFor(const Recipe& recipe) {
  List<Piece> slots;
  for (const Material& material : recipe.materials) {
    if (!material.isPiece()) continue;
    Piece chosen;
    for (const Piece& piece : offer(recipe).pieces)
      if (fits(piece, material, recipe.path[pageLevel]) &&
          std::ranges::find(slots, piece.id, &Piece::id) == slots.end()) {
        chosen = piece;
        break;
      }
    // A slot that found nothing is added too, with id 0, so that the index in the result stays the
    // number of the slot.
    slots.push_back(chosen);
  }
  return slots;
}

// Currencies are left out here; canCompose() and the red dots add isPaid() themselves. The last
// test reads the ids as truth values, so one empty slot is enough to fail.
bool PiecesAtHand::hasAllFor(const Recipe& recipe) {
  return std::ranges::all_of(recipe.conditions, isMet) &&
         std::ranges::all_of(
             recipe.materials,
             [](auto& material) { return material.isPiece() || material.held() >= material.count; }) &&
         std::ranges::all_of(piecesFor(recipe), &Piece::id);
}

List<Piece> piecesFor(const Recipe& recipe) { return PiecesAtHand().piecesFor(recipe); }
bool isPaid(const Recipe& recipe) { return std::ranges::all_of(recipe.coins, &Cost::enough); }
bool canCompose(const Recipe& recipe) { return isPaid(recipe) && PiecesAtHand().hasAllFor(recipe); }

std::string whyNot(const Recipe& recipe) {
  for (const auto& condition : recipe.conditions) {
    // Kinds that isMet() doesn't know never get past this line, so what isn't a level below must
    // be a floor.
    if (isMet(condition)) continue;
    const auto [kind, least] = columns<2>(condition);
    return ScriptCallHost::phrase(
        kind == level ? "SyntheticMainPanel_Level" : "SyntheticMainPanel_Floor", least);
  }
  return {};
}

// `slot` counts only the materials that are pieces, from 0, and must be below their number. Pieces
// that already lie in other slots are included; the caller has to leave them out.
List<Piece> fittingPieces(const Recipe& recipe, int64_t slot) {
  List<Material> wanted;
  for (const Material& material : recipe.materials)
    if (material.isPiece()) wanted.push_back(material);
  List<Piece> pieces;
  PiecesAtHand pass;
  for (const Piece& piece : pass.offer(recipe).pieces)
    if (fits(piece, wanted[slot], recipe.path[pageLevel])) pieces.push_back(piece);
  return pieces;
}

int64_t mostTimes(const Recipe& recipe) {
  int64_t most = 999;
  auto limit = [&](int64_t held, int64_t count) {
    // Whole times only, and a count of 0 sets no limit. With 25 of a currency that costs 10 and 7
    // of an item that costs 2, the result is the smaller of 2 and 3.
    if (count > 0) most = std::min(most, held / count);
  };
  for (const Cost& coin : recipe.coins) limit(coin.held(), coin.count);
  for (const Material& material : recipe.materials)
    if (!material.isPiece()) limit(material.held(), material.count);
  return most;
}

// Pieces of features that don't offer them themselves.

namespace {

// `tell` adds what the record of the bag doesn't hold: traits, score or both, as far as the page
// compares or sorts by them.
List<Piece> piecesOf(const List<BagItemRecord>& held, void (*tell)(Piece& piece)) {
  List<Piece> pieces;
  for (const auto& stack : held) {
    pieces.push_back({.id = stack.m_id, .cfgId = stack.m_cfg_id, .bound = stack.m_bind == 1});
    tell(pieces.back());
  }
  return pieces;
}

// Page 6 compares only the item, so the rings need no traits. The score matters for the order
// alone: the highest goes first among rings that are equally bound.
const Materials rings{{.pages = {6}, .all = [] {
                         return piecesOf(ItemBags::itemsIn(BagType::Ring), [](Piece& ring) {
                           ring.score = LordRingManager::pieceScore(ring.cfgId).value_or(0);
                         });
                       }}};
const Materials holyVeins{{.pages = {13, 14}, .all = [] {
                             return piecesOf(ItemBags::itemsIn(BagType::Veins), [](Piece& vein) {
                               vein.traits.kind = ScriptCallHost::GetItemDetailedType(vein.cfgId);
                               vein.traits.order = ScriptCallHost::GetItemOrder(vein.cfgId);
                               vein.traits.quality = ScriptCallHost::GetItemPinzhi(vein.cfgId);
                             });
                           }}};
// Page 10 compares places 4 and 5, so the detailed type 3 goes into `occupation` and the order
// into `kind`, not into the field called `order`.
const Materials sacred{
    {.pages = {10},
     .all =
         [] {
           return piecesOf(ItemBags::itemsIn(BagType::SacredLoose), [](Piece& piece) {
             piece.traits = {
                 ScriptCallHost::GetItemDetailedType3(piece.cfgId),
                 ScriptCallHost::GetItemOrder(piece.cfgId)};
             piece.score = SacredEquipManager::pieceScore(piece.cfgId);
           });
         },
     .isBetter =
         [](const Recipe& recipe) {
           using namespace SacredEquipManager;
           // With nothing worn in the product's place the score to beat is 0.
           auto worn = wornAt(ScriptCallHost::GetItemDetailedType(recipe.product));
           return pieceScore(recipe.product) > (worn ? pieceScore(worn->m_cfg_id) : 0);
         }}};

}  // namespace

}  // namespace layer::SynthesisManager
