#pragma once
#include <string_view>

#include "config/Chains.h"
#include "core/Registered.h"
#include "shared/cells/ItemCellData.h"
#include "shared/screens/TipsButton.h"

namespace layer {
namespace msg {
struct EquipPiece;
}  // namespace msg

struct PieceTips;

// What an item is, shown when the player taps its cell. A stack that they hold can be used there. A button
// leads to where more of it can be got: `way.leave` runs before the player goes there, `way.back` when they
// return.
namespace Tips {

struct TipsContent {
  ItemCellData item = {};
  WayBack way = {};
  List<TipsButton> buttons = {};  // further buttons
};
inline const Screen<TipsContent> ItemTipsPanel{
    .path = "ui/TipPanel/ItemTips", .chain = Chains::tipsScreens, .layer = 3};
// The same, but the button that leads to more of the item is always there.
inline const Screen<TipsContent> BigItemTipsPanel{
    .path = "ui/TipPanel/BigItemTips", .chain = Chains::tipsScreens, .layer = 3};

void showTips(const ItemCellData& item, const WayBack& way = {}, const List<TipsButton>& buttons = {});
void reg(Node cell, const ItemCellData& item, const WayBack& way = {});
inline void reg(Node cell, int64_t itemId, const WayBack& way = {}) {
  reg(cell, ItemCellData{.m_itemId = itemId}, way);
}
void regBig(Node cell, const ItemCellData& item, const WayBack& way);

// The tips of a feature for its own kind of items, in place of the usual ones: a piece shows beside the one
// that the player wears in its place.
//
//   const Tips::TipsOfItemType rings{ItemType::lordRing, LordRingTips, [](const ItemCellData& ring) { ... }};
class TipsOfItemType : public Registered<TipsOfItemType> {
 public:
  using Tell = PieceTips (*)(const ItemCellData& piece);
  using Has = bool (*)(int64_t itemId);  // whether it is a piece, if not all items of the type are
  // Reads another player's piece from the record that comes for a link in the chat, or with an offer at the
  // market. `place`: the record of the place where it is worn, if that comes, too.
  using Read = PieceTips (*)(std::string_view record, std::string_view place);
  TipsOfItemType(
      int64_t itemType, const Screen<PieceTips>& screen, Tell tell, Has has = nullptr, Read read = nullptr,
      std::source_location at = std::source_location::current())
      : Registered(at), itemType(itemType), screen(screen), tell(tell), has(has), read(read) {}

  const int64_t itemType;
  const Screen<PieceTips>& screen;
  const Tell tell;
  const Has has;
  const Read read;
};

// For pieces that players link in the chat or offer at the market. Their tips first show what the link or
// offer says; once the piece's record has come, showLinked() fills in the rest, if they are still open.
bool hasRecord(int64_t itemId);
void showLinked(int64_t itemId, std::string_view record);

void showEquipPreview(int64_t itemId, int64_t quality, int64_t star);  // of equipment that nobody has yet
void showBesideWorn(const msg::EquipPiece& piece);
void closeEquipTips();

// A skill as it is now, and its next level if there is one.
struct SkillTips {
  int64_t kind = 1, id = 0, level = 0;  // kind 1: a skill, 2: a correction of one
  int64_t nextId = 0, nextLevel = 0;
  std::string title = {};
};
void showSkillTips(const SkillTips& skill);

}  // namespace Tips
}  // namespace layer
