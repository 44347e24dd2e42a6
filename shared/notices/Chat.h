#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "core/List.h"
#include "host/Callback.h"

namespace layer {
namespace msg {
struct GS2U_channelNotice;
}

// What other features need of the chat: its channels, links in its lines, and notices of the game.
namespace ChatManager {

enum Channels : int64_t {
  Channel_Composite = 1,
  Channel_System,
  Channel_Recruit,
  Channel_World,
  Channel_Scene,
  Channel_CrossServer,
  Channel_Guild,
  Channel_Team,
  Channel_Trumpet,
  Channel_Private,
};

// A link in a line of the chat.
struct ChatLink {
  std::string tag = {};         // stands for it in the line that is sent: "[%0]" an item, "[#0]" a place,
                                // "[~0]" a team, "[!0]" others
  std::string shown = {};       // stands for it while the player writes: "[Sword]", "Plains<12,5>"
  std::string plain = {};       // is sent instead to channels that take no links
  List<int64_t> values = {};    // of an item: its id in the bag, its id in the tables, quality and stars
  std::string itemRecord = {};  // all about a piece, as the feature that owns it writes it for the chat
};
ChatLink itemLink(
    int64_t id, int64_t itemId, std::string record, std::optional<int64_t> quality = {}, int64_t star = 0);
ChatLink placeLink(int64_t mapId, double x, double z, std::optional<int64_t> border = {});

void sendLine(
    int64_t channel, std::string_view text, const ChatLink& = {}, int64_t receiver = 0,
    const Callback<>& sent = {});  // runs if the line goes out: some cost, and the player may decline
// Opens the world's channel with the link in the line that the player writes.
void showInChat(const ChatLink& link, Callback<> back = {});
// A notice for several channels is added to each; `copy` counts them. Channel_Composite shows only the first.
void addNotice(Channels channel, const msg::GS2U_channelNotice& notice, int64_t copy = 1);
// "[#0]" in the text becomes a link to the position.
void addPlaceLine(Channels channel, std::string_view text, const List<int64_t>& position);

}  // namespace ChatManager
}  // namespace layer
