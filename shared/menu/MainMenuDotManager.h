#pragma once
#include <string_view>

// Red dots of the main menu, apart from those that each MainMenuEntry tells of itself.
namespace layer::MainMenuDotManager {

// Event: the red dot of the skills has come or gone. It shows while a skill can be raised or a slot is empty.
inline constexpr std::string_view skillsChanged = "ioc_skillchange";
void setSkillDot(bool shows);
bool skillDot();

// Red dots that the engine sets on buttons of the bottom bar, in addition to their own.
void setBottomRed(std::string_view button, bool shows);
bool bottomIsRed();

// Whether any button has a red dot among the activities, and among the dungeons.
bool activitiesAreRed();
bool dungeonsAreRed();

}  // namespace layer::MainMenuDotManager
