#include "shared/cells/Prefabs/Cells.h"

#include "core/str.h"
#include "features/growth/Growth/Growth.h"
#include "features/guides/GuideManager.h"
#include "features/player/PlayerInfo.h"
#include "features/wars/manor/ManorManager.h"
#include "host/Items.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/BuffShowManager.h"
#include "schema/GuideManager.h"
#include "schema/Prefabs.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Prefabs/Costs.h"
#include "shared/notices/say.h"

namespace Prefabs {
namespace {

constexpr std::string_view itemPrefab = "UI/Prefabs/CommonPrefabs/ItemPrefabCommom";

void write(Node text, const Piece& content) {
  if (text) text.setText(content);
}
void showPlus(Node text, int64_t level) {
  text.setActive(level > 0);
  text.setText(str("+", level));
}

}  // namespace

Node addItem(Node parent, int64_t itemId, std::optional<int64_t> count, bool isLock) {
  Node cell = ScriptCallHost::SyncLoadUIPrefab(itemPrefab, parent);
  cell.child("Image_Icon").setItemIcon(itemId);
  if (count) cell.child("Text_Count").setText(formatNumberStr(*count, 10000));
  if (!ScriptCallHost::ExistItem(itemId)) return {};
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
  setHero(
      {.icon = cell.child("RawImage_Icon"),
       .character = cell.child("Image_Character"),
       .stars = cell.child("Image_Star")},
      heroId, chara, stars);
  showPlus(cell.child("Text_Awaken"), awakenLevel);
  return cell;
}

namespace {
Node addMount(
    std::string_view prefab, Node grid, int64_t mountId, std::optional<int64_t> quality, int64_t stars,
    bool isBattle) {
  Node cell = ScriptCallHost::SyncLoadUIPrefab(prefab, grid);
  setMount(
      {.icon = cell.child("RawImage_Icon"),
       .character = cell.child("Image_Character"),
       .stars = cell.child("Image_Star"),
       .stars2 = cell.child("Image_Star_2")},
      mountId, quality, stars);
  cell.child("Image_Battle").setActive(isBattle);
  return cell;
}
}  // namespace

Node addFullMount(
    Node grid, int64_t mountId, std::optional<int64_t> quality, int64_t stars, bool isBattle,
    int64_t awakenLevel) {
  Node cell = addMount("UI/Prefabs/CommonPrefabs/FullMountItem", grid, mountId, quality, stars, isBattle);
  showPlus(cell.child("WakenLv"), awakenLevel);
  return cell;
}
Node addFetterMount(
    Node grid, int64_t mountId, std::optional<int64_t> quality, int64_t stars, bool isBattle) {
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
      return say("Mount_Quick6", row ? row->level : 0);
    }
    close();
    ManorManager::openLuckeyDrawPanel([] { growthOf(ArrivedPanelEnum::Mount).kind.open(0, 0, 0, {}); });
  });
}

void setItem(const Cell& cell, int64_t itemId, std::optional<int64_t> count, int64_t quality) {
  if (cell.icon) cell.icon.setItemIcon(itemId);
  if (count) write(cell.count, formatNumberStr(*count));
  if (ScriptCallHost::ExistItem(itemId))
    write(cell.name, addColorByItemDataID(ScriptCallHost::GetItemName(itemId), itemId, quality));
}

void setArtifact(
    const Cell& cell, int64_t itemId, int64_t character, std::optional<int64_t> count, std::string_view name,
    int64_t quality) {
  setItem({.icon = cell.icon, .count = cell.count}, itemId, count);
  if (!ScriptCallHost::ExistItem(itemId)) return;
  if (cell.character) cell.character.setActive(true);
  write(
      cell.name,
      addColorByCharacter(
          name.empty() ? ScriptCallHost::GetItemName(itemId) : std::string(name), character, quality));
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
  if (sex != 2) image.setNativeSize();
}
void setVIP(Node image, int64_t vipLevel, double scale) {
  constexpr int64_t highest = 100;
  auto row = vipLevelData.Get(vipLevel);
  bool shows =
      row && vipLevel <= highest && vipLevel >= ScriptCallHost::GetGlobalSetupParam("VIPLevel_UIShow");
  image.setActive(shows);
  if (!shows) return;
  image.setSprite(str("UI/Atlas/NameTitle/", row->IconShow));
  image.setNativeSize();
  image.setScale(scale);
}

}  // namespace Prefabs
