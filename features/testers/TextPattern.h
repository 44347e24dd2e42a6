#pragma once
#include <bitset>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace layer {

// What a tester looks for, written as plain text or as a pattern:
//
//   .           any byte
//   %a %d ...   a letter, a digit (also %c %g %l %p %s %u %w %x); as capitals all others
//   %. %( ...   that character itself
//   [a-z%d_]    one of these; [^...] none of them
//   * + ? -     after one of those: any number, at least one, at most one, as few as possible
//   ^ $         the start and the end
//   ( ) %1      what stood there, and the same again
//   %b()        from the first to the second in balance
//   %f[...]     between a byte that isn't one of these and one that is
//
// One that isn't well formed is plain text. A search takes so many steps at most, and finds nothing then.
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
