#pragma once
#include <string_view>

// Once a day for each player on this device: a red dot until the player has looked, a question not to ask
// again.
namespace layer::VariantDataSetInfo {

bool IsOneNewDay(std::string_view mark);
void SetDayVariableAsOld(std::string_view mark);
void ClearDayVariable(std::string_view mark);

// The same for marks that devices hold by the day of the month.
bool IsNewDayOfMonth(std::string_view mark);
void setDayOfMonthAsOld(std::string_view mark);

}  // namespace layer::VariantDataSetInfo
