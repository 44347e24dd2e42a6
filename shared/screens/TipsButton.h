#pragma once
#include <optional>
#include <string>

#include "core/List.h"
#include "screens/Screen.h"

namespace layer {

// A button beside the tips of an item, or below a list. Their screen closes after its call.
struct TipsButton {
  std::string name;
  Callback<> press = {};
  std::string image = {};
  bool showsRedPoint = false;
};

// Opens the chat with a link to the piece in the line that the player writes; `record`: see ChatLink.
TipsButton chatButton(
    int64_t uid, int64_t itemId, std::string record, const WayBack& way, std::optional<int64_t> quality = {},
    int64_t star = 0);

// Leads to the market, where the player can sell the piece to others. There is no such button for bound
// pieces, pieces without a price, or before the market is open.
void addMarketButton(
    List<TipsButton>& buttons, int64_t uid, int64_t itemId, bool isBound, const WayBack& way);

// Fills a node with the buttons: copies of its child "Button". Each runs `close` after its own call.
void showTipsButtons(Node parent, const List<TipsButton>& buttons, const Callback<>& close);

}  // namespace layer
