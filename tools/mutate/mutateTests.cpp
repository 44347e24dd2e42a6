// Runs each test in tests/features and tests/shared once, in a process of its own: their tables and records
// fit together, and lead far into the game. What they give the game is changed, comes twice, late or never.
// At some moment a player who does anything at random goes on from where the test is.
//
//   mutate-tests [SEED [NAME]]
//
// NAME may hold "*". What goes wrong is printed with both, and happens again with them.

#include <fnmatch.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <iostream>
#include <thread>

#include "core/codec.h"
#include "core/str.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "schema/LadderManager.h"
#include "tests/Game.h"
#include "tools/mutate/Step.h"
#include "tools/mutate/player.h"
#include "tools/mutate/randomValues.h"
#include "tools/mutate/records.h"

namespace layer::mutate {
namespace {

// Records

struct Place {
  const Field* field;
  void* at;
};

void collectPlaces(const Field& field, void* at, std::vector<Place>& places) {
  if (field.kind == FieldKind::record) {
    for (const Field& part : field.record->fields)
      collectPlaces(part, static_cast<char*>(at) + part.offset, places);
    return;
  }
  places.push_back({&field, at});
  if (field.kind != FieldKind::list) return;
  auto item = static_cast<char*>(const_cast<void*>(field.list->items(at)));
  for (int64_t count = field.list->size(at); count; --count, item += field.list->stride)
    collectPlaces(*field.item, item, places);
}

void copy(const Field& field, const void* from, void* to) {
  switch (field.kind) {
    case FieldKind::flag: *static_cast<bool*>(to) = *static_cast<const bool*>(from); return;
    case FieldKind::text:
    case FieldKind::secret: *static_cast<std::string*>(to) = *static_cast<const std::string*>(from); return;
    case FieldKind::record:
      for (const Field& part : field.record->fields)
        copy(part, static_cast<const char*>(from) + part.offset, static_cast<char*>(to) + part.offset);
      return;
    case FieldKind::list: {
      const int64_t count = field.list->size(from);
      auto item = static_cast<const char*>(field.list->items(from));
      auto next = static_cast<char*>(field.list->resize(to, count));
      for (int64_t i = 0; i < count; ++i)
        copy(*field.item, item + i * field.list->stride, next + i * field.list->stride);
      return;
    }
    default: std::memcpy(to, from, 8);
  }
}

// Drops the last entries of a list, or repeats the first one many times.
void resizeList(const Place& list) {
  const ListType& type = *list.field->list;
  const int64_t before = type.size(list.at),
                count = randomBelow(2) ? randomBelow(size_t(before) + 1) : int64_t{1} << randomBelow(16);
  auto items = static_cast<char*>(type.resize(list.at, count));
  for (int64_t i = std::max<int64_t>(before, 1); before && i < count; ++i)
    copy(*list.field->item, items, items + i * type.stride);
}

void changeValue(const Place& place) {
  constexpr int64_t most = std::numeric_limits<int64_t>::max(), least = std::numeric_limits<int64_t>::min();
  if (place.field->kind == FieldKind::list) return resizeList(place);
  if (place.field->kind >= FieldKind::f32 || randomBelow(4) == 0)
    return generatedData::fill(*place.field, place.at, randomValues, 1);
  auto& number = *static_cast<int64_t*>(place.at);
  const int64_t others[] = {most, most - randomBelow(8), least, -1, 0, number + 1, number - 1, -number};
  number = anyOf(others);
}

std::string changedBytes(const RecordType& type, const std::string& bytes) {
  auto record = type.make();
  if (!decode(bytes, type.shape, record.get())) return bytes;
  std::vector<Place> places;
  collectPlaces({.name = {}, .kind = FieldKind::record, .record = &type.shape}, record.get(), places);
  if (places.empty()) return bytes;
  changeValue(anyOf(places));
  std::string after = encode(type.shape, record.get());
  return after.size() <= headless::Socket::longest ? after : bytes;
}

// Tables

using Cells = std::vector<std::string>;

Cells cellsOf(std::string_view line, char separator) {
  Cells cells(1);
  bool isQuoted = false;
  for (char c : line) {
    if (c == '"') isQuoted = !isQuoted;
    if (c != separator || isQuoted) cells.back() += c;
    else if (separator != ' ' || !cells.back().empty()) cells.emplace_back();
  }
  return cells;
}

// 3000 rows like the given one, or a single row that holds nothing but a key. Ids are mostly as large as in
// real tables.
std::string furtherRows(std::string_view header, std::string_view row) {
  const char separator = header.find('\t') == header.npos ? ' ' : '\t';
  const Cells columns = cellsOf(header, separator);
  Cells cells = cellsOf(row, separator);
  if (cells.size() != columns.size()) return "";
  const size_t id = randomBelow(std::min<size_t>(columns.size(), 2));
  const bool isEmpty = randomBelow(4) == 0;
  for (size_t i = 0; i < cells.size(); ++i)
    if (columns[i] == "Index" || (isEmpty && i >= 2)) cells[i] = "\"\"";
  std::string rows;
  const int64_t count = isEmpty ? 1 : 3000, first = randomBelow(4) ? 100'000'000 : 10;
  for (int64_t next = first; next < first + count; ++next) {
    cells[id] = str(next);
    for (const std::string& cell : cells) rows += cell, rows += &cell == &cells.back() ? '\n' : separator;
  }
  return rows;
}

// Cuts a list off from some entry on.
std::string withShorterList(std::string text, size_t at) {
  const size_t entry = text.find_first_of("[,", at);
  if (entry == text.npos) return text;
  const size_t from = text[entry] == '[' ? entry + 1 : entry;
  int depth = 1;
  for (size_t end = from; end < text.size() && text[end] != '\n'; ++end) {
    if (text[end] == '[') ++depth;
    if (text[end] == ']' && --depth == 0) return text.erase(from, end - from);
  }
  return text;  // no list
}

// Changes a number in one of the rows, a list, a row, or adds many rows.
std::string changedTable(std::string text) {
  const size_t rows = std::ranges::find(text, '\n') - text.begin();
  if (rows + 1 >= text.size()) return text;
  const size_t at = rows + 1 + randomBelow(text.size() - rows - 1), row = text.rfind('\n', at - 1) + 1;
  const size_t end = std::min(text.find('\n', at), text.size());
  switch (randomBelow(8)) {
    case 0: return text.erase(row, end + 1 - row);
    case 1: return text.insert(row, text.substr(row, end - row) + '\n');
    case 2:
    case 3: return withShorterList(std::move(text), at);
    case 4: {
      const std::string_view all = text;
      return text.insert(rows + 1, furtherRows(all.substr(0, rows), all.substr(row, end - row)));
    }
  }
  const size_t digit = text.find_first_of("0123456789", at);
  if (digit == text.npos) return text;
  size_t last = digit;
  while (last < text.size() && text[last] >= '0' && text[last] <= '9') ++last;
  const int64_t number =
      randomBelow(2) ? randomValues.number(FieldKind::i64) : 700'000'000 + randomBelow(smallIds);
  return text.replace(digit, last - digit, str(number));
}

void failOnFlood() {
  constexpr size_t many = 5'000;
  const auto& sent = headless::net::sentRecords();
  // Testers send it again and again, to see how much the server bears.
  const auto isMeant = [](const headless::Record& record) { return record.id == msg::U2GS_GetKing1v1UI::id; };
  if (sent.size() > many && std::ranges::count_if(sent, std::not_fn(isMeant)) > std::ptrdiff_t{many})
    fail(str("it floods the server, at last with ", findRecord(sent.back().id)->name()));
  constexpr int64_t most = 20'000;  // each row of a table may have its line
  if (headless::log::linesWritten() > most)
    fail(str("it floods the log, at last with ", headless::log::lines().back().text));
}

class Meddler final : public Game::Meddler {
  std::string table(std::string text) override {
    std::set<int64_t> numbers(numbersOfPlay.begin(), numbersOfPlay.end());
    addNumbers(text, numbers);
    numbersOfPlay.assign(numbers.begin(), numbers.end());
    return randomBelow(2) ? text : changedTable(std::move(text));
  }
  void receive(const RecordType& type, const std::string& bytes) override {
    const std::string given = randomBelow(4) ? changedBytes(type, bytes) : bytes;
    const uint32_t fate = randomBelow(16);
    if (fate == 0) return;
    if (fate == 1) return late_.emplace_back(&type, given), void();
    for (int times = fate == 2 ? 2 : 1; times; --times) mutate::receive(type, given);
  }
  // At some moment the random player takes over, while all that the test has made still lives.
  void goesOn() override {
    if (randomBelow(2)) return;
    for (const auto& [type, bytes] : std::exchange(late_, {})) mutate::receive(*type, bytes);
    if (randomBelow(4)) return;
    testIsOver = true;
    for (int i = 0; i < 50; ++i) {
      actAtRandom();
      answerAny();
      passTime();
      failOnFlood();
    }
    logOut();
    _exit(0);
  }

