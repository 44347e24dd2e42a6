#pragma once
#include <bitset>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace layer {

// The text that a tester searches for, plain or as a pattern:
//
//   .           any byte
//   %a %d ...   a letter, a digit (also %c %g %l %p %s %u %w %x); as capitals all others
//   %. %( ...   that character itself
//   [a-z%d_]    one of these; [^...] none of them
//   * + ? -     behind any of the above: any number of them, at least one, at most one, as few as possible
//   ^ $         the start and the end of the text
//   ( ) %1      a group, and the same text again that the first group has found
//   %b()        from a "(" to the ")" that closes it; any two characters can stand there
//   %f[...]     the place between a byte that isn't one of these and one that is
//
// A pattern with a mistake counts as plain text. A search that takes too many steps finds nothing.
class TextPattern {
 public:
  explicit TextPattern(std::string_view written);
  bool isIn(std::string_view text) const;

 private:
  using Bytes = std::bitset<256>;
  struct Part {
    enum Kind { one, opens, closes, again, balanced, frontier } kind = one;
    Bytes bytes = {};
    char repeat = 0;
    size_t capture = 0;
    char from = 0, to = 0;
  };
  class Reader;
  class Search;

  std::string plain_;
  bool isPlain_ = false;
  std::vector<Part> parts_;
  size_t captures_ = 0;
  bool atStart_ = false, atEnd_ = false;
};

}  // namespace layer
