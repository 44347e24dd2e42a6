#pragma once
#include <cstdint>

// Voice messages in the chat. The host sends what was recorded to its channel; it comes back from the server
// as a line of the chat.
namespace layer::VoIPManager {

void StartRecord(int64_t channel);
bool FinishRecord();  // false: the player has cancelled it
void Cancel();
bool isRecording();
bool isPlaying();
void PlayVoice(int64_t channel, int64_t senderId, int64_t voiceKey);

}  // namespace layer::VoIPManager
