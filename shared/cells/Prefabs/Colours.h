#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "host/Node.h"

// Colours that mean the same on every screen.
namespace layer::Prefabs {

// Text colours with their outlines, 1 to 9.
enum Style { selectedTab = 1, tab = 2, equipmentTab = 5, selectedEquipmentTab = 7, inactiveTitle = 9 };
void setTextStyle(Node text, int64_t style);
void colourTab(Node toggle);  // by whether it is on: for a tab's `decorate`
void colourEquipmentTab(Node toggle);

// Texts in the colour of an item quality from 0 to 5, with "+2" behind them for the quality's level 2.
std::string inQualityColour(std::string_view text, int64_t quality = 0, int64_t level = 0);
std::string inLightQualityColour(std::string_view text, int64_t quality = 0, int64_t level = 0);
std::string inSpecialQualityColour(std::string_view text, int64_t quality = 0, int64_t level = 0);
std::string inHeroColour(std::string_view text, int64_t heroId, int64_t quality);
std::string heroQualityName(int64_t heroId, int64_t quality);  // of that quality
std::string inNameColour(std::string_view text);               // of players' names
// Only what is said in the guild has a colour of its own, and another one on the moving panel.
std::string inChannelColour(std::string_view text, int64_t channel, bool dynamicPanel = false);

}  // namespace layer::Prefabs
