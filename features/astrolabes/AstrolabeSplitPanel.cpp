/*
 * Shows one piece as a list of what the player would hold after taking it apart, and sends the
 * request when they agree. Show stores the uid that the list, the request and the check of the
 * reply all work from, and the panel stays open until a successful reply to its own request
 * arrives or the player cancels.
 */
#include "features/astrolabes/AstrolabeManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace AstrolabeManager;

namespace {

// Asks whether a piece shall be taken apart, and shows what comes back.
class SplitPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", label("AutoExport1944")},
        {"Note", label("AstrolabeText84")},
        {"Items", copies(
                      "Item", [this] { return items(); }, &drawItem)},
        {"Btn_Sure", press(&SplitPanel::split)},
        {"Btn_Sure/Text", label("NewMiaoShuDesc07")},
        {"Btn_Cancel", press(&SplitPanel::Close)},
        {"Btn_Cancel/Text", label("NewMiaoShuDesc06")},
    };
  }
  void awake() override { on(&SplitPanel::GS2U_AEquipDismantleRet); }
  void GS2U_AEquipDismantleRet(const msg::GS2U_AEquipDismantleRet& reply) {
    // A failed request leaves the panel open, and so does a reply that belongs to a request for
    // another piece.
    if (succeeded(reply.m_err_code) && answersMine(&msg::U2GS_AEquipDismantle::m_aequip_id, uid_)) Close();
  }

  List<ItemCellData> items() const {
    // If the piece has gone, an empty one stands in, so drawing the list still works.
    const AstroPiece piece = pieces().find(uid_).orEmpty();
    List<ItemCellData> items{
        {.m_itemId = piece.m_cfg_id, .m_bind = piece.m_bind, .m_noWay = true}};  // not strengthened any more
    // The total experience counts here, not m_intensity_exp, which holds just the part gained
    // since the present level began.
    for (const ItemCellData& product : productsOf(piece.m_intensity_t_exp)) items.push_back(product);
    return items;
  }
  static void drawItem(Node row, const ItemCellData& item) {
    row.child("Name").setText(ItemDisplay::itemName(item.m_itemId));
    showItemCells(row.child("Icon"), {item});
  }
  void split() { send(msg::U2GS_AEquipDismantle{uid_}); }

  int64_t uid_ = 0;

 public:
  void Show(int64_t uid) {
    uid_ = uid;
    if (!ItemDisplay::isHolyEquip(pieces().find(uid).orEmpty().m_cfg_id)) Close();
  }
};

}  // namespace

SCREEN(AstrolabeManager::AstrolabeSplitPanel, SplitPanel)

}  // namespace layer
