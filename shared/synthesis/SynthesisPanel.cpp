/*
 * Shows the tree of recipes and the chosen one, and sends off what the player wants to make.
 * Everything hangs on `path_`: choose() completes it down to a recipe and empties the slots, and
 * the drawing functions read the recipe from it each time. `slots_` has one entry for each
 * material that is a piece, in the same order, so slot numbers mean the same here as in
 * fittingPieces() and piecesFor(). composeChosen() checks what is lacking and calls compose(); the
 * answer returns through composed(), which clears the spent pieces.
 */
#include "core/lookUp.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"

namespace layer {

using namespace SynthesisManager;

namespace {

// A tree of recipes, and the chosen one: what it makes and takes. Pieces of equipment lie in slots, which the
// player fills one by one or all at once.
class Panel final : public PanelScript, public View {
  static constexpr size_t levels = std::tuple_size_v<RecipePath>;

  // The functions given here read `path_`, `slots_` and `slot_` when they are called, so a change
  // of state needs only a redraw() to show.
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Pages", tree(0)},
        {"Level2", tree(1)},
        {"Level3", tree(2)},
        {"Level4", tree(3)},
        {"Recipes", tree(4)},
        {"Recipe", showsWhile([this] { return bool(findRecipe(path_)); })},
        {"Recipe/Product", itemCells([this] { return product(); })},
        {"Recipe/Name", says([this] { return ItemDisplay::itemName(recipe().product, quality()); })},
        {"Recipe/Why", says([this] { return whyNot(recipe()); })},
        {"Recipe/Successes", showsWhile([this] { return recipe().table == Recipe::holyWings; }), says([this] {
           return ScriptCallHost::phrase("SyntheticMainPanel_Successes", wingSuccessesOf(path_[recipeLevel]));
         })},
        {"Recipe/Materials", itemCells([this] { return materials(); })},
        {"Recipe/Slots", rows([this] { return slots_.size(); }, &Panel::drawSlot)},
        {"Recipe/Pieces", showsWhile([this] { return slot_ >= 0; }),
         rows([this] { return offeredPieces().size(); }, &Panel::drawPiece)},
        {"Recipe/Btn_OneKey", label("SyntheticMainPanel_OneKey"),
         showsWhile([this] { return !slots_.empty(); }), press(&Panel::fillAll)},
        {"Recipe/Bless", showsWhile([this] { return recipe().blessing.item != 0; }),
         toggles([this](bool on) { blessed_ = on; }), onWhile([this] { return blessed_; })},
        {"Recipe/Bless/Cost", costs([this] { return List{recipe().blessing}; })},
        {"Recipe/Btn_Batch", label("SyntheticMainPanel_Batch"), showsWhile([this] {
           // Batches are for recipes of the main table without pieces. The conditions are asked
           // separately, because mostTimes() looks only at amounts.
           return slots_.empty() && recipe().table == Recipe::main && mostTimes(recipe()) > 1 &&
                  whyNot(recipe()).empty();
         }),
         press([this] { SynthesisCountPanel.Open({path_, mostTimes(recipe())}); })},
        {"Recipe/Btn_Compose", label("SyntheticMainPanel_Compose"),
         redPoint([this] { return isRed(recipe()); }), press(&Panel::composeChosen)},
    };
  }

  void enable() override {
    keep(view.take(*this));
    // Makes all dots due, so the screen starts with fresh ones and not with those from before the
    // last changes.
    refreshDots();
    redrawsOn(dotsChanged);
    on(ItemBags::itemsChanged, &Panel::dropLostPieces);
    // Pieces may have gone while the screen was disabled. Before a recipe is chosen `slots_` is
    // empty, so this doesn't touch recipe() too early.
    dropLostPieces();
  }
  void disable() override { rememberLeft(path_); }

  // Only for use while `path_` leads to a recipe; there is no check here.
  const Recipe& recipe() const { return *findRecipe(path_); }

  // The tree

  List<int64_t> options(size_t level) const { return choices({path_.data(), level}); }
  Trait tree(size_t level) {  // only the first and the last level show without a choice
    auto shown = [=, this] {
      // The options depend on the levels above in `path_`, so choosing higher up changes the lists
      // below. A middle level with a single option is hidden, as there is nothing to choose.
      auto all = options(level);
      return level == 0 || level + 1 == levels || all.size() > 1 ? all : List<int64_t>{};
    };
    return rows(
        [=] { return shown().size(); },
        [=, this](Node row, int64_t index) { drawOption(row, level, shown()[index]); });
  }

