#include "core/codec.h"

#include <cfloat>

#include "core/TextReader.h"
#include "core/readNumber.h"

namespace layer {

static_assert(std::endian::native == std::endian::little, "numbers travel as they lie in memory");

namespace {

template <class T>
const T& as(const void* field) {
  return *static_cast<const T*>(field);
}
template <class T>
T& as(void* field) {
  return *static_cast<T*>(field);
}

const void* at(const void* record, const Field& field) {
  return static_cast<const char*>(record) + field.offset;
}
void* at(void* record, const Field& field) { return static_cast<char*>(record) + field.offset; }

// How many bytes a field of each kind takes, and which whole numbers it can hold. They stand in the order of
// FieldKind; a text, a list or a record has its length here.
struct Width {
  uint8_t bytes;
  int64_t min = INT64_MIN, max = INT64_MAX;
};
constexpr Width widths[] = {
    {1, INT8_MIN, INT8_MAX},
    {1, 0, UINT8_MAX},
    {2, INT16_MIN, INT16_MAX},
    {2, 0, UINT16_MAX},
    {4, INT32_MIN, INT32_MAX},
    {4, 0, UINT32_MAX},
    {8},
    {8},
    {4},
    {8},
    {1},
    {4},
    {4},
    {4},
    {4}};
constexpr const Width& widthOf(FieldKind kind) { return widths[size_t(kind)]; }

bool holds(FieldKind kind, int64_t number) {
  return widthOf(kind).min <= number && number <= widthOf(kind).max;
}
bool holds(FieldKind kind, double number) {
  return std::abs(number) <= (kind == FieldKind::f32 ? FLT_MAX : DBL_MAX);
}

uint32_t leastBytesOf(const Field& item) {
  return widthOf(item.kind).bytes + (item.record ? item.record->least : 0);
}

// ---- decode ----

// The bytes that a record takes at least are counted once, ahead of all; `spare` counts those beyond them.
// Each text, list and inner record takes its content from the spare ones, so numbers need no check of their
// own, and nothing reads past the end.
bool takeBytes(uint64_t& spare, uint64_t bytes) {
  if (bytes > spare) return false;
  spare -= bytes;
  return true;
}

template <class T>
T takeNumber(const char*& from) {
  T number;
  std::memcpy(&number, from, sizeof number);
  from += sizeof number;
  return number;
}

// Reads the fields from the bytes, and returns where they end; nullptr: the bytes hold no such fields.
const char* takeFields(const char* from, uint64_t& spare, std::span<const Field> fields, char* record) {
  for (const Field& field : fields) {
    char* to = record + field.offset;
    switch (field.kind) {
      case FieldKind::i8: as<int64_t>(to) = takeNumber<int8_t>(from); break;
      case FieldKind::u8: as<int64_t>(to) = takeNumber<uint8_t>(from); break;
      case FieldKind::i16: as<int64_t>(to) = takeNumber<int16_t>(from); break;
      case FieldKind::u16: as<int64_t>(to) = takeNumber<uint16_t>(from); break;
      case FieldKind::i32: as<int64_t>(to) = takeNumber<int32_t>(from); break;
      case FieldKind::u32: as<int64_t>(to) = takeNumber<uint32_t>(from); break;
      case FieldKind::i64:
      case FieldKind::u64: as<int64_t>(to) = takeNumber<int64_t>(from); break;
      case FieldKind::f32:
      case FieldKind::real: {
        double number = field.kind == FieldKind::f32 ? takeNumber<float>(from) : takeNumber<double>(from);
        if (!std::isfinite(number)) return nullptr;
        as<double>(to) = number;
        break;
      }
      case FieldKind::flag: as<bool>(to) = takeNumber<uint8_t>(from) != 0; break;
      case FieldKind::text:
      case FieldKind::secret: {
        auto size = takeNumber<uint32_t>(from);
        if (!takeBytes(spare, size)) return nullptr;
        as<std::string>(to).assign(from, size);
        from += size;
        break;
      }
      case FieldKind::record: {
        auto size = takeNumber<uint32_t>(from);
        const uint32_t least = field.record->least;
        if (size < least || !takeBytes(spare, size - least) || !decode({from, size}, *field.record, to))
          return nullptr;
        from += size;
        break;
      }
      case FieldKind::list: {
        auto count = takeNumber<uint32_t>(from);
        if (!takeBytes(spare, uint64_t{count} * leastBytesOf(*field.item))) return nullptr;
        char* item = static_cast<char*>(field.list->resize(to, count));
        for (; count && from; --count, item += field.list->stride)
          from = takeFields(from, spare, {field.item, 1}, item);
        if (!from) return nullptr;
      }
    }
  }
  return from;
}

// ---- encode ----

void put(std::string& bytes, const Shape& shape, const void* record);

template <class T>
void appendNumber(std::string& bytes, T number) {
  bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}

uint32_t checkedCount(size_t count) {
  if (count > UINT32_MAX) throw std::length_error("no record holds anything of that length");
  return static_cast<uint32_t>(count);
}

// `name` is for errors: for the items of a list it is the list's.
void put(std::string& bytes, const Field& field, std::string_view name, const void* from) {
  auto check = [&](auto number) {
    if (!holds(field.kind, number))
      throw std::out_of_range("the field " + std::string(name) + " can't hold " + std::to_string(number));
  };
  switch (field.kind) {
    default:
      check(as<int64_t>(from));
      bytes.append(static_cast<const char*>(from), widthOf(field.kind).bytes);
      return;
    case FieldKind::f32:
    case FieldKind::real: {
      check(as<double>(from));
      if (field.kind == FieldKind::real) return appendNumber(bytes, as<double>(from));
      return appendNumber(bytes, static_cast<float>(as<double>(from)));
    }
    case FieldKind::flag: bytes += static_cast<char>(as<bool>(from)); return;
    case FieldKind::text:
    case FieldKind::secret:
      appendNumber(bytes, checkedCount(as<std::string>(from).size()));
      bytes += as<std::string>(from);
      return;
    case FieldKind::record: {
      appendNumber(bytes, uint32_t{});
      const size_t start = bytes.size();
      put(bytes, *field.record, from);
      const uint32_t size = checkedCount(bytes.size() - start);
      std::memcpy(&bytes[start - sizeof size], &size, sizeof size);
      return;
    }
    case FieldKind::list: {
      int64_t count = field.list->size(from);
      appendNumber(bytes, checkedCount(static_cast<size_t>(count)));
      auto item = static_cast<const char*>(field.list->items(from));
      for (; count; --count, item += field.list->stride) put(bytes, *field.item, name, item);
    }
  }
}

void put(std::string& bytes, const Shape& shape, const void* record) {
  for (const Field& field : shape.fields) put(bytes, field, field.name, at(record, field));
}

// ---- as text ----

void write(std::string& text, const Shape& shape, const void* record);

void writeQuoted(std::string& text, std::string_view words) {
  text += '"';
  for (char c : words) {
    if (auto escape = std::string_view("\n\r\t\"\\").find(c); escape != std::string_view::npos) {
      text += {'\\', "nrt\"\\"[escape]};
    } else if (static_cast<unsigned char>(c) < ' ' || c == 127) {
      text += {'\\', 'x', "0123456789abcdef"[c >> 4], "0123456789abcdef"[c & 15]};
    } else {
      text += c;
    }
  }
  text += '"';
}

void write(std::string& text, const Field& field, const void* from) {
  auto number = [&](auto value) {
    char digits[32];
    text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
  };
  switch (field.kind) {
    default: return number(as<int64_t>(from));
    case FieldKind::u64: return number(as<uint64_t>(from));
    case FieldKind::f32:
    case FieldKind::real: return number(as<double>(from));
    case FieldKind::flag: text += as<bool>(from) ? "true" : "false"; return;
    case FieldKind::text: return writeQuoted(text, as<std::string>(from));
    case FieldKind::secret: text += "(hidden)"; return;
    case FieldKind::record: return write(text, *field.record, from);
    case FieldKind::list: {
      int64_t count = field.list->size(from);
      auto item = static_cast<const char*>(field.list->items(from));
      text += '[';
      for (int64_t i = 0; i < count; ++i) {
        if (i) text += ", ";
        write(text, *field.item, item + i * field.list->stride);
      }
      text += ']';
    }
  }
}

void write(std::string& text, const Shape& shape, const void* record) {
  text += '(';
  for (const Field& field : shape.fields) {
    if (&field != shape.fields.data()) text += ", ";
    text += field.name;
    text += ' ';
    write(text, field, at(record, field));
  }
  text += ')';
}

class Reader : public TextReader {
 public:
  using TextReader::TextReader;

