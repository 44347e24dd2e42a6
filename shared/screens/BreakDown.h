#pragma once
#include <string>

#include "core/Function.h"
#include "core/List.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/growth/Growth/Cost.h"

namespace layer {

// A screen on which the player picks pieces of a bag and breaks them down. It shows what they give, and asks
// first if any of them is precious. A feature opens it through a card of its own:
//
//   inline const Screen<BreakDown> StarSoulBreakDownPanel{.path = BreakDown::screen, .name = "XZResolvePanel"};
//   StarSoulBreakDownPanel.Open({.items = looseSouls, .changed = "RefeshMainPanelXZRedPoint", ...});
//   BreakDown::tellDone("RefeshMainPanelXZRedPoint", "AutoExport2528");  // once the server has done it
//
// The ids below are the m_id of the pieces' cells.
struct BreakDown {
  static constexpr std::string_view screen = "ui/Common/BreakDownPanel";

  Function<List<ItemCellData>()> items;                     // the pieces to choose from
  std::string changed;                                      // the event at which items() is called again
  std::string_view line = {};                               // tells screens apart that name the same event
  Function<bool(const ItemCellData&)> preselected = {};     // pieces that are chosen when the screen opens
  Function<bool(const ItemCellData&)> precious = {};        // pieces that the player is asked about first
  Function<std::string(const ItemCellData&)> warning = {};  // what it says, for the first such piece
  bool showsPrecious = false;                               // the question shows all of these pieces
  std::string dayMark = {};  // see DayMarks.h: set once the player wants no more such questions today
  Function<List<ItemCellData>(const List<int64_t>& ids)> gives;
  Function<void(const List<int64_t>& ids)> ask;  // sends the request
  // For a price the player may get twice as much.
  Function<List<Cost>(const List<int64_t>& ids)> twiceCosts = {};
  Function<void(const List<int64_t>& ids)> askTwice = {};
  int64_t material = 0;  // an item that shows among the gains even if no chosen piece gives it
  std::string titleKey = "fuwentext9", buttonKey = titleKey;
  std::string noneKey = "FLMZText022";  // the text that says that nothing is chosen
  std::string automatic = {};           // the device's setting for doing it automatically; "": there is none

  // A list of options by which `preselected` may choose, such as a quality. The device remembers the player's
  // option. Its value counts from the last one: that is 1.
  struct Filter {
    std::string_view setting;
    int64_t usual = 1;
    Function<List<std::string>()> options;
    int64_t value() const;
    void choose(int64_t option) const;
  };
  List<const Filter*> filters = {};
  int64_t bagSize = 0;  // how many cells show at least, the rest of them empty

  // For the handler of the reply: shows the text and what the pieces gave, and raises the event. `changed`
  // and `line` are those of the screen.
  static void tellDone(std::string_view changed, std::string_view textKey, std::string_view line = {});
};

}  // namespace layer
