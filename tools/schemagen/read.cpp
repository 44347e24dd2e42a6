/*
 * Parses one schema file into its File: a Reader splits the text into words, holds one word ahead,
 * and its methods decide by that word what comes next. A record joins the file once it has been
 * read to its end, so a type or base has to stand further up or in a used file. What "use" names
 * is read at once, in the middle of the file that names it, through the Schemas that both share.
 * The first mistake throws, and answers stay mere names until the caller has read all files.
 */
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "tools/schemagen/schemas.h"

namespace {

// Ignores underscores and case: m_petId and m_pet_id both become "mpetid", so readFields refuses
// to have them in one record.
std::string comparableName(const std::string& name) {
  std::string plain;
  for (char c : name)
    if (c != '_') plain += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
  return plain;
}

// Between calls word_ is the next word that nobody has taken yet, and at_ stands right behind it.
// An empty word_ means the end of the text.
class Reader {
 public:
  Reader(Schemas& schemas, const std::filesystem::path& path, File& file)
      : schemas_(schemas), file_(file), name_(path.filename().string()) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    text_ = text.str();
    readNextWord();
  }

  void read();

 private:
  [[noreturn]] void fail(const std::string& why) const { throw std::runtime_error(place() + ": " + why); }
  // The line is that of the waiting word, not of the last one taken. Checks that run after a
  // record has been read therefore use the place kept in it.
  std::string place() const { return name_ + ":" + std::to_string(line_); }

  void readNextWord() {
    while (at_ < text_.size() &&
           (std::isspace(static_cast<unsigned char>(text_[at_])) || text_[at_] == '#')) {
      // Stops at the line break, not behind it, so that the next round counts the line.
      if (text_[at_] == '#') at_ = std::min(text_.find('\n', at_), text_.size());
      else if (text_[at_++] == '\n') ++line_;
    }
    size_t begin = at_;
    auto inWord = [&] {
      return at_ < text_.size() &&
             (std::isalnum(static_cast<unsigned char>(text_[at_])) || text_[at_] == '_');
    };
    while (inWord()) ++at_;
    // No name or number begins here. "..." and "->" are one word each, any other character is a
    // word by itself: "m_ids []," gives m_ids, [, ] and a comma.
    if (at_ == begin && text_.compare(at_, 3, "...") == 0) at_ += 3;
    else if (at_ == begin && text_.compare(at_, 2, "->") == 0) at_ += 2;
    else if (at_ == begin && at_ < text_.size()) ++at_;
    word_ = text_.substr(begin, at_ - begin);
  }
  // Moves on only if the word matches, so callers can try one word after another.
  bool takeWord(std::string_view word) {
    if (word_ != word) return false;
    readNextWord();
    return true;
  }
  void expect(std::string_view word) {
    if (!takeWord(word)) fail("expected '" + std::string(word) + "' where '" + word_ + "' stands");
  }
  bool isAtName() const {
    return !word_.empty() && (std::isalpha(static_cast<unsigned char>(word_[0])) || word_[0] == '_');
  }
  std::string readName() {
    if (!isAtName()) fail("expected a name where '" + word_ + "' stands");
    std::string name = word_;
    readNextWord();
    return name;
  }

  void readUse();
  Record& define(Record::Role role, const std::string& named);
  void readAnswer(Record& request);
  void readFields(Record& record);
  void readDerived(Record& record);
  bool takeAmount(const Record& owner);
  Type readType(Record& owner, const std::string& field);
  const Record* readInner(Record& owner, const std::string& field);
  const Record* findKnown(const std::string& name, Record::Role role) const;

  Schemas& schemas_;
  File& file_;
  std::string name_, text_, word_;
  size_t at_ = 0;
  int line_ = 1;
};

void Reader::read() {
  while (!word_.empty()) {
    if (takeWord("use")) readUse();
    else if (takeWord("record")) define(Record::shared, readName());
    else if (takeWord("rows")) define(Record::rows, readName());
    else if (takeWord("table")) define(Record::table, readName());
    else readAnswer(define(Record::message, readName()));
  }
  // This has to wait until the end, because "costs" stands behind the fields of a message.
  // Messages with a base are exempt, as they can inherit amounts from a shared record.
  for (const auto& record : file_.records)
    if (record->role == Record::message && !record->costs && !record->base &&
        std::ranges::any_of(record->fields, &Field::isAmount))
      throw std::runtime_error(
          record->place + ": only what a request that costs something tells is an amount");
}

