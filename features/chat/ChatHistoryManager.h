#pragma once
#include "features/chat/ChatManager/ChatManager.h"

// Keeps private conversations on the device: a file for each other player, in which each line is a record.
namespace layer::ChatHistoryManager {

void loadHistory(int64_t otherPlayer);  // hands the saved lines to the chat, but only once
void saveLine(int64_t otherPlayer, const ChatManager::ChatRecord& line);
void rewriteHistory(int64_t otherPlayer);  // replaces the file by the lines that the chat has now
void deleteHistory(int64_t otherPlayer);

// Whether the player has listened to a spoken line; voiceKey is its m_voiceKey.
bool isHeard(int64_t voiceKey);
void markHeard(int64_t voiceKey);

}  // namespace layer::ChatHistoryManager
