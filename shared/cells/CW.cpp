/*
 * Wraps texts in the host's colour, gradient and image tags, by quality, sex or whether a need is
 * met. The quality functions share one table and meet in WPZ, which picks the tag; the names of
 * equipment and of qualities pass through it too. A quality outside the table still gives a text.
 */
#include "shared/cells/CW.h"

#include "config/ItemCodes.h"
#include "host/Items.h"
#include "shared/cells/CfgComFunc.h"
#include "shared/equipment/EquipBagBaseScript/EquipBagBaseScript.h"

namespace CW {
namespace {

struct Quality {
  std::string_view colour, gradientTop, nameKey, equipmentSuffixKey;
};
// The index is the quality, so the order of rows matters. An empty gradientTop means one flat
// colour, an empty key means no text.
constexpr Quality qualities[] = {
    {"#FFFFFF", "", "", ""},
    {"#0096FF", "", "AstrolabeText67", ""},
    {"#c956ff", "", "AstrolabeText68", ""},
    {"#ff8400", "", "AstrolabeText69", ""},
    {"#FF0E0E", "", "AstrolabeText70", ""},
    {"#FF00A8", "", "AstrolabeText71", "AutoExport1939"},
    {"#C00806", "#FFE485", "AutoExport1975", "AutoExport1940"},
    {"#CC31FF", "#FFD02B", "Character7", "AutoExport1941"},
};
const Quality* find(int64_t quality) {
  return quality >= 0 && quality < std::ssize(qualities) ? &qualities[quality] : nullptr;
}

std::string textOf(std::string_view key) { return key.empty() ? "" : CfgComFunc::GetTextStringByString(key); }

constexpr Colour sexes[] = {{"#2FBDFF"}, {"#F298D7"}, {"#FFEAC1"}};
const Colour& colourOfSex(int64_t sex) { return sexes[sex == 0 || sex == 1 ? sex : 2]; }

}  // namespace

std::string W(std::string_view colour, const Piece& text) {
  return text.text().empty() ? "" : str("<color=", colour, ">", text.text(), "</color>");
}

// Quality 3 gives a flat #ff8400; quality 6 a gradient from #FFE485 down to #C00806. Quality 0
// stays untagged on black, and a quality without a row, such as 8, turns pink.
std::string WPZ(int64_t quality, std::string_view text, bool blackBackground, bool isEquipment) {
  if (quality == 0 && blackBackground) return std::string(text);
  const Quality* row = find(quality);
  if (!row) return WPink(text);
  std::string name = str(text, isEquipment ? textOf(row->equipmentSuffixKey) : "");
  if (row->gradientTop.empty()) return W(row->colour, name);
  return str("<gradient top=", row->gradientTop, " bottom=", row->colour, ">", name, "</gradient>");
}

std::string GetPZName(int64_t quality, std::string_view suffix) {
  const Quality* row = find(quality);
  return WPZ(quality, str(row ? textOf(row->nameKey) : "", suffix), true);
}

std::string AssetWCLE(std::string_view text, int64_t need, int64_t have) {
  return (need <= have ? WLGreen : WRedLight)(text);
}

// The colour comes from m_character, while m_quality is the number shown: 3 and 5 give the name
// with "  +5" in #ff8400. For equipment the suffix of its quality follows that number.
std::string WName(const EquipmentRecord& piece, bool blackBackground) {
  const std::string name = ScriptCallHost::GetItemName(piece.m_cfgID);
  return WPZ(
      piece.m_character, piece.m_quality > 0 ? str(name, "  +", piece.m_quality) : name, blackBackground,
      ScriptCallHost::GetItemType(piece.m_cfgID) == ItemType::equipment);
}
// Throws std::invalid_argument if no piece has this id.
std::string WName(int64_t equipmentId, bool blackBackground) {
  auto piece = EquipBagBaseScript::GetEquipDataByEquipID(equipmentId);
  if (!piece) throw std::invalid_argument(str("没有数据", equipmentId));
  return WName(*piece, blackBackground);
}

std::string GetCareerColor(int64_t sex, std::string_view text) { return colourOfSex(sex)(text); }

std::string GetName(int64_t sex, std::string_view text, int64_t iconWidth, int64_t iconHeight) {
  std::string name = GetCareerColor(sex, text);
  // Without a text, or for a sex other than 0 or 1, no icon is put in front.
  if (text.empty() || (sex != 0 && sex != 1)) return name;
  return str(
      "<Image x=", iconWidth, " y=", iconHeight,
      " align=1 path=", sex == 1 ? "Atlas03/03_ic_woman" : "Atlas03/03_ic_man", ">", name);
}

}  // namespace CW
