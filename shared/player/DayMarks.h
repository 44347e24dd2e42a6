#pragma once
#include <string_view>

// Marks that this device keeps for each player until the server's next day: a red dot that they have looked
// at, or a question that they don't want to be asked again.
namespace layer::ServerValueManager {

bool isNewDayFor(std::string_view mark);
void markToday(std::string_view mark);
void unmarkToday(std::string_view mark);

// The same for marks that devices store as the day of the month: they hold on that day of each month.
bool isNewDayOfMonth(std::string_view mark);
void markDayOfMonth(std::string_view mark);

}  // namespace layer::ServerValueManager
