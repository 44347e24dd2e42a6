#pragma once
#include "features/chat/ChatManager/ChatManager.h"

// Private conversations, as the device keeps them: a file for each partner, a line for each record.
namespace layer::ChatHistoryManager {

void loadHistory(int64_t partner);  // hands its lines to the chat, once for each player that logs in
void saveLine(int64_t partner, const ChatManager::ChatRecord& line);
void rewriteHistory(int64_t partner);  // what the chat holds of it, in place of the file
void deleteHistory(int64_t partner);

// Speech in conversations that the player has listened to.
bool isHeard(int64_t voiceKey);
void markHeard(int64_t voiceKey);

}  // namespace layer::ChatHistoryManager
