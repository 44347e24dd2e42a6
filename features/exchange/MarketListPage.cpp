/*
 * Shows the market in three views that share one list: offers for sale, requests of players, and
 * items that can be requested. askForEntries() empties the list, builds a query from category,
 * filters, sorting and words, and keeps it in asked_. The third view is filled on the spot, while
 * the other two wait for the server. Replies are checked against asked_ and against the number of
 * entries held, since the list grows page by page: drawing the loading row at its end asks for the
 * next page.
 */
#include "features/exchange/MarketListPage.h"

#include <map>

#include "config/ItemType.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/SacredEquipManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/scrollToFirst.h"

namespace layer {

using ScriptCallHost::phrase;

namespace MarketManager {
Controls MarketListPage::controls() {
  auto sells = [this] { return view_ == offers; };
  // True for both the requests and the requestable items, which share the columns for order and
  // action.
  auto isRequest = [this] { return view_ != offers; };
  Controls controls{
      {"Categories", copies("Category", categories, &MarketListPage::drawCategory)},
      {"Category", hidden()},
      {"Head/Name", label("Bank_Desc1")},
      {"Head/Order", showsWhile(isRequest), label("Bank_Desc3")},
      {"Head/Quality", showsWhile([this] { return view_ == requestable; }), label("Bank_Desc2")},
      {"Head/Action", showsWhile(isRequest), label("TradeBase_Desc5")},
      {"Head/UnitPrice", showsWhile(sells), label("Bank_Desc4")},
      {"UnitPrice", showsWhile(sells),
       chooses([this](int64_t option) { sort(unitPriceOrder_, totalPriceOrder_, "TotalPrice", option); })},
      {"Head/TotalPrice", showsWhile([this] { return view_ != requestable; }), label("Bank_Desc5")},
      {"TotalPrice", showsWhile([this] { return view_ != requestable; }),
       chooses([this](int64_t option) { sort(totalPriceOrder_, unitPriceOrder_, "UnitPrice", option); })},
      {"Head/Kind", showsWhile(sells), label("TradeBase_Desc6")},
      {"Kind", showsWhile(sells), chooses([this](int64_t option) {
         kind_ = option;
         askForEntries();
       })},
      {"Words", typed()},
      {"Btn_Search", press([this] {
         if (child("Words").text().empty()) say("无效搜索，请输入内容后再试！");
         else askForEntries();
       })},
      {"Btn_Search/Text", label("BoursePanel_Search")},
      {"Hint", showsWhile([this] { return view_ == requestable; }), label("TradeBase_Desc43")},
      {"noText", showsWhile([this] {
         // Requestable items are known at once. The other views wait for an answer first, so the
         // text doesn't appear while the list is still on its way.
         return view_ == requestable ? wanted_.empty() : isAnswered_ && entries_.empty();
       }),
       says([this] { return phrase(view_ == requests ? "BoursePanel_NoRequest" : "BoursePanel_Nothing"); })},
      {"List", rows(
                   [this] {
                     // One row more than the entries held, as long as the server has more: 20 held
                     // of 45 give 21 rows. The extra one shows the loading text and triggers the
                     // next request.
                     const int64_t held = entries_.size();
                     return view_ == requestable ? wanted_.size() : held + int64_t{held < total_};
                   },
                   &MarketListPage::drawRow)},
  };
  // The index is captured by value, so each list stays tied to its own filter after the loop has
  // ended.
  for (size_t i = 0; i < filters.size(); ++i) {
    const std::string path = str("Filters/", filters[i].name);
    controls.emplace_back(path, chooses([this, i](int64_t option) { chooseFilter(i, option); }));
    controls.emplace_back(path + "/Caption", says([this, i] { return captionOf(i); }));
  }
  return controls;
}

void MarketListPage::awake() {
  // The positions matter: query() sends 1 and 2 as 0 and 1, and treats 0 as unsorted.
  const std::vector<std::string> sorts{
      phrase("BoursePanel_Unsorted"), phrase("BoursePanel_Sorted1"), phrase("BoursePanel_Sorted2")};
  child("UnitPrice").setOptions(sorts);
  child("TotalPrice").setOptions(sorts);
  child("UnitPrice").setChoice(unitPriceOrder_);
  // The position of the chosen kind is sent unchanged as m_buyType, so these options must keep
  // their order.
  child("Kind").setOptions(
      {phrase("BoursePanel_Kind0"), phrase("BoursePanel_Kind1"), phrase("BoursePanel_Kind2")});
  on(&MarketListPage::GS2U_ConsignmentRet);
}
// A change of the market list starts the query afresh, which also scrolls back to the top.
void MarketListPage::enable() { on(marketListChanged, &MarketListPage::askForEntries); }

// Just notes the category. The entries are asked for in open(), which also scrolls the categories
// to it, once.
void MarketListPage::lookAt(Category category) {
  category_ = category;
  mustScroll_ = true;
}
void MarketListPage::open(View view) {
  view_ = view;
  askForEntries();
  if (std::exchange(mustScroll_, false))
    scrollToFirst(
        child("Categories"), categories(), [this](Category category) { return category == category_; });
}
void MarketListPage::clearEntries() {
  entries_.clear();
  wanted_.clear();
  total_ = 0;
  // While this is false, askForMore() does nothing and the text for an empty list stays hidden.
  isAnswered_ = false;
}
void MarketListPage::choose(Category category) {
  if (category == category_) return;
  category_ = category;
  // Must come before the query: options_ holds positions in the columns of a category, and an old
  // position would pick a wrong value, or none, in the new one.
  renewFilters();
  askForEntries();
}

// Filters

void MarketListPage::renewFilters() {
  child("Words").setText("");
  const ItemTradeRow& row = rowOf(category_);
  for (size_t i = 0; i < filters.size(); ++i) {
    const auto options = optionsOf(row, filters[i]);
    const Node list = child(str("Filters/", filters[i].name));
    // The choice is reset, but chosen_ is kept. That is how remembered() can bring a value back in
    // another category.
    options_[i] = 0;
    list.setActive(!options.empty());
    list.setOptions(options);
    if (options.empty()) continue;
    list.setChoice(0);
    // The first number of a column isn't a value to filter by but the place of the list among its
    // siblings. The values begin at 1, in step with the options.
    list.setSiblingIndex((row.*filters[i].values)[0][0]);
  }
}
void MarketListPage::chooseFilter(size_t filter, int64_t option) {
  options_[filter] = option;
  // Option 0 has no value in the column, since slot 0 holds the place of the list. It sends no
  // request and leaves the remembered value as it is.
  if (!option) return redraw();
  chosen_[filter] = (rowOf(category_).*filters[filter].values)[0][option];
  askForEntries();
}

// Among offers of equipment, a filter without a choice keeps the value that the player chose last, also in
// another category. The filter for careers begins with the player's own.
std::optional<int64_t> MarketListPage::remembered(size_t filter) const {
  constexpr int64_t ofPieces = 1, lastPart = 3;
  const bool isEquipment =
      view_ == offers && category_.top == ofPieces && 1 <= category_.sub && category_.sub <= lastPart;
  if (!isEquipment || !filters[filter].isRemembered) return {};
  const auto& values = rowOf(category_).*filters[filter].values;
  const auto& chosen = chosen_[filter];  // this category may not have that value
  // The search skips slot 0, which is no filter value. If this category lacks the remembered
  // value, the career filter falls back to the player's career and the others to nothing.
  if (chosen && !values.empty() &&
      std::find(values[0].begin() + 1, values[0].end(), *chosen) != values[0].end())
    return chosen;
  if (filters[filter].field == &msg::U2GS_GetConsignmentInfo::m_detailedType3Find)
    return PlayerInfo::me().career;
  return {};
}
std::string MarketListPage::captionOf(size_t filter) const {
  const auto options = optionsOf(rowOf(category_), filters[filter]);
  if (options.empty()) return {};
  int64_t option = options_[filter];
  // A choice made in this category wins. Otherwise the caption shows the option that belongs to
  // the remembered value, so that it agrees with what query() sends.
  if (const auto value = remembered(filter); value && !option) {
    const auto& values = (rowOf(category_).*filters[filter].values)[0];
    const auto found = std::find(values.begin() + 1, values.end(), *value);
    if (found != values.end()) option = found - values.begin();
  }
  // An option beyond the texts shows the first one.
  return option < std::ssize(options) ? options[static_cast<size_t>(option)] : options[0];
}

// The list is sorted by one of the two prices: choosing one resets the other.
void MarketListPage::sort(int64_t& order, int64_t& otherOrder, std::string_view otherList, int64_t option) {
  // Stops if nothing changed or sorting was switched off. If setChoice(0) below runs the callback
  // of the other list, that call ends here too, because its order is already 0, and no second
  // request goes out.
  if (std::exchange(order, option) == option || !option) return;
  otherOrder = 0;
  child(otherList).setChoice(0);
  askForEntries();
}

// The list

msg::U2GS_GetConsignmentInfo MarketListPage::query() const {
  constexpr int64_t unsorted = 2;
  // The filter fields begin as any, so one that the loop doesn't set places no limit. In the
  // sorting, order 1 is sent as 0, order 2 as 1, and order 0 as 2, unsorted.
  msg::U2GS_GetConsignmentInfo query{
      .m_isRequest = view_ == requests,
      .m_part1 = category_.top,
      .m_part2 = category_.sub,
      .m_useTypeFind = any,
      .m_useParam1Find = any,
      .m_useParam2Find = any,
      .m_useParam3Find = any,
      .m_useParam4Find = any,
      .m_price = unitPriceOrder_ ? unitPriceOrder_ - 1 : unsorted,
      .m_totalPrice = totalPriceOrder_ ? totalPriceOrder_ - 1 : unsorted,
      .m_buyType = kind_,
      .m_numPerPage = perPage};
  for (size_t i = 0; i < filters.size(); ++i) {
    const int64_t option = options_[i];
    const int64_t value = option ? (rowOf(category_).*filters[i].values)[0][option] : any;
    // An option chosen in this category is also in chosen_, so the remembered value agrees with
    // it. The difference shows with option 0, where a remembered value takes the place of any.
    query.*filters[i].field = remembered(i).value_or(value);
  }
  return query;
}
void MarketListPage::askForEntries() {
  const std::string words = child("Words").text();
  clearEntries();
  // This copy is what replies are compared with, so the ids found for the words must be added to
  // it before it is sent.
  asked_ = query();
  if (view_ == requestable) {
    // Built here without a message to the server, so isAnswered_ stays false in this view.
    wanted_ = MarketManager::requestable(asked_, words);
  } else {
    if (!words.empty()) asked_.m_filters = itemsNamed(words);
    // No item has such a name. An empty list of ids would ask for all:
    // the id 0, which no item has, finds none.
    if (!words.empty() && asked_.m_filters.empty()) asked_.m_filters = {0};
    send(asked_);
  }
  redraw();
  child("List").scrollTo(0);
}

void MarketListPage::GS2U_ConsignmentRet(const msg::GS2U_ConsignmentRet& reply) {
  // Drops the answer to an earlier query, for example one sent before the category changed. If the
  // query isn't known, the position of the page decides below.
  if (const auto query = asked<msg::U2GS_GetConsignmentInfo>(); query && *query != asked_) return;
  const int64_t first = reply.m_items.empty() ? 0 : reply.m_items[0].m_index;
  // Positions count from 1. A page from the beginning, or a reply without a total, starts the list
  // anew. Otherwise the page must continue it: with 40 entries held in pages of 20, the next has
  // to begin at 41.
  if (reply.m_len < 1 || (0 < first && first < perPage)) entries_.clear();
  else if (first != entries_.size() + 1 && first) return;  // this page belongs to an earlier list
  for (const auto& entry : reply.m_items) entries_.push_back(entry);
  // The loading row asks by the number of entries held, so they are kept in the order of their
  // positions.
  std::ranges::stable_sort(entries_, {}, &msg::MarketEntry::m_index);
  // An empty page ends the list: the total becomes the number held, and the loading row
  // disappears.
  total_ = reply.m_items.empty() ? entries_.size() : reply.m_len;
  isAnswered_ = true;
  redraw();
}
void MarketListPage::askForMore() {
  // This is called whenever the loading row is drawn, so a redraw during a pending request must
  // not send another one.
  if (!isAnswered_ || message::awaitsReply(msg::GS2U_ConsignmentRet::id)) return;
  send(msg::U2GS_GetConsignmentNextInfo{.m_numPerPage = perPage, .m_index = entries_.size() + 1});
}

// Rows

void MarketListPage::drawCategory(Node row, Category category) {
  // A sub of 0 marks the heading of a group of categories.
  row.child("Top").setActive(!category.sub);
  row.setText(phrase(rowOf(category).LabelName));
  row.child("Chosen").setActive(category == category_);
  row.onPress(whileHere([this, category] { choose(category); }));
}
// The contents of a row on the screen. Parts without a text here are hidden.
struct MarketListPage::Row {
  std::optional<ItemCellData> item = {};
  std::map<std::string_view, std::string> texts = {};  // by the names of the parts that show them
  std::string_view button = {}, key = {};              // the name of its button, and the key of its text
  Callback<> press = {};
};
void MarketListPage::drawRow(Node node, int64_t index) {
  // The row after the last entry is the loading row. Requestable items come complete and have
  // none.
  const bool isMore = view_ != requestable && index >= entries_.size();
  node.child("Loading").setActive(isMore);
  node.child("Loading").setText(isMore ? phrase("BoursePanel_Loading") : "");
  Row row;
  if (!isMore)
    guarded([&] {
      row = view_ == requestable ? requestableRow(wanted_[index])
            : view_ == offers    ? offerRow(entries_[index])
                                 : requestRow(entries_[index]);
      row.texts["Name"] = nameOf(row.item->m_itemId, row.item->quality.value_or(0));
    });
  const Node icon = node.child("Icon");
  icon.setActive(row.item.has_value());
  // Offers use showGoods(), whose press can ask the server for the attributes of the piece. The
  // other views have no single piece to ask about.
  if (row.item && view_ == offers) showGoods(icon, entries_[index], wayBack());
  else showItemCells(icon, row.item ? List<ItemCellData>{*row.item} : List<ItemCellData>(), wayBack());
  // Each part is either filled or hidden on every draw, so nothing of the node's earlier contents
  // remains visible.
  for (auto part : {"Name", "Score", "Price", "Total", "Order", "Quality", "Own"}) {
    const auto text = row.texts.find(part);
    node.child(part).setActive(text != row.texts.end());
    if (text != row.texts.end()) node.child(part).setInLineText(text->second);
  }
  for (auto button : {"Btn_Buy", "Btn_Password", "Btn_Sell", "Btn_Cancel", "Btn_Request"})
    node.child(button).setActive(button == row.button);
  if (!row.button.empty()) {
    node.child(row.button).setText(phrase(row.key));
    node.child(row.button).onPress(row.press);
  }
  // Drawing the loading row is what fetches the next page, so pages are loaded as the player
  // reaches the end.
  if (isMore) askForMore();
}

static int64_t scoreOf(const msg::MarketEntry& entry) {
  const bool isOld = ScriptCallHost::GetItemType(entry.m_itemid) == ItemType::oldEquipment;
  // Old equipment listed without a score gets the one that belongs to its item id. Kinds other
  // than this and equipment yield 0, and offerRow() then leaves the score out.
  if (isOld && !entry.m_score) return SacredEquipManager::pieceScore(entry.m_itemid);
  return isOld || isEquipment(entry.m_itemid) ? entry.m_score : 0;
}
MarketListPage::Row MarketListPage::offerRow(const msg::MarketEntry& entry) {
  Row row{
      .item = cellOf(entry),
      .texts = {
          {"Price", priceText(entry.m_price, entry.m_currency_type)},
          {"Total", priceText(math::product(entry.m_price, entry.m_num), entry.m_currency_type)}}};
  if (const int64_t score = scoreOf(entry)) row.texts["Score"] = phrase("AutoExport153", score);
  if (entry.m_isSelf) row.texts["Own"] = phrase("TradeBase_Desc7");
  constexpr int64_t open = 1;
  const bool isOpen = entry.m_buyType == open;
  row.button = isOpen ? "Btn_Buy" : "Btn_Password";
  row.key = isOpen ? "TradeBase_Desc8" : "TradeBase_Desc9";
  // The entry is copied into the handlers, because entries_ may have been cleared or refilled
  // before the press or the password comes.
  row.press = whileHere([this, entry, isOpen] {
    if (isOpen) return buy(entry, "");
    if (!mayUsePasswordsOrSays()) return;
    MarketPasswordPanel.Open({PasswordAsked::buyer, whileHere([this, entry](const std::string& password) {
                                buy(entry, password);
                              })});
  });
  return row;
}
void MarketListPage::buy(const msg::MarketEntry& entry, const std::string& password) {
  ItemCellData goods = cellOf(entry);
  // cellOf() leaves the count out for some kinds, but the purchase needs the number on offer.
  goods.m_itemNum = entry.m_num;
  auto send = [id = entry.m_id, password](int64_t count) { return MarketManager::buy(id, count, password); };
  auto offer = GoodsPurchase::offerOf(goods, entry.m_price, entry.m_currency_type, send);
  const WayBack way = wayBack();
  offer.leave = way.leave;
  offer.back = way.back;
  GoodsPurchase::Open(std::move(offer), chain + 1);
}

MarketListPage::Row MarketListPage::requestRow(const msg::MarketEntry& entry) {
  Row row{
      .item = cellOf(entry),
      .texts =
          {{"Order", orderText(entry.m_itemid)},
           {"Total", priceText(math::product(entry.m_price, entry.m_num), entry.m_currency_type)}},
      .button = "Btn_Sell",
      .key = "TradeBase_Desc12",
      .press = [entry] { MarketDeliverPanel.Open(entry); }};
  // By name, so a namesake's request is marked as well. Only one's own, below, can be taken back.
  if (entry.m_playerName == PlayerInfo::me().name) row.texts["Own"] = phrase("TradeBase_Desc7");
  // Replaces the button for delivering, so players can't deliver to their own request.
  if (entry.m_isSelf) {
    row.button = "Btn_Cancel";
    row.key = "TradeBase_Desc11";
    row.press = [id = entry.m_id] { takeBackRequest(id); };
  }
  return row;
}

MarketListPage::Row MarketListPage::requestableRow(const RequestableItem& wanted) {
  // Equipment takes quality from the wanted variant; for other items it is read from the item
  // itself.
  const bool isPiece = wanted.place >= 0;
  const int64_t quality = isPiece ? wanted.quality : ScriptCallHost::GetItemPinzhi(wanted.itemId);
  // The count is 0, as the player chooses the number later in the request window. Items of
  // constellations show their order even where orderText() would say that there is none.
  return {
      .item = cellOf(wanted.itemId, 0, wanted.quality, wanted.star),
      .texts =
          {{"Quality", Markup::qualityName(quality)},
           {"Order", isOfConstellations(category_)
                         ? phrase("Wing_text5", ScriptCallHost::GetItemOrder(wanted.itemId))
                         : orderText(wanted.itemId)}},
      .button = "Btn_Request",
      .key = "TradeBase_Desc10",
      .press = [=] { MarketRequestPanel.Open({wanted.itemId, wanted.place, wanted.quality, wanted.star}); }};
}

}  // namespace MarketManager
}  // namespace layer
