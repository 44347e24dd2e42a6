#pragma once
#include <string>
#include <string_view>

// The tables of the headless host: the files data/tables/NAME.tsv, and those that a test sets.
// host/ConfigManager.h tells how they are written. Columns that no schema names are passed over.
namespace layer::headless::config {

void setTable(std::string_view table, std::string text);  // in place of the file
// Another text for it would change nothing any more, until the layer starts anew.
bool isRead(std::string_view table);
void clearTables();

}  // namespace layer::headless::config
