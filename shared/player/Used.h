#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Shortcuts: marks that this device keeps for each player, and names and values as they show.
namespace layer::Used {

// Once a day, counted from the server's opening.
void MarkTotay(std::string_view tag);
bool CheckMark(std::string_view tag);  // marked today

void AddTag(std::string_view tag);  // for good
bool GetTag(std::string_view tag);
int64_t TagValue(std::string_view tag, int64_t fallback = 0);
void SetTagValue(std::string_view tag, int64_t value);

std::string PName(int64_t attributeId);
std::string PValue(int64_t attributeId, int64_t value);
std::string PKV(int64_t attributeId, int64_t value);  // "Attack +50"
std::string IName(
    int64_t itemId, std::optional<int64_t> quality = {});  // in the colour of that quality, or of its own
std::string Percent(int64_t tenThousandths);               // whole percents: "9%" for 999

// A value as the server told it, by its kind (1 the player's, 2 today's, 3 the world's) and index, or 0.
int64_t Variant(int64_t kind, int64_t index);

// For developers: how long something takes, in the log.
void MarkTime1();
void MarkTime2();
void PrintTime(std::string_view what = {});  // from the first mark to the second

}  // namespace layer::Used
