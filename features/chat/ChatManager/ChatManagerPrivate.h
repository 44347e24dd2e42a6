#pragma once
#include "features/chat/ChatManager/ChatManager.h"

// Shared by the sources of the chat alone.
namespace layer::ChatManager {

const ChatRecord& keepLine(ChatRecord line);        // keeps it, in the lists of its channels
std::string_view beginning(std::string_view text);  // as much of it as a line may hold
ChatRecord* findVoice(int64_t voiceKey, bool isPrivate);
int64_t partnerOf(const ChatRecord& line);  // with whom a private one is exchanged
std::string maskBadWords(std::string_view text);

void GS2U_ViewChatEquip(const msg::GS2U_ViewChatEquip& item);

// The values of a link to something else than a place, an item or a team: how many follow, what it leads to,
// and which map or player that is about.
enum OtherLink : int64_t { battlefield = 1, wish };
inline List<int64_t> otherLink(OtherLink what, int64_t about) { return {2, what, about}; }

inline constexpr std::string_view nobodyWrites = "-";
struct ChannelLook {
  std::string_view name, tag, shortTag, background, colour;  // keys, but for the picture
  std::string_view cooldown = {};                            // key, or nobodyWrites
};
LookupResult<ChannelLook> lookOf(int64_t channel);

void stopAfterRefusal();  // the latest that the player sent

void startReceiving();
void stopReceiving();

}  // namespace layer::ChatManager
