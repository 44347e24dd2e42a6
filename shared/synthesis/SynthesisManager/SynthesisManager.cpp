/*
 * Reads three recipe tables into one list, answers lookups on it, opens the synthesis screen and
 * exchanges the orders and results with the server. The list is built on first use by
 * recipeIndex(), and lookups go through it. An order passes from compose() to askForBound() to
 * request(), with a question to the player at either of the first two if it would use up something
 * worth a warning. Each result handler then works out the spent pieces from the request it answers
 * and ends in finish(), which tells the view. The last path and the wing counts are kept per
 * account.
 */
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"

#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "schema/SynthesisManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/growth/Growth/Seals.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace SynthesisManager {
namespace {

// Both maps hold positions in `recipes` rather than pointers, so they stay right while the list
// grows.
struct Index {
  List<Recipe> recipes;
  std::map<RecipePath, int64_t> byPath;
  std::unordered_map<int64_t, int64_t> byProduct;  // of the main recipes
  bool read = false;
};
ModuleState<Index> index;

struct State {
  RecipePath left = {};
  List<int64_t> wingSuccesses;
};
AccountState<State> state;
DayState<bool> asksNoMore;  // today the player isn't asked before bound items are used up

// A row holds kind, id, count and then up to five traits, and needs at least the kind. {3, 500, 2,
// 4} gives kind 3, id 500, count 2 and traits {4, 0, 0, 0, 0}; a missing id or count keeps its
// default.
Material material(const List<int64_t>& row) {
  Material parsed{.kind = row[0]};
  if (row.size() > 1) parsed.id = row[1];
  if (row.size() > 2) parsed.count = row[2];
  auto at = [&](int64_t place) { return place < row.size() ? row[place] : 0; };
  parsed.traits = {at(3), at(4), at(5), at(6), at(7)};
  return parsed;
}

// Raises the first four levels to at least 1 and leaves the fifth as it is: {2, 0, 3, 0, 0}
// becomes {2, 1, 3, 1, 0}. Stored and wanted paths both go through here, or they would not match.
RecipePath withDefaults(RecipePath path) {
  for (size_t level = 0; level < 4; ++level) path[level] = std::max<int64_t>(path[level], 1);
  return path;
}

// Each piece has a slot of its own. Any other material that a recipe names twice becomes one, with the sum.
void addMaterial(List<Material>& materials, const Material& further) {
  auto same = lookUpIf(materials, [&](const Material& known) {
    return !known.isPiece() && known.kind == further.kind && known.id == further.id;
  });
  if (same) same->count = math::sum(same->count, further.count);
  else materials.push_back(further);
}

template <class Row>
Recipe recipe(const Row& row, Recipe::Table table) {
  // pathInTable keeps the levels just as the table has them, because requestFor() sends those;
  // `path` is the form with defaults, for lookups.
  Recipe recipe{
      .pathInTable = {row.ID, row.Type2, row.Type3, row.Type4, row.Type5},
      .table = table,
      .made = row.ItemNum,
      .group = row.Group,
      .showsRed = row.IsShowRed != 0};
  recipe.path = withDefaults(recipe.pathInTable);
  for (const auto& entry : row.NeedItem) addMaterial(recipe.materials, material(entry));
  constexpr int64_t lordsRing = 7;  // all rings of a recipe are the item that the first one names
  for (Material& ring : recipe.materials)
    if (ring.kind == lordsRing) ring.id = lookUp(recipe.materials, lordsRing, &Material::kind)->id;
  // Conditions and coins are read for main recipes alone. The other tables list their products,
  // and the first number of the first entry is taken; with an empty list the product keeps its
  // default.
  if constexpr (std::is_same_v<Row, SyntItemNewRow>) {
    recipe.product = row.SyntItem;
    recipe.conditions = row.MoreCondition;
    for (const auto& coin : row.NeedCoin) addCost(recipe.coins, {coin[0], coin[1]});
  } else if (!row.SyntItem.empty()) {
    recipe.product = row.SyntItem[0][0];
  }
  if constexpr (std::is_same_v<Row, SyntItemLongyanRow>)
    if (const auto& item = row.BlessingItem; !item.empty() && item[0])
      recipe.blessing = {item[0], item.size() > 1 ? item[1] : 1};
  return recipe;
}

template <class Table>
bool addRecipes(Table& table, Recipe::Table kind) {
  for (const auto& row : table.rows())
    guarded([&] {
      // The row is parsed in full before the index is touched, so one that fails here leaves no
      // half-made entry behind.
      Recipe made = recipe(row, kind);
      // A new path gets the position that push_back is about to fill. For a known path the later
      // row replaces the earlier recipe in its place, so other positions don't shift.
      auto [place, isNew] = index->byPath.try_emplace(made.path, index->recipes.size());
      if (kind == Recipe::main && made.product) index->byProduct[made.product] = place->second;
      if (isNew) index->recipes.push_back(std::move(made));
      else index->recipes[place->second] = std::move(made);
    });
  return !table.rows().empty();
}

const Index& recipeIndex() {
  // `read` is set before the reading starts, so the tables are gone through once. The && chain
  // fixes their order and goes on to the next one only if the one before had rows.
  if (!std::exchange(index->read, true))
    addRecipes(SyntItemNewData, Recipe::main) && addRecipes(SyntItemHolyWingsData, Recipe::holyWings) &&
        addRecipes(SyntItemLongyanData, Recipe::dragonFire);
  return *index;
}

}  // namespace

