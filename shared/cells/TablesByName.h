#pragma once
#include <string>
#include <string_view>

#include "core/Value.h"

// Config tables by name, for callers that know a table and its column only as text. Code that knows them
// reads the table itself: JumpData.Get(id)->Name
namespace layer::TablesByName {

// One column of one row; nothing when the table or the row isn't there. No such column: an error.
Value Get(std::string_view table, std::string_view column, const Value& id);

// The same of one table each: GetItemData(id, "Name")
struct Lookup {
  std::string_view table;
  Value operator()(const Value& id, std::string_view column) const { return Get(table, column, id); }
};
inline constexpr Lookup GetItemData{"ItemData"}, GetEquipStreamShowData{"EquipStreamShowData"},
    GetStrengthSuitData{"StrengthSuitData"}, GetEquipStrengthData{"EquipStrengthData"},
    GetGemLvSuitData{"GemLvSuitData"}, GetGemRefineSuitData{"GemRefineSuitData"},
    GetEquipAddData{"EquipAddData"}, GetGemBaseData{"GemBaseData"}, GetPetEquipData{"PetEquipData"};

std::string functionName(int64_t functionId);
int64_t openingLevel(int64_t functionId);  // the player's level from which on the function is open
std::string functionDescription(int64_t functionId);

}  // namespace layer::TablesByName
