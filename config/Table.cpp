/*
 * Turns the text of a config file into typed rows and finds them by key. Each table enters itself
 * by name when it is constructed; the first lookup calls read(), which goes through the text with
 * a Sheet, matches the header to the schema, fills the row list and passes each finished row to
 * enterRow() for the index. The indexes hold pointers into the row list and views of the strings
 * in texts_, so neither may move. Mistakes are exceptions that read() logs, dropping just that
 * row, or every row if the header is at fault.
 */
#include "config/Table.h"

#include <set>

#include "core/codec.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "host/ConfigManager.h"

namespace layer {
namespace {

[[noreturn]] void fail(const Piece& why) { throw std::invalid_argument(std::string(why.text())); }

// Reads the cells of a table's file. They are separated by tabs, or by spaces if the first line has no tab,
// and quoted as spreadsheets do.
class Sheet {
 public:
  explicit Sheet(std::string_view text) : rest_(text) {
    if (rest_.starts_with("\xef\xbb\xbf")) rest_.remove_prefix(3);
    if (rest_.substr(0, rest_.find('\n')).find('\t') == rest_.npos) separator_ = ' ';
  }

  int line() const { return line_; }
  int64_t linesLeft() const { return std::count(rest_.begin(), rest_.end(), '\n') + 1; }

  // Goes on only from the end of a line; called in the middle of one, it would take the remaining
  // cells for a new line. After a failure read() therefore calls passLine() first.
  bool nextLine() {  // goes on to the next line that isn't empty
    for (; atEnd() && !rest_.empty(); rest_.remove_prefix(1)) line_ += rest_[0] == '\n';
    return more_ = !rest_.empty();
  }
  bool hasMoreCells() const { return more_; }  // in this line
  void passLine() {
    while (more_) try {
        cell();
      } catch (const std::exception&) {  // the rest of a damaged line is passed over as well
      }
  }

  // The result points into the text or, for a quoted cell, into unquoted_, so the next quoted cell
  // overwrites it. Copy what has to last, as missingColumns() does.
  std::string_view cell() {
    if (!more_) fail("the line has too few cells");
    auto cell = rest_.starts_with('"') ? quoted() : plain();
    more_ = !atEnd();
    if (!more_) return cell;
    if (rest_[0] != separator_) fail("something follows a closing quote");
    do rest_.remove_prefix(1);
    while (separator_ == ' ' && rest_.starts_with(' '));
    // A tab opens another cell even at the end of the line, so a 1 and a tab make two cells, the
    // second one empty. Trailing spaces open none.
    more_ = separator_ == '\t' || !atEnd();
    return cell;
  }

 private:
  bool atEnd() const { return rest_.empty() || rest_[0] == '\n' || rest_.starts_with("\r\n"); }

  std::string_view plain() {
    const char* end = rest_.data();
    while (end != rest_.data() + rest_.size() && *end != separator_ && *end != '\n') ++end;
    std::string_view cell(rest_.data(), end);
    if (cell.ends_with('\r') && rest_.substr(cell.size()).starts_with('\n')) cell.remove_suffix(1);
    rest_.remove_prefix(cell.size());
    return cell;
  }

  std::string_view quoted() {  // quotes inside it are doubled
    unquoted_.clear();
    // For "a""b" the first round takes a, sees another quote and adds one; the second takes b and
    // ends, which gives a"b.
    for (;;) {
      rest_.remove_prefix(1);
      auto part = rest_.substr(0, rest_.find('"'));
      if (part.size() == rest_.size()) fail("a closing quote is missing");
      unquoted_ += part;
      // nextLine() never sees these line breaks, so they are counted here to keep the line numbers
      // in the log right.
      line_ += static_cast<int>(std::count(part.begin(), part.end(), '\n'));
      rest_.remove_prefix(part.size() + 1);
      if (!rest_.starts_with('"')) return unquoted_;
      unquoted_ += '"';
    }
  }

