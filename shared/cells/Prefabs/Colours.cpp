#include "shared/cells/Prefabs/Colours.h"

#include "core/str.h"
#include "host/Items.h"
#include "schema/PlayerInfo.h"
#include "schema/Prefabs.h"
#include "shared/cells/CW.h"
#include "shared/notices/Chat.h"

namespace Prefabs {
namespace {

struct Quality {
  std::string_view name, normal, light, special;
};
constexpr Quality qualities[] = {
    {"白色品质", "#362207", "#FFFFFF", "#FFFFFF"}, {"绿色品质", "#029A0A", "#039A0A", "#0BDB0E"},
    {"蓝色品质", "#228BCF", "#228BCF", "#11DBFF"}, {"紫色品质", "#8534E9", "#8534E9", "#FF29E3"},
    {"橙色品质", "#DD852B", "#DD852B", "#FFB238"}, {"粉色品质", "#FF0E0E", "#FF0E0E", "#FF0E0E"},
};
const Quality* find(int64_t quality) {
  return quality >= 0 && quality < std::ssize(qualities) ? &qualities[quality] : nullptr;
}

std::string inColour(
    std::string_view Quality::*palette, std::string_view text, int64_t character, int64_t level) {
  if (text.empty()) return "";
  std::string all = level > 0 ? str(text, "+", level) : std::string(text);
  const Quality* quality = find(character);
  return quality ? CW::W(quality->*palette, all) : all;
}

auto heroCharacter(int64_t heroId, int64_t chara) { return HeroCharacterData.Get(key(heroId, chara)); }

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

std::string addColorByCharacter(std::string_view text, int64_t character, int64_t level) {
  return inColour(&Quality::normal, text, character, level);
}
std::string addLightColorByCharacter(std::string_view text, int64_t character, int64_t level) {
  return inColour(&Quality::light, text, character, level);
}
std::string addSpecialColorByCharacter(std::string_view text, int64_t character, int64_t level) {
  return inColour(&Quality::special, text, character, level);
}
std::string addColorByItemDataID(std::string_view text, int64_t itemId, int64_t level) {
  if (!ScriptCallHost::ExistItem(itemId)) return "";
  return addColorByCharacter(text, ScriptCallHost::GetItemPinzhi(itemId), level);
}
std::string addColorByHeroCharacter(std::string_view text, int64_t heroId, int64_t chara) {
  auto row = heroCharacter(heroId, chara);
  return row ? addColorByCharacter(text, row->Character, row->CharacterLv) : std::string(text);
}
std::string addCharacterName(int64_t heroId, int64_t chara) {
  auto row = heroCharacter(heroId, chara);
  const Quality* quality = row ? find(row->Character) : nullptr;
  return quality ? addColorByCharacter(quality->name, row->Character, row->CharacterLv) : "";
}
std::string addLightColorByFateLevel(std::string_view text, int64_t fateLevel, int64_t level) {
  auto row = FateLevelData.Get(fateLevel);
  return row ? addLightColorByCharacter(text, row->Character, level) : "";
}
std::string addColorByFateLevel(std::string_view text) { return CW::W("#FF6400", text); }
std::string addSpecialColorByChannel(std::string_view text, int64_t channel, bool onDynamicPanel) {
  if (text.empty() || channel != NewChatManager::Channel_Guild) return std::string(text);
  return CW::W(onDynamicPanel ? "#F28BEB" : "#741A81", text);
}

}  // namespace Prefabs
