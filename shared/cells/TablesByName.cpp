/*
 * Reads single values from config tables when table and column are given as texts. A name is first
 * resolved to a table, then the id to a row, and the table's shape tells where in the row the
 * column lies and how to read it. The functions about openings are fixed lookups in one table.
 */
#include "shared/cells/TablesByName.h"

#include "config/Table.h"
#include "core/codec.h"
#include "core/str.h"

namespace layer {
namespace TablesByName {
namespace {

// Further names of tables.
constexpr std::pair<std::string_view, std::string_view> aliases[] = {
    {"taskData", "TaskData"},
    {"task", "TaskData"},
    {"Monster", "MonsterBaseData"},
    {"BuffData", "BuffBaseData"},
    {"FightBase", "FightBaseNewData"},
    {"RechargeAwardData", "rechargeAwardData"},
    {"TitleData", "titleData"},
    {"LevelReward", "LevelRewardNewData"},
    {"RegisterReward", "RegisterRewardNewData"},
    {"MonthReward", "MonthRewardNewData"},
    {"TotalReward", "TotalRewardNewData"},
    {"DungeonBase", "DungeonBaseNewData"},
};

// A table's own name goes before an alias, and "Data" is added last. The result is null if none of
// these fits.
AnyTable* findTable(std::string_view name) {
  if (auto table = AnyTable::named(name)) return table;
  for (auto [alias, table] : aliases)
    if (alias == name) return AnyTable::named(table);
  return AnyTable::named(str(name, "Data"));  // "Item" for ItemData
}

}  // namespace

// A missing table or row gives an empty value, so a wrong column is noticed only once the row
// exists.
Value Get(std::string_view tableName, std::string_view columnName, const Value& id) {
  AnyTable* table = findTable(tableName);
  const void* row = table ? table->row(id) : nullptr;
  if (!row) return {};
  const Field* column = table->shape().find(columnName);
  if (!column) throw std::out_of_range(str("can not find key in ", tableName, ":", columnName));
  // The row has no static type here, so the value is found by its byte offset, which must come
  // from this same table's shape.
  return toValue(*column, static_cast<const char*>(row) + column->offset);
}

std::string functionName(int64_t functionId) { return Get("OpenactionData", "Name", functionId).text(); }
int64_t openingLevel(int64_t functionId) { return Get("OpenactionData", "level", functionId).whole(); }
std::string functionDescription(int64_t functionId) {
  return Get("OpenactionData", "Describe2", functionId).text();
}

}  // namespace TablesByName

namespace DataManager = TablesByName;  // its name outside the layer
MODULE(
    "manager/DataManager", DataManager, Get, knownAs("GetOpenactionName", functionName),
    knownAs("GetOpenactionLevel", openingLevel), knownAs("GetOpenactionDescribe2", functionDescription))

}  // namespace layer
