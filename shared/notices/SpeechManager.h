#pragma once
#include <string_view>

// The voices of animated buttons, never two at once.
namespace layer::SpeechManager {

void playSpeech(std::string_view path);  // unless another one still speaks
void stopSpeech(std::string_view path);
void stopAllSpeech();

}  // namespace layer::SpeechManager
