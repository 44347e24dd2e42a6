#pragma once
#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The records and tables that schema files define.

// How a schema writes a type, which is also its name in FieldKind (core/Schema.h), its C++ type and the
// fewest bytes it travels in.
struct Scalar {
  std::string_view name, cpp;
  unsigned least;
};
inline constexpr Scalar scalars[] = {
    {"i8", "int64_t", 1},        {"u8", "int64_t", 1},  {"i16", "int64_t", 2}, {"u16", "int64_t", 2},
    {"i32", "int64_t", 4},       {"u32", "int64_t", 4}, {"i64", "int64_t", 8}, {"u64", "int64_t", 8},
    {"f32", "double", 4},        {"real", "double", 8}, {"flag", "bool", 1},   {"text", "std::string", 4},
    {"secret", "std::string", 4}};
inline constexpr const Scalar& whole = scalars[6];
inline constexpr unsigned countBytes = 4;  // ahead of a list's items, and of an inner record's bytes

struct Record;

struct Type {  // exactly one of these three is set
  const Scalar* scalar = nullptr;
  std::shared_ptr<Type> item{};  // the type of a list's items
  const Record* record = nullptr;

  std::string cpp() const;
  unsigned least() const;
};

struct Field {
  std::string name;
  Type type;
  std::string member;  // its name in C++
  bool own = true;     // false: it belongs to the record that this one is based on
  bool isAmount = false;
};

struct Record {
  enum Role { message, shared, inner, rows, table } role;
  std::string name, path;  // C++ name and the same with all that encloses it
  std::string place;       // file and line
  std::vector<Field> fields;
  std::vector<std::unique_ptr<Record>> inside;
  uint16_t id = 0;
  size_t keys = 0;  // of a table: how many columns make its key
  const Record* base = nullptr;
  bool open = false;  // further fields may follow that the schema doesn't name

  struct RelatedRecord {
    std::string name;
    uint16_t id = 0;  // set once all files are read
  };
  RelatedRecord reply, news;  // a request's good answer, and the record that has to follow it
  bool costs = false, quietly = false;

  // In C++ it is only another name for the type that it is based on.
  bool alias() const {
    return base && role != message && std::ranges::none_of(fields, [](auto& field) { return field.own; });
  }
  const std::string& cpp() const { return alias() ? base->cpp() : path; }
  bool isRow() const { return role == rows || role == table; }
  std::string shape() const { return path + (alias() ? "Shape" : "::shape"); }  // only of a `record`
  std::string tableType() const {
    auto first = fields[0].type.scalar;
    bool byNumber = keys == 1 && first && first->cpp == "int64_t";
    return "Table<" + name + (byNumber ? ", int64_t>" : ", std::string>");
  }
  std::string tableName() const { return name.substr(0, name.size() - 3); }
  unsigned least() const {
    unsigned sum = 0;
    for (const Field& field : fields) sum += field.type.least();
    return sum;
  }
};

struct File {
  std::string stem;
  std::vector<const File*> uses;
  std::vector<std::unique_ptr<Record>> records;
  bool read = false;
};

struct Schemas {
  std::map<std::string, std::filesystem::path> paths;  // by the file's name without its ending
  std::map<std::string, File> files;
  std::map<std::string, std::string> places;  // by the name of a type: the file and line that define it
};

// Reads that file and, ahead of it, those that it uses. Throws at the first line that can't be right.
void readFile(Schemas& schemas, const std::string& stem);

// The texts of X.h and of X.cpp.
std::string header(const File& file);
std::string layouts(const File& file);
