#pragma once
#include <cstdint>

// Speech. What was recorded goes to its channel by itself, and comes back as a line of the chat.
namespace layer::VoIPManager {

void StartRecord(int64_t channel);
bool FinishRecord();  // false when the player has cancelled it
void Cancel();
bool isRecording();
bool isPlaying();
void PlayVoice(int64_t channel, int64_t senderId, int64_t voiceKey);

}  // namespace layer::VoIPManager
