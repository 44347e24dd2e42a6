#pragma once
#include <cstdint>
#include <string_view>

namespace layer::ScriptCallHost {

// Short texts over the game view.
void ShowFloatText(std::string_view text);
void ShowFloatTextLimitNum(std::string_view text);  // only a few of these show at a time
void ShowFloatErrorMessage(int64_t code);           // the layer doesn't call it
void ClearFloatText();                              // takes away those that still show
void ShowMarquee(std::string_view text, int64_t times);
void ClearMarquee();
void ShowPopTwoSide(std::string_view text);
void ShowMarryNotice(std::string_view text);
void ShowLocalInfoText(std::string_view text);
void SystemTip(std::string_view text, int64_t tipId);  // over a fight; tipId tells how the tip looks

// A panel that keeps the player from tapping, and its end.
void ShowWait4Click();
void CloseSampleWait();

}  // namespace layer::ScriptCallHost
