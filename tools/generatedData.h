#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "core/Schema.h"

// Makes up records and tables that fit their schemas. The caller chooses the values.
namespace layer::generatedData {

struct ValueSource {
  virtual int64_t number(FieldKind kind) = 0;
  virtual double fraction() = 0;
  virtual std::string text() = 0;
  // How many entries a list has. Lists of a record itself have depth 0, those in a table's cells 1, and those
  // within their entries one more.
  virtual int64_t count(int depth) = 0;

 protected:
  ~ValueSource() = default;
};

void fill(const Shape& shape, void* record, ValueSource& values, int depth = 0);
void fill(const Field& field, void* to, ValueSource& values, int depth);

struct TableLayout {
  std::string name;
  const Shape* shape;
  int64_t keys;  // how many columns make the key; they come first
};
const std::vector<TableLayout>& tableLayouts();  // of the tables in all schemas below the working directory
// The text of a table. Each column of the key runs from 0 to `each` - 1, in all combinations.
std::string table(const TableLayout& layout, int64_t each, ValueSource& values);

}  // namespace layer::generatedData