  void drawOption(Node row, size_t level, int64_t option) {
    RecipePath there = path_;
    there[level] = option;
    // Just the levels down to this one. Those below still hold the old choice in `there`, but
    // choose() replaces them.
    std::span<const int64_t> place(there.data(), level + 1);
    row.child("Text").setText(name(place));
    row.child("Chosen").setActive(path_[level] == option);
    row.setRedPoint(pageIsRed(place));
    row.onPress(whileHere([=, this] { choose(there, level + 1); }));
  }
  static std::string name(std::span<const int64_t> place) {
    std::string key = "SyntheticMainPanel";
    // Place {2, 1} gives the key SyntheticMainPanel_2_1. If there is no such text, the name of the
    // first product below this place serves instead.
    for (int64_t level : place) key += str("_", level);
    if (auto text = ScriptCallHost::GetStringByName(key); !text.empty()) return text;
    auto first = lookUpIf(recipes(), [place](const Recipe& recipe) {
      return std::equal(place.begin(), place.end(), recipe.path.begin());
    });
    return first ? ItemDisplay::itemName(first->product) : "";
  }

  // Only the first `known` levels of the path count; below them the first recipe is chosen.
  void choose(RecipePath path, size_t known) {
    // Leaving a page or kind counts as having seen it, so this must run before `path_` is
    // overwritten. At the first call `path_` is all zeros, which marks nothing.
    if (path[pageLevel] != path_[pageLevel] || path[kindLevel] != path_[kindLevel])
      markRecipesSeen(path_[pageLevel], path_[kindLevel]);
    path_ = path;
    // Goes from top to bottom, since the options of a level depend on the numbers above it. With
    // `known` 2, the levels 2, 3 and 4 each get their first option, or 1 where there is none.
    for (; known < levels; ++known) {
      auto there = options(known);
      path_[known] = there.empty() ? 1 : there[0];
    }
    // The blessing and the pieces belonged to the recipe chosen before.
    blessed_ = false;
    emptySlots();
    redraw();
  }

  // What it makes and takes

  std::optional<int64_t> quality() const {
    auto grade = gradeOf(recipe().pathInTable);
    return grade ? std::optional(grade->quality) : std::nullopt;
  }
  List<ItemCellData> product() const {
    auto grade = gradeOf(recipe().pathInTable);
    ItemCellData cell{.m_itemId = recipe().product, .m_itemNum = recipe().made};
    if (grade) {
      cell.quality = grade->quality;
      cell.m_star = grade->star;
    }
    return {cell};
  }
  List<ItemCellData> materials() const {
    List<ItemCellData> cells;
    // Pieces are left out, as they have their own slots. Currencies follow after the items.
    for (const Material& material : recipe().materials)
      if (!material.isPiece()) cells.push_back(costCell(material.id, material.count, material.held()));
    for (const Cost& coin : recipe().coins) cells.push_back(costCell(coin.item, coin.count, coin.held()));
    return cells;
  }

  Material wantedMaterial(int64_t slot) const {
    List<Material> pieces;
    for (const Material& material : recipe().materials)
      if (material.isPiece()) pieces.push_back(material);
    return pieces[slot];
  }
  void emptySlots() {
    slot_ = -1;
    slots_.clear();
    // The path may lead to no recipe; then there are no slots, and recipe() must not be called.
    if (auto recipe = findRecipe(path_))
      slots_.resize(std::ranges::count_if(recipe->materials, &Material::isPiece));
  }
  void dropLostPieces() {
    // A piece stays only while it is still offered and still fits its slot. A lost one is replaced
    // by an empty entry and not erased, which would shift the slots after it.
    for (int64_t slot = 0; slot < slots_.size(); ++slot)
      if (slots_[slot].id && !contains(ids(fittingPieces(recipe(), slot)), slots_[slot].id))
        slots_[slot] = {};
  }
  static List<int64_t> ids(const List<SynthesisManager::Piece>& pieces) {
    List<int64_t> ids;
    for (const auto& piece : pieces) ids.push_back(piece.id);
    return ids;
  }

  void drawSlot(Node row, int64_t slot) {
    const auto& piece = slots_[slot];
    row.child("Name").setText(ScriptCallHost::GetItemName(piece.id ? piece.cfgId : wantedMaterial(slot).id));
    row.child("Empty").setActive(!piece.id);
    drawCell(row, piece);
    row.onPress(whileHere([=, this] { pressSlot(slot); }));
  }
  void pressSlot(int64_t slot) {  // a piece is taken out, an empty place offers what fits
    // Has to be read before the slot is cleared in the next line.
    bool wasEmpty = !slots_[slot].id;
    slots_[slot] = {};
    // A filled slot is just emptied. An empty one opens its choice, and pressing it again while
    // that is open closes it.
    if (wasEmpty && slot_ != slot) return offerPieces(slot);
    slot_ = -1;
    redraw();
  }
  void offerPieces(int64_t slot) {  // or tell where to get it
    // Set before the question below, because offeredPieces() reads it. It is taken back if nothing
    // fits, which keeps an empty choice from showing.
    slot_ = slot;
    if (offeredPieces().empty()) {
      slot_ = -1;
      showWay(wantedMaterial(slot));
    }
    redraw();
  }
  List<SynthesisManager::Piece> offeredPieces() const {
    List<SynthesisManager::Piece> pieces;
    if (slot_ < 0) return pieces;
    // fittingPieces() doesn't know the slots, so pieces that lie in one are removed here;
    // otherwise one piece could fill two.
    for (const auto& piece : fittingPieces(recipe(), slot_))
      if (!contains(ids(slots_), piece.id)) pieces.push_back(piece);
    return pieces;
  }
  void drawPiece(Node row, int64_t index) {
    auto piece = offeredPieces()[index];
    row.child("Name").setText(ScriptCallHost::GetItemName(piece.cfgId));
    drawCell(row, piece);
    // Keeps a copy of the piece, not its index, which could mean another piece once the list has
    // changed.
    row.onPress(whileHere([=, this] {
      slots_[slot_] = piece;
      slot_ = -1;
      redraw();
    }));
  }
  static void drawCell(Node row, const SynthesisManager::Piece& piece) {
    Node icon = row.child("Icon");
    // The row may still show the piece from the last drawing, and an empty slot draws nothing over
    // it.
    clearCells(icon);
    if (piece.id)
      ItemDisplay::showItem(icon, {.m_itemId = piece.cfgId, .m_id = piece.id, .m_bind = piece.bound});
  }

