/*
 * Writes records and Values as text, with fields as name=value and list entries as [index]=value,
 * and reads such text back. The add functions call each other for whatever is nested. On the way
 * back Reader goes through the text once, from front to back, and uses the schema, where it has
 * one, to put named fields into their order. Its number of allowed gaps is shared by all lists of
 * one text.
 */
#include "core/recordText.h"

#include "core/TextReader.h"
#include "core/codec.h"
#include "core/readNumber.h"
#include "core/str.h"

namespace layer {
namespace {

void addQuoted(std::string& text, std::string_view words) {
  auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
  text += '"';
  for (size_t i = 0; i < words.size(); ++i) {
    auto c = static_cast<unsigned char>(words[i]);
    if (c == '"' || c == '\\' || c == '\n') {
      // A line break is written as a backslash and the break itself, which escaped() accepts.
      text += {'\\', words[i]};
    } else if (c < ' ' || c == 127) {
      auto code = str(int64_t{c});
      // The reader takes up to three digits as the code. Byte 7 before the character 1 is
      // therefore written as \0071, since \71 would be read as the one byte 71.
      if (i + 1 < words.size() && isDigit(words[i + 1])) code.insert(0, 3 - code.size(), '0');
      text.append("\\").append(code);
    } else {
      text += words[i];
    }
  }
  text += '"';
}

void add(std::string& text, const Value& value, std::string_view lineEnd) {
  if (value.isTruth()) {
    text += str(value.truth());
  } else if (value.isWhole()) {
    text += str(value.whole());
  } else if (value.isReal()) {
    text += str(value.real());
  } else if (value.isText()) {
    addQuoted(text, value.text());
  } else if (value.isList()) {
    text.append("{").append(lineEnd);
    int64_t index = 0;
    for (const Value& item : value.list()) {
      ++index;
      // The index has counted it already, so the gap shows: 5, nothing, 7 becomes [1]=5,[3]=7, and
      // list() restores the empty entry.
      if (item.empty()) continue;  // an entry that is missing
      text += str("[", index, "]=");
      add(text, item, lineEnd);
      text.append(",").append(lineEnd);
    }
    text += '}';
  } else if (!value.empty()) {
    throw std::invalid_argument(str("can not serialize a ", value.kind(), " type."));
  }
}

void add(std::string& text, const Shape& shape, const void* record);

void add(std::string& text, const Field& field, const void* from) {
  if (field.kind == FieldKind::record) return add(text, *field.record, from);
  // This relies on the order of FieldKind: plain fields, and lists whose items rank before list,
  // are converted whole. Other lists are walked below, so that each item goes through add with its
  // own schema.
  if (field.kind != FieldKind::list || field.item->kind < FieldKind::list)
    return add(text, toValue(field, from), "");
  text += '{';
  auto item = static_cast<const char*>(field.list->items(from));
  // The items are untyped memory here, so stride, the distance between two of them, leads to the
  // next.
  for (int64_t i = 1, count = field.list->size(from); i <= count; ++i, item += field.list->stride) {
    text += str("[", i, "]=");
    add(text, *field.item, item);
    text += ',';
  }
  text += '}';
}

void add(std::string& text, const Shape& shape, const void* record) {
  text += '{';
  for (const Field& field : shape.fields) {
    // Secrets stay out of the text. In an inner record that is read back, emptyValue puts an empty
    // text in their place.
    if (field.kind == FieldKind::secret) continue;
    text.append(field.name).append("=");
    add(text, field, static_cast<const char*>(record) + field.offset);
    text += ',';
  }
  text += '}';
}

class Reader : public TextReader {
 public:
  using TextReader::TextReader;

  void record(std::initializer_list<RecordToFill> records) {
    expect("return");
    expect("{");
    while (!take("}")) {
      const std::string_view name = key();
      const Field* known = nullptr;
      for (const RecordToFill& filled : records)
        if (const Field* field = filled.shape.find(name)) known = field;
      // If several records have the field, the last one's schema decides how inner records are
      // read. A name that none of them has is read all the same, to get past its value.
      Value held = value(0, known);
      for (const RecordToFill& filled : records)
        if (const Field* field = filled.shape.find(name);
            field && !fromValue(Value::Values{held}, Shape{name, {field, 1}}, filled.record))
          fail("a value of another kind");
      // Only here may the comma before the closing brace be missing; inner records and lists need
      // one after each entry.
      if (!take(",") && !blank().starts_with('}')) fail("expected ,");
    }
  }

  // `field`, if it is known, is the one that the value is meant for: it tells the order of the values in
  // inner records.
  Value value(int depth = 0, const Field* field = nullptr) {
    if (take("true")) return true;
    if (take("false")) return false;
    if (take("\"")) return quoted();
    if (take("{")) {
      if (field && field->kind == FieldKind::record) return fields(*field->record, depth + 1);
      return list(depth + 1, field && field->kind == FieldKind::list ? field->item : nullptr);
    }
    return number();
  }

