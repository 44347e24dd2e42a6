#pragma once
#include <string_view>

// Once a day for each player on this device: a red dot until the player has looked, a question not to ask
// again.
namespace layer::ServerValueManager {

bool isNewDayFor(std::string_view mark);
void markToday(std::string_view mark);
void unmarkToday(std::string_view mark);

// The same for marks that devices hold by the day of the month.
bool isNewDayOfMonth(std::string_view mark);
void markDayOfMonth(std::string_view mark);

}  // namespace layer::ServerValueManager