// Recipes

bool Material::isPiece() const {
  return kind != item && kind != otherItem && kind != soul && kind != rune && kind != card;
}

// An unknown kind gives an empty definition, with which Material::held() falls back to counting in
// the bags.
static MaterialStock::Definition stockOf(int64_t kind) {
  for (const MaterialStock* stock : MaterialStock::all())
    if (stock->definition.kind == kind) return stock->definition;
  return {};
}

// Gives the ids in the order in which they are to be spent: stored ones before worn ones, and
// within each the lowest level first, then the fewest stars. The unique id settles ties, so the
// order is the same on each call; sealsFor() and preciousSeals() rely on that to agree.
List<int64_t> Material::seals() const {
  const SoulsOrRunes* all = stockOf(kind).seals;
  if (!all) return {};
  List<int64_t> ids;
  for (const auto* place : {&all->stored(), &all->worn()}) {
    List<msg::Seal> fitting = *place;
    erase_if(fitting, [this](const msg::Seal& seal) { return seal.m_cfg_id != id; });
    std::ranges::sort(
        fitting, {}, [](const msg::Seal& seal) { return std::tuple(seal.m_level, seal.m_star, seal.m_uid); });
    for (const auto& seal : fitting) ids.push_back(seal.m_uid);
  }
  return ids;
}

int64_t Material::held() const {
  const MaterialStock::Definition stock = stockOf(kind);
  if (stock.seals) return seals().size();
  return stock.held ? stock.held(id) : ItemBags::countOf(id);
}

// Collects the distinct values one level below the given ones, in rising order, from recipes that
// are shown. With levels {2, 1} it gives the third level of the paths that begin with 2, 1.
// `levels` must be shorter than a path.
List<int64_t> choices(std::span<const int64_t> levels) {
  std::set<int64_t> found;
  RecipeAccess isShown;
  for (const Recipe& recipe : recipes())
    if (std::equal(levels.begin(), levels.end(), recipe.path.begin()) && isShown(recipe))
      found.insert(recipe.path[levels.size()]);
  return {found.begin(), found.end()};
}

const List<Recipe>& recipes() { return recipeIndex().recipes; }

LookupResult<Recipe> findRecipe(const RecipePath& path) {
  auto found = lookUp(recipeIndex().byPath, withDefaults(path));
  return found ? &recipeIndex().recipes[*found] : nullptr;
}
LookupResult<Recipe> recipeOf(int64_t itemId) {
  auto found = lookUp(recipeIndex().byProduct, itemId);
  return found ? &recipeIndex().recipes[*found] : nullptr;
}

