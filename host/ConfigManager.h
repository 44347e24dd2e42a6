#pragma once
#include <optional>
#include <string>
#include <string_view>

// The host's config tables.
namespace layer::ConfigManager {

// A table's text: the names of its columns in the first line, then a line for each row, with tabs between the
// cells. Lists are written [1,2] and [[1001,50],[1002,3]]. Nothing when the table can't be had.
std::optional<std::string> LoadConfig(std::string_view table);

}  // namespace layer::ConfigManager
