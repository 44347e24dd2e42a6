#include "features/promotions/ActivityPage.h"

#include "core/notBuilt.h"

ItemCellData cellOf(const msg::ActivityItem& item) {
  return {.m_itemId = item.m_itemID, .m_itemNum = item.m_count, .m_bind = item.m_bind};
}
ItemCellData cellOf(const msg::ActivityEquip& piece) {
  return {
      .m_itemId = piece.m_cfg_id,
      .m_itemNum = piece.m_count,
      .m_bind = piece.m_bind,
      .m_character = piece.m_character,
      .m_star = piece.m_star};
}
ItemCellData currencyCell(int64_t type, int64_t count) {
  return {.m_itemId = type + 1000, .m_itemNum = count};
}
List<ItemCellData> cellsOf(const msg::ActivityEntry& entry) {
  List<ItemCellData> cells;
  for (const auto& item : entry.m_itemList) cells.push_back(cellOf(item));
  for (const auto& coin : entry.m_coin_List) cells.push_back(currencyCell(coin.m_type, coin.m_amount));
  for (const auto& piece : entry.m_eq_list) cells.push_back(cellOf(piece));
  return cells;
}

void ActivityPage::Show(int64_t id) { id_ = id; }
const PromotionCenterManager::Activity& ActivityPage::activity() const {
  static const PromotionCenterManager::Activity nothing;
  auto found = PromotionCenterManager::activity(id_);
  return found ? *found : nothing;
}
const PromotionCenterManager::Player& ActivityPage::player() const {
  return PromotionCenterManager::player(id_);
}
bool ActivityPage::isOver() const { return notBuilt(); }
WayBack ActivityPage::wayBack() { return PanelScript::wayBack(); }
Controls ActivityPage::controls() { return others(); }
void ActivityPage::enable() {}
void ActivityPage::lookAgain() {}