  bool allFilledOrOffers() {  // if not, it offers pieces for the first empty place
    auto missing = std::ranges::find(slots_, 0, &SynthesisManager::Piece::id);
    if (missing == slots_.end()) return true;
    // The distance from the beginning is the number of the slot.
    offerPieces(missing - slots_.begin());
    return false;
  }
  void fillAll() {
    emptySlots();
    // Brings one entry per slot, with empty ones where nothing was left that fits.
    slots_ = piecesFor(recipe());
    redraw();
    // For a slot that stayed empty there is no piece left to offer, so this ends in showWay() for
    // the first of them.
    allFilledOrOffers();
  }

  void showWay(const Material& wanted) {
    // A piece may be wanted by its traits alone, without an item; then the way shown is that of
    // the recipe's product.
    ItemWayManager::show(
        wanted.id ? wanted.id : recipe().product, wayBack(), wanted.traits.quality, wanted.traits.star);
  }
  // A missing material may be made on this same screen: `back` then opens it anew at the present recipe.
  WayBack wayBack() override {
    // Path and way back are copied now, because they are used only after this screen has closed.
    return keeping({whileHere(&Panel::Close), [path = path_, back = wayBackFrom(SynthesisPanel.name)] {
                      openScreen(0, path, back);
                    }});
  }

  // Composing

  void composeChosen() {
    // The checks go from conditions to pieces, items and currencies. The first one that fails ends
    // the call with its own hint, so the player learns of one lack at a time.
    if (auto why = whyNot(recipe()); !why.empty()) return CommonNotice::floatText(why);
    if (!allFilledOrOffers()) return;
    for (const Material& material : recipe().materials)
      if (!material.isPiece() && material.held() < material.count) return showWay(material);
    // A copy, so that the price of the blessing can be added without changing the recipe. It
    // counts only if the player has chosen it.
    List<Cost> price = recipe().coins;
    if (blessed_) price.push_back(recipe().blessing);
    for (const Cost& cost : price)
      if (!cost.enough()) return showWay({.id = cost.item});

    // All slots are filled by now, so no id is 0. `times` keeps its default of 1.
    compose(recipe(), {.pieces = ids(slots_), .blessed = blessed_});
  }

  void composes() override { child("Effect").play("charge"); }
  void composed(const Outcome& outcome) override {
    // Only spent pieces leave their slots. Those that remain can be used for the next try without
    // choosing them again.
    for (auto& piece : slots_)
      if (contains(outcome.spent, piece.id)) piece = {};
    // In the order of Outcome::Kind, which is the index: 0 failed, 1 succeeded, 2 resolved.
    static constexpr std::string_view effects[] = {"failure", "success", "resolved"};
    child("Effect").play(effects[outcome.kind]);
    redraw();
  }

  RecipePath path_ = {};
  List<SynthesisManager::Piece> slots_;  // empty ones have no id
  int64_t slot_ = -1;                    // the slot for which the player chooses a piece; -1: none
  bool blessed_ = false;
  KeptChoice keptBlessing_{*this, "Recipe/Bless", blessed_};

 public:
  void Show(const Visit& visit) {
    comesBackTo(visit.back);
    RecipePath path = visit.path;
    // A recipe found for the item takes precedence over the path given.
    if (auto made = recipeOf(visit.itemId)) path = made->path;
    // An unknown page, also the 0 of an empty path, leads to the first red recipe. Without one the
    // path is all zeros, and choose() then takes the first page.
    if (!contains(choices({}), path[pageLevel]))  // or nothing was asked for
      path = redRecipe().value_or(RecipePath());
    // Counts how many levels from the top really exist. For {3, 2, 0, 0, 0} that is 2 if page 3
    // has a kind 2, and choose() fills in the other three.
    size_t known = 0;
    while (known < levels && contains(choices({path.data(), known}), path[known])) ++known;
    choose(path, known);
  }
};

}  // namespace

SCREEN(SynthesisPanel, Panel)

}  // namespace layer