  void record(const Shape& shape, void* to) {
    expect("(");
    for (bool first = true; !take(")"); first = false) {
      if (!first) expect(",");
      auto name = word();
      const Field* field = shape.find(name);
      if (!field) fail(std::string(shape.name) + " has no field " + std::string(name));
      value(*field, at(to, *field));
    }
  }

  void value(const Field& field, void* to) {
    switch (field.kind) {
      default:
        as<int64_t>(to) = number<int64_t>();
        if (!holds(field.kind, as<int64_t>(to))) fail("a number that doesn't fit its field");
        return;
      case FieldKind::u64:
        if (blank().starts_with('-')) as<int64_t>(to) = number<int64_t>();
        else as<int64_t>(to) = static_cast<int64_t>(number<uint64_t>());
        return;
      case FieldKind::f32:
      case FieldKind::real:
        as<double>(to) = number<double>();
        if (!holds(field.kind, as<double>(to))) fail("a number that doesn't fit its field");
        return;
      case FieldKind::flag:
        as<bool>(to) = take("true") || take("1");
        if (!as<bool>(to) && !take("false")) expect("0");
        return;
      case FieldKind::secret:
        if (take("(hidden)")) return;
        [[fallthrough]];
      case FieldKind::text: as<std::string>(to) = quoted(); return;
      case FieldKind::record: return record(*field.record, to);
      case FieldKind::list: return list(field, to);
    }
  }

