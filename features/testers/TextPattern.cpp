/*
 * Turns a search text into a list of parts and matches it by backtracking, much like Lua's
 * patterns. The constructor has Reader fill the parts, the anchors and the number of captures, and
 * falls back to plain text if Reader throws. For each text, isIn() makes one Search and tries the
 * possible starts in turn. Search::fits() calls itself for the following part, so a true result
 * means that the whole rest of the pattern fits.
 */
#include "features/testers/TextPattern.h"

#include <algorithm>
#include <cctype>
#include <optional>

namespace layer {
namespace {

struct Malformed {};

using Bytes = std::bitset<256>;

// A char can be negative, so it is made unsigned before it becomes an index: the byte 0xE4 must
// give 228.
size_t indexOf(char byte) { return static_cast<unsigned char>(byte); }

std::optional<Bytes> classOf(char letter) {
  static constexpr std::pair<char, int (*)(int)> classes[] = {
      {'a', std::isalpha}, {'c', std::iscntrl}, {'d', std::isdigit}, {'g', std::isgraph},
      {'l', std::islower}, {'p', std::ispunct}, {'s', std::isspace}, {'u', std::isupper},
      {'w', std::isalnum}, {'x', std::isxdigit}};
  const int lower = std::tolower(static_cast<unsigned char>(letter));
  for (auto [name, is] : classes) {
    if (name != lower) continue;
    Bytes bytes;
    for (int byte = 0; byte < 256; ++byte) bytes[size_t(byte)] = is(byte) != 0;
    // Only a small letter equals the name in the table. For "D" the name is "d", so the set is
    // turned round and holds everything but digits.
    return name == letter ? bytes : ~bytes;
  }
  return {};
}

Bytes bytesMeant(char escaped) {
  if (auto all = classOf(escaped)) return *all;
  return Bytes().set(indexOf(escaped));
}

}  // namespace

class TextPattern::Reader {
 public:
  Reader(std::string_view written, TextPattern& pattern) : left_(written), pattern_(pattern) {}

  void read() {
    if (left_.starts_with('^')) {
      readLetter();
      pattern_.atStart_ = true;
    }
    while (!left_.empty()) {
      // A "$" is an anchor only as the very last character. In "a$b" it is read as an ordinary
      // byte.
      if (left_ == "$") {
        pattern_.atEnd_ = true;
        return;
      }
      pattern_.parts_.push_back(readPart());
    }
    if (!open_.empty()) throw Malformed();
  }

 private:
  char readLetter() {
    // Every read goes through this check, so a pattern that breaks off, such as "%" or "[a",
    // counts as malformed.
    if (left_.empty()) throw Malformed();
    const char letter = left_[0];
    left_.remove_prefix(1);
    return letter;
  }

  Part readPart() {
    const char letter = readLetter();
    if (letter == '(') {
      // Captures are numbered in the order they open, and the stack lets ")" close the innermost.
      // In "((a)b)" the outer group is 0 and the inner one 1. Groups take no repeat: a "*" behind
      // one is an ordinary byte.
      open_.push_back(pattern_.captures_);
      return {.kind = Part::opens, .capture = pattern_.captures_++};
    }
    if (letter == ')') {
      if (open_.empty()) throw Malformed();
      const size_t capture = open_.back();
      open_.pop_back();
      return {.kind = Part::closes, .capture = capture};
    }
    if (letter == '%') return readEscaped(readLetter());
    if (letter == '[') return readRepeat(readSet());
    return readRepeat(letter == '.' ? Bytes().set() : Bytes().set(indexOf(letter)));
  }
  Part readEscaped(char letter) {
    if (letter == 'b') {
      const char from = readLetter();
      return {.kind = Part::balanced, .from = from, .to = readLetter()};
    }
    if (letter == 'f') {
      if (readLetter() != '[') throw Malformed();
      return {.kind = Part::frontier, .bytes = readSet()};
    }
    if (letter < '0' || letter > '9') return readRepeat(bytesMeant(letter));
    const size_t capture = size_t(letter - '1');
    // A group can be repeated only once it is closed, since its end isn't known before. "(a)%1"
    // refers to capture 0, while "(a%1)" is malformed.
    if (letter == '0' || capture >= pattern_.captures_ || std::ranges::count(open_, capture))
      throw Malformed();
    return {.kind = Part::again, .capture = capture};
  }
  Part readRepeat(const Bytes& bytes) {
    const bool repeats = !left_.empty() && std::string_view("*+?-").find(left_[0]) != std::string_view::npos;
    return {.bytes = bytes, .repeat = repeats ? readLetter() : char(0)};
  }
  Bytes readSet() {
    const bool others = left_.starts_with('^');
    if (others) readLetter();
    Bytes bytes;
    bool isFirst = true;  // a "]" at the start belongs to the set, and doesn't end it
    // A "-" makes a range only if something other than the closing "]" follows it. "[a-]"
    // therefore holds "a" and "-", and a range written backwards, such as "z-a", adds nothing.
    for (char letter = readLetter(); letter != ']' || isFirst; letter = readLetter(), isFirst = false) {
      if (letter == '%') bytes |= bytesMeant(readLetter());
      else if (left_.size() > 1 && left_[0] == '-' && left_[1] != ']') {
        readLetter();
        // Counting in size_t lets a range end at byte 255 without wrapping round.
        for (size_t byte = indexOf(letter), last = indexOf(readLetter()); byte <= last; ++byte)
          bytes.set(byte);
      } else bytes.set(indexOf(letter));
    }
    return others ? ~bytes : bytes;
  }

