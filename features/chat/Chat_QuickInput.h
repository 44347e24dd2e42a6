#pragma once
#include "features/chat/NewChatManager/NewChatManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

// Pieces that are ready to be written: emoji, items, phrases, and where the player is. Who asked for them
// hears what the player picks.
struct QuickInput {
  bool toAll = false;  // lines to all have phrases of their own
  Callback<std::string> phrase = {}, emoji = {};
  Callback<NewChatManager::ChatLink> item = {}, place = {};
};
inline const Screen<QuickInput> Chat_QuickInputPanel{
    .path = "ui/Communication/Chat_QuickInputPanel", .chain = 510, .layer = 2};

// Items that a feature has to show in the chat, told in its own source. The numbers set the order.
//
//   const ChatOffer runes{3, "AutoExport674", [] { ... }};
class ChatOffer {
 public:
  struct Piece {
    ItemCellData cell;
    NewChatManager::ChatLink link;
    bool isWorn = false;
  };
  ChatOffer(int64_t number, std::string_view name, List<Piece> (*all)());
  ChatOffer(const ChatOffer&) = delete;

  const int64_t number;
  const std::string_view name;  // a text's key
  List<Piece> (*const all)();
  const ChatOffer* const next;
};
