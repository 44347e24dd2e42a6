/*
 * Builds the names and short texts that the interface shows for items, parts, camps and
 * attributes. nameOf picks the fitting builder: equipment with an id of its own gets its
 * strengthening, wings and talismans get their stars, and the rest fall to itemName. Wings and
 * talismans share grownName, and names chosen by number share numberedText. Texts are put together
 * first and coloured last, so the colour covers additions such as "+3" too.
 */
#include "shared/cells/ItemDisplay/Names.h"
#include "config/ItemType.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "schema/ItemDisplay.h"
#include "schema/TalismanManager.h"
#include "shared/cells/ItemCellData.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/EquipManager/EquipManager.h"

namespace layer {

using namespace ScriptCallHost;

namespace ItemDisplay {
namespace {

// Stars go in front of the name first, then the class in front of both: class 2 with 3 stars reads
// "2阶", the star word with 3, then the name. With 0 stars the star part is left out, but
// classAndStars still writes the class.
std::string grownName(
    int64_t itemId, int64_t stars, NameForm form, std::string_view starKey, int64_t tier, int64_t quality) {
  std::string name = ScriptCallHost::GetItemName(itemId);
  if (form != NameForm::plain && stars > 0) name = phrase("{0}{1}", phrase(starKey) + str(stars), name);
  if (form == NameForm::classAndStars) name = phrase("{0}阶 {1}", tier, name);
  return Markup::inColourOf(quality, name);
}

// Numbers count from 1, so 2 takes the second text. 0, negative numbers and those past the end
// give "".
std::string numberedText(std::initializer_list<std::string_view> texts, int64_t number) {
  return number >= 1 && number <= std::ssize(texts) ? phrase(texts.begin()[number - 1]) : "";
}

double roundedDown(double number, double parts) {
  // A product can land just below a whole number: 0.29 * 100 is 28.999999999999996, which would be
  // cut to 0.28. The small addition keeps it at 0.29. Negative numbers go down, away from zero:
  // -1.25 becomes -1.3 with one decimal.
  constexpr double lostInBinary = 1e-9;
  return std::floor(number * parts + lostInBinary) / parts;
}

}  // namespace

// A limit of 0 or less keeps the whole name. The cut comes before the colouring, so that markup is
// neither counted nor cut apart.
std::string itemName(int64_t itemId, std::optional<int64_t> quality, int64_t mostLetters) {
  std::string name = ScriptCallHost::GetItemName(itemId);
  if (mostLetters > 0) {
    // Counts letters, not bytes: in UTF-8 the further bytes of a letter begin with the bits 10 and
    // are skipped. With a limit of 2, the third letter's first byte finds the counter at 0, and
    // the name is cut there.
    auto startsLetter = [&](char byte) { return (byte & 0xC0) != 0x80 && mostLetters-- == 0; };
    name.erase(std::ranges::find_if(name, startsLetter), name.end());
  }
  return Markup::inColourOf(
      quality.value_or(GetItemPinzhi(itemId)), name, false, GetItemType(itemId) == ItemType::equipment);
}

std::string typeNameOf(int64_t itemId) {
  int64_t type = GetItemType(itemId);
  // The row for the whole type, with the detailed type 0, wins over a row for the item's detailed
  // type.
  for (int64_t detailed : {int64_t{0}, GetItemDetailedType(itemId)})
    if (auto row = ItemTypeData.Get(key(type, detailed))) return row->TypeName;
  return phrase("未知类型");
}

std::string attributeName(int64_t attributeId, int64_t whose) {
  static constexpr std::string_view owners[] = {"mainteam1", "mainHero1", "mainChara1"};
  std::string name = GetStringByName(str("BuffAttributeName", attributeId));
  if (name.empty()) name = phrase("编号未配置{0}", attributeId);
  // Owners 1 to 3 put their own text in front; other values give the bare name.
  return whose < 1 || whose > 3 ? name : phrase(owners[whose - 1]) + name;
}

std::string nameOfWings(int64_t itemId, int64_t stars, NameForm form) {
  auto look = WingStarData.Get(key(itemId, stars));
  // The colour follows the row for this number of stars. Without such a row it falls back to the
  // item's own quality.
  return grownName(
      itemId, stars, form, "Wing_star", WingBaseData.Get(itemId).orEmpty().Class,
      look ? look->Character : GetItemPinzhi(itemId));
}
std::string nameOfTalisman(int64_t itemId, int64_t stars, NameForm form) {
  auto look = TalismanStarData.Get(key(itemId, stars));
  return grownName(
      itemId, stars, form, "Talisman_star", TalismanBaseData.Get(itemId).orEmpty().Class,
      look ? look->Character : GetItemPinzhi(itemId));
}

std::string nameOfEquipment(const msg::EquipPiece& piece) {
  std::string name = ScriptCallHost::GetItemName(piece.m_cfg_id);
  // Strengthening belongs to the position, not the piece. A piece without an id, or worn nowhere,
  // has no position and gets no "+".
  auto position = piece.m_equid ? EquipManager::positionOf(piece.m_equid) : nullptr;
  if (position && position->m_add_lv > 0) name += str(" +", position->m_add_lv);
  return Markup::inColourOf(piece.m_character, name, false, true);
}

std::string raisedLevelText(int64_t itemId, Raising kind, int64_t reached) {
  // In the order of Raising: the lowest EquipLevel for each kind and the refusal below it. Level 5
  // can be refined, but for stars it gets the refusal.
  constexpr std::pair<int64_t, std::string_view> needs[] = {
      {4, "0      无法精炼"}, {6, "0      无法升星"}, {7, "0      无法觉醒"}};
  auto [level, refusal] = needs[static_cast<size_t>(kind)];
  return ItemData.Get(itemId).orEmpty().EquipLevel < level ? phrase(refusal) : str(reached);
}

std::string basicPartName(int64_t part) { return numberedText({"武器", "项链", "头盔", "衣服"}, part); }
std::string occupationName(int64_t occupation) { return numberedText({"刺客", "战士", "技能"}, occupation); }
std::string influenceName(int64_t influence) {
  return numberedText({"妖", "仙", "佛", "魔", "五"}, influence);
}
std::string campName(int64_t camp) { return numberedText({"JP_text28", "JP_text29", "JP_text30"}, camp); }
std::string fullCampName(int64_t camp) { return numberedText({"JP_text2", "JP_text3", "JP_text4"}, camp); }

std::string partOfArtifact(int64_t itemId) {
  return phrase(str("Artifact_parts", GetItemDetailedType(itemId)));
}

double toOneDecimal(double number) { return roundedDown(number, 10); }
double toTwoDecimals(double number) { return roundedDown(number, 100); }

std::string nameOf(const ItemCellData& item) {
  int64_t id = item.m_itemId, stars = item.m_star.value_or(0);
  // The order of these cases matters. Stars bring their own colour from the star tables, so
  // item.quality counts only for equipment and for the last case.
  if (item.m_id && isEquip(id)) return nameOfEquipment({item.m_id, id, item.quality.value_or(0)});
  if (stars && GetItemType(id) == ItemType::wing) return nameOfWings(id, stars, NameForm::stars);
  if (stars && TalismanBaseData.Get(id)) return nameOfTalisman(id, stars, NameForm::stars);
  return itemName(id, item.quality);
}

std::string partName(int64_t itemId) {
  constexpr int64_t olderEquipment = 5;
  // Talismans are known by their table, not their type, so they are asked for first. One with a
  // Type outside 1 to 3 gives "" and isn't tried as something else.
  if (auto talisman = TalismanBaseData.Get(itemId)) return numberedText({"火", "水", "雷"}, talisman->Type);
  if (GetItemType(itemId) == ItemType::artifact) return partOfArtifact(itemId);
  if (GetItemType(itemId) != olderEquipment) return "";
  return numberedText(
      {"TEAM_WEAPON", "goods_neckace", "护手", "goods_ring", "衣服", "goods_helmet", "肩甲", "鞋子", "裤子",
       "护符"},
      GetItemDetailedType(itemId));
}

}  // namespace ItemDisplay
}  // namespace layer
