/*
 * Loads the text of a table by its name, first from the tables that were set, then from
 * data/tables, and adds the picture columns that its schema names but the text lacks. A request is
 * noted before the search, so a table counts as read even if no text is found for it.
 */
#include "headless/ConfigManager.h"

#include <fstream>

#include "config/Table.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "headless/DrawingFaults.h"
#include "host/ConfigManager.h"

namespace layer {
namespace headless::config {
namespace {

std::map<std::string, std::string, std::less<>> givenTables;
ModuleState<std::set<std::string, std::less<>>> readTables;

// Tables here have no columns for pictures, which only an engine shows. This adds them, with a picture that
// counts as unknown.
std::string withPictures(std::string_view table, std::string text) {
  // A byte order mark would stick to the name of the first column, which would then seem to be
  // missing.
  if (text.starts_with("\xef\xbb\xbf")) text.erase(0, 3);
  const AnyTable* known = AnyTable::named(str(table, "Data"));
  std::string header = text.substr(0, text.find('\n'));
  std::erase_if(header, [](char letter) { return letter == '"' || letter == '\r'; });
  const char tab = header.find('\t') == header.npos ? ' ' : '\t';
  auto has = [&](std::string_view column) {
    // Separators on both sides let only whole names match: "Icon" isn't found in "IconBig".
    return str(tab, header, tab).find(str(tab, column, tab)) != std::string::npos;
  };
  std::string columns, cells;
  for (const Field& column : known ? known->shape().fields : std::span<const Field>())
    if (column.kind == FieldKind::text && !has(column.name) &&
        std::ranges::any_of(
            std::array{"Icon", "ICON", "Pic", "hoto", "MapImage", "MiniMap", "HeadInit", "background"},
            [&](const char* word) { return column.name.find(word) != column.name.npos; })) {
      columns += str(column.name, tab);
      cells += str(unknownPicture, tab);
    }
  if (columns.empty()) return text;
  // New columns go in front. If Icon is missing, "ID Name\n1 A" becomes "Icon ID Name\n? 1 A".
  std::string all = columns;
  bool isQuoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    all += text[i];
    if (text[i] == '"') isQuoted = !isQuoted;
    // A line break within quotes belongs to a cell and starts no row. Empty lines and the end of
    // the text get no cells either.
    if (text[i] == '\n' && !isQuoted && i + 1 < text.size() && text[i + 1] != '\n') all += cells;
  }
  return all;
}

}  // namespace

void setTable(std::string_view table, std::string text) { givenTables[std::string(table)] = std::move(text); }
bool isRead(std::string_view table) { return readTables->contains(table); }
void clearTables() { givenTables.clear(); }

}  // namespace headless::config

std::optional<std::string> ConfigManager::LoadConfig(std::string_view table) {
  using namespace headless::config;
  readTables->emplace(table);
  if (auto found = lookUp(givenTables, table)) return withPictures(table, *found);
  std::ifstream file("data/tables/" + std::string(table) + ".tsv", std::ios::binary);
  if (!file) return {};
  return withPictures(table, std::string(std::istreambuf_iterator<char>(file), {}));
}

}  // namespace layer