// Only pages 2, 3 and 7 have fixed grades: page 3 with type3 2 gives {6, 3}, and page 7 with type2
// 4 gives the fourth entry, {4, 1}. Anything else is empty, and qualityMade() then goes on to its
// own defaults.
std::optional<Grade> gradeOf(const RecipePath& path) {
  static constexpr std::array<Grade, 9> dragonOrnaments{
      {{2, 0}, {3, 1}, {3, 2}, {4, 1}, {4, 2}, {4, 3}, {5, 3}, {6, 3}, {7, 3}}};
  auto [page, type2, type3, type4, type5] = path;
  if (page == 2 && (type3 == 1 || type3 == 2)) return Grade{4, type3 + 1};
  if (page == 3 && type3 >= 1 && type3 <= 3) return Grade{type3 + 4, 3};
  if (page == 7 && type2 >= 1 && type2 <= 9) return dragonOrnaments[size_t(type2) - 1];
  return {};
}

// The screen

RecipePath& lastPath() { return state->left; }

// An empty path means the one the player left last; any other starts at the first recipe of its
// group.
void openAt(RecipePath path, Callback<> back) {
  if (path == RecipePath()) path = lastPath();
  else path[recipeLevel] = 1;
  openScreen(0, path, std::move(back));
}

// Opens the screen on the recipe that makes the item, among those at the path.
static void openOnProduct(int64_t itemId, RecipePath path, Callback<> back) {
  if (path == RecipePath()) path = lastPath();
  else path[recipeLevel] = 1;
  if (path[pageLevel] == 1 && path[kindLevel] == 16)
    path[careerLevel] = careerPlace().value_or(path[careerLevel]);
  // Recipes are stored under paths with defaults, so the wanted one needs the same form. The last
  // level is left out of the comparison, as it is what the search is to find.
  RecipePath group = withDefaults(path);
  auto made = lookUpIf(recipes(), [&](const Recipe& recipe) {
    return recipe.table == Recipe::main && recipe.product == itemId &&
           std::equal(group.begin(), group.end() - 1, recipe.path.begin());
  });
  if (made) path = made->path;
  openScreen(0, path, std::move(back));
}

// Careers 1004 to 1007 become places 1 to 4; others have none.
std::optional<int64_t> careerPlace() {
  int64_t career = PlayerInfo::me().career;
  if (career < 1004 || career > 1007) return {};
  return career - 1003;
}

// True only if the free ones fall short and the bound ones make up the rest. For a count of 5, 3
// free and 4 bound give true; 5 free give false, and so do 1 free and 2 bound, which can't pay at
// all.
bool needsBound(int64_t itemId, int64_t count) {
  int64_t bound = 0, free = 0;
  for (const auto& stack : ItemBags::usableStacks(itemId)) {
    int64_t& sum = stack.m_bind == 1 ? bound : free;
    sum = math::sum(sum, stack.m_amount);
  }
  return free < count && math::sum(free, bound) >= count;
}

// The server

