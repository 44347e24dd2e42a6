#pragma once
#include <optional>
#include <string>

#include "core/List.h"
#include "screens/Screen.h"

namespace layer {

// A button beside the tips of an item, or below a list. It closes them after its call.
struct TipsButton {
  std::string name;
  Callback<> func = {};
  std::string image = {};
  bool showRedPoint = false;
};

// Opens the chat with the piece where the player writes. The record is what the chat sends of it.
TipsButton chatButton(
    int64_t uid, int64_t itemId, std::string record, const WayBack& way, std::optional<int64_t> quality = {},
    int64_t star = 0);

// Sells it to other players: only what isn't bound and has a price, once the market is open.
void addMarketButton(
    List<TipsButton>& buttons, int64_t uid, int64_t itemId, bool isBound, const WayBack& way);

// Fills a node with them, copies of its child "Button". Each closes the screen after its call.
void showTipsButtons(Node parent, const List<TipsButton>& buttons, const Callback<>& close);

}  // namespace layer
