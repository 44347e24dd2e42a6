/*
 * Finds out what an item stands for and uses that to show its model, value its growth or build an
 * equipment piece. growableOfItem is the common gate for kind, model and battle value: an unknown
 * id is logged and treated as nothing. Both model functions go through prepareModel first, and
 * then either hand over to the shower for that kind or create the model on a given screen.
 */
#include "shared/screens/CommonUI/ItemPreview.h"

#include "core/print.h"
#include "host/Items.h"
#include "schema/CommonUI.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Growth.h"

namespace layer::CommonUI {
namespace {

constexpr const ModelShower* showers[] = {&ShowMountModel,  &ShowWingsModel,     &ShowPetModel,
                                          &ShowDragonModel, &ShowGodWeaponModel, &showPatternModel};

bool itemExists(int64_t itemId) {
  bool there = ScriptCallHost::ExistItem(itemId);
  if (!there) printError(str("麻烦仔细点啦，传的ID找不到物品啦，赶快检查：", itemId));
  return there;
}

// What the item stands for. Pieces of it stand for it only if they can be used.
Growable::KindOfItem growableOfItem(int64_t itemId) {
  if (!itemExists(itemId)) return {Growable::nothing};
  auto grown = Growable::ofItem(itemId);
  if (grown.item.isPiece && !ScriptCallHost::GetItemUseType(itemId)) return {Growable::nothing};
  return grown;
}

// Fills in show.what; false for an item that has no model.
bool prepareModel(int64_t itemId, ModelToShow& show) {
  auto [kind, item] = growableOfItem(itemId);
  // A figure set for the item itself goes before the one of its kind; with neither there is no
  // model.
  auto figure = item.figure ? item.figure : kind.figure;
  if (!figure) return false;
  show.what.kind = *figure;
  // An item that is itself a figure is shown by its own id, any other by the subject in its use
  // parameters.
  show.what.configId = item.isFigure ? itemId : subjectOfItem(itemId);
  show.what.isActive = true;
  kind.previews(show.what);
  if (!show.what.configId) printError(str("模型id配置为空，检查道具配置：", itemId));
  // An id of 0 is logged and counts as having no model, so callers stop there.
  return show.what.configId != 0;
}

}  // namespace

int64_t whatItemStandsFor(int64_t itemId) {
  using namespace ItemStandsFor;
  const auto [kind, item] = growableOfItem(itemId);
  switch (kind.number) {
    case WhatGrows::Mount: return Mount;
    case WhatGrows::Wing: return Wing;
    case WhatGrows::Pet: return Pet;
    case WhatGrows::Holy: return Holy;
    // Integer division pairs the types: 32 and 33 give MainDragon, 34 and 35 give MainDragon + 1.
    case WhatGrows::Dragon: return MainDragon + (item.type - 32) / 2;  // 32 and 33, 34 and 35...
    case WhatGrows::Guardian: return item.detailedType == 40 ? GuardExp : GuardDef;
    case WhatGrows::Title: return Title;
    case WhatGrows::GodWeapon: return GodWeapon;
    default: return 0;
  }
}

int64_t subjectOfItem(int64_t itemId) {
  if (!itemExists(itemId)) return 0;
  int64_t second = ScriptCallHost::GetItemUseParam2(itemId);
  // The second use parameter goes first, and the first one serves only when the second is 0.
  return second ? second : ScriptCallHost::GetItemUseParam1(itemId);
}

bool showItemModel(int64_t itemId, int64_t layer, ModelToShow show) {
  if (!prepareModel(itemId, show)) return false;
  auto shower = std::ranges::find(showers, show.what.kind, &ModelShower::kind);
  // Kinds without a shower in the list fall back on showPatternModel.
  return (shower == std::end(showers) ? showPatternModel : **shower)(layer, show);
}

Node showItemModelOn(int64_t itemId, UIScene screen, ModelToShow show) {
  // Checked before the item is looked up; an empty node is returned without an origin or a model.
  if (!show.origin) {
    printError("OriginModelTrans is nil,Please check!");
    return {};
  }
  if (!prepareModel(itemId, show)) return {};
  show.what.ownPlace = true;
  return screen.createPattern(show.what, show.origin);
}

int64_t battleValueOfItem(int64_t itemId, bool highest) {
  const Growth* growth = growableOfItem(itemId).kind.growth;
  // Items whose kind has no growth are worth 0.
  return growth ? growth->valueOf(subjectOfItem(itemId), highest) : 0;
}

msg::EquipPiece newPiece(const ItemCellData& piece) {
  const int64_t id = piece.m_itemId, star = piece.m_star.value_or(0),
                quality = piece.quality.value_or(ScriptCallHost::GetItemPinzhi(id));
  msg::EquipPiece best{
      .m_cfg_id = id, .m_character = quality, .m_star = star, .m_bind = piece.m_bind.value_or(0)};
  auto row = EquipTradeData.Get(id);
  // An item without a trade row keeps just these basic fields and gets no properties.
  if (!row) return best;
  // The position of the pair of quality and star selects the column for all the attributes. If
  // ChaStar lists {4, 1} and {5, 2}, quality 5 with star 2 gives column 1. An unlisted pair takes
  // column 0.
  auto column = std::ranges::find(row->ChaStar, List<int64_t>{quality, star}) - row->ChaStar.begin();
  if (column == row->ChaStar.size()) column = 0;

  auto add = [column](const List<List<int64_t>>& attributes, List<msg::EquipProp>& properties) {
    if (column >= attributes.size() || attributes[column].size() < 2) return;  // it has none
    const auto& attribute = attributes[column];
    // An attribute number of 0 or less adds no property.
    if (attribute[0] > 0) properties.push_back({.m_index = attribute[0], .m_value = attribute[1]});
  };
  // The first three attributes become random properties; the fourth, and for dragon ornaments
  // AttributeD too, go to the separate beyond list.
  for (auto attribute : {&EquipTradeRow::Attribute1, &EquipTradeRow::Attribute2, &EquipTradeRow::Attribute3})
    add((*row).*attribute, best.m_rand_prop);
  add(row->Attribute4, best.m_beyond_prop);
  if (EquipManager::isDragonOrnament(id)) add(row->AttributeD, best.m_beyond_prop);
  return best;
}

}  // namespace layer::CommonUI
