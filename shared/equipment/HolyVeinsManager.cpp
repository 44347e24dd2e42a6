/*
 * Ties the worn and the loose veins to a shared screen, to tips, a main menu button and a jump. It
 * works through its constants, which hand their functions to those parts when they are built. Each
 * vein record is completed by the equipment line before its order or score is used, both for the
 * comparison behind the red point and for the tips.
 */
#include "schema/HolyVeinsManager.h"
#include "config/ItemType.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemUse.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/WornAndLoose.h"
#include "shared/growth/Growth/EquipLine.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/screens/PieceTips.h"
#include "shared/tips/Tips.h"
#include "shared/ways/JumpTarget.h"

// Holy veins: pieces that the synthesis makes and the market trades, worn in a bag of their own.
namespace layer::HolyVeinsManager {
namespace {

constexpr int64_t wornVeins = 39;
constexpr Gate gate{379};

const Screen<WornAndLoose> HolyVeinsPanel{
    .path = WornAndLoose::screen, .name = "HolyVeinsPanel", .chain = 110, .layer = 1};
const Screen<PieceTips> HolyVeinsTips{
    .path = PieceTips::screen, .name = "HolyVeinsTips", .chain = Chains::tipsScreens, .layer = 3};

const EquipLine line{ShengwenBaseData, ShengwenAttriData};

struct State {
  // The line completes each record with fillIn, so better() can compare veins by what the tables
  // say.
  Pieces<msg::LinePiece> veins{BagType::Veins, wornVeins, [](msg::LinePiece& vein) { line.fillIn(vein); }};
};
AccountState<State> state;

// Starts from the item id alone, so the tips also work for a vein that the player doesn't hold.
// fillIn() has to run before m_order and m_score are read. An item without a uid counts as not
// worn, and its bag isn't looked up.
PieceTips tipsOf(const ItemCellData& item) {
  msg::LinePiece piece{.m_cfg_id = item.m_itemId};
  line.fillIn(piece);
  PropertyList attributes;
  line.add(attributes, line.base(item.m_itemId), piece.m_order);
  return {
      .piece = {
          .cell = item,
          .facts =
              {EquipManager::orderText(piece.m_order),
               ScriptCallHost::phrase("EquipPanel_Score", piece.m_score)},
          .isWorn = item.m_id && ItemBags::bagOf(item.m_id) == wornVeins,
          .sections = {{.lines = Section::attributes(attributes)}}}};
}
const Tips::TipsOfItemType tips{ItemType::holyVein, HolyVeinsTips, tipsOf};

void openHolyVeins(Callback<> back = {}) {
  HolyVeinsPanel.Open(
      {.worn = wornVeins,
       .loose = BagType::Veins,
       .titleKey = "HolyVeinsPanel_Title",
       .back = std::move(back)});
}

// Red while better() finds a vein, with m_part telling which pieces compete for the same place.
const MainMenuEntry entry{
    {.name = "HolyVeinsBtn",
     .gate = gate,
     .red = [] { return !state->veins.better(&msg::LinePiece::m_part).empty(); },
     .press = [] { openHolyVeins(); },
     .textKey = "HolyVeinsPanel_Title"}};

// Uses the same gate as the menu button, so both open at the same time.
const JumpTarget jump{
    {gate.functionId}, [](const JumpRequest& to) { openHolyVeins(to.back); }, [] { return gate.isOpen(); }};

}  // namespace
}  // namespace layer::HolyVeinsManager
