#pragma once
#include <map>

#include "core/List.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

// The popups that show what the player got, one after the other.
namespace layer::CommonNotice {

// Ten items fit on a popup; more items open further ones. `text` replaces the hint that stands below them,
// and `closeEvent` runs once the last popup has closed.
void showGained(
    List<ItemCellData> gained, Callback<> closeEvent = {}, std::string text = {}, bool autoClose = false);
// `amounts`: the id of an item or the type of a currency -> how many the player got.
void showGainedAmounts(const std::map<int64_t, int64_t>& amounts);

struct GotItemsPopup {
  List<ItemCellData> items;
  std::string text = {};
  bool autoClose = false;
  Callback<> closeEvent = {};
};
inline const Screen<GotItemsPopup> GotItemsPanel{.path = "ui/Common/CommonAnim", .chain = 1900, .layer = 2};

int64_t waitingPopups();                // how many still wait to be shown
void callAfterPopups(Callback<> next);  // `next` runs once no popup waits any more
void runAfterPopups();                  // runs that call if its time has come

// For an item that gives something the player may already own. If they do, tells what it gives instead, and
// asks whether to use it; `id` is that of the stack. False if there is nothing to ask.
bool askIfOwned(int64_t id, int64_t itemId, const WayBack& way = {});

}  // namespace layer::CommonNotice
