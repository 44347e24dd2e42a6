/*
 * Makes up the categories of the testers' panel: a category pairs a function that lists entries
 * with one that acts on a pressed entry. Item categories filter one index, built from the item
 * table at first use; the others read their tables whenever they are listed. An entry's id is what
 * the press needs, such as an item's ID or a currency's type, so the text is free for searching
 * and labels. Amounts come from the tester's count or, through TesterInput::number(), from the
 * typed text.
 */
#include <charconv>

#include "config/nameOfMap.h"
#include "core/ModuleState.h"
#include "core/str.h"
#include "features/constellations/ConstellationManager.h"
#include "features/ornaments/OrnamentManager.h"
#include "features/testers/TesterLine.h"
#include "features/testers/testers.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/GuideManager.h"
#include "schema/Host.h"
#include "schema/UIJumpManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Currencies.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace testers {
namespace {

// ---- items ----

// The text by which testers find an item. For ornaments and constellation pieces it tells order and quality.
std::string describe(const ItemRow& item) {
  constexpr int64_t ornament = 42, constellation = 49, firstPiece = 2001;
  // Ornaments below ID 2001 keep their plain names. With Order 5 and a DetailedType3 of 2 the
  // pattern starts with 5阶 and ends with 2星.
  if (item.ItemType == ornament && item.ID >= firstPiece)
    return phrase(
        "{0}阶{1}{2}{3}星", item.Order, OrnamentManager::nameOfPlace(item.DetailedType),
        OrnamentManager::qualityText(item.Character), item.DetailedType3);
  if (item.ItemType == constellation)
    return str(
        item.Order, phrase("BranchAuto374"), ConstellationManager::qualityText(item.Character), item.Name);
  return item.Name;
}

struct Item {
  Entry entry;
  int64_t type = 0, detailedType = 0;
};
ModuleState<List<Item>> itemIndex;  // of all items; made once

const List<Item>& items() {
  // An empty index means that it hasn't been built yet; later calls return the same list.
  if (itemIndex->empty())
    for (const ItemRow& item : ItemData.rows())
      itemIndex->push_back({{describe(item), item.ID}, item.ItemType, item.DetailedType});
  return *itemIndex;
}

template <int64_t... types>
List<Entry> itemsOfTypes() {
  List<Entry> entries;
  // The types set the order: for 51, 52, 2 the items of type 51 come first and those of type 2
  // last.
  for (int64_t type : {types...})
    for (const Item& item : items())
      if (item.type == type) entries.push_back(item.entry);
  return entries;
}
List<Entry> allItems() {
  List<Entry> entries;
  for (const Item& item : items()) entries.push_back(item.entry);
  return entries;
}
List<Entry> wingSkills() {
  constexpr int64_t wingSkill = 197;
  List<Entry> entries;
  for (const Item& item : items())
    if (item.detailedType == wingSkill) entries.push_back(item.entry);
  return entries;
}
List<Entry> equipment() {
  List<Entry> entries = itemsOfTypes<8>();
  for (Entry& entry : entries) entry.text = ItemData.Get(entry.id).orEmpty().Name;
  return entries;
}

void getItem(const Entry& item, const TesterInput& pressed) {
  TesterLine::command("getitem", item.id, pressed.count, 0);
}
// Asks for one piece at a press, whatever the count.
void getEquipment(const Entry& piece, const TesterInput&) { TesterLine::command("addeq", piece.id, "", 1); }

// ---- tables ----

template <class Rows, class Text>
List<Entry> listed(const Rows& rows, Text text) {
  List<Entry> entries;
  for (const auto& row : rows) entries.push_back({text(row), row.ID});
  return entries;
}

List<Entry> functions() {
  // The ID stands in front of the name, so a search can find either.
  return listed(OpenactionData.rows(), [](const auto& row) { return str(row.ID, row.Name); });
}
List<Entry> dungeons() {
  constexpr int64_t story = 1, elite = 4;
  List<Entry> entries;
  for (const auto& row : DungeonBaseNewData.rows())
    if (row.Type == story || row.Type == elite) entries.push_back({row.DungeonName, row.ID});
  return entries;
}
List<Entry> maps() {
  return listed(MapsettingData.rows(), [](const auto& row) { return nameOfMap(row); });
}
template <const char* command>
void sendCommand(const Entry& entry, const TesterInput&) {
  TesterLine::command(command, entry.id);
}
constexpr char openFunction[] = "openFunction", dungeonTo[] = "dungeonTo", enterMap[] = "enterMap";

constexpr std::string_view amountHint = "在输入框中输入 +- 货币数量";
List<Entry> currencies() {
  constexpr int64_t last = 50;
  List<Entry> entries;
  // Tries types 0 to 50 and leaves out those without an item; the id stays the currency's type,
  // not the item's ID.
  for (int64_t type = 0; type <= last; ++type)
    if (auto item = ItemData.Get(CurrencyType::asItem(type))) entries.push_back({item->Name, type});
  return entries;
}
void setMoney(const Entry& currency, const TesterInput& pressed) {
  // Takes the typed amount, not the count, and it may be negative: -500 is passed on as -500.
  if (auto amount = pressed.number()) TesterLine::command("huobi", currency.id, *amount);
  else say(amountHint);
}

// ---- every jump, to be tried ----

bool isSpecial(int64_t jump) { return jump >= 10000; }

List<Entry> jumps() {
  List<Entry> entries =
      listed(JumpData.rows(), [](const auto& row) { return str(row.ID, phrase(row.Desc)); });
  for (const auto& row : SpecialJumpData.rows()) entries.push_back({phrase("特殊跳转{0}", row.ID), row.ID});
  return entries;
}
// Special jumps count as open without a verdict.
bool mayJump(const Entry& jump) {
  return isSpecial(jump.id) || UIJumpManager::verdictOn(jump.id) == UIJumpManager::goes;
}
std::string labelOfJump(const Entry& jump) { return mayJump(jump) ? jump.text : phrase("锁{0}", jump.text); }
void tryJump(const Entry& jump, const TesterInput&) {
  auto leave = [] { CommonNotice::TesterToolsPanel.Close(); };
  auto back = [] { CommonNotice::TesterToolsPanel.Open({}); };
  if (isSpecial(jump.id)) return UIJumpManager::jumpToSpecial(jump.id, 0, {leave, back});
  // Read before the jump, so that nothing the jump changes can alter the notice. A locked jump is
  // tried all the same.
  const bool isOpen = mayJump(jump);
  UIJumpManager::jumpTo(jump.id, {leave, back});
  if (!isOpen) say("未开放");
}

}  // namespace

