#pragma once
#include <map>

#include "core/List.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

// What the player got, told by one popup after the other, and what a second piece of something turns into.
namespace layer::CommonNotice {

// The text stands in place of the player's level; closeEvent runs once the last popup has closed.
void showGained(
    List<ItemCellData> gained, Callback<> closeEvent = {}, std::string text = {}, bool autoClose = false);
void showGainedAmounts(const std::map<int64_t, int64_t>& amounts);  // by item or currency type

struct GotItemsPopup {
  List<ItemCellData> items;
  std::string text = {};
  bool autoClose = false;
  Callback<> closeEvent = {};
};
inline const Screen<GotItemsPopup> GotItemsPanel{.path = "ui/Common/CommonAnim", .chain = 1900, .layer = 2};

int64_t waitingPopups();                // popups that still wait
void callAfterPopups(Callback<> next);  // runs once, when no popup waits any more
void runAfterPopups();

// Before an item is used for what the player owns already: shows what it gives instead and asks. False when
// there is nothing to ask.
bool askIfOwned(int64_t id, int64_t itemId, const WayBack& way = {});

}  // namespace layer::CommonNotice
