#pragma once
#include <string>
#include <string_view>

// The tables of the headless host: files data/tables/NAME.tsv, and those that a test gives. The columns' names
// stand in the first line, then comes one line for each row, its cells separated by tabs. Lists are written
// [1,2] and [[1001,50],[1002,3]]. Columns that the schema doesn't name are passed over.
namespace layer::headless::config {

void setTable(std::string_view table, std::string text);  // stands for its file
void clearTables();

}  // namespace layer::headless::config