  std::string_view word() {
    blank();
    size_t size = 0;
    while (size < rest_.size() &&
           (std::isalnum(static_cast<unsigned char>(rest_[size])) || rest_[size] == '_'))
      ++size;
    return pass(size);
  }

 private:
  template <class Number>
  Number number() {
    blank();
    Number number{};
    auto [end, error] = readNumber(rest_.data(), rest_.data() + rest_.size(), number);
    if (error != std::errc()) fail("expected a number that fits");
    pass(static_cast<size_t>(end - rest_.data()));
    return number;
  }
  void list(const Field& field, void* to) {
    const int64_t before = field.list->size(to);
    int64_t count = 0;
    expect("[");
    while (!take("]")) {
      if (count) expect(",");
      auto items = static_cast<char*>(field.list->resize(to, std::max(before, count + 1)));
      value(*field.item, items + count++ * field.list->stride);
    }
    field.list->resize(to, count);
  }
  std::string quoted() {
    expect("\"");
    std::string text;
    while (!rest_.starts_with('"')) {
      char c = one();
      if (c == '\\') {
        c = one();
        if (c == 'x') c = hex();
        else if (auto escape = std::string_view("nrt").find(c); escape != std::string_view::npos)
          c = "\n\r\t"[escape];
      }
      text += c;
    }
    one();
    return text;
  }
  char hex() {
    uint8_t code = 0;
    auto digits = pass(2);
    if (std::from_chars(digits.data(), digits.data() + digits.size(), code, 16).ptr != digits.data() + 2)
      fail("expected two hex digits");
    return static_cast<char>(code);
  }
};

// ---- as values ----

bool setFrom(const Value& value, const Field& field, void* to) {
  switch (field.kind) {
    default: {
      const double fraction = value.isReal() ? value.real() : 0;  // 12.0 is a whole number, too
      if (!value.isNumber() || fraction != std::floor(fraction) || !(std::abs(fraction) < 0x1p63) ||
          !holds(field.kind, value.whole()))
        return false;
      as<int64_t>(to) = value.whole();
      return true;
    }
    case FieldKind::f32:
    case FieldKind::real:
      if (!value.isNumber() || !holds(field.kind, value.real())) return false;
      as<double>(to) = value.real();
      return true;
    case FieldKind::flag:
      as<bool>(to) = value.isWhole() ? value.whole() != 0 : value.truth();
      return value.isWhole() || value.isTruth();
    case FieldKind::text:
    case FieldKind::secret:
      if (!value.isText()) return false;
      as<std::string>(to) = value.text();
      return true;
    case FieldKind::record: return fromValue(value, *field.record, to);
    case FieldKind::list: break;
  }
  if (!value.isList()) return false;
  auto item = static_cast<char*>(field.list->resize(to, value.list().size()));
  for (const Value& entry : value.list()) {
    if (!setFrom(entry, *field.item, item)) return false;
    item += field.list->stride;
  }
  return true;
}

// ---- as notation ----

Notation notationOfItem(const Field& item);

// The type letter of a field. Lists and records have none: they get a new entry and its digit.
char letter(const Field& field, std::vector<Notation>& entries) {
  if (field.kind < FieldKind::list) return "bBsSiIlLfntzz"[size_t(field.kind)];
  entries.push_back(notationOfItem(field.kind == FieldKind::list ? *field.item : field));
  return static_cast<char>('0' + entries.size());
}

Notation notationOfItem(const Field& item) {
  if (item.kind == FieldKind::record) return notation(*item.record);
  Notation result;
  result.list = letter(item, result.entries);
  return result;
}

}  // namespace

std::string encode(const Shape& shape, const void* record) {
  std::string bytes;
  bytes.reserve(shape.least + 64);  // room for short texts, too
  put(bytes, shape, record);
  return bytes;
}

bool decode(std::string_view bytes, const Shape& shape, void* record) {
  if (bytes.size() < shape.least) return false;
  uint64_t spare = bytes.size() - shape.least;
  return shape.fields.empty() ||  // a record without fields has no bytes to point at
         takeFields(bytes.data(), spare, shape.fields, static_cast<char*>(record));
}

std::string show(const Shape& shape, const void* record) {
  std::string text(shape.name);
  write(text, shape, record);
  return text;
}

void readValue(std::string_view text, const Field& field, void* to) {
  if (field.kind == FieldKind::text) {
    as<std::string>(to) = text;
  } else {
    Reader reader(text);
    reader.value(field, to);
    reader.end();
  }
}

bool read(std::string_view text, const Shape& shape, void* record, std::string& error) try {
  Reader reader(text);
  if (auto name = reader.word(); name != shape.name) {
    error = "expected " + std::string(shape.name) + " where " + std::string(name) + " stands";
    return false;
  }
  reader.record(shape, record);
  reader.end();
  return true;
} catch (const std::exception& failure) {
  error = failure.what();
  return false;
}

Value toValue(const Shape& shape, const void* record) {
  Value::Values fields;
  for (const Field& field : shape.fields) fields.push_back(toValue(field, at(record, field)));
  return fields;
}

Value toValue(const Field& field, const void* from) {
  switch (field.kind) {
    default: return as<int64_t>(from);
    case FieldKind::f32:
    case FieldKind::real: return as<double>(from);
    case FieldKind::flag: return as<bool>(from);
    case FieldKind::text:
    case FieldKind::secret: return as<std::string>(from);
    case FieldKind::record: return toValue(*field.record, from);
    case FieldKind::list: break;
  }
  Value::Values values;
  auto item = static_cast<const char*>(field.list->items(from));
  for (int64_t count = field.list->size(from); count; --count, item += field.list->stride)
    values.push_back(toValue(*field.item, item));
  return values;
}

bool fromValue(const Value& fields, const Shape& shape, void* record) {
  if (!fields.isList() || fields.list().size() < std::ssize(shape.fields)) return false;
  auto value = fields.list().begin();
  for (const Field& field : shape.fields)
    if (!setFrom(*value++, field, at(record, field))) return false;
  return true;
}

Notation notation(const Shape& shape) {
  Notation result;
  std::string letters;
  for (const Field& field : shape.fields) {
    if (field.kind >= FieldKind::list) result.fields += '$';
    result.fields.append(field.name).append(",");
    letters += letter(field, result.entries);
  }
  result.fields += letters;
  return result;
}

}  // namespace layer
