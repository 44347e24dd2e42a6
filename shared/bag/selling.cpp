/*
 * Decides what may be sold, asks before precious items go, and sends the sale to the server.
 * Single stacks go through sell(), several at once through a shared screen that is given the same
 * tests and the same request. Both use one day tag for the question about precious items.
 */
#include "shared/bag/selling.h"

#include "core/callFeature.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/artifacts/ArtifactManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/OlderFashions.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/BreakDown.h"

namespace layer {

using ScriptCallHost::phrase;

namespace ItemBags {
namespace {

constexpr std::string_view preciousDayTag = "SellItemPanel_Precious";

const Screen<BreakDown> SellItemPanel{
    .path = BreakDown::screen, .name = "SellItemPanel", .chain = 130, .layer = 2};

// The message names a single bag, taken from the first id, so the ids must all lie in the same
// bag. An empty selection sends nothing.
void requestSale(const List<int64_t>& ids) {
  if (!ids.empty()) layer::send(msg::U2GS_item_bag_sell{bagOf(ids[0]), ids});
}

}  // namespace

bool isInUse(int64_t id) {
  return OlderPieces::isWornByAnybody(id) || OlderPieces::isInSoulLink(id) || ArtifactManager::placeOf(id) ||
         OlderFashions::isWorn(id) || callFeature("DragonGodPanelManager.isWeaponWorn", {id}).truth();
}
// An item without a configuration row is never sellable, nor is one whose Operate is other than 0
// or 1.
bool isSellable(const BagItemRecord& stack) {
  auto item = ItemData.Get(stack.m_cfg_id);
  return item && (item->Operate == 0 || item->Operate == 1) && !isInUse(stack.m_id);
}
List<BagItemRecord> sellableItems(int64_t bag) {
  List<BagItemRecord> stacks = itemsIn(bag);
  erase_if(stacks, [](const BagItemRecord& stack) { return !isSellable(stack); });
  sortAsInBag(stacks);
  return stacks;
}

// Takes the higher of the item's configured quality and that of the piece itself: with 4 and 6
// against a SellWarning of 5 the player is asked, but not with 5 and 5.
bool isPrecious(int64_t id) {
  auto stack = findStack(id);
  if (!stack || hasRunOut(*stack)) return false;
  if (EquipManager::isEquip(id) && !EquipManager::pieceOf(id)) return true;  // its quality isn't known yet
  return std::max(ScriptCallHost::GetItemPinzhi(stack->m_cfg_id), EquipManager::qualityOf(id)) >
         ScriptCallHost::GetGlobalSetupParam("SellWarning");
}

void sell(int64_t id) {
  auto stack = findStack(id);
  if (!stack) return;
  if (!isPrecious(id)) return requestSale({id});
  // Compares both the amount and whether it can be sold: if 3 items have become 2 while the
  // question was open, the pair differs and the player's answer no longer counts.
  auto forSale = [id] {  // nothing is sold if the stack has changed by then, or somebody wears it
    const auto now = findStack(id);
    return std::pair(now ? now->m_amount : 0, now && isSellable(*now));
  };
  CommonNotice::confirmOnceADay(
      str(preciousDayTag), {.content = phrase("SellItemPanel_Warning"), .items = ItemDisplay::cell(*stack)},
      unlessChanged(forSale, [id] { requestSale({id}); }));
}

// The items are passed as a function, so the list can be built anew after itemsChanged. They all
// come from the default bag, as requestSale() needs.
void openSelling() {
  SellItemPanel.Open(
      {.items =
           [] {
             List<ItemCellData> cells;
             for (const auto& stack : sellableItems()) cells.push_back(ItemDisplay::cell(stack));
             return cells;
           },
       .changed = str(itemsChanged),
       .precious = [](const ItemCellData& item) { return isPrecious(item.m_id); },
       .warning = [](const ItemCellData&) { return phrase("SellItemPanel_Warning"); },
       .showsPrecious = true,
       .dayMark = str(preciousDayTag),
       .ask = requestSale,
       .titleKey = "SellItemPanel_Sell",
       .noneKey = "SellItemPanel_None"});
}

}  // namespace ItemBags
}  // namespace layer
