#pragma once
#include <string>
#include <string_view>

#include "core/Value.h"

// Reads tables whose names, and those of their columns, are only known as texts. All other code reads a table
// directly: JumpData.Get(id)->Name
namespace layer::TablesByName {

// The value in a column of a row, or nothing without such a table or row. It throws without such a column.
Value Get(std::string_view table, std::string_view column, const Value& id);

// The same for a certain table each: GetItemData(id, "Name")
struct Lookup {
  std::string_view table;
  Value operator()(const Value& id, std::string_view column) const { return Get(table, column, id); }
};
inline constexpr Lookup GetItemData{"ItemData"}, GetEquipStreamShowData{"EquipStreamShowData"},
    GetStrengthSuitData{"StrengthSuitData"}, GetEquipStrengthData{"EquipStrengthData"},
    GetGemLvSuitData{"GemLvSuitData"}, GetGemRefineSuitData{"GemRefineSuitData"},
    GetEquipAddData{"EquipAddData"}, GetGemBaseData{"GemBaseData"}, GetPetEquipData{"PetEquipData"};

std::string functionName(int64_t functionId);
int64_t openingLevel(int64_t functionId);  // the player's level at which the function opens
std::string functionDescription(int64_t functionId);

}  // namespace layer::TablesByName
