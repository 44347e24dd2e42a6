// Turns schema files into C++: plain structs, with tables that tell the codec how they are laid out.
//   schemagen OUT_FOLDER SCHEMA...
// Each X.schema gives schema/X.h and schema/X.cpp. What such a file may hold:
//
//   # a comment
//   use ItemBag                                     the records of ItemBag.schema
//   record BagItem(m_id u64, m_amount)              a shape that several messages share
//   GS2U_Bag(m_items [BagItem], m_ids [], m_costs [(m_id, m_num)], m_limit (m_from, m_to), m_note text, ...)
//   LS2U_LoginQueueResult = 26700 (m_noid i32)      its id is known
//   table ShopGoods[ID_Goods](ID i16, Goods i32, Price [[i32]])    keyed by these columns, "3_17"
//
//   rows GrowthBase(ID i32, Name text, OrderId i16)                 a row that several tables share
//   table WingBase[ID] : GrowthBase
//   table PetBase[ID] : GrowthBase(OrderBy = OrderId, ...)    a column of another name, the others alike
//   record GrowthAnswer(m_err_code, m_id, m_type)
//   GS2U_PetAddStarRet : GrowthAnswer(m_err_code, m_pet_id = m_id)  only these travel, under these names
//
// A field without a type is a whole number. A schema that ends in "..." lets more follow than it names, and
// so does what stands on it. In C++ what stands on another one is of its type, unless it has fields of its
// own (they need a type there); a message derives from its record.
#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace {

// How a schema writes a type, its Kind in core/Schema.h, its C++ type and the fewest bytes it travels in.
struct Scalar {
  std::string_view name, cpp;
  unsigned least;
};
constexpr Scalar scalars[] = {{"i8", "int64_t", 1},        {"u8", "int64_t", 1},  {"i16", "int64_t", 2},
                              {"u16", "int64_t", 2},       {"i32", "int64_t", 4}, {"u32", "int64_t", 4},
                              {"i64", "int64_t", 8},       {"u64", "int64_t", 8}, {"f32", "double", 4},
                              {"real", "double", 8},       {"flag", "bool", 1},   {"text", "std::string", 4},
                              {"secret", "std::string", 4}};
constexpr const Scalar& whole = scalars[6];
constexpr unsigned countBytes = 4;  // ahead of a list's items

struct Record;

struct Type {  // one of the three
  const Scalar* scalar = nullptr;
  std::shared_ptr<Type> item{};  // of a list
  const Record* record = nullptr;

  std::string cpp() const;
  unsigned least() const;
};

struct Field {
  std::string name;
  Type type;
  std::string member;  // its name in C++
  bool own = true;     // not the base's
};

struct Record {
  enum Role { message, shared, inner, rows, table } role;
  std::string name, path;  // C++ name and the same with all that encloses it
  std::string place;       // file and line
  std::vector<Field> fields;
  std::vector<std::unique_ptr<Record>> inside;
  uint16_t id = 0;
  size_t keys = 0;  // of a table: so many columns make its key
  const Record* base = nullptr;
  bool open = false;  // more may follow

  // Another one's type under a name of its own.
  bool alias() const {
    return base && role != message && std::ranges::none_of(fields, [](auto& field) { return field.own; });
  }
  const std::string& cpp() const { return alias() ? base->cpp() : path; }
  bool isRow() const { return role == rows || role == table; }
  std::string shape() const { return path + (alias() ? "Shape" : "::shape"); }  // of a shared one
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

std::string Type::cpp() const {
  if (scalar) return std::string(scalar->cpp);
  return item ? "::List<" + item->cpp() + ">" : record->cpp();
}

unsigned Type::least() const { return scalar ? scalar->least : item ? countBytes : record->least(); }

struct File {
  std::string stem;
  std::vector<const File*> uses;
  std::vector<std::unique_ptr<Record>> records;
  bool read = false;
};

struct Schemas {
  std::map<std::string, std::filesystem::path> paths;  // by stem
  std::map<std::string, File> files;
  std::map<std::string, std::string> places;  // of every name
};

std::string alike(const std::string& name) {
  std::string plain;
  for (char c : name)
    if (c != '_') plain += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return plain;
}

class Reader {
 public:
  Reader(Schemas& schemas, const std::filesystem::path& path, File& file)
      : schemas_(schemas), file_(file), name_(path.filename().string()) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    text_ = text.str();
    next();
  }