  std::vector<std::pair<const RecordType*, std::string>> late_;
};

[[noreturn]] void runTest(const std::string& name) {
  currentTest = name;
  testIsOver = false;
  std::seed_seq both(name.begin(), name.end());
  std::vector<uint32_t> numbers(2);
  both.generate(numbers.begin(), numbers.end());
  randomSource.seed(seed ^ numbers[0]);
  Meddler meddler;
  Game::meddler = &meddler;
  GTEST_FLAG_SET(filter, name);
  Step step("testing", name, 5);
  std::ignore = RUN_ALL_TESTS();  // it may fail: what it expects is gone
  _exit(0);
}

// The tests that play the game. All others test the layer's ground, and some of these press hard.
std::vector<std::string> tests(const char* like) {
  std::vector<std::string> names;
  const auto& all = *testing::UnitTest::GetInstance();
  for (int i = 0; i < all.total_test_suite_count(); ++i)
    for (int j = 0; j < all.GetTestSuite(i)->total_test_count(); ++j) {
      const auto& test = *all.GetTestSuite(i)->GetTestInfo(j);
      const std::string_view file = test.file();
      const std::string name = str(test.test_suite_name(), '.', test.name());
      if ((file.find("tests/features/") != file.npos || file.find("tests/shared/") != file.npos) &&
          !fnmatch(like, name.c_str(), 0))
        names.push_back(name);
    }
  return names;
}

}  // namespace
}  // namespace layer::mutate

