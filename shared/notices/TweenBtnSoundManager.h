#pragma once
#include <string_view>

// The voices of animated buttons, never two at once.
namespace layer::TweenBtnSoundManager {

void playTweenBtn2DSound(std::string_view path);  // unless another one still speaks
void stopTweenBtnSound(std::string_view path);
void stopAllTweenBtnSound();

}  // namespace layer::TweenBtnSoundManager