  void read();

 private:
  [[noreturn]] void fail(const std::string& why) const { throw std::runtime_error(place() + ": " + why); }
  std::string place() const { return name_ + ":" + std::to_string(line_); }

  void next() {
    while (at_ < text_.size() &&
           (std::isspace(static_cast<unsigned char>(text_[at_])) || text_[at_] == '#')) {
      if (text_[at_] == '#') at_ = std::min(text_.find('\n', at_), text_.size());
      else if (text_[at_++] == '\n') ++line_;
    }
    size_t begin = at_;
    auto inWord = [&] {
      return at_ < text_.size() &&
             (std::isalnum(static_cast<unsigned char>(text_[at_])) || text_[at_] == '_');
    };
    while (inWord()) ++at_;
    if (at_ == begin && text_.compare(at_, 3, "...") == 0) at_ += 3;
    else if (at_ == begin && at_ < text_.size()) ++at_;
    word_ = text_.substr(begin, at_ - begin);
  }
  bool take(std::string_view word) {
    if (word_ != word) return false;
    next();
    return true;
  }
  void expect(std::string_view word) {
    if (!take(word)) fail("expected '" + std::string(word) + "' where '" + word_ + "' stands");
  }
  bool atName() const {
    return !word_.empty() && (std::isalpha(static_cast<unsigned char>(word_[0])) || word_[0] == '_');
  }
  std::string name() {
    if (!atName()) fail("expected a name where '" + word_ + "' stands");
    std::string name = word_;
    next();
    return name;
  }

  void use();
  void define(Record::Role role);
  void fields(Record& record);
  void derive(Record& record);
  Type type(Record& owner, const std::string& field);
  const Record* inner(Record& owner, const std::string& field);
  const Record* known(const std::string& name, Record::Role role) const;

  Schemas& schemas_;
  File& file_;
  std::string name_, text_, word_;
  size_t at_ = 0;
  int line_ = 1;
};

void readFile(Schemas& schemas, const std::string& stem) {
  File& file = schemas.files[stem];
  file.stem = stem;
  Reader(schemas, schemas.paths[stem], file).read();
  file.read = true;
}

void Reader::read() {
  while (!word_.empty()) {
    if (take("use")) use();
    else if (take("record")) define(Record::shared);
    else if (take("rows")) define(Record::rows);
    else if (take("table")) define(Record::table);
    else define(Record::message);
  }
}

void Reader::use() {
  std::string stem = name();
  if (!schemas_.paths.contains(stem)) fail("there is no schema file " + stem);
  if (!schemas_.files.contains(stem)) readFile(schemas_, stem);
  if (!schemas_.files[stem].read) fail(stem + " uses this file too; put what they share into a third one");
  file_.uses.push_back(&schemas_.files[stem]);
}

void Reader::define(Record::Role role) {
  auto record = std::make_unique<Record>();
  record->role = role;
  record->place = place();
  std::string named = name();
  record->name = record->isRow() ? named + "Row" : named;
  record->path = record->isRow() ? record->name : "msg::" + named;
  auto [known, fresh] = schemas_.places.emplace(record->path, record->place);
  if (!fresh) fail(named + " stands already in " + known->second);
  std::string key;

  if (role == Record::table) {
    expect("[");
    key = name();
    expect("]");
  } else if (role == Record::message && take("=")) {
    int id = std::atoi(word_.c_str());
    if (id <= 0 || id > 65535) fail("an id is a number from 1 to 65535, not '" + word_ + "'");
    record->id = static_cast<uint16_t>(id);
    next();
  }
  if (take(":")) {
    derive(*record);
  } else {
    expect("(");
    fields(*record);
  }
  auto next = record->fields.begin();
  for (std::string_view left = key; !left.empty(); ++next, ++record->keys) {  // "ID_Goods": these go ahead
    auto column = std::find_if(next, record->fields.end(), [&](const Field& field) {
      return left == field.name || left.starts_with(field.name + "_");
    });
    if (column == record->fields.end())
      throw std::runtime_error(record->place + ": " + key + " doesn't name columns of " + named);
    left.remove_prefix(std::min(left.size(), column->name.size() + 1));
    std::rotate(next, column, column + 1);
  }
  file_.records.push_back(std::move(record));
}

