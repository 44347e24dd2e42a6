/*
 * Puts marks on an item's cell: stars, an arrow, shining effects, and tags for fragments, cloaks
 * and rarity. The tags that come from prefabs pass through loadOverlay, which finds an earlier tag
 * by its name, so drawing a cell again changes that tag and adds no second one. For effects,
 * showEffects chooses between an item's own paths and the setup's conditions for equipment; the
 * helpers return an animation or nothing, and playPictures turns nothing into a hidden node. No
 * state is kept here beyond the nodes themselves.
 */
#include "shared/cells/ItemDisplay/Marks.h"
#include "config/ItemType.h"
#include "config/columns.h"
#include "core/print.h"
#include "host/CellMarks.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "schema/Host.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growable.h"

namespace layer {

using ScriptCallHost::Pictures;

namespace ItemDisplay {

// An overlay that is already there comes back untouched: scale, position and place are set just
// once, after loading. Callers therefore set what depends on the item, such as visibility or
// sprite, after each call.
Node loadOverlay(Node cell, const Overlay& overlay) {
  if (cell.hasChild(overlay.name)) return cell.child(overlay.name);
  const Node node = Prefabs::loadOnce(cell, overlay.name, overlay.prefab);
  node.setScale(1);
  node.setPosition(overlay.position);
  node.setSiblingIndex(overlay.place);
  return node;
}

// A cell 40 wide gives 0.5, one 160 wide gives 1, as marks never grow. A width of 0 also gives 1,
// since a scale of 0 would make the mark vanish.
double scaleOf(Node cell) {
  double width = cell.size().width;
  return width > 0 ? std::min(width / 80, 1.0) : 1;
}

// With `ofRune`, three stars light Star1 to Star3 in a frame 54 high, while four light Star1 alone
// beside the text "4". A column lights up to six stars, but its frame stops growing at four, which
// is 72 high.
void drawStars(Node equip, int64_t stars, Stars kind) {
  constexpr int64_t most = 6;
  Node frame = equip.child("Stars");
  frame.setActive(stars > 0);
  bool counted = kind == Stars::counted || (kind == Stars::ofRune && stars > 3);
  frame.child("Di").setActive(counted);
  frame.child("StarCount").setText(counted ? str(stars) : "");
  for (int64_t i = 1; i <= most; ++i) frame.child(str("Star", i)).setActive(i <= (counted ? 1 : stars));
  int64_t tall = kind == Stars::column ? std::min<int64_t>(stars, 4) : stars;
  frame.setSize({24, 18 * double(tall)});
}

void show(Node compare, Arrow arrow) {
  // Indexed by Arrow, so the order must match that enum. The first entry just holds the place of
  // `none`, which hides the node and sets no sprite.
  constexpr std::string_view sprites[] = {
      "", "Atlas00/00_oth_ShangLv01", "Atlas00/00_oth_XiaHong01", "Atlas00/00_oth_JinYong01"};
  compare.setActive(arrow != Arrow::none);
  if (arrow != Arrow::none) compare.setSprite(sprites[static_cast<size_t>(arrow)]);
}

// Effects

namespace {

// An effect with which equipment shines. The setup tells its path, and three numbers: mostly the lowest
// order, quality and stars that have it.
struct Light {
  std::array<int64_t, 3> numbers = {};
  std::string path;

