#include "app/Rules.h"

#include "app/Written.h"
#include "core/Value.h"
#include "core/codec.h"
#include "core/helper.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "features/exchange/Categories.h"
#include "features/exchange/Goods.h"
#include "headless/Buffs.h"
#include "host/Clock.h"
#include "schema/ArenaManager.h"
#include "schema/AutohostManager.h"
#include "schema/BuffShowManager.h"
#include "schema/FBManager.h"
#include "schema/Host.h"
#include "schema/ItemBagMessage.h"
#include "schema/LoginState.h"
#include "schema/MountManagerNew.h"
#include "schema/WingManager.h"
#include "shared/buying/Buying.h"
#include "shared/careers/CareerChangeManager.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/screens/CommonUI/Cells.h"

namespace {

using Record = Character::Record;
using Records = Character::Records;
using Words = Rule::Words;

int64_t number(const Words& words, size_t index, int64_t otherwise = 0) {  // also 300*5000/10000
  if (index >= words.size()) return otherwise;
  if (words[index].empty()) return 0;  // a row that there isn't
  int64_t number = 1, divisor = 1;
  const auto parts = ::split(words[index], "/");
  for (const auto factor : ::split(parts[0], "*")) {
    int64_t one = 0;
    readValue(factor, itemOf<Kind::i64>, &one);
    number = math::product(number, one);
  }
  if (parts.size() > 1) readValue(parts[1], itemOf<Kind::i64>, &divisor);
  return number / std::max<int64_t>(divisor, 1);
}
int64_t numberAt(std::string_view tableAndColumn, const std::vector<int64_t>& key) {  // 0 without such a row
  const size_t times =
      tableAndColumn.find('*');  // teams_base.GemCons*Item.UseParam2: the second one is of the entry
  int64_t number = 0;
  if (const std::string text = written::cell(tableAndColumn.substr(0, times), key); !text.empty())
    readValue(text, itemOf<Kind::i64>, &number);
  if (times == tableAndColumn.npos) return number;
  const std::string_view factor = tableAndColumn.substr(times + 1);
  int64_t fixed = 0;
  if (factor.find('.') == factor.npos) readValue(factor, itemOf<Kind::i64>, &fixed);
  else fixed = numberAt(factor, {key[0]});
  return math::product(number, fixed);
}
List<int64_t> ids(const Words& words, size_t index) {
  static constexpr Field field{"", Kind::list, 0, &itemOf<Kind::u64>, &listOf<int64_t>};
  List<int64_t> ids;
  readValue(words.at(index), field, &ids);
  return ids;
}

Rows rowsIn(std::string_view text) {
  static constexpr Field row{"", Kind::list, 0, &itemOf<Kind::i64>, &listOf<int64_t>};
  static constexpr Field field{"", Kind::list, 0, &row, &listOf<List<int64_t>>};
  Rows rows;
  std::string plain;  // records are rows with names: (m_item_id 5, m_num 2)
  for (size_t i = 0; text.starts_with("[(") && i < text.size(); ++i) {
    const char c = text[i];
    if (std::isalpha(static_cast<unsigned char>(c))) i = text.find(' ', i);
    else plain += c == '(' ? '[' : c == ')' ? ']' : c;
  }
  if (!plain.empty()) text = plain;
  const bool isSingle = text.starts_with('[') && !text.starts_with("[[") && text != "[]";
  readValue(isSingle ? str('[', text, ']') : std::string(text), field, &rows);
  return rows;
}

// As tables write costs and awards; so many times. Some write them for each career.
List<Cost> goods(std::string_view rows, int64_t times = 1, int64_t career = 0) {
  Rows all = rowsIn(rows);
  if (career)
    erase_if(all, [=](const auto& one) { return one.size() > 2 && one[0] > 1000 && one[0] != career; });
  List<Cost> goods = allCosts(all);
  for (Cost& good : goods) good.count = math::product(good.count, times);
  return goods;
}

// With a third number only that one of the rows, with a 0 the first that the player can pay.
Records pay(Character& who, const Words& words, const Record&) {
  List<Cost> costs = goods(words.at(0), number(words, 1, 1));
  if (words.size() > 2) {
    const auto held =
        std::ranges::find_if(costs, [&](const Cost& one) { return who.count(one.item) >= one.count; });
    const int64_t first = held == costs.end() ? 0 : held - costs.begin(), which = number(words, 2);
    costs = {costs[which ? which - 1 : first]};
  }
  return who.pay(costs);
}
Records gain(Character& who, const Words& words, const Record&) {
  return who.gain(goods(words.at(0), number(words, 1, 1)));
}
// Awards that tell whom they are for, what kind of thing they are and whether it is bound; some have tiers.
Records award(Character& who, const Words& words, const Record&) {
  if (words.empty()) return {};
  List<Cost> goods;
  const auto tier = words.size() > 1 ? std::optional(number(words, 1)) : std::nullopt;
  for (const ItemCellData& good : CommonUI::awards(rowsIn(words.at(0)), tier))
    goods.push_back({good.m_itemId, good.m_itemNum});
  return who.gain(goods);
}
// What several rules and records say. Each counts before the next one is worked out.
Records saysAll(Character& who, std::string_view text, const Record& request) {
  Records all;
  for (std::string_view rest = text; !trimmed(rest).empty();) {
    const auto one = written::firstOf(rest);
    const Rule* rule = findRule(written::nameOf(one));
    if (rule && !rule->does)
      throw std::invalid_argument(str(rule->name, "(...) stands around other rules, not in them"));
    for (const Record& news :
         rule ? rule->does(who, written::partsOf(one), request) : Records{written::record(one)}) {
      who.hear(news);
      all.push_back(news);
    }
    rest.remove_prefix(one.size());
  }
  return all;
}
// Of the rules and records behind a condition the first ones, or the second.
Records choose(bool first, Character& who, const Words& words, const Record& request) {
  const size_t which = first ? 1 : 2;
  return which < words.size() ? saysAll(who, words[which], request) : Records();
}
// The first time that the player does this, and what comes each further time:
// once(looks head 5, pay([[1001, 50]]) gain([[30001, 1]]), GS2U_SendTipMsg(m_msg "You have had it."))
Records once(Character& who, const Words& words, const Record& request) {
  return choose(who.isFirst(words.at(0)), who, words, request);
}
// when({runs 105}, GS2U_RequestEnterMapResult(m_mapDataID 1310001), GS2U_SendTipMsg(m_msg "Not now."))
Records when(Character& who, const Words& words, const Record& request) {
  return choose(number(words, 0) != 0, who, words, request);
}
Records again(Character& who, const Words& words, const Record&) {
  for (std::string_view deeds : words) who.forget(deeds);
  return {};
}
Records rise(Character& who, const Words& words, const Record&) {
  msg::GS2U_ArenaPlayerInfo others;
  decode(written::record(words.at(1)).bytes, others);
  return who.rise(number(words, 0), others.m_playerList[0]);
}

Records fall(Character& who, const Words& words, const Record&) { return who.fall(number(words, 0)); }
Records meet(Character& who, const Words& words, const Record&) {
  msg::GS2U_ArenaPlayerInfo others;
  decode(written::record(words.at(0)).bytes, others);
  return who.meet(others.m_playerList);
}

// post("The arena", "You have held your place.", [[1004, 50]])
Records post(Character& who, const Words& words, const Record&) {
  if (words.size() < 3) return {};  // no row says what would be in it
  auto text = [&](size_t index) { return std::string(words[index].substr(1, words[index].size() - 2)); };
  msg::MailHead mail{
      .m_title = text(0),
      .m_content = text(1),
      .m_senderName = text(0),
      .m_sendTime = math::floor(Clock::Now())};
  for (const Cost& good : goods(words.at(2))) mail.m_items.push_back({good.item, good.count});
  return mail.m_items.empty() ? Records() : who.post(std::move(mail));
}

Records drop(Character& who, const Words& words, const Record&) { return who.drop(ids(words, 0)); }
Records take(Character& who, const Words& words, const Record&) {
  return who.take(number(words, 0), number(words, 1, 1));
}
Records splits(Character& who, const Words& words, const Record&) {
  return who.split(number(words, 0), number(words, 1));
}
Records sort(Character& who, const Words& words, const Record&) { return who.sort(number(words, 0)); }
Records move(Character& who, const Words& words, const Record&) {
  return who.move(ids(words, 0), number(words, 1));
}
Records mail(Character& who, const Words& words, const Record&) {
  return who.mail(number(words, 0), number(words, 1));
}
Records climb(Character& who, const Words& words, const Record&) {
  return who.climb(number(words, 0), number(words, 1, 1));
}
Records buy(Character& who, const Words&, const Record& request) {
  msg::U2GS_ShopBuyNew purchase;
  decode(request.bytes, purchase);
  return who.buy(purchase);
}
Records sell(Character& who, const Words& words, const Record&) {
  return who.offer(
      number(words, 0), number(words, 1, 1), {CurrencyType::asItem(number(words, 2)), number(words, 3)});
}
Records withdraw(Character& who, const Words& words, const Record&) { return who.withdraw(number(words, 0)); }
Records store(Character& who, const Words& words, const Record&) {
  return who.store(number(words, 0), ids(words, 1));
}
Records trade(Character& who, const Words& words, const Record&) { return who.trade(number(words, 0)); }
Records bags(Character& who, const Words& words, const Record&) {
  return {{msg::GS2U_item_bag_list::id, encode(who.bags(ids(words, 0)))}};
}

// Something that the player has been told of, as it is now, or as the answer says when it is new.
struct Grown {
  Grown(const Character& who, std::string_view asNew, std::string_view field = {})
      : Grown(who.news().find(written::record(asNew)), written::record(asNew), field) {}
  std::vector<int64_t> key() const {
    std::vector<int64_t> key;
    for (const Made::Entry& one : path) key.push_back(one.id());
    return key;
  }
  void hold(std::string_view said) const {  // what the text says of the entry, also a 0
    const size_t open = said.rfind('(');
    const std::string text = str(entry.shape.name, said.substr(open, said.find(')', open) + 1 - open));
    if (std::string error; !read(text, entry.shape, entry.at, error)) throw std::invalid_argument(error);
  }

