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

// Puts the host's markup for colours around texts.
namespace Markup {

std::string withColour(std::string_view colour, const Piece& text);  // "" stays ""

struct Colour {
  std::string_view colour;
  std::string operator()(const Piece& text) const { return withColour(colour, text); }
};
inline constexpr Colour inDarkGreen{"#00C800FF"}, inDarkRed{"#C80000FF"};
inline constexpr Colour inBrown{"#945818"};  // ordinary texts have this one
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

// Item qualities go from 0 to 7. The two highest have gradients; names of equipment get
// a suffix for the three highest.
std::string inColourOf(
    int64_t quality, std::string_view text, bool blackBackground = false, bool isEquipment = false);
std::string qualityName(int64_t quality, std::string_view suffix = {});
std::string qualityColour(int64_t quality);  // "#FF0E0E"
std::string nameOfGrade(int64_t grade);      // the name of equipment's grades 2 to 7

// The text in green if the player has as much as they need, else in red.
std::string inNeedColour(std::string_view text, int64_t need, int64_t have);
std::string inStrongNeedColour(std::string_view text, int64_t need, int64_t have);  // in stronger colours
std::string inExactNeedColour(std::string_view text, int64_t need, int64_t have);   // more is red, too
std::string costText(int64_t need, int64_t have);  // "3/5" for whoever has 3 of 5, in the stronger colours
// Also return whether it is enough. The first writes a long number in ten thousands, unless the text has a
// "/", and shows enough in brown.
std::pair<std::string, bool> shortenedNeed(std::string_view text, int64_t need, int64_t have);
std::pair<std::string, bool> fullNeed(std::string_view text, int64_t need, int64_t have);

std::string shortened(int64_t number);  // writes numbers above 100000 in ten thousands

// The name of a piece of equipment, with its refining level.
std::string refinedName(
    std::string_view name, int64_t refining, int64_t quality = 0, bool blackBackground = false);
std::string nameOfPiece(const msg::EquipmentRecord& piece, bool blackBackground = false);
std::string nameOfPiece(int64_t equipmentId, bool blackBackground = false);

// A player's name in the colour of their sex (shared/player/Sex.h).
std::string inSexColour(int64_t sex, std::string_view text);
std::string nameWithIcon(int64_t sex, std::string_view text, int64_t iconWidth = 20, int64_t iconHeight = 20);

}  // namespace Markup
}  // namespace layer