 private:
  std::string_view key() {
    std::string_view name = blank().substr(0, rest_.find_first_of("= \t"));
    pass(name.size());
    expect("=");
    return name;
  }
  static Value emptyValue(const Field& field) {
    switch (field.kind) {
      case FieldKind::text:
      case FieldKind::secret: return "";
      case FieldKind::list: return Value::Values{};
      case FieldKind::record: return emptyValue(*field.record);
      default: return 0;
    }
  }
  // One value for each field, in the schema's order: fields() relies on it to find a place by the
  // field's position.
  static Value::Values emptyValue(const Shape& shape) {
    Value::Values values;
    for (const Field& field : shape.fields) values.push_back(emptyValue(field));
    return values;
  }
  Value fields(const Shape& shape, int depth) {  // fields that the text lacks are empty
    Value::Values values = emptyValue(shape);
    while (!take("}")) {
      const Field* field = shape.find(key());
      Value held = value(depth, field);
      // The distance from the first field is the position: the third field goes to values[2],
      // wherever the text has it. If a name comes twice, the later value stays.
      if (field) values[field - shape.fields.data()] = std::move(held);
      expect(",");
    }
    return values;
  }
  Value list(int depth, const Field* item) {
    if (depth > 100) fail("too deep");  // such a text is made to exhaust the stack
    Value::Values items;
    while (!take("}")) {
      if (!take("[")) {  // an entry with a name: it is passed over
        key();
        value(depth);
        expect(",");
        continue;
      }
      // Indexes begin at 1 and have to rise. With one entry read and 1000 gaps left, most is 1002:
      // [4] is accepted and leaves 998 gaps, as entries 2 and 3 are missing, while a second [1]
      // fails.
      const int64_t index = number().whole(), most = items.size() + 1 + gaps_;
      if (index <= items.size() || index > most) fail("a list in another order");
      gaps_ = most - index;
      // Fills the gap with empty values, so that the next one lands at its index.
      items.resize(index - 1);
      expect("]");
      expect("=");
      items.push_back(value(depth, item));
      expect(",");
    }
    return items;
  }

  Value number() {
    auto token = blank().substr(0, rest_.find_first_not_of("+-.0123456789eE"));
    auto read = [&]<class T>(T number) {
      auto [end, error] = readNumber(token.data(), token.data() + token.size(), number);
      // The whole token has to be used up. As a whole number 1.5 ends at the point and gives an
      // empty Value, so it is read again as a fraction, as is a whole number too big for int64_t.
      return error == std::errc() && end == token.data() + token.size() ? Value(number) : Value();
    };
    Value value = read(int64_t{});
    if (value.empty()) value = read(double{});
    if (value.empty()) fail("expected a value");
    pass(token.size());
    return value;
  }

  std::string quoted() {
    std::string text;
    for (char c; (c = one()) != '"';) {
      // Bytes from 128 up are negative where char is signed; the first test lets them pass, as
      // addQuoted writes them unchanged.
      if (c >= 0 && c < ' ') fail("a control character");
      text += c == '\\' ? escaped() : c;
    }
    return text;
  }
  char escaped() {
    size_t digits = std::min(rest_.find_first_not_of("0123456789"), std::min<size_t>(rest_.size(), 3));
    if (digits == 0) {
      char c = one();
      if (c != '"' && c != '\\' && c != '\n') fail("no such escape");
      return c;
    }
    int code = 0;
    std::from_chars(rest_.data(), rest_.data() + digits, code);
    // The code is decimal: \65 is A, and \256 is refused.
    if (code > 255) fail("no such escape");
    pass(digits);
    return static_cast<char>(code);
  }

  int64_t gaps_ = 1000;  // how many missing entries the text may still have: each takes memory
};

}  // namespace

// readNormalized expects the word return ahead of the brace, and only the prefix can supply it.
std::string normalizedText(const Shape& shape, const void* record, std::string_view prefix) {
  std::string text(prefix);
  add(text, shape, record);
  return text;
}

// Fields are stored as they are read, so after false the records may hold those that came before
// the failure.
bool readNormalized(std::string_view text, std::initializer_list<RecordToFill> records) {
  try {
    Reader reader(text);
    reader.record(records);
    reader.end();
    return true;
  } catch (const std::exception&) {  // no such text, or a value of another kind
    return false;
  }
}

std::string serialize(const Value& value) {
  std::string text;
  add(text, value, "\n");
  return text;
}

Value unserialize(std::string_view text) {
  try {
    Reader reader(text);
    // No schema is given, so each brace opens a list, and entries with names are passed over.
    Value value = reader.value();
    reader.end();
    return value;
  } catch (const std::invalid_argument&) {
    return {};
  }
}

}  // namespace layer
