#pragma once
#include "features/chat/ChatManager/ChatManager.h"

// Only for the sources of the chat.
namespace layer::ChatManager {

const ChatRecord& keepLine(ChatRecord line);        // adds the line to its channels, and returns the kept one
std::string_view beginning(std::string_view text);  // as much of the text as a line may hold
ChatRecord* findVoice(int64_t voiceKey, bool isPrivate);
int64_t otherPlayerOf(const ChatRecord& line);    // the other player of a private line
std::string maskBadWords(std::string_view text);  // those that the host's BlockKeywords() lets pass

void GS2U_ViewChatEquip(const msg::GS2U_ViewChatEquip& item);

// The values of a link to something else than a place, an item or a team: how many follow, what it leads to,
// and which map or player that is about.
enum OtherLink : int64_t { battlefield = 1, wish };
inline List<int64_t> otherLink(OtherLink kind, int64_t about) { return {2, kind, about}; }

inline constexpr std::string_view nobodyWrites = "-";
struct ChannelLook {
  // Keys of texts, but `background` is a picture, and `colour` the key of a setup.
  std::string_view name, tag, shortTag, background, colour;
  // The key of the setup that tells how many seconds the channel rests after a line; or nobodyWrites.
  std::string_view cooldown = {};
};
LookupResult<ChannelLook> lookOf(int64_t channel);

void stopAfterRefusal();  // ends a repeated line if it was the one that the server has refused

void startReceiving();
void stopReceiving();

}  // namespace layer::ChatManager