void Reader::readUse() {
  std::string stem = readName();
  if (!schemas_.paths.contains(stem)) fail("there is no schema file " + stem);
  if (!schemas_.files.contains(stem)) readFile(schemas_, stem);
  // readFile enters a file before reading it and sets read last. If A uses B and B uses A, B finds
  // A entered but unread and fails here instead of going round forever.
  if (!schemas_.files[stem].read) fail(stem + " uses this file too; put what they share into a third one");
  file_.uses.push_back(&schemas_.files[stem]);
}

Record& Reader::define(Record::Role role, const std::string& named) {
  auto record = std::make_unique<Record>();
  record->role = role;
  record->place = place();
  record->name = record->isRow() ? named + "Row" : named;
  record->path = record->isRow() ? record->name : "msg::" + named;
  // The name is claimed across all files. Shared records and messages both get msg:: paths, so
  // they can't have the same name.
  auto [known, fresh] = schemas_.places.emplace(record->path, record->place);
  if (!fresh) fail(named + " stands already in " + known->second);
  std::string key;

  if (role == Record::table) {
    expect("[");
    key = readName();
    expect("]");
  } else if (role == Record::message && takeWord("=")) {
    // A word that is no number gives 0 and is refused. 0 has to stay out of range, since giveIds
    // takes it for "no id given".
    int id = std::atoi(word_.c_str());
    if (id <= 0 || id > 65535) fail("an id is a number from 1 to 65535, not '" + word_ + "'");
    record->id = static_cast<uint16_t>(id);
    readNextWord();
  }
  if (takeWord(":")) {
    readDerived(*record);
  } else {
    expect("(");
    readFields(*record);
  }
  auto next = record->fields.begin();
  // The columns of the key, as in "ID_Goods", come first.
  for (std::string_view left = key; !left.empty(); ++next, ++record->keys) {
    // With the key ID_Goods and the columns Goods, ID, Price, "ID_" begins the key, so ID moves to
    // the front and "Goods" is left. That matches next, and keys ends at 2. Searching from next on
    // keeps a column from being taken twice.
    auto column = std::find_if(next, record->fields.end(), [&](const Field& field) {
      return left == field.name || left.starts_with(field.name + "_");
    });
    if (column == record->fields.end())
      throw std::runtime_error(record->place + ": " + key + " doesn't name columns of " + named);
    left.remove_prefix(std::min(left.size(), column->name.size() + 1));
    std::rotate(next, column, column + 1);
  }
  // Added only now, so a record can't contain itself. The list holds pointers, so the reference
  // survives later additions; readAnswer needs that when it defines a reply while still filling in
  // the request.
  return *file_.records.emplace_back(std::move(record));
}

// What follows a request: "asks quietly -> Reply, News", "costs -> Reply(m_err_code)" or nothing.
void Reader::readAnswer(Record& request) {
  const bool asks = takeWord("asks");
  request.costs = !asks && takeWord("costs");
  if (!asks && !request.costs) {
    if (word_ == "->") fail("say ahead of '->' whether " + request.name + " 'asks' or 'costs'");
    return;
  }
  request.quietly = takeWord("quietly");
  if (request.costs && !request.quietly && word_ != "->") return;  // no record answers it
  expect("->");
  request.reply.name = readName();
  // A reply defined on the spot doesn't pass through readAnswer, so it can't name an answer of its
  // own.
  if (word_ == "(" || word_ == ":" || word_ == "=") define(Record::message, request.reply.name);
  if (takeWord(",")) request.news.name = readName();
}

void Reader::readFields(Record& record) {  // reads up to the closing bracket, and past it
  std::map<std::string, std::string> seen;
  while (!takeWord(")")) {
    if (takeWord("...")) {
      if (word_ != ")") fail("'...' stands last");
      record.open = true;
      continue;
    }
    std::string field = readName();
    auto [twin, fresh] = seen.emplace(comparableName(field), field);
    if (!fresh) fail("the fields " + twin->second + " and " + field + " are too much alike");
    // Comes ahead of the type, since readType would take "amount" for the name of one.
    const bool isAmount = takeAmount(record);
    Type fieldType = readType(record, field);
    record.fields.push_back({.name = field, .type = fieldType, .member = field, .isAmount = isAmount});
    if (word_ != ")") expect(",");
  }
}

