/*
 * Draws the numbers, fractions and texts that fill records and go into controls. All chance comes
 * from randomSource through randomBelow(), so the same seed and the same calls give the same
 * values. Numbers from the play and the sources are mixed in, so that many match something, and
 * damaged() spoils bytes that were whole.
 */
#include "tools/mutate/randomValues.h"

#include <charconv>
#include <fstream>
#include <limits>
#include <sstream>

#include "core/str.h"

namespace layer::mutate {

std::mt19937 randomSource;
// The limit must be above 0, so anyOf() needs a list that isn't empty.
uint32_t randomBelow(size_t limit) { return static_cast<uint32_t>(randomSource() % limit); }

std::string contentOf(const std::filesystem::path& path) {
  std::stringstream file;
  file << std::ifstream(path).rdbuf();
  return file.str();
}

void addNumbers(std::string_view text, std::set<int64_t>& numbers) {
  // "-12,7" gives 12 and 7: signs are skipped, and from_chars() stops at the comma, which the loop
  // then steps over. A number too large for int64_t goes in as 0.
  for (const char *at = text.data(), *end = at + text.size(); at < end; ++at) {
    if (*at < '0' || *at > '9') continue;
    int64_t number = 0;
    at = std::from_chars(at, end, number).ptr;
    numbers.insert(number);
  }
}

namespace {

// All whole numbers in the layer's sources, such as types, codes and limits.
const std::vector<int64_t>& knownNumbers() {
  // The set drops duplicates and sorts, so a common number is no likelier than a rare one, and the
  // order in which files are found doesn't matter.
  static const std::vector<int64_t> all = [] {
    std::set<int64_t> numbers;
    for (auto folder : {"config", "core", "features", "screens", "shared", "states"})
      for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) addNumbers(contentOf(entry.path()), numbers);
    return std::vector(numbers.begin(), numbers.end());
  }();
  return all;
}

int64_t anyNumber() {
  constexpr int64_t extremes[] = {
      -1, std::numeric_limits<int64_t>::min(), std::numeric_limits<int64_t>::max(),
      std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()};
  switch (randomBelow(16)) {
    default:
      return numbersOfPlay.empty() || randomBelow(4) == 0 ? randomBelow(smallIds) : anyOf(numbersOfPlay);
    case 0: return randomBelow(128);
    case 1:
    case 2: return anyOf(knownNumbers());
    case 3: return anyOf(extremes);
  }
}

template <class T>
int64_t cutTo(int64_t number) {
  // Wraps as a narrow field would: 200 as int8_t is -56, and -1 as uint8_t is 255.
  return static_cast<int64_t>(static_cast<T>(number));
}

}  // namespace

int64_t RandomValues::number(FieldKind kind) {
  const int64_t number = anyNumber();
  switch (kind) {
    case FieldKind::i8: return cutTo<int8_t>(number);
    case FieldKind::u8: return cutTo<uint8_t>(number);
    case FieldKind::i16: return cutTo<int16_t>(number);
    case FieldKind::u16: return cutTo<uint16_t>(number);
    case FieldKind::i32: return cutTo<int32_t>(number);
    case FieldKind::u32: return cutTo<uint32_t>(number);
    default: return number;
  }
}

double anyFraction() {
  constexpr double extremes[] = {-1, 1e30, -1e30};  // records never hold NaN or infinity
  // Eighths from 0 to 124.875 are exact even in a float.
  return randomBelow(16) ? randomBelow(1000) / 8.0 : anyOf(extremes);
}

std::string brokenText() {
  constexpr std::string_view known[] = {"",        "1_2",     "1,2;3,4", "[[1,2]]", "{0}{1}{9}",     "{",
                                        "<item=1", "<color=", "%s%n",    "\n",      "2026-02-30 25", "ÿ界"};
  return std::string(anyOf(known));
}

// Texts that take long if some code reads or shows them again and again.
static std::string longText() {
  constexpr std::string_view parts[] = {"\n", "<", "<color=red>", "{0}", "|", "界"};
  const auto part = randomBelow(4) ? anyOf(parts) : std::string_view();
  std::string text = part.empty() ? "return {m_rand_prop={" : "";
  // Between 1 and 65536 times, so "<color=red>" can reach 720896 bytes. Without a part it becomes
  // a table that is never closed: "[1000]=1,[2000]=1," and so on.
  for (uint32_t i = 1, times = 1u << randomBelow(17); i <= times; ++i)
    text += part.empty() ? str('[', i, "000]=1,") : part;
  return text;
}

std::string anyText() {
  // Of the texts that aren't long, a third are broken, two ninths are numbers, and the rest are up
  // to 11 bytes of any value, even zero.
  if (randomBelow(256) == 0) return longText();
  if (randomBelow(3) == 0) return brokenText();
  if (randomBelow(3) == 0) return str(anyNumber());
  std::string text(randomBelow(12), ' ');
  for (char& c : text) c = static_cast<char>(randomBelow(256));
  return text;
}

std::string damaged(std::string bytes) {
  for (uint32_t times = 1 + randomBelow(3); times; --times) {
    // The place may be the very end, where text can still be added and erase() removes nothing. So
    // empty bytes work too.
    size_t at = randomBelow(bytes.size() + 1);
    switch (randomBelow(4)) {
      case 0: bytes.resize(at); break;
      case 1: bytes.insert(at, anyText()); break;
      case 2: bytes.erase(at, randomBelow(8)); break;
      case 3:
        if (at < bytes.size()) bytes[at] = static_cast<char>(randomBelow(256));
    }
  }
  return bytes;
}

}  // namespace layer::mutate
