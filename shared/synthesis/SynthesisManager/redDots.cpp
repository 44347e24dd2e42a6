/*
 * Works out which recipes show a red dot and which recipes are open to the player. Changes in the
 * bags gather groups in `touched`; after a short rest they move to `due` and an event tells the
 * screens. The work itself is done in refresh(), which the questions isRed() and firstRed() call
 * first, so nothing is calculated until someone asks. Currencies are checked at each question
 * instead of being kept. Marks for the day take dots away from what the player has already looked
 * at.
 */
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/timer.h"
#include "host/Items.h"
#include "schema/Host.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/PiecesAtHand.h"

namespace layer::SynthesisManager {
namespace {

// The levels of a recipe's path, and the numbers of its pages.
enum Level : size_t { onPage, ofKind, ofGrade, ofPart };
// The names count from 0 and have to match the page numbers in the paths: `items` is 1,
// `equipment` 2, `holyVeins` 13. A name put in between would shift all that follow.
enum Page : int64_t {
  anyPage,
  items,
  equipment,
  highEquipment,
  astrolabes,
  gear,
  lordRings,
  dragonOrnaments,
  ornaments,
  starSouls,
  sacred,
  holyWings,
  takingApart,
  holyVeins,
};
// Runes, souls and gems are 1 to 3, which is also their place in `sealsSeenMarks`, counted from 1.
enum ItemKind : int64_t { anyKind, runes, souls, gems, highMaterials, materials };

// What opens a kind of equipment, and its two highest qualities.
struct Line {
  Gate all, divine, eternal;
};
constexpr Line ofEquipment{{127}, {267}, {272}}, ofAstrolabes{{149}, {281}, {282}},
    ofMounts{{211}, {275}, {276}}, ofPets{{217}, {277}, {278}}, ofWings{{214}, {279}, {280}},
    ofOrnaments{{261}, {285}, {286}}, ofStarSouls{{326, 437}, {327, 438}, {335, 446}};
constexpr Gate rings{223}, wingMaking{363, 462}, refinedGems{377, 476}, lowVeins{383, 481},
    middleVeins{384, 482}, highVeins{385, 483}, darkFlame{387, 485}, dragonFire{397, 495},
    highRunes{331, 442};

// The functions that have to be open for recipes. For the paths with this page and kind, `gates` has one
// entry for each number at `level`, beginning with `first`.
struct Gates {
  // A 0 here means any page or any kind. A recipe has to pass every row that concerns it, so one
  // of page 3 needs the gate for its page as well as the one for its grade.
  int64_t page, kind;
  Level level;
  // The row for `highEquipment` begins with 2: grade 2 needs `divine`, grade 3 needs `eternal`,
  // and grades outside the list need nothing from this row. An empty gate asks for nothing either.
  int64_t first;
  List<Gate> gates;
};
// clang-format off
const List<Gates> allGates{
    {anyPage, anyKind, onPage, equipment,
     {ofEquipment.all, ofEquipment.all, ofAstrolabes.all, {}, rings, {}, ofOrnaments.all, ofStarSouls.all, {339, 450},
      wingMaking, {}, lowVeins, highVeins, darkFlame, dragonFire, {507, 505}, {508, 506}, {562, 517}}},
    {items, anyKind, ofKind, runes, {{137}, {192}}},
    {items, anyKind, ofKind, 11, {rings}},
    {items, anyKind, ofKind, 14, {ofOrnaments.all, {149, 139}, {300, 244}}},
    {items, anyKind, ofKind, 20, {{354, 453}, wingMaking, {366, 465}, refinedGems}},
    {items, runes, ofPart, 4,
     {{290}, highRunes, highRunes, highRunes, {342}, {343}, {344}, {345}, {346}, {347}}},
    {items, souls, ofPart, 7, {{348}, {349}, {350}, {351}, {352}, {353}}},
    {items, gems, ofPart, 5, {refinedGems, refinedGems, refinedGems, refinedGems, refinedGems}},
    {items, highMaterials, ofPart, 1,
     {ofEquipment.divine, ofAstrolabes.divine, ofMounts.divine, ofPets.divine, ofWings.divine, ofOrnaments.divine,
      ofStarSouls.divine, lowVeins, dragonFire}},
    {items, materials, ofPart, 1,
     {ofEquipment.all, ofAstrolabes.all, ofMounts.all, ofPets.all, ofWings.all, ofOrnaments.all, ofStarSouls.all,
      middleVeins, dragonFire}},
    {items, 17, ofPart, 1, {{303, 247}, {304, 248}, {305, 249}, {306, 250}, {307, 251}}},
    {items, 18, ofPart, 1, {{309, 253}, {321, 264}}},
    {highEquipment, anyKind, ofGrade, 2, {ofEquipment.divine, ofEquipment.eternal}},
    {astrolabes, anyKind, ofKind, 4, {ofAstrolabes.divine, ofAstrolabes.eternal}},
    {gear, anyKind, ofKind, 1, {ofMounts.all, ofPets.all, ofWings.all}},
    {gear, 1, ofPart, 5, {ofMounts.divine, ofMounts.eternal}},
    {gear, 2, ofPart, 5, {ofPets.divine, ofPets.eternal}},
    {gear, 3, ofPart, 5, {ofWings.divine, ofWings.eternal}},
    {dragonOrnaments, anyKind, ofKind, 8, {ofEquipment.divine, ofEquipment.eternal}},
    {ornaments, anyKind, ofKind, 5, {ofOrnaments.divine, ofOrnaments.eternal}},
    {starSouls, anyKind, ofGrade, 2, {ofStarSouls.divine, ofStarSouls.eternal}},
    {takingApart, anyKind, ofKind, 1, {{368, 467}, {369, 468}, {370, 469}, refinedGems}},
    {holyVeins, anyKind, ofGrade, 2, {middleVeins}},
};
// clang-format on

// The groups of recipes whose red dots have to be worked out.
struct Groups {
  // If set, `some` no longer matters. add() can only widen the set; it is emptied by exchanging
  // the whole object.
  bool all = false;
  std::set<int64_t> some;
  bool none() const { return !all && some.empty(); }
  void add(const Groups& others) {
    all |= others.all;
    some.insert(others.some.begin(), others.some.end());
  }
};
struct Dots {
  std::tuple<int64_t, int64_t, int64_t> when = {};  // the day, the player's level and career
  Groups due, touched;    // due: to work out now; touched: later, as the new pieces may not be told yet
  std::vector<bool> red;  // by recipe; whether the player has the currencies is seen later
};
AccountState<Dots> dots;

std::string equipmentSeenMark(int64_t page) { return str("SyntheticMainPanel_EquipRedPointShow_", page); }
constexpr std::string_view sealsSeenMarks[] = {
    "RuneSyntheticRedPointToday", "SoulSyntheticRedPointToday", "GemSyntheticRedPointToday"};

// Pages that make equipment. Each has a mark of its own for having been seen today.
bool makesEquipment(int64_t page) {
  return contains(std::array{equipment, highEquipment, gear, dragonOrnaments, ornaments, sacred}, page);
}

// Once the player has looked at a page today, only what beats the pieces that they wear keeps its red dot.
bool isNews(const Recipe& recipe, PiecesAtHand& pass) {
  // Other pages, and pages that weren't looked at today, pass without a comparison.
  int64_t page = recipe.path[pageLevel];
  if (!makesEquipment(page) || ServerValueManager::isNewDayFor(equipmentSeenMark(page))) return true;
  auto from = pass.offer(recipe).from;
  // Without an offer for the page, or without isBetter() in it, nothing counts as better, and the
  // dot stays away for the rest of the day.
  return from && from->definition.isBetter && from->definition.isBetter(recipe);
}

// Expects the path as the tables have it. If the career has no place, the comparison is made with
// the path's own number and so lets every career through.
bool isOfCareer(const RecipePath& path) {
  constexpr int64_t careerItems = 10;
  const bool has = contains(std::array{equipment, highEquipment, dragonOrnaments}, path[pageLevel]) ||
                   (path[pageLevel] == items && path[kindLevel] == careerItems);
  return !has || careerPlace().value_or(path[careerLevel]) == path[careerLevel];
}

void refresh() {
  // On a new day, level or career all dots may change.
  const std::tuple now(timer::daysSinceOpening(), PlayerInfo::myLevel(), PlayerInfo::me().career);
  // The exchange stores the present values and returns the former ones, so a change is noticed
  // exactly once.
  if (std::exchange(dots->when, now) != now) dots->due.all = true;
  // Taken out before the work starts: a call from inside it finds nothing due and returns, and
  // groups that become due meanwhile wait for the next call instead of being lost.
  const Groups due = std::exchange(dots->due, {});
  if (due.none()) return;
  // One object for the whole loop, so each feature is asked for its pieces once per refresh and
  // not once per recipe.
  PiecesAtHand pass;
  dots->red.resize(size_t(recipes().size()));
  for (size_t i = 0; i < dots->red.size(); ++i) {
    const Recipe& recipe = recipes()[int64_t(i)];
    if (due.all || due.some.contains(recipe.group)) {
      // Cleared first, so that a check which breaks off leaves no old dot behind.
      dots->red[i] = false;
      guarded([&] {
        // The cheap tests come first: the search for pieces starts only for recipes that may show
        // a dot and suit the career.
        dots->red[i] = recipe.showsRed && isOfCareer(recipe.pathInTable) && pass.hasAllFor(recipe) &&
                       isNews(recipe, pass);
      });
    }
  }
}

// The first recipe with a red dot for which is() says true.
template <class Is>
const Recipe* firstRed(const Is& is) {
  // While the synthesis itself is locked there are no dots, and nothing is worked out.
  if (GuideManager::isLocked(gate.functionId)) return nullptr;
  refresh();
  // The order of recipes() decides which one is first. isPaid() is asked here because a change of
  // currencies doesn't make any group due.
  for (size_t i = 0; i < dots->red.size(); ++i)
    if (const Recipe& recipe = recipes()[int64_t(i)]; dots->red[i] && isPaid(recipe) && is(recipe))
      return &recipe;
  return nullptr;
}

const MainMenuEntry entry{
    {.name = "SyntheticBtn",
     .gate = gate,
     .area = MainMenuEntry::bottom,
     .red = isAnyRed,
     .press = [] { openAt(); },
     .textKey = "SyntheticMainPanel_Title"}};

void touchGroupsOf(int64_t itemId) {
  if (auto item = ItemData.Get(itemId))
    dots->touched.some.insert(item->SynthesisGroup.begin(), item->SynthesisGroup.end());
}
void tellTouched() {
  // Moved before the event goes out, since its listeners may ask for dots at once and must get the
  // new ones.
  dots->due.add(std::exchange(dots->touched, {}));
  eventHub::emit(dotsChanged);
}
const OwnsBags bags{
    {.bags = {},
     .put =
         [](int64_t, const BagItemRecord& item, BagOwner::Cause cause) {
           // A listed bag makes all groups due, so its items needn't be looked up one by one.
           if (cause == BagOwner::listed) dots->touched.all = true;
           else touchGroupsOf(item.m_cfg_id);
         },
     .drop =
         [](int64_t, const List<int64_t>& ids) {
           for (int64_t id : ids) {
             // A dropped stack may already be missing from the bags; then its item is looked up
             // among those that are gone.
             auto moved = ItemBags::findStack(id);
             touchGroupsOf(moved ? moved->m_cfg_id : ItemBags::itemOfGone(id));
           }
         },
     .after =
         [](int64_t, bool) {
           if (dots->touched.none()) return;
           constexpr std::string_view tag = "SyntheticManager_RedPoints";
           // Each further change starts the wait anew, so a burst of changes leads to one round of
           // work after the last of them.
           timer::cancelDelay(tag);
           timer::delay(1, tellTouched, tag);
         }}};

}  // namespace

// Uses the path of the tables, because the gates are numbered like them. Pages 7 and 9 have a
// condition of their own before the gates.
bool RecipeAccess::operator()(const Recipe& recipe) {
  const RecipePath& path = recipe.pathInTable;
  if (path[pageLevel] == dragonOrnaments && !EquipManager::dragonOrnamentsAreOpen()) return false;
  if (path[pageLevel] == starSouls) {
    // Asked once per object, and only if a star soul comes up. An object that is kept for long
    // would miss a later rise.
    if (!highestOrder_) highestOrder_ = callFeature("XZManager.GetXZMaxOrder").whole();
    if (path[kindLevel] > *highestOrder_) return false;
  }
  return std::ranges::all_of(allGates, [&](const Gates& all) {
    if ((all.page && all.page != path[pageLevel]) || (all.kind && all.kind != path[kindLevel])) return true;
    // Page 3 with grade 3 gives 3 - 2 = 1 and so `eternal`; grade 1 gives -1, for which there is
    // no gate.
    int64_t place = path[all.level] - all.first;
    if (place < 0 || place >= all.gates.size() || !all.gates[place].functionId) return true;
    return all.gates[place].isOpen();
  });
}

bool isRed(const Recipe& recipe) {
  if (GuideManager::isLocked(gate.functionId)) return false;
  refresh();
  // The index comes from the address, so `recipe` must be an element of recipes() itself and not a
  // copy.
  auto index = size_t(&recipe - recipes().data());
  return index < dots->red.size() && dots->red[index] && isPaid(recipe);
}

bool pageIsRed(std::span<const int64_t> levels) {
  RecipeAccess isShown;
  // `levels` is the beginning of a path, and a dot on any recipe below it counts. No levels at all
  // give false. From four levels on, the functions aren't checked.
  return !levels.empty() && firstRed([&](const Recipe& recipe) {
    return std::equal(levels.begin(), levels.end(), recipe.path.begin()) &&
           (levels.size() > 3 || isShown(recipe));
  });
}

bool isAnyRed() {
  RecipeAccess isShown;
  return firstRed([&](const Recipe& recipe) {
    auto [page, type2, type3, type4, type5] = recipe.pathInTable;
    // Kinds 1 to 3 of the items page count for the menu only until the player has looked at them
    // today. Their dots inside the screen stay.
    bool isSeal = page == items && type2 >= 1 && type2 <= std::ssize(sealsSeenMarks);
    return isShown(recipe) && (!isSeal || ServerValueManager::isNewDayFor(sealsSeenMarks[type2 - 1]));
  });
}

// Copies the touched groups and doesn't empty them, so the pending delay still works them out
// again when the bags rest. Like the two functions below it only notes what is due; the next
// question does the work.
void updateDotsNow() { dots->due.add(dots->touched); }
void refreshDots() { dots->due.all = true; }
void refreshDotsOf(const List<int64_t>& groups) { dots->due.some.insert(groups.begin(), groups.end()); }

void markRecipesSeen(int64_t page, int64_t type2) {
  if (page == items && type2 >= 1 && type2 <= std::ssize(sealsSeenMarks))
    ServerValueManager::markToday(sealsSeenMarks[type2 - 1]);
  if (!makesEquipment(page)) return;
  ServerValueManager::markToday(equipmentSeenMark(page));
  // isNews() answers differently from now on, so kept dots are out of date. The marks for runes,
  // souls and gems need no such step, as isAnyRed() reads them each time.
  dots->due.all = true;
}

void rememberLeft(const RecipePath& path) {
  lastPath() = path;
  markRecipesSeen(path[pageLevel], path[kindLevel]);
}

// A page or kind of 0 matches all. The result is the path with 1 for levels without a choice,
// which is the form that the screen opens.
std::optional<RecipePath> redRecipe(int64_t page, int64_t type2) {
  RecipeAccess isShown;
  auto recipe = firstRed([&](const Recipe& recipe) {
    return (!page || recipe.path[pageLevel] == page) && (!type2 || recipe.path[kindLevel] == type2) &&
           isShown(recipe);
  });
  return recipe ? std::optional(recipe->path) : std::nullopt;
}

}  // namespace layer::SynthesisManager
