#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "core/str.h"

namespace layer {
namespace msg {
struct EquipmentRecord;
}

// Colours for the host's rich texts.
namespace Markup {

std::string withColour(std::string_view colour, const Piece& text);  // no text needs no colour

struct Colour {
  std::string_view colour;
  std::string operator()(const Piece& text) const { return withColour(colour, text); }
};
inline constexpr Colour inDarkGreen{"#00C800FF"}, inDarkRed{"#C80000FF"};
inline constexpr Colour inBrown{"#945818"};  // the brown of ordinary texts
inline constexpr Colour inDarkBrown{"#703318"};
inline constexpr Colour inGreen{"#00F000"}, inBrightGreen{"#11ff00"}, inLightGreen{"#7eea3d"};
inline constexpr Colour inWhite{"#FFFFFF"}, inGrey{"#BCA98C"}, inDarkGrey{"#8b8b8b"};
inline constexpr Colour inBlue{"#0096FF"}, inLightBlue{"#72D1EF"};
inline constexpr Colour inPurple{"#c956ff"}, inViolet{"#ff8bed"}, inPink{"#FF00A8"};
inline constexpr Colour inOrange{"#ff8400"}, inLightOrange{"#EEAD67"}, inYellow{"#c2bc58"},
    inCream{"#FEE5BD"};
inline constexpr Colour inRed{"#F00000"}, inBrightRed{"#FF0E0E"}, inLightRed{"#FF0E0E"};
inline constexpr Colour inTipGreen{"#05D098"}, inTipBlue{"#79E2FF"}, inTipGrey{"#464546"},
    inTipBrown{"#EDBDA4"}, inTipBrightGreen{"#3AFF02"};

// Qualities go from 0 to 7; the two highest are gradients. Equipment of the three highest has a suffix.
std::string inColourOf(
    int64_t quality, std::string_view text, bool blackBackground = false, bool isEquipment = false);
std::string qualityName(int64_t quality, std::string_view suffix = {});
std::string qualityColour(int64_t quality);  // "#FF0E0E"
std::string nameOfGrade(int64_t grade);      // what equipment of grade 2 to 7 is called

// The text in the colour of a need that is met or not.
std::string inNeedColour(std::string_view text, int64_t need, int64_t have);
std::string inStrongNeedColour(std::string_view text, int64_t need, int64_t have);  // in stronger colours
std::string inExactNeedColour(std::string_view text, int64_t need, int64_t have);   // met by exactly as much
// The same, and whether it is met. A long number becomes one of ten thousands, unless "/" stands in the text.
std::pair<std::string, bool> shortenedNeed(std::string_view text, int64_t need, int64_t have);
std::pair<std::string, bool> fullNeed(std::string_view text, int64_t need, int64_t have);  // as it stands

std::string shortened(int64_t number);  // in ten thousands from 100001 on

// The name of a piece of equipment, with its refining level.
std::string refinedName(
    std::string_view name, int64_t refining, int64_t quality = 0, bool blackBackground = false);
std::string nameOfPiece(const msg::EquipmentRecord& piece, bool blackBackground = false);
std::string nameOfPiece(int64_t equipmentId, bool blackBackground = false);

// A player's name: sex 0 a man, 1 a woman.
std::string inSexColour(int64_t sex, std::string_view text);
std::string nameWithIcon(int64_t sex, std::string_view text, int64_t iconWidth = 20, int64_t iconHeight = 20);

}  // namespace Markup
}  // namespace layer