  std::string_view rest_;
  std::string unquoted_;
  char separator_ = '\t';
  bool more_ = false;
  int line_ = 1;
};

auto& tables() {
  static std::unordered_map<std::string_view, AnyTable*> byName;
  return byName;
}

std::array<OfferedFunction, 0> noFunctions;

template <class T>
T& fieldAt(const void* row, const Field& column) {
  return *reinterpret_cast<T*>(static_cast<char*>(const_cast<void*>(row)) + column.offset);
}

// A key of several columns also stands in the column Index, "3_17". So a table is read, too, if it calls one of
// these columns by another name than its schema.
void readKey(std::string_view index, std::span<const Field> parts, char* row) {
  // For 3_17 and two parts the first round reads 3 and removes it with its underscore; the second
  // finds no underscore, reads 17 and leaves nothing.
  for (const Field& part : parts) {
    const size_t end = std::min(index.find('_'), index.size());
    readValue(index.substr(0, end), part, row + part.offset);
    index.remove_prefix(std::min(end + 1, index.size()));
  }
  if (!index.empty()) fail("the Index has more parts than the key");
}

}  // namespace

void throwNothingFound() { throw std::out_of_range("a table has no such row"); }

// `rows` points to a member of the derived Table that isn't constructed yet, so only its address
// may be kept here.
AnyTable::AnyTable(
    std::string_view path, const Shape& shape, int keyColumns, const ListType& list, void* rows)
    : module_(path, path.substr(path.find('/') + 1), "", noFunctions),
      shape_(shape),
      keyColumns_(keyColumns),
      list_(list),
      rows_(rows) {
  tables().emplace(module_.name(), this);
}

AnyTable* AnyTable::named(std::string_view name) { return valueAt(tables(), name); }

const void* AnyTable::find(int64_t key) {
  load();
  return valueAt(byNumber_, key);
}

const void* AnyTable::find(std::string_view key) {
  load();
  return valueAt(byText_, key);
}

const void* AnyTable::row(const Value& key) {
  if (key.isText()) return find(std::string_view(key.text()));
  return key.isWhole() ? find(key.whole()) : nullptr;
}

void AnyTable::renew() {
  if (std::exchange(loaded_, false)) clear();
}

void AnyTable::clear() {
  list_.resize(rows_, 0);
  numbers_.clear();
  texts_.clear();
  byNumber_.clear();
  byText_.clear();
}

void AnyTable::read() {
  // Set ahead of the work, so that a table without a file or with a bad header isn't read and
  // logged anew at each lookup.
  loaded_ = true;
  auto text = ConfigManager::LoadConfig(shape_.name);
  if (!text) return;
  Sheet sheet(*text);
  const auto keyParts = shape_.fields.first(static_cast<size_t>(keyColumns_));
  const Field* column = nullptr;
  auto succeeds = [&](auto reads) {
    try {
      reads();
      return true;
    } catch (const std::exception& failure) {
      printError(
          str("config table ", shape_.name, ", line ", sheet.line(), column ? ", column " : "",
              column ? column->name : "", ": ", failure.what()));
      return false;
    }
  };
  std::vector<const Field*> columns;  // nullptr: no schema has it
  std::optional<size_t> indexAt;      // only if the key has to be read from there
  const bool hasColumns = succeeds([&] {
    std::string unread;
    for (sheet.nextLine(); sheet.hasMoreCells();) {
      auto name = sheet.cell();
      if (name == "Index" && keyColumns_ > 1) indexAt = columns.size();
      const Field* known = shape_.find(name);
      if (known && contains(columns, known)) fail(str("the column ", name, " stands twice"));
      if (!known && !shape_.open) unread += str(unread.empty() ? "" : ", ", name);
      columns.push_back(known);
    }
    if (!unread.empty())
      printWarning(str("config table ", shape_.name, " has columns that nobody reads: ", unread));
    // A key's columns stand ahead of its Index. Behind it another column may have such a name.
    const std::span ofKey(columns.data(), indexAt && shape_.find("Index") ? *indexAt : columns.size());
    const auto missing = std::ranges::find_if(keyParts, [&](auto& part) { return !contains(ofKey, &part); });
    // If no key column is missing, the Index is an ordinary column. Otherwise the whole key comes
    // from the Index, and columns named like its parts are skipped so that they can't overwrite
    // them.
    if (missing == keyParts.end()) indexAt.reset();
    else if (!indexAt) fail(str("its key needs the column ", missing->name));
    else
      for (const Field& part : keyParts) std::ranges::replace(columns, &part, nullptr);
  });
  if (!hasColumns) return;
  const int64_t lines = sheet.linesLeft();
  // The index points to the rows, so there has to be room for all of them before the first is read.
  list_.resize(rows_, lines);
  list_.resize(rows_, 0);
  // byText_ views the strings in texts_. If the vector grew, it would move them, and the
  // characters of short strings move along, so the views would dangle.
  texts_.reserve(static_cast<size_t>(lines));
  for (int64_t count = 0; sheet.nextLine();) {
    char* row = static_cast<char*>(list_.resize(rows_, count + 1)) + count * list_.stride;
    const bool isRow = succeeds([&] {
      for (size_t at = 0; at < columns.size(); ++at) {
        column = columns[at];
        auto cell = sheet.cell();
        if (column && !cell.empty()) readValue(cell, *column, row + column->offset);
        if (at == indexAt) readKey(cell, keyParts, row);
      }
      column = nullptr;
      if (sheet.hasMoreCells()) fail("the line has too many cells");
      // Comes last, so that a row with a damaged cell never gets into an index and can be taken
      // off the list again.
      enterRow(row);
    });
    if (isRow) ++count;
    else sheet.passLine(), list_.resize(rows_, count);
  }
}

std::string AnyTable::missingColumns() const {
  const auto text = ConfigManager::LoadConfig(shape_.name);
  if (!text) return "the whole table";
  Sheet sheet(*text);
  std::vector<std::string> there;
  for (sheet.nextLine(); sheet.hasMoreCells();) there.emplace_back(sheet.cell());
  const bool hasIndex = keyColumns_ > 1 && contains(there, "Index");  // it tells the whole key
  std::string missing;
  for (const Field& column : shape_.fields) {
    const bool isKey = &column < shape_.fields.data() + keyColumns_;
    // With a key of two columns, a file that has only the Index lacks neither of them, and a file
    // that has both doesn't lack the Index, as enterRow() fills it in.
    const bool isDerived = isKey ? hasIndex : keyColumns_ > 1 && column.name == "Index";
    if (!isDerived && !contains(there, column.name)) missing += str(missing.empty() ? "" : ", ", column.name);
  }
  return missing;
}

std::string whatTablesLack() {
  std::set<std::string> lines;  // by the names of the tables
  for (const AnyTable* table : tables() | std::views::values) {
    std::string missing;
    try {
      missing = table->missingColumns();
    } catch (const std::exception& failure) {  // its first line can't be read
      missing = failure.what();
    }
    if (!missing.empty()) lines.insert(str(table->shape().name, ": ", missing, "\n"));
  }
  std::string all;
  for (const std::string& line : lines) all += line;
  return all;
}

void AnyTable::enterRow(void* row) {
  // Relies on the order of FieldKind: the kinds ahead of f32 are held as int64_t. Several key
  // columns make a text key even if they are numbers, so 3 and 17 become 3_17.
  if (shape_.fields[0].kind < FieldKind::f32 && keyColumns_ == 1) {
    auto id = fieldAt<int64_t>(row, shape_.fields[0]);
    if (!byNumber_.emplace(id, row).second) fail(str("the key ", id, " stands twice"));
    numbers_.push_back(id);
    return;
  }
  std::string key;
  for (const Field& column : shape_.fields.first(static_cast<size_t>(keyColumns_))) {
    if (&column != shape_.fields.data()) key += '_';
    key +=
        column.kind < FieldKind::f32 ? str(fieldAt<int64_t>(row, column)) : fieldAt<std::string>(row, column);
  }
  if (const Field* column = shape_.find("Index"); column && column->kind == FieldKind::text) {
    auto& index = fieldAt<std::string>(row, *column);
    if (index.empty()) index = key;
    else if (index != key) fail(str("the Index ", index, " isn't the row's key ", key));
  }
  // Checked before texts_ grows, or keys() would list the key twice. The first row with a key
  // stays and the later one is left out.
  if (byText_.contains(key)) fail(str("the key ", key, " stands twice"));
  byText_.emplace(texts_.emplace_back(std::move(key)), row);
}

}  // namespace layer
