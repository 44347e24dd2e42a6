#include "shared/cells/Prefabs/Colours.h"

#include "core/str.h"
#include "schema/Prefabs.h"
#include "shared/cells/CW.h"

namespace Prefabs {
namespace {

// The colours of the qualities.
constexpr std::string_view colours[] = {"#362207", "#029A0A", "#228BCF", "#8534E9", "#DD852B", "#FF0E0E"};

}  // namespace

void setTextAndOutlineColor(Node text, int64_t style) {
  struct Colours {
    Color text, outline;
  };
  constexpr auto rgb = Color::rgb;
  constexpr Colours styles[] = {
      {rgb(255, 255, 255), rgb(172, 88, 32)},   {rgb(254, 229, 189), rgb(113, 74, 48)},
      {rgb(255, 255, 255), rgb(45, 164, 174)},  {rgb(255, 255, 255), rgb(189, 138, 74)},
      {rgb(112, 51, 24), rgb(240, 221, 191)},   {rgb(112, 51, 24), rgb(251, 226, 199)},
      {rgb(255, 255, 255), rgb(41, 148, 153)},  {rgb(255, 255, 255), rgb(139, 122, 96)},
      {rgb(255, 255, 255), rgb(108, 108, 108)},
  };
  if (style < 1 || style > std::ssize(styles)) return;
  text.setColor(styles[style - 1].text);
  text.setOutline(styles[style - 1].outline);
}

void colourTab(Node toggle) {
  setTextAndOutlineColor(toggle.child("Text"), toggle.isOn() ? selectedTab : tab);
}
void colourEquipmentTab(Node toggle) {
  setTextAndOutlineColor(toggle.child("Text"), toggle.isOn() ? selectedEquipmentTab : equipmentTab);
}

std::string addColorByCharacter(std::string_view text, int64_t character, int64_t level) {
  if (text.empty()) return "";
  const std::string all = level > 0 ? str(text, "+", level) : std::string(text);
  return character >= 0 && character < std::ssize(colours) ? CW::W(colours[character], all) : all;
}
std::string addColorByHeroCharacter(std::string_view text, int64_t heroId, int64_t chara) {
  auto row = HeroCharacterData.Get(key(heroId, chara));
  return row ? addColorByCharacter(text, row->Character, row->CharacterLv) : std::string(text);
}
std::string addColorByFateLevel(std::string_view text) { return CW::W("#FF6400", text); }

}  // namespace Prefabs
