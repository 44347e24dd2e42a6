#pragma once
#include <string_view>

// The hints on the buttons of the main menu.
namespace layer::MainMenuDotManager {

inline constexpr std::string_view skillsChanged = "ioc_skillchange";  // whether one can be raised
void setSkillDot(bool shows);
bool skillDot();

// What the host lights on the buttons of the bottom bar, besides their own red dots.
void setBottomRed(std::string_view button, bool shows);
bool bottomIsRed();

// Whether anything waits among the activities, and among the dungeons.
bool activitiesAreRed();
bool dungeonsAreRed();

}  // namespace layer::MainMenuDotManager
