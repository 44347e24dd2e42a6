#pragma once
#include <string_view>

// Spoken announcements, one at a time.
namespace layer::SpeechManager {

bool isSpeaking();
void playSpeech(std::string_view path);  // does nothing while another one still speaks
void stopSpeech(std::string_view path);
void stopAllSpeech();

}  // namespace layer::SpeechManager
