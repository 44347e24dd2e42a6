#pragma once
#include <optional>
#include <string>
#include <string_view>

// The host's config tables.
namespace layer::ConfigManager {

// The text of a table: the first line names the columns, then follows a line for each row, with tabs between
// the cells. Lists are written [1,2] and [[1001,50],[1002,3]]. Nothing if there is no such table.
std::optional<std::string> LoadConfig(std::string_view table);

}  // namespace layer::ConfigManager
