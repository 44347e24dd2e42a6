#pragma once
#include <optional>
#include <string>
#include <string_view>

// The host's config tables.
namespace layer::ConfigManager {

// The text of a table: the first line names the columns, then follows a line for each row, with tabs between
// the cells. Lists are written [1,2] and [[1001,50],[1002,3]]. A cell that begins with a quote, or holds a
// tab or a line break, stands in quotes, and each quote inside it is doubled. Nothing if there is no such
// table.
//
// `table` is the name in the schema, "Item"; the layer's functions know the same table as "ItemData".
std::optional<std::string> LoadConfig(std::string_view table);

}  // namespace layer::ConfigManager
