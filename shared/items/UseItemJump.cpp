/*
 * Finds the screen on which an item is spent and opens it. jumpFor() tries the cases in a fixed
 * order: the one bubble item, the pieces of fashions, a jump number in UseParam1, and last the
 * registered ways. leadsSomewhere() tests the same four cases, so a new case has to go into both.
 * The openers here check locks before they call leave(), so a refused player stays on the present
 * screen.
 */
#include "shared/items/UseItemJump.h"

#include "config/ItemType.h"
#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/print.h"
#include "core/str.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/equipment/EquipWork.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using GuideManager::isLocked;
using ScriptCallHost::phrase;
using UIJumpManager::refuseJump;

namespace UseItemJump {
namespace {

constexpr int64_t useOfPieces = 26;  // the UseType of items that are pieces of something

void sayNotOpen() { ScriptCallHost::ShowFloatText(phrase("AutoExport613")); }
// Shows a short notice, where tellIfLocked() has the reason explained. On true the caller must
// stop.
bool sayIfLocked(int64_t functionId) {
  if (isLocked(functionId)) sayNotOpen();
  return isLocked(functionId);
}

void workOnEquipment(const Use& use) {
  constexpr int64_t refinement = 2;  // the second part of the gems' page
  const int64_t page = use.place(0);
  const FeatureTab* tab = EquipWork::forge.tab(page);
  if (!tab || !tab->isOpen()) return sayNotOpen();
  // An open page isn't enough here, as refinement has a function of its own. hasPage() has vouched
  // for the first number only, so the second needs hasPlace(1) before it is read.
  if (page == EquipWork::gemPage && use.hasPlace(1) && use.place(1) == refinement &&
      sayIfLocked(EquipFunction::refining))
    return;
  use.leave();
  EquipManager::openForge(page, 0, use.back);
}

void synthesize(const Use& use) {
  constexpr struct {
    int64_t type, group, functionId;
  } gear[] = {{73, 2, 140}, {74, 1, 137}, {77, 3, 0}};
  // The first matching type decides the group. With type 74 and a place(3) of 5, function 137 must
  // be open, and the screen gets {1, 1, 1, 5, 1}. Type 77 has function 0 and skips the lock check.
  for (auto [type, group, functionId] : gear) {
    if (!use.isUsableOfType(type)) continue;
    if (functionId && tellIfLocked(functionId)) return;
    use.leave();
    return SynthesisManager::openScreen(0, {1, group, 1, use.place(3), 1}, use.back);
  }
  // Other items name their whole place themselves. hasRecipe() has made sure that index 3 exists,
  // and so the three before it.
  SynthesisManager::openAt({use.place(0), use.place(1), use.place(2), use.place(3)}, use.back);
}

void smelt(const Use& use) {
  if (sayIfLocked(EquipFunction::smelting)) return;
  use.leave();
  EquipManager::openSmelting(use.back);
}

// The pieces of older fashions are known by their item type: their UseParam1 is no number of a screen.
bool makesFashion(const ItemRow& item) { return item.ItemType == ItemType::fashionFragment; }
void makeFashion(const Use& use) {
  constexpr int64_t fashions = 54;
  if (sayIfLocked(fashions)) return;
  use.leave();
  EquipScreens::openCareerPage(EquipScreens::fashionPage, true, use.back);
}

void dressUp(const Use& use, int64_t tab) {
  constexpr std::string_view open = "DressManager.OpenDressChildPanel";
  // The function is looked up by name, and if there is none the jump is refused before the present
  // screen is left.
  if (!findFunction(open)) return refuseJump(str("按功能开放跳转未定义：", open));
  use.leave();
  callFeature(open, {tab, asValue(use.back), use.item.UseParam2, use.isQuick});
}
void dress(const Use& use) {
  constexpr int64_t functions[] = {208, 209, 221, 222};
  const int64_t tab = use.place(0);
  // Tabs count from 1, so tab 3 checks functions[2], which is 221. The range test must come first,
  // as it guards the index; a tab outside 1 to 4 does nothing.
  if (tab >= 1 && tab <= std::ssize(functions) && !sayIfLocked(functions[tab - 1])) dressUp(use, tab);
}

bool hasPage(const Use& use) { return use.hasPlace(0); }
bool hasRecipe(const Use& use) { return use.hasPlace(3); }
bool isSmelted(const Use& use) { return use.item.ItemType == ItemType::usable; }

// A function of 0 leaves the lock check to the opener: smelt() makes it itself, and in dress() it
// depends on the tab.
const UsedHere ways[]{
    {6, EquipFunction::strengthening, hasPage, workOnEquipment},
    {7, SynthesisManager::gate.functionId, hasRecipe, synthesize},
    {8, 0, isSmelted, smelt},
    {9, 0, hasPage, dress},
};
// Searches the ways that other features have registered too, and takes the first that fits; null
// if none does.
const UsedHere* wayOf(const Use& use) {
  for (const UsedHere* way : UsedHere::all())
    if (way->number == use.item.UseParam1 && way->takes(use)) return way;
  return nullptr;
}

// A UseParam1 of 100123 means jump 123. The comparison is strict, so 100000 itself is no jump.
constexpr int64_t firstJump = 100000, bubbleItem = 1505031;

}  // namespace

bool Use::isUsableOfType(int64_t type) const {
  return item.ItemType == ItemType::usable && item.DetailedType == type;
}
void Use::jump(int64_t jumpId, int64_t extra) const { UIJumpManager::jumpTo(jumpId, {leave, back}, extra); }

bool tellIfLocked(int64_t functionId) {
  if (isLocked(functionId)) GuideManager::showWhyLocked(functionId);
  return isLocked(functionId);
}

bool leadsSomewhere(int64_t itemId) {
  const ItemRow& item = ItemData.Get(itemId).orEmpty();
  return (item.UseType == 0 || item.UseType == useOfPieces) &&
         (itemId == bubbleItem || makesFashion(item) || item.UseParam1 > firstJump || wayOf({item}));
}

void jumpFor(int64_t itemId, const WayBack& way, bool isQuickUse) {
  const Use use{ItemData.Get(itemId).orEmpty(), way.leave, way.back, isQuickUse};
  const int64_t where = use.item.UseParam1;
  if (itemId == bubbleItem) return dressUp(use, 3);
  if (makesFashion(use.item)) return makeFashion(use);
  if (where > firstJump) return use.jump(where - firstJump);
  auto here = wayOf(use);
  // Reached for items that leadsSomewhere() would deny, as it isn't asked here. Nothing is opened
  // or left then.
  if (!here) {
    print(str("此物品没有定义跳转：", itemId));
    return print(str("没有定义跳转类型：", where));
  }
  if (!here->functionId || !sayIfLocked(here->functionId)) here->open(use);
}

}  // namespace UseItemJump

MODULE("manager/UseItemJump", UseItemJump, knownAs("CfgidJump", jumpFor))

}  // namespace layer
