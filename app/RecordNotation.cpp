/*
 * Turns text such as "name(m_id 5)" into encoded records, and values of records and table columns
 * back into text. One scanner that knows quotes and brackets finds where records, parts and list
 * items end, so a comma inside a string or a nested list splits nothing. The pieces returned as
 * string_view point into the caller's text, which must outlive them. Unknown records or columns
 * and unreadable text throw std::invalid_argument.
 */
#include "app/RecordNotation.h"

#include "config/Table.h"
#include "core/Value.h"
#include "core/codec.h"
#include "core/str.h"
#include "headless/PlayerView.h"

namespace layer::recordNotation {
namespace {

// Calls `stopsAt` with each place outside of quotes and how deep in brackets it lies, until that says stop.
size_t scan(std::string_view text, auto stopsAt) {
  int depth = 0;
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    // Skips the escaped character, so that \" doesn't end the string.
    if (quoted && c == '\\') ++i;
    else if (c == '"') quoted = !quoted;
    else if (!quoted) {
      if (c == '(' || c == '[' || c == '{') ++depth;
      if (c == ')' || c == ']' || c == '}') --depth;
      // The depth already includes this character: a top-level "(" is seen at depth 1, its ")" at
      // 0.
      if (stopsAt(i, depth)) return i;
    }
  }
  return text.size();
}

}  // namespace

std::string_view nameOf(std::string_view record) {
  // For text of spaces only, find_first_not_of() gives npos, and the minimum keeps the cut within
  // the text.
  record.remove_prefix(std::min(record.find_first_not_of(' '), record.size()));
  return record.substr(0, record.find_first_of(" ("));
}

const RecordType& typeOf(std::string_view record) {
  const auto name = nameOf(record);
  if (auto type = findRecord(name)) return *type;
  std::vector<std::string> names;
  for (auto type : recordTypes()) names.emplace_back(type->name());
  throw std::invalid_argument(
      str("there is no record ", name, "; there is ", headless::closest(name, names)));
}

std::string_view firstOf(std::string_view records) {
  // "{name}" ends with a brace, a record with a bracket
  const char end = trimmed(records).starts_with('{') ? '}' : ')';
  // Without a closing bracket scan() returns the size, and substr() then takes all that is left.
  return records.substr(
      0, scan(records, [=](size_t i, int depth) { return records[i] == end && depth <= 0; }) + 1);
}

std::vector<std::string_view> recordsIn(std::string_view records) {
  std::vector<std::string_view> all;
  while (!trimmed(records).empty()) {
    all.push_back(trimmed(firstOf(records)));
    // Cuts by the untrimmed length, which includes the spaces ahead of the record.
    records.remove_prefix(std::min(firstOf(records).size(), records.size()));
  }
  return all;
}

size_t find(std::string_view text, std::string_view what) {
  // What begins with an opening bracket or a quote is never found, as scan() doesn't report these
  // at depth 0.
  const size_t at =
      scan(text, [=](size_t i, int depth) { return depth == 0 && text.substr(i).starts_with(what); });
  return at == text.size() ? text.npos : at;
}

size_t findLast(std::string_view text, const std::vector<std::string_view>& whats) {
  size_t last = text.npos;
  scan(text, [&](size_t i, int depth) {
    if (depth == 0 && std::ranges::any_of(whats, [=](auto what) { return text.substr(i).starts_with(what); }))
      last = i;
    // Never stops, so a later match replaces an earlier one: "+" or "-" in "a + b - (c + d)" gives
    // the place of "-".
    return false;
  });
  return last;
}

std::vector<std::string_view> partsOf(std::string_view call) {
  std::vector<std::string_view> parts;
  const size_t open = call.find('(');
  if (open == call.npos) return parts;
  call = trimmed(call.substr(open + 1, call.rfind(')') - open - 1));
  while (!call.empty()) {
    const size_t end = scan(call, [=](size_t i, int depth) { return call[i] == ',' && depth == 0; });
    parts.push_back(trimmed(call.substr(0, end)));
    if (end + 1 == call.size()) parts.emplace_back();  // as in "once(a, b, )": the last part is empty
    call.remove_prefix(std::min(end + 1, call.size()));
  }
  return parts;
}

std::vector<std::string> itemsIn(std::string_view list) {
  if (list.empty()) return {};
  if (!list.starts_with('[')) return {std::string(list)};
  // Round brackets let partsOf() split it: "[1, [2, 3]]" gives "1" and "[2, 3]". The parts point
  // into this local string, so they are returned as copies.
  const std::string items = str('(', list.substr(1, list.size() - 2), ')');
  const auto parts = partsOf(items);
  return {parts.begin(), parts.end()};
}

std::string pack(const RecordType& type, std::string_view text, std::string_view before) {
  auto record = type.make();
  std::string error;
  // Must come before read(), which writes the text's fields over these earlier values.
  if (!before.empty()) decode(before, type.shape, record.get());
  if (!read(text, type.shape, record.get(), error)) throw std::invalid_argument(error);
  return encode(type.shape, record.get());
}

headless::Record record(std::string_view text) {
  const RecordType& type = typeOf(text);
  return {type.id, pack(type, text)};
}

std::string valueOf(const Field& field, const void* record) {
  const std::string text = show(Shape{.name = {}, .fields = {&field, 1}}, record);  // "(m_id 5)"
  // Cuts off "(", the name, the space and ")": for "(m_id 5)" that is one character from place 6.
  return text.substr(field.name.size() + 2, text.size() - field.name.size() - 3);
}

static std::pair<AnyTable&, const Field&> columnOf(std::string_view place) {
  // "GuildLevel.Exp" means the column Exp of GuildLevelData. Without a dot the column's name is
  // left empty.
  const size_t dot = std::min(place.find('.'), place.size() - 1);
  AnyTable* table = AnyTable::named(str(place.substr(0, dot), "Data"));
  const Field* column = table ? table->shape().find(place.substr(dot + 1)) : nullptr;
  if (!column) throw std::invalid_argument(str("no table has a column ", place));
  return {*table, *column};
}

std::string cell(std::string_view place, const std::vector<int64_t>& key) {
  const auto [table, column] = columnOf(place);
  std::string whole;
  for (int64_t part : key) whole += str(whole.empty() ? "" : "_", part);
  const void* row = table.row(whole);
  // The key {2, 15} looks for the row "2_15" first, then for row 15.
  if (!row && !key.empty()) row = table.row(key.back());
  return row ? valueOf(column, row) : "";
}

std::string emptyCell(std::string_view place) {
  const FieldKind kind = columnOf(place).second.kind;
  return kind == FieldKind::list ? "[]" : kind == FieldKind::text ? "" : "0";
}

}  // namespace layer::recordNotation
