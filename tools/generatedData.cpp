/*
 * Makes up data from descriptions of fields, either straight into records in memory or as the text
 * of tables. fill() walks a shape and writes each value at its field's offset, while
 * tableLayouts() finds the tables and table() writes one of them through cell() and written(). The
 * values come from the caller's ValueSource, so the order in which fields ask for them decides
 * what each one gets.
 */
#include "tools/generatedData.h"

#include <filesystem>
#include <fstream>

#include "config/Table.h"
#include "core/str.h"

namespace layer::generatedData {
namespace {

// Only lists get past the switch; they call this again for their items, one level deeper. Texts in
// here are quoted digits and so need no escaping.
std::string written(const Field& field, ValueSource& values, int depth = 1) {
  switch (field.kind) {
    default: return str(values.number(field.kind));
    case FieldKind::f32:
    case FieldKind::real: return str(values.fraction());
    case FieldKind::flag: return values.number(field.kind) % 2 ? "true" : "false";
    case FieldKind::text:
    case FieldKind::secret: return str('"', values.number(FieldKind::i64), '"');
    case FieldKind::record: return "()";
    case FieldKind::list: break;
  }
  std::string list = "[";
  for (int64_t count = values.count(depth); count > 0; --count)
    list += written(*field.item, values, depth + 1) + (count > 1 ? "," : "");
  return list + "]";
}

std::string cell(const Field& column, ValueSource& values) {
  if (column.kind != FieldKind::text) return written(column, values);
  std::string quoted = "\"";
  // Quotes are doubled: a"b becomes "a""b".
  for (char c : values.text()) quoted += std::string(c == '"' ? 2 : 1, c);
  return quoted + '"';
}

}  // namespace

// The memory at `to` must have the type that the kind stands for here; kinds without a case of
// their own are written as a whole int64_t.
void fill(const Field& field, void* to, ValueSource& values, int depth) {
  switch (field.kind) {
    default: *static_cast<int64_t*>(to) = values.number(field.kind); return;
    case FieldKind::f32:
    case FieldKind::real: *static_cast<double*>(to) = values.fraction(); return;
    case FieldKind::flag: *static_cast<bool*>(to) = values.number(field.kind) % 2; return;
    case FieldKind::text:
    case FieldKind::secret: *static_cast<std::string*>(to) = values.text(); return;
    case FieldKind::record: return fill(*field.record, to, values, depth);
    case FieldKind::list: break;
  }
  // Must not be negative, as the loop below stops at exactly 0. Where a record contains lists of
  // itself, a count of 0 is what ends the recursion.
  int64_t count = values.count(depth);
  // The item type is unknown here, so the loop moves on by the list's stride in bytes.
  auto item = static_cast<char*>(field.list->resize(to, count));
  for (; count; --count, item += field.list->stride) fill(*field.item, item, values, depth + 1);
}

void fill(const Shape& shape, void* record, ValueSource& values, int depth) {
  for (const Field& field : shape.fields)
    fill(field, static_cast<char*>(record) + field.offset, values, depth);
}

const std::vector<TableLayout>& tableLayouts() {
  // Searched once, from the working directory downwards; later calls return the same list.
  static const std::vector<TableLayout> all = [] {
    std::vector<TableLayout> all;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(".")) {
      if (entry.path().extension() != ".schema") continue;
      std::ifstream file(entry.path());
      for (std::string line; std::getline(file, line);) {
        const size_t open = line.find('['), close = line.find(']');
        if (!line.starts_with("table ") || close == line.npos) continue;
        const std::string name = line.substr(6, open - 6);
        AnyTable* table = AnyTable::named(name + "Data");
        if (!table) continue;
        // The key columns must be the first fields, in the order of the key. With columns A_B and
        // C, "A_B_C_" loses four characters, then two, which makes 2 keys.
        TableLayout layout{name, &table->shape(), 0};
        // Underscores stand between the columns of the key, but also in their names.
        for (std::string keys = line.substr(open + 1, close - open - 1) + "_"; !keys.empty(); ++layout.keys)
          keys.erase(0, layout.shape->fields[static_cast<size_t>(layout.keys)].name.size() + 1);
        all.push_back(layout);
      }
    }
    return all;
  }();
  return all;
}

std::string table(const TableLayout& layout, int64_t each, ValueSource& values) {
  std::string text;
  for (const Field& column : layout.shape->fields) text += str(text.empty() ? "" : "\t", column.name);
  int64_t rows = 1;
  for (int64_t i = 0; i < layout.keys; ++i) rows *= each;
  for (int64_t row = 0; row < rows; ++row) {
    // The row number is split into digits of base `each`, so no key occurs twice: with 2 keys and
    // `each` 2, the rows begin 0 0, 1 0, 0 1 and 1 1.
    int64_t part = row;
    text += '\n';
    for (const Field& column : layout.shape->fields) {
      const auto index = &column - layout.shape->fields.data();
      // Written even if the cell stays empty, as it does for "Index" outside the key, so the
      // columns stay aligned.
      if (index) text += '\t';
      if (index < layout.keys) text += str(part % each), part /= each;
      else if (column.name != "Index") text += cell(column, values);
    }
  }
  return text + '\n';
}

}  // namespace layer::generatedData