  Made news;
  // The last one is meant, in m_bloods [(m_blood_id 1, m_skills [(m_order 2)])] the skill.
  const std::vector<Made::Entry> path;
  const Made::Entry entry;

 private:
  Grown(const std::string* told, const Record& asNew, std::string_view field)
      : news(told ? Record{asNew.id, *told} : asNew),
        path(news.entries(Made(asNew), field)),
        entry(path.back()) {}
};

// One more in a field, which costs what the table says of that: grow(GS2U_PetUpdate(...), m_star, PetStar.NeedItem)
// The row's key begins with the entry's first field, or with the field, the number or the list of numbers that is
// written then; with -1 behind that it is the row of the level before.
Records grow(Character& who, const Words& words, const Record&) {
  const Grown grown(who, words.at(0), words.at(1));
  int64_t& level = grown.entry[words.at(1)];
  ++level;
  const bool isNamed = words.size() > 3 && grown.entry.shape.find(words[3]);
  std::vector<int64_t> key = grown.key();
  if (words.size() > 3 && words[3].starts_with('[')) {
    const auto written = ids(words, 3);
    key.assign(written.begin(), written.end());
  } else if (words.size() > 3 && !words[3].empty()) {
    key = {isNamed ? grown.entry[words[3]] : number(words, 3)};
  }
  key.push_back(level + number(words, 4));
  const std::string costs = written::cell(words.at(2), key);
  if (costs.empty()) return {};
  Records records = who.pay(goods(costs, 1, who.info().m_career));
  records.push_back(grown.news.packed());
  return records;
}

// The levels that experience has filled by now. LongyanEquipStr(2).NeedExp has a key before the level.
void fill(int64_t& level, int64_t& exp, std::string_view table, std::vector<int64_t> key) {
  if (table.empty()) return;
  std::string column(table);
  if (const size_t open = column.find('('); open != column.npos) {
    readValue(column.substr(open + 1, column.find(')') - open - 1), itemOf<Kind::i64>, key.data());
    column.erase(open, column.find(')') + 1 - open);
  }
  const int64_t id = column.find('*') == column.npos ? key[0] : key.back();
  for (int64_t full; (full = numberAt(column, {id, level})) > 0 && exp >= full; ++level) exp -= full;
}

// Food gives experience, as one table says, which fills the levels of another:
// feed(GS2U_PetUpdate(...), m_pet_lv, m_pet_exp, PetLevel.Exp, PetExpItem.Exp)
// What food is worth may stand there itself, [[1360002, 100]]; behind it a list within the entry, and what that has
// from which level on: m_skills, [[1, 6]]. With "sum" instead the levels don't use it up, with [[0, 10, 100]] all is worth
// twice as much, for 10 of the currency 0 for each 100. A second counter, m_intensity_exp m_intensity_t_exp, is never used
// up. Pieces are eaten, too.
Records feed(Character& who, const Words& words, const Record& request) {
  const Grown grown(who, words.at(0), words.at(1));
  const auto counters = ::split(words.at(2), " ");
  int64_t &level = grown.entry[words.at(1)], &exp = grown.entry[counters[0]];
  List<Cost> food;
  List<int64_t> pieces;
  for (const Value& eaten : words.size() > 4 ? Made(request).firstList() : Value::Values()) {
    if (eaten.isList()) food.push_back({eaten.list()[0].whole(), eaten.list()[1].whole()});
    else if (const auto* piece = who.find(eaten.whole()))
      pieces.push_back(piece->m_id), food.push_back({piece->m_cfg_id, piece->m_amount});
  }
  auto worth = [&, all = words.size() > 4 ? words[4] : ""](int64_t item) {
    if (!all.starts_with('[')) return numberAt(all, {grown.key()[0], item});
    const Rows rows = rowsIn(all);
    const auto row = lookUpIf(rows, [=](const auto& row) { return row[0] == item; });
    return row ? (*row)[1] : 0;
  };
  int64_t gained = 0;
  for (const Cost& item : food) gained = math::sum(gained, math::product(item.count, worth(item.item)));
  Records records;
  if (words.size() == 6 && words[5].starts_with('[')) {
    const auto price = rowsIn(words[5])[0];
    records =
        who.pay({{CurrencyType::asItem(price[0]), math::howMany(math::product(gained, price[1]), price[2])}});
    gained = math::sum(gained, gained);
  }
  for (const auto counter : counters) grown.entry[counter] = math::sum(grown.entry[counter], gained);
  if (words.size() == 6 && words[5] == "sum") {
    level = 0;
    for (int64_t all = 0, full; (full = numberAt(words[3], {level + 1})) > 0 && exp >= (all += full);)
      ++level;
  } else {
    fill(level, exp, words.at(3), grown.key());
  }
  if (words.size() > 6)
    for (const auto& place : rowsIn(words[6]))
      if (place[1] <= level) grown.entry.within(*grown.entry.shape.find(words[5]), place[0]);
  std::ranges::move(pieces.empty() ? who.pay(food) : who.drop(pieces), std::back_inserter(records));
  records.push_back(grown.news.packed());
  return records;
}

// The same, where the row of the level says what is eaten:
// temper(GS2U_DragonUpdate(...), m_level, m_exp, DragonLevelNew.Exp, DragonItemNew.AddExp, DragonLevelNew.NeedItem)
// With "whole" behind that it goes on until the level rises, or a column has the price in bound diamonds of what is
// missing.
Records temper(Character& who, const Words& words, const Record&) {
  const Grown grown(who, words.at(0), words.at(1));
  int64_t &level = grown.entry[words.at(1)], &exp = grown.entry[words.at(2)];
  List<Cost> food = goods(written::cell(words.at(5), {level}));
  int64_t gained = 0;
  for (const Cost& item : food)
    gained = math::sum(gained, math::product(item.count, numberAt(words.at(4), {item.item})));
  const std::string_view how = words.size() > 6 ? words[6] : "";
  if (how == "whole" && gained > 0) {
    const int64_t times = math::howMany(numberAt(words.at(3), {level}) - exp, gained);
    for (Cost& item : food) item.count = math::product(item.count, times);
    gained = math::product(gained, times);
  } else if (!how.empty()) {
    Cost price{CurrencyItem::boundDiamonds};
    for (Cost& item : food)
      if (const int64_t each = numberAt(how, {item.item}); each > 0) {
        const int64_t missing = std::max<int64_t>(item.count - who.count(item.item), 0);
        item.count -= missing;
        price.count = math::sum(price.count, math::product(missing, each));
      }
    food.push_back(price);
  }
  exp = math::sum(exp, gained);
  fill(level, exp, words.at(3), grown.key());
  Records records = who.pay(food);
  records.push_back(grown.news.packed());
  return records;
}

// One more number in a list of what the player has been told of:
// enter(GS2U_actionHintData(m_data_list [(m_dataID 1)]), m_buyItem_list, 2)
Records enter(Character& who, const Words& words, const Record&) {
  const Grown grown(who, words.at(0));
  const Field* list = grown.entry.shape.find(words.at(1));
  if (!list || list->kind != Kind::list) throw std::invalid_argument(str("there is no list ", words[1]));
  char* at = grown.entry.at + list->offset;
  const int64_t count = list->list->size(at);
  static_cast<int64_t*>(list->list->resize(at, count + 1))[count] = number(words, 2);
  return {grown.news.packed()};
}

// What stands at a place of a list of the artifact, from 0 on: inlay({artifact}, m_gemList, 0, (m_itemDataID 8200001, m_level 1))
// A gem that was there comes back as it is. The player isn't told of the artifact by that.
Records inlay(Character& who, const Words& words, const Record&) {
  const int64_t place = std::clamp<int64_t>(number(words, 2), 0, 9);
  auto entryIn = [&](const Grown& artifact) {
    const Field& list = *artifact.entry.shape.find(words.at(1));
    char* at = artifact.entry.at + list.offset;
    const int64_t count = std::max(list.list->size(at), place + 1);
    return Made::Entry{
        *list.item->record, static_cast<char*>(list.list->resize(at, count)) + place * list.list->stride};
  };
  Records records;
  if (const Grown before(who, words.at(0)); words.at(1) == "m_gemList")
    if (const auto gem = entryIn(before); gem.id())
      records = who.takeOutGem(gem.id(), gem["m_level"], gem["m_exp"]);
  const Grown artifact(who, words.at(0));
  const auto entry = entryIn(artifact);
  std::string error;
  if (!read(str(entry.shape.name, words.at(3)), entry.shape, entry.at, error))
    throw std::invalid_argument(error);
  who.hear(artifact.news.packed());
  return records;
}

// What rows of keys and values add to a list of such, where KEY stands for the key of each:
// gather(GS2U_HolyShieldInfo(m_click_attr [(m_key KEY)]), m_value, [[3, 1], [4, 1]])
Records gather(Character& who, const Words& words, const Record&) {
  Records records;
  for (const auto& row : rowsIn(words.size() > 2 ? words[2] : "[]")) {
    std::string text(words[0]);
    text.replace(text.find("KEY"), 3, str(row[0]));
    const Grown grown(who, text);
    grown.entry[words[1]] += row[1];
    records = {grown.news.packed()};
    who.hear(records[0]);
  }
  return records;
}

// Pieces or stacks are broken down to what their rows say: melt([61, 62], ConstellationEquip.DecomposeItem)
Records melt(Character& who, const Words& words, const Record&) {
  Records records;
  auto add = [&](Records more) { std::ranges::move(more, std::back_inserter(records)); };
  for (int64_t id : ids(words, 0))
    if (const auto* stack = who.find(id)) {
      std::string row = written::cell(words.at(1), {stack->m_cfg_id});
      if (row.empty()) row = written::cell(words[1], {stack->m_cfg_id, 1});  // of levels the first
      const auto remains = goods(row, stack->m_amount);
      add(who.drop({id}));
      add(who.gain(remains));
    }
  return records;
}

// Pieces leave the first bag for the second, where they are worn, and their places name them in that field. What was
// there comes back. PLACE stands for the place of each; pieces 0 leave the places 1, 2 and so on empty:
// put(29, 30, [61], GS2U_constellation_info(m_constellation_list [(m_id 1930201, m_star_soul [(m_position PLACE)])]),
// m_equipment_id)
Records put(Character& who, const Words& words, const Record&) {
  Records records;
  auto add = [&](Records more) { std::ranges::move(more, std::back_inserter(records)); };
  int64_t order = 0;
  for (int64_t piece : ids(words, 2)) {
    const auto* stack = who.find(piece);
    ++order;
    std::string text(words.at(3));
    if (const size_t place = text.find("PLACE"); place != text.npos)
      text.replace(place, 5, str(stack ? ItemData.Get(stack->m_cfg_id).orEmpty().DetailedType : order));
    const Grown place(who, text);
    const int64_t before = std::exchange(place.entry[words.at(4)], piece);
    if (before && before != piece) add(who.move({before}, number(words, 0)));
    if (piece) add(who.move({piece}, number(words, 1)));
    add({place.news.packed()});
    who.hear(records.back());
  }
  return records;
}

Records recordsIn(std::string_view text) {
  Records all;
  for (std::string_view rest = text; !trimmed(rest).empty();) {
    const auto one = written::firstOf(rest);
    all.push_back(written::record(one));
    rest.remove_prefix(one.size());
  }
  return all;
}
// What somebody new is told, and everybody else as it is by now: remember(PlayerBaseInfo(...) GS2U_PetUpdate())
Records remember(Character& who, const Words& words, const Record& request) {
  Records all;
  for (const Record& one : recordsIn(words.at(0))) {
    if (request.id == msg::U2GS_SelPlayerEnterGame::id) who.isOwn(one.id);
    std::ranges::move(who.remember(one), std::back_inserter(all));
  }
  return all;
}
// The same as an answer, which comes also when there is nothing to tell yet.
Records recall(Character& who, const Words& words, const Record&) {
  Records all;
  for (const Record& one : recordsIn(words.at(0))) {
    Records told = who.remember(one);
    if (told.empty()) told = {one};
    std::ranges::move(told, std::back_inserter(all));
  }
  return all;
}
// What the player knows without being told, and is told at the next login: note(count(GS2U_DungeonDragonInfoRet(), m_fightCount))
Records note(Character& who, const Words& words, const Record& request) {
  saysAll(who, words.at(0), request);
  return {};
}

// What somebody new knows without being told.
Records know(Character& who, const Words& words, const Record&) {
  for (const Record& one : recordsIn(words.at(0)))
    if (!who.news().find(one)) who.hear(one);
  return {};
}

// From the next login on the player has another career, and finds by mail what the mask's screen has promised.
Records become(Character& who, int64_t career) {
  constexpr int64_t index = 5;
  const msg::PlayerBasePropertyChanged news{index, career};
  who.hear({news.id, encode(news)});
  msg::MailHead mail{
      .m_title = "Another career",
      .m_content = "For who you are now.",
      .m_senderName = "The mask maker",
      .m_sendTime = math::floor(Clock::Now())};
  for (const ItemCellData& good : CareerChangeManager::GetShowEquipList())
    mail.m_items.push_back({good.m_itemId, good.m_itemNum});
  return mail.m_items.empty() ? Records() : who.post(std::move(mail));
}

Records count(Character& who, const Words& words, const Record& request);

// The time for which the player's figure goes on by itself.
constexpr std::string_view hoursLeft = "GS2U_VariantDataSet(m_variant_type 1, m_info_list [(m_index 126)])";
Records lengthen(Character& who, int64_t seconds) {
  const std::string more = str(seconds);
  return count(who, {hoursLeft, "m_value", more}, {});
}

// So many of a stack, with its key if it needs one. What it holds stands in its row; of some the player chooses.
Records use(Character& who, const Words& words, const Record&) {
  const int64_t id = number(words, 0), count = number(words, 1, 1), choice = number(words, 2);
  const auto* stack = who.find(id);
  if (!stack) return {};
  const int64_t itemId = stack->m_cfg_id;
  const ItemRow& item = ItemData.Get(itemId).orEmpty();
  msg::GS2U_UseItem answer{
      .m_itemDBID = id, .m_itemDataID = itemId, .m_useType = item.UseType, .m_use_count = count};
  constexpr int64_t locked = 4, vigour = 1, potion = 29, hours = 30, mask = 80;
  List<Cost> held;
  for (Cost good : allCosts(item.UseParam4)) {
    if (choice && good.item != choice) continue;
    good.count = math::product(good.count, count);
    held.push_back(good);
    answer.m_addItemList.push_back({.m_item_id = good.item, .m_count = good.count});
  }
  Records records = who.take(id, count);
  auto add = [&](Records more) { std::ranges::move(more, std::back_inserter(records)); };
  if (item.UseType == locked) add(who.pay({{item.UseParam2, math::product(item.UseParam3, count)}}));
  if (const auto buff = BuffBaseData.Get(item.UseParam1); item.UseType == potion && buff)
    headless::addBuff(buff->ID, double(buff->TimePara[0]) / 1000 * double(count));
  if (item.UseType == vigour && item.UseParam1) add(who.rest(math::product(item.UseParam1, count)));
  if (item.UseType == hours) add(lengthen(who, math::product(item.UseParam1, count)));
  if (item.UseType == mask) add(become(who, choice));
  add(who.gain(held));
  records.push_back({msg::GS2U_UseItem::id, encode(answer)});
  return records;
}

// Boxes that the player opens: what their rows give, and a list of what the player was told that names them from then on:
// open(GS2U_GuildFullInfo(), m_feteList, [1, 2], GuildSacrifice.ItemReward, GuildSacrifice.CurrencyReward)
Records open(Character& who, const Words& words, const Record&) {
  const Record news = written::record(words.at(0));
  const std::string* told = who.news().find(news);
  if (!told) return {};
  const RecordType& type = *findRecord(news.id);
  const std::string_view list = words.at(1), name = type.shape.find(list)->item->record->fields[0].name;
  List<int64_t> opened = ids(words, 2);
  Records records;
  for (int64_t box : opened)
    for (const auto column : std::span(words).subspan(3))
      std::ranges::move(who.gain(goods(written::cell(column, {box}))), std::back_inserter(records));
  for (const Value& before : Made({news.id, *told}).list(list)) opened.push_back(before.list()[0].whole());
  std::string entries;
  for (int64_t box : opened) entries += str(entries.empty() ? "" : ", ", '(', name, ' ', box, ')');
  records.push_back({news.id, written::pack(type, str(type.name(), '(', list, " [", entries, "])"), *told)});
  return records;
}

// What a dungeon asks for: energy, and tickets or the money that stands in for them: toll(940001)
Records toll(Character& who, const Words& words, const Record&) {
  const int64_t dungeon = number(words, 0);
  enum { ticket = 1, money = 6 };  // among the kinds of what it takes
  List<Cost> tickets, price;
  for (const auto& row : DungeonBaseNewData.Get(dungeon).orEmpty().Consume) {
    if (row.size() < 4) continue;
    if (row[1] == ticket) tickets.push_back({row[2], row[3]});
    if (row[1] == money) price.push_back({CurrencyType::asItem(row[2]), row[3]});
  }
  const bool hasTickets =
      std::ranges::all_of(tickets, [&](const Cost& cost) { return who.count(cost.item) >= cost.count; });
  Records records = who.pay(hasTickets || price.empty() ? tickets : price);
  if (const int64_t energy = CommonUI::ConsumeEnergy(dungeon))
    std::ranges::move(who.rest(-energy), std::back_inserter(records));
  return records;
}

// What the player's figure has gained by itself, at the rate that the player was told. It begins as is written and goes
// on until they stop it or come back to the game, for the hours that they have. Those are gone once they take the gains.
Records idle(Character& who, const Words& words, const Record& request) {
  msg::GS2U_sendHangData hang;
  if (const std::string* told = who.news().find({hang.id, encode(hang)})) decode(*told, hang);
  if (!hang.m_inHang && !words.empty())  // goes on from what hasn't been taken
    decode(written::pack(hang.type, words[0], encode(hang)), hang);
  hang.m_level = who.info().m_level;
  const int64_t now = math::floor(Clock::Now()), passed = hang.m_inHang ? now - hang.m_onlineStart : 0;
  if (hang.m_inHang) {
    const int64_t minutes = std::min(hang.m_hangTime + passed, Grown(who, hoursLeft).entry["m_value"]) / 60;
    hang.m_exp1 = math::product(minutes, hang.m_cur_exp);
    hang.m_coin1 = math::product(minutes, hang.m_cur_coin);
  }
  Records records;
  if (request.id == msg::U2GS_stopHang::id || request.id == msg::U2GS_SelPlayerEnterGame::id) {
    if (std::exchange(hang.m_inHang, false)) hang.m_hangTime += passed;
  } else if (request.id == msg::U2GS_getHangAward::id) {
    List<Cost> gained{
        {Character::experience, hang.m_exp1 + hang.m_exp2},
        {CurrencyItem::coins, hang.m_coin1 + hang.m_coin2}};
    for (auto* items : {&hang.m_item_list1, &hang.m_item_list2})
      for (const auto& item : std::exchange(*items, {})) gained.push_back({item.m_item_id, item.m_count});
    records = who.gain(gained);
    std::ranges::move(lengthen(who, -hang.m_hangTime - passed), std::back_inserter(records));
    hang.m_exp1 = hang.m_exp2 = hang.m_coin1 = hang.m_coin2 = hang.m_hangTime = 0;
    hang.m_onlineStart = now;
  }
  records.push_back({hang.id, encode(hang)});
  return records;
}

// Of each place the piece in store that is better than what is worn there, as that column tells.
List<int64_t> best(const Character& who, int64_t store, int64_t worn, std::string_view column) {
  std::map<int64_t, std::pair<int64_t, int64_t>> best;  // its worth and its id, by places
  for (int64_t bag : {worn, store})
    for (const auto& one : who.bags({bag}).m_bag_list)
      for (const auto& piece : one.m_item_list) {
        const int64_t worth = numberAt(column, {piece.m_cfg_id});
        auto& most = best[ItemData.Get(piece.m_cfg_id).orEmpty().DetailedType];
        if (worth > most.first) most = {worth, bag == store ? piece.m_id : 0};
      }
  List<int64_t> pieces;
  for (const auto& [place, piece] : best)
    if (piece.second) pieces.push_back(piece.second);
  return pieces;
}

// Pieces of a line of their own go from one bag to the other, or back, and their places are told:
// wear(22, 23, GS2U_OrnamentPosUpdate, m_orn_pos_list)
// With a column behind that, PetEquip.Score, the best do; then comes what follows if there were any, and if not.
Records wear(Character& who, const Words& words, const Record& request) {
  const Made asked(request);
  List<int64_t> pieces;
  for (std::string_view list : {"m_uids", "m_eq_uid_list"})
    for (const Value& piece : asked.list(list)) pieces.push_back(piece.whole());
  if (words.size() > 4) pieces = best(who, number(words, 0), number(words, 1), words[4]);
  else if (pieces.empty()) pieces = {asked.number("m_uid")};
  const bool takesOff = !pieces.empty() && who.bagOf(pieces[0]) == number(words, 1);
  Records records = who.move(pieces, number(words, takesOff ? 0 : 1));
  for (int64_t piece : pieces)
    if (const auto* stack = who.find(piece)) {
      const int64_t place = ItemData.Get(stack->m_cfg_id).orEmpty().DetailedType;
      const Grown told(who, str(words.at(2), '(', words.at(3), " [(m_pos ", place, ")])"));
      told.entry["m_uid"] = takesOff ? 0 : piece;  // what else the place has stays there
      records.push_back(told.news.packed());
    }
  if (words.size() > 5)
    std::ranges::move(
        choose(!pieces.empty(), who, Words(words.begin() + 4, words.end()), request),
        std::back_inserter(records));
  return records;
}

// Places of a spirit's forge that are open and not kept take what others have learnt by awakening, each once.
template <class Ask, class Answer, class Places, class Spirit, class Companions>
Records forge(const Character& who, const Record& request) {
  Ask asked;
  decode(request.bytes, asked);
  auto recall = [&](auto news) {
    if (const std::string* told = who.news().find({news.id, encode(news)})) decode(*told, news);
    return news;
  };
  const Places before = recall(Places());
  const int64_t open = recall(Spirit()).m_spirit.m_skill_t_mask;
  List<msg::GrowthEntry> free = recall(Companions()).m_list;
  erase_if(free, [&](const auto& one) {
    const auto held = lookUp(before.m_skills, one.m_id, &msg::ForgeSlot::m_id);
    return !one.m_awaken_lv || (held && contains(asked.m_lock_index, held->m_pos));
  });
  Places news;
  Answer answer;
  for (int64_t place = 1; place <= Growth::forgeCount; ++place) {
    if (!(open >> place & 1) || contains(asked.m_lock_index, place)) continue;
    const auto held = lookUp(before.m_skills, place, &msg::ForgeSlot::m_pos);
    auto next = std::ranges::find_if(free, [&](const auto& one) { return !held || one.m_id != held->m_id; });
    if (next == free.end()) next = free.begin();
    ++(free.empty() ? answer.m_fail_times : answer.m_success_times);
    news.m_skills.push_back({.m_pos = place, .m_id = free.empty() ? 0 : next->m_id});
    if (!free.empty()) free.erase(next);
  }
  return {{news.id, encode(news)}, {answer.id, encode(answer)}};
}
Records forge(Character& who, const Words&, const Record& request) {
  using namespace msg;
  if (request.id == U2GS_ShoulingSkill_T_Make::id)
    return forge<
        U2GS_ShoulingSkill_T_Make, GS2U_ShoulingSkill_T_MakeRet, GS2U_ShoulingTSkillUpdate,
        GS2U_ShoulingUpdate, GS2U_MountNewUpdate>(who, request);
  return forge<
      U2GS_YilingSkill_T_Make, GS2U_YilingSkill_T_MakeRet, GS2U_YilingTSkillUpdate, GS2U_YilingUpdate,
      GS2U_WingNewUpdate>(who, request);
}

// One more, or so many, in a number that the player has been told, such as the runs of today. Where the record has
// none of that name, its first list has, in the entry that it names, down to 0; what else it says of that entry holds
// from now on.
Records count(Character& who, const Words& words, const Record&) {
  Record record = written::record(words.at(0));
  const int64_t more = math::product(number(words, 2, 1), number(words, 3, 1));
  if (!findRecord(record.id)->shape.find(words.at(1))) {
    const Grown counted(who, words.at(0), words.at(1));
    counted.hold(words[0]);
    int64_t& number = counted.entry[words.at(1)];
    number = std::max<int64_t>(0, number + more);
    return {counted.news.packed()};
  }
  const RecordType& type = *findRecord(record.id);
  if (const std::string* told = who.news().find(record))
    record.bytes = written::pack(type, words.at(0), *told);
  const std::string_view field = words.at(1);
  const int64_t now = Made(record).number(field) + more;
  record.bytes = written::pack(type, str(type.name(), '(', field, ' ', now, ')'), record.bytes);
  return {record};
}

// What the record says holds from now on, also where that is 0; all else that the player has been told there stays. Its
// innermost list may name several entries.
Records amend(Character& who, const Words& words, const Record&) {
  Records records;
  auto say = [&](std::string_view one) {
    const auto first = written::partsOf(one);  // a number of the record itself, or something within it
    const bool isWithin =
        first.empty() || std::ranges::any_of(first, [](auto part) { return part.find('(') != part.npos; });
    const Grown amended(who, one, isWithin ? "" : first[0].substr(0, first[0].find(' ')));
    amended.hold(one);
    records.push_back(amended.news.packed());
    who.hear(records.back());
  };
  const std::string_view text = words.at(0);
  const size_t open = text.rfind("[("), close = text.find(")]", open);
  if (open == text.npos) {
    say(text);
    return records;
  }
  const std::string entries = str('(', text.substr(open + 1, close - open), ')');
  for (const auto entry : written::partsOf(entries))
    say(str(text.substr(0, open + 1), entry, text.substr(close + 1)));
  return records;
}

// A number, wherever it stands in what the player has been told of: 0 again, or what is written; or only beside another
// one: anew(GS2U_ActiveExtendDungeonInfo(), m_star, 3, m_dungeonID, 2340001)
Records anew(Character& who, const Words& words, const Record&) {
  const Record record = written::record(words.at(0));
  const std::string* told = who.news().find(record);
  if (!told) return {};
  const Made news({record.id, *told});
  who.unlearn(record);  // an update would join it
  news.setAll(
      {words.at(1), number(words, 2)}, {words.size() > 3 ? words[3] : std::string_view(), number(words, 4)});
  return {news.packed()};
}

// Entries of a list that the player has been told of are there no more, by the numbers that they begin with:
// strike(GS2U_GuildAllMemberInfo(), m_member_list, [1002])
Records strike(Character& who, const Words& words, const Record&) {
  const Record record = written::record(words.at(0));
  const std::string* told = who.news().find(record);
  if (!told) return {};
  const Made news({record.id, *told});
  who.unlearn(record);  // an update would join it
  news.strike(words.at(1), ids(words, 2));
  return {news.packed()};
}

// What is on the market: what is written, and what others always have, which the item's row says. The player reads of it
// what they ask for and haven't bought; who names it finds it in any category: offers(GS2U_ConsignmentRet(m_items [...]))
Records offers(Character& who, const Words& words, const Record& request) {
  msg::U2GS_GetConsignmentInfo asked;
  msg::GS2U_ConsignmentRet all;
  decode(request.bytes, asked);
  decode(written::record(words.at(0)).bytes, all);
  if (!asked.m_filters.empty()) asked.m_part1 = asked.m_part2 = 0;
  if (asked.m_detailedType3Find == who.info().m_career)  // there is little: they see what others wear, too
    asked.m_detailedType3Find = BourseManager::any;
  const auto wanted = BourseManager::requestable(asked, "");
  auto& items = all.m_items;
  erase_if(items, [&](const msg::MarketEntry& offer) {
    return who.hasDone(str("market ", offer.m_id)) ||
           !lookUp(wanted, offer.m_itemid, &BourseManager::Wanted::itemId);
  });
  constexpr int64_t market = 162, openToAll = 1;
  for (const auto& one : wanted)
    if (const auto item = ItemData.Get(one.itemId);
        !asked.m_isRequest && !BourseManager::isEquipment(item->ID) && contains(item->GetWay, market) &&
        !lookUp(items, item->ID, &msg::MarketEntry::m_itemid)) {
      const auto price = BourseManager::priceOf(item->ID).value();
      items.push_back(
          {.m_id = item->ID,
           .m_itemid = item->ID,
           .m_num = item->Num.empty() ? 1 : item->Num[0].back(),
           .m_price = price.usual,
           .m_currency_type = price.currency,
           .m_buyType = openToAll});
    }
  erase_if(items, [&](const msg::MarketEntry& offer) {
    return (!asked.m_filters.empty() && !contains(asked.m_filters, offer.m_itemid)) ||
           (!asked.m_isRequest && asked.m_buyType && asked.m_buyType != offer.m_buyType);
  });
  enum { cheapestFirst, dearestFirst };
  auto sort = [&](int64_t how, auto price) {
    if (how == cheapestFirst) std::ranges::stable_sort(items, std::less(), price);
    if (how == dearestFirst) std::ranges::stable_sort(items, std::greater(), price);
  };
  sort(asked.m_price, &msg::MarketEntry::m_price);
  sort(asked.m_totalPrice, [](const auto& offer) { return math::product(offer.m_price, offer.m_num); });
  for (auto& offer : items) offer.m_index = ++all.m_len;
  return {{all.id, encode(all)}};
}
// So many of what others always have there, at its usual price: fetch(1100004, 2)
Records fetch(Character& who, const Words& words, const Record&) {
  const int64_t item = number(words, 0), count = number(words, 1, 1);
  const auto price = BourseManager::priceOf(item);
  if (!price) return {};
  Records records = who.pay({{CurrencyType::asItem(price->currency), math::product(price->usual, count)}});
  std::ranges::move(who.gain({{item, count}}), std::back_inserter(records));
  return records;
}

// clang-format off
constexpr Rule rules[] = {
    {"again", again},
    {"amend", amend},
    {"anew", anew},
    {"award", award},
    {"bags", bags},
    {"buy", buy},
    {"climb", climb},
    {"count", count},
    {"drop", drop},
    {"enter", enter},
    {"fall", fall},
    {"feed", feed},
    {"fetch", fetch},
    {"forge", forge},
    {"gain", gain},
    {"gather", gather},
    {"grow", grow},
    {"idle", idle},
    {"inlay", inlay},
    {"know", know},
    {"later", nullptr},
    {"mail", mail},
    {"meet", meet},
    {"melt", melt},
    {"move", move},
    {"note", note},
    {"offers", offers},
    {"once", once},
    {"open", open},
    {"pay", pay},
    {"post", post},
    {"put", put},
    {"recall", recall},
    {"remember", remember},
    {"rise", rise},
    {"sell", sell},
    {"sort", sort},
    {"split", splits},
    {"store", store},
    {"strike", strike},
    {"take", take},
    {"temper", temper},
    {"then", nullptr},
    {"toll", toll},
    {"trade", trade},
    {"use", use},
    {"wear", wear},
    {"when", when},
    {"withdraw", withdraw},
};
// clang-format on

}  // namespace

