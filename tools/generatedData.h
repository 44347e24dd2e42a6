#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "core/Schema.h"

// Records and tables made up from their schemas, with values that somebody picks.
namespace layer::generatedData {

struct ValueSource {
  virtual int64_t number(FieldKind kind) = 0;
  virtual double fraction() = 0;
  virtual std::string text() = 0;
  virtual int64_t count(int depth) = 0;  // of a list's entries; a record's own lists have depth 0

 protected:
  ~ValueSource() = default;
};

void fill(const Shape& shape, void* record, ValueSource& values, int depth = 0);
void fill(const Field& field, void* to, ValueSource& values, int depth);

struct TableLayout {
  std::string name;
  const Shape* shape;
  int64_t keys;  // so many columns make the key
};
const std::vector<TableLayout>& tableLayouts();  // of all schemas below the working directory
// A table's text. The columns of the key count from 0, each so far, in all combinations.
std::string table(const TableLayout& layout, int64_t each, ValueSource& values);

}  // namespace layer::generatedData