std::optional<int64_t> TesterInput::number() const {
  std::string_view text = typed;
  // from_chars takes a minus but no plus, so +500 loses its sign first.
  if (text.starts_with('+')) text.remove_prefix(1);
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be a number that fits into 64 bits: 12a, a leading space or an empty
  // field gives nothing.
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

const List<Category>& categories() {
  // Made once, at the first call. It holds functions, not entries, so a list is made when it is
  // asked for. The nullptr for currencies leaves their label to the entry's text and makes room
  // for the hint.
  static const List<Category> all{
      {"背包道具", allItems, getItem},
      {"魔宠及碎片", itemsOfTypes<3, 4>, getItem},
      {"装备", equipment, getEquipment},
      {"坐骑及碎片", itemsOfTypes<15, 16>, getItem},
      {"翅膀及碎片", itemsOfTypes<17, 18>, getItem},
      {"聚魂道具", itemsOfTypes<19>, getItem},
      {"符文道具", itemsOfTypes<20>, getItem},
      {"海神套装", itemsOfTypes<42>, getItem},
      {"星魂装备", itemsOfTypes<49>, getItem},
      {"宝石", itemsOfTypes<22>, getItem},
      {"图鉴", itemsOfTypes<27>, getItem},
      {"圣物及碎片", itemsOfTypes<30, 31>, getItem},
      {"龙神及碎片", itemsOfTypes<32, 33>, getItem},
      {"神兵及碎片", itemsOfTypes<43, 44>, getItem},
      {"圣翼及符文", itemsOfTypes<51, 52, 2>, getItem},
      {"圣翼技能", wingSkills, getItem},
      {"跳转测试", jumps, tryJump, labelOfJump},
      {"婚礼相关", weddings, pressWedding},
      {"GM命令", commands, pressCommand},
      {"功能开启", functions, sendCommand<openFunction>},
      {"充值", recharges, pressRecharge},
      {"开启副本", dungeons, sendCommand<dungeonTo>},
      {"进入地图", maps, sendCommand<enterMap>},
      {"货币设置", currencies, setMoney, nullptr, amountHint},
  };
  return all;
}

}  // namespace testers
}  // namespace layer
