#pragma once
#include <string>

#include "core/Function.h"
#include "core/List.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/growth/Growth/Cost.h"

namespace layer {

// Breaks down what the player picks in a bag: shows what it gives, and asks ahead of what is precious. A
// feature opens it through a card of its own:
//
//   inline const Screen<BreakDown> StarSoulBreakDownPanel{.path = BreakDown::screen, .name = "XZResolvePanel"};
//   StarSoulBreakDownPanel.Open({.items = looseSouls, .changed = "RefeshMainPanelXZRedPoint", ...});
//   BreakDown::done("RefeshMainPanelXZRedPoint", "AutoExport2528");  // once the server has done it
//
// Things are known by the m_id of their cells.
struct BreakDown {
  static constexpr std::string_view screen = "ui/Common/BreakDownPanel";

  Function<List<ItemCellData>()> items;                     // what may go
  std::string changed;                                      // the event at which it is asked anew
  std::string_view line = {};                               // which one, where several raise the same event
  Function<bool(const ItemCellData&)> preselected = {};     // is chosen as the screen opens
  Function<bool(const ItemCellData&)> precious = {};        // is asked about first
  Function<std::string(const ItemCellData&)> warning = {};  // in these words, about the first of them
  bool showsPrecious = false;                               // all of them, beside the warning
  std::string dayMark = {};                                 // the player may ask not to be asked again today
  Function<List<ItemCellData>(const List<int64_t>& ids)> gives;
  Function<void(const List<int64_t>& ids)> ask;  // sends the request
  // The player may have twice as much come of it, for a price.
  Function<List<Cost>(const List<int64_t>& ids)> twiceCosts = {};
  Function<void(const List<int64_t>& ids)> askTwice = {};
  int64_t material = 0;  // shows even while nothing that is picked gives it
  std::string titleKey = "fuwentext9", buttonKey = titleKey;
  std::string noneKey = "FLMZText022";  // says that nothing is picked
  std::string automatic = {};           // the device's setting for doing it without the player

  // What the player lets go by themselves, which `preselected` may ask. The device remembers it for each
  // player, counted from the last option.
  struct Filter {
    std::string_view setting;
    int64_t usual = 1;
    Function<List<std::string>()> options;
    int64_t value() const;
    void choose(int64_t option) const;
  };
  List<const Filter*> filters = {};
  int64_t bagSize = 0;  // the rest of the grid shows empty

  // Says so, and what it gave; the event is raised. That and `line` tell what it was.
  static void tellDone(std::string_view changed, std::string_view textKey, std::string_view line = {});
};

}  // namespace layer