std::string tellsOf(const Character& who, std::string_view record, std::string_view field) {
  const Grown told(who, record, field);
  if (field != "all") {
    const Field* found = told.entry.shape.find(field);
    if (!found) throw std::invalid_argument(str("no field is called ", field));
    return written::valueOf(*found, told.entry.at);
  }
  Shape unnamed = told.entry.shape;
  unnamed.name = {};
  return show(unnamed, told.entry.at);
}

List<Cost> gainsIn(const Record& news) {
  static constexpr std::string_view offers[] = {
      // what is still to be had
      "GS2U_GetItemDropShowRet", "GS2U_getHelpBoxContentRet", "GS2U_sendHangData"};
  static constexpr std::tuple<std::string_view, std::string_view, std::string_view> kinds[] = {
      {"GotCoin", "m_type", "m_amount"},
      {"GotItem", "m_item_id", "m_count"},
      {"GainedItem", "m_itemID", "m_count"},
      {"EquipPiece", "m_cfg_id", ""}};
  const Shape& shape = findRecord(news.id)->shape;
  List<Cost> all;
  if (contains(offers, shape.name)) return all;
  if (shape.find("m_exp"))
    if (const int64_t exp = Made(news).number("m_exp"); exp > 0) all.push_back({Character::experience, exp});
  for (const Field& field : shape.fields)
    for (auto [kind, item, count] : kinds) {
      if (field.kind != Kind::list || !field.item->record || field.item->record->name != kind) continue;
      auto at = [&](std::string_view name) {
        return field.item->record->find(name) - field.item->record->fields.data();
      };
      for (const Value& entry : Made(news).list(field.name))
        all.push_back(
            {CurrencyType::asItem(entry.list()[at(item)].whole()),
             count.empty() ? 1 : entry.list()[at(count)].whole()});
    }
  return all;
}

const Rule* findRule(std::string_view name) {
  const auto rule = std::ranges::find(rules, name, &Rule::name);
  return rule == std::end(rules) ? nullptr : rule;
}
