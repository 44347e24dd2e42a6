#include "manager/Prefabs.h"

#include <array>

#include "core/Module.h"
#include "core/helper.h"
#include "host/ScriptCallHost.h"
#include "manager/CfgComFunc.h"
#include "manager/GuideManager.h"
#include "manager/ManorManager.h"
#include "manager/MountManagerNew.h"
#include "manager/PlayerInfo.h"
#include "schema/BuffShowManager.h"
#include "schema/GuideManager.h"
#include "schema/PlayerInfo.h"
#include "schema/Prefabs.h"
#include "ui/ColorWrap/CW.h"
#include "ui/Common/CommonNotice.h"

namespace Prefabs {
namespace {

constexpr std::string_view itemPrefab = "UI/Prefabs/CommonPrefabs/ItemPrefabCommom";

std::string shortened(int64_t number, int64_t from) {
  return number >= from ? str(number / 10000, "万") : str(number);
}

void write(Node text, const Piece& content) {
  if (text) text.setText(content);
}
void showPlus(Node text, int64_t level) {
  text.setActive(level > 0);
  text.setText(str("+", level));
}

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

std::string inColour(std::string_view Quality::*palette, std::string_view text, int64_t character,
                     int64_t level) {
  if (text.empty()) return "";
  std::string all = level > 0 ? str(text, "+", level) : std::string(text);
  const Quality* quality = find(character);
  return quality ? CW::W(quality->*palette, all) : all;
}

auto heroCharacter(int64_t heroId, int64_t chara) { return HeroCharacterData.Get(key(heroId, chara)); }

}  // namespace

Node addItem(Node parent, int64_t itemId, std::optional<int64_t> count, bool isLock) {
  Node cell = ScriptCallHost::SyncLoadUIPrefab(itemPrefab, parent);
  cell.child("Image_Icon").setItemIcon(itemId);
  if (count) cell.child("Text_Count").setText(shortened(*count, 10000));
  cell.child("LockImage").setActive(isLock);
  return cell;
}

Node addCoin(Node parent, int64_t type, int64_t count) {
  Node cell = ScriptCallHost::SyncLoadUIPrefab(itemPrefab, parent);
  cell.child("Image_Icon").setItemIcon(CurrencyType::asItem(type));
  cell.child("Text_Count").setText(formatNumberStr(count));
  cell.child("LockImage").setActive(false);
  return cell;
}

void addBuff(Node parent, int64_t buffId) {
  auto row = BuffBaseData.Get(buffId);
  Node cell = ScriptCallHost::SyncLoadUIPrefab(itemPrefab, parent);
  if (row) cell.child("Image_Icon").setTexture(str("Textures/png/skill/", row->BUFF_ICON));
}

Node addFullHero(Node grid, int64_t heroId, int64_t chara, int64_t stars, int64_t awakenLevel) {
  Node cell = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/CommonPrefabs/FullHeroItem", grid);
  setHero({.icon = cell.child("RawImage_Icon"),
           .character = cell.child("Image_Character"),
           .stars = cell.child("Image_Star")},
          heroId, chara, stars);
  showPlus(cell.child("Text_Awaken"), awakenLevel);
  return cell;
}

namespace {
Node addMount(std::string_view prefab, Node grid, int64_t mountId, std::optional<int64_t> quality,
              int64_t stars, bool isBattle) {
  Node cell = ScriptCallHost::SyncLoadUIPrefab(prefab, grid);
  setMount({.icon = cell.child("RawImage_Icon"),
            .character = cell.child("Image_Character"),
            .stars = cell.child("Image_Star"),
            .stars2 = cell.child("Image_Star_2")},
           mountId, quality, stars);
  cell.child("Image_Battle").setActive(isBattle);
  return cell;
}
}  // namespace

Node addFullMount(Node grid, int64_t mountId, std::optional<int64_t> quality, int64_t stars, bool isBattle,
                  int64_t awakenLevel) {
  Node cell = addMount("UI/Prefabs/CommonPrefabs/FullMountItem", grid, mountId, quality, stars, isBattle);
  showPlus(cell.child("WakenLv"), awakenLevel);
  return cell;
}
Node addFetterMount(Node grid, int64_t mountId, std::optional<int64_t> quality, int64_t stars,
                    bool isBattle) {
  return addMount("UI/Prefabs/MountPanels/FetterMountItem", grid, mountId, quality, stars, isBattle);
}

Node addChatEmotion(Node parent, int64_t emotionId) {
  Node cell = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/ChatPanels/ChatEmotionItem", parent);
  if (cell) ScriptCallHost::AddUIEmotion(cell, emotionId);
  return cell;
}

void addResultName(Node parent, std::string_view name, int64_t battleValue) {
  Node text = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/CommonPrefabs/ResultPlayerNamePrefab", parent);
  text.setText(name);
  text.child("BattleText").setText(battleValue);
}

void addGetMountPrefab(Node parent, Callback<> close) {
  constexpr int64_t mountDraw = 69;
  constexpr std::pair<std::string_view, std::string_view> texts[] = {
      {"Image_Name/Text", "Mount_Quick1"}, {"Text_Desc_1", "Mount_Quick2"}, {"Text_Desc_2", "Mount_Quick3"},
      {"Text_Desc_3", "Mount_Quick4"},     {"Button/Text", "Mount_Quick5"},
  };
  Node card = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/CommonPrefabs/GetMountPrefab", parent);
  for (auto [node, key] : texts) card.child(node).setText(ScriptCallHost::String(key));
  card.child("Button").onPress([close] {
    if (GuideManager::IsLock(mountDraw)) {
      auto row = OpenactionData.Get(mountDraw);
      return CommonNotice::UpFloatText(ScriptCallHost::String("Mount_Quick6", row ? row->level : 0));
    }
    close();
    ManorManager::openLuckeyDrawPanel(MountManagerNew::OpenMainPanel);
  });
}

void setItem(const Cell& cell, int64_t itemId, std::optional<int64_t> count, int64_t quality) {
  if (cell.icon) cell.icon.setItemIcon(itemId);
  if (count) write(cell.count, formatNumberStr(*count));
  if (ScriptCallHost::ExistItem(itemId))
    write(cell.name, addColorByItemDataID(ScriptCallHost::GetItemName(itemId), itemId, quality));
}

void setArtifact(const Cell& cell, int64_t itemId, int64_t character, std::optional<int64_t> count,
                 std::string_view name, int64_t quality) {
  setItem({.icon = cell.icon, .count = cell.count}, itemId, count);
  if (!ScriptCallHost::ExistItem(itemId)) return;
  if (cell.character) cell.character.setActive(true);
  write(cell.name, addColorByCharacter(name.empty() ? ScriptCallHost::GetItemName(itemId) : std::string(name),
                                       character, quality));
}

void setHero(const Cell& cell, int64_t heroId, int64_t chara, int64_t stars) {
  setItem({.icon = cell.icon}, heroId);
  if (cell.character) cell.character.setActive(true);
  write(cell.name, addColorByHeroCharacter(ScriptCallHost::GetItemName(heroId), heroId, chara));
  setHeroStar(cell.stars, stars);
}
void setHeroStar(Node strip, int64_t stars) {
  if (strip) strip.setSize({28.0 * double(stars), 30});
}
void setHeroUnCharacter(Node cell, int64_t itemId, std::string_view name) {
  for (auto hidden : {"Image_Character", "Image_Star", "Image_Piece"}) cell.child(hidden).setActive(false);
  cell.child("Image_BG").setSprite("GongYongUI/GY_fangtouxkk");
  cell.child("RawImage_Icon").setItemIcon(itemId);
  cell.child("Text_Name").setText(name);
}

void setMount(const Cell& cell, int64_t mountId, std::optional<int64_t> quality, int64_t stars) {
  setItem({.icon = cell.icon}, mountId);
  if (cell.character) cell.character.setActive(true);
  if (auto row = MountBaseData.Get(mountId))
    write(cell.name, addColorByCharacter(row->Name, quality.value_or(row->Character)));
  setMountStar(cell.stars, cell.stars2, stars);
}
void setMountStar(Node strip, Node strip2, int64_t stars) {
  if (!strip || !strip2) return;
  constexpr double star = 21;
  strip.setSize({star * double(std::min<int64_t>(stars, 5)), star});
  strip2.setActive(stars > 5);
  if (stars > 5) strip2.setSize({star * double(stars - 5), star});
}

void setSex(Node image, int64_t sex) {
  image.setActive(sex != 2);
  if (sex == 0 || sex == 1) image.setSprite(sex == 0 ? "Atlas65/65_ic_man" : "Atlas65/65_ic_woman");
}
void setVIP(Node image, int64_t vipLevel, double scale) {
  constexpr int64_t highest = 100;
  auto row = vipLevelData.Get(vipLevel);
  bool shows =
      row && vipLevel <= highest && vipLevel >= ScriptCallHost::GetGlobalSetupParam("VIPLevel_UIShow");
  image.setActive(shows);
  if (shows) image.setSprite(str("UI/Atlas/NameTitle/", row->IconShow));
  image.setScale(scale);
}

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

std::string formatNumberStr(int64_t number) { return shortened(number, 100000); }
std::string getHeroStarStr(int64_t stars) {
  constexpr std::string_view texts[] = {"一星", "二星", "三星", "四星", "五星",
                                        "六星", "七星", "八星", "九星"};
  return std::string(stars >= 1 && stars <= std::ssize(texts) ? texts[stars - 1] : "");
}
std::string getRaceString(int64_t race) { return CfgComFunc::GetTextStringByString(str("Hero_race", race)); }
std::string getHeroTypeString(int64_t type) {
  return CfgComFunc::GetTextStringByString(str("Hero_type", type));
}

std::string getCostStr(int64_t needs, int64_t owns, bool withOwn, bool swapsColours) {
  bool isGreen = (needs <= owns) != (withOwn && swapsColours);
  return CW::W(isGreen ? "#03A90A" : "#C32E03", withOwn ? str(owns, "/", needs) : str(needs));
}
void formatCostStr(Node text, int64_t needs, int64_t owns, bool withOwn) {
  text.setText(getCostStr(needs, owns, withOwn));
}
void formatCostCoinStr(Node text, int64_t coinType, int64_t needs, bool withOwn) {
  formatCostStr(text, needs, PlayerInfo::getCoinCountByType(coinType), withOwn);
}

namespace {
// How an attribute's value shows.
enum Way { plain, percent, shareOfItself };
int64_t wayOf(int64_t attributeId) {
  for (const auto& pair : ScriptCallHost::GetGlobalSetupTextParam2("AttributeShowWay"))
    if (pair.size() > 1 && pair[0] == attributeId) return pair[1];
  return plain;
}
int64_t wholeOf(int64_t way, int64_t value) { return way == shareOfItself ? math::sum(10000, value) : 10000; }
}  // namespace

std::string getAttrStr(int64_t attributeId, int64_t value) {
  int64_t way = wayOf(attributeId);
  return way == plain ? str(value) : ScriptCallHost::GetPercent(value, wholeOf(way, value));
}
double getAttrValue(int64_t attributeId, int64_t value) {
  switch (wayOf(attributeId)) {
    case percent: return double(value) / 100;
    case shareOfItself: return std::floor(double(value) * 100 / double(wholeOf(shareOfItself, value))) / 100;
    default: return double(value);
  }
}

int64_t getHeroSyntCount(int64_t heroId) {
  auto rowOf = [&](int64_t star) { return HeroStarsData.Get(key(heroId, star)); };
  auto first = rowOf(0);
  int64_t pieces = 0;
  for (int64_t star = 0; first && star < first->StarIniti; ++star) {
    auto row = rowOf(star);
    if (!row) break;
    pieces += row->ItemNum;
  }
  return pieces;
}
int64_t getMountSyntCount(int64_t mountId) {
  auto row = MountStarData.Get(key(mountId, 0));
  return row ? row->NeedItem[0][1] : 0;
}

std::string GetSkillIcon(int64_t type, int64_t id) {
  if (type == skill) return ScriptCallHost::GetSkillSkillIcon(id);
  if (auto row = SkillFixData.Get(id); row && type == skillFix) return row->Icon;
  if (auto row = AttributeInfoData.Get(id); row && type == attribute) return row->Icon;
  return "";
}

}  // namespace Prefabs

MODULE("manager/Prefabs", Prefabs, getAttrStr)