void Reader::fields(Record& record) {  // up to and with the closing bracket
  std::map<std::string, std::string> seen;
  while (!take(")")) {
    if (take("...")) {
      if (word_ != ")") fail("'...' stands last");
      record.open = true;
      continue;
    }
    std::string field = name();
    auto [twin, fresh] = seen.emplace(alike(field), field);
    if (!fresh) fail("the fields " + twin->second + " and " + field + " are too much alike");
    Type fieldType = type(record, field);
    record.fields.push_back({field, fieldType, field});
    if (word_ != ")") expect(",");
  }
}

// What stands on another record: "Base", or "Base(own = base, base, own i32)".
void Reader::derive(Record& record) {
  std::string named = name();
  const Record* base = known(named, record.isRow() ? Record::rows : Record::shared);
  if (!base) fail("no " + std::string(record.isRow() ? "rows " : "record ") + named + " stands above");
  record.base = base;
  record.open = base->open;
  std::vector<Field> others = base->fields, told;
  std::vector<bool> taken(others.size());
  for (Field& field : others) field.own = false;
  bool all = !take("(");
  while (!all && !take(")")) {
    if (take("...")) {
      all = true;
      expect(")");
      break;
    }
    std::string field = name();
    bool typed = word_ != "=" && word_ != "," && word_ != ")";
    Type given = typed ? type(record, field) : Type{};
    bool renamed = take("=");
    std::string of = renamed ? name() : field;
    auto from = std::ranges::find(base->fields, of, &Field::name);
    if (from == base->fields.end()) {
      if (renamed || !typed)
        fail(named + " has no field " + of + (renamed ? "" : "; one of its own needs a type"));
      told.push_back({field, given, field});
    } else {
      size_t at = static_cast<size_t>(from - base->fields.begin());
      if (taken[at]) fail(of + " stands here twice");
      if (typed && given.cpp() != from->type.cpp()) fail(field + " is of another type than " + of);
      taken[at] = true;
      others[at].name = field;
      if (typed) others[at].type = given;
      told.push_back(others[at]);
    }
    if (word_ != ")") expect(",");
  }
  if (all) {  // in the base's order
    record.fields = others;
    std::ranges::copy_if(told, std::back_inserter(record.fields), &Field::own);
  } else {
    record.fields = told;
  }
}

Type Reader::type(Record& owner, const std::string& field) {
  if (take("[")) {
    Type list{.item = std::make_shared<Type>(type(owner, field))};
    expect("]");
    if (list.item->record && list.item->least() == 0) fail("a list of records that have no fields");
    return list;
  }
  if (take("(")) return {.record = inner(owner, field)};
  if (!atName()) return {.scalar = &whole};
  std::string named = name();
  for (const Scalar& scalar : scalars)
    if (scalar.name == named) return {.scalar = &scalar};
  if (auto record = known(named, Record::shared)) return {.record = record};
  fail("no type " + named + " (a record stands above its use, in this file or in one that it uses)");
}

const Record* Reader::inner(Record& owner, const std::string& field) {
  auto record = std::make_unique<Record>();
  record->role = Record::inner;
  record->place = place();
  record->name = field.starts_with("m_") ? field.substr(2) : field;
  record->name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(record->name[0])));
  record->path = owner.path + "::" + record->name;
  if ((owner.path + "::").find("::" + record->name + "::") != std::string::npos)
    fail(field + " lies in a record of the same name; define its type as a record of its own");
  fields(*record);
  return owner.inside.emplace_back(std::move(record)).get();
}

