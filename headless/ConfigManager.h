#pragma once
#include <string>
#include <string_view>

// The tables of the headless host: files data/tables/NAME.tsv, and those that a test gives.
namespace headless::config {

void setTable(std::string_view table, std::string text);  // stands for its file
void clearTables();

}  // namespace headless::config