  // A setup without a first row of at least three numbers counts as missing: the path is cleared,
  // the Light tests false, and the numbers stay 0. Test the Light before relying on its numbers.
  explicit Light(std::string_view key) : path(ScriptCallHost::GetGlobalSetupTextParam(key)) {
    const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2(key);
    if (rows.empty() || rows[0].size() < 3) path.clear();
    else numbers = columns<3>(rows[0]);
  }
  explicit operator bool() const { return !path.empty(); }
};

// The folder is the path up to its first slash: "longtou/x" lies in
// "UI/Sprites/animTexture/longtou". A path without a slash is taken whole.
Pictures pictures(
    const std::string& path, std::vector<int64_t> numbers, std::string_view form, int64_t interval = 0) {
  return {
      path, std::move(numbers), interval, "UI/Sprites/animTexture/" + path.substr(0, path.find('/')), form};
}

// Hiding the node matters when a cell is used again: otherwise the effect of the former item would
// go on.
void playPictures(Node node, const std::optional<Pictures>& animation) {
  if (animation) ScriptCallHost::Play(node, *animation);
  else node.setActive(false);
}

// There are several tiers of this glow. Only the highest one that the piece's quality reaches is looked at:
// if the piece has too low an order or too few stars for it, it doesn't glow at all.
std::optional<Pictures> glowOfPiece(int64_t order, int64_t quality, int64_t stars) {
  std::optional<Light> best;
  int64_t highest = 0;
  for (auto key :
       {"EqiupCharacterVFXControl", "EqiupCharacterVFXPinkControl", "EqiupCharacterVFXgoldControl",
        "EqiupCharacterVFXsuperControl"}) {
    const Light tier(key);
    const auto [leastOrder, leastQuality, leastStars] = tier.numbers;
    // The keys may stand in any order, as the highest quality within reach wins. Of two tiers with
    // the same quality the later key wins, because the comparison is strict.
    if (!tier || leastQuality > quality || (best && leastQuality < highest)) continue;
    best = tier;
    highest = leastQuality;
  }
  if (!best) return {};
  const auto [leastOrder, leastQuality, leastStars] = best->numbers;
  if (order < leastOrder || stars < leastStars) return {};
  return pictures(best->path, {12, 4}, "m");
}

std::optional<Pictures> sweepOfPiece(int64_t order, int64_t quality, int64_t stars) {
  constexpr int64_t highest = 7;
  const Light ofDragons("DragonGodEqiupLight"), usual("EqiupLight");
  // This setup orders its numbers differently: least order, least stars, then the interval. The
  // quality it needs is fixed at 7.
  const auto [dragonOrder, dragonStars, interval] = ofDragons.numbers;
  // A piece that misses one of these conditions isn't refused yet: it can still get the usual
  // sweep below, which has its own limits.
  if (ofDragons && quality >= highest && order >= dragonOrder && stars >= dragonStars)
    return pictures(ofDragons.path, {12, 2, 5}, "h", interval);
  const auto [leastOrder, leastQuality, leastStars] = usual.numbers;
  if (!usual || order < leastOrder || quality < leastQuality || stars < leastStars) return {};
  return pictures(usual.path, {12, 2, 30}, "h");
}

std::optional<Pictures> glowOf(const std::string& path) {
  if (path.empty()) return {};
  return pictures(path, {12, 4}, path.starts_with("Fx_Items_Glittering_1/") ? "h" : "m");
}

std::optional<Pictures> sweepOf(const std::string& path) {
  if (path.empty()) return {};
  bool isBright = path.starts_with("Fx_Items_Glittering_1/") || path.starts_with("longtou/");
  auto sweep = pictures(
      path, {path == "dongtai/dongtai_" ? 4 : 12, path == "dongtai/dongtai_" ? 6 : 4}, isBright ? "h" : "m");
  // The interval belongs to one effect, recognised by comparing the item's path with the one in
  // this setup. Other paths keep the interval 0.
  constexpr std::string_view precious = "DragonGodItemLight";
  if (path == ScriptCallHost::GetGlobalSetupTextParam(precious))
    sweep.interval = ScriptCallHost::GetGlobalSetupTextParam2ByIndexIJ(precious, 0, 0);
  return sweep;
}

}  // namespace

// Equipment and ornaments shine by order, quality and stars. Other items take both paths from
// their own row, so there quality and stars change nothing. An item in no table returns before a
// node is touched and leaves the effects as they were.
void showEffects(Node cell, int64_t itemId, int64_t quality, int64_t stars) {
  auto item = ItemData.Get(itemId);
  if (!item) return printWarning(str("道具id找不到数据，Id：", itemId));
  Node glow = cell.child("vfx"), sweep = glow.child("saoguang");
  if (item->ItemType != ItemType::equipment && item->ItemType != ItemType::ornament) {
    playPictures(sweep, sweepOf(item->ImportantVFX));
    return playPictures(glow, glowOf(item->CharacterVFX));
  }
  // Equipment gets its order from EquipManager, ornaments from their own row.
  int64_t order = item->ItemType == ItemType::equipment ? EquipManager::orderOf(itemId) : item->Order;
  playPictures(sweep, sweepOfPiece(order, quality, stars));
  playPictures(glow, glowOfPiece(order, quality, stars));
}

// Tags

constexpr int64_t lastSibling = 1000;  // makes a node the last of its siblings

// This switches the tag on but never off: for other items it returns before looking at the cell.
void markIfFragment(Node cell, int64_t itemId) {
  if (ItemData.Get(itemId).orEmpty().DebrisJudge != 1) return;
  Node tag = loadOverlay(cell, {"Node_Frag", "UI/Prefabs/Common/ItemClassPrefab_Fragment", 5, {3, -3, 0}});
  tag.setActive(true);
  tag.setNativeSize();
  // A new overlay has the scale 1, so the tag is fitted to the cell here.
  tag.setScale(scaleOf(cell));
}

Node markAsFragment(Node frame) {
  if (!frame) return {};
  // The Painter hides this flag by the name "fragmentflag" when the border gets another item, so
  // the name must stay the same in both places.
  const Node flag = loadOverlay(
      frame, {"fragmentflag", "UI/Prefabs/EquipUpgrade/SingleFragmentFlag", lastSibling, {4, -4, 0}});
  flag.setActive(true);
  return flag;
}

void markCloak(Node frame, std::string_view level) {
  constexpr Overlay mark{
      "ItemPrefabPiFengLevel", "UI/Prefabs/EquipUpgrade/ItemPrefabPiFengLevel", lastSibling, {0, -4, 0}};
  // An empty level loads no prefab just to hide it, but a text left from an earlier cloak is still
  // found and switched off below.
  if (!frame || (level.empty() && !frame.hasChild(mark.name))) return;
  const Node text = loadOverlay(frame, mark);
  text.setActive(!level.empty());
  text.setText(level);
}

Node markAsMakeable(Node parent) {
  if (!parent) printError("合成标记父节点为空");
  if (!parent) return {};
  const Node mark =
      loadOverlay(parent, {"CompoundIcon", "UI/Prefabs/Common/CompoundIcon", lastSibling, {3, 3, 0}});
  mark.setActive(true);
  return mark;
}

Node markAssembled(Node parent) {
  if (!parent) printError("装配标记父节点为空");
  return parent ? ScriptCallHost::SetAssembleFlag(parent) : parent;
}

namespace {

// Shows the sprite with this index; hides the tag if there is none.
void showSpriteAt(Node tag, std::optional<int64_t> index, std::span<const std::string_view> sprites) {
  // Indexes count from 0. The signed comparison refuses -1 before the cast, which would turn it
  // into a huge index.
  bool has = index && *index >= 0 && *index < std::ssize(sprites);
  tag.setActive(has);
  if (has) tag.setSprite(sprites[static_cast<size_t>(*index)]);
}

}  // namespace

// Items whose kind has no rarity return before a tag is loaded or changed. A rarity outside the
// four sprites hides the tag.
void markRarity(Node cell, int64_t itemId) {
  constexpr std::string_view rare[] = {
      "Atlas00/00_oth_A", "Atlas00/00_oth_S", "Atlas00/00_oth_SS", "Atlas00/00_oth_SSS"};
  constexpr std::string_view elements[] = {
      "Atlas00/00_ic_Huo", "Atlas00/00_ic_Shui", "Atlas00/00_ic_Feng", "Atlas00/00_ic_Tu"};
  using namespace ScriptCallHost;
  auto [kind, item] = Growable::ofItem(itemId);
  if (!kind.rarity) return;
  // Rarity and element are looked up under the id that the item stands for: the first use
  // parameter if its use type is one for cards, the second for a piece, otherwise the item itself.
  const int64_t id = Growable::ofCard(GetItemUseType(itemId)).cards ? GetItemUseParam1(itemId)
                     : item.isPiece                                 ? GetItemUseParam2(itemId)
                                                                    : itemId;
  Node tag = loadOverlay(cell, {"Node_Rarity", "UI/Prefabs/Common/ItemClassPrefab_Rarity", 5, {-3, -3, 0}});
  showSpriteAt(tag, kind.rarity(id), rare);
  tag.setScale(scaleOf(cell) * 0.8);

  if (!kind.element || !item.isPiece) return;
  Node element =
      loadOverlay(cell, {"Node_Sprite", "UI/Prefabs/Common/ItemClassPrefab_Sprite", 5, {-3, -25, 0}});
  showSpriteAt(element, kind.element(id), elements);
}

}  // namespace ItemDisplay
}  // namespace layer