using namespace mutate;

int main(int count, char** arguments) {
  seed = count > 1 ? static_cast<uint32_t>(std::atoll(arguments[1])) : std::random_device()();
  const char* like = count > 2 ? arguments[2] : "*";
  std::cout << "seed " << seed << std::endl;
  Step::watch();
  count = 1;  // the rest isn't GoogleTest's
  testing::InitGoogleTest(&count, arguments);
  auto& listeners = testing::UnitTest::GetInstance()->listeners();
  delete listeners.Release(listeners.default_result_printer());

  bool isWell = true;
  std::map<pid_t, std::string> running;
  auto finish = [&] {
    int status = 0;
    rusage used{};
    const auto ended = running.extract(wait4(-1, &status, 0, &used));
    constexpr int64_t kilobytes = 1 << 20;
    const bool isLarge = used.ru_maxrss > kilobytes;
    if (!status && !isLarge) return;
    isWell = false;
    if (isLarge || WIFSIGNALED(status))
      std::cout << str(isLarge ? "it takes too much memory" : strsignal(WTERMSIG(status)), "\nseed ", seed,
                       ' ', ended.mapped(), '\n')
                << std::flush;
  };
  for (const std::string& name : tests(like)) {
    if (running.size() == std::thread::hardware_concurrency()) finish();
    if (const pid_t child = fork()) running[child] = name;
    else runTest(name);
  }
  while (!running.empty()) finish();
  return isWell ? 0 : 1;
}
