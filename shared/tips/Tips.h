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

// What an item is, shown when the player taps its cell. A stack that the player holds can be used there, and
// each item that can be got somewhere leads to it. The way is run around that jump.
namespace Tips {

struct TipsContent {
  ItemCellData item = {};
  WayBack way = {};
  List<TipsButton> buttons = {};  // besides those
};
inline const Screen<TipsContent> ItemTipsPanel{
    .path = "ui/TipPanel/ItemTips", .chain = Chains::tipsScreens, .layer = 3};
// Always leads to where more of it can be got.
inline const Screen<TipsContent> BigItemTipsPanel{
    .path = "ui/TipPanel/BigItemTips", .chain = Chains::tipsScreens, .layer = 3};

void showTips(const ItemCellData& item, const WayBack& way = {}, const List<TipsButton>& buttons = {});
void reg(Node cell, const ItemCellData& item, const WayBack& way = {});
inline void reg(Node cell, int64_t itemId, const WayBack& way = {}) {
  reg(cell, ItemCellData{.m_itemId = itemId}, way);
}
void regBig(Node cell, const ItemCellData& item, const WayBack& way);

// What a feature tells of its own kind of items in place of the usual tips: a piece stands beside the one
// that the player wears in its place.
//
//   const Tips::TipsOfItemType rings{ItemType::lordRing, LordRingTips, [](const ItemCellData& ring) { ... }};
class TipsOfItemType : public Registered<TipsOfItemType> {
 public:
  using Tell = PieceTips (*)(const ItemCellData& piece);
  using Has = bool (*)(int64_t itemId);  // where other items of that type aren't pieces
  // Another player's, as chat links tell of it. After that of a worn piece the record of its place may follow.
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

// Pieces that players link in the chat show at first what the link says of them, then all that their record
// tells, if they still show.
bool hasRecord(int64_t itemId);
void showLinked(int64_t itemId, std::string_view record);

void showEquipPreview(int64_t itemId, int64_t quality, int64_t star);  // of equipment, by itself
void showBesideWorn(const msg::EquipPiece& piece);
void closeEquipTips();

// A skill as it is, and its next step if there is one: 1 a skill, 2 a correction.
struct SkillTips {
  int64_t kind = 1, id = 0, level = 0;
  int64_t nextId = 0, nextLevel = 0;
  std::string title = {};
};
void showSkillTips(const SkillTips& skill);

}  // namespace Tips
}  // namespace layer
