/*
 * Shows the items gained by taking something apart and sends the request when the player agrees.
 * Only the stack's id is kept; the name, icon and gains are derived from the stack each time they
 * are drawn.
 */
#include "host/Equipment.h"
#include "schema/EquipMessage.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

// Shows what the player gets for taking a stack apart, and the button that does it.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"bgBox/Title", says([this] { return ItemDisplay::itemName(itemId()); })},
        {"bgBox/Icon", itemCells([this] { return List<ItemCellData>{{.m_itemId = itemId()}}; })},
        {"bgBox/GainsText", label("AutoExport2191")},
        {"bgBox/Gains", itemCells([this] {
           List<ItemCellData> gains;
           for (auto [item, count] : ScriptCallHost::GetItemDecoItems(itemId()))
             gains.push_back({.m_itemId = item, .m_itemNum = count});
           return gains;
         })},
        {"bgBox/Btn_Sure", press([this] {
           // The screen closes only if the message could be sent; otherwise it stays, and the
           // player can press again.
           if (send(msg::U2GS_ItemDecompose{id_})) Close();
         })},
        {"bgBox/Btn_Sure/Text", label("XItemDeco_TakeApart")},
        {"bgBox/Btn_Quit", press(&Panel::Close)},
        {"bgBox/Btn_Quit/Text", label("CANCEL")},
    };
  }
  // The stack can go while the screen is open, for instance after a sale, and then there is
  // nothing left to take apart.
  void awake() override {
    on(ItemBags::itemsChanged, [this] {
      if (!ItemBags::findStack(id_)) Close();
    });
  }
  // Falls back to an empty record if the stack has gone, so drawing doesn't depend on the stack
  // still being there.
  int64_t itemId() const { return ItemBags::findStack(id_).orEmpty().m_cfg_id; }

  int64_t id_ = 0;

 public:
  void Show(int64_t id) { id_ = id; }
};

}  // namespace

SCREEN(TakeApartPanel, Panel)

}  // namespace layer