namespace {

template <class Request>
Request requestFor(const Recipe& recipe) {
  auto [page, type2, type3, type4, type5] = recipe.pathInTable;
  return {.m_id = page, .m_type2 = type2, .m_type3 = type3, .m_type4 = type4, .m_type5 = type5};
}

// The pieces that the answered request has used up: all of them but those that came back.
List<int64_t> spentPieces(const List<int64_t>& kept = {}) {
  List<int64_t> pieces;
  if (auto order = asked<msg::U2GS_synthic>()) pieces = order->m_dbIDList;
  if (auto order = asked<msg::U2GS_synthesize_holy_wing>()) pieces = order->m_base_cost;
  if (auto order = asked<msg::U2GS_dragon_flame_synthesize>()) pieces = order->m_uid_list;
  erase_if(pieces, [&](int64_t id) { return contains(kept, id); });
  return pieces;
}

void finish(Outcome outcome) {
  updateDotsNow();
  if (outcome.kind != Outcome::failed) SFXManager::Play2DSound("*hechengchenggong");
  view.tell(&View::composed, outcome);
}

std::string name(int64_t itemId, int64_t quality) {
  return Markup::inColourOf(quality, ScriptCallHost::GetItemName(itemId));
}

int64_t qualityMade(const RecipePath& path, int64_t itemId) {
  if (auto grade = gradeOf(path)) return grade->quality;
  switch (path[pageLevel]) {
    case 2: return 4;
    case 3:
    case 7: return 1;
    default: return ScriptCallHost::GetItemPinzhi(itemId);
  }
}

void GS2U_synthicResult(const msg::GS2U_synthicResult& result) {
  if (refused(result.m_result)) return;
  constexpr int64_t resolving = 12;
  // No success at all counts as a failure. The pieces in m_backList have come back, so they are
  // reported to the player and left out of the spent ones.
  if (result.m_sucTimes == 0) {
    say("合成失败！");
    if (!result.m_backList.empty()) say("AutoExport1064", result.m_backList.size());
    return finish({.spent = spentPieces(result.m_backList)});
  }
  RecipePath path{result.m_id, result.m_type2, result.m_type3, result.m_type4, result.m_type5};
  auto recipe = findRecipe(path);
  if (recipe && ScriptCallHost::ExistItem(recipe->product))
    say(path[pageLevel] == resolving ? "YSQH_Text55" : "Hc_tishi",
        name(recipe->product, qualityMade(path, recipe->product)),
        math::product(result.m_sucTimes, recipe->made));
  finish({path[pageLevel] == resolving ? Outcome::resolved : Outcome::succeeded, spentPieces()});
}

void GS2U_synthesize_holy_wing_ret(const msg::GS2U_synthesize_holy_wing_ret& result) {
  if (refused(result.m_result)) return;
  if (!result.m_cfg_id) {
    say("合成失败！");
    return finish({.spent = spentPieces()});
  }
  constexpr int64_t most = 1000;  // recipes at one place
  // type5 counts from 1 and sizes the list, so it is checked before the resize. With 3 counts
  // stored, a type5 of 5 makes the list 5 long and sets the last entry.
  if (result.m_type5 >= 1 && result.m_type5 <= most) {
    auto& counts = state->wingSuccesses;
    counts.resize(std::max(counts.size(), result.m_type5));
    counts[result.m_type5 - 1] = result.m_suc_times;
  }
  say("Hc_tishi", ItemDisplay::itemName(result.m_cfg_id), 1);
  finish({Outcome::succeeded, spentPieces()});
}
void GS2U_synthesize_holy_wing_suc_times(const msg::GS2U_synthesize_holy_wing_suc_times& all) {
  state->wingSuccesses = all.m_suc_times_list;
}

void GS2U_dragon_flame_synthesize_ret(const msg::GS2U_dragon_flame_synthesize_ret& result) {
  if (refused(result.m_err_code)) return;
  if (result.m_is_success) {
    int64_t item = result.m_cfg_id;
    say("LongYanText65", name(item, ScriptCallHost::GetItemPinzhi(item)));
    return finish({Outcome::succeeded, spentPieces()});
  }
  say("LongYanText66");
  if (result.m_is_bless) say("LongYanText64");
  // A blessed failure costs no pieces, so none are reported as spent.
  finish({.spent = result.m_is_bless ? List<int64_t>() : spentPieces()});
}

const Handlers handlers{
    GS2U_synthicResult, GS2U_synthesize_holy_wing_ret, GS2U_synthesize_holy_wing_suc_times,
    GS2U_dragon_flame_synthesize_ret};

void request(const auto& record) {
  // The view hears of composing only if the message was really sent.
  if (send(record)) view.tell(&View::composes);
}
// The souls and runes that the recipe uses up.
List<int64_t> sealsFor(const Recipe& recipe, int64_t times) {
  List<int64_t> all;
  for (const Material& material : recipe.materials) {
    // Two materials that name the same id, each with count 1, need 4 seals for 2 times; `all`
    // keeps the second from taking those of the first. If too few are held, the list just comes
    // out shorter.
    int64_t missing = math::product(material.count, times);
    for (int64_t id : material.seals())
      if (missing > 0 && !contains(all, id)) {  // a recipe may name the same one in several places
        all.push_back(id);
        --missing;
      }
  }
  return all;
}
// The souls and runes among them that the player wears or has raised.
List<ItemCellData> preciousSeals(const Recipe& recipe, int64_t times) {
  const List<int64_t> spent = sealsFor(recipe, times);
  List<ItemCellData> all;
  for (const Material& material : recipe.materials)
    if (const SoulsOrRunes* seals = stockOf(material.kind).seals)
      for (int64_t id : material.seals())
        if (contains(spent, id) && !seals->isNeverRaised(id) && !lookUp(all, id, &ItemCellData::m_id))
          all.push_back(SoulsOrRunes::cellOf(seals->find(id).orEmpty()));
  return all;
}
// Each table has its own message. Only the main one carries the number of times, and its list of
// pieces also takes the souls and runes.
void request(const Recipe& recipe, const SynthesisRequest& order) {
  if (recipe.table == Recipe::holyWings) {
    auto record = requestFor<msg::U2GS_synthesize_holy_wing>(recipe);
    record.m_base_cost = order.pieces;
    return request(record);
  }
  if (recipe.table == Recipe::dragonFire) {
    auto record = requestFor<msg::U2GS_dragon_flame_synthesize>(recipe);
    record.m_is_bless = order.blessed;
    record.m_uid_list = order.pieces;
    return request(record);
  }
  auto record = requestFor<msg::U2GS_synthic>(recipe);
  record.m_times = order.times;
  record.m_dbIDList = order.pieces;
  for (int64_t id : sealsFor(recipe, order.times)) record.m_dbIDList.push_back(id);
  request(record);
}

// Runs `then` once the player agrees. If it would use up other souls and runes by then, they are asked anew.
auto unlessSealsChange(const Recipe& recipe, const SynthesisRequest& order, auto then) {
  // The lambdas hold copies of recipe and order, because the player may answer long after the
  // caller's own are gone.
  return unlessChanged(
      [=] { return preciousSeals(recipe, order.times); }, [=] { then(recipe, order); },
      [=] { compose(recipe, order); });
}

}  // namespace