  std::string_view left_;
  TextPattern& pattern_;
  std::vector<size_t> open_;
};

TextPattern::TextPattern(std::string_view written) {
  constexpr size_t longest = 200;
  isPlain_ = written.find_first_of("^$*+?.([%-)") == written.npos || written.size() > longest;
  if (!isPlain_) try {
      Reader(written, *this).read();
    } catch (Malformed) {
      // Parts read before the mistake may remain, but isIn() doesn't look at them once the text
      // counts as plain.
      isPlain_ = true;
    }
  plain_ = written;
}

class TextPattern::Search {
 public:
  Search(const TextPattern& pattern, std::string_view text)
      : pattern_(pattern), text_(text), captured_(pattern.captures_) {}

  // Tells whether the parts from this one on fit the text from this place on. Beyond the limit
  // every call fails, which also ends the tries still open further up.
  bool fits(size_t part, size_t at) {
    if (++steps_ > mostSteps) return false;
    if (part == pattern_.parts_.size()) return !pattern_.atEnd_ || at == text_.size();
    const Part& now = pattern_.parts_[part];
    switch (now.kind) {
      case Part::one: return fitsBytes(now, part, at);
      case Part::opens:
      case Part::closes: {
        // Kept so that a failed try leaves the capture as it was for the next one.
        const Capture before = captured_[now.capture];
        (now.kind == Part::opens ? captured_[now.capture].begin : captured_[now.capture].end) = at;
        if (fits(part + 1, at)) return true;
        captured_[now.capture] = before;
        return false;
      }
      case Part::again: {
        const Capture& capture = captured_[now.capture];
        const auto same = text_.substr(capture.begin, capture.end - capture.begin);
        return text_.substr(at).starts_with(same) && fits(part + 1, at + same.size());
      }
      case Part::balanced: {
        // 0 can stand for failure, because a real end lies at least two bytes behind the start.
        const size_t end = endOfBalance(now, at);
        return end && fits(part + 1, end);
      }
      case Part::frontier:
        // Both borders of the text count as byte 0. So "%f[%a]" fits at 0 in "ab", and at 2 in
        // "12ab".
        return !now.bytes[at ? indexOf(text_[at - 1]) : 0] &&
               now.bytes[at < text_.size() ? indexOf(text_[at]) : 0] && fits(part + 1, at);
    }
    return false;
  }

 private:
  static constexpr int64_t mostSteps = 2000;
  struct Capture {
    size_t begin = 0, end = 0;
  };

  bool isOne(const Part& part, size_t at) const {
    return at < text_.size() && part.bytes[indexOf(text_[at])];
  }
  bool fitsBytes(const Part& now, size_t part, size_t at) {
    if (now.repeat == '-') {
      // Tries the rest of the pattern first and takes one more byte only when that fails, which
      // gives the shortest run.
      while (!fits(part + 1, at))
        if (steps_ > mostSteps || !isOne(now, at++)) return false;
      return true;
    }
    const size_t least = now.repeat == 0 || now.repeat == '+' ? 1 : 0;
    const size_t most = now.repeat == 0 || now.repeat == '?' ? 1 : text_.size();
    size_t count = 0;
    while (count < most && isOne(now, at + count)) ++count;
    // Starts with the longest run and gives back one byte at a time. For "a*ab" in "aab" the run
    // of 2 fails, and the run of 1 leaves "ab" for the rest.
    for (; count >= least && steps_ <= mostSteps; --count) {
      if (fits(part + 1, at + count)) return true;
      // The count is unsigned and would wrap round below 0.
      if (count == 0) break;
    }
    return false;
  }
  size_t endOfBalance(const Part& now, size_t at) const {
    if (at >= text_.size() || text_[at] != now.from) return 0;
    int64_t depth = 1;
    // The closing character is compared first, so a pair of equal characters also works: the
    // second one closes. In "(a(b)c)" the depth goes 1, 2, 1, 0 and the result is 7.
    for (size_t i = at + 1; i < text_.size(); ++i)
      if (text_[i] == now.to) {
        if (--depth == 0) return i + 1;
      } else if (text_[i] == now.from) ++depth;
    return 0;
  }

  const TextPattern& pattern_;
  const std::string_view text_;
  std::vector<Capture> captured_;
  int64_t steps_ = 0;
};

bool TextPattern::isIn(std::string_view text) const {
  if (isPlain_) return text.find(plain_) != text.npos;
  Search search(*this, text);
  // The end of the text is a start too, for patterns that can fit nothing. All starts share the
  // steps of one Search, and with "^" only the first is tried.
  for (size_t at = 0; at <= text.size(); ++at)
    if (search.fits(0, at)) return true;
    else if (atStart_) break;
  return false;
}

}  // namespace layer