// A record that is based on another one: "Base", or "Base(own = base, base, own i32)".
void Reader::readDerived(Record& record) {
  std::string named = readName();
  const Record* base = findKnown(named, record.isRow() ? Record::rows : Record::shared);
  if (!base) fail("no " + std::string(record.isRow() ? "rows " : "record ") + named + " stands above");
  record.base = base;
  record.open = base->open;
  std::vector<Field> others = base->fields, listed;
  std::vector<bool> taken(others.size());
  // Lets the copying at the end tell the base's fields from those that only this record has.
  for (Field& field : others) field.own = false;
  bool all = !takeWord("(");
  while (!all && !takeWord(")")) {
    // Here "..." stands for the base's remaining fields; it doesn't open the record as in
    // readFields.
    if (takeWord("...")) {
      all = true;
      expect(")");
      break;
    }
    std::string field = readName();
    const bool isAmount = takeAmount(record);
    bool typed = word_ != "=" && word_ != "," && word_ != ")";
    Type given = typed ? readType(record, field) : Type{};
    bool renamed = takeWord("=");
    std::string of = renamed ? readName() : field;
    auto from = std::ranges::find(base->fields, of, &Field::name);
    if (from == base->fields.end()) {
      if (renamed || !typed)
        fail(named + " has no field " + of + (renamed ? "" : "; one of its own needs a type"));
      listed.push_back({.name = field, .type = given, .member = field, .isAmount = isAmount});
    } else {
      size_t at = static_cast<size_t>(from - base->fields.begin());
      if (taken[at]) fail(of + " stands here twice");
      if (typed && given.cpp() != from->type.cpp()) fail(field + " is of another type than " + of);
      taken[at] = true;
      // Only the name changes, while member still names the base's field: m_pet_id = m_id is
      // called m_pet_id but is kept in m_id.
      others[at].name = field;
      if (typed) others[at].type = given;
      if (isAmount) others[at].isAmount = true;
      listed.push_back(others[at]);
    }
    if (word_ != ")") expect(",");
  }
  if (all) {  // in the base's order
    // GrowthBase(OrderBy = OrderId, ...) gives ID, Name, OrderBy: a renamed field keeps its place,
    // and own ones follow.
    record.fields = others;
    std::ranges::copy_if(listed, std::back_inserter(record.fields), &Field::own);
  } else {
    record.fields = listed;
  }
}

bool Reader::takeAmount(const Record& owner) {
  if (!takeWord("amount")) return false;
  if (owner.isRow()) fail("only what a request that costs something tells is an amount");
  return true;
}

Type Reader::readType(Record& owner, const std::string& field) {
  if (takeWord("[")) {
    Type list{.item = std::make_shared<Type>(readType(owner, field))};
    expect("]");
    return list;
  }
  if (takeWord("(")) return {.record = readInner(owner, field)};
  // Takes no word, so "[]" becomes a list of whole numbers and "[[]]" a list of such lists.
  if (!isAtName()) return {.scalar = &whole};
  std::string named = readName();
  for (const Scalar& scalar : scalars)
    if (scalar.name == named) {
      // The name of whole ends in a digit too, but it is what tables hold. So f32 is refused
      // there, while real passes.
      const bool hasWidth = &scalar != &whole && std::isdigit(static_cast<unsigned char>(named.back()));
      if (owner.isRow() && hasWidth)
        fail("a table's numbers have no width, so " + field + " can't be " + named);
      return {.scalar = &scalar};
    }
  if (auto record = findKnown(named, Record::shared)) return {.record = record};
  fail("no type " + named + " (a record stands above its use, in this file or in one that it uses)");
}

// The type is named after its field: m_costs in GS2U_Bag becomes msg::GS2U_Bag::Costs. The owner
// keeps the record, and the field's type only points to it.
const Record* Reader::readInner(Record& owner, const std::string& field) {
  auto record = std::make_unique<Record>();
  record->role = Record::inner;
  record->place = place();
  record->name = field.starts_with("m_") ? field.substr(2) : field;
  record->name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(record->name[0])));
  record->path = owner.path + "::" + record->name;
  // Looks at all levels of the path: m_a within m_b within m_a meets "::A::" in the path of its
  // owner and is refused.
  if ((owner.path + "::").find("::" + record->name + "::") != std::string::npos)
    fail(field + " lies in a record of the same name; define its type as a record of its own");
  readFields(*record);
  return owner.inside.emplace_back(std::move(record)).get();
}

// Searches this file, then those it uses itself, but not what they use in turn. Gives null if
// there is none.
const Record* Reader::findKnown(const std::string& name, Record::Role role) const {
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

}  // namespace

// The reference is held while "use" adds more files, so adding to Schemas::files must not move its
// elements.
void readFile(Schemas& schemas, const std::string& stem) {
  File& file = schemas.files[stem];
  file.stem = stem;
  Reader(schemas, schemas.paths[stem], file).read();
  file.read = true;
}
