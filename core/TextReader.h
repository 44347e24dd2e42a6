#pragma once
#include <algorithm>
#include <string_view>

namespace layer {

// Takes a text apart from its front. What isn't as expected throws, and says where.
class TextReader {
 public:
  explicit TextReader(std::string_view text) : rest_(text) {}
  void end() {  // nothing may be left
    if (!blank().empty()) fail("something is left over");
  }

 protected:
  std::string_view pass(size_t count) {
    auto passed = rest_.substr(0, count);
    rest_.remove_prefix(passed.size());
    return passed;
  }
  std::string_view blank() {  // passes over it
    pass(std::min(rest_.find_first_not_of(" \t\r\n"), rest_.size()));
    return rest_;
  }
  bool take(std::string_view mark) {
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
