#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "host/Node.h"

// Colours that have the same meaning on every screen.
namespace layer::Prefabs {

// Styles of texts, 1 to 9: a colour and that of the outline.
enum Style { selectedTab = 1, tab = 2, equipmentTab = 5, selectedEquipmentTab = 7, inactiveTitle = 9 };
void setTextStyle(Node text, int64_t style);
void colourTab(Node toggle);  // for a tab's `decorate`: by whether the toggle is on
void colourEquipmentTab(Node toggle);
void colourArenaTab(Node toggle);

// Texts in the colour of a quality from 0 to 5. Some qualities have levels: `level` 2 adds "+2" to the text.
std::string inQualityColour(std::string_view text, int64_t quality = 0, int64_t level = 0);
std::string inLightQualityColour(std::string_view text, int64_t quality = 0, int64_t level = 0);
std::string inSpecialQualityColour(std::string_view text, int64_t quality = 0, int64_t level = 0);
std::string inHeroColour(std::string_view text, int64_t heroId, int64_t quality);
std::string heroQualityName(int64_t heroId, int64_t quality);
std::string inNameColour(std::string_view text);  // the colour of players' names
// The colour of lines in this channel of the chat. Only that of the guild has one, and
// another one if dynamicPanel is set.
std::string inChannelColour(std::string_view text, int64_t channel, bool dynamicPanel = false);

}  // namespace layer::Prefabs
