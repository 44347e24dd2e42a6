#pragma once
#include <algorithm>
#include <string_view>

namespace layer {

// Reads a text piece by piece, from its front. If something else stands there than what is expected, it
// throws an error that tells where.
class TextReader {
 public:
  explicit TextReader(std::string_view text) : rest_(text) {}
  void end() {  // throws if anything is left
    if (!blank().empty()) fail("something is left over");
  }

 protected:
  std::string_view pass(size_t count) {  // goes on behind these bytes, and returns them
    auto passed = rest_.substr(0, count);
    rest_.remove_prefix(passed.size());
    return passed;
  }
  std::string_view blank() {  // goes on behind blanks, and returns the rest
    pass(std::min(rest_.find_first_not_of(" \t\r\n"), rest_.size()));
    return rest_;
  }
  bool take(std::string_view mark) {  // goes on behind the mark, if it stands there
    if (!blank().starts_with(mark)) return false;
    pass(mark.size());
    return true;
  }
  void expect(std::string_view mark);
  char one() {  // the next character
    if (rest_.empty()) fail("a text without its closing quote");
    return pass(1)[0];
  }
  [[noreturn]] void fail(std::string_view why) const;

  std::string_view rest_;
};

}  // namespace layer