const Record* Reader::known(const std::string& name, Record::Role role) const {
  auto in = [&](const File& file) -> const Record* {
    for (auto& record : file.records)
      if (record->role == role && record->name == (role == Record::rows ? name + "Row" : name))
        return record.get();
    return nullptr;
  };
  if (auto record = in(file_)) return record;
  for (const File* used : file_.uses)
    if (auto record = in(*used)) return record;
  return nullptr;
}

// An id follows from the name. Under this factor the fewest names of the game fall together.
uint16_t idOf(const std::string& name, uint64_t factor = 0x6bff28886bd4764b) {
  uint64_t hash = 14695981039346656037u;
  for (unsigned char c : name) hash = (hash ^ c) * 1099511628211u;
  return std::max<uint16_t>(1, static_cast<uint16_t>(hash * factor >> 48));
}

void giveIds(Schemas& schemas) {
  std::vector<Record*> messages;
  for (auto& [stem, file] : schemas.files)
    for (auto& record : file.records)
      if (record->role == Record::message) messages.push_back(record.get());
  std::stable_partition(messages.begin(), messages.end(), [](Record* record) { return record->id; });

  std::map<uint16_t, const Record*> taken;
  std::vector<std::pair<const Record*, const Record*>> clashes;
  for (Record* record : messages) {
    if (!record->id) record->id = idOf(record->name);
    auto [holder, fresh] = taken.emplace(record->id, record);
    if (!fresh) clashes.emplace_back(record, holder->second);
  }
  std::string errors;
  for (auto [record, holder] : clashes) {
    uint16_t free = record->id;
    for (uint64_t factor = 3; taken.contains(free); factor += 2)
      free = idOf(record->name, factor * 0x9e3779b97f4a7c15);
    taken.emplace(free, record);
    errors += record->place + ": " + record->name + " has the id of " + holder->name + " (" + holder->place +
              "); write " + record->name + " = " + std::to_string(free) + "(...) here\n";
  }
  if (!errors.empty()) throw std::runtime_error(errors);
}

void declare(std::ostream& out, const Record& record, const std::string& indent) {
  if (record.alias()) {
    out << indent << "using " << record.name << " = " << record.cpp() << ";\n";
    if (record.role == Record::shared) out << indent << "extern const Shape " << record.name << "Shape;\n";
    return;
  }
  out << indent << "struct " << record.name << (record.base ? " : " + record.base->cpp() : "") << " {\n";
  for (auto& inner : record.inside) declare(out, *inner, indent + "  ");
  for (const Field& field : record.fields)
    if (field.own) out << indent << "  " << field.type.cpp() << " " << field.name << "{};\n";
  if (record.role == Record::message)
    out << indent << "  static constexpr uint16_t id = " << record.id << ";\n"
        << indent << "  static const RecordType type;\n";
  if (record.role == Record::shared) out << indent << "  static const Shape shape;\n";
  out << indent << "  bool operator==(const " << record.name << "&) const = default;\n" << indent << "};\n";
}

std::string header(const File& file) {
  std::ostringstream out;
  auto isRow = [](auto& record) { return record->isRow(); };
  bool tables = std::ranges::any_of(file.records, isRow),
       messages = !std::ranges::all_of(file.records, isRow);
  out << "// From " << file.stem << ".schema\n#pragma once\n";
  if (tables) out << "#include \"config/Table.h\"\n";
  if (messages) out << "#include \"core/message.h\"\n";
  for (const File* used : file.uses) out << "#include \"schema/" << used->stem << ".h\"\n";
  if (messages) out << "namespace msg {\n";
  for (auto& record : file.records)
    if (!record->isRow()) declare(out, *record, "");
  if (messages) out << "}\n";
  for (auto& record : file.records) {
    if (!record->isRow()) continue;
    declare(out, *record, "");
    if (record->role == Record::table)
      out << "extern " << record->tableType() << " " << record->tableName() << "Data;\n";
  }
  return out.str();
}

