/*
 * Turns a schema file that has been read into two C++ texts. header() declares the records through
 * declare(), which goes down into inner ones, while layouts() hands the file to a Layouts object
 * that writes tables of fields, shapes made of them and the objects that refer to those shapes.
 * Both take their names from Record and Type, which keeps declarations and definitions in step. In
 * either text, what others refer to goes out ahead of them.
 */
#include <sstream>

#include "tools/schemagen/schemas.h"

std::string Type::cpp() const {
  if (scalar) return std::string(scalar->cpp);
  return item ? "layer::List<" + item->cpp() + ">" : record->cpp();
}

// A list may be empty, so only its count is sure to come, whatever its items are. An inner record
// has its byte count ahead of its fields: with an i32 and a u8 that makes 4 + (4 + 1) = 9.
unsigned Type::least() const {
  return scalar ? scalar->least : item ? countBytes : countBytes + record->least();
}

namespace {

void declare(std::ostream& out, const Record& record, const std::string& indent) {
  if (record.alias()) {
    out << indent << "using " << record.name << " = " << record.cpp() << ";\n";
    // A `using` can't hold a static member, so the shape gets a name beside it.
    if (record.role == Record::shared) out << indent << "extern const Shape " << record.name << "Shape;\n";
    return;
  }
  out << indent << "struct " << record.name << (record.base ? " : " + record.base->cpp() : "") << " {\n";
  // Inner records come first because the fields below may have their types.
  for (auto& inner : record.inside) declare(out, *inner, indent + "  ");
  // Fields that aren't its own are inherited from the base; to declare them again would hide
  // those.
  for (const Field& field : record.fields)
    if (field.own) out << indent << "  " << field.type.cpp() << " " << field.name << "{};\n";
  if (record.role == Record::message)
    out << indent << "  static constexpr uint16_t id = " << record.id << ";\n"
        << indent << "  static const RecordType type;\n";
  if (record.role == Record::shared) out << indent << "  static const Shape shape;\n";
  out << indent << "  bool operator==(const " << record.name << "&) const = default;\n" << indent << "};\n";
}

// Writes the layout tables of one file.
class Layouts {
 public:
  std::string of(const File& file) {
    out_ << "#include \"schema/" << file.stem << ".h\"\n#include <cstddef>\n";
    // `offsetof` is reliable for all types without a virtual base.
    out_ << "#pragma GCC diagnostic ignored \"-Winvalid-offsetof\"\n";
    out_ << "namespace layer {\n";
    for (auto& record : file.records) {
      // Rows get no object of their own. entry() writes their shape once a field refers to them.
      if (record->role == Record::rows) continue;
      std::string shape = shapeOf(*record);
      if (record->role == Record::shared) continue;
      if (record->role == Record::message) {
        out_ << "const RecordType " << record->path << "::type{" << record->id << ", " << shape
             << ", &makeRecord<" << record->path << ">" << awaited(*record) << "};\n";
      } else {
        out_ << record->tableType() << " " << record->tableName() << "Data{\"Config/" << record->tableName()
             << "Data\", " << shape << ", " << record->keys << "};\n";
      }
    }
    out_ << "}\n";
    return out_.str();
  }

 private:
  std::string shapeOf(const Record& record) {
    // The fields look up these shapes in shapes_, so they have to be there before the first entry
    // is made.
    for (auto& inner : record.inside) shapes_[inner.get()] = shapeOf(*inner);
    // All entries are made before the table is begun, since entry() may itself write constants and
    // shapes to out_, which would land in the middle of it. For a list of lists of i32 this gives
    // i1, then f2 and s2.
    std::vector<std::string> fields;
    for (const Field& field : record.fields) {
      const std::string made =
          entry(field.type, field.name, "offsetof(" + record.path + ", " + field.member + ")");
      fields.push_back(field.isAmount ? "amount(" + made + ")" : made);
    }
    std::string number = std::to_string(++count_), table = "{}";
    // C++ has no arrays of length zero, so a record without fields gets no table.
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

  // Without a good answer or a cost nothing is added. A request with reply 12, a cost and no news
  // gives ", {12, 0, true, false}".
  static std::string awaited(const Record& request) {
    if (!request.reply.id && !request.costs) return "";
    return ", {" + std::to_string(request.reply.id) + ", " + std::to_string(request.news.id) +
           (request.costs ? ", true" : ", false") + (request.quietly ? ", true}" : ", false}");
  }

  std::string entry(const Type& type, const std::string& name, const std::string& offset) {
    std::string start = "{\"" + name + "\", FieldKind::";
    if (type.scalar) return start + std::string(type.scalar->name) + ", " + offset + "}";
    if (type.record) {
      // The reference stays valid while shapeOf() adds further shapes, as a std::map doesn't move
      // its entries.
      std::string& shape = shapes_[type.record];
      if (shape.empty())
        shape = type.record->role == Record::shared ? type.record->shape() : shapeOf(*type.record);
      return start + "record, " + offset + ", nullptr, nullptr, &" + shape + "}";
    }
    std::string item = "&itemOf<FieldKind::";
    if (type.item->scalar) {
      item += std::string(type.item->scalar->name) + ">";
    } else {
      // An item has no name and begins at its own address, hence offset 0. Its entry needs a named
      // constant because the list's entry points to it.
      std::string made = entry(*type.item, "", "0");
      std::string constant = "i" + std::to_string(++count_);
      out_ << "static constexpr Field " << constant << made << ";\n";
      item = "&" + constant;
    }
    return start + "list, " + offset + ", " + item + ", &listOf<" + type.item->cpp() + ">}";
  }

  std::ostringstream out_;
  std::map<const Record*, std::string> shapes_;
  // Shared by the names with f, s and i, so that no number comes twice in a file.
  int count_ = 0;
};

}  // namespace

std::string header(const File& file) {
  std::ostringstream out;
  auto isRow = [](auto& record) { return record->isRow(); };
  // Without any records both are false, as all_of holds for an empty list.
  bool tables = std::ranges::any_of(file.records, isRow),
       messages = !std::ranges::all_of(file.records, isRow);
  out << "// From " << file.stem << ".schema\n#pragma once\n";
  if (tables) out << "#include \"config/Table.h\"\n";
  if (messages) out << "#include \"core/records.h\"\n";
  for (const File* used : file.uses) out << "#include \"schema/" << used->stem << ".h\"\n";
  out << "namespace layer {\n";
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
  out << "}\n";
  return out.str();
}
// A new object for each file: the numbers start again, and no shape counts as written that only
// another file's text has.
std::string layouts(const File& file) { return Layouts().of(file); }
