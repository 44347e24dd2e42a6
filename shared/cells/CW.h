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
namespace CW {

std::string W(std::string_view colour, const Piece& text);  // no text needs no colour

struct Colour {
  std::string_view colour;
  std::string operator()(const Piece& text) const { return W(colour, text); }
};
inline constexpr Colour WStdGreen{"#00C800FF"}, WStdRed{"#C80000FF"};
inline constexpr Colour WBlack{"#945818"};  // the brown of ordinary texts
inline constexpr Colour WWZZS{"#703318"};
inline constexpr Colour WGreen{"#00F000"}, WGreen1{"#11ff00"}, WLGreen{"#7eea3d"};
inline constexpr Colour WWhite{"#FFFFFF"}, WGrey{"#BCA98C"}, WGrey1{"#8b8b8b"};
inline constexpr Colour WBlue{"#0096FF"}, WQBlue{"#72D1EF"};
inline constexpr Colour WPurple{"#c956ff"}, WViolet{"#ff8bed"}, WPink{"#FF00A8"};
inline constexpr Colour WOrange{"#ff8400"}, WQOrange{"#EEAD67"}, WYellow{"#c2bc58"}, WCream{"#FEE5BD"};
inline constexpr Colour WRed{"#F00000"}, WRed1{"#FF0E0E"}, WRedLight{"#FF0E0E"};
inline constexpr Colour WEquipTips1{"#05D098"}, WEquipTips2{"#79E2FF"}, WEquipTips3{"#464546"},
    WEquipTips4{"#EDBDA4"}, WEquipTips5{"#3AFF02"};

// Qualities go from 0 to 7; the two highest are gradients. Equipment of the three highest has a suffix.
std::string WPZ(
    int64_t quality, std::string_view text, bool blackBackground = false, bool isEquipment = false);
std::string qualityName(int64_t quality, std::string_view suffix = {});
std::string GetCharacterColor(int64_t quality);  // "#FF0E0E"
std::string EquipPZ(int64_t grade);              // what equipment of grade 2 to 7 is called

// The text in the colour of a need that is met or not.
std::string inNeedColour(std::string_view text, int64_t need, int64_t have);
std::string AssetWCLE2(std::string_view text, int64_t need, int64_t have);  // in stronger colours
std::string AssetWCE(std::string_view text, int64_t need, int64_t have);    // met by exactly as much
// The same, and whether it is met. A long number becomes one of ten thousands, unless "/" stands in the text.
std::pair<std::string, bool> Warp(std::string_view text, int64_t need, int64_t have);
std::pair<std::string, bool> WarpNW(std::string_view text, int64_t need, int64_t have);  // as it stands

std::string ToTT(int64_t number);  // in ten thousands from 100001 on

// The name of a piece of equipment, with its refining level.
std::string WNameB(
    std::string_view name, int64_t refining, int64_t quality = 0, bool blackBackground = false);
std::string WName(const msg::EquipmentRecord& piece, bool blackBackground = false);
std::string WName(int64_t equipmentId, bool blackBackground = false);

// A player's name: sex 0 a man, 1 a woman.
std::string GetCareerColor(int64_t sex, std::string_view text);
std::string GetName(int64_t sex, std::string_view text, int64_t iconWidth = 20, int64_t iconHeight = 20);

}  // namespace CW
}  // namespace layer
