/*
 * Wraps texts in the host's colour and gradient tags and decides which colour a text gets: by
 * quality, by whether a player has enough of something, or by sex. Most of it ends in withColour,
 * either directly or through the Colour constants of the header; gradients and icons are put
 * together in their own functions. Qualities go through one table that also holds the keys of
 * names and suffixes, and those keys become texts through ConfigTexts. Nothing here keeps state,
 * so calls can come in any order.
 */
#include "shared/cells/Markup.h"

#include "config/ItemType.h"
#include "core/Module.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/cells/ConfigTexts.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/player/Sex.h"

namespace layer {
namespace Markup {
namespace {

// A row with a gradientTop is drawn as a gradient that ends in `colour` at the bottom; a row
// without one is drawn in `colour` alone.
struct Quality {
  std::string_view colour, gradientTop, nameKey, equipmentSuffixKey;
};
// The index is the quality, so the order of the rows matters and a new quality goes at the end.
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
// Null for a quality outside the table, which callers have to check. The pointer leads into the
// constant table and stays valid.
const Quality* findQuality(int64_t quality) {
  return quality >= 0 && quality < std::ssize(qualities) ? &qualities[quality] : nullptr;
}

// An empty key stands for "no text" and is not looked up.
std::string textOf(std::string_view key) { return key.empty() ? "" : ConfigTexts::textOfKey(key); }

constexpr Colour sexColours[] = {{"#2FBDFF"}, {"#F298D7"}, {"#FFEAC1"}};
// The sex itself is the index, so the values of Sex must stay within the array. An unknown number
// falls back to the colour of untold.
const Colour& colourOfSex(int64_t sex) {
  return sexColours[sex == Sex::man || sex == Sex::woman ? sex : Sex::untold];
}

constexpr int64_t tenThousand = 10000;
// The text has two places: languages without a word for ten thousand use the
// second one, the number of thousands.
std::string inTenThousands(int64_t number) {
  // Whole division drops the rest: 129999 gives 12 for the first place and 120 for the second.
  const int64_t count = number / tenThousand;
  return ScriptCallHost::phrase("{0}万", count, count * 10);
}
std::string withPlusLevel(std::string_view name, int64_t level) {
  return level > 0 ? str(name, "  +", level) : std::string(name);
}

}  // namespace

std::string withColour(std::string_view colour, const Piece& text) {
  // Without a colour the text comes back bare, so callers needn't check for one before they ask.
  if (text.text().empty() || colour.empty()) return std::string(text.text());
  return str("<color=", colour, ">", text.text(), "</color>");
}

// An unknown quality gets pink instead of an error. The suffix for equipment is joined to the text
// before the tags go around it, so it shares the colour.
std::string inColourOf(int64_t quality, std::string_view text, bool blackBackground, bool isEquipment) {
  // Quality 0 gets no tag on a black background and keeps the colour that the text field has.
  if (quality == 0 && blackBackground) return std::string(text);
  const Quality* row = findQuality(quality);
  if (!row) return inPink(text);
  std::string name = str(text, isEquipment ? textOf(row->equipmentSuffixKey) : "");
  if (row->gradientTop.empty()) return withColour(row->colour, name);
  return str("<gradient top=", row->gradientTop, " bottom=", row->colour, ">", name, "</gradient>");
}

// Passes blackBackground as true, so quality 0 stays without a tag. An unknown quality has no name
// and leaves just the suffix, in pink.
std::string qualityName(int64_t quality, std::string_view suffix) {
  const Quality* row = findQuality(quality);
  return inColourOf(quality, str(row ? textOf(row->nameKey) : "", suffix), true);
}

std::string qualityColour(int64_t quality) {
  const Quality* row = findQuality(quality);
  return row ? std::string(row->colour) : "";
}
// The keys count from 1, the grades from 2: grade 2 reads Synthetic5_1_0_1 and grade 7 reads
// Synthetic5_1_0_6. Other grades give "".
std::string nameOfGrade(int64_t grade) {
  return grade >= 2 && grade <= 7 ? textOf(str("Synthetic5_1_0_", grade - 1)) : "";
}

std::string inNeedColour(std::string_view text, int64_t need, int64_t have) {
  return (need <= have ? inLightGreen : inLightRed)(text);
}
std::string inStrongNeedColour(std::string_view text, int64_t need, int64_t have) {
  return fullNeed(text, need, have).first;
}
std::string costText(int64_t need, int64_t have) {
  return inStrongNeedColour(str(have, "/", need), need, have);
}
std::string inExactNeedColour(std::string_view text, int64_t need, int64_t have) {
  return (need == have ? inLightGreen : inLightRed)(text);
}
// The shortened text is made from `need`, not from `text`: "25000" with a need of 25000 becomes
// 2万, and whatever else the text held is gone.
std::pair<std::string, bool> shortenedNeed(std::string_view text, int64_t need, int64_t have) {
  constexpr size_t isLong = 5;
  // The length is in bytes. A text with a "/" holds two numbers and would lose one of them here.
  const bool isShortened = text.size() >= isLong && need >= tenThousand && text.find('/') == text.npos;
  return {
      (need <= have ? inBrown : inRed)(isShortened ? inTenThousands(need) : std::string(text)), need <= have};
}
std::pair<std::string, bool> fullNeed(std::string_view text, int64_t need, int64_t have) {
  return {(need <= have ? inGreen : inRed)(text), need <= have};
}

// 100000 itself is still written out in full; 100001 becomes 10万.
std::string shortened(int64_t number) {
  return number > 10 * tenThousand ? inTenThousands(number) : str(number);
}

std::string refinedName(std::string_view name, int64_t refining, int64_t quality, bool blackBackground) {
  return inColourOf(quality, withPlusLevel(name, refining), blackBackground);
}

// In this record m_character picks the colour and m_quality is the level behind the "+". The
// item's type decides about the suffix, which follows the level.
std::string nameOfPiece(const EquipmentRecord& piece, bool blackBackground) {
  return inColourOf(
      piece.m_character, withPlusLevel(ScriptCallHost::GetItemName(piece.m_cfgID), piece.m_quality),
      blackBackground, ScriptCallHost::GetItemType(piece.m_cfgID) == ItemType::equipment);
}
// Throws std::invalid_argument if there is no piece with this id, so callers must pass one that
// exists.
std::string nameOfPiece(int64_t equipmentId, bool blackBackground) {
  auto piece = OlderPieces::findPiece(equipmentId);
  if (!piece) throw std::invalid_argument(str("没有数据", equipmentId));
  return nameOfPiece(*piece, blackBackground);
}

std::string inSexColour(int64_t sex, std::string_view text) { return colourOfSex(sex)(text); }

// The icon goes in front of the coloured name. An empty text or a sex other than man and woman
// gets no icon.
std::string nameWithIcon(int64_t sex, std::string_view text, int64_t iconWidth, int64_t iconHeight) {
  std::string name = inSexColour(sex, text);
  if (text.empty() || (sex != Sex::man && sex != Sex::woman)) return name;
  return str(
      "<Image x=", iconWidth, " y=", iconHeight,
      " align=1 path=", sex == Sex::woman ? "Atlas03/03_ic_woman" : "Atlas03/03_ic_man", ">", name);
}

}  // namespace Markup

namespace CW = Markup;  // its name outside the layer
// Callers outside the layer find the functions by the quoted names, so those must stay when a
// function is renamed here.
MODULE(
    "manager/CW", CW, knownAs("W", withColour), knownAs("WPZ", inColourOf),
    knownAs("GetCharacterColor", qualityColour), knownAs("EquipPZ", nameOfGrade),
    knownAs("AssetWCE", inExactNeedColour), knownAs("AssetWCLE2", inStrongNeedColour),
    knownAs("Warp", shortenedNeed), knownAs("WarpNW", fullNeed), knownAs("ToTT", shortened),
    knownAs("WNameB", refinedName))

}  // namespace layer
