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

// The channels of the chat, what its lines can lead to, and how the game writes there itself.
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

// What a line can lead to. Whoever offers an item knows what its record is.
struct ChatLink {
  std::string tag = {};       // "[%0]" an item, "[#0]" a place, "[~0]" a team, "[!0]" others
  std::string shown = {};     // in its place where the player writes: "[Sword]", "Plains<12,5>"
  std::string plain = {};     // where links may not go
  List<int64_t> values = {};  // of an item: its id, its kind, quality and stars
  std::string itemRecord = {};
};
ChatLink itemLink(
    int64_t id, int64_t itemId, std::string record, std::optional<int64_t> quality = {}, int64_t star = 0);
ChatLink placeLink(int64_t mapId, double x, double z, std::optional<int64_t> border = {});

void sendLine(
    int64_t channel, std::string_view text, const ChatLink& = {}, int64_t receiver = 0,
    const Callback<>& sent = {});  // runs if the line goes out: some cost, and the player may decline
// Opens the chat of the world, with the link where the player writes.
void showInChat(const ChatLink& link, Callback<> back = {});
// Only the first copy of a notice also stands in the composite channel.
void addNotice(Channels channel, const msg::GS2U_channelNotice& notice, int64_t copy = 1);
// "[#0]" in the text is the place that the position names.
void addPlaceLine(Channels channel, std::string_view text, const List<int64_t>& position);

}  // namespace ChatManager
}  // namespace layer
