/*
 * Decides which recipes deserve a red dot, and answers the main menu, the page tabs and single
 * recipes from the result. Bag changes, a new day, a new level or a refresh call only make recipes
 * stale; refresh() works those out again when the next question comes, so isRed and firstRed call
 * it before they read the flags. Money isn't part of the stored flags and is checked at each
 * reading. Whether a recipe's functions are open is a separate question, asked through Shown.
 */
#include "core/Module.h"
#include "core/timer.h"
#include "host/Items.h"
#include "schema/Host.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SyntheticManager/pass.h"

namespace SyntheticManager {
namespace {

// The functions that recipes belong to. Each entry is for one value of a level of the path, from the first
// on.
struct Gates {
  int64_t page, type2;  // 0: all
  size_t level;         // of the path, from 0
  int64_t first;
  List<Gate> gates;
};
// A recipe has to pass each row that applies to it. For the path {1, 5, 0, 2} the first row gives
// place 1 - 2 = -1 and is skipped, while {1, 5, 3, 1} gives place 2 - 1 = 1 and asks gate {149}.
// An empty {} holds the place of a value without a gate; taking it out would shift the gates after
// it.
const List<Gates> allGates{
    {0,
     0,
     0,
     2,
     {{127},
      {127},
      {149},
      {},
      {223},
      {},
      {261},
      {326, 437},
      {339, 450},
      {363, 462},
      {},
      {383, 481},
      {385, 483},
      {387, 485},
      {397, 495},
      {507, 505},
      {508, 506},
      {562, 517}}},
    {1, 0, 1, 1, {{137}, {192}}},
    {1, 0, 1, 11, {{223}}},
    {1, 0, 1, 14, {{261}, {149, 139}, {300, 244}}},
    {1, 0, 1, 20, {{354, 453}, {363, 462}, {366, 465}, {377, 476}}},
    {1, 1, 3, 4, {{290}, {331, 442}, {331, 442}, {331, 442}, {342}, {343}, {344}, {345}, {346}, {347}}},
    {1, 2, 3, 7, {{348}, {349}, {350}, {351}, {352}, {353}}},
    {1, 3, 3, 5, {{377, 476}, {377, 476}, {377, 476}, {377, 476}, {377, 476}}},
    {1, 4, 3, 1, {{267}, {281}, {275}, {277}, {279}, {285}, {327, 438}, {383, 481}, {397, 495}}},
    {1, 5, 3, 1, {{127}, {149}, {211}, {217}, {214}, {261}, {326, 437}, {384, 482}, {397, 495}}},
    {1, 17, 3, 1, {{303, 247}, {304, 248}, {305, 249}, {306, 250}, {307, 251}}},
    {1, 18, 3, 1, {{309, 253}, {321, 264}}},
    {3, 0, 2, 2, {{267}, {272}}},
    {4, 0, 1, 4, {{281}, {282}}},
    {5, 0, 1, 1, {{211}, {217}, {214}}},
    {5, 1, 3, 5, {{275}, {276}}},
    {5, 2, 3, 5, {{277}, {278}}},
    {5, 3, 3, 5, {{279}, {280}}},
    {7, 0, 1, 8, {{267}, {272}}},
    {8, 0, 1, 5, {{285}, {286}}},
    {9, 0, 2, 2, {{327, 438}, {335, 446}}},
    {12, 0, 1, 1, {{368, 467}, {369, 468}, {370, 469}, {377, 476}}},
    {13, 0, 2, 2, {{384, 482}}},
};

struct Dots {
  std::pair<int64_t, int64_t> when = {};  // the day and the player's level
  bool all = false;                       // those of all recipes have to be worked out
  std::set<int64_t> groups;               // or of these
  std::vector<bool> red;                  // by recipe, if there is money enough
};
AccountState<Dots> dots;

std::string equipmentSeen(int64_t page) { return str("SyntheticMainPanel_EquipRedPointShow_", page); }
constexpr std::string_view sealsSeen[] = {
    "RuneSyntheticRedPointToday", "SoulSyntheticRedPointToday", "GemSyntheticRedPointToday"};

// Such pages have a mark of their own for each day.
bool makesEquipment(int64_t page) { return contains(std::array{2, 3, 5, 7, 8, 10}, page); }

// What the player has seen today only shows while it beats what they wear.
bool isNews(const Recipe& recipe, Pass& pass) {
  int64_t page = recipe.path[0];
  if (!makesEquipment(page) || VariantDataSetInfo::IsOneNewDay(equipmentSeen(page))) return true;
  // Once the page has been seen today, a recipe that has nothing to be compared with is no news
  // either.
  auto from = pass.offer(recipe).from;
  return from && from->told.isBetter && from->told.isBetter(recipe);
}

// On pages 2, 3 and 7 and in part {1, 10}, path[3] has to match the player's career. While
// careerPlace() is empty, path[3] is compared with itself, so recipes of all careers pass.
bool isOfCareer(const RecipePath& path) {
  bool has = path[0] == 2 || path[0] == 3 || path[0] == 7 || (path[0] == 1 && path[1] == 10);
  return !has || careerPlace().value_or(path[3]) == path[3];
}

void refresh() {
  // A new day forgets what the player has seen, and levels open recipes.
  const std::pair now(timer::ServerDay(), PlayerInfo::getLevel());
  // The exchange stores the new pair at once, so one change of day or level leads to one full run
  // and not to one at each question.
  if (std::exchange(dots->when, now) != now) dots->all = true;
  if (!dots->all && dots->groups.empty()) return;
  Pass pass;
  dots->red.resize(size_t(recipes().size()));
  for (size_t i = 0; i < dots->red.size(); ++i) {
    const Recipe& recipe = recipes()[int64_t(i)];
    if (dots->all || dots->groups.contains(recipe.group)) {
      // The flag is lowered first, so a recipe whose check breaks off shows no dot instead of an
      // outdated one.
      dots->red[i] = false;
      guarded([&] {
        dots->red[i] = recipe.showsRed && isOfCareer(recipe.told) && pass.has(recipe) && isNews(recipe, pass);
      });
    }
  }
  dots->all = false;
  dots->groups.clear();
}

// The first recipe with a red dot that is what the question wants.
template <class Is>
const Recipe* firstRed(const Is& is) {
  if (GuideManager::IsLock(gate.functionId)) return nullptr;
  refresh();
  for (size_t i = 0; i < dots->red.size(); ++i)
    if (const Recipe& recipe = recipes()[int64_t(i)]; dots->red[i] && isPaid(recipe) && is(recipe))
      return &recipe;
  return nullptr;
}

const MainMenuEntry entry{
    {.name = "SyntheticBtn",
     .gate = gate,
     .area = MainMenuEntry::bottom,
     .red = MainMenuRedPoint,
     .press = [] { OpenMainPanelByIndex(); },
     .textKey = "SyntheticMainPanel_Title"}};

// An item makes the recipe groups it takes part in stale. One without a config row changes
// nothing.
void changed(int64_t itemId) {
  if (auto item = ItemData.Get(itemId))
    dots->groups.insert(item->SynthesisGroup.begin(), item->SynthesisGroup.end());
}
const OwnsBags bags{
    {.bags = {},
     .put =
         [](int64_t, const BagItemRecord& item, BagOwner::Cause cause) {
           if (cause == BagOwner::listed) dots->all = true;
           else changed(item.m_cfg_id);
         },
     .drop =
         [](int64_t, const List<int64_t>& ids) {
           for (int64_t id : ids) {
             // The item may have left the bag by now; then its config id comes from the delete
             // cache.
             auto moved = ItemBagBaseClass::GetItemData(id);
             changed(moved ? moved->m_cfg_id : ItemBagBaseClass::GetDeleteCache(id));
           }
         }}};

}  // namespace

bool Shown::operator()(const Recipe& recipe) {
  const RecipePath& path = recipe.told;
  if (path[0] == 7 && !EquipManager::DragonOrnamentFuncIsOpen()) return false;
  if (path[0] == 9) {
    // Asked once and kept in this Shown. Callers make a new Shown for each question, since a kept
    // one wouldn't notice a higher order.
    if (!highestOrder_) highestOrder_ = callFeature("XZManager.GetXZMaxOrder").whole();
    if (path[1] > *highestOrder_) return false;
  }
  return std::ranges::all_of(allGates, [&](const Gates& all) {
    if ((all.page && all.page != path[0]) || (all.type2 && all.type2 != path[1])) return true;
    int64_t place = path[all.level] - all.first;
    // Values before the row's first one, past its end or with an empty gate aren't held back by
    // this row.
    if (place < 0 || place >= all.gates.size() || !all.gates[place].functionId) return true;
    return all.gates[place].isOpen();
  });
}

// The recipe must be the element of recipes() itself and not a copy, because its index is worked
// out from its address.
bool isRed(const Recipe& recipe) {
  if (GuideManager::IsLock(gate.functionId)) return false;
  refresh();
  auto index = size_t(&recipe - recipes().data());
  return index < dots->red.size() && dots->red[index] && isPaid(recipe);
}

// The levels are the beginning of a path: {1, 5} asks about the recipes whose path starts with 1,
// 5. There may be no more of them than a path has, and none at all means no dot. From four levels
// on, the Shown check is left out.
bool PageRedPoint(std::span<const int64_t> levels) {
  Shown isShown;
  return !levels.empty() && firstRed([&](const Recipe& recipe) {
    return std::equal(levels.begin(), levels.end(), recipe.path.begin()) &&
           (levels.size() > 3 || isShown(recipe));
  });
}

bool MainMenuRedPoint() {
  Shown isShown;
  return firstRed([&](const Recipe& recipe) {
    auto [page, type2, type3, type4, type5] = recipe.told;
    // Parts 1 to 3 of page 1 use sealsSeen[0] to sealsSeen[2]. Once seen, they no longer light the
    // main menu that day, but PageRedPoint and isRed don't read these marks and keep their dots.
    bool isSeal = page == 1 && type2 >= 1 && type2 <= std::ssize(sealsSeen);
    return isShown(recipe) && (!isSeal || VariantDataSetInfo::IsOneNewDay(sealsSeen[type2 - 1]));
  });
}

void RefreshRedPointData() { dots->all = true; }
void RefreshRedPointData_ByIndexList(const List<int64_t>& groups) {
  dots->groups.insert(groups.begin(), groups.end());
}

void seen(int64_t page, int64_t type2) {
  if (page == 1 && type2 >= 1 && type2 <= std::ssize(sealsSeen))
    VariantDataSetInfo::SetDayVariableAsOld(sealsSeen[type2 - 1]);
  if (!makesEquipment(page)) return;
  VariantDataSetInfo::SetDayVariableAsOld(equipmentSeen(page));
  // The equipment marks went into the stored flags through isNews, so these must be worked out
  // again. The marks of the seals are read at each menu question and need no new run.
  dots->all = true;
}

void leaves(const RecipePath& path) {
  leftAt() = path;
  seen(path[0], path[1]);
}

// Page 0 takes a recipe from any page.
std::optional<RecipePath> redRecipe(int64_t page) {
  Shown isShown;
  auto recipe =
      firstRed([&](const Recipe& recipe) { return (!page || recipe.path[0] == page) && isShown(recipe); });
  return recipe ? std::optional(recipe->path) : std::nullopt;
}

}  // namespace SyntheticManager
