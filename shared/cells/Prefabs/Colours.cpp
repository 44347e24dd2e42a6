/*
 * Gives texts the colours that screens share, in two ways. Text nodes get a numbered style, which
 * sets the colour and the outline on the node itself; tabs choose theirs by whether they are on.
 * Strings get a colour tag from Markup instead, mostly from one of three palettes that are indexed
 * by quality. For heroes, a table row first turns the hero's quality into the quality and level of
 * the palette.
 */
#include "shared/cells/Prefabs/Colours.h"

#include <span>

#include "core/str.h"
#include "host/Texts.h"
#include "schema/Prefabs.h"
#include "shared/cells/Markup.h"
#include "shared/notices/Chat.h"

namespace layer::Prefabs {
namespace {

// The colours of the qualities 0 to 5: for a bright background, for a dark one, and brighter ones.
constexpr std::string_view colours[] = {"#362207", "#029A0A", "#228BCF", "#8534E9", "#DD852B", "#FF0E0E"},
                           lightColours[] = {"#FFFFFF", "#039A0A", "#228BCF",
                                             "#8534E9", "#DD852B", "#FF0E0E"},
                           specialColours[] = {"#FFFFFF", "#0BDB0E", "#11DBFF",
                                               "#FF29E3", "#FFB238", "#FF0E0E"};

// "Sword" with quality 2 and level 3 in the first palette gives "Sword+3" in #228BCF. A quality
// outside the palette leaves out the colour but keeps the level; an empty text stays empty and
// gets no level.
std::string coloured(
    std::span<const std::string_view> palette, std::string_view text, int64_t quality, int64_t level) {
  if (text.empty()) return "";
  const std::string all = level > 0 ? str(text, "+", level) : std::string(text);
  return quality >= 0 && quality < std::ssize(palette) ? Markup::withColour(palette[quality], all) : all;
}

}  // namespace

void setTextStyle(Node text, int64_t style) {
  struct Colours {
    Color text, outline;
  };
  constexpr auto rgb = Color::rgb;
  // In the order of the styles, which count from 1: style 1 is the first pair.
  constexpr Colours styles[] = {
      {rgb(255, 255, 255), rgb(172, 88, 32)},   {rgb(254, 229, 189), rgb(113, 74, 48)},
      {rgb(255, 255, 255), rgb(45, 164, 174)},  {rgb(255, 255, 255), rgb(189, 138, 74)},
      {rgb(112, 51, 24), rgb(240, 221, 191)},   {rgb(112, 51, 24), rgb(251, 226, 199)},
      {rgb(255, 255, 255), rgb(41, 148, 153)},  {rgb(255, 255, 255), rgb(139, 122, 96)},
      {rgb(255, 255, 255), rgb(108, 108, 108)},
  };
  // An unknown style leaves the node as it was.
  if (style < 1 || style > std::ssize(styles)) return;
  text.setColor(styles[style - 1].text);
  text.setOutline(styles[style - 1].outline);
}

void colourTab(Node toggle) { setTextStyle(toggle.child("Text"), toggle.isOn() ? selectedTab : tab); }
void colourEquipmentTab(Node toggle) {
  setTextStyle(toggle.child("Text"), toggle.isOn() ? selectedEquipmentTab : equipmentTab);
}
// Mixes the two other kinds: the ordinary style when on, that of equipment tabs when off.
void colourArenaTab(Node toggle) {
  setTextStyle(toggle.child("Text"), toggle.isOn() ? selectedTab : equipmentTab);
}

std::string inQualityColour(std::string_view text, int64_t quality, int64_t level) {
  return coloured(colours, text, quality, level);
}
std::string inLightQualityColour(std::string_view text, int64_t quality, int64_t level) {
  return coloured(lightColours, text, quality, level);
}
std::string inSpecialQualityColour(std::string_view text, int64_t quality, int64_t level) {
  return coloured(specialColours, text, quality, level);
}
// The colour comes from the row's Character, not from `quality`, which merely helps to find the
// row. Without a row the text stays bare.
std::string inHeroColour(std::string_view text, int64_t heroId, int64_t quality) {
  auto row = HeroCharacterData.Get(key(heroId, quality));
  return row ? inQualityColour(text, row->Character, row->CharacterLv) : std::string(text);
}
std::string heroQualityName(int64_t heroId, int64_t quality) {
  constexpr std::string_view names[] = {"白色品质", "绿色品质", "蓝色品质",
                                        "紫色品质", "橙色品质", "粉色品质"};
  const auto row = HeroCharacterData.Get(key(heroId, quality));
  // Must come before names is indexed, as Character is read from a table. The names run parallel
  // to the palettes.
  if (!row || row->Character < 0 || row->Character >= std::ssize(names)) return "";
  return inQualityColour(ScriptCallHost::phrase(names[row->Character]), row->Character, row->CharacterLv);
}
std::string inNameColour(std::string_view text) { return Markup::withColour("#FF6400", text); }
// Lines of other channels come back unchanged.
std::string inChannelColour(std::string_view text, int64_t channel, bool dynamicPanel) {
  if (channel != ChatManager::Channel_Guild) return std::string(text);
  return Markup::withColour(dynamicPanel ? "#F28BEB" : "#741A81", text);
}

}  // namespace layer::Prefabs
