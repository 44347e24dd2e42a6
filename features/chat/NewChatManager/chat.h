#pragma once
#include "features/chat/NewChatManager.h"

// Shared by the sources of the chat alone.
namespace NewChatManager {

const ChatRecord& CacheChatData(ChatRecord line);   // keeps it, in the lists of its channels
std::string_view beginning(std::string_view text);  // as much of it as a line may hold
ChatRecord* findVoice(int64_t voiceKey, bool isPrivate);
int64_t GetChatTargetId(const ChatRecord& line);  // with whom a private one is exchanged
std::string BlackWords(std::string_view text);

void GS2U_ViewChatEquip(const msg::GS2U_ViewChatEquip& item);

void CheckPrivateClear();
void CheckMapAI();

struct ChannelLook {
  std::string_view name, tag, shortTag, background, colour;  // keys, but for the picture
  std::string_view cooldown = {};                            // key; "-": nobody writes there
};
Found<ChannelLook> look(int64_t channel);

void regReceiving();
void unregReceiving();

}  // namespace NewChatManager
