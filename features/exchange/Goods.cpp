/*
 * Looks up what an item may cost on the market, and turns goods into texts and cells. Ordinary
 * items take their price from ItemData; equipment takes it from EquipTradeData, where quality and
 * star select the column. A press on a cell opens the tips first and then adds the attributes of
 * the single piece, either from the goods at hand or from a reply of the server. The offer asked
 * for last is kept in viewed, so that a late reply can't fill the tips of something else.
 */
#include "features/exchange/Goods.h"

#include "config/ItemType.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/recordText.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/SpiritGear.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/cells/Markup.h"
#include "shared/player/Currencies.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

namespace MarketManager {

bool isEquipment(int64_t itemId) { return ScriptCallHost::GetItemType(itemId) == ItemType::equipment; }

// A row holds currency, usual, least and most, in this order: {3, 100, 80, 200} is a usual price
// of 100 in currency 3. A shorter row gives a usual price of 0, which tradablePrice() turns into
// nothing.
Price Price::of(const List<int64_t>& row) {
  if (row.size() < 4) return {.usual = 0, .least = 0, .most = 0};
  return {row[0], row[1], row[2], row[3]};
}
namespace {
std::optional<Price> tradablePrice(const List<int64_t>& row) {  // a usual price of 0: it isn't traded
  const Price price = Price::of(row);
  if (price.usual <= 0) return {};
  return price;
}
}  // namespace
std::optional<Price> priceOf(int64_t itemId) {
  // An unknown id gives an empty row and so no price. Of several price rows, the first counts.
  const auto& prices = ItemData.Get(itemId).orEmpty().PriceType;
  if (prices.empty()) return {};
  return tradablePrice(prices[0]);
}
std::optional<Price> priceOf(int64_t itemId, int64_t quality, int64_t star) {
  const auto& row = EquipTradeData.Get(itemId).orEmpty();
  const int64_t place = placeInTrade(row, quality, star);
  // ChaStar and PriceType are parallel columns: if the pair is third in ChaStar, place is 2 and
  // PriceType[2] is its price. The upper check covers a PriceType shorter than ChaStar.
  if (place < 0 || place >= row.PriceType.size()) return {};
  return tradablePrice(row.PriceType[place]);
}
int64_t placeInTrade(const EquipTradeRow& row, int64_t quality, int64_t star) {
  const auto is = [=](const List<int64_t>& pair) {
    return pair.size() >= 2 && pair[0] == quality && pair[1] == star;
  };
  const auto found = std::ranges::find_if(row.ChaStar, is);
  return found == row.ChaStar.end() ? -1 : found - row.ChaStar.begin();
}
bool hasPrice(const ItemRow& item) {
  if (item.ItemType != ItemType::equipment) return priceOf(item.ID).has_value();
  const auto row = EquipTradeData.Get(item.ID);
  // One tradable column is enough here, so a given quality and star may still have no price.
  return row && std::ranges::any_of(
                    row->PriceType, [](const auto& price) { return tradablePrice(price).has_value(); });
}

// The result is markup, so it has to be set as an in-line text to show the icon.
std::string priceText(int64_t amount, int64_t currency) {
  return str("<Item size=28 style=1 cfgid=", CurrencyType::asItem(currency), ">", amount);
}
// A tax of 250, in 1/10000, becomes 2.5.
std::string percentText(int64_t tax) { return CommonUI::shortAmount(double(tax) / 100); }
std::string nameOf(int64_t itemId, int64_t quality) {
  if (!isEquipment(itemId)) return ItemDisplay::itemName(itemId);
  return Markup::inColourOf(quality, ScriptCallHost::GetItemName(itemId), false, true);
}
std::string orderText(int64_t itemId) {
  const int64_t type = ScriptCallHost::GetItemType(itemId), order = ScriptCallHost::GetItemOrder(itemId);
  // Equipment and star souls show their order even if it is 0. An ornament with order 0 counts as
  // having none.
  const bool has =
      type == ItemType::equipment || type == ItemType::starSoul || (type == ItemType::ornament && order);
  return has ? phrase("Wing_text5", order) : phrase("SKILL_NONE");
}

ItemCellData cellOf(int64_t itemId, int64_t count, int64_t quality, int64_t star, int64_t score) {
  const int64_t type = ScriptCallHost::GetItemType(itemId);
  ItemCellData cell{.m_itemId = itemId};
  // Equipment leaves here without a count, and a score of 0 is left unset. The other kinds below
  // ignore quality, star and score.
  if (type == ItemType::equipment) {
    cell.quality = quality;
    cell.m_star = star;
    if (score) cell.m_score = score;
    return cell;
  }
  // These kinds, like companion equipment, get no count in their cell. A caller that needs the
  // number must set m_itemNum itself, as MarketListPage::buy() does.
  constexpr int64_t single[] = {ItemType::lordRing, ItemType::holyEquipment, ItemType::oldEquipment};
  if (!contains(single, type) && !ItemDisplay::isCompanionEquipment(itemId)) cell.m_itemNum = count;
  return cell;
}

namespace {

// The record of the single piece, written as in a link of the chat: its feature can read that. Empty: all
// items of this id are alike.
std::string recordOf(const msg::MarketGoods& goods) {
  // The piece is passed by value: the item id is written into a copy, and the goods stay
  // unchanged.
  const auto line = [id = goods.m_id](const Shape& shape, msg::LinePiece piece) {
    piece.m_cfg_id = id;
    return normalizedText(shape, &piece);
  };
  switch (ScriptCallHost::GetItemType(goods.m_id)) {
    case ItemType::equipment: return normalizedText(msg::EquipPiece::shape, &goods.m_eq1);
    case ItemType::petEquipment:
    case ItemType::mountEquipment:
    case ItemType::wingEquipment: {
      // Just the item id and the random properties come from the goods. The uid and the amount are
      // fixed at 1.
      const msg::GearPiece piece{
          .m_uid = 1, .m_cfg_id = goods.m_id, .m_amount = 1, .m_rand_props = goods.m_eq2.m_rand_props};
      return normalizedText(msg::GearLinkShape, &piece);
    }
    case ItemType::ornament: return line(msg::OrnamentEntryShape, goods.m_eq4);
    case ItemType::starSoul: return line(msg::StarSoulEntryShape, goods.m_eq5);
    case ItemType::darkFlame: return line(msg::DarkFlameEquipRecordShape, goods.m_eq8);
    case ItemType::dragonFire: {
      auto piece = goods.m_eq10;
      piece.m_cfg_id = goods.m_id;
      return normalizedText(msg::DragonFireEquipRecord::shape, &piece);
    }
    default: return {};
  }
}
void tellPiece(const msg::MarketGoods& goods) {  // in its tips, if they are open
  const std::string record = recordOf(goods);
  if (!record.empty()) Tips::showLinked(goods.m_id, str("return ", record));
}

AccountState<int64_t> viewed;  // the offer whose piece was asked for last
void GS2U_ViewConsignment(const msg::GS2U_ViewConsignment& reply) {
  // The reply names the offer in m_index, which must equal the m_id that was sent. After a press
  // on another cell it no longer matches and is ignored.
  if (reply.m_info.m_index == *viewed) tellPiece(reply.m_info);
}
const Handlers handlers{GS2U_ViewConsignment};

}  // namespace

void showGoods(Node icon, const msg::MarketGoods& goods, const WayBack& way) {
  clearCells(icon);
  // The press handler holds copies of the goods and the way back, so it still works after the list
  // it came from has been replaced.
  ItemDisplay::showItem(icon, cellOf(goods)).frame.onPress([=] {
    Tips::showTips(cellOf(goods), way);
    *viewed = 0;  // what still comes of an offer isn't meant for these tips
    tellPiece(goods);
  });
}
void showGoods(Node icon, const msg::MarketEntry& offer, const WayBack& way) {
  clearCells(icon);
  ItemDisplay::showItem(icon, cellOf(offer)).frame.onPress([=] {
    Tips::showTips(cellOf(offer), way);
    *viewed = offer.m_id;
    // The offer must be in viewed before this is sent, or its reply would be ignored. Items
    // without a record cause no request.
    if (Tips::hasRecord(offer.m_itemid)) send(msg::U2GS_ViewConsignment{offer.m_id});
  });
}

}  // namespace MarketManager
}  // namespace layer
