#pragma once
#include <string>
#include <string_view>

// The tables of the headless host: files NAME.tsv in a folder, and those that a test gives.
namespace headless::config {

void setFolder(std::string path);                         // data/tables at first
void setTable(std::string_view table, std::string text);  // stands for its file
void clearTables();

}  // namespace headless::config
