/*
 * Picks the tips for an item: those of the TipsOfItemType registered for it, else the ordinary
 * panel. reg() and regBig() hang them on a cell's press and take the way back from the screen
 * around the cell if the caller gives none. For a piece from a link or offer, showLinked() opens
 * the tips again with the full record, using the same choice of kind.
 */
#include "shared/tips/Tips.h"

#include "config/Chains.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/Page.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/screens/CommonUI/ItemPreview.h"
#include "shared/screens/PieceTips.h"
#include "shared/talismans/TalismanManager.h"

namespace layer::Tips {
namespace {
// If the player goes elsewhere from the tips, the screen with the cell closes, and opens when they come back.
// Screens beside a fight or the main menu stay open: no other screen opens below them.
WayBack screenWayBack(Node cell) {
  // Climbs to the nearest parent whose script is a Page; a cell outside of one gets an empty way.
  for (; cell; cell = cell.parent()) {
    const UIScene scene(cell.key());
    if (auto screen = dynamic_cast<Page*>(scene.script()))
      return scene.chain() > Chains::battleInfoScreens ? screen->wayBack() : WayBack();
  }
  return {};
}
WayBack givenOrScreenWay(const WayBack& way, Node cell) {
  return way.leave || way.back ? way : screenWayBack(cell);
}

// The first kind that fits wins; nullptr stands for the ordinary tips.
const TipsOfItemType* kindOf(int64_t itemId) {
  const int64_t type = ScriptCallHost::GetItemType(itemId);
  for (const TipsOfItemType* kind : TipsOfItemType::all())
    if (kind->itemType == type && (!kind->has || kind->has(itemId))) return kind;
  return nullptr;
}
}  // namespace

void showTips(const ItemCellData& given, const WayBack& way, const List<TipsButton>& buttons) {
  // A cell without an item id names a stack by m_id. If the bag doesn't hold it, the cell is used
  // as given.
  const auto stack = given.m_itemId ? nullptr : ItemBags::findStack(given.m_id);
  const ItemCellData item = stack ? ItemDisplay::cell(*stack) : given;
  const TipsOfItemType* kind = kindOf(item.m_itemId);
  if (!kind) {
    TipsContent shown{item, way, buttons};
    if (TalismanBaseData.Get(item.m_itemId))
      shown.buttons.push_back({ScriptCallHost::phrase("Talisman_Look"), [id = item.m_itemId, way] {
                                 way.leave();
                                 TalismanManager::openScreen(id, way.back);
                               }});
    return ItemTipsPanel.Open(shown);
  }
  PieceTips tips = kind->tell(item);
  tips.buttons = buttons;
  kind->screen.Open(tips);
}
void reg(Node cell, const ItemCellData& item, const WayBack& way) {
  // The screen is looked up at the press, so a cell may be registered before it has its place on
  // one.
  cell.onPress([=] { showTips(item, givenOrScreenWay(way, cell)); });
}
void regBig(Node cell, const ItemCellData& item, const WayBack& way) {
  cell.onPress([=] { BigItemTipsPanel.Open({item, givenOrScreenWay(way, cell)}); });
}

bool hasRecord(int64_t itemId) {
  const TipsOfItemType* kind = kindOf(itemId);
  return kind && kind->read;
}
void showLinked(int64_t itemId, std::string_view record) {
  const TipsOfItemType* kind = kindOf(itemId);
  // The player may have closed the tips before the record came; they must not pop up again.
  if (!kind || !kind->read || !kind->screen.isOpen()) return;
  // The record may hold the piece and its place: "{1},{2}" is cut at index 2 into "{1}" and
  // "return {2}".
  const size_t end = record.find("},{");
  const PieceTips tips = end == record.npos
                             ? kind->read(record, {})
                             : kind->read(record.substr(0, end + 1), str("return ", record.substr(end + 2)));
  if (tips.piece.cell.m_itemId == itemId) kind->screen.Open(tips);
}

void showEquipPreview(int64_t itemId, int64_t quality, int64_t star) {
  PieceTips tips =
      EquipManager::tipsOf(CommonUI::newPiece({.m_itemId = itemId, .quality = quality, .m_star = star}));
  // Nobody has this piece, so it shows alone and not beside the worn one.
  tips.worn.reset();
  EquipManager::EquipTips.Open(tips);
}
void showBesideWorn(const msg::EquipPiece& piece) {
  EquipManager::EquipTips.Open(EquipManager::tipsOf(piece));
}
void closeEquipTips() { EquipManager::EquipTips.Close(); }

}  // namespace layer::Tips