// Writes the layout tables of one file.
class Layouts {
 public:
  std::string of(const File& file) {
    out_ << "#include \"schema/" << file.stem << ".h\"\n#include <cstddef>\n";
    // It is sound for all that has no virtual base.
    out_ << "#pragma GCC diagnostic ignored \"-Winvalid-offsetof\"\n";
    for (auto& record : file.records) {
      if (record->role == Record::rows) continue;
      std::string shape = shapeOf(*record);
      if (record->role == Record::shared) continue;
      if (record->role == Record::message) {
        out_ << "const RecordType " << record->path << "::type{" << record->id << ", " << shape
             << ", &makeRecord<" << record->path << ">};\n";
      } else {
        out_ << record->tableType() << " " << record->tableName() << "Data{\"Config/" << record->tableName()
             << "Data\", " << shape << ", " << record->keys << "};\n";
      }
    }
    return out_.str();
  }

 private:
  std::string shapeOf(const Record& record) {
    for (auto& inner : record.inside) shapes_[inner.get()] = shapeOf(*inner);
    std::vector<std::string> fields;
    for (const Field& field : record.fields)
      fields.push_back(entry(field.type, field.name, "offsetof(" + record.path + ", " + field.member + ")"));
    std::string number = std::to_string(++count_), table = "{}";
    if (!fields.empty()) {
      table = "f" + number;
      out_ << "static constexpr Field " << table << "[] = {\n";
      for (auto& field : fields) out_ << "  " << field << ",\n";
      out_ << "};\n";
    }
    std::string name = record.role == Record::shared ? record.shape() : "s" + number;
    std::string shown = record.isRow() ? record.tableName() : record.name;
    out_ << (record.role == Record::shared ? "constexpr Shape " : "static constexpr Shape ") << name << "{\""
         << shown << "\", " << table << ", " << record.least() << (record.open ? ", true" : "") << "};\n";
    return name;
  }

  std::string entry(const Type& type, const std::string& name, const std::string& offset) {
    std::string start = "{\"" + name + "\", Kind::";
    if (type.scalar) return start + std::string(type.scalar->name) + ", " + offset + "}";
    if (type.record) {
      std::string& shape = shapes_[type.record];
      if (shape.empty())
        shape = type.record->role == Record::shared ? type.record->shape() : shapeOf(*type.record);
      return start + "record, " + offset + ", nullptr, nullptr, &" + shape + "}";
    }
    std::string item = "&itemOf<Kind::";
    if (type.item->scalar) {
      item += std::string(type.item->scalar->name) + ">";
    } else {
      std::string made = entry(*type.item, "", "0");
      std::string constant = "i" + std::to_string(++count_);
      out_ << "static constexpr Field " << constant << made << ";\n";
      item = "&" + constant;
    }
    return start + "list, " + offset + ", " + item + ", &listOf<" + type.item->cpp() + ">}";
  }

  std::ostringstream out_;
  std::map<const Record*, std::string> shapes_;
  int count_ = 0;
};

void write(const std::filesystem::path& path, const std::string& text) {
  std::ostringstream old;
  if (std::ifstream in(path); in) old << in.rdbuf();
  if (old.str() == text) return;  // what includes it need not be built again
  std::ofstream out(path);
  out << text;
  if (!out.flush()) throw std::runtime_error("can't write " + path.string());
}

}  // namespace

int main(int count, char** arguments) try {
  if (count < 2) throw std::runtime_error("schemagen OUT_FOLDER SCHEMA...");
  Schemas schemas;
  for (int i = 2; i < count; ++i) {
    std::filesystem::path path = arguments[i];
    auto [known, fresh] = schemas.paths.emplace(path.stem().string(), path);
    if (!fresh)
      throw std::runtime_error(path.string() + ": " + known->second.string() + " has the same name");
  }
  for (auto& [stem, path] : schemas.paths)
    if (!schemas.files.contains(stem)) readFile(schemas, stem);
  giveIds(schemas);

  std::filesystem::path folder = arguments[1];
  std::filesystem::create_directories(folder);
  for (auto& [stem, file] : schemas.files) {
    write(folder / (stem + ".h"), header(file));
    write(folder / (stem + ".cpp"), Layouts().of(file));
  }
} catch (const std::exception& failure) {
  std::cerr << failure.what() << "\n";
  return 1;
}
