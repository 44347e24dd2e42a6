/*
 * Loads prefabs into a parent and fills their children, which it finds by fixed paths, with icons,
 * stars, levels and names. Cells of one kind are reused: they come from loadOnce, so a second call
 * for the same parent finds the old cell and writes over it. The others are loaded anew with each
 * call. The small fillers for stars, sex and VIP level work on nodes that a caller already has,
 * and the cells use the same star fillers. Callers by name reach some of this through thin
 * wrappers that look up the child first.
 */
#include "shared/cells/Prefabs/Cells.h"

#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/str.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Titles.h"
#include "schema/GuideManager.h"
#include "screens/detours.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/say.h"
#include "shared/player/Sex.h"

namespace layer {
namespace Prefabs {
namespace {

// The cell is found again by its name with "(Clone)", so a parent holds one cell of each prefab.
// Fillers must therefore set every part that can differ between calls, also to switch it off.
Node addOnce(std::string_view prefab, Node grid) {
  return loadOnce(grid, str(prefab, "(Clone)"), str("UI/Prefabs/CommonPrefabs/", prefab));
}
// Switches Image_Character on explicitly, as showPlainHero hides a child of that name.
Node showPicture(Node cell, int64_t itemId) {
  cell.child("RawImage_Icon").setItemIcon(itemId);
  cell.child("Image_Character").setActive(true);
  return cell;
}
void showMountStars(Node cell, int64_t stars) {
  fillMountStars(cell.child("Image_Star"), cell.child("Image_Star_2"), stars);
}
// Level 0 hides the text, which matters for a reused cell that showed a level before.
void showPlus(Node text, int64_t level) {
  text.setActive(level > 0);
  text.setText(str("+", level));
}

}  // namespace

Node addHeroCell(Node grid, int64_t heroId, int64_t stars, int64_t awakenLevel) {
  const Node cell = showPicture(addOnce("FullHeroItem", grid), heroId);
  fillHeroStars(cell.child("Image_Star"), stars);
  showPlus(cell.child("Text_Awaken"), awakenLevel);
  return cell;
}

Node addMountCell(Node grid, int64_t mountId, int64_t stars, int64_t awakenLevel) {
  const Node cell = showPicture(addOnce("FullMountItem", grid), mountId);
  showMountStars(cell, stars);
  // A mount in this cell is never marked as in battle; addBondMount is the one that can show the
  // mark.
  cell.child("Image_Battle").setActive(false);
  showPlus(cell.child("WakenLv"), awakenLevel);
  return cell;
}

Node addBondMount(Node grid, int64_t mountId, int64_t stars, bool isInBattle) {
  const Node cell =
      showPicture(ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/MountPanels/FetterMountItem", grid), mountId);
  showMountStars(cell, stars);
  cell.child("Image_Battle").setActive(isInBattle);
  return cell;
}

Node addBuff(Node parent, int64_t buffId) {
  const Node cell = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/CommonPrefabs/ItemPrefabCommom", parent);
  cell.child("Image_Icon").setTexture(ItemDisplay::buffTexture(buffId));
  return cell;
}

Node addChatEmotion(Node parent, int64_t emotionId) {
  const Node cell = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/ChatPanels/ChatEmotionItem", parent);
  ScriptCallHost::AddUIEmotion(cell, emotionId);
  return cell;
}

void addResultName(Node parent, std::string_view name, int64_t battleValue) {
  const Node cell =
      ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/CommonPrefabs/ResultPlayerNamePrefab", parent);
  cell.setText(name);
  cell.child("BattleText").setText(battleValue);
}

void addWayToMounts(Node parent, const WayBack& way) {
  const Node card = addOnce("GetMountPrefab", parent);
  // Counts along with the paths: the name gets Mount_Quick1, the three descriptions 2 to 4 and the
  // button 5. Reordering the paths would swap the texts.
  int64_t number = 0;
  for (auto text : {"Image_Name/Text", "Text_Desc_1", "Text_Desc_2", "Text_Desc_3", "Button/Text"})
    card.child(text).setText(ScriptCallHost::phrase(str("Mount_Quick", ++number)));
  // Captures a copy of `way`, because the press comes after this function has returned and the
  // caller's object may be gone.
  card.child("Button").onPress([way] {
    // The id of the function that must be open, both for the lock and for its row in
    // OpenactionData.
    constexpr int64_t manors = 69;
    if (GuideManager::isLocked(manors))
      return say("Mount_Quick6", OpenactionData.Get(manors).orEmpty().level);
    // Leaving comes before the other panel opens, and that panel is handed `back`.
    way.leave();
    callFeature("ManorManager.openLuckeyDrawPanel", {asValue(way.back)});
  });
}

void showPlainHero(Node cell, int64_t heroId, std::string_view name) {
  for (auto mark : {"Image_Character", "Image_Star", "Image_Piece"}) cell.child(mark).setActive(false);
  cell.child("Image_BG").setSprite("GongYongUI/GY_fangtouxkk");
  cell.child("RawImage_Icon").setItemIcon(heroId);
  cell.child("Text_Name").setText(name);
}

// Only the width depends on the stars, with 28 for each: 3 stars make 84 by 30.
void fillHeroStars(Node strip, int64_t stars) { strip.setSize({28 * double(stars), 30}); }
// Seven stars make 105 for the first strip and 42 for the second. Up to five, the second strip is
// hidden and keeps its old size.
void fillMountStars(Node strip, Node secondStrip, int64_t stars) {
  constexpr double star = 21;
  constexpr int64_t ofFirst = 5;
  strip.setSize({star * double(std::min(stars, ofFirst)), star});
  secondStrip.setActive(stars > ofFirst);
  if (stars > ofFirst) secondStrip.setSize({star * double(stars - ofFirst), star});
}

// Any value other than untold and woman gets the man's icon.
void setSex(Node image, int64_t sex) {
  image.setActive(sex != Sex::untold);
  if (sex == Sex::untold) return;
  image.setSprite(sex == Sex::woman ? "Atlas65/65_ic_woman" : "Atlas65/65_ic_man");
  // The native size is that of the current sprite, so this has to follow setSprite.
  image.setNativeSize();
}

// Shows levels from VIPLevel_UIShow up to 100, both included. Outside that range the image is
// hidden and its sprite is left alone.
void setVIP(Node image, int64_t level, double scale) {
  constexpr int64_t highest = 100;
  const bool shows = level >= ScriptCallHost::GetGlobalSetupParam("VIPLevel_UIShow") && level <= highest;
  image.setActive(shows);
  if (!shows) return;
  image.setSprite("UI/Atlas/NameTitle/" + ScriptCallHost::GetvipLevelIconShow(level));
  image.setNativeSize();
  // A scale of 1 leaves the image with the scale it already has.
  if (scale != 1) image.setScale(scale);
}

namespace byName {
// The quality isn't used, but callers pass their arguments by position, so it has to keep its
// place.
static Node addFetterMount(
    Node grid, int64_t mountId, const Value& /*quality*/, int64_t stars, bool isInBattle) {
  return Prefabs::addBondMount(grid, mountId, stars, isInBattle);
}
static void setSex(Node parent, std::string_view image, int64_t sex) {
  Prefabs::setSex(parent.child(image), sex);
}
// Callers may leave out the scale, which then counts as 1.
static void setVIP(Node parent, std::string_view image, int64_t level, std::optional<double> scale) {
  Prefabs::setVIP(parent.child(image), level, scale.value_or(1));
}
}  // namespace byName

}  // namespace Prefabs

// Prefabs.cpp registers more functions under this same module name.
MODULE(
    "manager/Prefabs", Prefabs, byName::addFetterMount, addChatEmotion, addResultName,
    knownAs("setHeroUnCharacter", showPlainHero), byName::setSex, byName::setVIP)

}  // namespace layer
