/*
 * Walks the descriptions of fields to make data in two forms: records in memory and tables as
 * tab-separated text. Both walks branch on a field's kind, take numbers, texts and list lengths
 * from the given Values, and recurse into lists with a growing depth. The tables to write come
 * from a single scan of schema files, matched by name with the tables the program knows.
 */
#include "tools/made.h"

#include <filesystem>
#include <fstream>

#include "config/Table.h"
#include "core/str.h"

namespace layer::made {
namespace {

std::string written(const Field& field, Values& values, int depth = 1) {
  switch (field.kind) {
    default: return str(values.number(field.kind));
    case Kind::f32:
    case Kind::real: return str(values.fraction());
    case Kind::flag: return values.number(field.kind) % 2 ? "true" : "false";
    case Kind::text:
    // A number in quotes needs no escaping, even deep inside a list.
    case Kind::secret: return str('"', values.number(Kind::i64), '"');
    case Kind::record: return "()";
    case Kind::list: break;
  }
  std::string list = "[";
  for (int64_t count = values.count(depth); count > 0; --count)
    list += written(*field.item, values, depth + 1) + (count > 1 ? "," : "");
  return list + "]";
}

// Only a text column takes free text. Quotes within it are doubled, so a"b becomes "a""b".
std::string cell(const Field& column, Values& values) {
  if (column.kind != Kind::text) return written(column, values);
  std::string quoted = "\"";
  for (char c : values.text()) quoted += std::string(c == '"' ? 2 : 1, c);
  return quoted + '"';
}

}  // namespace

// The type behind `to` must match the kind: whole numbers take an int64_t, and f32 a double like
// real. A nested record keeps the depth, as only lists add to it.
void fill(const Field& field, void* to, Values& values, int depth) {
  switch (field.kind) {
    default: *static_cast<int64_t*>(to) = values.number(field.kind); return;
    case Kind::f32:
    case Kind::real: *static_cast<double*>(to) = values.fraction(); return;
    case Kind::flag: *static_cast<bool*>(to) = values.number(field.kind) % 2; return;
    case Kind::text:
    case Kind::secret: *static_cast<std::string*>(to) = values.text(); return;
    case Kind::record: return fill(*field.record, to, values, depth);
    case Kind::list: break;
  }
  int64_t count = values.count(depth);
  auto item = static_cast<char*>(field.list->resize(to, count));
  // Counts down to exactly zero, so the count must not be negative.
  for (; count; --count, item += field.list->stride) fill(*field.item, item, values, depth + 1);
}

void fill(const Shape& shape, void* record, Values& values, int depth) {
  for (const Field& field : shape.fields)
    fill(field, static_cast<char*>(record) + field.offset, values, depth);
}

const std::vector<Sheet>& sheets() {
  static const std::vector<Sheet> all = [] {
    std::vector<Sheet> all;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(".")) {
      if (entry.path().extension() != ".schema") continue;
      std::ifstream file(entry.path());
      for (std::string line; std::getline(file, line);) {
        const size_t open = line.find('['), close = line.find(']');
        if (!line.starts_with("table ") || close == line.npos) continue;
        const std::string name = line.substr(6, open - 6);
        AnyTable* table = AnyTable::named(name + "Data");
        if (!table) continue;
        Sheet sheet{name, &table->shape(), 0};
        // The names of the columns may hold underscores, which also stand between them.
        for (std::string keys = line.substr(open + 1, close - open - 1) + "_"; !keys.empty(); ++sheet.keys)
          keys.erase(0, sheet.shape->fields[static_cast<size_t>(sheet.keys)].name.size() + 1);
        all.push_back(sheet);
      }
    }
    return all;
  }();
  return all;
}

std::string table(const Sheet& sheet, int64_t each, Values& values) {
  std::string text;
  for (const Field& column : sheet.shape->fields) text += str(text.empty() ? "" : "\t", column.name);
  int64_t rows = 1;
  for (int64_t i = 0; i < sheet.keys; ++i) rows *= each;
  // The row number is read as digits in base `each`, the first key changing fastest. With two keys
  // and `each` 3 there are 9 rows, and row 5 gets the keys 2 and 1.
  for (int64_t row = 0; row < rows; ++row) {
    int64_t part = row;
    text += '\n';
    for (const Field& column : sheet.shape->fields) {
      const auto index = &column - sheet.shape->fields.data();
      if (index) text += '\t';
      if (index < sheet.keys) text += str(part % each), part /= each;
      else if (column.name != "Index") text += cell(column, values);
    }
  }
  return text + '\n';
}

}  // namespace layer::made