static void askForBound(const Recipe& recipe, const SynthesisRequest& order) {
  bool usesBound = std::ranges::any_of(recipe.materials, [&](const Material& material) {
    return (material.kind == Material::item || material.kind == Material::otherItem) &&
           needsBound(material.id, math::product(material.count, order.times));
  });
  auto ask = [](const Recipe& made, const SynthesisRequest& wanted) { request(made, wanted); };
  if (!usesBound || *asksNoMore) return ask(recipe, order);
  CommonNotice::confirm(
      {.content = phrase("SyntheticMainPanel_Bound"),
       .showsToggle = true,
       .toggleText = phrase("AutoExport2107"),
       .buttons = {
           {.text = phrase("fuwentext26")},
           {.text = phrase("fuwentext25"),
            .press = [agreed = unlessSealsChange(recipe, order, ask)](bool isSettled) {
              *asksNoMore = isSettled;
              // The toggle is stored before this call, so if the seals have changed and compose()
              // starts again, the choice already counts.
              agreed();
            }}}});
}

// The question about worn or raised souls and runes comes first, and agreeing leads on to the one
// about bound items. An order can thus pass two questions, and nothing is sent before the last is
// answered.
void compose(const Recipe& recipe, const SynthesisRequest& order) {
  const auto precious = preciousSeals(recipe, order.times);
  if (precious.empty()) return askForBound(recipe, order);
  CommonNotice::confirm(
      {.content = phrase("SyntheticMainPanel_Precious"),
       .items = precious,
       .buttons = noOrYes("CANCEL", "SURE", unlessSealsChange(recipe, order, askForBound))});
}

// Places that the server has sent no count for give 0.
int64_t wingSuccessesOf(int64_t type5) {
  const auto& counts = state->wingSuccesses;
  return type5 >= 1 && type5 <= counts.size() ? counts[type5 - 1] : 0;
}

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) {
                        openOnProduct(to.itemId, {to.p1, to.p2, to.p3, to.p4}, to.back);
                      }};

// The fifth level is not needed: openOnProduct() finds the recipe by its item and sets that level
// itself.
static void openOnWantedItem(
    int64_t itemId, int64_t type1, int64_t type2, int64_t type3, int64_t type4, int64_t /*type5*/,
    Callback<> back) {
  openOnProduct(itemId, {type1, type2, type3, type4}, std::move(back));
}

}  // namespace SynthesisManager

namespace SyntheticManager = SynthesisManager;  // its name outside the layer
MODULE("manager/SyntheticManager", SyntheticManager, knownAs("OpenMainPanelByGetWayCfgId", openOnWantedItem))

}  // namespace layer
