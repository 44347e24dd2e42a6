#pragma once
#include "shared/cells/ItemCellData.h"
#include "shared/screens/Sections.h"

namespace layer {

// What a piece of equipment is, as its tips tell it.
struct PieceCard {
  ItemCellData cell;
  std::string name = {};         // in place of the item's
  List<std::string> facts = {};  // below its name: place, order, score
  int64_t battleValue = 0;       // 0 shows none
  bool isWorn = false;
  bool isTradable = false;
  List<Section> sections = {};
  std::string foot = {};
};

// A piece, beside it the one that is worn in its place, and what the player can do with it. A feature opens
// it through a card of its own:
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
