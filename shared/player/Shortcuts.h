#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Small helpers for features that others bring along. In this tree take DayMarks.h for marks of a day, and
// ItemDisplay::attributeName() and Prefabs::attributeValueText() for attributes.
namespace layer::Shortcuts {

// Until the server's next day.
void markForToday(std::string_view tag);
bool isMarkedToday(std::string_view tag);

void addTag(std::string_view tag);  // for good
bool hasTag(std::string_view tag);
int64_t tagValue(std::string_view tag, int64_t fallback = 0);
void setTagValue(std::string_view tag, int64_t value);

std::string attributeName(int64_t attributeId);
std::string attributeValue(int64_t attributeId, int64_t value);
std::string attributeText(int64_t attributeId, int64_t value);  // "Attack +50"
std::string colouredItemName(
    int64_t itemId, std::optional<int64_t> quality = {});  // in the colour of that quality, or its own
std::string percentText(int64_t tenThousandths);           // whole percents: "9%" for 999

// A value as the server told it, by its kind (1 the player's, 2 today's, 3 the world's) and index, or 0.
int64_t variant(int64_t kind, int64_t index);

// For developers: how long something takes, in the log.
void markStart();
void markEnd();
void printTime(std::string_view work = {});  // from the first mark to the second

}  // namespace layer::Shortcuts
