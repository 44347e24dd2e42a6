#pragma once
#include "shared/cells/ItemCellData.h"
#include "shared/screens/Sections.h"

namespace layer {

// What the tips of a piece of equipment show of it.
struct PieceCard {
  ItemCellData cell;
  std::string name = {};         // in place of the item's
  List<std::string> facts = {};  // below its name: place, order, score
  int64_t battleValue = 0;       // 0 shows none
  bool isWorn = false;
  bool isTradable = false;
  List<Section> sections = {};
  std::string foot = {};  // the last line
};

// The tips of a piece, beside it the one that the player wears in its place, and buttons. A feature opens
// them through a card of its own:
//
//   inline const Screen<PieceTips> DarkFlameTipsPanel{
//       .path = PieceTips::screen, .name = "AnYanEquipTips", .chain = Chains::tipsScreens, .layer = 3};
struct PieceTips {
  static constexpr std::string_view screen = "ui/Common/PieceTipsPanel";

  PieceCard piece;
  std::optional<PieceCard> worn = {};
  List<TipsButton> buttons = {};
};

}  // namespace layer
