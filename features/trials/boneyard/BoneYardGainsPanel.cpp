/*
 * Lists what the run has yielded as one sequence of items, coins and equipment. awake() registers
 * the handler and then asks the server; the reply fills got_ and redraws, so the list is empty
 * until then. draw() uses Got::equipment to choose between ordinary item cells and a cell that
 * opens the equipment preview.
 */
#include "features/trials/boneyard/BoneYardManager.h"
#include "host/Items.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/player/Currencies.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace BoneYardManager;

namespace {

// What the run has given so far.
class GainsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&GainsPanel::Close)},
        {"Text_Title", label("已获得奖励")},
        {"Got", rows([this] { return std::ssize(got_); }, &GainsPanel::draw)},
    };
  }
  void awake() override {
    on(&GainsPanel::GS2U_BoneYardShowAwardGetedRet);
    send(msg::U2GS_BoneYardShowAwardGeted{});
  }

  struct Got {
    ItemCellData cell;
    int64_t equipment = 0;  // the id of a piece of equipment, which has tips of its own; 0 for all else
  };

  void GS2U_BoneYardShowAwardGetedRet(const msg::GS2U_BoneYardShowAwardGetedRet& reply) {
    got_.clear();
    for (const auto& item : reply.m_items)
      got_.push_back({{.m_itemId = item.m_item_id, .m_itemNum = item.m_count, .m_bind = item.m_bind}});
    // Sorts from high to low by type, quality and id, but the detailed type is negated and so
    // rises: within one type, 1 comes before 3, as -1 is greater than -3. This has to run before
    // the coins and equipment are added, which follow the items in the server's order.
    std::ranges::sort(got_, std::greater(), [](const Got& got) {
      const int64_t id = got.cell.m_itemId;
      return std::tuple(
          ScriptCallHost::GetItemType(id), -ScriptCallHost::GetItemDetailedType(id),
          ScriptCallHost::GetItemPinzhi(id), id);
    });
    for (const auto& coin : reply.m_coins)
      got_.push_back(
          {{.m_itemId = CurrencyType::asItem(coin.m_type),
            .m_itemNum = coin.m_amount,
            .m_bind = coin.m_bind}});
    for (const auto& piece : reply.m_eqs)
      got_.push_back(
          {{.m_itemId = piece.m_item_id,
            .m_itemNum = piece.m_count,
            .m_bind = piece.m_bind,
            .quality = piece.m_character,
            .m_star = piece.m_star},
           piece.m_cfg_id});
    redraw();
  }

  void draw(Node row, int64_t index) {
    const Got& got = got_[index];
    Node icon = row.child("Icon");
    if (got.equipment) {
      // Takes copies, since a new reply would refill got_ while the button still stands. Quality
      // and star are optional in a cell, but the handler sets both for equipment.
      auto preview = [id = got.equipment, quality = *got.cell.quality, star = *got.cell.m_star] {
        Tips::showEquipPreview(id, quality, star);
      };
      clearCells(icon);
      ItemDisplay::showItem(icon, got.cell).frame.onPress(preview);
    } else {
      showItemCells(icon, {got.cell});
    }
    row.child("Name").setText(
        ItemDisplay::itemName(got.equipment ? got.equipment : got.cell.m_itemId, got.cell.quality));
  }

  List<Got> got_;
};

}  // namespace

SCREEN(BoneYardManager::BoneYardGainsPanel, GainsPanel)

}  // namespace layer
